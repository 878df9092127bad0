/**
 * Looks for pictures that show what was kept too long: `npx tsx playerglobal/testing/compareLists.ts 3000`
 * draws so many display lists made by dice, twice each. A second number is the first seed. For each one that
 * differs it prints the steps that matter, and leaves what was found and what was wanted in `dist/pictures`.
 */
import { mkdirSync, writeFileSync } from "node:fs";
import { chromium } from "playwright";
import { CHROMIUM_ARGS, findChromium } from "../../tools/chromium.mjs";
import { pageScript } from "../../tools/pageScript";
import type * as ListsPage from "./listsPage";

declare const lists: typeof ListsPage;

const [count = 1000, first = 1] = process.argv.slice(2).map(Number);
/** Pages of one browser would wait for each other's pictures. */
const BROWSERS = 4;
const FOLDER = "dist/pictures";

const script = await pageScript("playerglobal/testing/listsPage.ts", { name: "lists" });
mkdirSync(FOLDER, { recursive: true });

let next = first;
let found = 0;

async function work(): Promise<void> {
  const browser = await chromium.launch({ executablePath: findChromium(), args: CHROMIUM_ARGS });
  const page = await browser.newPage();
  await page.setContent("<!doctype html><title>Lists</title>");
  await page.evaluate(`${script}\nglobalThis.lists = lists; lists.start()`);
  while (next < first + count) {
    const seed = next++;
    const finding = await page.evaluate((seed) => {
      const first = lists.compareList(seed);
      if (first === null) return null;
      const { frame, faults, steps, found, wanted } = lists.simplify(seed) ?? first;
      return {
        what: `frame ${frame}, ${faults} values\n${steps.join("\n")}`,
        picture: lists.paint(found, wanted),
      };
    }, seed);
    if (finding === null) continue;
    found++;
    console.log(`\nList ${seed}: ${finding.what}`);
    writeFileSync(`${FOLDER}/list-${seed}.png`, finding.picture.replace(/^.*,/, ""), "base64");
  }
  await browser.close();
}

await Promise.all(Array.from({ length: BROWSERS }, work));
console.log(`${found} of ${count} lists differ`);
