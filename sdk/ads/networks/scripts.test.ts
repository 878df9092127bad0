import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { bus } from "../../core/emitter";
import { SdkEvent } from "../../core/events";
import { rootLayer } from "../../core/screen/rootLayer";
import { settings } from "../../core/settings";
import { openAccounts } from "../../testing/openAccounts";
import { startAd } from "../../testing/runAd";
import { StandInPlayer } from "../../testing/standInPlayer";
import type { AdRun } from "../AdRun";
import { overlay } from "../overlay";
import { SCRIPT_ROWS } from "./scriptRows";

type Handler = (value?: unknown) => void;

/** Tells its handlers some events, once it is asked for an ad. */
function source(events: readonly (readonly [string, unknown?])[]) {
  // Holds one handler for each name: a second registration under the same name takes the place of
  // the first.
  const handlers = new Map<string, Handler>();
  const play = () => {
    // All events get the same 10 ms, and timers of equal delay fire in the order they were set, so
    // the list is heard in its own order. The handler is looked up only when its timer fires: it
    // may be registered after play, and an event without one passes unheard.
    for (const [name, value] of events) setTimeout(() => handlers.get(name)?.(value), 10);
  };
  const on = (name: string, handler: Handler) => handlers.set(name, handler);
  // Neither function uses `this`, so the factories can hand them on under other names, such as
  // requestAd and initAd.
  return { play, on, addEventListener: on, handlers };
}

const callbacks = (...events: [string, unknown?][]) => ({
  show(options: Record<string, Handler>) {
    // Unlike in source, an event whose callback is absent from the options throws inside its
    // timer, so a row may list only callbacks that the network code really passes.
    for (const [name, value] of events) setTimeout(() => options[name](value), 10);
  },
});

const mintegral = (...events: [string, unknown?][]) => ({
  Vijs: {
    // The events start with the setup of the ad and not with show, which does nothing here.
    setAD: (options: Record<string, Handler>) => {
      callbacks(...events).show(options);
      return { show() {} };
    },
  },
});

const crazygames = (...events: [string, unknown?][]) => {
  const { handlers, play, addEventListener } = source(events);
  // The handler for "initialized" is called before init returns, so it has to be registered before
  // init is called. The other events wait for requestAd.
  const sdk = { addEventListener, requestAd: play, init: () => handlers.get("initialized")?.() };
  return { CrazyGames: { CrazySDK: { getInstance: () => sdk } } };
};

const yandex = (...events: [string, unknown?][]) => ({
  YaGames: {
    init: async () => ({
      adv: {
        showFullscreenAdv: (options: { callbacks: Record<string, Handler> }) =>
          callbacks(...events).show(options.callbacks),
      },
    }),
  },
});

const facebook = (ends: "resolve" | "reject") => ({
  FBInstant: {
    getSupportedAPIs: () => ["getInterstitialAdAsync"],
    getInterstitialAdAsync: async () => ({
      loadAsync: async () => {},
      // Both endings get the same Error: for "reject" it is the reason, for "resolve" it is only a
      // value.
      showAsync: () => Promise[ends](new Error("closed")),
    }),
  },
});

const aniview = (...events: [string, unknown?][]) => ({
  avPlayer: class {
    /**
     * Fields are initialised in the order they stand, so source must come before on and play,
     * which read it.
     */
    private readonly source = source(events);
    on = this.source.on;
    play = this.source.play;
    setAdVolume() {}
    resize() {}
    close() {}
  },
});

const arkadium = (render: (options: { element: string; finalCallback: Handler }) => void) => ({
  __ark_ads__: {
    AdVideo: class {
      /**
       * The initialiser reads the parameter of the outer function, so each row brings its own way
       * to draw, finish or fail.
       */
      render = render;
    },
  },
});

const applixir = (status: string) => ({
  invokeApplixirVideoUnit: (options: { adStatusCb: Handler }) =>
    setTimeout(() => options.adStatusCb(status), 10),
});

const lifestreet = (...events: string[]) => ({
  LSM_Slot: (options: Record<string, Handler>) => {
    const slot = { state: () => "ready", show() {}, destroy() {} };
    // Every event carries the slot itself as its value. The timers fire after LSM_Slot has
    // returned, so the caller already holds the slot when the first event comes.
    callbacks(...events.map((name): [string, unknown] => [name, slot])).show(options);
    return slot;
  },
});

const cpmstar = (...events: [string, unknown?][]) => {
  const { play, addEventListener } = source(events);
  return { cpmstar_instreamAd: { initAd: play, addEventListener } };
};

