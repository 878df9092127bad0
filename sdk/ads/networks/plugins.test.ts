import { beforeAll, expect, test, vi } from "vitest";
import { startAd } from "../../testing/runAd";

/**
 * The event comes after the plug-in call has returned, not during it. Timers of equal delay fire
 * in the order they were set, so "shown" comes before "closed".
 */
const tell = (target: EventTarget, name: string, more = {}) =>
  setTimeout(() => target.dispatchEvent(Object.assign(new Event(name), more)), 5);

const asked: unknown[] = [];

/** Plug-ins that have an ad, and show it to its end. */
const plugins = {
  admob: {
    setOptions: (options: unknown) => asked.push(options),
    interstitial: {
      config: (options: unknown) => asked.push(options),
      prepare() {
        tell(document, "admob.interstitial.events.LOAD");
      },
      show: () => tell(document, "admob.interstitial.events.CLOSE"),
    },
  },
  IronSourceAds: {
    init: ({ onSuccess }: { onSuccess: () => void }) => onSuccess(),
    validateIntegration() {},
    loadInterstitial: () => tell(window, "interstitialLoaded"),
    hasInterstitial: ({ onSuccess }: { onSuccess: (has: boolean) => void }) => onSuccess(true),
    showInterstitial() {
      tell(window, "interstitialShown");
      tell(window, "interstitialClosed");
    },
  },
  AdColony: {
    // Keeps the zones as they arrive: with a single zone that is the string "zone", not a list.
    configureWithAppID(_: string, zones: unknown) {
      asked.push(zones);
      tell(document, "ConfigureSuccess");
    },
    requestInterstitialInZone: () => tell(document, "AdColonyRequestFilled"),
    showWithPresentingViewController() {
      tell(document, "AdColonyRequestOpened");
      tell(document, "AdColonyRequestClosed");
    },
  },
  unityads2: {
    // Answers within the call itself, so both kinds are ready as soon as start returns.
    UnityAdsInit: (
      ...[, , , answer]: [unknown, unknown, unknown, (...values: unknown[]) => void]
    ) => answer(null, "rewardedVideoZone,defaultZone"),
    // The id kept here proves which of the named zones the row has picked.
    ShowVideoAd(id: string, answer: (...values: unknown[]) => void) {
      asked.push(id);
      answer(null, "SHOWING");
      answer(null, "SKIPPED");
    },
  },
};

beforeAll(() => {
  // The objects are shared with window, not copied, so a spy set on plugins.admob later also
  // changes what the rows call.
  Object.assign(window, { cordova: {} }, plugins);
});

test.each([
  {
    name: "admob",
    params: { plname: "1234" },
    first: [{ adExtras: { npa: "1" } }, { id: "TEST/1234", autoShow: false, isTesting: false }],
    end: "AD_COMPLETED",
  },
  { name: "supersonic", params: {}, first: [], end: "AD_COMPLETED" },
  { name: "adcolony", params: { zoneId: "zone" }, first: ["zone"], end: "AD_COMPLETED" },
  { name: "unityads", params: {}, first: ["defaultZone"], end: "AD_CLOSED" },
])("$name shows an ad above the page", async ({ name, params, first, end }) => {
  asked.length = 0;
  const ad = startAd({ name, settings: { testAd: "0" }, params });
  document.dispatchEvent(new Event("deviceready"));
  await vi.waitUntil(() => ad.run.over);
  expect(ad.told).toEqual(["AD_LOADED", "AD_VISIBLE", "AD_STARTED", end]);
  expect(asked).toEqual(first);
});

test("an ad that came too late is the next one to be shown", async () => {
  const { interstitial } = plugins.admob;
  // With prepare doing nothing, no LOAD event comes until the test sends one itself.
  const prepare = vi.spyOn(interstitial, "prepare").mockImplementation(() => {});
  const ad = startAd({ name: "admob" });
  await vi.waitUntil(() => prepare.mock.calls.length > 0);
  // The run is over before its ad arrives, yet the row's listener on document still notes the ad
  // as ready.
  ad.run.end("NO_AD");
  document.dispatchEvent(new Event("admob.interstitial.events.LOAD"));
  const next = ad.showAgain();
  await vi.waitUntil(() => next.over);
  expect(next.outcome).toBe("AD_COMPLETED");
  // One call in total: the second run took the late ad and did not ask for another.
  expect(prepare).toHaveBeenCalledOnce();
});

test("a placement without a zone leaves its network out", async () => {
  // No zoneId is given, so start throws before it configures the plug-in, and the run hears of
  // nothing but the failed start.
  const ad = startAd({ name: "adcolony" });
  await vi.waitUntil(() => ad.run.over);
  expect(ad.told).toEqual(["INIT_FAILED"]);
});
