import { fileURLToPath } from "node:url";
import { chromium } from "playwright";
import { build, type Rolldown } from "vite";
import { CHROMIUM_ARGS, findChromium } from "../tools/chromium.mjs";

/**
 * `npx tsx bench/run.ts NAME` runs bench/NAME.ts in Chromium and prints what the page logs. A
 * benchmark that goes on after its last line exports the promise of its end as default.
 */
const [name] = process.argv.slice(2);
if (!name) throw new Error("Which benchmark? For instance: npx tsx bench/run.ts events");

const [script] = (await build({
  configFile: false,
  logLevel: "warn",
  root: fileURLToPath(new URL("..", import.meta.url)),
  publicDir: false,
  resolve: { tsconfigPaths: true },
  build: {
    write: false,
    target: "es2022",
    lib: { entry: `bench/${name}.ts`, formats: ["iife"], name: "_" },
  },
})) as Rolldown.RolldownOutput[];
/** Without the last one the browser rounds the size of its heap. */
const args = [...CHROMIUM_ARGS, "--enable-precise-memory-info"];
const browser = await chromium.launch({ executablePath: findChromium(), args });
try {
  const page = await browser.newPage();
  page.on("console", (message) => console.log(message.text()));
  await page.setContent("<!doctype html><title>Benchmark</title>");
  await page.evaluate(`${script.output[0].code}\ntypeof _ === "undefined" ? null : _`);
} finally {
  await browser.close();
}
