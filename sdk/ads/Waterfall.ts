import { statistics } from "../core/requests/statistics";
import { limits } from "../core/settings";
import { AdRun, type AdStatus, CLOSED } from "./AdRun";
import type { Channel } from "./configuration";
import { overlay } from "./overlay";

/** How a placement ended. An ad that the player closes counts as shown. */
export type AdResult = "SHOWN" | "NO_AD" | "NO_PLACEMENT" | "NOT_DUE";

/** A network, or the publisher's own offers. */
export interface AdAdapter {
  /** Ends the run sooner or later; the caller has a time limit of its own. */
  show(run: AdRun): void;
  setPersonalizedAds?(on: boolean): void;
}

const ROUNDS = 3;
const MOST_TRIES = 8;

/**
 * Asks one network after the other until one shows an ad, and ends once, whatever they do: a silent
 * one is left behind, and the player can close one that never finishes.
 */
export class Waterfall {
  private readonly start = Date.now();
  private askedAt = this.start;
  private run: AdRun | undefined;
  private queue: Channel[] = [];
  private tries = 0;
  private visible = false;
  private readonly timers: number[] = [];

  constructor(
    private readonly channels: readonly Channel[],
    private readonly adapters: ReadonlyMap<string, AdAdapter>,
    private readonly ended: (result: AdResult) => void,
  ) {}

  begin(): void {
    // Nobody asks a single network twice.
    const rounds = this.channels.length > 1 ? ROUNDS : 1;
    this.queue = Array(rounds).fill(this.channels).flat().slice(0, MOST_TRIES);
    this.timers.push(
      window.setTimeout(() => this.giveUp(), limits.adSearch),
      window.setTimeout(() => overlay.addCloseButton(() => this.cancel()), limits.adCloseButton),
    );
    this.next();
  }

  /** Of the ad on screen, if there is one. */
  get providerName(): string {
    return (this.visible && this.run?.channel.provider) || "";
  }

  get providerTime(): number {
    return Date.now() - this.askedAt;
  }

  get time(): number {
    return Date.now() - this.start;
  }

  private cancel(): void {
    this.run?.end("AD_CLOSED", CLOSED);
  }

  /** Ends the search. An ad that is on screen stays, but none comes after it. */
  giveUp(): void {
    this.queue = [];
    if (!this.visible) this.run?.end("NO_AD", "no network has shown an ad in time");
  }

  private next(): void {
    const channel = this.time < limits.adSearch ? this.queue.shift() : undefined;
    const adapter = channel && this.adapters.get(channel.provider);
    if (!channel) {
      this.finish("NO_AD");
      return;
    }
    if (!adapter) {
      this.next();
      return;
    }
    statistics.setProviderCallNumber(this.tries++);
    this.askedAt = Date.now();
    // An ad that was on screen has failed, and the player waits again.
    if (this.visible) overlay.show();
    this.visible = false;
    const run = new AdRun(channel, (status) => this.hear(status, stopWaiting));
    const stopWaiting = run.after(limits.adSilence, () => run.end("NO_AD", "nothing to be seen"));
    this.run = run;
    run.heard(() => adapter.show(run))();
  }

  private hear(status: AdStatus, stopWaiting: () => void): void {
    if (status === "AD_VISIBLE" || status === "AD_STARTED") {
      this.visible = true;
      stopWaiting();
      overlay.endSearch();
    } else if (status === "AD_COMPLETED" || status === "AD_CLOSED") {
      this.finish("SHOWN");
    } else if (status === "NO_AD" || status === "AD_ERROR" || status === "INIT_FAILED") {
      if (status === "INIT_FAILED") this.leaveOut(this.run?.channel.provider);
      this.next();
    }
  }

  private leaveOut(provider: string | undefined): void {
    this.queue = this.queue.filter((channel) => channel.provider !== provider);
  }

  private finish(result: AdResult): void {
    for (const timer of this.timers) clearTimeout(timer);
    this.run = undefined;
    this.ended(result);
  }
}
