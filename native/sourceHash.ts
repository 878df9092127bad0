import { createHash } from "node:crypto";
import { readdirSync, readFileSync } from "node:fs";

const FOLDERS = ["src", "config", "patches"];
const FILES = ["libraries.ts", "build.ts"];

/** Tells whether the built files still belong to the sources. */
export function sourceHash(): string {
  const hash = createHash("sha256");
  for (const file of [...FOLDERS.flatMap(filesIn), ...FILES]) {
    hash.update(`${file}\n`).update(readFileSync(new URL(file, import.meta.url)));
  }
  return hash.digest("hex");
}

/** All files below a folder of this one, by their paths from here. */
export function filesIn(folder: string): string[] {
  const entries = readdirSync(new URL(`${folder}/`, import.meta.url), { withFileTypes: true });
  return entries
    .flatMap((entry) => {
      const path = `${folder}/${entry.name}`;
      return entry.isDirectory() ? filesIn(path) : [path];
    })
    .sort();
}
