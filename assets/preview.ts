import { mkdirSync, writeFileSync } from "node:fs";
import type { Character } from "./compiler/characters/Character";
import { preview } from "./compiler/preview";

/*
 * Shows a frame of a symbol without the player:
 * npx tsx assets/preview.ts WumbasInterface screenMenu1 53 [x y width height]
 */

const [library, name, frame = "1", ...box] = process.argv.slice(2);
const FOLDER = "node_modules/.cache/assets";
const VIEW = [0, 0, 650, 500];

async function show(): Promise<void> {
  const { symbols } = (await import(`./libraries/${library}/index.ts`)) as {
    symbols: Readonly<Record<string, Character>>;
  };
  const symbol = symbols[name];
  if (symbol === undefined) throw new Error(`${library} has ${Object.keys(symbols).join(", ")}.`);
  const file = `${FOLDER}/${name}-${frame}.svg`;
  mkdirSync(FOLDER, { recursive: true });
  writeFileSync(file, preview(symbol, Number(frame), box.length === 4 ? box.map(Number) : VIEW));
  console.log(file);
}

await show();
