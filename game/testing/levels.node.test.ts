import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage } from "./GamePage";
import { LevelPlayer, type Step } from "./LevelPlayer";
import routes from "./routes.json";

let game: GamePage;
let player: LevelPlayer;

beforeAll(async () => {
  game = await GamePage.open(await buildGame());
  await game.drive();
  player = new LevelPlayer(game);
});

afterAll(() => game?.close());

test.each(Object.entries(routes))("level %s is won by taps alone", async (level, steps) => {
  expect(await player.play(Number(level), steps as unknown as Step[])).toBe("");
});
