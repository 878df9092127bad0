/*
 * Checks that no single step can keep a game from being played, and that the splash leaves when it
 * should. For each step that depends on others, one run makes it throw and one makes it hang,
 * while the game has to start and finish two rounds. The last tests look at the splash alone: what
 * it covers, how long it stays, and how a possible first ad changes that.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { Ads } from "./ads/Ads";
import { Sdk } from "./core/Sdk";
import { Services } from "./core/Services";
import { placeOnPage, Splash } from "./core/screen/Splash";
import { limits, settings } from "./core/settings";
import { PlainPortal } from "./portals/PlainPortal";

beforeAll(() => {
  // Short limits, because a step that never answers is waited for until its time is up.
  Object.assign(limits, { startStep: 100, roundStep: 100, splash: 1000 });
});

let portal: PlainPortal;
let ads: Ads;
let services: Services;
let sdk: Sdk;

beforeEach(() => {
  // The portal is kept as it is made, so that a test can replace methods on the very instance the
  // services use.
  services = new Services((made) => {
    portal = new PlainPortal("iwin", made);
    return portal;
  });
  ads = new Ads(services);
  sdk = new Sdk(services, {
    ads: () => ads,
    plainPortal: (name) => new PlainPortal(name, services),
  });
  new Splash(services);
  placeOnPage();
});

afterEach(() => {
  vi.restoreAllMocks();
});

const splash = () => document.getElementById("sdk_loader_div");

const silent = () => new Promise<never>(() => {});
/**
 * Throws during the call instead of returning a rejected promise, so the callers must survive that
 * as well.
 */
const failing = () => {
  throw new Error("broken");
};

/** Each takes the place of one step that others answer for. */
const steps: Record<string, (answer: () => never) => void> = {
  "the database": (answer) => vi.spyOn(indexedDB, "open").mockImplementation(answer),
  "the portal": (answer) => vi.spyOn(portal, "initializeAsync").mockImplementation(answer),
  "the portal's storage": (answer) =>
    vi.spyOn(portal, "loadCloudDataAsync").mockImplementation(answer),
  "the ads": (answer) => vi.spyOn(ads, "initializeAsync").mockImplementation(answer),
  "the preroll": (answer) => vi.spyOn(ads, "showPreroll").mockImplementation(answer),
  "the game's start": (answer) => vi.spyOn(portal, "startGameAsync").mockImplementation(answer),
  "the round's end": (answer) => vi.spyOn(portal, "endRoundAsync").mockImplementation(answer),
  "the ad after a round": (answer) => vi.spyOn(ads, "afterRoundStep").mockImplementation(answer),
};

test.each(
  Object.keys(steps).flatMap((step) => [
    { step, how: "fails", answer: failing },
    { step, how: "never answers", answer: silent },
  ]),
)("a game starts and ends its rounds when $step $how", async ({ step, answer }) => {
  // Comes after beforeEach has built the objects and before initializeAsync uses them.
  steps[step](answer as () => never);
  expect(splash()).not.toBeNull();
  await sdk.initializeAsync("game.under.test");
  await sdk.startGameAsync();
  expect(splash()).toBeNull();
  for (const score of [10, 20]) {
    sdk.game.start();
    expect(sdk.game.getState()).toBe("play");
    await sdk.game.endAsync("abandon", score, 0);
    expect(sdk.game.getState()).toBe("idle");
  }
  // The score of the second round must be stored even though the step failed or hung.
  expect(services.storage.getScore()).toBe(20);
  expect(sdk.getServiceProvider()).toBe("iwin");
});

test("the splash keeps presses off the hidden game, and goes when nobody starts it", async () => {
  const middle = () => document.elementFromPoint(innerWidth / 2, innerHeight / 2);
  expect(splash()?.contains(middle())).toBe(true);
  // Nothing starts the game here. The splash has a limit of 1000 ms, and the poll leaves three
  // times that.
  await expect.poll(splash, { timeout: 3000 }).toBeNull();
});

test.each([
  ["uncovers a game that is ready, whoever is silent", "", true],
  ["stays while a first ad may come", "https://ads.test/", false],
])("the splash %s", async (_, other, leaves) => {
  // The look at 400 ms falls between readyGame at 100 and startStep at 600. A splash that leaves
  // for a ready game is gone by then, while the silent storage still holds up the start.
  Object.assign(limits, { splash: 5000, readyGame: 100, startStep: 600 });
  settings.ads.configuration = { other };
  new Splash(services);
  steps["the portal's storage"](silent as () => never);
  const starting = sdk.initializeAsync("game.under.test");
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(splash() === null).toBe(leaves);
  // The settings are shared by the whole module, so the ad address is taken out again before the
  // start is awaited.
  settings.ads.configuration = {};
  await starting;
});
