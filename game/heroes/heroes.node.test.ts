/*
 * Opens small hand-made levels in a real page, taps in them, lets a counted number of frames pass
 * and then reads from the page where the heroes are and in which state. The first group runs
 * twice, once in a page with a mouse and once in one with a finger; the tests after it choose
 * their page themselves. All of them share `game`, which has to be set before `open` or `look` is
 * called. Positions are read as snapshots, so a test has to look again after each run.
 */
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { buildGame, type ElementState, GamePage } from "../testing/GamePage";
import { placeOf } from "../testing/routes";

/** In the page, where its classes are found by name. */
declare const asc: {
  /**
   * The exact string picks the overload and with it the type of the answer. Nothing checks these
   * shapes when the tests run.
   */
  definition(name: "VurArev::WorkZone"): {
    iAm: {
      physObjs: { isOn?: boolean; shownAnimation?: string }[];
      wumbas: {
        readonly x: number;
        readonly y: number;
        setPos(place: { x: number; y: number }): void;
        toss(velocityX: number, velocityY: number): void;
      }[];
      mouseHelper_mc: { hint: string };
    };
  };
  /** `heard` is a test's own. */
  definition(name: "VurArev::Game"): {
    iAm: { playSound(name: string, x: number): unknown; heard: string[] };
  };
  definition(name: "zovir.display::Stage"): {
    current: { _clock: { advance(frames: number, draws: boolean): void } };
  };
};

/** A field with a crate and a wall on the ground, and a floor above that a ladder leads to. */
const FIELD = `
  <world backFrame="1">
    <aBlock x="325" y="480" scaleX="13" scaleY="1" myDensity="0"/>
    <aBlock x="90" y="400" scaleX="3" scaleY="0.32" myDensity="0"/>
    <aBlock x="350" y="310" scaleX="3.4" scaleY="0.32" myDensity="0"/>
    <ladder x="330" y="295" myDensity="0"/>
    <box1 x="420" y="433"/>
    <aNotThrough x="640" y="430" scaleX="0.4" scaleY="1" myDensity="0"/>
    <wumbaBig x="210" y="432"/>
    <wumbaSlim x="240" y="443"/>
    <wumbaMini x="270" y="442"/>
  </world>`;
/** High enough for a tower and a chain. */
const CLIFF = `
  <world backFrame="1">
    <aBlock x="325" y="480" scaleX="13" scaleY="1" myDensity="0"/>
    <groupGround x="300" y="250" scaleX="6" scaleY="0.32" myDensity="0" hang="1"/>
    <aBlock x="300" y="250" scaleX="6" scaleY="0.32" myDensity="0"/>
    <wumbaBig x="250" y="220"/>
    <wumbaSlim x="300" y="231"/>
    <wumbaMini x="350" y="230"/>
  </world>`;
/** Mini is at the exit already, Slim beside a lever upstairs. */
const HOUSE = `
  <world backFrame="1">
    <aBlock x="325" y="480" scaleX="13" scaleY="1" myDensity="0"/>
    <aBlock x="150" y="310" scaleX="6" scaleY="0.32" myDensity="0"/>
    <lever x="60" y="302" id="1" onlyOn="1"/>
    <gate x="330" y="410" id="1" dy="-84"/>
    <exit x="560" y="455"/>
    <wumbaBig x="430" y="432"/>
    <wumbaSlim x="250" y="291"/>
    <wumbaMini x="560" y="442"/>
  </world>`;
const LEVER = `
  <world backFrame="1">
    <aBlock x="325" y="430" scaleX="13" scaleY="2.8" myDensity="0"/>
    <lever x="320" y="345" id="1"/>
    <wumbaBig x="300" y="338"/>
  </world>`;
/** Who comes up out of the hollow flies over the ladder's foot. */
const HOLLOW = `
  <world backFrame="1">
    <aBlock x="125" y="465" scaleX="5" scaleY="1.4" myDensity="0"/>
    <aBlock x="450" y="480" scaleX="8" scaleY="0.8" myDensity="0"/>
    <aBlock x="110" y="295" scaleX="4.4" scaleY="0.32" myDensity="0"/>
    <ladder x="222" y="280" scaleY="1.12" climbSide="-1" myDensity="0"/>
    <wumbaMini x="400" y="448"/>
  </world>`;
