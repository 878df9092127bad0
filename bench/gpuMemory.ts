/**
 * How much GPU memory the game's textures take, on an upright phone and on a large desktop, in the title
 * and in some stories and levels: `npx tsx bench/gpuMemory.ts`. Phones end pages that take too much.
 * `levels.ts` has the same for every level, on a phone held across.
 */
import { buildGame, GamePage } from "../game/testing/GamePage";
import { measureTextures, watchTextures } from "./watchTextures";

/** By their numbers on the map; a story leads to each of them. */
const LEVELS = [1, 6, 11];

const devices = [
  { name: "phone", width: 390, height: 844, ratio: 3, aim: 64 },
  { name: "desktop", width: 1920, height: 1080, ratio: 2, aim: 128 },
];

const site = await buildGame();

/** Long enough for what is idle to go; each time the last frame is drawn. */
async function settle(game: GamePage): Promise<void> {
  for (let i = 0; i < 5; i++) await game.run(48, true);
}

for (const { name, width, height, ratio, aim } of devices) {
  const game = await GamePage.open(watchTextures(site, ratio), { width, height });
  // Such large pages are drawn slowly in software.
  game.page.setDefaultTimeout(300_000);
  await game.drive();
  const report = async (place: string) => {
    await settle(game);
    const { total, largest } = await measureTextures(game);
    console.log(`${name}, ${place}: ${total} MB of at most ${aim} (${largest})`);
  };
  await report("title");
  for (const level of LEVELS) {
    const position = (await game.levelsOnMap())[level - 1];
    await game.openLevel(position - 1);
    await report(`the story before level ${level}`);
    await game.openLevel(position);
    await report(`level ${level}`);
  }
  await game.close();
}
process.exit();
