/*
 * Runs the publisher's own offers behind the same interface as an ad network. In a phone app it
 * first asks for fresh settings and then builds the offers from the stored or bundled ones;
 * elsewhere it builds them at once. show() waits until that is done, finds the offer by the run's
 * channel and hands the run over to it.
 */
import { inPhoneShell } from "../../core/phoneShell";
import { textResource } from "../../core/resources";
import type { Services } from "../../core/Services";
import { isMembers, type Members, parseMembers } from "../../core/saves/storedDocument";
import { settings } from "../../core/settings";
import { type AdRun, CLOSED } from "../AdRun";
import { type Channel, coversGame, param } from "../configuration";
import { overlay } from "../overlay";
import { platformName, requestDocument, serviceAddress } from "../services";
import type { AdAdapter } from "../Waterfall";
import { ImageOffer } from "./ImageOffer";
import { LogoLink } from "./LogoLink";
import { MoreGamesPage } from "./MoreGamesPage";
import { StoreOffer } from "./StoreOffer";

/** Something of the publisher's own that a placement shows. */
export interface Offer {
  /** Loads, shows, and ends the run. What it shows has a way out of its own, and no other one. */
  show(run: AdRun): void;
}

const CACHE = "cache.ad.crosspromo.config";

/** The publisher's own offers: they come from his services, not from a network. */
export class PublisherAdapter implements AdAdapter {
  /**
   * The key is the channel object itself, so a run must carry the same object that the constructor
   * was given.
   */
  private readonly offers = new Map<Channel, Offer>();
  /**
   * Undefined until prepare() has run; show() tells by it whether to wait.
   */
  private usable: boolean | undefined;
  private readonly ready: Promise<void>;
  private readonly closeTime: number;

  constructor(
    provider: Members,
    private readonly channels: readonly Channel[],
    private readonly services: Services,
  ) {
    // The default of -1 means no button: offerClose() sets no timer for a negative time.
    this.closeTime = Number.parseInt(param(provider, "closeBtnTimeout", "-1"), 10);
    // Only apps have offers that change; elsewhere all is ready at once.
    if (inPhoneShell()) {
      // A failed request still leads to prepare(), which then uses the settings stored earlier or
      // the bundled ones.
      this.ready = this.request().then(
        () => this.prepare(),
        () => this.prepare(),
      );
    } else {
      this.ready = Promise.resolve();
      this.prepare();
    }
  }

  show(run: AdRun): void {
    if (this.usable === undefined) {
      this.ready.then(run.heard(() => this.show(run)));
      return;
    }
    const offer = this.offers.get(run.channel);
    if (!this.usable) run.end("INIT_FAILED");
    else if (!offer) run.end("NO_AD");
    else {
      if (coversGame(run.channel)) {
        run.atEnd(() => overlay.removeCloseButton());
        // This comes before offer.show(), as the image and the page of games take the button away
        // once they are visible with a way out of their own.
        overlay.offerClose(this.closeTime, false, () => run.end("AD_CLOSED", CLOSED));
      }
      offer.show(run);
    }
  }

  private async request(): Promise<void> {
    const r = String(Math.floor(50_000 + Math.random() * 100_000));
    const path = "/setup/viewer_ad_settings_web.sj";
    const url = serviceAddress(settings.ads.crossPromotion, path, { r });
    const { text, members } = await requestDocument(url);
    // An answer without a date is not stored, so it cannot push out a usable one.
    if ("date" in members) this.services.storage.setValue(CACHE, text);
  }

  private prepare(): void {
    const own = textResource("ad/config/default_crosspromo.json");
    const known = parseMembers(this.services.storage.getValue(CACHE, own));
    this.usable = known !== undefined && "date" in known;
    if (!known || !this.usable) return;
    for (const channel of this.channels) {
      // Where both have a name, the publisher's settings win over the channel's.
      const params = { ...channel.params, ...settingsOf(known, channel) };
      const offer = createOffer(channel, params, this.services);
      if (offer) this.offers.set(channel, offer);
    }
  }
}

function createOffer({ type }: Channel, params: Members, services: Services): Offer | undefined {
  if (type === "logo_url") return new LogoLink(services);
  if (type === "store_buttons") return new StoreOffer(services);
  if (type === "more_apps") return new MoreGamesPage(params, services);
  if (type !== "interstitial" && type !== "rewarded") return undefined;
  return inPhoneShell() ? new ImageOffer(params) : new MoreGamesPage(params, services);
}

/** What the publisher has set for a placement: for all platforms, and then for this one. */
function settingsOf(known: Members, { type, params }: Channel): Members {
  const member = (from: unknown, name: string): unknown =>
    isMembers(from) && Object.hasOwn(from, name) ? from[name] : undefined;
  const named = member(known.pl, param(params, "plname"));
  // Rewarded placements share the settings of interstitials.
  const entry = member(named, type === "rewarded" ? "interstitial" : type);
  const parts = ["generic", platformName()].map((name) => member(entry, name));
  // Later entries win: generic {a: 1, b: 2} and platform {b: 3} give {a: 1, b: 3}.
  return Object.fromEntries(parts.filter(isMembers).flatMap((part) => Object.entries(part)));
}
