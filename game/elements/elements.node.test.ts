/*
 * Plays small levels in a real page of the game and checks where the elements end up, how they
 * look and what the console says. One driven page serves nearly all tests; each opens its own
 * level in it through open, moves time on by frames, and reads the elements back afterwards. Taps
 * and holds go to pixel places, so the coordinates in a level and those in its test belong
 * together. The last part reaches into the page's own classes to compare physics bodies with their
 * pictures. Since y grows downwards, a smaller y is higher up.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, test } from "vitest";
import { elementLevels, mirrored } from "../testing/elementLevels";
import { buildGame, type ElementState, GamePage } from "../testing/GamePage";
import { LevelPlayer } from "../testing/LevelPlayer";

const LEVEL = 2;
const GROUND = '<aBlock x="325" y="465" scaleX="13" scaleY="1.4" myDensity="0"/>';

let game: GamePage;
let player: LevelPlayer;
const log: string[] = [];

beforeAll(async () => {
  game = await GamePage.openDriven(await buildGame());
  game.page.on("console", (message) => log.push(message.text()));
  player = new LevelPlayer(game);
});
// If the page could not be opened, game is still undefined here, and the first error should be the
// one that is reported.
afterAll(() => game?.close());
// Both lists are emptied in place: the console listener goes on pushing into the same log.
beforeEach(() => {
  log.length = game.faults.length = 0;
});

/**
 * The seed comes before the level, so that whatever chance decides while the level is built is the
 * same in each run. The 12 frames let things settle before a test looks at them.
 */
async function open(content: string): Promise<void> {
  game.seed(1);
  await game.openLevel(LEVEL, `<world backFrame="17">${content}</world>`);
  await game.run(12);
}

/**
 * Gives the first of that name, or undefined when there is none; tests that put "!" behind it rely
 * on the element being there.
 */
async function find(name: string): Promise<ElementState | undefined> {
  return (await game.elements()).find((one) => one.name === name);
}

// Each level is played twice, as written and mirrored, so that an element which works in one
// direction only is noticed.
describe("elements in play", () => {
  test.each(elementLevels.flatMap((level) => [level, mirrored(level)]))(
    "$name",
    async ({ content, steps, isLost }) => {
      await open(content);
      let fault = "";
      for (const [i, step] of steps.entries()) {
        // After the first fault the remaining steps are not taken, because ||= no longer evaluates
        // its right side. In a level that is meant to be lost the loop thus runs out quietly and
        // the fault is compared below; in others the test ends at once and names the step.
        fault ||= await player.take(step);
        if (fault && !isLost) expect.fail(`step ${i + 1}, ${JSON.stringify(step)}: ${fault}`);
      }
      expect(fault).toBe(isLost ? "the level is lost" : "");
      expect(game.faults).toEqual([]);
    },
  );
});

test("who is caught is seen for a moment, then the level is back", async () => {
  await open(`${GROUND}<pirat1 x="200" y="412"/><wumbaBig x="200" y="60"/>`);
  expect(await player.take({ do: "wait", until: ["the end", "there"] })).toBe("the level is lost");
  // The catch is still seen 24 frames after the loss. At 56 frames the level has begun anew: the
  // pirate stands, and the friend, who starts at y = 60, is above 350 again.
  await game.run(24);
  expect(await find("pirat1")).toMatchObject({ state: "catch" });
  await game.run(32);
  expect(await find("pirat1")).toMatchObject({ state: "stand" });
  expect((await find("wumbaBig"))!.y).toBeLessThan(350);
});

// The small block at y = 340 lies right under the ball. The ball is first let down onto it, then
// drawn aside past x = 380, and from there has to get lower than it could before.
test("a crane's ball that something has stopped still gets all the way down beside it", async () => {
  await open(`${GROUND}<pult x="60" y="430" id="1"/><chain_pirat x="300" y="300" id="1"/>
    <aBlock x="300" y="340" scaleX="0.6" scaleY="0.4" myDensity="0"/><wumbaBig x="60" y="408"/>`);
  const [down, right] = [
    [265, 466],
    [331, 466],
  ] as const;
  await game.press(...down);
  await game.run(40);
  await game.lift();
  // Proves that the block did stop the ball; otherwise the rest would show nothing.
  expect((await find("chain_pirat"))!.y).toBeLessThan(330);
  await player.take({ do: "hold", to: right, until: ["chain_pirat", "x", ">", 380] });
  const isDown = ["chain_pirat", "y", ">", 345] as const;
  expect(await player.take({ do: "hold", to: down, until: isDown, within: 3 })).toBe("");
});

