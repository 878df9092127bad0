/*
 * Starts, loads and shows ads of networks that live on the page as a script, a portal object or a
 * frame, one row for each. What start and load prepare reaches show through the module's variables
 * found and cpmstar, so show relies on their having run. During a show, callbacks, timers and
 * polling report to the run: tell passes on a step, end gives the outcome, and atEnd undoes what
 * the show has set up. Networks with one ad object for the whole page are listened to once, in
 * start, through network.hear.
 */
import { bus } from "../../core/emitter";
import { SdkEvent } from "../../core/events";
import { domainOf, hostOf, pageHost } from "../../core/page";
import { hasConsent } from "../../core/requests/consent";
import { requestBytes } from "../../core/requests/request";
import { uuid } from "../../core/saves/uuid";
import { limits } from "../../core/settings";
import { type AdRun, CLOSED, SHOWN } from "../AdRun";
import { currentConsent } from "../consent";
import { overlay } from "../overlay";
import { isMobile } from "../services";
import { hasPicture } from "./hasPicture";
import { kindOf, loadScript, type ScriptNetwork, type ScriptRow } from "./ScriptNetwork";
import {
  type FacebookAd,
  type LifestreetSlot,
  type Page,
  page,
  type StreamPlayer,
  type Yandex,
} from "./scriptPage";

const NOT_AVAILABLE = "ad isn't available";
/** Some portals do not tell when their ad is over. */
const PORTAL_AD_TIME = 15_000;
/**
 * In milliseconds, used twice for cpmstar: for its script to come up in start, and for its ad to
 * be ready in show.
 */
const READY_TIME = 10_000;

/** What `start` and `load` find for the show that follows; a page has each network once. */
const found: {
  crazy?: ReturnType<NonNullable<Page["CrazyGames"]>["CrazySDK"]["getInstance"]>;
  yandex?: Yandex;
  facebook?: FacebookAd;
  firstOfFacebook?: Promise<FacebookAd | undefined>;
} = {};

/** A player who has not agreed to be told apart, here and for ads, has another id on each page. */
const stranger = uuid();
/**
 * Both consents must be there; a missing npa gives the stranger's id too. That id is made once per
 * page, so the load and the show of one ad name the same player.
 */
const playerOf = ({ services }: ScriptNetwork) =>
  hasConsent() && currentConsent().npa === "0" ? services.storage.getUid() : stranger;

const onResize = (run: AdRun, action: () => void) => {
  // The wrapped function is kept, because removeEventListener needs the very one that was added.
  const resize = run.heard(action);
  window.addEventListener("resize", resize);
  run.atEnd(() => window.removeEventListener("resize", resize));
};

