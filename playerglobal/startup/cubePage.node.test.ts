/*
 * Opens a page whose program draws a turning cube and compares the colours at four points for
 * three angles. Then the same page loses its WebGL context, and the notice with its button must
 * appear.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { colorsAt, StagePages } from "./testing/stagePage";

let pages: StagePages;
beforeAll(async () => {
  pages = await StagePages.start("playerglobal/startup/testing/cubeProgram.ts");
}, 60_000);
// Stays callable when the start has failed and pages is unset.
afterAll(() => pages?.close());

const RED = "100";
const BLUE = "001";
const GREEN = "010";
const YELLOW = "110";
const CYAN = "011";

test("a cube turns under the display list, until the device takes its graphics away", async () => {
  const viewport = { width: 650, height: 500 };
  const page = await pages.open({ viewport }, { parent: "game", autoSize: 100 });
  await page.waitForFunction("globalThis.drawCube");
  const colors = async (degrees: number): Promise<string[]> => {
    await page.evaluate((turned) => drawCube!(turned), degrees);
    // Only the two middle points change with the angle; the outer two keep blue and red at each
    // turn.
    return colorsAt(page, [20, 20], [220, 250], [310, 250], [400, 250]);
  };
  expect(await colors(0)).toEqual([BLUE, GREEN, GREEN, RED]);
  expect(await colors(60)).toEqual([BLUE, GREEN, CYAN, RED]);
  expect(await colors(-90)).toEqual([BLUE, YELLOW, YELLOW, RED]);

  await page.evaluate(() => {
    const layer = document.querySelector("canvas")!;
    layer.getContext("webgl2")!.getExtension("WEBGL_lose_context")!.loseContext();
  });
  await page.getByText("The device has stopped the game's graphics.").waitFor();
  expect(await page.getByText("Continue").isVisible()).toBe(true);
}, 60_000);
