/*
 * Plays the aiming of throws in two real pages, one driven by a mouse and one by a finger on a
 * phone-sized screen, and checks where the thing flies, how fast, and which presses do not throw
 * at all. Both pages are opened once and shared, so each test first loads a small level of its own
 * through open(). From then on a test alternates between pointer input and running the game a
 * number of steps, and reads the outcome from the game's own objects inside the page.
 */
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { buildGame, GamePage } from "../testing/GamePage";

type Point = [x: number, y: number];
interface Place {
  readonly x: number;
  readonly y: number;
}
interface Thrown extends Place {
  readonly velocityX: number;
  readonly velocityY: number;
}

interface Bounds {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

/** In the page, where its classes are found by name. */
declare const asc: {
  definition(name: "VurArev::WorkZone"): {
    iAm: {
      readonly wumbas: readonly {
        readonly state: string;
        readonly signs: { readonly offered: readonly { getBounds(space: object): Bounds }[] };
        readonly throw_mc:
          | (Place & {
              readonly m: number;
              readonly throwObject_mc: Thrown & { realItem?: Thrown };
            })
          | null;
      }[];
    };
  };
};

const GROUND = '<aBlock x="325" y="465" scaleX="13" scaleY="1.4" myDensity="0"/>';
const BURR = `<burr x="320" y="419" collideMaskBits="65465"/><wumbaMini x="360" y="418"/>
  <wumbaBig x="280" y="408"/>`;
/**
 * picture() counts on the small friend being at index 1 of the heroes, so the order of these two
 * matters.
 */
const FRIEND = '<wumbaSlim x="280" y="419"/><wumbaMini x="300" y="418"/>';
/** In metres per second, for each unit of strength. */
const SPEED = 6.875;

let mouse: GamePage;
let finger: GamePage;

beforeAll(async () => {
  const site = await buildGame();
  const phone = { width: 844, height: 390 };
  mouse = await GamePage.openDriven(site);
  finger = await GamePage.openDriven(site, phone, "", true);
});
// The pages may be undefined here if the build or the first opening failed, for this hook runs
// even then.
afterAll(() => Promise.all([mouse?.close(), finger?.close()]));

const open = async (game: GamePage, field: string): Promise<void> => {
  await game.openLevel(2, `<world backFrame="1" unlocks="throw_mini">${GROUND}${field}</world>`);
  await game.run(24);
};

/** Where the arrow is. */
const arrow = (game: GamePage): Promise<{ x: number; y: number; m: number } | null> =>
  game.page.evaluate(() => {
    // The function is sent to the page as text and cannot see this module's names, which is why
    // each such function looks up the zone itself. What it returns has to be plain data.
    const { wumbas } = asc.definition("VurArev::WorkZone").iAm;
    const found = wumbas.find((one) => one.throw_mc)?.throw_mc;
    return found ? { x: found.x, y: found.y, m: found.m } : null;
  });

const states = (game: GamePage): Promise<string[]> =>
  game.page.evaluate(() =>
    asc.definition("VurArev::WorkZone").iAm.wumbas.map(({ state }) => state),
  );

/** The one over the small friend. */
const picture = (game: GamePage): Promise<[x: number, y: number]> =>
  game.page.evaluate(() => {
    const zone = asc.definition("VurArev::WorkZone").iAm;
    // Measured in the zone's coordinates, the same in which taps are given: edges at 290 and 310
    // give 300.
    const { left, right, top, bottom } = zone.wumbas[1].signs.offered[0].getBounds(zone);
    return [(left + right) / 2, (top + bottom) / 2];
  });

async function takeUpBurr(game: GamePage): Promise<void> {
  await open(game, BURR);
  await game.tap(280, 408);
  await game.run(30);
  await game.tap(320, 419);
  for (let i = 0; i < 72 && !(await arrow(game)); i++) await game.run(1);
  await game.run(12);
}

const burr = async (game: GamePage): Promise<number> =>
  (await game.elements()).find(({ name }) => name === "burr")!.x;

describe.each([
  ["a burr", BURR, [320, 419]],
  ["a stone", '<slingshot x="320" y="430"/><wumbaBig x="310" y="408"/>', [320, 400]],
  ["a friend", FRIEND, null],
] satisfies [string, string, Point | null][])("%s", (_what, field, place) => {
  /** From there to the pointer; answers how near it comes, and how strong the throw was. */
  async function throwTo(dx: number, dy: number): Promise<{ missed: number; strength: number }> {
    await open(mouse, field);
    if (place) await mouse.tap(...place);
    else {
      await mouse.tap(300, 418);
      await mouse.run(4);
      await mouse.tap(...(await picture(mouse)));
    }
    // If no arrow comes within 72 steps, the loop simply ends and the lookup of the thrower below
    // fails.
    for (let i = 0; i < 72 && !(await arrow(mouse)); i++) await mouse.run(1);
    await mouse.run(30);
    const from = (await arrow(mouse))!;
    // A handle keeps hold of the object itself, since after the throw there is no arrow left
    // through which to find it. An item flies as its realItem; a friend has none and flies
    // himself.
    const thrown = await mouse.page.evaluateHandle(() => {
      const { wumbas } = asc.definition("VurArev::WorkZone").iAm;
      const element = wumbas.find((one) => one.throw_mc)!.throw_mc!.throwObject_mc;
      return element.realItem ?? element;
    });
    const aim = { x: from.x + dx, y: from.y + dy };
    await mouse.tap(aim.x, aim.y);
    // Has to be read before the game runs on, because gravity changes the speed from then on.
    const speed = await thrown.evaluate((one) => Math.hypot(one.velocityX, one.velocityY));
    let missed = Number.POSITIVE_INFINITY;
    for (let i = 0; i < 30; i++) {
      const { x, y } = await thrown.evaluate((one) => ({ x: one.x, y: one.y }));
      // Distances are taken once a step, so the flight may pass nearer between two of them; the
      // limit on missed must leave room for that.
      missed = Math.min(missed, Math.hypot(x - aim.x, y - aim.y));
      await mouse.run(1);
    }
    return { missed, strength: speed / SPEED / from.m };
  }

  test.each([
    [90, -70],
    [180, -20],
  ])("flies through the pointer (%i, %i), always with the same strength", async (dx, dy) => {
    const { missed, strength } = await throwTo(dx, dy);
    // Within 0.05 of 1: for an arrow of strength 2, speeds from about 13.06 to 14.44 pass, around
    // 2 * 6.875 = 13.75.
    expect(strength).toBeCloseTo(1, 1);
    expect(missed).toBeLessThan(14);
  });

  // No flight reaches this pointer, so the arrow falls back to the straight direction, and how
  // near it comes says nothing.
  test("flies that way where it does not get so far", async () => {
    const { strength } = await throwTo(300, -300);
    expect(strength).toBeCloseTo(1, 1);
  });
});

test.each([
  ["at the arrow", [345, 394]],
  ["at the thing", [320, 419]],
  ["at a friend", [360, 418]],
  ["at the thrower", [290, 405]],
  ["far away", [120, 200]],
] satisfies [string, Point][])(
  "a finger may begin to draw %s, and throws when it is lifted",
  async (_where, from) => {
    await takeUpBurr(finger);
    await finger.press(...from);
    await finger.run(3);
    await finger.move(420, 319);
    await finger.run(3);
    expect(await states(finger)).toContain("throwing");
    await finger.lift();
    await finger.run(6);
    expect(await states(finger)).not.toContain("throwing");
    // It lay at 320, so beyond 340 it was thrown and not just dropped.
    expect(await burr(finger)).toBeGreaterThan(340);
  },
);

test("who takes a thing up and draws at once throws it", async () => {
  // Replaces the first "280", which is the x of the big one: he now stands right beside the burr.
  await open(finger, BURR.replace("280", "305"));
  await finger.tap(298, 385);
  await finger.run(30);
  // This one press both takes the burr up and begins to draw, with no wait for the arrow between.
  await finger.press(320, 425);
  await finger.run(3);
  await finger.move(420, 319);
  await finger.lift();
  await finger.run(6);
  expect(await burr(finger)).toBeGreaterThan(340);
});

// The pages come as functions because this table is built before beforeAll has assigned them.
test.each([
  ["a mouse", () => mouse],
  ["a finger", () => finger],
])("by %s, a press on the thrower puts the thing down", async (_what, game) => {
  await takeUpBurr(game());
  const before = await burr(game());
  await game().tap(295, 405);
  await game().run(24);
  expect(await states(game())).not.toContain("throwing");
  expect(Math.abs((await burr(game())) - before)).toBeLessThan(2);
});

test("buttons beside the level are for themselves", async () => {
  await takeUpBurr(finger);
  // Left of the level, hence the negative x. A press on a button there does not count as held, so
  // lifting the finger throws nothing.
  await finger.tap(-116, 99);
  await finger.run(6);
  expect(await states(finger)).toContain("throwing");
});
