import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage } from "./GamePage";
import { LevelPlayer } from "./LevelPlayer";
import { levelsOf, routesOf } from "./routes";

/** Plays a part from its first comic to the menu after its last one, by a finger on a phone. */
export function tryPart(part: 1 | 2): void {
  const numbered = levelsOf(part).map((name, i) => [name, i + 1] as const);
  let game: GamePage;
  let player: LevelPlayer;
  const log: string[] = [];

  beforeAll(async () => {
    const phone = { width: 844, height: 390 };
    game = await GamePage.openDriven(await buildGame(), phone, `?part=${part}`, true);
    game.page.on("console", (message) => log.push(message.text()));
    player = new LevelPlayer(game);
  });

  afterAll(() => game?.close());

  test.each(numbered)("%s is won by taps alone, and the story goes on", async (name, level) => {
    const fault = await player.playOn(level, routesOf(name).route);
    const mistakes = log.filter((line) => line.match(/^Level (\d+)[,:]/)?.[1] === String(level));
    expect([...new Set(mistakes)], `mistakes in ${name}.xml`).toEqual([]);
    expect(fault).toBe("");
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
    // The friends get as far as the last step, or do not even survive the way there.
    expect(fault).toMatch(new RegExp(`step ${steps.length}, |is lost`));
  });
}
