import type { GamePage } from "./GamePage";
import { LevelPlayer } from "./LevelPlayer";
import { playLevels } from "./playLevels";
import { levelsOf, routesOf } from "./routes";

/*
 * Plays the routes of levels with other dice and other pauses than the tests, and tells which fail. What
 * fails now and then is a level that needs luck, or a friend who does not always obey:
 *
 *   npx tsx game/testing/win.ts               all levels of both parts, 5 seeds
 *   npx tsx game/testing/win.ts 2:1,1:8 1-50  levels by part and number on the map; seeds
 */

const [wanted = "", seeds = "1-5"] = process.argv.slice(2);
/** In frames, between two steps. */
const LONGEST_PAUSE = 30;
let games = 0;
let lost = 0;

async function win(game: GamePage, level: number, name: string, seed: number): Promise<void> {
  games++;
  const player = new LevelPlayer(game);
  const { route } = routesOf(levelsOf(Number(name[0]))[level - 1]);
  game.seed(977 * seed + level);
  await game.openLevel(level);
  await game.run(24);
  for (const [i, step] of route.entries()) {
    const fault = await player.take(step);
    if (fault) {
      lost++;
      console.log(`${name} seed ${seed}, step ${i + 1}, ${JSON.stringify(step)}: ${fault}`);
      return;
    }
    if (i < route.length - 1) await game.run((7 * seed + 5 * i) % LONGEST_PAUSE);
  }
}

await playLevels(wanted, seeds, win);
console.log(`${lost} of ${games} games were not won.`);
process.exit();
