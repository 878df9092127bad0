/**
 * How much GPU memory the game's textures take, on a phone and on a large desktop, in the title and
 * in levels: `npx tsx bench/gpuMemory.ts`, or with "levels" as its argument in every level of a phone
 * held across. Phones end pages that take too much.
 */
import order1 from "../assets/levels/part1/order.json";
import order2 from "../assets/levels/part2/order.json";
import { buildGame, GamePage } from "../game/testing/GamePage";
import { measureTextures, watchTextures } from "./watchTextures";

const LEVELS = [1, 12, 20];
/** Frames after which any story in front of a level is over. */
const STORY = 60 * 24;

const devices = [
  { name: "phone", width: 390, height: 844, ratio: 3, aim: 64 },
  { name: "desktop", width: 1920, height: 1080, ratio: 2, aim: 128 },
];
const ACROSS = { width: 844, height: 390 };
const AIM_ACROSS = 32;

const site = await buildGame();

/** Long enough for what is idle to go; each time the last frame is drawn. */
async function settle(game: GamePage): Promise<void> {
  for (let i = 0; i < 5; i++) await game.run(48, true);
}

async function measureDevices(): Promise<void> {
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
      await game.openLevel(level);
      await report(`level ${level}, its story`);
      await game.run(STORY);
      await report(`level ${level}`);
    }
    await game.close();
  }
}

async function measureLevels(): Promise<void> {
  const totals: number[] = [];
  for (const [i, order] of [order1, order2].entries()) {
    const game = await GamePage.open(watchTextures(site, 3), ACROSS, `?part=${i + 1}`);
    game.page.setDefaultTimeout(300_000);
    await game.drive();
    for (let level = 1; level <= Object.keys(order).length; level++) {
      await game.openLevel(level);
      await settle(game);
      const { total, largest } = await measureTextures(game);
      totals.push(total);
      console.log(`part ${i + 1}, ${level}: ${total} MB of at most ${AIM_ACROSS} (${largest})`);
    }
    await game.close();
  }
  const mean = totals.reduce((sum, total) => sum + total, 0) / totals.length;
  const above = totals.filter((total) => total > AIM_ACROSS).length;
  console.log(`${above} of ${totals.length} above ${AIM_ACROSS} MB, ${mean.toFixed(1)} on average`);
}

await (process.argv.includes("levels") ? measureLevels() : measureDevices());
