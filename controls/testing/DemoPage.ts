import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type Browser, type CDPSession, devices, type Page } from "playwright";
import { closePages, testBrowser } from "../../tools/testBrowser";
import { buildDemo } from "./buildDemo";

/** The page with the controls, on a phone whose screen is touched for real. */
export class DemoPage {
  static readonly WIDTH = 800;
  static readonly HEIGHT = 450;

  private constructor(
    private readonly _folder: string,
    private readonly _browser: Browser,
  ) {}

  static async build(): Promise<DemoPage> {
    const folder = mkdtempSync(join(tmpdir(), "controls-"));
    await buildDemo(folder);
    return new DemoPage(folder, await testBrowser());
  }

  /** `prepare` runs on the page before anything else. */
  async open(set: string, mode: string, prepare?: () => void): Promise<Phone> {
    const size = { width: DemoPage.WIDTH, height: DemoPage.HEIGHT };
    const context = await this._browser.newContext({
      ...devices["Pixel 5"],
      viewport: size,
      screen: size,
      deviceScaleFactor: 1,
    });
    const page = await context.newPage();
    if (prepare) await page.addInitScript(prepare);
    await page.route("http://game.test/**", (route) => {
      const path = new URL(route.request().url()).pathname.slice(1) || "index.html";
      return route.fulfill({ path: join(this._folder, path) });
    });
    await page.goto(`http://game.test/?set=${set}&mode=${mode}`);
    await page.waitForFunction((width) => heard.length > 0 && innerWidth === width, size.width);
    // However long a test takes, no held key repeats.
    await page.evaluate(() => field.stage!._clock.drive());
    const phone = new Phone(page, await context.newCDPSession(page));
    await phone.heard();
    return phone;
  }

  async close(): Promise<void> {
    await closePages();
    rmSync(this._folder, { recursive: true });
  }
}

type Place = readonly [x: number, y: number];

export class Phone {
  private readonly _fingers = new Map<number, Place>();

  constructor(
    readonly page: Page,
    private readonly _session: CDPSession,
  ) {}

  /** The middle of a control, and its size. */
  async control(index: number): Promise<{ x: number; y: number; width: number; height: number }> {
    return this.page.evaluate((i) => {
      const { x, y, width, height } = gamepad.getControlList()[i].model.controlBounds;
      return { x: x + width / 2, y: y + height / 2, width, height };
    }, index);
  }

  async press(finger: number, x: number, y: number): Promise<void> {
    this._fingers.set(finger, [x, y]);
    await this._send("touchStart", this._fingers);
  }

  async slide(finger: number, x: number, y: number): Promise<void> {
    this._fingers.set(finger, [x, y]);
    await this._send("touchMove", this._fingers);
  }

  async lift(finger: number): Promise<void> {
    const place = this._fingers.get(finger)!;
    this._fingers.delete(finger);
    // The browser wants to be told the one that goes, and nothing when it is the last.
    await this._send("touchEnd", new Map(this._fingers.size > 0 ? [[finger, place]] : []));
  }

  /** What the game has heard since the last time. */
  async heard(): Promise<string> {
    await this.follow();
    return this.page.evaluate(() => heard.splice(0).join(", "));
  }

  /** Lets the page hear of touches and of its size: browsers tell it with the next frame. */
  async follow(): Promise<void> {
    await this.page.evaluate(async () => {
      await new Promise(requestAnimationFrame);
      field.stage!._clock.advance(0, false);
    });
  }

  private async _send(type: "touchStart" | "touchMove" | "touchEnd", at: Map<number, Place>) {
    const touchPoints = [...at].map(([id, [x, y]]) => ({ id, x, y }));
    await this._session.send("Input.dispatchTouchEvent", { type, touchPoints });
  }
}