const streamrail = (hasAds: boolean, ...events: [string, unknown?][]) => ({
  // This is no global of the page: the table test takes it out and calls it with the address of
  // the script being added.
  onScript: (address: string) => {
    const name = new URL(address).searchParams.get("callback")!;
    const { on, play } = source(events);
    const player = { hasAds, on, play, pause() {}, resize() {} };
    (window as unknown as Record<string, (error: unknown, player: object) => void>)[name](
      null,
      player,
    );
  },
});

/** Their ads are no business of the statistics. */
const QUIET = ["fbinstant", "iwin", "applixir"];

/**
 * Taken before a test changes the query, so that afterEach can go back to it.
 */
const address = location.href;

const shown = "complete_ad: ad shown succesfully";

beforeAll(() => {
  new StandInPlayer().install();
  openAccounts();
  rootLayer.ensureHost();
  bus.emit(SdkEvent.SDK_GAME_STARTED);
  const names = Object.keys(SCRIPT_ROWS).map((name) => [name, `https://${name}.test`]);
  settings.ads.networks = Object.fromEntries(names);
});

afterEach(() => {
  // This undoes the spies only. What the tests assign to window stays there until a later test
  // assigns the same name.
  vi.restoreAllMocks();
  history.replaceState(null, "", address);
});

test("no network hears of a player who has refused", async () => {
  const { FBInstant } = Object.assign(window, facebook("resolve"));
  const search = vi.spyOn(FBInstant, "getInterstitialAdAsync");
  const scripts = vi.spyOn(document.head, "append").mockImplementation(() => {});
  history.replaceState(null, "", "?gdpr=1");
  for (const name of Object.keys(SCRIPT_ROWS)) {
    // `told` is read as soon as startAd returns, so with gdpr=1 and no consent string the refusal
    // has to come synchronously, and as the only thing told.
    expect(startAd({ name, settings: { placementId: "id" } }).told).toEqual(["NO_AD"]);
  }
  // Work put off to a microtask gets its turn before the spies are read. The start of the game is
  // then announced again, because fbinstant looks for its first ad on that event.
  await Promise.resolve();
  bus.emit(SdkEvent.SDK_GAME_STARTED);
  expect(search).not.toHaveBeenCalled();
  expect(scripts).not.toHaveBeenCalled();
});

test("a network's player has its place in the page at once, and is silent after its ad", async () => {
  const found: unknown[] = [];
  vi.spyOn(document.head, "append").mockImplementation((script) => {
    // Looked up while the script is being added, which proves that the place exists before the
    // network's own code could run.
    found.push(document.getElementById("cpmstarDiv"));
    Object.assign(window, cpmstar(["ready", { showAd() {} }]));
    // The element never enters the page, so no browser event would come; without this call the run
    // would wait for its script.
    (script as HTMLScriptElement).onload?.call(window as never, new Event("load"));
  });
  const ad = startAd({ name: "cpmstar" });
  await vi.waitUntil(() => ad.told.includes("AD_VISIBLE"));
  expect(found).toEqual([expect.any(HTMLElement)]);
  const film = document.createElement("video");
  // The film plays the part of what a network leaves in its place: ending the run has to pause it,
  // wherever the script itself has got to.
  document.getElementById("cpmstarDiv")!.append(film);
  const pause = vi.spyOn(film, "pause");
  ad.run.end("AD_CLOSED");
  expect(pause).toHaveBeenCalled();
  // The table test counts everything in the overlay except #cpmstarDiv itself, so a film left
  // inside that element could be counted there.
  film.remove();
});

