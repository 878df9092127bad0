import { buildGame, GamePage } from "./GamePage";
import { type Trial, tryPlaces } from "./places";
import { levelsOf } from "./routes";

/*
 * Whether the guide is right: sends each friend to a hundred places, one after the other, and looks whether he
 * ends where it said, and alive.
 *
 *   npx tsx game/testing/guide.ts                all levels
 *   npx tsx game/testing/guide.ts 1:1 2:5        part 1's level 1 and part 2's level 5 on the map
 */

const PLACES = 100;
const PAGES = 4;
/** So often a level begins anew, at most. */
const SEEDS = 12;
const FRIENDS = ["wumbaBig", "wumbaSlim", "wumbaMini"];

const all: Trial[] = [];

async function tryLevel(game: GamePage, part: number, number: number): Promise<void> {
  const node = (await game.levelsOnMap())[number - 1];
  if (!node) return;
  for (const who of FRIENDS) {
    const found: Trial[] = [];
    for (let seed = 1; found.length < PLACES && seed < SEEDS; seed++) {
      await game.openLevel(node);
      await game.run(30);
      found.push(...(await tryPlaces(game, who, Math.min(25, PLACES - found.length), seed)));
    }
    all.push(...found);
    for (const one of found) {
      if (one.isRight || one.isRightNow) continue;
      console.log(
        `  ${part}:${number} ${who} ${one.from} to ${one.to}: says ${one.says}, ends at ${one.at}${one.isDead ? " dead" : ""}; ${one.legs}`,
      );
    }
    console.log(`${part}:${number} ${who}: ${summary(found)}`);
  }
  for (const fault of game.faults.splice(0, 3)) console.log(fault);
}

function summary(trials: readonly Trial[]): string {
  const count = (counts: (one: Trial) => boolean): number => trials.filter(counts).length;
  const times = trials.map((one) => one.ms).sort((a, b) => a - b);
  const [middle, worst] = [times[times.length >> 1] ?? 0, times[times.length - 1] ?? 0];
  return `${count((one) => one.isRight)} of ${trials.length} agree, ${count((one) => !one.isRight && one.isRightNow)} more when the level had changed, ${count((one) => one.isThere)} "there", ${count((one) => one.isDead)} dead; ${middle.toFixed(1)} ms, at most ${worst.toFixed(1)}`;
}

const wanted =
  process.argv.length > 2
    ? process.argv.slice(2).map((one) => one.split(":").map(Number))
    : // The map has fewer, for it does not count comics.
      [1, 2].flatMap((part) => levelsOf(part).map((_, i) => [part, i + 1]));
const site = await buildGame();
await Promise.all(
  Array.from({ length: Math.min(PAGES, wanted.length) }, async () => {
    for (let next = wanted.shift(); next; next = wanted.shift()) {
      const [part, number] = next;
      const game = await GamePage.openDriven(site, { width: 650, height: 500 }, `?part=${part}`);
      await game.page.evaluate("globalThis.__name = (one) => one");
      game.seed(1);
      await tryLevel(game, part, number);
      await game.close();
    }
  }),
);
console.log(`all: ${summary(all)}`);
process.exit();
