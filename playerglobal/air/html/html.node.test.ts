/*
 * Plays mouse and keyboard input into a running program through Playwright and compares it with
 * the text lines that a web page on the stage logs in answer. One browser page, opened in
 * beforeAll, serves the tests in turn, so pointer and focus carry over from one to the next. A
 * test acts, empties the log with heard and checks the lines; the last one looks at a painted
 * pixel instead.
 */
import type { Page } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import { StagePages } from "../../startup/testing/stagePage";

let pages: StagePages;
let page: Page;

beforeAll(async () => {
  pages = await StagePages.start("playerglobal/air/html/testing/htmlProgram.ts");
  page = await pages.open(
    { viewport: { width: 650, height: 500 } },
    { parent: "game", autoSize: 100 },
  );
}, 120_000);
afterAll(() => pages?.close());

/**
 * Takes the lines out of the log while reading them, so a call gives only what came since the one
 * before. Calls whose result is ignored clear the log ahead of the step that counts.
 */
const heard = (): Promise<string[]> => page.evaluate(() => globalThis.heard.splice(0));

test("a web page on the stage hears of the mouse, in its own places and those of the screen", async () => {
  await page.mouse.move(150, 100);
  await heard();
  await page.mouse.move(160, 110);
  // The stage point 160,110 is 60,60 within the page, whose corner thus lies at 100,50, and
  // 1160,2110 on the screen.
  expect(await heard()).toEqual(["move 60,60,1160,2110,0,0,0,0,0"]);
  await page.keyboard.down("Shift");
  await page.mouse.down();
  await page.mouse.up();
  await page.keyboard.up("Shift");
  expect((await heard()).filter((line) => /^(down|up) /.test(line))).toEqual([
    "down 60,60,1160,2110,0,1,1,0,0,0",
    "up 60,60,1160,2110,0,0,1,0,0,0",
  ]);
  await page.mouse.wheel(0, 120);
  // The wheel call may return before the event has been handled, hence the polling.
  await expect.poll(heard).toEqual(["wheel 60,60,1160,2110,0,-3,0,0,0,0"]);
  await page.mouse.click(160, 110, { button: "right" });
  const right = await heard();
  expect(right).toContain("menu 60,60,1160,2110");
  expect(right).toContain("down 60,60,1160,2110,2,1,0,0,0,0");
  await page.mouse.move(600, 400);
  expect(await heard()).toEqual(["out "]);
  // Leaving is told once, so a further move outside adds no line.
  await page.mouse.move(610, 410);
  expect(await heard()).toEqual([]);
});

test("the page fills the menu of a right click", async () => {
  await page.mouse.click(160, 110, { button: "right" });
  expect(await page.getByText("Search for <b>").count()).toBe(1);
  await page.getByText("Elsewhere").click();
  expect(await heard()).toContain("chosen Elsewhere");
  expect(await page.getByText("Elsewhere").count()).toBe(0);
});

test("with the focus, it hears of keys once, and of those that are held", async () => {
  await page.mouse.click(600, 400);
  await heard();
  await page.mouse.click(160, 110);
  expect((await heard()).join("|")).toContain("focusIn");
  await page.keyboard.down("a");
  // A second press without a release counts as a repeat, which the last figure of its line shows
  // as 1.
  await page.keyboard.down("a");
  await page.keyboard.up("a");
  await page.keyboard.press("Control+b");
  expect((await heard()).filter((line) => line.startsWith("key"))).toEqual([
    "keyDown 97,65,0,0,0,0,0",
    "keyDown 97,65,0,0,0,0,1",
    "keyUp 97,65,0,0,0,0",
    expect.stringMatching(/^keyDown \d+,17,0,1/),
    expect.stringMatching(/^keyDown \d+,66,0,1/),
    expect.stringMatching(/^keyUp \d+,66,0,1/),
    expect.stringMatching(/^keyUp \d+,17/),
  ]);
  await page.mouse.click(600, 400);
  expect(await heard()).toContain("focusOut ");
});

test("its picture is painted once it has a size", async () => {
  const color = async (): Promise<number> => {
    const png = (await page.screenshot({ clip: { x: 390, y: 240, width: 1, height: 1 } })).toString(
      "base64",
    );
    return page.evaluate(async (source) => {
      const image = new Image();
      image.src = `data:image/png;base64,${source}`;
      await image.decode();
      const pen = document.createElement("canvas").getContext("2d")!;
      pen.drawImage(image, 0, 0);
      return pen.getImageData(0, 0, 1, 1).data[1];
    }, png);
  };
  await expect.poll(color, { timeout: 10_000 }).toBe(255);
});
