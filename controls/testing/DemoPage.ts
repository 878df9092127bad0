/*
 * Builds the demo into a temporary folder, serves it, and opens it in a touch browser for tests.
 * DemoPage owns the folder and the site, and its open method yields a Phone, which sends touches
 * through a DevTools session and reads back what the page's game heard. A test presses, slides and
 * lifts numbered fingers, then asks for the events.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type Browser, type CDPSession, devices, type Page } from "playwright";
import { Shared } from "../../tools/Shared";
import { closePages, testBrowser } from "../../tools/testBrowser";
import { TestSite } from "../../tools/testSite";
import { buildDemo } from "./buildDemo";

/** The page with the controls, on a phone whose screen is touched for real. */
export class DemoPage {
  static readonly WIDTH = 800;
  static readonly HEIGHT = 450;
  private readonly _shared = new Shared<Phone>();

  private constructor(
    private readonly _folder: string,
    private readonly _site: TestSite,
    private readonly _browser: Browser,
  ) {}

  static async build(): Promise<DemoPage> {
    const folder = mkdtempSync(join(tmpdir(), "controls-"));
    await buildDemo(folder);
    return new DemoPage(folder, await TestSite.start([folder]), await testBrowser());
  }

  share(set: string, mode: string): Promise<Phone> {
    return this._shared.get(`${set} ${mode}`, () => this.open(set, mode));
  }

  /** `prepare` runs on the page before anything else. */
  async open(set: string, mode: string, prepare?: () => void): Promise<Phone> {
    const size = { width: DemoPage.WIDTH, height: DemoPage.HEIGHT };
    // What follows the spread replaces the device's own values: touch stays as on the phone, while
    // the screen becomes 800 x 450 with one pixel to a unit.
    const context = await this._browser.newContext({
      ...devices["Pixel 5"],
      viewport: size,
      screen: size,
      deviceScaleFactor: 1,
      proxy: this._site.proxy,
    });
    const page = await context.newPage();
    // However long a test takes, no held key repeats; and nothing is drawn, for nobody looks.
    await page.addInitScript(() => {
      // The page hands this function to createStage while it loads, so it has to exist before the
      // page's own scripts run.
      globalThis.whenStarted = ({ _clock: clock }) => {
        clock.drive();
        clock.advance(1, false);
      };
    });
    if (prepare) await page.addInitScript(prepare);
    await page.goto(`http://game.test/?set=${set}&mode=${mode}`);
    // The page's load does not mean that the game has started, so this waits for a first event and
    // for the right width.
    await page.waitForFunction((width) => heard.length > 0 && innerWidth === width, size.width);
    const phone = new Phone(page, await context.newCDPSession(page));
    // Drops the events of the start, so that a test hears only what it caused itself.
    await phone.heard();
    return phone;
  }

  /**
   * The pages go before the site that serves them, and the folder goes last.
   */
  async close(): Promise<void> {
    await closePages();
    this._site.close();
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
    // This function runs in the page and cannot see the variables here, so the index is passed in.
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

  /**
   * The finger must be down. With 1 and 2 down, lifting 1 sends point 1, and lifting 2 after that
   * sends an empty list.
   */
  async lift(finger: number): Promise<void> {
    const place = this._fingers.get(finger)!;
    this._fingers.delete(finger);
    // The browser wants to be told the one that goes, and nothing when it is the last.
    await this._send("touchEnd", new Map(this._fingers.size > 0 ? [[finger, place]] : []));
  }

  /** What the game has heard since the last time. */
  heard(): Promise<string> {
    // Late touches are let in first; then splice empties the list in place, so the next call
    // starts afresh. The result reads like "keyDown 65, keyUp 65", or is empty.
    return this.page.evaluate(async () => {
      await follow();
      return heard.splice(0).join(", ");
    });
  }

  follow(): Promise<void> {
    return this.page.evaluate(() => follow());
  }

  private async _send(type: "touchStart" | "touchMove" | "touchEnd", at: Map<number, Place>) {
    const touchPoints = [...at].map(([id, [x, y]]) => ({ id, x, y }));
    await this._session.send("Input.dispatchTouchEvent", { type, touchPoints });
  }
}