// Three things must leave the lift where it is: pressing the wheel without moving, holding still
// after a turn, and letting go.
test("a wheel moves its lift only while somebody draws it round", async () => {
  await open(`${GROUND}<wheel_tribe x="160" y="392" id="1" myDensity="0"/>
    <lift_e x="400" y="421" id="1" dy="-200" m="5"/><wumbaBig x="130" y="408"/>`);
  const height = async (): Promise<number> => (await find("lift_e"))!.y;
  await game.press(180, 392);
  await game.run(30);
  expect(await height()).toBe(421);
  // These places lie on a circle of about 20 pixels around the wheel's middle at (160, 392). With
  // the press at (180, 392) they make somewhat more than a third of a turn: the last one is 14
  // pixels to the left and 14 below.
  for (const [x, y] of [
    [178, 402],
    [168, 410],
    [156, 412],
    [146, 406],
  ]) {
    await game.move(x, y);
    await game.run(2);
  }
  const raised = await height();
  expect(raised).toBeLessThan(415);
  // A few frames for the last move to take effect, before the height is taken that has to stay
  // exactly the same.
  await game.run(4);
  const held = await height();
  await game.run(30);
  expect(await height()).toBe(held);
  await game.lift();
  await game.run(30);
  expect(await height()).toBe(held);
});

// With dy = -180 the boat's way leads from y = 430 to 250, and both ends are checked exactly.
test("a boat comes back soon after somebody has got off it", async () => {
  await open(`<aBlock x="123" y="465" scaleX="4.92" scaleY="1.4" myDensity="0"/>
    <aBlock x="507" y="258" scaleX="5.68" scaleY="0.32" myDensity="0"/>
    <boat x="306" y="430" dy="-180"/><wumbaBig x="330" y="400"/>
    <wumbaMini x="270" y="400"/><wumbaSlim x="300" y="400"/>`);
  await game.run(200);
  expect(await find("boat")).toMatchObject({ y: 250 });
  // The boat has carried him up, so his place has to be read now; a tap at his first one would
  // miss him.
  const { x, y } = (await find("wumbaBig"))!;
  await game.tap(x, y);
  await game.tap(500, 240);
  await game.run(200);
  expect(await find("boat")).toMatchObject({ y: 430 });
});

test("the mill takes all three across and back, whenever it is tapped", async () => {
  const seat = '<mill_seat x="388" y="204"/>';
  await open(`<aBlock x="185" y="441" scaleX="2.2" scaleY="2.62" myDensity="0"/>
    <aBlock x="593" y="382" scaleX="2.28" scaleY="4.92" myDensity="0"/>
    <aKillingWater x="388" y="487" scaleX="6.2" myDensity="0"/>
    <mill x="388" y="317"/>${seat.repeat(6)}<wumbaBig x="622" y="237"/>
    <wumbaSlim x="585" y="248"/><wumbaMini x="550" y="247"/>`);
  // Each round starts where the last one ended, and waits a different time before the tap, so that
  // the mill is caught at different moments. The friends begin on the right: rounds 0, 2 and 4
  // bring them to the left block, the others back again.
  for (const [i, moment] of [10, 27, 39, 52, 65, 78].entries()) {
    await game.run(moment);
    await game.tap(388, 317);
    await game.run(400);
    const friends = (await game.elements()).filter(({ name }) => name.startsWith("wumba"));
    const across = friends.filter(({ x }) => (i % 2 === 0 ? x < 240 : x > 536));
    expect(across, `after ${moment} frames`).toHaveLength(3);
  }
});

