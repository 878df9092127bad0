import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { GamePage } from "./GamePage";
import { isFine, ObedienceMeter } from "./ObedienceMeter";
import { playLevels } from "./playLevels";
import { levelsOf, routesOf } from "./routes";

/*
 * Taps like a child at every step of each level's route, and tells when not all did what was meant:
 *
 *   npx tsx game/testing/obey.ts                      all levels, seeds 1 to 3
 *   npx tsx game/testing/obey.ts 2:1,1:8 1-20         levels by part and number on the map; seeds
 *   npx tsx game/testing/obey.ts 2:1 7 4 FOLDER       after the route's first 4 steps only, and with
 *                                                     pictures from before and after each tap
 */

/** One after the other, before the level begins anew. */
const TAPS = 3;

const [wanted = "", seeds = "1-3", only = "", pictures = ""] = process.argv.slice(2);
if (pictures) mkdirSync(pictures, { recursive: true });
const counts = new Map<string, number>();
let taps = 0;

async function tryLevel(game: GamePage, level: number, name: string, seed: number): Promise<void> {
  const { route } = routesOf(levelsOf(Number(name[0]))[level - 1]);
  for (let steps = 0; steps < route.length; steps++) {
    if (only === "" || steps === Number(only)) await tryStep(game, level, name, seed, steps);
  }
}

async function tryStep(
  ...[game, level, name, seed, steps]: [GamePage, number, string, number, number]
): Promise<void> {
  const { route } = routesOf(levelsOf(Number(name[0]))[level - 1]);
  const meter = new ObedienceMeter(game);
  const where = `${name} ${seed} ${steps}`;
  const lost = await meter.open(level, route.slice(0, steps), seed);
  if (lost) {
    console.log(`${where}: the route does not lead there: ${lost}`);
    return;
  }
  for (let i = 1; i <= TAPS; i++) {
    const before = await shoot(game);
    const outcome = await meter.tap();
    if (!outcome) break;
    taps++;
    const { first, aim, fault, who } = outcome;
    counts.set(fault, (counts.get(fault) ?? 0) + 1);
    const then = await shoot(game);
    if (pictures) {
      const file = `${where} ${i} ${fault || "fine"} ${aim.x} ${aim.y}`.replaceAll(/\W+/g, "-");
      writeFileSync(join(pictures, `${file}-before.png`), before);
      writeFileSync(join(pictures, `${file}-then.png`), then);
    }
    if (fault === "") continue;
    const hurry = first ? `${first.name} ${first.x} ${first.y}, then ` : "";
    console.log(`${where} tap ${i}: ${hurry}${aim.name} ${aim.x} ${aim.y}: ${who} ${fault}`);
  }
  for (const error of game.faults.splice(0)) console.log(`${where}: ${error}`);
}

async function shoot(game: GamePage): Promise<Uint8Array> {
  if (!pictures) return new Uint8Array();
  await game.run(1, true);
  return game.page.screenshot();
}

await playLevels(wanted, seeds, tryLevel);
const faults = [...counts].reduce((sum, [fault, times]) => sum + (isFine(fault) ? 0 : times), 0);
console.log(`${faults} of ${taps} taps did not do what was meant.`);
for (const [fault, times] of [...counts].sort(([, a], [, b]) => b - a)) {
  console.log(`${times}\t${fault || "all obey"}`);
}

process.exit();
