/*
 * Plays whole games against imitated portal pages and compares what each page was told with an
 * expected story. Every portal is tried in four modes, from one that answers to one that is
 * absent, and in each the game must start and finish two rounds. Three further tests cover a long
 * ad, a script that arrives late and a sign-in during the game. The limits are shortened and the
 * page's objects removed between tests, as all of them share one window.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { Ads } from "../ads/Ads";
import { Sdk } from "../core/Sdk";
import { Services } from "../core/Services";
import { rootLayer } from "../core/screen/rootLayer";
import { limits, settings } from "../core/settings";
import { gameDistributionScript, type Mode, portalPages } from "../testing/portalPages";
import { choosePortal } from "./choosePortal";
import { PlainPortal } from "./PlainPortal";

/** Of the files that editions for portals have beside their page. */
let config: string;
const names = Object.keys(portalPages);

beforeAll(() => {
  // Kept before the spy takes its place; the replacement would otherwise call itself without end.
  const { open } = XMLHttpRequest.prototype;
  vi.spyOn(XMLHttpRequest.prototype, "open").mockImplementation(function (
    this: XMLHttpRequest,
    method,
    url,
  ) {
    // Requests for a portal's file get the current text of config as a data URL; others go to
    // their own address.
    const file = /(Config|instFB)\.json$/.test(String(url)) ? `data:,${config}` : url;
    open.call(this, method, file, true);
  });
  for (const name of names) {
    // The host of "other" stays unlisted, so that choosePortal has to fall back to the plain page.
    if (name !== "other") Object.assign(settings.portals.hosts, { [`${name}.test`]: name });
  }
  rootLayer.ensureHost();
  Object.assign(limits, { startStep: 300, portalStart: 500, roundStep: 300 });
});

beforeEach(() => {
  config = '{"api_key":"key"}';
  for (const name of ["iConsole", "ZoneAdWrapper", "SWAGAPI", "gdsdk", "FBInstant"]) {
    Reflect.deleteProperty(window, name);
  }
  // If the element stayed, GameDistributionPortal would take its script as present and not add the
  // one of the next test.
  document.getElementById("gamedistribution-jssdk")?.remove();
});

/** What a portal is told of two rounds with 10 and 20 points, when it answers. */
const stories: Record<string, string[]> = {
  other: [],
  iwin: ["ready", "loaded", "hide", 'score {"score":10}', "hide", 'score {"score":20}', "saved"],
  msn: ["gameStarted", "completedLevel 2", "completedLevel 3"],
  shockwave: [
    "session key",
    "load",
    "saved",
    ...["round", "score highscore 10", "end", "round", "score highscore 20", "end"],
  ],
  gamedistribution: ["key", ...Array(3).fill(["interstitial", "pause"]).flat()],
  fbinstant: ["init", "load", "start", "score", "10", "20", "saved"],
};

function openSdk(name: string): { sdk: Sdk; services: Services } {
  const services = new Services((made) => choosePortal(made, `www.games.${name}.test`));
  const sdk = new Sdk(services, {
    ads: () => new Ads(services),
    plainPortal: (plain) => new PlainPortal(plain, services),
  });
  window.Varnok = sdk;
  return { sdk, services };
}

const asAddress = (script: string) => `data:text/javascript,${encodeURIComponent(script)}`;

test.each(
  names.flatMap((name) =>
    (["ready", "fails", "silent", "missing"] as Mode[]).map((mode) => ({ name, mode })),
  ),
)("a game plays on $name when the portal is $mode", async ({ name, mode }) => {
  portalPages[name](mode);
  // This text is not JSON, so pageConfig rejects when it parses the file.
  if (mode === "missing") config = "no such file";
  settings.portals.gameDistributionScript = asAddress(gameDistributionScript(mode));
  const { sdk, services } = openSdk(name);
  await sdk.initializeAsync(`${name} ${mode}`);
  // These three portals give back a stored document. Elsewhere, or when the portal does not answer
  // properly, the game must see an empty text.
  const keepsData = ["iwin", "shockwave", "fbinstant"].includes(name) && mode === "ready";
  expect(sdk.user.getData()).toBe(keepsData ? "from the portal" : "");
  await sdk.startGameAsync();
  // The player closes the leaderboard, where there is one.
  const player = setInterval(() => document.getElementById("r3iFBIGPlay")?.click(), 50);
  // Level 2 ends with 10 points and level 3 with 20, which are the numbers in the stories.
  for (const level of [2, 3]) {
    await sdk.game.startAsync();
    await sdk.game.endAsync("win", (level - 1) * 10, level);
    expect(sdk.game.getState()).toBe("idle");
  }
  clearInterval(player);
  expect(sdk.getServiceProvider()).toBe(name);
  // Forces the save that closes some of the stories, before they are compared.
  services.storage.saveNow();
  // In the other modes it is enough that the rounds above were played to their end.
  if (mode === "ready")
    expect((window as unknown as { told: string[] }).told).toEqual(stories[name]);
});

test("the next level waits for the portal's ad, however long that is", async () => {
  portalPages.gamedistribution("ready");
  settings.portals.gameDistributionScript = asAddress(gameDistributionScript("ready"));
  const { sdk } = openSdk("gamedistribution");
  await sdk.initializeAsync("long ad");
  await sdk.startGameAsync();
  sdk.game.start();
  const end = sdk.game.endAsync("win", 10, 2);
  // The ad is caught while it runs: the promise of endAsync is still open, and the state must be
  // "pause".
  await expect.poll(() => sdk.game.getState(), { interval: 10 }).toBe("pause");
  expect(sdk.isPrerollShowed).toBe(true);
  await end;
  expect([sdk.isPrerollShowed, sdk.game.getState()]).toEqual([false, "idle"]);
});

test("a portal's script that comes during a level does not interrupt it", async () => {
  portalPages.gamedistribution("ready");
  const script = gameDistributionScript("ready");
  // The script runs 700 ms after it loads, later than the portalStart limit of 500, so the game
  // begins without the portal.
  settings.portals.gameDistributionScript = asAddress(`setTimeout(() => ${script}, 700)`);
  const { sdk } = openSdk("gamedistribution");
  await sdk.initializeAsync("late script");
  await sdk.startGameAsync();
  sdk.game.start();
  const { told } = window as unknown as { told: string[] };
  await expect.poll(() => told).toContain("key");
  // "key" shows that the script has arrived. The extra 100 ms gives a wrongly shown ad time to
  // appear in the list.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(told).toEqual(["key"]);
});

test("who signs in during the game keeps the document that nobody has read", async () => {
  const listeners: Record<string, () => void> = {};
  const setGameData = vi.fn();
  const onEvent = (name: string, handler: () => void) => {
    listeners[name] = handler;
  };
  const game = { ready() {}, loaded() {}, setGameData, onEvent };
  // Answers the login request with false, so the player begins signed out.
  const result = (callback: (answer: unknown) => void) => callback(false);
  const social = { facebook: { requestLogin: () => ({ result }) } };
  Object.assign(window, { iConsole: { game, social } });
  const services = new Services((made) => choosePortal(made, "iwin.test"));
  const { portal } = services;
  await portal.initializeAsync();
  // Returns without reading, as nobody is signed in. The later sign-in alone must therefore not
  // permit the save.
  await portal.loadCloudDataAsync();
  await portal.startGameAsync();
  listeners.signedIn();
  portal.saveCloudData("a new beginning");
  expect(setGameData).not.toHaveBeenCalled();
});
