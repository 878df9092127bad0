import { createHash } from "node:crypto";
import { existsSync, readFileSync } from "node:fs";

/** What a file held when it was last looked at. The same one stands for the same content. */
export interface FileState {
  /** Null while there is no such file. */
  readonly content: Buffer | null;
  readonly hash: string;
}

const NONE: FileState = { content: null, hash: "" };

const states = new Map<string, FileState>();
const seen = new Set<string>();

/** Reads each file once, so that all that is made together is made of the same. */
export function fileState(file: string): FileState {
  const last = states.get(file);
  if (last && seen.has(file)) return last;
  const content = existsSync(file) ? readFileSync(file) : null;
  const hash = content ? hashOf(content) : NONE.hash;
  const state = last?.hash === hash ? last : content ? { content, hash } : NONE;
  states.set(file, state);
  seen.add(file);
  return state;
}

/** Files may have changed since. */
export function lookAgain(): void {
  seen.clear();
}

export function hashOf(content: Uint8Array | string): string {
  return createHash("sha256").update(content).digest("hex").slice(0, 24);
}
