import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { CDPSession, Page } from "playwright";
import { builtAssets, builtOnce } from "../../tools/builtOnce";
import { pageScript } from "../../tools/pageScript";
import { testBrowser } from "../../tools/testBrowser";
import { TestSite } from "../../tools/testSite";

const ADDRESS = "http://game.test/";
const ROOT = join(import.meta.dirname, "../..");

/** The page as it is published, made in a folder of its own. */
export interface Site {
  readonly folder: string;
  readonly script: string;
  /** The publishing SDK's script. The game plays the same without it. */
  readonly sdk?: string;
  /** What else the page finds around it, set up before it opens. */
  prepare?(page: Page): Promise<void>;
}

/** With "game/develop.ts" as its entry, it has the studio's tools too. */
export async function buildGame(entry = "game/start.ts"): Promise<Site> {
  const [folder, scripts] = await Promise.all([
    builtAssets(),
    builtOnce(entry.replaceAll(/\W/g, "-"), (to) => buildScript(entry, to)),
  ]);
  return { folder, script: readFileSync(join(scripts, SCRIPT), "utf8") };
}

const SCRIPT = "Wumbas.js";

async function buildScript(entry: string, folder: string): Promise<void> {
  writeFileSync(join(folder, SCRIPT), await pageScript(entry));
}

export interface ElementState {
  readonly name: string;
  readonly x: number;
  readonly y: number;
  readonly rotation: number;
  readonly state: string | null;
  /** The animation, where there is one. */
  readonly shown: string | null;
}

interface Stage {
  readonly _clock: { drive(): void; advance(frames: number, draw: boolean): void };
}

interface Starter {
  startProject(parent: Element, ...others: [null, null, null, (stage: Stage) => void]): void;
}

/** The page's classes as tests reach them, by name. */
interface PageClasses {
  definition(name: "zovir.display::Stage"): { current: Stage | null };
  definition(name: "VurArev.GameTemplate::MyFunc"): { seed(number: number): void };
  definition(name: "XML"): new (text: string) => object;
  definition(name: "VurArev::Game"): {
    iAm?: {
      stage: object | null;
      totalLevels: number;
      levelsData: {
        children(): Iterable<{ attribute(name: string): object }>;
        replace(position: number, node: object): void;
      };
      goScreenGame(level: number): void;
    };
  };
  definition(name: "VurArev::WorkZone"): {
    iAm?: {
      stage: object | null;
      levelNumber: number;
      physObjs: (ElementState & { classS: string; shownAnimation?: string | null })[];
    };
  };
}

const PHONE = {
  hasTouch: true,
  isMobile: true,
  userAgent:
    "Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36",
};

interface Place {
  readonly x: number;
  readonly y: number;
}

type PageOptions = [size?: { width: number; height: number }, query?: string, isPhone?: boolean];

/** A game in a browser, played by its pointer. Places are those of the game's area, 650 x 500. */
export class GamePage {
  private constructor(
    readonly page: Page,
    private readonly _session: CDPSession,
    private readonly _isPhone: boolean,
  ) {}

  /** Where the mouse or the finger is, on the page. */
  private _pointer: Place = { x: 0, y: 0 };
  private _isDown = false;
  private _seed: number | null = null;

  static async open(
    site: Site,
    ...[size = { width: 650, height: 500 }, query = "", isPhone = false]: PageOptions
  ): Promise<GamePage> {
    const files = await TestSite.start([site.folder, join(ROOT, "www"), ROOT], {
      [SCRIPT]: site.script,
      "sdk.js": site.sdk ?? "",
    });
    const browser = await testBrowser();
    const page = await browser.newPage({
      viewport: size,
      proxy: files.proxy,
      ...(isPhone && PHONE),
    });
    page.on("close", () => files.close());
    const faults: string[] = [];
    page.on("pageerror", (error) => faults.push(String(error.stack ?? error)));
    page.on("console", (message) => {
      if (message.type() === "error") faults.push(message.text());
    });
    await site.prepare?.(page);
    await page.goto(ADDRESS + query);
    const session = await page.context().newCDPSession(page);
    const game = new GamePage(page, session, isPhone);
    game.faults = faults;
    return game;
  }

  /**
   * Time passes only by `run` from the start. No picture is drawn that nobody looks at, and no sound
   * gets ready: decoding a level's music takes longer than playing the level.
   */
  static async openDriven(site: Site, ...more: PageOptions): Promise<GamePage> {
    const prepare = async (page: Page): Promise<void> => {
      await site.prepare?.(page);
      await page.addInitScript(() => {
        BaseAudioContext.prototype.decodeAudioData = () => new Promise(() => {});
        // The last of the files, and as large as all others together: nothing waits behind it.
        const { fetch } = globalThis;
        globalThis.fetch = (file, ...options) =>
          String(file).endsWith("/Wumbas.music.assets")
            ? new Promise(() => {})
            : fetch(file, ...options);
        globalThis.startProjectAvailable = () => {
          const page = globalThis as unknown as Starter;
          page.startProject(document.body, null, null, null, (stage) => stage._clock.drive());
        };
        document.addEventListener("DOMContentLoaded", () => {
          document.getElementById("loading")?.remove();
        });
      });
    };
    const game = await GamePage.open({ ...site, prepare }, ...more);
    await game.drive();
    return game;
  }

  faults: string[] = [];