/** A lever hangs over their heads. */
const LOFT = `
  <world backFrame="1" unlocks="pyramid">
    <aBlock x="325" y="480" scaleX="13" scaleY="1" myDensity="0"/>
    <lever x="420" y="350" id="1" onlyOn="1"/>
    <gate x="600" y="410" id="1" dy="-84"/>
    <wumbaBig x="220" y="432"/>
    <wumbaSlim x="170" y="443"/>
    <wumbaMini x="270" y="442"/>
  </world>`;
const LEVEL = 12;
/**
 * So wide that there is screen left beside the level: the tap at x = 760 further down needs that.
 */
const WIDE_PHONE = { width: 844, height: 390 };
/**
 * In pixels from a hero's `y` up to his head. The keys also serve as the list of heroes that the
 * loops go through.
 */
const HEADS = { wumbaBig: 44, wumbaSlim: 64, wumbaMini: 20 };
type Name = keyof typeof HEADS;

let mouse: GamePage;
let finger: GamePage;
/** The one of them that a test plays with. */
let game: GamePage;

// Both pages are opened from one build and serve all tests, so each test has to open its own level
// and can rely on nothing from the one before.
beforeAll(async () => {
  const site = await buildGame();
  [mouse, finger] = await Promise.all([
    GamePage.openDriven(site),
    GamePage.openDriven(site, WIDE_PHONE, "", true),
  ]);
});
// If the setup has failed, a page may still be undefined here.
afterAll(() => Promise.all([mouse?.close(), finger?.close()]));

/**
 * The seed is set before the level is opened, so that whatever is drawn by chance while it opens
 * repeats too. Thirty frames then pass before the first tap.
 */
async function open(level: string): Promise<void> {
  game.seed(1);
  await game.openLevel(LEVEL, level);
  await game.run(30);
}

/**
 * The function runs inside the page: it can use `asc`, but no variable of this file.
 */
const pointerSays = (): Promise<string> =>
  game.page.evaluate(() => asc.definition("VurArev::WorkZone").iAm.mouseHelper_mc.hint);

/**
 * Of several elements with the same name the last one wins. The cast hides that a name may be
 * absent: in a level without a crate `box1` is undefined.
 */
async function look(): Promise<Record<Name | "box1", ElementState>> {
  const elements = await game.elements();
  return Object.fromEntries(elements.map((one) => [one.name, one])) as never;
}

