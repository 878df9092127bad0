import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage } from "./GamePage";
import { LevelPlayer, type Step } from "./LevelPlayer";
import routes from "./routes2.json";

let game: GamePage;
let player: LevelPlayer;

beforeAll(async () => {
  game = await GamePage.open(await buildGame(), { width: 844, height: 390 }, "?part=2", true);
  await game.drive();
  player = new LevelPlayer(game);
});

afterAll(() => game?.close());

test.each(Object.entries(routes))("level %s is won by taps alone", async (level, steps) => {
  expect(await player.play(Number(level), steps as unknown as Step[])).toBe("");
});
