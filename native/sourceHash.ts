import { createHash } from "node:crypto";
import { readdirSync, readFileSync } from "node:fs";

const INPUTS = ["src/", "config/", "patches/", "libraries.ts", "build.ts"];

/** Tells whether the built files still belong to the sources. */
export function sourceHash(): string {
  const hash = createHash("sha256");
  for (const input of INPUTS) {
    const url = new URL(input, import.meta.url);
    const files = input.endsWith("/") ? readdirSync(url).sort() : [""];
    for (const file of files)
      hash.update(`${input}${file}\n`).update(readFileSync(new URL(file, url)));
  }
  return hash.digest("hex");
}
