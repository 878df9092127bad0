import { resolve } from "node:path";
import { globSync } from "tinyglobby";
import type { Plugin } from "vite";
import type { ClassRecord } from "../playerglobal/reflection/records";
import { describeClass } from "./reflection/describeClass.ts";
import { findClasses } from "./reflection/findClasses.ts";
import { BUILT_IN, Program } from "./reflection/Program.ts";
import { SourceFile } from "./reflection/SourceFile.ts";

/*
 * What classes look like, for programs that ask while they run: read from the types in the sources.
 * A line like [Event(name="select")] in the comment above a class or a member is its metadata.
 */

const RECORDS = /\/playerglobal\/reflection\/records\.ts$/;
const PLACEHOLDER = /export const records[^;]*;/;

/** Puts the records in the place that the runtime keeps for them. */
export const reflection: Plugin = {
  name: "reflection",
  enforce: "pre",
  transform(code, id) {
    if (!RECORDS.test(id.replace(/\?.*$/, ""))) return null;
    const texts = Object.entries(reflect()).map(([name, record]) => [name, JSON.stringify(record)]);
    const records = `export const records = ${JSON.stringify(Object.fromEntries(texts))};`;
    return { code: code.replace(PLACEHOLDER, () => records), map: null };
  },
};

export function reflect(root = process.cwd()): Record<string, ClassRecord> {
  const files = globSync("{playerglobal,controls,game}/**/*.ts", {
    cwd: root,
    ignore: ["**/*.test.ts", "**/testing{.ts,/**}", "**/*.cases.ts", "playerglobal/zovir/**"],
  })
    .sort()
    .map((path) => new SourceFile(resolve(root, path)));
  const shapes = new Map(files.flatMap((file) => [...file.shapes]));
  const program = new Program(files.flatMap(findClasses), shapes);

  const records: Record<string, ClassRecord> = {};
  for (const name of BUILT_IN) {
    const bases = name === "Object" ? {} : { bs: ["Object"] };
    records[name] = { t: "class", n: name, id: 1, ...bases, fa: { tr: { c: null } } };
  }
  for (const found of program.classes) records[found.name] ??= describeClass(found, program);
  for (const record of Object.values(records)) completeAccessors(record, records);
  return records;
}

/** A class that overrides only the getter, or only the setter, keeps its base's other half. */
function completeAccessors(record: ClassRecord, records: Record<string, ClassRecord>): void {
  for (const member of record.fa.tr.a ?? []) {
    if (member.a === "readwrite") continue;
    const inherited = (record.bs ?? [])
      .flatMap((name) => records[name]?.fa.tr.a ?? [])
      .filter(({ n, a }) => n === member.n && a !== member.a);
    if (inherited.length > 0) member.a = "readwrite";
  }
}
