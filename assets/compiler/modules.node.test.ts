import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { modulesOf } from "./modules";

test("a library is made anew after a change in whatever it imports, and in nothing else", () => {
  const folder = mkdtempSync(join(tmpdir(), "modules-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  mkdirSync(join(folder, "clips"));
  const files = {
    "index.ts": `import {\n  duck,\n  type Duck,\n} from "./clips";\nimport type { Row } from "./rows";
export * from "./more";\nexport const path = "./unread";\nexport function say() { return "./b"; }`,
    "clips/index.ts": 'import sizes from "../sizes.json";\nimport "../index";',
    "sizes.json": "{}",
    "more.ts": "",
    "rows.ts": "",
  };
  for (const [name, text] of Object.entries(files)) writeFileSync(join(folder, name), text);
  const found = [...modulesOf(join(folder, "index.ts")).keys()];
  expect(found.map((file) => file.slice(folder.length + 1)).sort()).toEqual(
    ["clips/index.ts", "index.ts", "more.ts", "sizes.json"].sort(),
  );
});