// The table holds functions because it is read while the tests are being collected, when neither
// page has been opened yet.
describe.each([
  ["a mouse", () => mouse],
  ["a finger", () => finger],
])("heroes guided by %s", (_by, page) => {
  // Runs after the outer setup, so the page is there by now.
  beforeAll(() => {
    game = page();
  });

  // Taps him half way up to his head: Slim at y = 443 is tapped at 443 - 32 = 411.
  async function press(name: Name): Promise<void> {
    const hero = (await look())[name];
    await game.tap(hero.x, hero.y - HEADS[name] / 2);
    await game.run(4);
  }

  /** Presses a hero, and then the picture over his head. */
  async function act(name: Name): Promise<void> {
    await press(name);
    // Frames have passed since the press, so his place is read again. For Mini at y = 230 the
    // picture is tapped at 230 - 20 - 32 = 178.
    const { x, y } = (await look())[name];
    await game.tap(x, y - HEADS[name] - 32);
    await game.run(100);
  }

  // The order is fixed as Big, Slim, Mini, so "stand hang stand" means that Slim hangs.
  const states = ({ wumbaBig, wumbaSlim, wumbaMini }: Record<Name, ElementState>): string =>
    [wumbaBig, wumbaSlim, wumbaMini].map(({ state }) => state).join(" ");

  test("a tap beside them and they go there together, at once", async () => {
    await open(FIELD);
    await game.tap(120, 445);
    // A single frame: nobody may wait for another before he sets out.
    await game.run(1);
    expect(states(await look())).toBe("go go go");
    await game.run(100);
    const heroes = await look();
    expect(states(heroes)).toBe("stand stand stand");
    // A precision of -2 allows a difference of less than 50 pixels, since three heroes cannot all
    // stand at 120.
    for (const name of Object.keys(HEADS) as Name[]) expect(heroes[name].x).toBeCloseTo(120, -2);
  });

  test("who was pressed goes alone, until he is pressed again", async () => {
    await open(FIELD);
    const before = await look();
    // A double tap says it once.
    for (let i = 0; i < 2; i++) await press("wumbaMini");
    await game.tap(160, 445);
    await game.run(50);
    const alone = await look();
    // Alone he need not make room for anybody, so the limit is much tighter than for three.
    expect(Math.abs(alone.wumbaMini.x - 160)).toBeLessThan(6);
    // Compared exactly: Big may not have moved at all.
    expect(alone.wumbaBig.x).toBe(before.wumbaBig.x);
    await press("wumbaMini");
    await game.tap(60, 445);
    await game.run(2);
    expect(states(await look())).toBe("go go go");
  });

  test("they jump up through a floor, and land on it", async () => {
    await open(FIELD);
    await game.tap(130, 445);
    // First they gather under the board, which reaches from x = 15 to 165; the next tap is above
    // it.
    await game.run(100);
    const { wumbaSlim } = await look();
    await game.tap(wumbaSlim.x, 250);
    await game.run(100);
    for (const name of Object.keys(HEADS) as Name[]) {
      // The board's top is at 400 - 8 = 392, so whoever has his middle above that has come
      // through.
      expect((await look())[name].y, name).toBeLessThan(392);
    }
    expect(states(await look())).toBe("stand stand stand");
  });

  test("a crate in the way is pushed, a wall is the end of the way", async () => {
    await open(FIELD);
    await press("wumbaBig");
    await game.tap(470, 445);
    await game.run(140);
    const pushed = await look();
    expect(pushed.wumbaBig.state).toBe("stand");
    expect(Math.abs(pushed.wumbaBig.x - 470)).toBeLessThan(6);
    expect(pushed.box1.x).toBeGreaterThan(490);
    await game.tap(645, 445);
    // Long enough for `follow` to find the way hopeless, look for another up to three times and
    // then give up.
    await game.run(300);
    const { wumbaBig, box1 } = await look();
    expect(wumbaBig.state).toBe("stand");
    // The wall stands at 640: the crate must have stayed before it.
    expect(box1.x).toBeLessThan(630);
  });

  test("who has pressed against a gate gets away from it again", async () => {
    await open(`<world backFrame="1">
      <aBlock x="325" y="480" scaleX="13" scaleY="1" myDensity="0"/>
      <gate x="330" y="410" dy="-84" maskIt="1" useInMc="1"/>
      <wumbaBig x="200" y="432"/><wumbaSlim x="240" y="443"/><wumbaMini x="270" y="442"/></world>`);
    // The last tap is on the near side of the gate, so all of them have to end there, however hard
    // they leaned on it before.
    for (const x of [560, 60, 560, 60]) {
      await game.tap(x, 445);
      await game.run(80);
    }
    const heroes = await look();
    for (const name of Object.keys(HEADS) as Name[]) expect(heroes[name].x, name).toBeLessThan(150);
  });

  test.each([
    ["a ladder that is tapped", 370],
    ["the ladder to the floor that is tapped", 280],
  ])("they climb %s, close behind each other", async (_what, y) => {
    await open(FIELD);
    await game.tap(330, y);
    await game.run(150);
    const heroes = await look();
    expect(states(heroes)).toBe("stand stand stand");
    // 302 is the top of the upper floor, 310 - 8.
    for (const name of Object.keys(HEADS) as Name[]) expect(heroes[name].y, name).toBeLessThan(302);
  });

  test("to a place on another floor they take the ladder, up and down", async () => {
    await open(FIELD);
    // The third number is the top of the floor they should end on: 310 - 8 = 302 and 480 - 25 =
    // 455. The second round starts where the first one ended, and so tests the way down.
    for (const [x, y, soles] of [
      [400, 270, 302],
      [300, 440, 455],
    ]) {
      await game.tap(x, y);
      await game.run(1);
      expect(await pointerSays()).toBe("go");
      await game.run(70);
      // Said twice on the ladder, it still holds.
      await game.tap(x, y);
      await game.run(250);
      const heroes = await look();
      expect(states(heroes)).toBe("stand stand stand");
      for (const name of Object.keys(HEADS) as Name[]) {
        expect(Math.abs(heroes[name].x - x), name).toBeLessThan(80);
        // `y` is a hero's middle and not his soles: Big on the ground is at about 432, which is 23
        // from 455.
        expect(Math.abs(heroes[name].y - soles), name).toBeLessThan(30);
      }
    }
  });

  test("sent on before all are up, the last ones follow", async () => {
    await open(FIELD);
    await game.tap(330, 370);
    await game.run(70);
    // Makes sure that the next tap really comes while Big is still on the ladder; otherwise the
    // test would show nothing.
    expect((await look()).wumbaBig.state).toBe("climb");
    await game.tap(405, 285);
    await game.run(400);
    const heroes = await look();
    for (const name of Object.keys(HEADS) as Name[]) {
      expect(heroes[name].y, name).toBeLessThan(302);
      expect(heroes[name].x, name).toBeGreaterThan(320);
    }
  });

  test("a tap on a lever sends who is on its ground, and he pulls it", async () => {
    await open(HOUSE);
    const gateAt = async (): Promise<number> =>
      (await game.elements()).find(({ name }) => name === "gate")!.y;
    // Read before the tap, as the gate's rise is measured from here. Upwards `y` gets smaller.
    const closed = await gateAt();
    await game.tap(60, 292);
    await game.run(100);
    // A precision of -1 means less than 5 pixels from the lever.
    expect((await look()).wumbaSlim.x).toBeCloseTo(60, -1);
    expect(await gateAt()).toBeLessThan(closed - 30);
  });

  test("a tap on a lever over their heads, and they jump for it from below", async () => {
    await open(LOFT);
    // The lever is 455 - 350 = 105 pixels above the ground, more than the 62 that `useTogether`
    // takes as at hand.
    await game.tap(420, 340);
    await game.run(120);
    const gate = (await game.elements()).find(({ name }) => name === "gate")!;
    // The gate starts at 410, so it must have risen by more than 30 pixels.
    expect(gate.y).toBeLessThan(380);
  });

  test("until one is chosen, all come from whichever floor they stand on", async () => {
    await open(HOUSE);
    await game.tap(480, 445);
    await game.run(150);
    const { wumbaBig, wumbaSlim } = await look();
    for (const { x, y } of [wumbaBig, wumbaSlim]) {
      // Slim starts upstairs at 291: a `y` above 420 shows that he has come down.
      expect([Math.abs(x - 480) < 60, y > 420]).toEqual([true, true]);
    }
  });

  test("sent into the air beside a cliff, one stops on it", async () => {
    await open(CLIFF);
    await press("wumbaMini");
    // The cliff ends at 300 + 150 = 450, so this is 11 pixels out in the air.
    await game.tap(461, 240);
    await game.run(100);
    const { wumbaMini } = await look();
    expect(wumbaMini.x).toBeLessThan(453);
    expect(wumbaMini.y).toBeLessThan(240);
  });

  test.each([
    ["wumbaBig", "pyramid stand stand"],
    ["wumbaSlim", "stand hang stand"],
    ["wumbaMini", "stand throw_mini stand"],
  ] as const)(
    "the picture over %s begins what they do together, a press ends it",
    async (name, begun) => {
      await open(CLIFF);
      await act(name);
      const heroes = await look();
      expect(states(heroes)).toBe(begun);
      // For the chain and for the throw it is Slim whose state changes, even when the picture was
      // over Mini.
      const leader = begun.startsWith("pyramid") ? "wumbaBig" : "wumbaSlim";
      await press(leader);
      await game.run(60);
      expect(states(await look())).toBe("stand stand stand");
      await game.tap(100, 235);
      await game.run(2);
      // It is enough that one of them sets out.
      expect(states(await look())).toContain("go");
    },
  );

  test("sent away on the way into the tower, they go", async () => {
    await open(CLIFF);
    await press("wumbaBig");
    const { x, y } = (await look()).wumbaBig;
    await game.tap(x, y - HEADS.wumbaBig - 32);
    // Goes on frame by frame to the first moment when all three stand, so that the taps below come
    // while the tower is still being made.
    do await game.run(1);
    while (states(await look()) !== "stand stand stand");
    await game.run(3);
    // Who presses the picture twice means it once.
    await game.tap(x, y - HEADS.wumbaBig - 32);
    expect(states(await look())).toBe("stand stand stand");
    await game.tap(100, 300);
    // No frame has passed since the tap: the order itself changes their states.
    expect(states(await look())).toBe("go go go");
  });

  test("the small one flies where one aims, not where his picture was tapped twice", async () => {
    await open(CLIFF);
    await press("wumbaMini");
    const { x, y } = (await look()).wumbaMini;
    for (let i = 0; i < 2; i++) {
      await game.tap(x, y - HEADS.wumbaMini - 32);
      await game.run(24);
    }
    expect((await look()).wumbaSlim.state).toBe("throw_mini");
    // Pressing aims and lifting throws, so the two are done separately here.
    await game.press(400, 100);
    await game.lift();
    await game.run(12);
    const { wumbaMini } = await look();
    expect(wumbaMini.state).toBe("fly");
    // Mini began at about 350 and 230, and the aim is at 400 and 100: he has to be on his way up
    // and to the right.
    expect(wumbaMini.x).toBeGreaterThan(370);
    expect(wumbaMini.y).toBeLessThan(190);
  });
});

