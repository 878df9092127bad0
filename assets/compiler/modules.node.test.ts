/*
 * Runs `modulesOf` on a small folder of real files, twice with a change in between, and compares
 * which files it finds and whether their hashes stay the same.
 */
import { mkdirSync, mkdtempSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { lookAgain } from "./files";
import { modulesOf } from "./modules";

test("a library is made anew after a change in whatever it imports, and in nothing else", () => {
  const folder = mkdtempSync(join(tmpdir(), "modules-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  mkdirSync(join(folder, "clips"));
  // `rows.ts` is imported for its types alone, and "./unread" and "./b" are plain strings, so none
  // of them may be found. `clips/index.ts` imports the index again: such a circle must come to an
  // end.
  const files = {
    "index.ts": `import {\n  duck,\n  type Duck,\n} from "./clips";\nimport type { Row } from "./rows";
export * from "./more";\nexport const path = "./unread";\nexport function say() { return "./b"; }`,
    "clips/index.ts": 'import sizes from "../sizes.json";\nimport "../index";',
    "sizes.json": "{}",
    "more.ts": "",
    "rows.ts": "",
  };
  for (const [name, text] of Object.entries(files)) writeFileSync(join(folder, name), text);
  const find = (): Map<string, string> => {
    const found = [...modulesOf(join(folder, "index.ts"))];
    return new Map(found.map(([file, hash]) => [file.slice(folder.length + 1), hash]));
  };
  const found = find();
  const names = ["clips/index.ts", "index.ts", "more.ts", "sizes.json"];
  expect([...found.keys()].sort()).toEqual(names);

  writeFileSync(join(folder, "sizes.json"), "[]");
  // `index.ts` still says "./clips" and is itself unchanged, yet that import must now lead to
  // `clips.ts`.
  renameSync(join(folder, "clips/index.ts"), join(folder, "clips.ts"));
  writeFileSync(join(folder, "clips.ts"), 'import sizes from "./sizes.json";');
  // Without this `fileState` would answer with what it saw the first time.
  lookAgain();
  const changed = find();
  expect([...changed.keys()].sort()).toEqual(["clips.ts", ...names.slice(1)]);
  expect(changed.get("more.ts")).toBe(found.get("more.ts"));
  expect(changed.get("sizes.json")).not.toBe(found.get("sizes.json"));
});
