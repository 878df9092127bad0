import { existsSync, readFileSync } from "node:fs";
import { type Browser, chromium, type Page } from "playwright";
import { CHROMIUM_ARGS, findChromium } from "../tools/chromium.mjs";
import { pageScript } from "../tools/pageScript";
import { type Contest, median, report, SAMPLES } from "./measure";

/**
 * `npx tsx bench/run.ts NAME` runs bench/NAME.ts in Chromium and prints what the page logs. A
 * benchmark that goes on after its last line exports the promise of its end as default. Of one that
 * exports a contest, a second argument chooses the cases whose names hold it.
 */
const [name, chosen = ""] = process.argv.slice(2);
const file = new URL(`${name}.ts`, import.meta.url);
if (!name || !existsSync(file)) {
  stop("Which benchmark? For instance: npx tsx bench/run.ts events");
}
if (/^import \{.* from "\.\.\/game\/testing\/GamePage";$/m.test(readFileSync(file, "utf8"))) {
  stop(`That one opens the game's page itself: npx tsx bench/${name}.ts`);
}

function stop(reason: string): never {
  console.error(reason);
  process.exit(2);
}

const script = await pageScript(`bench/${name}.ts`, { minify: true });
/** Without the last one the browser rounds the size of its heap. */
const args = [...CHROMIUM_ARGS, "--enable-precise-memory-info"];
const browsers: Browser[] = [];

async function openPage(): Promise<Page> {
  const browser = await chromium.launch({ executablePath: findChromium(), args });
  browsers.push(browser);
  const page = await browser.newPage();
  page.on("console", (message) => {
    // The driver complains of every wait for the GPU.
    if (!message.text().includes("GL Driver Message")) console.log(message.text());
  });
  await page.setContent("<!doctype html><title>Benchmark</title>");
  return page;
}

/** The sides take turns, so that a busy moment hits all. */
async function hold({ cases, sides }: Contest, first: Page): Promise<void> {
  const pages = [first];
  while (pages.length < sides.length) {
    const page = await openPage();
    await page.evaluate(`${script}\nnull`);
    pages.push(page);
  }
  for (const [which, what] of cases.entries()) {
    if (!what.includes(chosen)) continue;
    const times = sides.map((): number[] => []);
    for (let i = 0; i < SAMPLES; i++) {
      for (const [side, page] of pages.entries()) {
        times[side].push(await page.evaluate(`_.sample(${side}, ${which})`));
      }
    }
    const named = sides.map((side) => ({ name: side }));
    report(what, named, times.map(median));
  }
}

try {
  const page = await openPage();
  const result = await page.evaluate<Contest | null>(
    `${script}\ntypeof _ === "undefined" ? null : _.sides ? { cases: _.cases, sides: _.sides } : _`,
  );
  if (result?.sides) await hold(result, page);
} finally {
  for (const browser of browsers) await browser.close();
}
