/*
 * Plays video ads through the shared player, with the address built from a row's template, the
 * provider's settings and the player's consent. Rows that ask early send the request in load and
 * play in show; the others report loaded at once and send it in show. Either way the request leads
 * to a manager, whose events move the run on or end it. What a request adds to the page is undone
 * when its run ends. start must have finished before load or show, for they use the player it
 * loads.
 */
import { pageHost, referrerHost, topHost } from "../../core/page";
import type { Services } from "../../core/Services";
import type { Members } from "../../core/saves/storedDocument";
import { settings } from "../../core/settings";
import { type AdRun, CLOSED, type EndStatus, SHOWN } from "../AdRun";
import { param } from "../configuration";
import { currentConsent } from "../consent";
import type { Network } from "../NetworkAdapter";
import { overlay } from "../overlay";
import { isMobile } from "../services";
import type { VastRow } from "./vastRows";
import {
  type AdEventName,
  type AdsManager,
  type LoaderEvent,
  loadVideoPlayer,
  type PlayerEvent,
  videoPlayer,
} from "./videoPlayer";

const LOAD_TIME = 10_000;
const KINDS = ["preroll", "midroll", "rewarded", "interstitial"];

/** Sizes and times that the player hands to the network as they are. */
const REQUEST_FIELDS = {
  linearAdSlotWidth: 640,
  linearAdSlotHeight: 400,
  nonLinearAdSlotWidth: 640,
  nonLinearAdSlotHeight: 150,
  vastLoadTimeout: 5000,
};

/** A video ad whose address the network's row describes. */
export class VastNetwork implements Network {
  readonly hasRecords = true;
  readonly carriesRefusal: boolean;
  private readonly row: VastRow;
  private readonly closeTime: number;
  /**
   * Set at the first request and never reset, so "first" in closesLate holds back the button only
   * until then.
   */
  private hasAsked = false;
  private manager: AdsManager | undefined;

  constructor(
    private readonly name: string,
    row: VastRow,
    private readonly provider: Members,
    private readonly services: Services,
  ) {
    const { variant } = row;
    const isVariant = variant && param(provider, variant.setting) === "1";
    // The variant's fields replace those of the row, and the lines below must read the merged row.
    this.row = isVariant ? { ...row, ...variant } : row;
    this.carriesRefusal = row.tag.includes("{?ltd}");
    // A missing entry or the number 0 gives -1, no configured time; the text "0" gives 0.
    this.closeTime = Number.parseInt(param(provider, "closeBtnTimeout", "-1"), 10);
  }

  get closeAfter(): Network["closeAfter"] {
    const { closesLate } = this.row;
    const isLate = closesLate === "always" || (closesLate === "first" && !this.hasAsked);
    return { loading: isLate ? -1 : this.closeTime, showing: this.closeTime };
  }

  async start(): Promise<void> {
    // Checked first, so that a network without an address does not load the player.
    if (!this.address("")) throw new Error(`${this.name} has no address`);
    await loadVideoPlayer();
  }

  load(run: AdRun, loaded: () => void): void {
    if (this.row.asks === "early") this.request(run, loaded);
    else loaded();
  }

  show(run: AdRun): void {
    if (this.row.asks === "early") this.play();
    else this.request(run, () => {});
  }

  private play(): void {
    // Rows that ask late stay silent on mobile devices, whatever the overlay allows.
    const sounds = overlay.maySound() && !(this.row.asks === "late" && isMobile());
    this.manager?.setVolume(sounds ? 1 : 0);
    this.manager?.start();
  }