export const SCRIPT_ROWS: Readonly<Record<string, ScriptRow>> = {
  mintegral: {
    script: () => "",
    attributes: ["sign", "appid"],
    // The script has run once its global is there.
    isReady: () => typeof page.Vijs === "object",
    start: (_, script) => script && page.Vijs?.init(script),
    show(run, network) {
      network.addPlace(run);
      // The names of these options are assumed: the network tells them only to its customers.
      const ad = page.Vijs?.setAD({
        unitid: network.setting("unitid", run.channel.placement),
        // The library may be ready before it has returned the ad.
        ready: () =>
          queueMicrotask(
            run.heard(() => {
              if (!ad) return run.end("NO_AD", NOT_AVAILABLE);
              ad.show();
              run.tell("AD_VISIBLE");
            }),
          ),
        click: () => {},
        close: () => {},
        error: (reason: unknown) => run.end("AD_ERROR", reason),
        complete: () => run.end("AD_COMPLETED", SHOWN),
      });
    },
  },

  streamrail: {
    // The name of the file is assumed: the network tells it only to its customers.
    params: { playerFile: "player.js" },
    closes: "always",
    start: (network) => network.address,
    show(run, network) {
      const kind = kindOf(run);
      const place = network.addPlace(run, `player-${kind}`);
      // A kind "rewarded" would give the callback "streamRewardedCallback" and the place
      // "player-rewarded". The address of the script below carries both names, so they must agree.
      const callback = `stream${kind[0].toUpperCase()}${kind.slice(1)}Callback`;
      // Set before the script is loaded, since the script looks for it on window. The next show of
      // the same kind replaces it.
      page[callback] = run.heard((error: unknown, player: StreamPlayer) => {
        if (error || !player.hasAds) return run.end("NO_AD", error ?? NOT_AVAILABLE);
        run.atEnd(() => player.pause());
        run.atEnd(() => {
          // By the overlay's button; the network's own ones tell it themselves.
          if (run.outcome === "AD_CLOSED") player.skipAd();
        });
        player.on("AdImpression", () => run.tell("AD_VISIBLE"));
        player.on("AdVideoComplete", () => run.end("AD_COMPLETED", SHOWN));
        for (const name of ["AdUserClose", "AdSkipped", "skipButtonClicked"]) {
          // These end as AD_COMPLETED, not AD_CLOSED, so the step above does not skip an ad that
          // the network has already closed.
          player.on(name, () => run.end("AD_COMPLETED", CLOSED));
        }
        player.on("AdError", () => run.end("NO_AD", "Unknown error"));
        player.muted = false;
        player.play();
        // The player does not follow its place by itself: it is sized once now and again whenever
        // the window changes.
        const fillPlace = () => player.resize(place.clientWidth, place.clientHeight);
        fillPlace();
        onResize(run, fillPlace);
      });
      const player = [network.setting("playerId", kind), network.setting("playerFile")].join("/");
      const path = `/js/${network.setting("apiKey")}/${player}`;
      const query = `t=bladex&callback=${callback}&c=player-${kind}`;
      // Covers a script that cannot be loaded, in which case the callback is never called.
      loadScript(`${network.address}${path}?${query}`).catch(() =>
        run.end("NO_AD", "Unknown error"),
      );
    },
  },

  hyprmx: {
    closes: "shown",
    earliestClose: 5500,
    start: (network) => network.address,
    async load(_, network) {
      const query = `uid=${playerOf(network)}&distributorid=${network.setting("distributorid")}`;
      const path = "/embedded_offers/videos_available_jsonp?callback=videosAvailable";
      const answer = await requestBytes({ url: `${network.address}${path}&${query}` });
      // The answer is compared as text and not run as a script. Anything but this exact line,
      // "videosAvailable(0);" for example, counts as no ad.
      if (new TextDecoder().decode(answer) !== "videosAvailable(1);") {
        throw new Error("ad is not available");
      }
    },
    show(run, network) {
      const frame = document.createElement("iframe");
      const site = `site=${network.setting("site")}&distributorid=${network.setting("distributorid")}`;
      frame.src = `${network.address}/embedded_videos/player?uid=${playerOf(network)}&${site}`;
      frame.onload = () => run.tell("AD_VISIBLE", "AD_STARTED");
      const end = ({ source, origin }: MessageEvent) => {
        // Other frames and windows post messages too. Only one from this frame, with an origin
        // under the page's own domain, ends the ad; what the message says is not looked at.
        const own = domainOf(hostOf(origin) ?? "") === domainOf(pageHost());
        if (own && source === frame.contentWindow) run.end("AD_COMPLETED", SHOWN);
      };
      window.addEventListener("message", end);
      // The listener sits on window and would outlive the ad, so it goes together with the frame.
      run.atEnd(() => {
        window.removeEventListener("message", end);
        frame.remove();
      });
      overlay.addPlace(frame);
    },
  },

  ok: {
    isReady: () => typeof page.FAPI === "object",
    show(run) {
      // The portal's object can be there before its own start is finished, so being ready to load
      // is not enough to show.
      if (!page.FAPI?.initialized) return run.end("AD_ERROR", "Game is not started! Wait...");
      run.tell("AD_STARTED");
      page.FAPI.invokeUIMethod("showAd");
      // No callback is given to the portal, so the time alone ends the run, and it counts as
      // completed.
      run.after(PORTAL_AD_TIME, () => run.end("AD_COMPLETED"));
    },
  },

  crazygames: {
    script: () => "",
    isReady: () => typeof page.CrazyGames === "object",
    start: (network) =>
      new Promise<void>((ready) => {
        const sdk = page.CrazyGames!.CrazySDK.getInstance();
        found.crazy = sdk;
        // Start is done only when this event comes. All listeners are set before init, so that
        // none of its events is missed.
        sdk.addEventListener("initialized", () => ready());
        sdk.addEventListener(
          "adStarted",
          network.hear((run) => run.tell("AD_VISIBLE", "AD_STARTED")),
        );
        sdk.addEventListener(
          "adError",
          network.hear((run, event?: { error: unknown }) => run.end("AD_ERROR", event?.error)),
        );
        sdk.addEventListener(
          "adFinished",
          network.hear((run) => run.end("AD_COMPLETED", SHOWN)),
        );
        sdk.init();
      }),
    // Only asks for the ad; what becomes of it arrives at the listeners set in start.
    show: () => found.crazy?.requestAd(),
  },

  yandexgames: {
    script: () => "/games/sdk/v2",
    // The global may be a function or a plain object; either will do.
    isReady: () => typeof page.YaGames === "function" || typeof page.YaGames === "object",
    start: async () => {
      found.yandex = await page.YaGames?.init();
    },
    show(run, network) {
      // The portal puts its ad straight into the body without saying where. The children noted
      // before the call make it possible to tell the new ones apart afterwards.
      const before = new Set(document.body.children);
      // A div that holds the overlay is left out, or the overlay would be moved along with the ad.
      const isAd = (element: Element) =>
        element.localName === "div" && !before.has(element) && !element.contains(overlay.layer);
      const moveAd = (place: ParentNode) =>
        place.append(...[...document.body.children].filter(isAd));
      found.yandex?.adv.showFullscreenAdv({
        callbacks: {
          onOpen: () => {
            // The game has gone on without it.
            if (run.over) return moveAd(document.createDocumentFragment());
            run.tell("AD_STARTED", "AD_VISIBLE");
            // The button that closes an ad must lie above it.
            const takeIn = () => {
              const place = network.addPlace(run);
              moveAd(place);
              run.atEnd(() => {
                // What the portal has left there is for its next ad, unless the ad never ended.
                if (run.outcome !== "AD_CLOSED") document.body.append(...place.children);
              });
            };
            // On a mobile device the ad stays where the portal put it until this time has passed.
            if (isMobile()) run.after(limits.adCloseButton, takeIn);
            else takeIn();
          },
          // A close without a shown ad is an error, not a completed one.
          onClose: (shown: boolean) =>
            shown ? run.end("AD_COMPLETED", SHOWN) : run.end("AD_ERROR", "Unknown error"),
          onError: (reason: unknown) => run.end("AD_ERROR", reason),
          onOffline: () => run.end("NO_AD", NOT_AVAILABLE),
        },
      });
    },
  },

  fbinstant: {
    isReady: () => typeof page.FBInstant === "object",
    hasNoRecords: true,
    start(network) {
      // The first ad is there when a round ends; the player does not wait for it.
      bus.on(SdkEvent.SDK_GAME_STARTED, () => {
        // A failure becomes undefined, which makes load look for an ad of its own and leaves no
        // rejected promise unhandled. A new round replaces an ad that was not used.
        found.firstOfFacebook = findFacebookAd(network, false).catch(() => undefined);
      });
    },
    async load({ channel }, network) {
      if (!overlay.gameStarted) throw new Error(NOT_AVAILABLE);
      const rewarded = channel.type === "rewarded";
      const first = rewarded ? undefined : found.firstOfFacebook;
      // Taken out before the wait, so that a second load cannot get the same ad.
      if (first) found.firstOfFacebook = undefined;
      // Rewarded ads, and interstitials after the first of a round, are fetched here while the run
      // waits.
      found.facebook = (await first) ?? (await findFacebookAd(network, rewarded));
    },
    show(run) {
      run.tell("AD_STARTED");
      found.facebook?.showAsync().then(
        () => run.end("AD_COMPLETED"),
        () => run.end("AD_ERROR"),
      );
    },
  },

  iwin: {
    isReady: () => typeof page.iConsole === "object",
    hasNoRecords: true,
    show(run) {
      page.iConsole?.ads.show({ type: "interstitial" });
      run.tell("AD_STARTED");
      run.after(PORTAL_AD_TIME, () => run.end("AD_COMPLETED"));
    },
  },

  aniview: {
    script: (network) => `?v=1&type=s&pid=${network.setting("publisherid")}`,
    isReady: () => typeof page.avPlayer === "function",
    closes: "always",
    show(run, network) {
      // The place must be on the page first: its size and its id go into the options.
      const place = network.addPlace(run);
      place.style.background = "black";
      const options = {
        publisherId: network.setting("publisherid"),
        channelId: network.setting("channelid", run.channel.placement),
        ref1: "",
        width: place.clientWidth,
        height: place.clientHeight,
        autoPlay: true,
        loop: false,
        vastRetry: 3,
        errorLimit: 5,
        soundButton: true,
        pauseButton: true,
        preloader: { type: "", link: "", clickthrough: "" },
        midRollTime: 2,
        position: place.id,
      };
      const player = new page.avPlayer!(options);
      // Registered before play, so the player is closed however the run ends.
      run.atEnd(() => player.close());
      player.on("AdImpression", () => run.tell("AD_VISIBLE", "AD_STARTED"));
      player.on("AdVideoComplete", () => run.end("AD_COMPLETED", SHOWN));
      player.on("AdError", () => run.end("AD_ERROR", "unknown"));
      // Volume is set before play, or an ad could start with sound where none is allowed.
      player.setAdVolume(overlay.maySound() ? 1 : 0);
      player.play(options);
      onResize(run, () => player.resize(place.clientWidth, place.clientHeight));
    },
  },

  arkadium: {
    script: () => "",
    isReady: () => typeof page.__ark_ads__ === "object",
    show(run, network) {
      const place = network.addPlace(run, "ark_pre-roll");
      Object.assign(place.style, {
        display: "flex",
        alignItems: "center",
        justifyContent: "center",
      });
      new page.__ark_ads__!.AdVideo().render({
        element: place.id,
        type: run.channel.placement === "midroll" ? "mid-roll" : "pre-roll",
        product: "adproduct",
        // The only callback there is; it comes for success and failure alike, so every end counts
        // as completed.
        finalCallback: () =>
          run.end("AD_COMPLETED", "Unknown(arkadium doesn't return error or success)"),
      });
      // The network does not tell when the ad appears, so the place is watched until something
      // visible is in it.
      run.when(
        () => hasPicture(place),
        () => run.tell("AD_VISIBLE"),
      );
    },
  },

  applixir: {
    script: () => "",
    needsVideoPlayer: true,
    isReady: () => typeof page.invokeApplixirVideoUnit === "function",
    params: { fallback: "1" },
    closes: "shown",
    hasNoRecords: true,
    show(run, network) {
      const place = network.addPlace(run, "applixir_vanishing_div");
      // The network's frame gets its id and is then moved from the overlay into the place, as an
      // element has only one parent.
      const frame = overlay.addPlace(document.createElement("iframe"));
      frame.id = "applixir_parent";
      place.append(frame);
      page.invokeApplixirVideoUnit?.({
        zoneId: Number(network.setting("zoneId")),
        fallback: Number(network.setting("fallback")),
        // Both patterns match whole words, so "ad-blocker" is a failed start and not a finished
        // ad. A status that is not listed changes nothing, and the run goes on.
        adStatusCb: (status: string) => {
          if (status === "ads-unavailable") run.end("NO_AD");
          else if (/^ad-(watched|interrupted|fallback)$/.test(status)) run.end("AD_COMPLETED");
          else if (/^(ad-blocker|network-error|cors-error|no-zoneId)$/.test(status)) {
            run.end("INIT_FAILED");
          }
        },
      });
      run.when(
        () => hasPicture(place),
        () => run.tell("AD_STARTED"),
      );
    },
  },

  lifestreet_html5: {
    script: (network) => `/getad?site=${network.setting("site_id")}`,
    isReady: () => typeof page.LSM_Slot === "function",
    show(run, network) {
      const place = network.addPlace(run);
      const setting = (name: string) => network.setting(name, run.channel.placement);
      const { gdpr, gdpr_consent } = currentConsent();
      // Both settings only switch the size on; the numbers sent are those of the place, for
      // example "360x640".
      const sized = setting("ad_size_width") && setting("ad_size_height");
      // Holds the newest slot. The callbacks and the clean-up at the end read it when they run, so
      // they see the slot of the last resize and not the first.
      let slot: LifestreetSlot | undefined;
      const open = () => {
        const type = setting("ad_type");
        const own = page.LSM_Slot!({
          adkey: setting("adkey"),
          slot: `slot${setting("slot_id")}`,
          _render_div_id: place.id,
          _preload: "wait",
          ...(type && { _ad_type: type }),
          ...(sized && { ad_size: `${place.clientWidth}x${place.clientHeight}` }),
          ...(gdpr !== undefined && { gdpr }),
          ...(gdpr_consent !== undefined && { consent: gdpr_consent }),
          _onload: run.heard((loaded: LifestreetSlot) => {
            // A slot that was replaced during a resize may still finish loading; it is not the
            // current one, so it is not shown.
            if (loaded !== slot || loaded.state() === "error") return;
            loaded.show();
            run.tell("AD_VISIBLE");
          }),
          _onnobid: () => run.end("NO_AD", NOT_AVAILABLE),
          _onhide: () => run.end("AD_COMPLETED", SHOWN),
          _onaction: () => {},
        });
        slot = own;
      };
      run.atEnd(() => slot?.destroy());
      open();
      let resizes = 0;
      // A slot keeps its size, so each turn of a phone needs another one.
      onResize(run, () => {
        // The first three resizes each get a new slot, the fourth ends the ad as closed.
        if (++resizes > 3) return run.end("AD_CLOSED", "resize ad is not available");
        run.record("complete_ad", "resize ad");
        slot?.destroy();
        open();
      });
    },
  },

  cpmstar: {
    closes: "shown",
    earliestClose: 5500,
    async start(network) {
      // The network's object is already on the page, so the script is not loaded a second time and
      // only the listeners are added.
      if (page.cpmstar_instreamAd) return listenToCpmstar(network);
      const poolid = network.setting("poolid");
      const address = network.address;
      page.cpmstarinstream ??= { instreamAds: [] };
      // Put into the list before the script is loaded, since the script takes its settings from
      // there. The select entry must match the id of the place made below.
      page.cpmstarinstream.instreamAds.push({
        params: { poolid },
        config: { type: "game" },
        events: {},
        overlay: { select: "#cpmstarDiv" },
        placeholder: [...document.scripts].at(-1),
        scriptid: `cpmstarfr${Math.round(Math.random() * 999_999)}`,
      });
      // The script looks for this element as soon as it starts.
      const place = overlay.addPlace();
      place.id = "cpmstarDiv";
      place.style.display = "none";
      await loadScript(`${address}?poolid=${poolid}`);
      // The loaded script may set its object later, so it is looked for every 100 ms: 100 waits at
      // most, then start fails.
      for (let time = 0; !page.cpmstar_instreamAd; time += 100) {
        if (time >= READY_TIME) throw new Error("The network does not start");
        await new Promise((resolve) => setTimeout(resolve, 100));
      }
      listenToCpmstar(network);
    },
    show(run) {
      // Ends the run if no ready event comes. The function that stops this timer goes to
      // cpmstar.ready, where the listener set in start can call it.
      const stopWaiting = run.after(READY_TIME, () =>
        run.end("AD_ERROR", `timeout for loading ad(our) ${READY_TIME}`),
      );
      cpmstar.ready = stopWaiting;
      // Left over from the ad before; without the reset a close before the ad is shown would count
      // as completed.
      cpmstar.shown = false;
      const place = document.getElementById("cpmstarDiv");
      // The place is kept for the whole page and only hidden between ads, because start makes it
      // just once.
      if (place) place.style.display = "block";
      run.atEnd(() => {
        if (place) place.style.display = "none";
        document.getElementById("cpmstart_closeLink_")?.click();
        // The network keeps its player, and a film that nobody sees plays on.
        const films = "#cpmstarDiv video, video#__cpmstar_ad_0_html5_api";
        for (const film of document.querySelectorAll<HTMLVideoElement>(films)) film.pause();
      });
      page.cpmstar_instreamAd?.initAd();
    },
  },
};

