/*
 * Plays small levels written as XML in two browser pages, one driven by a mouse and one by a
 * finger, and checks what presses do: who is chosen, where friends end up, which hint, sign, arrow
 * or thought appears. Both pages are opened once and shared, so a test first points the variable
 * game at one of them and then loads its own level over the last one. After that it taps, lets a
 * number of frames run and reads the state back out of the page. The waits are part of the tests:
 * a walk, a lift or a thought needs its frames before it can be seen.
 */
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { buildGame, GamePage } from "../testing/GamePage";

interface Box {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

interface Clip {
  readonly visible: boolean;
  getBounds(space: object): Box;
}

/**
 * Only what the tests read. The throwing arrow is null as long as nobody is aiming, so its angle
 * is read with a question mark.
 */
interface Hero extends Clip {
  readonly classS: string;
  readonly x: number;
  readonly y: number;
  readonly scaleX: number;
  readonly isOneSelected: boolean;
  readonly shownAnimation: string;
  readonly traits: { readonly height: number };
  readonly throw_mc: { readonly an: number } | null;
  readonly signs: { readonly offered: readonly Clip[] };
}

/** In the page, where its classes are found by name. */
declare const asc: {
  definition(name: "VurArev::WorkZone"): {
    iAm: {
      readonly wumbas: readonly Hero[];
      readonly buttons: readonly Clip[];
      readonly physObjs: readonly {
        readonly classS: string;
        readonly text: string;
        readonly of: string;
      }[];
      readonly mouseHelper_mc: { readonly hint: string };
      onCompleteLevel(): void;
      onLoose(): void;
    };
  };
};

const GROUND = '<aBlock x="325" y="480" scaleX="13" scaleY="1" myDensity="0"/>';
const block = (x: number, y: number, turned: number): string =>
  `<aBlock x="${x}" y="${y}" scaleX="5" scaleY="0.4" rotation="${turned}" myDensity="0"/>`;
const ledge = (x: number, y: number, width: number): string =>
  ["groupGround", "aBlock"]
    .map(
      (name) =>
        `<${name} x="${x}" y="${y}" scaleX="${width}" scaleY="0.32" myDensity="0" hang="1"/>`,
    )
    .join("");
/** One behind the other, with their soles at that height. */
const friends = (x: number, y: number): string =>
  `<wumbaBig x="${x - 10}" y="${y - 22}"/><wumbaSlim x="${x}" y="${y - 11}"/>
   <wumbaMini x="${x + 12}" y="${y - 12}"/>`;
/**
 * The ledge's middle lies 8 pixels below the soles: heap(300, 242) puts it at 250 and the friends'
 * soles at 242. A smaller width leaves them less ground to step aside on.
 */
const heap = (x: number, y: number, width = 2): string => ledge(x, y + 8, width) + friends(x, y);
const WHEEL = `
  <wheel_tribe x="160" y="422" id="1" myDensity="0"/><lift_e x="450" y="451" id="1" dy="-200"/>
  <wumbaBig x="60" y="438"/>`;

const LEVEL = 12;
const PHONE = { width: 844, height: 390 };
const DESKTOP = { width: 1280, height: 720 };

let mouse: GamePage;
let finger: GamePage;
/** The one of them that a test plays with. */
let game: GamePage;

beforeAll(async () => {
  const site = await buildGame();
  // Both pages come from the one build and open side by side, which saves waiting for them in
  // turn.
  [mouse, finger] = await Promise.all([
    GamePage.openDriven(site, DESKTOP),
    GamePage.openDriven(site, PHONE, "", true),
  ]);
});
// If the build or a page fails to open, these are still undefined; the question marks keep the
// clean-up from adding an error of its own.
afterAll(() => Promise.all([mouse?.close(), finger?.close()]));

async function open(content: string): Promise<void> {
  // Seeded before the level is loaded, so that chance runs the same way from its first frame on.
  game.seed(1);
  await game.openLevel(LEVEL, `<world backFrame="1">${GROUND}${content}</world>`);
  // The friends start in the air or close to the ground; these frames let them land before
  // anything is pressed.
  await game.run(30);
}

/**
 * The name is handed over as an argument, because the function runs in the page and cannot see
 * variables of the test.
 */
const finish = (how: "onCompleteLevel" | "onLoose"): Promise<void> =>
  game.page.evaluate((how) => asc.definition("VurArev::WorkZone").iAm[how](), how);

/**
 * The first one with a single choice to his name, or undefined if nobody has it.
 */
const chosen = (): Promise<string | undefined> =>
  game.page.evaluate(
    () => asc.definition("VurArev::WorkZone").iAm.wumbas.find((one) => one.isOneSelected)?.classS,
  );

const hint = (): Promise<string> =>
  game.page.evaluate(() => asc.definition("VurArev::WorkZone").iAm.mouseHelper_mc.hint);

// The pages are given as functions, since this table is read before beforeAll has opened them: the
// variables themselves would still be undefined here.
describe.each([
  ["a mouse", () => mouse],
  ["a finger", () => finger],
])("with %s", (_by, page) => {
  beforeAll(() => {
    game = page();
  });

  test.each([
    ["on a ledge", heap(300, 242)],
    ["on a perch that is hardly wide enough", heap(300, 242, 1.5)],
    ["on a ramp", `${block(300, 400, 15)}${friends(300, 330)}`],
  ])(
    "friends who come down on each other can each be seen and pressed %s",
    async (_where, field) => {
      await open(field);
      // With those of open that makes 90 frames. A resting friend looks only once in 8 frames
      // whether he hides another, and then has to walk aside.
      await game.run(60);
      for (const name of ["wumbaMini", "wumbaSlim", "wumbaBig"]) {
        // Asked for anew in each round, as a friend may have moved since the last press. Each name
        // comes up once: pressing the one who is already chosen alone would call all of them.
        const { x, y } = (await game.elements()).find((one) => one.name === name)!;
        await game.tap(x, y - (name === "wumbaSlim" ? 48 : 0));
        await game.run(12);
        expect(await chosen()).toBe(name);
      }
    },
  );

  test.each([
    ["under words", `${heap(300, 242)}<tip x="310" y="150" text="Here"/>`],
    ["at the top of the page", heap(300, 82)],
    ["in its corner, among buttons", heap(36, 82)],
  ])("the sign for what they do together hides nothing %s", async (_where, content) => {
    await open(content);
    const { x, y } = (await game.elements()).find(({ name }) => name === "wumbaMini")!;
    await game.tap(x, y);
    await game.run(4);
    const { sign, seen } = await game.page.evaluate(() => {
      const zone = asc.definition("VurArev::WorkZone").iAm;
      // Has to be defined in here, where the page can see it, and copies the four numbers into a
      // plain object that can be handed back to the test.
      const boxOf = (one: Clip): Box => {
        const { left, top, right, bottom } = one.getBounds(zone);
        return { left, top, right, bottom };
      };
      // Of each friend only a strip 20 wide and 25 high, from the top of his head down, has to
      // stay free.
      const faces = zone.wumbas.map(({ x, y, traits: { height } }) => {
        return { left: x - 10, right: x + 10, top: y - height, bottom: y - height + 25 };
      });
      const buttons = zone.buttons.filter(({ visible }) => visible).map(boxOf);
      // Around the tip at 310, 150: 20 to each side, 12 up and down. The other two fields are held
      // to the same box.
      const words = { left: 290, top: 138, right: 330, bottom: 162 };
      return { sign: boxOf(zone.wumbas[2].signs.offered[0]), seen: [...faces, ...buttons, words] };
    });
    // Strictly smaller and larger, so a sign that merely touches a box does not count as hiding
    // it.
    const isHidden = ({ left, top, right, bottom }: Box): boolean =>
      left < sign.right && right > sign.left && top < sign.bottom && bottom > sign.top;
    expect(seen.filter(isHidden)).toEqual([]);
    expect(sign.top).toBeGreaterThan(0);
    const { width, height } = game.page.viewportSize()!;
    // From level to screen pixels: the level of 650 by 500 is fitted into the window. On the phone
    // the scale is min(1.30, 0.78) = 0.78, so a sign must be about 57 level pixels wide to reach
    // 44; on the desktop, at 1.44, about 31 do.
    const size = (sign.right - sign.left) * Math.min(width / 650, height / 500);
    expect(size).toBeGreaterThanOrEqual(44);
  });
});

// The big one stands at 200: a press at 174 is 26 pixels from his middle and chooses him, one at
// 150 is 50 away and leaves the small one chosen.
test.each([
  ["close beside a friend is for him", 174, "wumbaBig"],
  ["farther away is a place to go to", 150, "wumbaMini"],
])("with another one chosen, a finger %s", async (_what, x, meant) => {
  game = finger;
  await open('<wumbaBig x="200" y="438"/><wumbaMini x="260" y="448"/>');
  await game.tap(260, 448);
  await game.run(4);
  await game.tap(x, 430);
  await game.run(4);
  expect(await chosen()).toBe(meant);
});

test("who has gone ahead alone and is pressed again has the others come to him", async () => {
  game = finger;
  await game.openLevel(
    LEVEL,
    `<world backFrame="1"><aBlock x="160" y="480" scaleX="6.4" scaleY="1" myDensity="0"/>
      <aBlock x="485" y="480" scaleX="6.6" scaleY="1" myDensity="0"/>
      <wumbaBig x="60" y="433"/><wumbaMini x="100" y="443"/><wumbaSlim x="250" y="444"/></world>`,
  );
  const slim = async (): Promise<{ x: number; y: number }> =>
    (await game.elements()).find(({ name }) => name === "wumbaSlim")!;
  const press = async ({ x, y }: { x: number; y: number }, frames: number): Promise<void> => {
    await game.tap(x, y);
    await game.run(frames);
  };
  await game.run(30);
  await press(await slim(), 4);
  await press({ x: 500, y: 465 }, 100);
  // He alone has the ring by now, so this press gives one to all, and the next place is meant for
  // the three of them. His position is read again because he has walked.
  await press(await slim(), 4);
  await press({ x: 500, y: 465 }, 150);
  const friends = (await game.elements()).filter(({ name }) => name.startsWith("wumba"));
  expect(friends.filter(({ x }) => x < 400)).toEqual([]);
});

test("a finger sees for half a second that it was understood", async () => {
  game = finger;
  await open(heap(60, 440));
  await game.tap(300, 445);
  await game.run(2);
  expect(await hint()).toBe("go");
  await game.run(12);
  expect(await hint()).toBe("");
});

// The events are functions, so that they happen only after the tap, while the hint is up. Without
// them it would still stand after one frame, as the test before shows.
test.each([
  ["another level", () => open(heap(60, 440))],
  ["a win", () => finish("onCompleteLevel")],
  ["a death", () => finish("onLoose")],
])("%s takes the hint at once", async (_what, happen) => {
  game = finger;
  await open(heap(60, 440));
  await game.tap(300, 445);
  await happen();
  await game.run(1);
  expect(await hint()).toBe("");
});

/** The slim one takes the small one, who stands on his right, in his arms. */
async function takeUp(x: number): Promise<void> {
  await game.tap(x, 448);
  await game.run(4);
  const sign = await game.page.evaluate(() => {
    const zone = asc.definition("VurArev::WorkZone").iAm;
    // Counts on the pressed friend being the second one in the level's XML: the small one beside a
    // thrower, the big one in the tower.
    const { left, right, top, bottom } = zone.wumbas[1].signs.offered[0].getBounds(zone);
    return { x: (left + right) / 2, y: (top + bottom) / 2 };
  });
  await game.tap(sign.x, sign.y);
  await game.run(60);
}

const WALL = '<aNotThrough x="262" y="360" scaleX="0.4" scaleY="3" myDensity="0"/>';

const SPIDER = '<small_spider x="300" y="250" myDensity="0"/>';
const HIGH = '<aBlock x="560" y="200" scaleX="3" scaleY="0.3" myDensity="0"/>';
const LEVER_ABOVE = '<lever_night x="560" y="250" id="1" onlyOn="1"/>';
const BEHIND_WALL = `<aNotThrough x="262" y="360" scaleX="0.4" scaleY="3" myDensity="0"/>
  <lever x="400" y="459" id="1" rotation="-25"/>`;
const SLEEPER = `<aBlock x="480" y="318" scaleX="3" scaleY="0.32" myDensity="0"/>
  <ladder x="400" y="303" myDensity="0"/><pirat2 x="400" y="290"/>`;
const RING = `<aKillingWater x="610" y="470" scaleX="2" scaleY="0.6" myDensity="0"/>
  <lever_nophys x="620" y="380" id="1"/>`;
const ROOF = '<aBlock x="520" y="330" scaleX="3" scaleY="1.2" myDensity="0" jumpingThrough="0"/>';
const DOG = `${ROOF}<angry_dog x="520" y="440" dist="0"/>`;
/**
 * The plate at 390 lies between the friends and the gate at 480, so whoever walks to 560 steps on
 * it first.
 */
const PLATE_AND_GATE = `<switch x="390" y="460" scaleX="0.6" id="1" autoOn="1" onlyOn="1" myDensity="0"/>
  <gate x="480" y="415" id="1" dy="-84" maskIt="1" useInMc="1" m="5"/>`;
const TOO_HIGH = ["#tooHigh3"];

// After the field come the pressed place, whether anybody shrugs, and the thoughts in the order in
// which they first appear.
test.each([
  ["sent to a place that is too high they say so", HIGH, [560, 185], false, TOO_HIGH],
  ["sent to a lever that hangs too high they do, too", LEVER_ABOVE, [560, 250], false, TOO_HIGH],
  [
    "sent to a ledge over somebody tall they do, too",
    `${HIGH}<pirat1 x="560" y="430"/>`,
    [560, 185],
    true,
    TOO_HIGH,
  ],
  ["jumping for what they do not reach they do, too", SPIDER, [300, 250], false, TOO_HIGH],
  ["whom a sleeper on a ladder keeps below thinks of him", SLEEPER, [500, 285], true, ["pirat2"]],
  ["whom a dog keeps off thinks of it, harmless as it is", DOG, [620, 455], true, ["angry_dog"]],
  ["sent to the air under a roof they go there", ROOF, [520, 385], false, []],
  [
    "sent past a gate that they open on their way they say nothing",
    PLATE_AND_GATE,
    [560, 455],
    false,
    [],
  ],
  ["sent to a lever that one of them reaches nobody shrugs", BEHIND_WALL, [400, 450], false, []],
  ["wanting a ring over the water one of them says why not", RING, [620, 380], true, ["#far3"]],
])("%s", async (_what, content, [x, y], shrugs, words) => {
  game = finger;
  await open(
    `${content}<wumbaBig x="200" y="438"/><wumbaMini x="290" y="448"/><wumbaSlim x="320" y="449"/>`,
  );
  await game.tap(x, y);
  const shrugging: number[] = [];
  const said = new Set<string>();
  // Looks 50 times, every 3 frames, because shrugs and thoughts pass: a single look at the end
  // would miss them. The set keeps a thought that stays up from being counted twice.
  for (let i = 0; i < 50; i++) {
    await game.run(3);
    const now = await game.page.evaluate(() => {
      const { physObjs, wumbas } = asc.definition("VurArev::WorkZone").iAm;
      return {
        shrugs: wumbas.filter(({ shownAnimation }) => shownAnimation === "dontknow").length,
        words: physObjs
          .filter(({ classS }) => classS === "thought")
          .map(({ text, of }) => text || of),
      };
    });
    shrugging.push(now.shrugs);
    for (const one of now.words) said.add(one);
  }
  expect(Math.max(...shrugging) > 0).toBe(shrugs);
  expect([...said]).toEqual(words);
});

const THROWER = '<wumbaSlim x="285" y="449"/><wumbaMini x="310" y="448"/>';
const TOWER = `<aBlock x="420" y="370" scaleX="2" scaleY="0.3" myDensity="0"/><wumbaSlim x="250" y="449"/>
  <wumbaBig x="310" y="438"/><wumbaMini x="200" y="448"/>`;

// In the third row the ledge is too high for walking, but near enough to the tower for its top
// one: pressPlace then takes back "#tooHigh3" and has "#wobbly9" said instead.
test.each([
  ["a throw at a lever that is out of reach", LEVER_ABOVE + THROWER, [560, 250], ["#far3"]],
  ["a throw into the sky", LEVER_ABOVE + THROWER, [560, 150], []],
  ["a tower beside a ledge, sent there", TOWER, [400, 360], ["#wobbly9"]],
  ["a tower, sent along the ground", TOWER, [200, 455], []],
] satisfies [string, string, [number, number], string[]][])(
  "%s: what they say",
  async (_what, field, [x, y], words) => {
    game = mouse;
    await open(field);
    await takeUp(310);
    await game.tap(x, y);
    await game.run(3);
    const said = await game.page.evaluate(() =>
      asc
        .definition("VurArev::WorkZone")
        .iAm.physObjs.flatMap(({ classS, text }) => (classS === "thought" ? text : [])),
    );
    expect(said).toEqual(words);
  },
);

test.each([
  ["turns to where one aims", "", -1],
  ["does not put him into a wall", WALL, 1],
])("who throws a friend %s", async (_what, wall, side) => {
  game = mouse;
  await open(`${wall}<wumbaSlim x="285" y="449"/><wumbaMini x="310" y="448"/>`);
  await takeUp(310);
  // First to the right, then to the left, so that he has to turn. With the wall at 262, just left
  // of him at 285, he must keep facing right.
  await game.move(350, 300);
  await game.move(200, 300);
  const facing = await game.page.evaluate(() => {
    return asc.definition("VurArev::WorkZone").iAm.wumbas[0].scaleX;
  });
  expect(facing).toBe(side);
});

test.each([
  ["left", 150, -45, 60],
  ["right", 500, -135, 600],
])(
  "on the %s a finger finds the arrow pointing into the level, and turns it at once",
  async (_where, x, atRest, to) => {
    game = finger;
    await open(`<wumbaSlim x="${x}" y="449"/><wumbaMini x="${x + 25}" y="448"/>`);
    const angle = (): Promise<number | undefined> =>
      game.page.evaluate(() => asc.definition("VurArev::WorkZone").iAm.wumbas[0].throw_mc?.an);
    await takeUp(x + 25);
    // Looks after 0, 9 and 26 frames in all: the arrow has to lie still until the finger moves it.
    for (const frames of [0, 9, 17]) {
      await game.run(frames);
      expect(await angle()).toBe(atRest);
    }
    // As far up as aside, so diagonally: from 150 to 60 the press is at height 342. Both presses
    // lie on the side away from where the arrow rested, and the sign of the cosine tells whether
    // it followed.
    await game.press(to, 432 - Math.abs(to - x));
    expect(Math.sign(Math.cos(((await angle())! * Math.PI) / 180))).toBe(Math.sign(to - x));
    await game.lift();
    expect(await angle()).toBe(undefined);
  },
);

/** A press sends him to the wheel; from then on the wheel has the pointer. */
test("over a wheel that was turned, a mouse is for the wheel alone", async () => {
  game = mouse;
  await open(WHEEL);
  await game.move(300, 445);
  await game.run(2);
  expect(await hint()).toBe("go");
  await game.tap(160, 445);
  await game.run(80);
  const turned = async (): Promise<number> =>
    (await game.elements()).find(({ name }) => name === "wheel_tribe")!.rotation;
  // Twice, since the wheel must still have the pointer after it was let go once. From the wheel's
  // point at 160, 422 the drag goes from about 13 to 41 degrees above the horizontal, well over
  // the 10 asked for.
  for (let turn = 0; turn < 2; turn++) {
    const before = await turned();
    await game.press(190, 415);
    await game.move(185, 400);
    await game.run(2);
    await game.lift();
    await game.run(2);
    expect(await hint()).toBe("");
    expect(await turned()).toBeLessThan(before - 10);
  }
  await game.move(400, 445);
  await game.run(2);
  expect(await hint()).toBe("go");
});

test.each([
  [
    "in the range of somebody who shoots",
    `<aNotThrough x="400" y="360" scaleX="0.4" scaleY="3" myDensity="0"/>
     <pirat3 x="560" y="440" scaleX="-1"/>`,
  ],
  ["on a button", '<switch x="330" y="460" scaleX="0.8" autoOn="1"/>'],
])("all three can be seen and pressed, also %s", async (_where, field) => {
  game = finger;
  await open(`${field}<wumbaBig x="100" y="438"/><wumbaSlim x="180" y="449"/>
    <wumbaMini x="260" y="448"/>`);
  await game.tap(330, 465);
  await game.run(120);
  const friends = (await game.elements()).filter(({ name }) => name.startsWith("wumba"));
  // Sorted by number from left to right, as the list need not be in that order; then the smaller
  // of the two gaps decides.
  const [left, middle, right] = friends.map(({ x }) => x).sort((a, b) => a - b);
  expect(Math.min(middle - left, right - middle)).toBeGreaterThan(15);
});
