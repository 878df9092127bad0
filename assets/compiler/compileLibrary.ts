/*
 * Turns the symbols of one library into the bytes of an SWF, or hands back the result of an
 * earlier build. That result counts as long as neither the hashed modules nor the sources read by
 * that build have changed. Otherwise the library is imported, checked against its table, written
 * out and stored for the next time. Tracking starts before the import, because drawings may be
 * read while the modules are evaluated.
 */
import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { globSync } from "tinyglobby";
import type { LibraryTable } from "../../game/symbols/LibraryTable";
import { embeddedFaces } from "../fonts/faces";
import type { Character } from "./characters/Character";
import { checkLibrary } from "./checkLibrary";
import { LibraryWriter } from "./LibraryWriter";
import { ASSETS, hashOf, readSource, startTracking, usedSources } from "./sources";

/**
 * Ends with a slash, which the paths appended to it rely on.
 */
const ROOT = fileURLToPath(new URL("..", ASSETS));
const CACHE = `${ROOT}node_modules/.cache/assets/`;
/** What is written differently when one of these changes. */
const COMPILER = [
  "assets/compiler/**/*.ts",
  "assets/fonts/*.ts",
  "game/symbols/*.ts",
  "playerglobal/swf/**/*.ts",
];

export interface CompiledLibrary {
  readonly swf: Uint8Array;
  /** The linkage names of its symbols. */
  readonly symbols: readonly string[];
  /** Made now, not taken from the last build. */
  readonly isNew: boolean;
}

interface Entry {
  readonly code: string;
  readonly sources: Readonly<Record<string, string>>;
  readonly symbols: readonly string[];
}

/** Compiles a library unless nothing has changed of what it was made from. */
export async function compileLibrary(table: LibraryTable): Promise<CompiledLibrary> {
  const { name } = table;
  const code = hashCode([...COMPILER, `assets/libraries/${name}/**/*.ts`]);
  const cached = readCache(name, code);
  if (cached !== null) return cached;
  startTracking();
  const { symbols } = (await import(`../libraries/${name}/index.ts`)) as {
    symbols: Readonly<Record<string, Character>>;
  };
  const faults = checkLibrary(table, symbols);
  // Thrown before anything is stored, so a library with faults is checked again on the next build.
  if (faults.length > 0) throw new Error(`${name}\n  ${faults.join("\n  ")}`);
  const faces = embeddedFaces.filter(({ library }) => library === name);
  const writer = new LibraryWriter(faces.map(({ id }) => id));
  for (const [linkage, symbol] of Object.entries(symbols)) writer.export(linkage, symbol);
  const swf = writer.publish();
  const entry: Entry = { code, sources: usedSources(), symbols: Object.keys(symbols) };
  writeCache(name, entry, swf);
  return { swf, symbols: entry.symbols, isNew: true };
}

/** The entry as one line, then the library. Other builds may run at the same time. */
function writeCache(name: string, entry: Entry, swf: Uint8Array): void {
  mkdirSync(CACHE, { recursive: true });
  // The process id keeps two builds from writing into one draft. Renaming then puts the whole file
  // in place at once, so a reader doesn't meet half an entry.
  const draft = `${CACHE}${name}-${process.pid}`;
  writeFileSync(draft, Buffer.concat([Buffer.from(`${JSON.stringify(entry)}\n`), swf]));
  renameSync(draft, CACHE + name);
}

function readCache(name: string, code: string): CompiledLibrary | null {
  if (!existsSync(CACHE + name)) return null;
  const file = readFileSync(CACHE + name);
  // JSON escapes line breaks within strings, so the first one in the file ends the entry, whatever
  // bytes the library holds after it.
  const end = file.indexOf("\n");
  const entry: Entry = JSON.parse(file.toString("utf8", 0, end));
  if (entry.code !== code || !Object.entries(entry.sources).every(isUnchanged)) return null;
  return { swf: file.subarray(end + 1), symbols: entry.symbols, isNew: false };
}

/**
 * A source that can't be read any more counts as changed, which leads to a new build instead of an
 * error here.
 */
function isUnchanged([path, hash]: [path: string, hash: string]): boolean {
  try {
    return hashOf(readSource(path)) === hash;
  } catch {
    return false;
  }
}

function hashCode(patterns: readonly string[]): string {
  // Sorting makes the hash independent of the order in which files are found. Tests are left out,
  // so editing one doesn't cause a new build.
  const files = globSync([...patterns], { cwd: ROOT, ignore: "**/*.test.ts" }).sort();
  const hash = createHash("sha256");
  // The path is hashed along with the content, so renaming a file counts as a change.
  for (const file of files) hash.update(file).update(readFileSync(ROOT + file));
  return hash.digest("hex");
}