// The numbers are frames between the call for the mill and the second order, chosen so that it
// falls into a different stage of the ride.
test.each([
  ["while they get on", 60],
  ["on its top", 150],
  ["while they get off", 262],
  ["when the first one is off", 280],
])(
  "the mill comes for who taps where its seat will be, and what all are told %s they do ashore",
  async (_, moment) => {
    const seat = '<mill_seat x="388" y="204"/>';
    await open(`<aBlock x="185" y="441" scaleX="2.2" scaleY="2.62" myDensity="0"/>
    <aBlock x="593" y="382" scaleX="2.28" scaleY="4.92" myDensity="0"/>
    <aBlock x="130" y="200" scaleX="2.8" scaleY="0.28" myDensity="0" jumpingThrough="0"/>
    <ladder3 x="175" y="189" scaleY="0.91" myDensity="0"/>
    <mill x="388" y="317"/>${seat.repeat(6)}<wumbaBig x="622" y="237"/>
    <wumbaSlim x="585" y="248"/><wumbaMini x="550" y="247"/>`);
    await game.run(60);
    // Where no seat is yet, but one will come by: 99 pixels to the right of the hub and 61 above
    // it are about 116 from it, close to the 113 at which the seats start.
    await game.tap(487, 256);
    await game.run(moment);
    await game.tap(92, 186);
    await game.run(420);
    const friends = (await game.elements()).filter(({ name }) => name.startsWith("wumba"));
    // The second order leads up to the ledge at y = 200, which can be reached by the ladder on the
    // far side. Whoever forgot it would still stand lower down.
    expect(friends.filter(({ y }) => y < 200)).toHaveLength(3);
  },
);

test("a ladder goes up as far as its switch says, whatever it weighs", async () => {
  await open(`${GROUND}<ladder x="400" y="400" dy="-200" id="1"/>
    <aSwitch x="60" y="418" autoOn="1" id="1"/><wumbaBig x="60" y="408"/>`);
  await game.run(30);
  expect(await find("ladder")).toMatchObject({ x: 400, y: 191 });
});

test("what lies on a lift sinks with it from the first moment", async () => {
  await open(`<aBlock x="60" y="165" scaleX="2" scaleY="1.4" myDensity="0"/>
    <lift_e x="300" y="150" id="1" dy="200" m="3" scaleX="2"/><box1 x="260" y="130"/>
    <box1 x="260" y="90"/><aSwitch x="60" y="108" autoOn="1" id="1"/>
    <wumbaBig x="310" y="128"/><wumbaMini x="60" y="60"/>`);
  // Heights above the lift and not places, so that the sinking itself cancels out. They are
  // compared by index later, which needs the elements in the same order each time.
  const heights = async (): Promise<number[]> => {
    const elements = await game.elements();
    const { y } = elements.find(({ name }) => name === "lift_e")!;
    return elements
      .filter(({ name }) => name === "box1" || name === "wumbaBig")
      .map((one) => y - one.y);
  };
  const atRest = await heights();
  // The greatest deviation over all frames is kept, since a load that hangs in the air for a
  // moment and then lands again would look right at the end.
  let apart = 0;
  for (let i = 0; i < 60; i++) {
    await game.run(1);
    const now = await heights();
    apart = Math.max(apart, ...now.map((height, k) => Math.abs(height - atRest[k])));
  }
  // The lift must really have sunk, from 150 to beyond 250: on one that stands still nothing could
  // come apart.
  expect((await find("lift_e"))!.y).toBeGreaterThan(250);
  expect(apart).toBeLessThan(3);
});

test("a friend between the great wheel and a cliff does not stop it", async () => {
  await open(`<aBlock x="126" y="415" scaleX="5.04" scaleY="3.8" myDensity="0"/>
    <giant_wheel x="330" y="210" myDensity="1"/><wumbaMini x="250" y="308"/>`);
  const turns: number[] = [];
  for (let i = 0; i < 20; i++) {
    const { rotation } = (await find("giant_wheel"))!;
    await game.run(48);
    // How far the rotation has gone down in 48 frames, also across the jump in the angle: from
    // -175 to 170 is -345, and with 360 added it is 15.
    turns.push((rotation - (await find("giant_wheel"))!.rotation + 360) % 360);
  }
  // The smallest of the twenty counts, so a single halt is enough to fail.
  expect(Math.min(...turns)).toBeGreaterThan(10);
});

