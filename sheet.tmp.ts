/*
 * Lays pictures out on one sheet, two to a row in cells of 844 by 390, and saves a screenshot of
 * it under the first argument. Five pictures take three rows, 1170 high.
 */
import { readFileSync, writeFileSync } from "node:fs";
import { chromium } from "playwright";
import { findChromium } from "./tools/chromium.mjs";
const [out, ...files] = process.argv.slice(2);
const b = await chromium.launch({ executablePath: findChromium() }); const p = await b.newPage();
const cols = 2; await p.setViewportSize({ width: 844 * cols, height: 390 * Math.ceil(files.length / cols) });
await p.setContent(`<body style="margin:0;display:flex;flex-wrap:wrap">${files.map((f) => `<img style="display:block" width=844 height=390 src="data:image/png;base64,${readFileSync(f).toString("base64")}">`).join("")}`);
writeFileSync(out, await p.screenshot()); await b.close();
