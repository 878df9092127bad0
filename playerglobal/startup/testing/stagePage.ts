/** For tests that drive a whole page from Node: one program, built and opened in real pages. */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Browser, BrowserContextOptions, Page } from "playwright";
import { build } from "vite";
import { closePages, testBrowser } from "../../../tools/testBrowser";
import type { StageParams } from "../parts";

const HEAD =
  '<meta name="viewport" content="width=device-width"><style>html,body,#game{height:100%;margin:0}</style>';

export class StagePages {
  private constructor(
    private readonly _folder: string,
    private readonly _browser: Browser,
  ) {}

  /** The program is a path from the project's folder. */
  static async start(program: string): Promise<StagePages> {
    const folder = mkdtempSync(join(tmpdir(), "stage-"));
    await build({
      configFile: false,
      logLevel: "error",
      define: { "import.meta.url": "location.href" },
      build: {
        outDir: folder,
        target: "es2022",
        minify: false,
        lib: { entry: program, formats: ["iife"], name: "_", fileName: () => "program.js" },
      },
    });
    writeFileSync(join(folder, "index.html"), `<!doctype html>${HEAD}<div id=game></div>`);
    return new StagePages(folder, await testBrowser());
  }

  async open(options: BrowserContextOptions, params: StageParams): Promise<Page> {
    const page = await (await this._browser.newContext(options)).newPage();
    await page.route("http://stage.test/**", (route) => {
      const path = new URL(route.request().url()).pathname;
      const isOurs = path.startsWith("/native/built/") || path.startsWith("/assets/");
      if (isOurs) return route.fulfill({ path: `.${path}` });
      return route.fulfill({ path: join(this._folder, path === "/" ? "index.html" : path) });
    });
    await page.goto("http://stage.test/");
    await this.addProgram(page);
    await page.evaluate(
      (given) => new Promise((resolve) => createStage(given, null, null, () => resolve(0))),
      params,
    );
    return page;
  }

  async addProgram(page: Page): Promise<void> {
    await page.addScriptTag({ content: readFileSync(join(this._folder, "program.js"), "utf8") });
  }

  async close(): Promise<void> {
    await closePages();
    rmSync(this._folder, { recursive: true, force: true });
  }
}

/** Colours of pixels of the page: red, green and blue, each 1 or 0. */
export async function colorsAt(
  page: Page,
  ...points: (readonly [number, number])[]
): Promise<string[]> {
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
        return [...data.slice(0, 3)].map((value) => (value > 127 ? 1 : 0)).join("");
      });
    },
    [png, points] as const,
  );
}
