import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import order1 from "../../assets/levels/part1/order.json";
import order2 from "../../assets/levels/part2/order.json";
import { buildGame, GamePage } from "./GamePage";
import { LevelPlayer, type Step } from "./LevelPlayer";

/** How a level is played, in `routes/` under its name. One without such a file is a comic. */
interface Routes {
  readonly route: readonly Step[];
  /** Ways round its idea: their last step must not win. */
  readonly wrongWays?: Readonly<Record<string, readonly Step[]>>;
}

function routesOf(level: string): Routes {
  const file = join(import.meta.dirname, "routes", `${level}.json`);
  return existsSync(file) ? JSON.parse(readFileSync(file, "utf8")) : { route: [] };
}

/** Plays a part from its first comic to the menu after its last one, by a finger on a phone. */
export function tryPart(part: 1 | 2): void {
  const levels = Object.keys(part === 1 ? order1 : order2);
  const numbered = levels.map((name, i) => [name, i + 1] as const);
  let game: GamePage;
  let player: LevelPlayer;

  beforeAll(async () => {
    const phone = { width: 844, height: 390 };
    game = await GamePage.openDriven(await buildGame(), phone, `?part=${part}`, true);
    player = new LevelPlayer(game);
  });

  afterAll(() => game?.close());

  test.each(numbered)("%s is won by taps alone, and the story goes on", async (name, level) => {
    expect(await player.playOn(level, routesOf(name).route)).toBe("");
  });

  test("after the last comic comes the menu", async () => {
    expect(await game.levelShown()).toBe(0);
    expect(game.faults).toEqual([]);
  });

  const wrongWays = numbered.flatMap(([name, level]) =>
    Object.entries(routesOf(name).wrongWays ?? {}).map(
      ([way, steps]) => [name, way, level, steps] as const,
    ),
  );
  test.each(wrongWays)("%s is not won %s", async (_name, _way, level, steps) => {
    const fault = await player.play(level, steps);
    // He gets as far as that, or does not even survive the way.
    expect(fault).toMatch(new RegExp(`step ${steps.length}, |is lost`));
  });
}
