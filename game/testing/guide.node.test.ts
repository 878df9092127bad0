import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage } from "./GamePage";
import { tryPlaces } from "./places";

/* `guide.ts` tries a hundred places in each level. */

const PLACES = 12;

let game: GamePage;
beforeAll(async () => {
  game = await GamePage.openDriven(await buildGame(), { width: 650, height: 500 });
  await game.page.evaluate("globalThis.__name = (one) => one");
  game.seed(1);
});
afterAll(() => game?.close());

/** By number in the story: ladders and ledges, water, steps that only jumps lead over. */
test.each([
  [4, "wumbaBig"],
  [5, "wumbaSlim"],
  [10, "wumbaMini"],
])("level %i: %s ends alive where the guide says", async (level, who) => {
  await game.openLevel(level);
  await game.run(30);
  const trials = await tryPlaces(game, who, PLACES, level);
  expect(trials.length).toBeGreaterThan(PLACES / 2);
  expect(trials.filter((one) => !one.isRight)).toEqual([]);
});
