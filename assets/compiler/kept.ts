import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { ASSETS } from "./sources";

/* What earlier builds have made: what is known of it as one line, then its bytes. */

const FOLDER = join(ASSETS, "../node_modules/.cache/assets/");

export interface Kept<Facts> {
  readonly facts: Facts;
  readonly data: Uint8Array;
}

/** Other builds may do the same at this moment. */
export function keep<Facts>(name: string, { facts, data }: Kept<Facts>): void {
  mkdirSync(FOLDER, { recursive: true });
  const draft = `${FOLDER}${name}-${process.pid}`;
  writeFileSync(draft, Buffer.concat([Buffer.from(`${JSON.stringify(facts)}\n`), data]));
  renameSync(draft, FOLDER + name);
}

export function lastKept<Facts>(name: string): Kept<Facts> | null {
  if (!existsSync(FOLDER + name)) return null;
  const file = readFileSync(FOLDER + name);
  const end = file.indexOf("\n");
  return { facts: JSON.parse(file.toString("utf8", 0, end)), data: file.subarray(end + 1) };
}