/**
 * Gets an ad and waits until it is loaded, so the result can be shown at once. It throws when the
 * placement has no id or the app does not support that kind of ad, and a refusal by the platform
 * rejects likewise. FBInstant must already be on the page.
 */
async function findFacebookAd(network: ScriptNetwork, rewarded: boolean): Promise<FacebookAd> {
  const games = page.FBInstant!;
  const id = network.setting(rewarded ? "placementIdRewarded" : "placementId");
  const method = rewarded ? "getRewardedVideoAsync" : "getInterstitialAdAsync";
  if (!id || !games.getSupportedAPIs().includes(method)) throw new Error(NOT_AVAILABLE);
  const ad = await games[method](id);
  await ad.loadAsync();
  return ad;
}

/** The one ad object of that network tells of all its ads. */
const cpmstar = { ready: () => {}, shown: false };

/**
 * To be called once for each page load, after the network's object exists, since the listeners are
 * never removed. They outlive single runs, so network.hear supplies the run for each event.
 */
function listenToCpmstar(network: ScriptNetwork): void {
  const source = page.cpmstar_instreamAd!;
  source.addEventListener(
    "ready",
    network.hear((run, ad?: { showAd(): void }) => {
      // Stops the timer first, since even a ready event without an ad is an answer.
      cpmstar.ready();
      if (!ad) return run.end("AD_ERROR", "Unknown");
      cpmstar.shown = true;
      ad.showAd();
      run.tell("AD_VISIBLE");
      // Its player has a close button of its own.
      run.when(
        () => document.getElementById("__cpmstar_ad_0_html5_api") !== null,
        () => overlay.removeCloseButton(),
      );
    }),
  );
  source.addEventListener(
    "closed",
    network.hear((run) =>
      cpmstar.shown ? run.end("AD_COMPLETED", SHOWN) : run.end("AD_ERROR", "Unknown"),
    ),
  );
  source.addEventListener(
    "error",
    network.hear((run) => run.end("AD_ERROR", "Unknown error")),
  );
  source.addEventListener(
    "complete",
    network.hear((run) => run.tell("AD_STARTED")),
  );
}