test("who is beaten leaves nothing in the way", async () => {
  await open(`${GROUND}<pirat1 x="250" y="412" dieFrom="stone" delKiller="1"/>
    <stone x="250" y="300"/><wumbaBig x="60" y="408"/>`);
  await game.run(24);
  expect(await find("pirat1")).toMatchObject({ state: "killed" });
  // The way to x = 500 leads through the place at 250 where the pirate was struck. Past 215 and
  // still in the state "go", the friend has not been held up there.
  await game.tap(500, 440);
  await game.run(60);
  expect((await find("wumbaBig"))!.x).toBeGreaterThan(215);
  expect(await find("wumbaBig")).toMatchObject({ state: "go" });
});

test("a rock shakes the level until it lies, whatever its number", async () => {
  await open(`${GROUND}<m1_2 x="300" y="100" delay="1" dy="300" id="7" myDensity="0"/>`);
  const isShaking = (): Promise<boolean> =>
    game.page.evaluate(() => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const zone = asc.definition("VurArev::WorkZone").iAm;
      const { x } = zone;
      // Time stands still between calls, so the check itself moves the clock on by one frame and
      // compares the zone's x before and after. Each call therefore costs a frame of the level.
      asc.definition("zovir.display::Stage").current._clock.advance(1, false);
      return zone.x !== x;
    });
  expect(await isShaking()).toBe(true);
  await game.run(72);
  expect(await find("m1_2")).toMatchObject({ state: "lying" });
  expect(await isShaking()).toBe(false);
});

// Each faulty element shows another kind of mistake, and the walk to the exit proves that the
// level can still be won. The number 1e999 looks like one but overflows to Infinity, and is
// refused as well.
test("a level with faults is built all the same, and says what is wrong", async () => {
  await open(`${GROUND}<nobody x="100" y="100"/><box1/><box1 x="left" y="100" colour="red"/>
    <lift_e x="400" y="300" id="9"/><tank x="300" y="100" id="8"/><exit x="400" y="430"/>
    <box1 x="250" y="100" mask="a" filters="b" transform="c" parent="d" myMC="e"/>
    <box1 x="500" y="100" scaleX="0"/><box1 x="550" y="1e999"/>
    <tip x="200" y="60" after="wumbaBig.climb lift_e:2" goes="wumbaBig.clim tank#2"/>
    <wumbaBig x="60" y="408"/>`);
  expect(await player.take({ do: "walk", to: [400, 430], until: ["the end", "there"] })).toBe("");
  expect(game.faults).toEqual([]);
  const said = log.filter((line) => line.includes(`Level ${LEVEL}`));
  // For its chances the level is opened twice.
  expect([...new Set(said)]).toEqual([
    'Level 2: nobody knows "nobody".',
    'Level 2, box1: x="left" is no number.',
    'Level 2, box1: has no "colour".',
    'Level 2, box1: mask cannot be "a".',
    'Level 2, box1: has no "filters".',
    'Level 2, box1: has no "transform".',
    'Level 2, box1: has no "parent".',
    'Level 2, box1: has no "myMC".',
    'Level 2, box1: y="1e999" is no number.',
    "Level 2, lift_e: has no way to go.",
    'Level 2, tank: lacks its "water_n".',
    'Level 2, tank: lacks its "water_tank_line".',
    "Level 2, box1: Error: A body needs a size.",
    'Level 2, tip: waits for "wumbaBig.clim" in vain.',
    'Level 2, tip: waits for "tank#2" in vain.',
  ]);
  // Five are written in the level. Those with a bad or absent attribute are built nevertheless;
  // only the one with scaleX = 0 is left out.
  const boxes = (await game.elements()).filter(({ name }) => name === "box1");
  expect(boxes, "without the one that has no size").toHaveLength(4);
});

/** Whether one sees the first element of that name; `told`: a partner switch has said so before. */
function isSeen(name: string, ...told: boolean[]): Promise<boolean> {
  // The function runs inside the page and sees nothing of this module, so name and told have to be
  // handed over as its argument.
  return game.page.evaluate(
    ({ name, told }) => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const { physObjs } = asc.definition("VurArev::WorkZone").iAm;
      const one = physObjs.find(({ classS }) => classS === name)!;
      for (const on of told) one.contactMySwitch(on, null);
      return one.visible;
    },
    { name, told },
  );
}

