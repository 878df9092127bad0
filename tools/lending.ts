import { readFileSync } from "node:fs";
import type { Plugin } from "vite";

/* Two scripts of a page that share modules: the second one borrows them from the first. */

const ROOT = /^.*\/playerglobal\//;
/** The folders that the second script takes in, as its pattern has them. */
const [, FOLDERS] = /"\.\/\{(.+)\}\/\*\*\/\*\.ts"/.exec(
  readFileSync(new URL("../playerglobal/extras.ts", import.meta.url), "utf8"),
)!;
const AS_REGEXP: Readonly<Record<string, string>> = { "{": "(", "}": ")", ",": "|", "*": "\\w+" };
export const EXTRAS = new RegExp(
  `playerglobal/(${FOLDERS.replace(/[{},*]/g, (sign) => AS_REGEXP[sign])})/`,
);
const LENT = /\/startup\/lent\.ts$/;
/** Imports as the formatter leaves them. */
const IMPORTS = /^import \{([^}]*)\} from "([^"]+)";$/gm;

/** Module → the names that are used of it. */
const borrowed = new Map<string, Set<string>>();

const keyOf = (id: string): string => id.replace(ROOT, "").replace(/\.ts$/, "");

/** How the second script reads a module that is in the first. */
export const lentModule = (id: string): string => `asc.lent["${keyOf(id)}"]`;

/** For the second script, which is built first: notes what it borrows in place of taking it along. */
export const borrowing: Plugin = {
  name: "borrowing",
  enforce: "pre",
  buildStart: () => borrowed.clear(),
  async resolveId(source, importer, options) {
    if (importer === undefined) return null;
    const found = await this.resolve(source, importer, { ...options, skipSelf: true });
    if (found === null || !ROOT.test(found.id) || EXTRAS.test(found.id)) return found;
    return { id: found.id, external: true };
  },
  async transform(code, importer) {
    for (const [, names, source] of code.matchAll(IMPORTS)) {
      const found = await this.resolve(source, importer, { skipSelf: false });
      if (!found?.external) continue;
      const used = borrowed.get(found.id) ?? new Set();
      borrowed.set(found.id, used);
      for (const name of names.split(",").map((each) => each.trim().split(" as ")[0])) {
        if (name !== "" && !name.startsWith("type ")) used.add(name);
      }
    }
  },
};

/** For the first script. */
export const lending: Plugin = {
  name: "lending",
  enforce: "pre",
  /** The roster and the lists for programs name the second script's classes, too: they stay out if unused. */
  async resolveId(source, importer, options) {
    const found = await this.resolve(source, importer, { ...options, skipSelf: true });
    return found && EXTRAS.test(found.id) ? { ...found, moduleSideEffects: false } : found;
  },
  /** A class that is in both scripts would be two classes. */
  generateBundle(_, bundle) {
    for (const chunk of Object.values(bundle)) {
      for (const [id, { renderedLength }] of Object.entries(
        "modules" in chunk ? chunk.modules : {},
      )) {
        if (!EXTRAS.test(id) || renderedLength === 0) continue;
        this.error(`${keyOf(id)} is used by the first script: extras.ts must leave it out.`);
      }
    }
  },
  load(id) {
    if (!LENT.test(id)) return null;
    const imports: string[] = [];
    const records: string[] = [];
    // By name: the modules were noted in the order in which they happened to be read.
    for (const [i, module] of [...borrowed.keys()].sort().entries()) {
      const own = [...borrowed.get(module)!].sort().map((name) => [name, `${name}_${i}`]);
      const list = own.map(([name, alias]) => `${name} as ${alias}`);
      imports.push(`import { ${list.join(", ")} } from "../${keyOf(module)}";`);
      // Getters, since some modules fill their exports later.
      const members = own.map(([name, alias]) => `get ${name}() { return ${alias}; }`);
      records.push(`"${keyOf(module)}": { ${members.join(", ")} }`);
    }
    return `${imports.join("\n")}\nexport const lent = { ${records.join(",\n")} };`;
  },
};
