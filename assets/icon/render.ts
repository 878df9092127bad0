import { readFileSync } from "node:fs";
import { chromium } from "playwright";
import { CHROMIUM_ARGS, findChromium } from "../../tools/chromium.mjs";

/** Edge lengths that stores, phones and the manifest ask for. */
const EDGES = [48, 96, 100, 128, 200, 480, 512, 1024];

const drawing = readFileSync("assets/icon/icon.svg", "utf8");
const browser = await chromium.launch({ executablePath: findChromium(), args: CHROMIUM_ARGS });
const page = await browser.newPage();
for (const edge of EDGES) {
  await page.setViewportSize({ width: edge, height: edge });
  await page.setContent(`<body style="margin:0">${drawing}</body>`);
  await page.screenshot({ path: `www/icons/${edge}.png`, omitBackground: true });
}
await browser.close();