// A row holds the network, its globals, what is told after AD_LOADED, and the records after
// request_ad. For mintegral with "ready" and "complete" the run must tell "AD_LOADED AD_VISIBLE
// AD_COMPLETED" and record request_ad, then "complete_ad: ad shown succesfully".
test.each<[string, object, string, string[]]>([
  ["mintegral", mintegral(["ready"], ["complete"]), "AD_VISIBLE AD_COMPLETED", [shown]],
  ["mintegral", mintegral(["error", { msg: "no bid" }]), "AD_ERROR", ["complete_ad: no bid"]],
  [
    "streamrail",
    streamrail(true, ["AdImpression"], ["AdSkipped"]),
    "AD_VISIBLE AD_COMPLETED",
    ["complete_ad: User closed ad"],
  ],
  ["streamrail", streamrail(false), "NO_AD", ["complete_ad: ad isn't available"]],
  [
    "crazygames",
    crazygames(["adStarted"], ["adFinished"]),
    "AD_VISIBLE AD_STARTED AD_COMPLETED",
    [shown],
  ],
  [
    "crazygames",
    crazygames(["adError", { error: "unfilled" }]),
    "AD_ERROR",
    ["complete_ad: unfilled"],
  ],
  [
    "yandexgames",
    yandex(["onOpen"], ["onClose", true]),
    "AD_STARTED AD_VISIBLE AD_COMPLETED",
    [shown],
  ],
  ["yandexgames", yandex(["onOffline"]), "NO_AD", ["complete_ad: ad isn't available"]],
  ["fbinstant", facebook("resolve"), "AD_STARTED AD_COMPLETED", []],
  ["fbinstant", facebook("reject"), "AD_STARTED AD_ERROR", []],
  ["iwin", { iConsole: { ads: { show() {} } } }, "AD_STARTED AD_COMPLETED", []],
  ["ok", { FAPI: { initialized: true, invokeUIMethod() {} } }, "AD_STARTED AD_COMPLETED", []],
  ["ok", { FAPI: {} }, "AD_ERROR", ["complete_ad: Game is not started! Wait..."]],
  [
    "aniview",
    aniview(["AdImpression"], ["AdVideoComplete"]),
    "AD_VISIBLE AD_STARTED AD_COMPLETED",
    [shown],
  ],
  ["aniview", aniview(["AdError"]), "AD_ERROR", ["complete_ad: unknown"]],
  [
    "arkadium",
    arkadium(({ element, finalCallback }) => {
      // This needs the element to be in the page already, and leaves a canvas that must be gone
      // when the overlay is counted at the end.
      document.getElementById(element)!.append(document.createElement("canvas"));
      setTimeout(finalCallback, 1000);
    }),
    "AD_VISIBLE AD_COMPLETED",
    ["complete_ad: Unknown(arkadium doesn't return error or success)"],
  ],
  [
    "arkadium",
    arkadium(() => {
      throw new Error("no place");
    }),
    "AD_ERROR",
    ["complete_ad: no place"],
  ],
  ["applixir", applixir("ad-watched"), "AD_COMPLETED", []],
  ["applixir", applixir("ads-unavailable"), "NO_AD", []],
  ["lifestreet_html5", lifestreet("_onload", "_onhide"), "AD_VISIBLE AD_COMPLETED", [shown]],
  ["lifestreet_html5", lifestreet("_onnobid"), "NO_AD", ["complete_ad: ad isn't available"]],
  [
    "cpmstar",
    cpmstar(["ready", { showAd() {} }], ["complete"], ["closed"]),
    "AD_VISIBLE AD_STARTED AD_COMPLETED",
    [shown],
  ],
  ["cpmstar", cpmstar(["ready"]), "AD_ERROR", ["complete_ad: Unknown"]],
])("%s: %o", async (name, page, told, records) => {
  // Only the real globals go to window; onScript is kept back for the moment the script is added.
  const { onScript, ...globals } = page as { onScript?: (address: string) => void };
  Object.assign(window, globals);
  vi.spyOn(document.head, "append").mockImplementation((script) => {
    const { src, onload } = script as HTMLScriptElement;
    // The order is that of a real script, whose code runs before its load event: streamrail's
    // player is handed over first, then onload is called.
    onScript?.(src);
    onload?.call(window as never, new Event("load"));
  });
  // The fake clock must be in place before startAd, or the timers of the run would be real ones
  // that the test can neither advance nor count.
  vi.useFakeTimers();
  overlay.show();
  const ad = startAd({ name, settings: { placementId: "id" } });
  await vi.advanceTimersByTimeAsync(15_100);
  expect(ad.told.join(" ")).toBe(`AD_LOADED ${told}`);
  expect(ad.records).toEqual(QUIET.includes(name) ? [] : ["request_ad", ...records]);
  // A run that is over may leave no timer behind, whether it ended well or in an error.
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
  overlay.hide();
  expect(overlay.layer.querySelectorAll(":not(#cpmstarDiv)").length).toBe(0);
});

test("an ad that the player closes is skipped, and then silent", async () => {
  const done: string[] = [];
  const player = { hasAds: true, on() {}, play() {}, resize() {} };
  const more = { skipAd: () => done.push("skipped"), pause: () => done.push("silent") };
  // The script never loads here, so the test decides when the player arrives by calling the page
  // function itself.
  vi.spyOn(document.head, "append").mockImplementation(() => {});
  const ad = startAd({ name: "streamrail" });
  await vi.waitUntil(() => ad.told.includes("AD_LOADED"));
  const found = window as unknown as { streamPrerollCallback(error: null, ad: object): void };
  found.streamPrerollCallback(null, { ...player, ...more });
  ad.run.end("AD_CLOSED");
  // The order counts: the ad is skipped first, and its player paused after that.
  expect(done).toEqual(["skipped", "silent"]);
});

test.each<
  [string, boolean, (film: Element, callbacks: Record<string, Handler>, run: AdRun) => void]
