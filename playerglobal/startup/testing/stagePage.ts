/** For tests that drive a whole page from Node: one program, built and opened in real pages. */
import type { Browser, BrowserContextOptions, Page } from "playwright";
import { pageScript } from "../../../tools/pageScript";
import { Shared } from "../../../tools/Shared";
import { closePages, testBrowser } from "../../../tools/testBrowser";
import { TestSite } from "../../../tools/testSite";
import type { StageParams } from "../parts";

/**
 * The script stands behind the element, which therefore exists when the program runs. The heights
 * of 100% let the element fill the window.
 */
const PAGE = `<!doctype html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<style>html, body, #game { height: 100%; margin: 0 }</style>
<div id="game"></div>
<script src="/program.js"></script>`;

export class StagePages {
  private readonly _shared = new Shared<Page>();

  private constructor(
    private readonly _site: TestSite,
    private readonly _browser: Browser,
  ) {}

  /** The program is a path from the project's folder. */
  static async start(program: string): Promise<StagePages> {
    const made = { "index.html": PAGE, "program.js": await pageScript(program) };
    const site = await TestSite.start(["."], made);
    return new StagePages(site, await testBrowser());
  }

  /**
   * Calls with equal options and params ask for the same page, so a test finds what an earlier one
   * left there; open gives a page of its own. The key is JSON text, so the same fields in another
   * order count as different.
   */
  share(options: BrowserContextOptions, params: StageParams): Promise<Page> {
    return this._shared.get(JSON.stringify([options, params]), () => this.open(options, params));
  }

  async open(options: BrowserContextOptions, params: StageParams): Promise<Page> {
    const page = await this._browser.newPage({ ...options, proxy: this._site.proxy });
    // Names under "test" do not exist in public DNS, so the page depends on the proxy of the test
    // site given above.
    await page.goto("http://stage.test/");
    // Resolves when createStage reports that it is ready. The stage itself is not passed on,
    // because a result has to be serialized on its way back to Node.
    await page.evaluate(
      (given) => new Promise((resolve) => createStage(given, null, null, () => resolve(0))),
      params,
    );
    return page;
  }

  async close(): Promise<void> {
    await closePages();
    this._site.close();
  }
}

/** Colours of pixels of the page: red, green and blue, each 1 or 0. */
export async function colorsAt(
  page: Page,
  ...points: (readonly [number, number])[]
): Promise<string[]> {
  // The picture is sent back into the page and decoded there by the browser, so Node needs no PNG
  // reader. Points count pixels of the picture; with a device scale factor of 2 they are half as
  // large as CSS pixels.
  const png = (await page.screenshot()).toString("base64");
  return page.evaluate(
    async ([source, places]) => {
      const image = new Image();
      image.src = `data:image/png;base64,${source}`;
      await image.decode();
      const pen = Object.assign(document.createElement("canvas"), {
        width: image.width,
        height: image.height,
      }).getContext("2d")!;
      pen.drawImage(image, 0, 0);
      return places.map(([x, y]) => {
        const { data } = pen.getImageData(x, y, 1, 1);
        // A channel counts from 128 upwards, so 255, 128, 127 becomes "110".
        return [...data.slice(0, 3)].map((value) => (value > 127 ? 1 : 0)).join("");
      });
    },
    [png, points] as const,
  );
}
