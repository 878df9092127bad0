/*
 * Opens the built SDK in pages of a real browser, with fixed answers in place of the servers, and
 * compares what it sends and shows. Settings are written into the SDK when it is built, so each
 * case builds its own, and a context of its own keeps the cases apart while they run side by side.
 * The tests cover the requests of a session, the consent of an app's player, and the change to a
 * newer SDK.
 */
import { createHash } from "node:crypto";
import { readFileSync } from "node:fs";
import type { Browser, Page } from "playwright";
import { afterAll, beforeAll, test } from "vitest";
import { closePages, testBrowser } from "../tools/testBrowser";
import type { PublishingSDK } from "./contract";
import { buildSdk, openPage } from "./testing/openPage";

let browser: Browser;

beforeAll(async () => {
  browser = await testBrowser();
});

afterAll(closePages);

declare const Varnok: PublishingSDK;

/**
 * The user id holds an encoded "&". It must reach the server as "a%26b" again, or it would break
 * into two parameters.
 */
const ADDRESS = "https://game.test/?user_id=a%26b&user_token=proof";

/**
 * Source text that is put into the build, where it fills settings that are empty by default.
 */
const services = `
  settings.statistics = "https://statistics.test/";
  settings.crashReports = { address: "https://crashes.test/", applicationId: "app", key: "key" };
  settings.cloudSave = "https://saves.test/";
  settings.portals.hosts = { "game.test": "varnok" };
`;

/**
 * Answers by path. The text under "data" is what `getData` must return later, which proves that
 * the cloud's save was read and taken over.
 */
const answers = {
  "/get-country/": '{"result":{"ip":"1.2.3.4","locale":"fr"}}',
  "/get/": '{"result":"ok","user_data":{"user":{"data":"from the cloud"}}}',
  "/set/event.php": "",
  "/functions/session": "{}",
  "/functions/crash": "{}",
};

/** Starts a game, plays a level, and meets an error. */
async function play(page: Page): Promise<string> {
  const data = await page.evaluate(async () => {
    await Varnok.initializeAsync("game");
    await Varnok.startGameAsync();
    Varnok.game.start();
    // Thrown from a timer, the error is nobody's to catch and reaches the page as an uncaught one;
    // thrown directly, it would end this function instead.
    setTimeout(() => {
      throw new Error("broken level");
    });
    await Varnok.game.endAsync("abandon", 0, 0);
    return Varnok.user.getData();
  });
  // Reports may leave after the round has ended, so the page stays open a second longer.
  await page.waitForTimeout(1000);
  return data;
}

test.concurrent.for([
  { what: "no service is set", settings: "", expected: [] },
  {
    what: "players have not agreed",
    settings: services,
    expected: ["POST saves.test/get/: user_id=a%26b&user_token=proof"],
  },
  {
    what: "all is on",
    settings: `${services} settings.consentGiven = true;`,
    expected: readFileSync("sdk/README.md", "utf8").match(/(?<=^ {4})(GET|POST) .*/gm),
  },
])(
  "a session sends what the read-me says when $what",
  async ({ settings, expected }, { expect }) => {
    const context = await browser.newContext();
    const { page, requests } = await openPage(context, ADDRESS, await buildSdk(settings), answers);
    const data = await play(page);
    // Repeats are dropped and both sides sorted, so the test fixes which requests are sent, but
    // neither their order nor their number.
    expect([...new Set(requests)].sort()).toEqual([...(expected ?? [])].sort());
    // Without a cloud address there is no save, and the player's data is an empty text.
    expect(data).toBe(settings ? "from the cloud" : "");
    await context.close();
  },
);

// `known` is what the device has stored and `answer` what the player says when asked. In the
// second case the answer would not allow reports, so they can come only from the stored consent.
test.concurrent.for([
  { what: "agrees", known: 0, answer: 3, isHeard: true },
  { what: "has agreed before", known: 3, answer: 0, isHeard: true },
  { what: "refuses", known: 0, answer: 2, isHeard: false },
])("an app reports when its player $what", async ({ known, answer, isHeard }, { expect }) => {
  const context = await browser.newContext();
  // Init scripts run before those of the page, so the SDK finds the plugins of an app from its
  // start.
  await context.addInitScript(
    ({ known, answer }) => {
      const idfa = {
        TRACKING_PERMISSION_NOT_DETERMINED: 0,
        TRACKING_PERMISSION_AUTHORIZED: 3,
        getInfo: async () => ({ trackingPermission: known }),
        requestPermission: async () => answer,
      };
      const get = (found: (values: object) => void) => found({ platform: "ios" });
      Object.assign(window, { cordova: { plugins: { idfa } }, CustomConfigParameters: { get } });
    },
    { known, answer },
  );
  const { page, requests } = await openPage(context, ADDRESS, await buildSdk(services), answers);
  // No real Cordova is there to send this event, so the test does.
  await page.evaluate(() => document.dispatchEvent(new Event("deviceready")));
  await play(page);
  const reports = requests.filter((request) => /statistics|crashes/.test(request));
  // Counts different requests to the two reporting servers; the read of the saved game is filtered
  // out, as it does not depend on consent.
  expect(new Set(reports).size).toBe(isHeard ? 4 : 0);
  await context.close();
});

// In the first case the hash is made from the newer script itself, in the second from another
// text, so the older SDK has to stay.
test.concurrent.for([
  { what: "its hash fits", hashed: (script: string) => script, portal: "yandex" },
  { what: "never when its hash does not fit", hashed: () => "another", portal: "other" },
])("a newer SDK takes over, $what", async ({ hashed, portal }, { expect }) => {
  // The newer build assigns the test's host to another portal, so the name of the portal tells
  // which SDK is running.
  const newer = await buildSdk(`settings.portals.hosts = { "game.test": "yandex" };`);
  const hash = createHash("sha384").update(hashed(newer)).digest("base64");
  const sdk = await buildSdk(`settings.update = {
    script: "https://updates.test/sdk-[ver].js",
    integrity: "sha384-${hash}",
  };`);
  const context = await browser.newContext();
  // The served path has "1.2" where the setting has "[ver]", so the test also covers that
  // replacement.
  const { page } = await openPage(context, "https://game.test/", sdk, { "/sdk-1.2.js": newer });
  const seen = await page.evaluate(async () => {
    await Varnok.initializeAsync("game");
    await Varnok.startGameAsync();
    Varnok.game.start();
    return {
      portal: Varnok.getServiceProvider(),
      state: Varnok.game.getState(),
      roots: document.querySelectorAll("#sdk_root_div").length,
      splashes: document.querySelectorAll("#sdk_loader_div").length,
    };
  });
  // One root and no splash show that the older SDK's elements do not stay behind after the change.
  expect(seen).toEqual({ portal, state: "play", roots: 1, splashes: 0 });
  await context.close();
});
