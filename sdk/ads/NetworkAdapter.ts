import { limits } from "../core/settings";
import { within } from "../core/within";
import { type AdRun, CLOSED } from "./AdRun";
import { currentConsent } from "./consent";
import { overlay } from "./overlay";
import type { AdAdapter } from "./Waterfall";

/** What differs from network to network. */
export interface Network {
  /** Its requests can say that the player has refused; others are not asked then. */
  readonly carriesRefusal: boolean;
  /** Whether the statistics hear of its ads. */
  readonly hasRecords: boolean;
  /** Milliseconds until players can close an ad that is sought, and one that is shown; -1 for never. */
  readonly closeAfter: { readonly loading: number; readonly showing: number };
  /** Makes the network ready; fails when the page cannot use it. */
  start(): Promise<unknown>;
  /** Seeks an ad. */
  load(run: AdRun, loaded: () => void): void;
  show(run: AdRun): void;
  setPersonalizedAds?(on: boolean): void;
}

/** Leads a network through a show: ready, loaded, shown. */
export class NetworkAdapter implements AdAdapter {
  private usable: boolean | undefined;
  private started: Promise<void> | undefined;

  constructor(private readonly network: Network) {
    if (this.isAllowed) this.start();
  }

  /** For a player who has refused, the network's script is not loaded either. */
  private get isAllowed(): boolean {
    return this.network.carriesRefusal || !currentConsent().isRefused;
  }

  private start(): Promise<void> {
    const starting = within(limits.adSilence, "An ad network", () => this.network.start());
    this.started = starting.then(
      () => {
        this.usable = true;
      },
      () => {
        this.usable = false;
      },
    );
    return this.started;
  }

  show(run: AdRun): void {
    const { type } = run.channel;
    const serves = type === "interstitial" || type === "rewarded";
    if (!serves || !this.isAllowed) run.end("NO_AD");
    else if (this.usable) this.load(run);
    else if (this.usable === false) run.end("INIT_FAILED");
    else (this.started ?? this.start()).then(run.heard(() => this.show(run)));
  }

  setPersonalizedAds(on: boolean): void {
    this.network.setPersonalizedAds?.(on);
  }

  private load(run: AdRun): void {
    const { network } = this;
    const offerClose = (time: number, forced: boolean) =>
      overlay.offerClose(time, forced, () => run.end("AD_CLOSED", this.recorded(CLOSED)));
    run.atEnd(() => {
      overlay.removeCloseButton();
      if (run.outcome === "INIT_FAILED") this.usable = false;
    });
    if (network.hasRecords) run.record("request_ad");
    offerClose(network.closeAfter.loading, false);
    network.load(
      run,
      run.heard(() => {
        run.tell("AD_LOADED");
        offerClose(network.closeAfter.showing, true);
        network.show(run);
      }),
    );
  }

  private recorded(message: string): string | undefined {
    return this.network.hasRecords ? message : undefined;
  }
}
