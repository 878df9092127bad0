/*
 * Opens small levels in a running game, taps them as a finger would and compares what the friends
 * then do with an expected phrase. One page serves all cases, and each case loads its own level
 * into it, so nothing is carried over on purpose. The phrase is worked out inside the page from
 * the live heroes and elements, a few steps after the last tap, while a walk or jump is still
 * under way.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage } from "../testing/GamePage";

/** In the page, where its classes are found by name. */
declare const asc: {
  definition(name: "VurArev::WorkZone"): {
    iAm: {
      readonly currentWumba: { readonly goPoint: { readonly x: number } | null };
      readonly party: { isOnly(hero: object): boolean };
      readonly physObjs: readonly { readonly classS: string; readonly isOn?: boolean }[];
      readonly wumbas: readonly {
        readonly classS: string;
        readonly goPoint: { readonly x: number } | null;
        readonly gotoJump: object | null;
        readonly state: string;
      }[];
    };
  };
};

const LEVEL = 12;
const PHONE = { width: 844, height: 390 };
const GROUND = '<aBlock x="325" y="465" scaleX="13" scaleY="1.4" myDensity="0"/>';
/**
 * These two stand far to the left, so that taps around x 300 concern only the slim one.
 */
const ASIDE = '<wumbaBig x="40" y="408"/><wumbaMini x="80" y="418"/>';
const FRIENDS = `${ASIDE}<wumbaSlim x="300" y="419"/>`;
const lever = (x: number, more = ""): string => `<lever x="${x}" y="430" id="1" ${more}/>`;

let game: GamePage;

beforeAll(async () => {
  game = await GamePage.openDriven(await buildGame(), PHONE, "", true);
});
// When opening the page has failed, there is no game to close.
afterAll(() => game?.close());

/** What one sees a moment later. */
const outcome = (): Promise<string> =>
  game.page.evaluate(() => {
    // This function runs in the page and cannot reach the constants of this module; only its
    // string comes back.
    const { currentWumba, party, physObjs, wumbas } = asc.definition("VurArev::WorkZone").iAm;
    // Asked before the goal, because a hero who still walks to where he jumps off can have a
    // goPoint as well.
    if (wumbas.some((one) => one.gotoJump || one.state === "fly")) return "jumps";
    const goal = currentWumba.goPoint ?? wumbas.map((one) => one.goPoint).find((one) => one);
    const chosen = wumbas.find((one) => party.isOnly(one));
    // Steps of 20 forgive small differences in where he stops, yet tell targets apart: a tap at
    // 517 on bare ground would give 520, so "goes to 500" proves that the lever was meant.
    if (goal) return `goes to ${Math.round(goal.x / 20) * 20}`;
    if (chosen) return `chooses ${chosen.classS}`;
    // Comes last, since a lever may still be on from an earlier tap, as in the case of the used
    // one.
    return physObjs.some(({ isOn }) => isOn === true) ? "pulls the lever" : "nothing";
  });

// Each row holds the name, the level's content, the taps in order and the outcome after the last
// of them.
test.each<[string, string, [number, number][], string]>([
  ["a friend", FRIENDS, [[300, 400]], "chooses wumbaSlim"],
  ["close beside a friend", FRIENDS, [[315, 415]], "chooses wumbaSlim"],
  [
    "the small one's face, close before the tall one",
    `<aBlock x="300" y="300" scaleX="0.5" scaleY="0.4" myDensity="0"/>
     <wumbaBig x="40" y="408"/><wumbaSlim x="305" y="279"/><wumbaMini x="295" y="278"/>`,
    [[302, 274]],
    "chooses wumbaMini",
  ],
  ["the ground beside him", FRIENDS, [[340, 425]], "goes to 340"],
  ["the ground at his feet", FRIENDS, [[318, 426]], "goes to 320"],
  ["deep in the ground", FRIENDS, [[500, 490]], "goes to 500"],
  ["over his head", FRIENDS, [[300, 320]], "jumps"],
  [
    "somebody who sleeps over his head",
    `${FRIENDS}<aBlock x="330" y="330" scaleX="2" scaleY="0.3" myDensity="0"/>
     <pirat2 x="330" y="308"/>`,
    [[330, 303]],
    "goes to 340",
  ],
  ["the sky far away", FRIENDS, [[520, 200]], "goes to 520"],
  ["a sign behind his crest", `${FRIENDS}<exit x="300" y="430"/>`, [[300, 345]], "goes to 260"],
  [
    "a friend who waits there for the others",
    `${FRIENDS}<exit x="300" y="430"/>`,
    [[300, 400]],
    "goes to 260",
  ],
  [
    "him, after all have been called again",
    `${FRIENDS}<exit x="300" y="430"/>`,
    [
      [40, 400],
      [40, 400],
      [300, 400],
    ],
    "goes to 260",
  ],
  [
    "one who waits where the others do not get",
    `<aBlock x="300" y="300" scaleX="2" scaleY="0.4" myDensity="0"/><exit x="300" y="292"/>
     <wumbaSlim x="300" y="281"/>${ASIDE}`,
    [[300, 262]],
    "chooses wumbaSlim",
  ],
  ["a lever far away", `${FRIENDS}${lever(500)}`, [[500, 415]], "goes to 500"],
  ["somewhat beside it", `${FRIENDS}${lever(500)}`, [[517, 415]], "goes to 500"],
  ["a lever that he has reached", `${FRIENDS}${lever(305)}`, [[305, 424]], "pulls the lever"],
  [
    "a used lever",
    `${FRIENDS}${lever(305, 'onlyOn="1"')}`,
    [
      [305, 424],
      [307, 418],
    ],
    "chooses wumbaSlim",
  ],
])("a tap on %s", async (_what, content, taps, meant) => {
  game.seed(1);
  await game.openLevel(LEVEL, `<world backFrame="1">${GROUND}${content}</world>`);
  await game.run(30);
  for (const [i, [x, y]] of taps.entries()) {
    // With the 3 after each tap, 12 pass between two taps.
    if (i > 0) await game.run(9);
    await game.tap(x, y);
    await game.run(3);
  }
  expect(await outcome()).toBe(meant);
});