// The second round opens the same level again: that the window was closed before must not keep it
// shut. The first tap lands beside its button and has to leave it open.
test("a help window opens at every start, and closes by its buttons alone", async () => {
  const level = `${GROUND}<help1 x="412" y="250" subHelp="3" vis="0"/><wumbaBig x="60" y="408"/>`;
  for (let start = 0; start < 2; start++) {
    await open(level);
    await game.tap(60, 300);
    expect(await isSeen("help1")).toBe(true);
    await game.tap(631, 129);
    expect(await isSeen("help1")).toBe(false);
  }
});

test("a hint follows what its switch says first, or comes with its friend", async () => {
  await open(`${GROUND}<tip x="200" y="200" text="#jump1" id="1"/>
    <tip_hang x="400" y="200" vis="0" charSel="wumbaSlim"/>
    <wumbaBig x="60" y="408"/><wumbaSlim x="300" y="419"/>`);
  expect(await isSeen("tip")).toBe(true);
  // Two messages in a row: the first one, false, hides the hint, and the later true no longer
  // brings it back.
  expect(await isSeen("tip", false, true)).toBe(false);
  expect(await isSeen("tip_hang")).toBe(false);
  await game.tap(300, 419);
  await game.run(2);
  expect(await isSeen("tip_hang")).toBe(true);
});

test("in the second part a jump point makes those jump who walk its way", async () => {
  // The part is chosen when the page is opened, so this test needs a page of its own, and closes
  // it itself.
  const second = await GamePage.openDriven(await buildGame(), undefined, "?part=2");
  await second.openLevel(
    LEVEL,
    `<world backFrame="17">${GROUND}<jumpPoint x="250" y="410" myDensity="0"/>
      <wumbaBig x="100" y="408"/></world>`,
  );
  await second.run(12);
  /** How high he gets on his way there, in pixels. */
  const cross = async (x: number): Promise<number> => {
    // He starts at y = 408, and the least y seen in 80 frames gives the height: a top of 360 would
    // be 48 pixels.
    let top = 408;
    await second.tap(x, 440);
    for (let i = 0; i < 40; i++) {
      await second.run(2);
      const hero = (await second.elements()).find(({ name }) => name === "wumbaBig")!;
      top = Math.min(top, hero.y);
    }
    return 408 - top;
  };
  expect(await cross(450)).toBeGreaterThan(40);
  // The way back passes the same point from the other side, and there he has to stay on the
  // ground.
  expect(await cross(100)).toBeLessThan(5);
  await second.close();
});

interface Rectangle {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}
interface Point {
  readonly x: number;
  readonly y: number;
}
interface Outline extends Point {
  getChildByName(name: string): Outline | null;
  getBounds(space: object): Rectangle;
  localToGlobal(point: Point): Point;
}
interface Solid extends Point {
  readonly classS: string;
  readonly rotation: number;
  readonly aBody: object | null;
  readonly myShapes: readonly { bounds(out: Rectangle): Rectangle }[];
  readonly myShapeMcs: readonly Outline[];
  readonly myMC: { removeChildAt(i: number): void; addChild(outline: object): void };
  initMe(): void;
  setObjectInfo(node: object): void;
  lateInit(): void;
  readonly visible: boolean;
  contactMySwitch(on: boolean, switcher: null): void;
}
/**
 * Types for what the callbacks use of the page's classes. Each overload ties one name to what it
 * yields. Since asc is cast to this, the compiler cannot notice when the game's classes change; a
 * wrong member only shows when the test runs.
 */
interface PageClasses {
  definition(name: "zovir.display::Stage"): {
    current: { _clock: { advance(frames: number, draw: boolean): void } };
  };
  definition(name: "zovir.geom::Point"): new (x: number, y: number) => Point;
  definition(name: "XML"): new (text: string) => object;
  definition(name: "physTrapecia"): new () => Outline;
  definition(name: "VurArev::WorkZone"): {
    iAm: {
      x: number;
      physObjs: Solid[];
      objectsMc: { addChild(element: object): void; globalToLocal(point: Point): Point };
      findClass(id: string): Solid;
    };
  };
}

