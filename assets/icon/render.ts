/*
 * Writes the icon as PNG files in several sizes. The drawing is made once as markup, and one
 * browser page shows and photographs it for each edge length.
 */
import { chromium } from "playwright";
import { CHROMIUM_ARGS, findChromium } from "../../tools/chromium.mjs";
import { preview } from "../compiler/preview";
import { icon, SIZE } from "./icon";

/** Edge lengths that stores, phones and the manifest ask for. */
const EDGES = [48, 96, 100, 128, 200, 480, 512, 1024];

const drawing = preview(icon, 1, [0, 0, SIZE, SIZE]);
const style = "<style>body { margin: 0 } svg { display: block; border-radius: 18% }</style>";
const browser = await chromium.launch({ executablePath: findChromium(), args: CHROMIUM_ARGS });
const page = await browser.newPage();
for (const edge of EDGES) {
  // The screenshot takes the size of the view, so this comes first.
  await page.setViewportSize({ width: edge, height: edge });
  await page.setContent(style + drawing);
  // Without the page's white background the rounded corners stay transparent.
  await page.screenshot({ path: `www/icons/${edge}.png`, omitBackground: true });
}
await browser.close();