  private request(run: AdRun, loaded: () => void): void {
    this.hasAsked = true;
    const player = videoPlayer()!;
    const { video } = overlay;
    const place = overlay.addPlace();
    place.id = `${this.name}Div`;
    if (this.row.black) place.style.background = "black";
    // Hidden this way the place keeps its size while the ad loads; STARTED makes it visible.
    place.style.visibility = "hidden";
    const container = new player.AdDisplayContainer(place, video);
    const loader = new player.AdsLoader(container);
    video.onended = () => loader.contentComplete();
    // The video element is shared with other ads, so it is only hidden and paused, while the place
    // is removed.
    run.atEnd(() => {
      place.remove();
      video.onended = null;
      video.style.display = "none";
      video.pause();
    });
    const fail = run.heard((event: { getError(): unknown }) =>
      run.end("AD_ERROR", event.getError()),
    );
    const take = run.heard((event: LoaderEvent) => {
      const manager = event.getAdsManager(video, new player.AdsRenderingSettings());
      if (!manager) {
        run.end("AD_ERROR", "AdError = NO ADS MANAGER");
        return;
      }
      // Listening comes before the manager is initialised, so no event of its start is missed.
      this.listen(run, manager, loaded, () => {
        place.style.visibility = "visible";
        video.style.display = "block";
      });
      manager.addEventListener(player.AdErrorEvent.Type.AD_ERROR, fail);
      video.load();
      container.initialize();
      this.initialize(run, manager);
    });
    loader.addEventListener(player.AdsManagerLoadedEvent.Type.ADS_MANAGER_LOADED, take);
    loader.addEventListener(player.AdErrorEvent.Type.AD_ERROR, fail);
    const request = new player.AdsRequest();
    // Built anew for each request, so consent and random values are current.
    request.adTagUrl = this.address(run.channel.placement);
    for (const [field, value] of Object.entries(REQUEST_FIELDS)) {
      // A missing, zero or non-numeric setting falls back to the usual value.
      request[field] = Number(param(this.provider, field)) || value;
    }
    loader.requestAds(request);
  }

  private initialize(run: AdRun, manager: AdsManager): void {
    try {
      manager.init(...sizeOfAd());
      // A row that asks late is already in show here, so the ad starts without waiting for LOADED.
      if (this.row.asks === "late") this.play();
    } catch (reason) {
      run.end(this.row.asks === "early" ? "NO_AD" : "AD_ERROR", reason);
    }
    const fit = run.heard(() => this.fit(manager));
    for (const name of this.row.nudged ? ["resize", "focus"] : ["resize"]) {
      window.addEventListener(name, fit);
      run.atEnd(() => window.removeEventListener(name, fit));
    }
  }

  private fit(manager: AdsManager): void {
    const [width, height, mode] = sizeOfAd();
    manager.resize(width, height, mode);
    // A second, different size makes the manager lay out the ad again: 800 wide, then 799.
    if (this.row.nudged) manager.resize(width - 1, height, mode);
  }

  private listen(run: AdRun, manager: AdsManager, loaded: () => void, appear: () => void): void {
    const { row } = this;
    this.manager = manager;
    // Runs however the ad ends. With the field cleared, a later play finds no manager to start.
    run.atEnd(() => {
      this.manager = undefined;
      manager.destroy();
    });
    const failure: EndStatus = row.asks === "early" ? "NO_AD" : "AD_ERROR";
    // LOADED or STARTED, whichever comes first, stops this wait of ten seconds.
    const stopWaiting = run.after(LOAD_TIME, () =>
      run.end(failure, `timeout for loading ad(our) ${LOAD_TIME}`),
    );
    const on = (name: AdEventName, action: (event: PlayerEvent) => void) =>
      manager.addEventListener(videoPlayer()!.AdEvent.Type[name], run.heard(action));
    on("LOADED", (event) => {
      stopWaiting();
      // An ad that is not linear counts as no ad, unless the row plays overlays.
      if (event.getAd().isLinear() || row.playsOverlays) loaded();
      else run.end("NO_AD", "ad loaded but the loaded ad type is not linear");
    });
    on("STARTED", () => {
      stopWaiting();
      appear();
      run.tell("AD_VISIBLE", "AD_STARTED");
      if (row.nudged) this.fit(manager);
    });
    on("CLICK", () => {
      run.tell("AD_CLICKED");
      // Compared with undefined, so that a delay of 0 still resumes.
      if (row.resumeAfterClick !== undefined)
        run.after(row.resumeAfterClick, () => manager.resume());
    });
    on("COMPLETE", () => run.end("AD_COMPLETED", SHOWN));
    on("SKIPPED", () => run.end("AD_CLOSED", CLOSED));
    on("USER_CLOSE", () => run.end("AD_CLOSED", CLOSED));
    on("CONTENT_RESUME_REQUESTED", () => {
      // Without a text in resumed the event is ignored, and the run ends by another event.
      if (row.resumed) run.end("AD_CLOSED", row.resumed);
    });
  }

