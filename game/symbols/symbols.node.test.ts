import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { build, type Rolldown } from "vite";
import { expect, test } from "vitest";
import { builtAssets } from "../../tools/builtOnce";
import { closePages, testBrowser } from "../../tools/testBrowser";

async function buildProgram(): Promise<string> {
  const [{ output }] = (await build({
    configFile: false,
    logLevel: "error",
    define: { "import.meta.url": "document.currentScript.src" },
    resolve: { tsconfigPaths: true },
    build: {
      write: false,
      target: "es2022",
      minify: false,
      lib: {
        entry: join(import.meta.dirname, "testing/program.ts"),
        formats: ["iife"],
        name: "_",
      },
    },
  })) as Rolldown.RolldownOutput[];
  return output[0].code;
}

test("every symbol of the bundle constructs by name, with what its row promises", async () => {
  const folder = await builtAssets();
  const bundle = new Map(
    readdirSync(folder).map((file) => [file, readFileSync(join(folder, file))]),
  );
  const script = await buildProgram();
  const browser = await testBrowser();
  const page = await browser.newPage();
  await page.route("http://game.test/**", (route) => {
    const path = new URL(route.request().url()).pathname.slice(1);
    if (path.startsWith("native/built/")) return route.fulfill({ path });
    const body = {
      "": "<meta charset=utf-8><script src=game.js></script><div id=game>",
      "game.js": script,
    }[path];
    if (body !== undefined) return route.fulfill({ body, contentType: path ? "" : "text/html" });
    return route.fulfill(bundle.has(path) ? { body: bundle.get(path) } : { status: 404 });
  });
  await page.goto("http://game.test/");
  await page.evaluate(() => createStage({ parent: "game" }, null, null, null));
  await page.waitForFunction(() => globalThis.findings);
  const { count, faults } = await page.evaluate(() => globalThis.findings);
  await closePages();
  expect(faults).toEqual([]);
  expect(count).toBeGreaterThan(7);
}, 90_000);
