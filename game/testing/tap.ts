import { join } from "node:path";
import type { GamePage } from "./GamePage";
import { playLevels } from "./playLevels";
import { RandomTapper } from "./RandomTapper";

/*
 * Taps on levels at random, and tells who hops, hangs, floats or sticks:
 *
 *   npx tsx game/testing/tap.ts                   all levels of both parts, 10 seeds, 40 taps each
 *   npx tsx game/testing/tap.ts 2:1,1:8 1-50 100  levels by part and number on the map; seeds; taps
 *   npx tsx game/testing/tap.ts 1:8 7 40 FOLDER   the same again, with a picture of the fault
 */

const [wanted = "", seeds = "1-10", taps = "40", pictures = ""] = process.argv.slice(2);
let runs = 0;
let faults = 0;

async function tryLevel(game: GamePage, level: number, name: string, seed: number): Promise<void> {
  runs++;
  const fault = await new RandomTapper(game).play(level, seed, Number(taps));
  for (const error of game.faults.splice(0)) console.log(`${name} seed ${seed}: ${error}`);
  if (!fault) return;
  faults++;
  const { hero, what, taps: done } = fault;
  const lastTaps = done.slice(-4).join(" | ");
  console.log(`${name} seed ${seed}, ${done.length} taps: ${hero} ${what}\n    ${lastTaps}`);
  if (!pictures) return;
  await game.run(1, true);
  await game.page.screenshot({ path: join(pictures, `${name.replace(":", "-")}-${seed}.png`) });
}

await playLevels(wanted, seeds, tryLevel);
console.log(`Faults in ${faults} of ${runs} games.`);
process.exit();
