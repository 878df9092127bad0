import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage } from "./GamePage";
import { LevelPlayer, type Step } from "./LevelPlayer";

/** Steps that lead to a win if nothing prevents it. */
export const won = { until: ["the end", "there"], within: 4 } as const;

interface Part {
  /** Of the page's address. */
  readonly query: string;
  readonly levels: number;
  /** By level; what has none is a comic. */
  readonly routes: Readonly<Record<string, unknown>>;
  /** Ways round a level's idea: their last step must not win. */
  readonly wrongWays: readonly (readonly [level: number, way: string, steps: readonly Step[]])[];
}

/** Plays a part from its first comic to the menu after its last one, by a finger on a phone. */
export function tryPart({ query, levels, routes, wrongWays }: Part): void {
  let game: GamePage;
  let player: LevelPlayer;

  beforeAll(async () => {
    game = await GamePage.openDriven(await buildGame(), { width: 844, height: 390 }, query, true);
    player = new LevelPlayer(game);
  });

  afterAll(() => game?.close());

  const numbers = Array.from({ length: levels }, (_, i) => i + 1);
  test.each(numbers)("level %i is won by taps alone, and the story goes on", async (level) => {
    expect(await player.playOn(level, (routes[level] ?? []) as Step[])).toBe("");
  });

  test("after the last comic comes the menu", async () => {
    expect(await game.levelShown()).toBe(0);
    expect(game.faults).toEqual([]);
  });

  test.each(wrongWays)("level %i is not won %s", async (level, _way, steps) => {
    const fault = await player.play(level, steps);
    // He gets as far as that, or does not even survive the way.
    expect(fault).toMatch(new RegExp(`step ${steps.length}, |is lost`));
  });
}
