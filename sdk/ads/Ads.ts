/*
 * Decides whether an ad may come between two steps of the game, and gives the game back when it is
 * over. initializeAsync has to run first: it settles the configuration and builds the adapters,
 * and until then `show` answers NO_PLACEMENT. Every offer goes through `show`, which looks up the
 * placement, turns it down or hands its channels to a Waterfall, and passes on the result. A
 * placement that covers the game holds `current` from `cover` to `giveBack`, so there is one at a
 * time; others can run beside it.
 */
import type { AdManager } from "../core/ads";
import { bus } from "../core/emitter";
import { PublicEvent, SdkEvent } from "../core/events";
import { openPage } from "../core/page";
import { inPhoneShell, isOffline, shellParameters } from "../core/phoneShell";
import { ServiceProvider } from "../core/portal";
import { afterConsent } from "../core/requests/consent";
import { statistics } from "../core/requests/statistics";
import { setRest } from "../core/rest";
import type { Services } from "../core/Services";
import { limits, settings } from "../core/settings";
import { report } from "../core/trouble";
import { within } from "../core/within";
import { offlineWindow } from "../windows/offlineWindow";
import {
  type AdConfiguration,
  coversGame,
  type Placement,
  readConfiguration,
} from "./configuration";
import { setPersonalized } from "./consent";
import { createAdapters, PUBLISHER } from "./createAdapters";
import { overlay } from "./overlay";
import { countShow, drawOrder, isDue } from "./placementRules";
import { storePanel } from "./publisher/StorePanel";
import { bundleOf, domainOfPage, gameName, isMobile, requestDocument } from "./services";
import { type AdAdapter, type AdResult, Waterfall } from "./Waterfall";

/** These portals let nobody count their players: there the configuration in the script holds. */
const CLOSED_PORTALS: readonly string[] = [ServiceProvider.MSN, ServiceProvider.SHOCKWAVE];

/** Shows ads between the game's steps. Whatever a network does, the game goes on. */
export class Ads implements AdManager {
  private configuration: AdConfiguration | undefined;
  private adapters: ReadonlyMap<string, AdAdapter> = new Map();
  /** What covers the game. */
  private current: Waterfall | undefined;
  /** The store that the app around the page comes from. */
  private store = "";
  /**
   * Stays false until the bait has been measured, so a waterfall begun before that still asks
   * every network.
   */
  private blocked = false;

  constructor(private readonly services: Services) {}

  async initializeAsync(): Promise<void> {
    const { storage } = this.services;
    // A failed or late request is reported and goes no further; the copy in storage then serves.
    await within(limits.adConfiguration, "The ads' configuration", () => this.request()).catch(
      report,
    );
    // An unreadable copy must not outlive its day: the one in the script is always good.
    this.configuration = readConfiguration(storage.getAdConfig());
    if (!this.configuration) {
      storage.setValue("cache.ad.config", "");
      this.configuration = readConfiguration(storage.getAdConfig())!;
    }
    storage.adConfigType = this.configuration.type;
    this.adapters = createAdapters(this.configuration, this.services);
    // The adapters must exist by now, as setPersonalizedAds tells only those in the map.
    afterConsent(() => this.setPersonalizedAds(true));
    if (this.adapters.size > 0) this.lookForBlocker();
  }

  private async request(): Promise<void> {
    const { services } = this;
    const { storage, portal } = services;
    // Leaves before statistics.init too, not just before the request.
    if (CLOSED_PORTALS.includes(portal.name)) return;
    if (inPhoneShell()) {
      const { platform = "", projectbundle } = await shellParameters("platform", "projectbundle");
      this.store = platform;
      storage.projectBundle = projectbundle || storage.projectBundle;
    }
    // An app that does not tell its store is served like a page.
    const bundle = this.store ? bundleOf(services, this.store) : gameName(services);
    const domain = domainOfPage(services);
    statistics.init(domain, bundle, storage.getNumLaunches());
    const addresses = settings.ads.configuration;
    // The app address counts only when the store is known; then comes the portal's own, then
    // `other`. Without any of them nothing is requested.
    const address = (this.store && addresses.app) || addresses[portal.name] || addresses.other;
    if (!address) return;
    const url = address.replaceAll("[appID]", bundle).replaceAll("[platform]", this.store);
    const data = { domain };
    const { text } = await requestDocument(
      `${url}?r=${Math.random() * 1000}`,
      limits.adConfiguration,
      data,
    );
    // Only a readable answer replaces the stored one; after a bad one the earlier copy stays.
    if (readConfiguration(text)) storage.setValue("cache.ad.config", text);
  }

  /** Blockers hide what is named like an advertisement. */
  private lookForBlocker(): void {
    const bait = document.createElement("div");
    bait.className = "adsbox";
    // Gives the element a line's height. An empty div would measure 0 and look blocked on every
    // page.
    bait.textContent = "\u00a0";
    document.body.append(bait);
    setTimeout(() => {
      this.blocked = bait.offsetHeight === 0;
      bait.remove();
    }, 200);
  }

