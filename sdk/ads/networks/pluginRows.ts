/*
 * Drives four ad plug-ins of a Cordova app through one common shape. A row's start sets its
 * plug-in up, load asks for an ad or answers from network.ready, and show plays one. A status that
 * load or show returns is the answer at once; undefined means that it comes later, by a DOM event
 * in the row's events table or by network.hear. Where a row uses ready, callbacks set in start
 * fill it, so start has to come before load and show.
 */
import { param } from "../configuration";
import { currentConsent } from "../consent";
import type { PluginAd, PluginRow } from "./PluginNetwork";

interface AdMobPart {
  config(options: object): void;
  prepare(): void;
  show(): void;
}

interface AdMob {
  setOptions(options: object): void;
  interstitial: AdMobPart;
  rewardvideo: AdMobPart;
}

interface Answers<T> {
  onSuccess: (value: T) => void;
  onFailure: (reason: unknown) => void;
}

interface IronSource {
  init(options: { appKey: string } & Answers<void>): void;
  validateIntegration(): void;
  loadInterstitial(): void;
  hasInterstitial(answers: Answers<boolean>): void;
  showInterstitial(): void;
  hasRewardedVideo(answers: Answers<boolean>): void;
  showRewardedVideo(): void;
}

interface AdColony {
  configureWithAppID(id: string, zones: string | string[], options: object[]): void;
  requestInterstitialInZone(zone: string): void;
  requestInterstitial(): void;
  showWithPresentingViewController(): void;
}

type UnityAnswer = (error: unknown, text?: string) => void;

interface UnityAds {
  UnityAdsInit(id: string, test: boolean, debug: boolean, answer: UnityAnswer): void;
  ShowVideoAd(id: string, answer: UnityAnswer): void;
}

/**
 * Left are the keys of network.ready, right the plug-in's own property and event names, so a
 * rewarded ad is heard under "rewardvideo".
 */
const ADMOB_PARTS = { interstitial: "interstitial", rewarded: "rewardvideo" } as const;

const kindOf = ({ rewarded }: PluginAd) => (rewarded ? "rewarded" : "interstitial");

const admob: PluginRow<AdMob> = {
  plugin: "admob",
  eventTarget: document,
  params: { appId: "TEST" },
  events: {
    "admob.interstitial.events.LOAD": "AD_LOADED",
    "admob.interstitial.events.LOAD_FAIL": "AD_ERROR",
    "admob.interstitial.events.CLOSE": "AD_COMPLETED",
    "admob.rewardvideo.events.LOAD": "AD_LOADED",
    "admob.rewardvideo.events.LOAD_FAIL": "AD_ERROR",
    "admob.rewardvideo.events.CLOSE": "AD_COMPLETED",
  },
  start(plugin, { ready }) {
    // Consent counts only when npa is exactly "0"; a missing value is treated as a refusal.
    admob.setPersonalizedAds?.(plugin, currentConsent().npa === "0");
    // An ad may come when nobody waits for it any longer. The next player gets it: another one is
    // not loaded before.
    for (const [kind, part] of Object.entries(ADMOB_PARTS)) {
      // LOAD notes the part's name under its kind, for example ready.rewarded = "rewardvideo".
      // LOAD_FAIL passes no unit, which empties the entry again.
      const follow = (name: string, unit?: string) =>
        document.addEventListener(`admob.${part}.events.${name}`, () => {
          ready[kind as keyof typeof ADMOB_PARTS] = unit;
        });
      follow("LOAD", part);
      follow("LOAD_FAIL");
    }
  },
  // The flag runs against `on`: true sends "0" and false sends "1".
  setPersonalizedAds: (plugin, on) => plugin.setOptions({ adExtras: { npa: on ? "0" : "1" } }),
  load(plugin, ad, network) {
    // An ad left over from an earlier run is used up first, with no new request to the plug-in.
    if (network.ready[kindOf(ad)]) return "AD_LOADED";
    const unit = param(ad.params, "plname");
    // With appId "TEST" and plname "1234" the id is "TEST/1234". Without a plname it stays empty,
    // and the spread below then leaves the id out of the options.
    const id = unit && `${network.setting("appId")}/${unit}`;
    const part = plugin[ADMOB_PARTS[kindOf(ad)]];
    part.config({ ...(id && { id }), autoShow: false, isTesting: network.isTesting });
    part.prepare();
    // The outcome comes with the LOAD or LOAD_FAIL event.
    return undefined;
  },
  show(plugin, ad, { ready }) {
    const kind = kindOf(ad);
    if (!ready[kind]) return "NO_AD";
    // Cleared before the show, so that one loaded ad is not offered to two runs.
    ready[kind] = undefined;
    plugin[ADMOB_PARTS[kind]].show();
    // The events table has no entry for a start, so it is told from here.
    return "AD_STARTED";
  },
};