  /** Empty while the network is switched off, or has no account. */
  private address(placement: string): string {
    const { row, provider } = this;
    const kind = KINDS.includes(placement) ? placement : "";
    let isComplete = true;
    const host = row.host && settings.ads.networks[row.host];
    const usual = host ? host + (row.path ?? "") : "";
    // The provider's own base wins over the host from the settings, so it works even when that
    // host has no entry.
    const base = (row.baseParam && param(provider, row.baseParam)) || usual;
    // {name} becomes the bare value and {?key=name} a whole pair: with int at 42, {int} gives 42
    // and {?cb=int} gives &cb=42. Without a key the name serves as one.
    const whole = (row.host && !base ? "" : base + row.tag).replace(
      /\{(\?)?(?:(\w+)=)?(\w+)\}/g,
      (_, isPair, key, name) => {
        const value = this.value(name, kind);
        if (value === undefined) {
          // A missing pair is just left out, but a missing bare value makes the whole address
          // empty.
          isComplete &&= Boolean(isPair);
          return "";
        }
        return isPair ? `&${key ?? name}=${value}` : value;
      },
    );
    // Comes after the settings are filled in, so macros inside them are replaced too.
    const address = drawn(whole);
    return isComplete && address.startsWith("https://") ? address : "";
  }

  private value(name: string, kind: string): string | undefined {
    const { params = {} } = this.row;
    // Names among the row's params come before the built-in values below, and may be empty without
    // counting as missing.
    if (Object.hasOwn(params, name)) return this.setting(name, kind);
    const consent = currentConsent();
    const scheme = location.protocol === "http:" ? "http" : "https";
    // isRefused is blanked because it is not meant for an address. ltd is "1" when the page names
    // gdpr with any value but gives no consent text. An appId of "com.example.puzzle" gives the
    // game "puzzle".
    const values: Record<string, string | undefined> = {
      ...consent,
      isRefused: undefined,
      ltd: consent.gdpr !== undefined && !consent.gdpr_consent ? "1" : undefined,
      childDirected: settings.ads.childDirected || undefined,
      saleRefused: settings.ads.saleRefused || undefined,
      testPage: encodeURIComponent(settings.ads.testPage) || undefined,
      plainOrigin: `${scheme}://${topHost()}`,
      origin: encodeURIComponent(`${scheme}://${topHost()}`),
      host: referrerHost() || pageHost(),
      game: this.services.storage.appId.split(".").at(-1),
      int: String(Math.floor(Math.random() * 1000)),
      sizes: isMobile() ? "400x300%7C480x320%7C320x480" : "480x360%7C640x480%7C1024x768",
    };
    // A built-in value that is undefined stays missing; the settings are not asked instead.
    return Object.hasOwn(values, name) ? values[name] : this.setting(name, kind) || undefined;
  }

  private setting(name: string, kind: string): string {
    const { params = {} } = this.row;
    const { provider } = this;
    const account = settings.ads.accounts[this.name];
    const general = param(provider, name, params[name] || account?.[name]);
    const own = param(provider, `${kind}_${name}`, param(provider, `${name}_${kind}`));
    // For unitid in a midroll the order is the provider's midroll_unitid, its unitid_midroll, the
    // row's midroll_unitid, then the general value: the provider's unitid, the row's, the
    // account's.
    const value = own || params[`${kind}_${name}`] || general;
    if (this.row.host) return value;
    // Such a setting is a whole tag, in which the placement's own is the key.
    return general.replaceAll("[KEY]", own).replaceAll("[PAGE_URL]", referrerHost());
  }
}

/**
 * Each side is judged alone: a layer of 90 by 500 gives 640 by 500.
 */
function sizeOfAd(): [number, number, string] {
  const { clientWidth, clientHeight } = overlay.layer;
  const { NORMAL } = videoPlayer()!.ViewMode;
  return [atLeast100(clientWidth, 640), atLeast100(clientHeight, 360), NORMAL];
}

const atLeast100 = (value: number, otherwise: number) => (value >= 100 ? value : otherwise);

/** Fills in what networks want to be new in each request. */
function drawn(tag: string): string {
  const { clientWidth, clientHeight } = overlay.layer;
  // Functions, so that each macro in a tag draws its own number.
  const values: Record<string, () => number> = {
    WIDTH: () => clientWidth || 800,
    HEIGHT: () => clientHeight || 600,
    RANDOM: () => Math.random() * 1000,
    CACHE_BUSTERS: () => Math.random() * 1000,
    SECONDS: () => Math.floor(Date.now() / 1000),
  };
  // Macros without an entry here stay in the tag as they are.
  return tag.replace(/\[(\w+)\]/g, (macro, name) => String(values[name]?.() ?? macro));
}
