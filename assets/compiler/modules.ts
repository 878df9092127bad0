import { dirname, join } from "node:path";
import { type FileState, fileState } from "./files";

/** Types alone change nothing that is made. */
const IMPORT = /^(?:import|export)(?! type\b)[\s\w$*,{}]*"(\.[^"]+)"/gm;

/** For each import the places where it may lie. */
const imports = new WeakMap<FileState, readonly (readonly string[])[]>();

/** What these modules are made of: they and all that they import, by path, each with its hash. */
export function modulesOf(...files: readonly string[]): ReadonlyMap<string, string> {
  const found = new Map<string, string>();
  const enter = (file: string): void => {
    if (found.has(file)) return;
    const state = fileState(file);
    found.set(file, state.hash);
    const known = imports.get(state) ?? importsOf(file, state);
    imports.set(state, known);
    for (const places of known)
      enter(places.find((place) => fileState(place).content) ?? places[0]);
  };
  files.forEach(enter);
  return found;
}

function importsOf(file: string, { content }: FileState): string[][] {
  const text = file.endsWith(".ts") ? String(content ?? "") : "";
  return Array.from(text.matchAll(IMPORT), ([, path]) => {
    const target = join(dirname(file), path);
    return /\.(ts|json)$/.test(target) ? [target] : [`${target}.ts`, `${target}/index.ts`];
  });
}
