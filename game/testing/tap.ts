import { join } from "node:path";
import { buildGame, GamePage } from "./GamePage";
import { RandomTapper } from "./RandomTapper";

/*
 * Taps on levels at random, and tells who hops, hangs, floats or sticks:
 *
 *   npx tsx game/testing/tap.ts                   all levels of both parts, 10 seeds, 40 taps each
 *   npx tsx game/testing/tap.ts 2:1,1:8 1-50 100  levels by part and number on the map; seeds; taps
 *   npx tsx game/testing/tap.ts 1:8 7 40 FOLDER   the same again, with a picture of the fault
 */

const PHONE = { width: 844, height: 390 };
const PAGES = 3;

const [wanted = "", seeds = "1-10", taps = "40", pictures = ""] = process.argv.slice(2);
const [first, last = first] = seeds.split("-").map(Number);
const site = await buildGame();
let runs = 0;
let faults = 0;

async function tryPart(part: number): Promise<void> {
  const query = part === 2 ? "?part=2" : "";
  const open = () => GamePage.openDriven(site, PHONE, query, true);
  const games = await Promise.all(Array.from({ length: PAGES }, open));
  const queue: [level: number, name: string, seed: number][] = [];
  (await games[0].levelsOnMap()).forEach((level, i) => {
    const name = `${part}:${i + 1}`;
    if (wanted !== "" && !wanted.split(",").includes(name)) return;
    for (let seed = first; seed <= last; seed++) queue.push([level, name, seed]);
  });
  runs += queue.length;
  await Promise.all(
    games.map(async (game) => {
      for (let next = queue.shift(); next; next = queue.shift()) await tryLevel(game, ...next);
    }),
  );
}

async function tryLevel(game: GamePage, level: number, name: string, seed: number): Promise<void> {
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

await Promise.all([1, 2].map(tryPart));
console.log(`Faults in ${faults} of ${runs} games.`);
process.exit();