const supersonic: PluginRow<IronSource> = {
  plugin: "IronSourceAds",
  eventTarget: window,
  params: { appId: "TEST" },
  events: {
    rewardedVideoStarted: "AD_STARTED",
    rewardedVideoClosed: "AD_COMPLETED",
    rewardedVideoFailed: "AD_ERROR",
    interstitialLoaded: "AD_LOADED",
    interstitialFailedToLoad: "NO_AD",
    interstitialShown: "AD_STARTED",
    interstitialShowFailed: "AD_ERROR",
    interstitialClosed: "AD_COMPLETED",
  },
  async start(plugin, network) {
    // Listening begins before init, so that an early availability event is not missed.
    // Availability is all that load has to go by for rewarded ads.
    window.addEventListener("rewardedVideoAvailabilityChanged", (event) => {
      if ((event as Event & { available?: boolean }).available) network.ready.rewarded = "yes";
    });
    // Turns the two callbacks into a promise: a failed init rejects, and start fails with it.
    await new Promise<void>((onSuccess, onFailure) =>
      plugin.init({ appKey: network.setting("appId"), onSuccess, onFailure }),
    );
    plugin.validateIntegration();
  },
  load(plugin, { rewarded }, network) {
    // A rewarded ad is not requested here, and no event in the table tells that one is loaded, so
    // the answer has to be given at once.
    if (rewarded) return network.ready.rewarded ? "AD_LOADED" : "NO_AD";
    plugin.loadInterstitial();
    return undefined;
  },
  show(plugin, { rewarded }, network) {
    const onFailure = () => network.hear("AD_ERROR");
    // The plug-in is asked once more whether it has the ad. Its answer may come after the run has
    // been given up, hence the look at isAwaited just before showing; "no" and a failed question
    // both end as AD_ERROR.
    const answers = (show: () => void) => ({
      onSuccess(has: boolean) {
        if (!has) onFailure();
        else if (network.isAwaited) show();
      },
      onFailure,
    });
    if (rewarded) plugin.hasRewardedVideo(answers(() => plugin.showRewardedVideo()));
    else plugin.hasInterstitial(answers(() => plugin.showInterstitial()));
    return undefined;
  },
};

const adcolony: PluginRow<AdColony> = {
  plugin: "AdColony",
  eventTarget: document,
  params: {},
  events: {
    AdColonyRequestFilled: "AD_LOADED",
    AdColonyRequestNotFilled: "AD_ERROR",
    AdColonyRequestOpened: "AD_STARTED",
    AdColonyRequestClosed: "AD_COMPLETED",
  },
  async start(plugin, network) {
    // Zones are set once for all placements, so they are gathered from every channel, with doubles
    // removed: "a", "a", "b" become "a", "b".
    const zones = [...new Set(network.channels.map(({ params }) => param(params, "zoneId")))];
    if (zones.length === 0 || zones.includes("")) throw new Error("A placement has no zone");
    // The listener must stand before configureWithAppID is called, or a quick ConfigureSuccess
    // would be lost and start would wait on.
    const configured = new Promise((resolve) =>
      document.addEventListener("ConfigureSuccess", resolve, { once: true }),
    );
    const options = [{ confirmation_enabled: false, results_enabled: false }];
    const id = network.setting("appId");
    // One zone goes in as a plain string, several as an array.
    plugin.configureWithAppID(id, zones.length === 1 ? zones[0] : zones, options);
    await configured;
  },
  load(plugin, { params }) {
    const zone = param(params, "zoneId");
    if (zone) plugin.requestInterstitialInZone(zone);
    else plugin.requestInterstitial();
    return undefined;
  },
  show(plugin) {
    plugin.showWithPresentingViewController();
    return undefined;
  },
};

/** Names of what the plug-in may have ready; the last one that it names counts. */
const REWARDED = ["rewardedVideo", "rewardedVideoZone", "incentivizedZone"];
/**
 * Order matters here, since a later name wins over an earlier one.
 */
const INTERSTITIAL = ["video", "defaultZone", "defaultVideoAndPictureZone"];

const unityads: PluginRow<UnityAds> = {
  plugin: "unityads2",
  eventTarget: document,
  params: { appId: "TEST" },
  events: {},
  start(plugin, network) {
    // Start does not wait for this answer; until it comes, load says NO_AD.
    plugin.UnityAdsInit(network.setting("appId"), network.isTesting, false, (error, text = "") => {
      if (error) return;
      // For "rewardedVideoZone,defaultZone" the rewarded names found are "rewardedVideo" and
      // "rewardedVideoZone", and the last one is kept. "video" does not match there, as the search
      // minds capitals, so the interstitial is "defaultZone". A text with no known name keeps what
      // was ready before.
      const last = (names: string[]) => names.filter((name) => text.includes(name)).at(-1);
      network.ready.rewarded = last(REWARDED) ?? network.ready.rewarded;
      network.ready.interstitial = last(INTERSTITIAL) ?? network.ready.interstitial;
    });
  },
  load: (_, ad, { ready }) => (ready[kindOf(ad)] ? "AD_LOADED" : "NO_AD"),
  show(plugin, ad, network) {
    // The name must be there, which holds when load has answered AD_LOADED before. The plug-in
    // tells all steps of the show through this one callback, which is why the events table is
    // empty.
    plugin.ShowVideoAd(network.ready[kindOf(ad)]!, (error, text = "") => {
      if (error) network.hear("AD_ERROR");
      else if (text.includes("SHOWING")) network.hear("AD_STARTED");
      else if (text.includes("COMPLETED")) network.hear("AD_COMPLETED");
      else if (text.includes("NOT_READY")) network.hear("AD_ERROR");
      else if (text.includes("SKIPPED")) network.hear("AD_CLOSED");
    });
    return undefined;
  },
};

export const PLUGIN_ROWS: Readonly<Record<string, PluginRow>> = {
  admob,
  supersonic,
  adcolony,
  unityads,
};
