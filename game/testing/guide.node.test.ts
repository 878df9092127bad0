import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage } from "./GamePage";
import { tryPlaces } from "./places";
import { placeOf } from "./routes";

/* `guide.ts` tries a hundred places in each level. */

const PLACES = 12;

let game: GamePage;
beforeAll(async () => {
  game = await GamePage.openDriven(await buildGame(), { width: 650, height: 500 });
  await game.page.evaluate("globalThis.__name = (one) => one");
  game.seed(1);
});
afterAll(() => game?.close());

/** Ladders and ledges, water, steps that only jumps lead over. */
test.each([
  ["hats-off", "wumbaBig", 4],
  ["tall-order", "wumbaSlim", 5],
  ["plug-the-worm", "wumbaMini", 10],
])("%s: %s ends alive where the guide says", async (level, who, seed) => {
  await game.openLevel(placeOf(level));
  await game.run(30);
  const trials = await tryPlaces(game, who, PLACES, seed);
  expect(trials.length).toBeGreaterThan(PLACES / 2);
  expect(trials.filter((one) => !one.isRight)).toEqual([]);
});