/**
 * With `jumpingThrough` at 0 nobody gets through it from below, unlike the boards in the levels
 * above. A scale of 1 is 50 pixels.
 */
const block = (x: number, y: number, scaleX: number, scaleY: number, rotation = 0): string =>
  `<aBlock x="${x}" y="${y}" scaleX="${scaleX}" scaleY="${scaleY}" rotation="${rotation}" myDensity="0" jumpingThrough="0"/>`;

// The ground's top is at 455. The first overhang ends at 361 + 50 = 411 and leaves 44 pixels under
// it, the second ends at 435 and leaves 20.
test.each([
  ["an overhang at Big's shoulders", block(100, 361, 3, 2)],
  ["an overhang that only just stops Mini", block(100, 385, 3, 2)],
  ["a wedge", block(100, 410, 5, 0.6, -40)],
  ["a ramp up to a ceiling", block(130, 480, 4, 1, 14) + block(100, 369, 4, 1)],
  ["a gate half way up", '<gate x="120" y="370" dy="-84" maskIt="1" useInMc="1"/>'],
])("who has gone as far as he can into %s comes back", async (_what, place) => {
  // Outside the group above nobody sets `game`, and it would still be the page used last.
  game = mouse;
  await open(`<world backFrame="1">${block(325, 480, 13, 1)}${place}
    <wumbaBig x="260" y="432"/><wumbaSlim x="300" y="443"/><wumbaMini x="340" y="442"/></world>`);
  await game.tap(60, 445);
  await game.run(150);
  await game.tap(400, 445);
  await game.run(200);
  const heroes = await look();
  // The rightmost of them started at 340, so beyond 350 each has come all the way out again.
  for (const name of Object.keys(HEADS) as Name[])
    expect(heroes[name].x, name).toBeGreaterThan(350);
});

