import { existsSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { hashOf } from "./sources";

/** Types alone change nothing that is made. */
const IMPORT = /^(?:import|export)(?! type\b)[\s\w$*,{}]*"(\.[^"]+)"/gm;

interface Module {
  readonly hash: string;
  readonly imports: readonly string[];
}

const known = new Map<string, Module>();

/** What these modules are made of: they and all that they import, by path, each with its hash. */
export function modulesOf(...files: readonly string[]): ReadonlyMap<string, string> {
  const found = new Map<string, string>();
  const enter = (file: string): void => {
    if (found.has(file)) return;
    const { hash, imports } = known.get(file) ?? read(file);
    found.set(file, hash);
    imports.forEach(enter);
  };
  files.forEach(enter);
  return found;
}

function read(file: string): Module {
  const text = readFileSync(file, "utf8");
  const imports = Array.from(file.endsWith(".ts") ? text.matchAll(IMPORT) : [], ([, path]) => {
    const target = join(dirname(file), path);
    if (/\.(ts|json)$/.test(target)) return target;
    return existsSync(`${target}.ts`) ? `${target}.ts` : `${target}/index.ts`;
  });
  const module = { hash: hashOf(text), imports };
  known.set(file, module);
  return module;
}
