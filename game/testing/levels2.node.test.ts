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

const won = { until: ["the end", "there"], within: 4 } as const;

test.each<[level: number, way: string, steps: Step[]]>([
  [2, "under the falling rocks", [{ do: "walk", to: [590, 430], ...won }]],
  [4, "past the bear", [{ do: "walk", to: [600, 430], ...won }]],
  [6, "through the river", [{ do: "walk", to: [600, 430], ...won }]],
  [
    10,
    "past the hungry plant",
    [
      { do: "walk", to: [215, 400] },
      { do: "jump", to: [370, 400] },
      { do: "walk", to: [612, 400], ...won },
    ],
  ],
  [12, "by those whom the arrows hit", [{ do: "walk", to: [395, 400], ...won }]],
  [
    13,
    "past the guard",
    [
      { do: "tap", to: [549, 135] },
      { do: "walk", to: [605, 430], ...won },
    ],
  ],
  [20, "past the hungry dog", [{ do: "walk", to: [52, 420], ...won }]],
  [
    21,
    "when all three step onto the bridge",
    [...(routes["21"].slice(0, 7) as unknown as Step[]), { do: "walk", to: [560, 265], ...won }],
  ],
])("level %i is not won %s", async (level, _way, steps) => {
  expect(await player.play(level, steps)).toContain(`step ${steps.length}, `);
});