>([
  [
    "that the portal has taken away does not come back",
    false,
    (film, { onOpen, onClose }) => {
      // The portal, not the SDK, puts its film into the body, so the cases do the same by hand
      // before they call onOpen.
      document.body.append(film);
      onOpen();
      film.remove();
      onClose(true);
    },
  ],
  [
    "that never ends is gone when the player closes it",
    false,
    (film, { onOpen }, run) => {
      document.body.append(film);
      onOpen();
      run.end("AD_CLOSED");
    },
  ],
  [
    "that comes after its time does not cover the game",
    false,
    (film, { onOpen }, run) => {
      // The run is over before the film appears, so the late onOpen is the only moment at which it
      // can still be taken away.
      run.end("NO_AD");
      document.body.append(film);
      onOpen();
    },
  ],
  [
    "leaves to the portal what it keeps for the next one",
    true,
    (film, { onOpen, onClose }) => {
      document.body.append(film);
      onOpen();
      onClose(true);
    },
  ],
])("an ad %s", async (_, isKept, play) => {
  // This show only keeps its options. Each case then calls the callbacks itself, in the order it
  // wants to try.
  const show = vi.fn<(options: { callbacks: Record<string, Handler> }) => void>();
  Object.assign(window, { YaGames: { init: async () => ({ adv: { showFullscreenAdv: show } }) } });
  const { run } = startAd({ name: "yandexgames" });
  // YaGames.init is async, so the callbacks do not exist yet when startAd returns.
  await vi.waitUntil(() => show.mock.calls.length > 0);
  const film = document.createElement("div");
  play(film, show.mock.calls[0][0].callbacks, run);
  // Both checks are needed: a film that is kept must still stand directly in the body, and one
  // that is not kept may not be elsewhere in the page either.
  expect(film.parentElement === document.body).toBe(isKept);
  expect(film.isConnected).toBe(isKept);
  film.remove();
});

test("a portal looks for its first ad when the game starts", async () => {
  const { FBInstant } = Object.assign(window, facebook("resolve"));
  const ad = startAd({ name: "fbinstant", settings: { placementId: "id" } });
  await vi.waitUntil(() => ad.run.over);
  // The spy comes after the first run is over, so the searches of that run are not counted.
  const search = vi.spyOn(FBInstant, "getInterstitialAdAsync");
  bus.emit(SdkEvent.SDK_GAME_STARTED);
  expect(search).toHaveBeenCalled();
  // Forgets the search made at the start of the game but goes on counting. The next run must
  // complete with the ad already found and make no search of its own.
  search.mockClear();
  const next = ad.showAgain();
  await vi.waitUntil(() => next.over);
  expect(next.outcome).toBe("AD_COMPLETED");
  expect(search).not.toHaveBeenCalled();
});

test("a video in a frame is over when the frame says so, and nobody else", async () => {
  let available = "videosAvailable(1);";
  vi.spyOn(XMLHttpRequest.prototype, "send").mockImplementation(function (this: XMLHttpRequest) {
    // `available` is read at each send, so changing it later in the test changes the answer to the
    // next request.
    const response = new TextEncoder().encode(available).buffer;
    for (const [name, value] of Object.entries({ status: 200, response })) {
      // status and response have only getters on the prototype, so plain assignment would not set
      // them; own properties hide them for this one request.
      Object.defineProperty(this, name, { value });
    }
    this.dispatchEvent(new ProgressEvent("load"));
  });
  overlay.show();
  settings.consentGiven = true;
  for (const query of ["", "?npa=1"]) {
    history.replaceState(null, "", location.pathname + query);
    const { run, services } = startAd({ name: "hyprmx" });
    const { src } = await vi.waitUntil(() => overlay.layer.querySelector("iframe")!);
    // Without a query the frame's address carries the player's uid; with npa=1 it may not, even
    // though consentGiven is true. The second pass also relies on the first frame being gone,
    // since querySelector takes the first one it finds.
    expect(src.includes(services.storage.getUid())).toBe(query === "");
    run.end("AD_CLOSED");
  }
  const ad = startAd({ name: "hyprmx" });
  const frame = await vi.waitUntil(() => overlay.layer.querySelector("iframe"));
  const { origin } = location;
  // Both messages have the same origin and differ only in their source, so the origin alone must
  // not end the ad.
  window.dispatchEvent(new MessageEvent("message", { source: window, origin }));
  expect(ad.told).not.toContain("AD_COMPLETED");
  window.dispatchEvent(new MessageEvent("message", { source: frame.contentWindow, origin }));
  expect(ad.told.at(-1)).toBe("AD_COMPLETED");
  available = "videosAvailable(0);";
  const none = startAd({ name: "hyprmx" });
  await vi.waitUntil(() => none.told.length > 0);
  expect(none.told).toEqual(["NO_AD"]);
  expect(none.records).toEqual(["request_ad", "complete_ad: ad is not available"]);
  overlay.hide();
});
