import { createHash } from "node:crypto";
import { existsSync, readFileSync } from "node:fs";
import { Refusal } from "./Refusal";

export const ASSETS = new URL("..", import.meta.url);

/** The files read since the last `startTracking`, with the hash of what they held. */
let used = new Map<string, string>();

export function startTracking(): void {
  used = new Map();
}

export function usedSources(): Readonly<Record<string, string>> {
  return Object.fromEntries(used);
}

/** Reads a file of `assets/`, and remembers that what is being made depends on it. */
export function readSource(path: string): Buffer {
  const file = new URL(path, ASSETS);
  if (!existsSync(file)) {
    throw new Refusal(`assets/${path}`, "There is no such file.", "Check its name.");
  }
  const content = readFileSync(file);
  used.set(path, hashOf(content));
  return content;
}

export function hashOf(content: Uint8Array | string): string {
  return createHash("sha256").update(content).digest("hex").slice(0, 24);
}
