import type { GamePage } from "./GamePage";
import { type Trial, tryPlaces } from "./places";
import { playLevels } from "./playLevels";

/*
 * Whether the guide is right: sends each friend to a hundred places, one after the other, and looks whether he
 * ends where it said, and alive.
 *
 *   npx tsx game/testing/guide.ts                all levels
 *   npx tsx game/testing/guide.ts 1:1,2:5        part 1's level 1 and part 2's level 5 on the map
 */

const PLACES = 100;
/** So often a level begins anew, at most. */
const SEEDS = 12;
const FRIENDS = ["wumbaBig", "wumbaSlim", "wumbaMini"];

const all: Trial[] = [];

async function tryLevel(game: GamePage, level: number, name: string): Promise<void> {
  game.seed(1);
  for (const who of FRIENDS) {
    const found: Trial[] = [];
    for (let seed = 1; found.length < PLACES && seed < SEEDS; seed++) {
      await game.openLevel(level);
      await game.run(30);
      found.push(...(await tryPlaces(game, who, Math.min(25, PLACES - found.length), seed)));
    }
    all.push(...found);
    for (const one of found) {
      if (one.isRight) continue;
      console.log(
        `  ${name} ${who} ${one.from} to ${one.to}: says ${one.says}, ends at ${one.at}${one.isDead ? " dead" : ""}; ${one.legs}`,
      );
    }
    if (found.length > 0) console.log(`${name} ${who}: ${summary(found)}`);
  }
  for (const fault of game.faults.splice(0, 3)) console.log(fault);
}

function summary(trials: readonly Trial[]): string {
  const count = (counts: (one: Trial) => boolean): number => trials.filter(counts).length;
  const times = trials.map((one) => one.ms).sort((a, b) => a - b);
  const [middle, worst] = [times[times.length >> 1] ?? 0, times[times.length - 1] ?? 0];
  return `${count((one) => one.isRight)} of ${trials.length} agree, ${count((one) => one.isLate)} of them when asked again, ${count((one) => one.isThere)} "there", ${count((one) => one.isDead)} dead; ${middle.toFixed(1)} ms, at most ${worst.toFixed(1)}`;
}

await playLevels(process.argv[2] ?? "", "1", tryLevel);
console.log(`all: ${summary(all)}`);
process.exit();