test("they jump up through what leans over them steeply", async () => {
  game = mouse;
  const board = `<aBlock x="292" y="400" scaleX="1" scaleY="0.12" rotation="-70" myDensity="0"/>`;
  await open(`<world backFrame="1">${block(325, 480, 13, 1)}${board}
    <wumbaMini x="306" y="442"/><wumbaSlim x="240" y="443"/></world>`);
  for (let i = 0; i < 4; i++) {
    // Each jump may shift him, so the tap over his head is aimed anew.
    await game.tap((await look()).wumbaMini.x, 340);
    await game.run(60);
  }
  expect((await look()).wumbaMini.state).toBe("stand");
});

test("whoever only just gets over an edge does not sink into it", async () => {
  game = mouse;
  await open(`<world backFrame="1">${block(325, 480, 13, 1)}
    <aBlock x="400" y="415" scaleX="4" scaleY="1.8" myDensity="0"/><wumbaMini x="280" y="442"/></world>`);
  // All five flights run in one call inside the page, each from the same place.
  const ends = await game.page.evaluate(() => {
    const { _clock: clock } = asc.definition("zovir.display::Stage").current;
    const [mini] = asc.definition("VurArev::WorkZone").iAm.wumbas;
    // In pixels: so far his soles get above the edge, which is at 370.
    return [0, 1, 2, 3, 4].map((over) => {
      mini.setPos({ x: 280, y: 442 });
      // The speed grows with the root of the height, so the five tosses are meant to rise 84 to 88
      // pixels.
      mini.toss(1.4, -Math.sqrt((20 * (84 + over)) / 32));
      clock.advance(60, false);
      // The block begins at x = 300 and its top is at 370: a middle to the right of the one and
      // below the other is inside it. Who stands on top or has fallen back gives false.
      return mini.x > 300 && mini.y > 370;
    });
  });
  expect(ends).toEqual([false, false, false, false, false]);
});