  /** Opens a level of the part, with the content given if there is one. */
  async openLevel(level: number, content: string | null = null): Promise<void> {
    await this._waitForGame();
    await this.page.evaluate(
      ({ level, content }) => {
        const { asc } = globalThis as unknown as { asc: PageClasses };
        const game = asc.definition("VurArev::Game").iAm!;
        if (content) {
          const Node = asc.definition("XML");
          game.levelsData.replace(level - 1, new Node(content));
        }
        game.goScreenGame(level);
      },
      { level, content },
    );
    await this.page.waitForFunction(() => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      return asc.definition("VurArev::WorkZone").iAm?.stage;
    });
    if (this._seed !== null) await this._beginAnew(level, this._seed);
  }

  /** While a page loads, music that arrives throws dice, too. */
  private async _beginAnew(level: number, seed: number): Promise<void> {
    await this.page.evaluate(
      ({ level, seed }) => {
        const { asc } = globalThis as unknown as { asc: PageClasses };
        asc.definition("VurArev.GameTemplate::MyFunc").seed(seed);
        asc.definition("VurArev::Game").iAm!.goScreenGame(level);
      },
      { level, seed },
    );
  }

  private async _waitForGame(): Promise<void> {
    await this.page.waitForFunction(() => {
      const { asc } = globalThis as unknown as { asc?: PageClasses };
      return asc?.definition("VurArev::Game")?.iAm?.stage;
    });
  }

  /** The part's levels without the comics: the first one has number 1 on the map. */
  async levelsOnMap(): Promise<number[]> {
    await this._waitForGame();
    return this.page.evaluate(() => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const { levelsData, totalLevels } = asc.definition("VurArev::Game").iAm!;
      return [...levelsData.children()]
        .slice(0, totalLevels)
        .flatMap((node, i) => (String(node.attribute("comix")) === "true" ? [] : [i + 1]));
    });
  }

  /** The level or comic that is on the stage; 0 before the story, and after it. */
  levelShown(): Promise<number> {
    return this.page.evaluate(() => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const zone = asc.definition("VurArev::WorkZone").iAm;
      return zone?.stage ? zone.levelNumber : 0;
    });
  }

  /** From here on time passes only by `run`: nothing has to be waited for. */
  async drive(): Promise<void> {
    await this.page.waitForFunction(() => {
      const { asc } = globalThis as unknown as { asc?: PageClasses };
      return asc?.definition("zovir.display::Stage")?.current;
    });
    await this.page.evaluate(() => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      asc.definition("zovir.display::Stage").current!._clock.drive();
    });
  }

  /** So many frames, 24 to a second. They are drawn on demand: that takes far longer. */
  async run(frames: number, isDrawn = false): Promise<void> {
    await this.page.evaluate(
      ({ frames, isDrawn }) => {
        const { asc } = globalThis as unknown as { asc: PageClasses };
        const clock = asc.definition("zovir.display::Stage").current!._clock;
        clock.advance(isDrawn ? frames - 1 : frames, false);
        if (isDrawn) clock.advance(1, true);
      },
      { frames, isDrawn },
    );
  }

  /** In levels that are opened from now on, chance takes the same course for the same number. */
  seed(number: number): void {
    this._seed = number;
  }

  /** In the game's area, by the mouse or on a phone by a finger; the page may be larger than that. */
  async tap(x: number, y: number): Promise<void> {
    // The browser keeps the order, and need not be waited for in between.
    await Promise.all([this.press(x, y), this.lift()]);
  }

  async press(x: number, y: number): Promise<void> {
    this._pointer = this._placeOf(x, y);
    if (this._isPhone) await this._touch("touchStart", this._pointer);
    else await Promise.all([this._mouse("mouseMoved"), this._mouse("mousePressed")]);
  }

  async lift(): Promise<void> {
    if (this._isPhone) await this._touch("touchEnd");
    else await this._mouse("mouseReleased");
  }

  async move(x: number, y: number): Promise<void> {
    this._pointer = this._placeOf(x, y);
    if (this._isPhone) await this._touch("touchMove", this._pointer);
    else await this._mouse("mouseMoved");
  }

  private async _touch(
    type: "touchStart" | "touchMove" | "touchEnd",
    ...touchPoints: Place[]
  ): Promise<void> {
    await this._session.send("Input.dispatchTouchEvent", { type, touchPoints });
  }

  private async _mouse(type: "mouseMoved" | "mousePressed" | "mouseReleased"): Promise<void> {
    if (type !== "mouseMoved") this._isDown = type === "mousePressed";
    await this._session.send("Input.dispatchMouseEvent", {
      type,
      ...this._pointer,
      button: this._isDown || type === "mouseReleased" ? "left" : "none",
      buttons: Number(this._isDown),
      clickCount: type === "mouseMoved" ? 0 : 1,
    });
  }

  private _placeOf(x: number, y: number): Place {
    const { width, height } = this.page.viewportSize()!;
    const scale = Math.min(width / 650, height / 500);
    const left = (width - 650 * scale) / 2;
    const top = (height - 500 * scale) / 2;
    return { x: left + x * scale, y: top + y * scale };
  }

  /** What stands in the level, for tests that look for a place to tap. */
  elements(): Promise<ElementState[]> {
    return this.page.evaluate(() => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const { physObjs } = asc.definition("VurArev::WorkZone").iAm!;
      return physObjs.map((one) => ({
        name: one.classS,
        x: Math.round(one.x * 10) / 10,
        y: Math.round(one.y * 10) / 10,
        rotation: Math.round(one.rotation),
        state: one.state ?? null,
        shown: one.shownAnimation ?? null,
      }));
    });
  }

  close(): Promise<void> {
    return this.page.context().close();
  }
}
