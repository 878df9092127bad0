/*
 * Runs a program in a real browser page that constructs the symbols there and leaves its result in
 * a global for the test to read.
 */
import { expect, test } from "vitest";
import type { Stage } from "../../playerglobal/display/Stage";
import { builtAssets } from "../../tools/builtOnce";
import { pageScript } from "../../tools/pageScript";
import { closePages, testBrowser } from "../../tools/testBrowser";
import { TestSite } from "../../tools/testSite";

test("every symbol of the bundle constructs by name, with what its row promises", async () => {
  const site = await TestSite.start([await builtAssets(), "."], {
    "index.html": "<meta charset=utf-8><script src=game.js></script><div id=game>",
    "game.js": await pageScript("game/symbols/testing/program.ts"),
  });
  const browser = await testBrowser();
  const page = await browser.newPage({ proxy: site.proxy });
  await page.goto("http://game.test/");
  // Nobody looks or listens.
  await page.evaluate(() => {
    BaseAudioContext.prototype.decodeAudioData = () => new Promise(() => {});
    createStage({ parent: "game" }, null, null, (stage: Stage) => stage._clock.drive());
  });
  // The program sets this global as its last step, so once it exists the check has finished.
  await page.waitForFunction(() => globalThis.findings);
  const { count, faults } = await page.evaluate(() => globalThis.findings);
  await closePages();
  site.close();
  expect(faults).toEqual([]);
  // A catalog with no symbols would yield no faults either; the count keeps such a run from
  // passing.
  expect(count).toBeGreaterThan(7);
}, 90_000);