/** Lets all fall for a while; answers the farthest distance between a body and its picture, in pixels. */
function fall(frames: number): Promise<{ apart: number; places: string[]; gone: string[] }> {
  // All frames run within one call, because body and picture have to be compared after each of
  // them.
  return game.page.evaluate((frames) => {
    const { asc } = globalThis as unknown as { asc: PageClasses };
    const zone = asc.definition("VurArev::WorkZone").iAm;
    const clock = asc.definition("zovir.display::Stage").current._clock;
    const Node = asc.definition("XML");
    const Place = asc.definition("zovir.geom::Point");
    const Trapezium = asc.definition("physTrapecia");
    // A box is given this outline by hand, mirrored and turned, so that a shape with slanted sides
    // is tested too. The outline is exchanged before lateInit, which has to find the new one.
    const many = zone.findClass("box1");
    many.initMe();
    zone.objectsMc.addChild(many);
    many.setObjectInfo(new Node('<box1 x="430" y="30" scaleX="-1.5" rotation="50"/>'));
    many.myMC.removeChildAt(0);
    many.myMC.addChild(new Trapezium());
    many.lateInit();
    // The box around a turned polygon is smaller than that around its turned box.
    const boundsOf = (outline: Outline): Rectangle => {
      // Names without a child drop out. An outline that has no such corners is measured by its
      // ordinary bounds instead.
      const corners = [1, 2, 3, 4].flatMap((i) => outline.getChildByName(`p${i}`) ?? []);
      if (corners.length === 0) return outline.getBounds(zone.objectsMc);
      const places = corners.map(({ x, y }) =>
        zone.objectsMc.globalToLocal(outline.localToGlobal(new Place(x, y))),
      );
      const xs = places.map(({ x }) => x);
      const ys = places.map(({ y }) => y);
      return {
        left: Math.min(...xs),
        top: Math.min(...ys),
        right: Math.max(...xs),
        bottom: Math.max(...ys),
      };
    };
    // A copy, so that an element which leaves the world's list during the fall can still be named
    // at the end.
    const elements = [...zone.physObjs];
    const out = { left: 0, top: 0, right: 0, bottom: 0 };
    let apart = 0;
    for (let frame = 0; frame < frames; frame++) {
      clock.advance(1, false);
      for (const { aBody, myShapes, myShapeMcs } of elements) {
        if (!aBody) continue;
        for (const [i, shape] of myShapes.entries()) {
          const body = shape.bounds(out);
          const seen = boundsOf(myShapeMcs[i]);
          // Compares the middles. Half the sum of the edges, times 32 pixels for each unit of the
          // physics, is the sum times 16: edges at 4 and 6 give 160.
          const x = (body.left + body.right) * 16 - (seen.left + seen.right) / 2;
          const y = (body.top + body.bottom) * 16 - (seen.top + seen.bottom) / 2;
          apart = Math.max(apart, Math.abs(x), Math.abs(y));
        }
      }
    }
    // The places are written with all their digits, so two runs only match when they agree
    // exactly.
    return {
      apart,
      places: elements.map(({ classS, x, y, rotation }) => `${classS} ${x} ${y} ${rotation}`),
      gone: elements.filter(({ aBody }) => !aBody).map(({ classS }) => classS),
    };
  }, frames);
}

test("bodies keep their pictures, leave the world when they fall out of it, and never roll a dice", async () => {
  const level = `<aBlock x="325" y="460" scaleX="9" scaleY="1.6" myDensity="0"/>
    <aBlock x="120" y="380" scaleX="3" scaleY="0.4" rotation="20" myDensity="0"/>
    <box3 x="260" y="60" scaleX="-1" rotation="20"/><box4 x="330" y="80" scaleX="1.5" scaleY="-0.8" rotation="35"/>
    <stone x="60" y="250" scaleX="-0.9" scaleY="0.9"/><t3_cell x="480" y="200" scaleX="-1" rotation="-15"/>
    <swing x="330" y="300" scaleX="-1" rotation="10"/><stone x="600" y="250"/>
    <bigStone_e x="600" y="120"/>`;
  await open(level);
  const first = await fall(240);
  expect(first.apart).toBeLessThan(0.1);
  // The level has two stones, of which just one may be lost; at x = 600 there is no ground
  // beneath.
  expect(first.gone).toEqual(["stone", "bigStone_e"]);
  // Opened afresh, the same fall must end in the same places.
  await open(level);
  expect((await fall(240)).places).toEqual(first.places);
});
