import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { buildGame, GamePage } from "./GamePage";
import { LevelPlayer } from "./LevelPlayer";
import { levelsOf, routesOf } from "./routes";

/*
 * Shows a level at any moment, without a window: a picture after each step, and where the friends are.
 *
 *   npx tsx game/testing/look.ts 2:5 FOLDER                 part 2's level 5 on the map, as it begins
 *   npx tsx game/testing/look.ts 2:5 FOLDER 300,400 60      a tap at that place of the level, then 60 frames
 *   npx tsx game/testing/look.ts 2:5 FOLDER route:3 60      the first three steps of its route
 */

const [level = "", folder = "", ...steps] = process.argv.slice(2);
const [part, number] = level.split(":").map(Number);
if (!number || !folder) {
  console.log("Which level, as in 2:5, and which folder for the pictures?");
  process.exit(2);
}

mkdirSync(folder, { recursive: true });
const phone = { width: 844, height: 390 };
const game = await GamePage.openDriven(await buildGame(), phone, `?part=${part}`, true);
// What tsx hands to the page calls it for each function.
await game.page.evaluate("globalThis.__name = (one) => one");
const node = (await game.levelsOnMap())[number - 1];
game.seed(1);
await game.openLevel(node);

async function take(step: string): Promise<void> {
  const [x, y] = step.split(",").map(Number);
  if (y !== undefined) await game.tap(x, y);
  else if (!step.startsWith("route:")) await game.run(Number(step));
  else {
    const player = new LevelPlayer(game);
    const { route } = routesOf(levelsOf(part)[node - 1]);
    for (const one of route.slice(0, Number(step.slice(6)))) await player.take(one);
  }
}

for (const [i, step] of ["24", ...steps].entries()) {
  await take(step);
  await game.run(1, true);
  writeFileSync(join(folder, `${i}.png`), await game.page.screenshot());
  const friends = (await game.elements()).filter(({ name }) => name.startsWith("wumba"));
  const places = friends.map(
    ({ name, state, x, y }) => `${name} ${Math.round(x)} ${Math.round(y)} ${state}`,
  );
  console.log(`${i}. ${step}: ${places.join(", ")}`);
}
process.exit();