  showPreroll(done: () => void): void {
    // Counted from the opening of the services, not from this call: with a limit of 400 ms and 150
    // gone, 250 are left. Once the time is up, the ad is skipped altogether.
    const timeLeft = this.services.openedAt + limits.firstAd - Date.now();
    if (timeLeft <= 0) {
      done();
      return;
    }
    // `current` is read when the timer fires, as the waterfall does not exist yet. An ad already
    // on screen stays. The timer is cleared at the end, or it could stop a later ad.
    const timer = setTimeout(() => this.current?.giveUp(), timeLeft);
    this.interrupt("preroll", () => {
      clearTimeout(timer);
      done();
    });
  }

  afterStartStep(done: () => void): void {
    this.show("store_buttons", () => done());
  }

  afterRoundStep(done: () => void): void {
    this.interrupt("midroll", done);
  }

  afterRoundDone(): void {}

  isAdPending(): boolean {
    const next = this.find("midroll");
    return this.current !== undefined || (next !== undefined && this.isReady(next));
  }

  private interrupt(name: string, done: () => void): void {
    // Set before `show`, which may answer before it returns; the other way round, "preroll" or
    // "midroll" would overwrite "game" and stay.
    this.services.storage.screen = name;
    this.show(name, () => {
      this.services.storage.screen = "game";
      done();
    });
  }

  showMoreGames(): void {
    // Asked first because `show` would answer NO_PLACEMENT here, and that opens a page which
    // cannot load offline.
    if (inPhoneShell() && isOffline()) {
      offlineWindow.show();
      return;
    }
    this.show("more_apps", (result) => {
      if (result !== "SHOWN") openPage(settings.ads.moreGamesPage);
    });
  }

  openLogoLink(): void {
    this.show("logo_url", () => {});
  }

  hasPlacement(type: string): boolean {
    // Looks at the type alone, and says nothing about whether the placement is due or has
    // channels.
    return this.configuration?.placements.some((placement) => placement.type === type) ?? false;
  }

  queryConsent(_answer: (consent: string) => void, failed: () => void): void {
    // None of the networks has a window that asks.
    failed();
  }

  setPersonalizedAds(on: boolean): void {
    setPersonalized(on);
    for (const adapter of this.adapters.values()) adapter.setPersonalizedAds?.(on);
  }

  getCurrentProviderName(): string {
    return this.current?.providerName ?? "";
  }

  getProviderShowTime(): number {
    // Runs from the moment the current network was asked, so the wait for its ad is included.
    return this.current?.providerTime ?? 0;
  }

  getWaterfallTime(): number {
    return this.current?.time ?? 0;
  }

  private find(name: string): Placement | undefined {
    const placements = this.configuration?.placements ?? [];
    // A name wins over a type, so a placement can be found by its type only when none bears that
    // name.
    return (
      placements.find((each) => each.name === name) ?? placements.find((each) => each.type === name)
    );
  }

  private isReady(placement: Placement): boolean {
    return placement.channels.length > 0 && isDue(this.services.storage, placement);
  }

  /** `done` comes once, and after the game has its sound and its touches back. */
  private show(name: string, done: (result: AdResult) => void): void {
    const placement = this.find(name);
    if (!placement || (inPhoneShell() && isOffline())) {
      done("NO_PLACEMENT");
      return;
    }
    const covers = coversGame(placement);
    // A second covering ad is refused while one runs; `giveBack` for either would uncover the game
    // under the other.
    if ((covers && this.current) || !this.isReady(placement)) {
      done("NOT_DUE");
      return;
    }
    // With a blocker only the publisher's own offers are left. If there are none, the waterfall
    // gets an empty list and ends with NO_AD.
    const channels = drawOrder(
      placement.channels.filter(({ provider }) => !this.blocked || provider === PUBLISHER),
    );
    const waterfall = new Waterfall(channels, this.adapters, (result) => {
      // The show is counted and the game uncovered before `done`, which may ask for the next ad
      // straight away and needs both to be settled.
      if (result === "SHOWN") countShow(this.services.storage, placement);
      if (covers) this.giveBack();
      done(result);
    });
    statistics.setPlacement(placement.name);
    statistics.sendPlacement(placement.type, isMobile(), this.blocked);
    // Must come before `begin`, which can end at once when there is nobody to ask. `giveBack`
    // would then run first and the game would stay covered and muted.
    if (covers) this.cover(waterfall);
    waterfall.begin();
  }

  private cover(waterfall: Waterfall): void {
    this.current = waterfall;
    storePanel.disable();
    this.mute(true);
    // Before its start the game uses the time to load.
    if (overlay.gameStarted) setRest("ad", true);
    bus.emit(SdkEvent.HIDE_PRELOADER);
    overlay.show();
  }

  private giveBack(): void {
    this.current = undefined;
    overlay.hide();
    bus.emit(SdkEvent.SHOW_PRELOADER);
    // Lifted even if `cover` did not set it, which is so for an ad before the game's start.
    setRest("ad", false);
    this.mute(false);
    storePanel.enable();
  }

  private mute(on: boolean): void {
    if (window.Varnok) window.Varnok.isMuted = on;
    bus.emit(on ? PublicEvent.MUTE : PublicEvent.UNMUTE);
  }
}
