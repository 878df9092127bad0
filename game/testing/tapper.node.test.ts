/*
 * Opens each part of the game once and lets a random tapper play the levels on its map in turn,
 * with a fixed seed and few taps, so a failure can be repeated. Faults are gathered over all
 * levels before the check, so one bad level does not hide the next.
 */
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { buildGame, GamePage } from "./GamePage";
import { RandomTapper } from "./RandomTapper";

/* `tap.ts` taps far longer. */

const SEED = 1;
const TAPS = 10;

describe.each([1, 2])("part %i", (part) => {
  let game: GamePage;

  beforeAll(async () => {
    const phone = { width: 844, height: 390 };
    game = await GamePage.openDriven(await buildGame(), phone, `?part=${part}`, true);
  });
  afterAll(() => game?.close());

  test("whatever one taps, nobody hops, hangs, floats or sticks", async () => {
    const tapper = new RandomTapper(game);
    const faults = [];
    for (const level of await game.levelsOnMap()) {
      const fault = await tapper.play(level, SEED, TAPS);
      if (fault) faults.push(fault);
    }
    expect(faults).toEqual([]);
    expect(game.faults).toEqual([]);
  });
});
