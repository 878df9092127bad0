import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage, type Site } from "../game/testing/GamePage";
import { buildSdk } from "./testing/openPage";
import { portalPages } from "./testing/portalPages";

let site: Site;
let sdk: string;
let game: GamePage | undefined;

beforeAll(async () => {
  site = await buildGame();
  sdk = await buildSdk(`settings.portals.hosts = { "game.test": "iwin" };
    if ("asked" in window) settings.ads.configuration = { other: "https://ads.test/" };
    settings.ads.networks = { exoclick: "https://exoclick.test" };
    Object.assign(limits, { adSilence: 1000, adSearch: 3000 });`);
});

afterAll(() => game?.close());

/** A portal where the player has no save yet. */
const portal = (mode: string) => `(${portalPages.iwin})("${mode}");
  iConsole.game.getGameData = () => ({ result: (callback) => callback("") });`;

/** The ads' service answers, but the player for video ads then says nothing. */
const silentAds = `
  const { open, send } = XMLHttpRequest.prototype;
  XMLHttpRequest.prototype.open = function (method, url, ...more) {
    this.isForAds = url.startsWith("https://ads.test/");
    open.call(this, method, url, ...more);
  };
  XMLHttpRequest.prototype.send = function (data) {
    if (!this.isForAds) return send.call(this, data);
    const channels = [{ name: "exoclick", prob: 1 }];
    const placements = ["preroll", "midroll"].map((name) => ({ name, channels }));
    const text = JSON.stringify({ providers: [{ name: "exoclick", active: 1 }], placements });
    Object.defineProperty(this, "status", { value: 200 });
    Object.defineProperty(this, "response", { value: new TextEncoder().encode(text).buffer });
    this.dispatchEvent(new ProgressEvent("load"));
  };
  window.asked = 0;
  window.google = { ima: {
    AdDisplayContainer: class {},
    AdsLoader: class { addEventListener() {} requestAds() { window.asked++; } },
    AdsRequest: class {},
    AdsManagerLoadedEvent: { Type: {} },
    AdErrorEvent: { Type: {} },
  } };`;

interface Classes {
  definition(name: "VurArev::Game"): { iAm: { numberLevel: number } };
  definition(name: "VurArev::WorkZone"): {
    iAm: { onCompleteLevel(showVictory: boolean, delay: number): void };
  };
}

test.each([
  { what: "no SDK", script: () => "" },
  { what: "an SDK", script: () => portal("ready") + sdk },
  {
    what: "an SDK whose portal and database never answer",
    script: () => `${portal("silent")} indexedDB.open = () => ({}); ${sdk}`,
  },
  {
    what: "an SDK whose ads never come",
    script: () => `${portal("ready")} ${silentAds} ${sdk}`,
    asked: 2,
  },
])("with $what the menu comes, and level 3 after level 2", async ({ script, asked }) => {
  game = await GamePage.open({ ...site, sdk: script() });
  await game.page.waitForFunction(() => document.querySelector("canvas"));
  // As long as a player waits, and what a busy machine adds.
  await game.page.waitForFunction(() => !document.getElementById("sdk_loader_div"), null, {
    timeout: 15_000,
  });
  await game.openLevel(2);
  await game.page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: Classes };
    asc.definition("VurArev::WorkZone").iAm.onCompleteLevel(false, 0);
  });
  await game.page.waitForFunction(() => {
    const { asc } = globalThis as unknown as { asc: Classes };
    return asc.definition("VurArev::Game").iAm.numberLevel === 3;
  });
  expect(await game.page.evaluate(() => (window as { asked?: number }).asked)).toBe(asked);
  expect(game.faults).toEqual([]);
  await game.close();
});