test("a jump is heard, and so is its end", async () => {
  game = mouse;
  await open(`<world backFrame="1">${block(325, 480, 13, 1)}<wumbaMini x="280" y="442"/></world>`);
  await game.page.evaluate(() => {
    const { iAm: shell } = asc.definition("VurArev::Game");
    // Bound, so that the method keeps its object when `listen` calls it as a plain function.
    const play = shell.playSound.bind(shell);
    shell.heard = [];
    const listen = (name: string, x: number) => {
      shell.heard.push(name);
      return play(name, x);
    };
    Object.defineProperty(shell, "playSound", { value: listen });
  });
  await game.tap(280, 340);
  await game.run(60);
  const heard = await game.page.evaluate(() => asc.definition("VurArev::Game").iAm.heard);
  // Other sounds may come as well, and the order does not matter.
  expect(heard).toEqual(expect.arrayContaining(["wumb_jump3", "wumb_fall3"]));
});

test("a finger beside a lever means the lever, one further away a place to go", async () => {
  game = finger;
  const flipped: boolean[] = [];
  // The lever is at 320, so these taps are 29 and 42 pixels away. The level is opened anew for
  // each, or the first flip would count for the second tap.
  for (const x of [349, 362]) {
    await open(LEVER);
    await game.tap(x, 329);
    flipped.push(
      await game.page.evaluate(() =>
        asc.definition("VurArev::WorkZone").iAm.physObjs.some(({ isOn }) => isOn),
      ),
    );
  }
  expect(flipped).toEqual([true, false]);
});

test("a tap beside the level, on a wide screen, sends them to its edge", async () => {
  game = finger;
  await open(CLIFF);
  await game.run(130);
  // The ground ends at x = 650, so this is beyond everything in the level.
  await game.tap(760, 440);
  await game.run(300);
  const heroes = await look();
  for (const name of Object.keys(HEADS) as Name[])
    expect(heroes[name].x, name).toBeGreaterThan(540);
  // Each can still be seen and pressed.
  expect(Math.abs(heroes.wumbaBig.x - heroes.wumbaSlim.x)).toBeGreaterThan(20);
});

test("who jumps past a ladder that is tapped comes back to it", async () => {
  game = mouse;
  await open(HOLLOW);
  await game.tap(222, 370);
  await game.run(240);
  // The upper floor's top is at 295 - 8 = 287; he started at 448, so he can only be this high by
  // having climbed.
  expect((await look()).wumbaMini.y).toBeLessThan(295);
});

/** Whoever is in one place and neither stands nor sleeps is stuck. */
test("whatever one taps, everybody comes to rest again", async () => {
  game = mouse;
  // Emptied in place, so that faults from earlier tests in the same page do not count here.
  game.faults.length = 0;
  const seeds = { "chain-of-friends": 3, "tall-order": 5, "all-aboard": 6 };
  for (const [level, seed] of Object.entries(seeds)) {
    game.seed(seed);
    await game.openLevel(placeOf(level));
    let chance = seed;
    // A generator of the test's own, so that a failing run can be repeated. The product stays far
    // below 2 ** 53 and is exact. From 3 it makes 50421 and then 847425747, that is about 0.00002
    // and 0.39: the first tap is at about x = 10, y = 226.
    const next = (): number => {
      chance = (chance * 16807) % 2147483647;
      return chance / 2147483647;
    };
    for (let i = 0; i < 60; i++) {
      await game.tap(10 + 630 * next(), 60 + 420 * next());
      // From 1 to 40 frames, so that some taps interrupt what the one before has begun.
      await game.run(1 + Math.floor(40 * next()));
    }
    // What was begun may end.
    await game.tap(325, 60);
    await game.run(200);
    const heroes = await look();
    for (const name of Object.keys(HEADS) as Name[]) {
      expect(["stand", "deep_sleep"], `${name} in level ${level}`).toContain(heroes[name].state);
    }
  }
  expect(game.faults).toEqual([]);
});
