import { statistics } from "../core/requests/statistics";
import { report } from "../core/trouble";
import type { Channel } from "./configuration";

export type AdStatus =
  | "INIT_FAILED"
  | "NO_AD"
  | "AD_LOADED"
  | "AD_ERROR"
  | "AD_VISIBLE"
  | "AD_STARTED"
  | "AD_CLICKED"
  | "AD_CLOSED"
  | "AD_COMPLETED";

export type EndStatus = Extract<
  AdStatus,
  "INIT_FAILED" | "NO_AD" | "AD_ERROR" | "AD_CLOSED" | "AD_COMPLETED"
>;

const LOOK_AGAIN = 100;

export const SHOWN = "ad shown succesfully";
export const CLOSED = "User closed ad";

/**
 * One try of one network to show an ad. It ends once; what the network says later is not heard, and
 * all that it put on the page is gone.
 */
export class AdRun {
  outcome: EndStatus | undefined;
  private readonly cleanups: (() => void)[] = [];

  constructor(
    readonly channel: Channel,
    private readonly listener: (status: AdStatus) => void,
  ) {}

  get over(): boolean {
    return this.outcome !== undefined;
  }

  tell(...statuses: Exclude<AdStatus, EndStatus>[]): void {
    for (const status of statuses) if (!this.over) this.listener(status);
  }

  /** Undoes something at the end, whatever the end is; at once when the ad is over already. */
  atEnd(cleanup: () => void): void {
    if (this.over) cleanup();
    else this.cleanups.push(cleanup);
  }

  /** Runs after a time, unless the ad has ended. */
  after(time: number, action: () => void): () => void {
    const timer = setTimeout(action, time);
    const stop = () => clearTimeout(timer);
    this.atEnd(stop);
    return stop;
  }

  /** Runs once something has become true, unless the ad has ended. */
  when(isTrue: () => boolean, action: () => void): void {
    const look = this.heard(() => {
      if (!isTrue()) return;
      clearInterval(timer);
      action();
    });
    const timer = setInterval(look, LOOK_AGAIN);
    this.atEnd(() => clearInterval(timer));
  }

  /** Wraps what a network calls back. One that fails ends the ad, not the game. */
  heard<T extends unknown[]>(action: (...values: T) => void): (...values: T) => void {
    return (...values) => {
      if (this.over) return;
      try {
        action(...values);
      } catch (reason) {
        this.end("AD_ERROR", reason);
      }
    };
  }

  /** A message goes to the statistics; networks without one leave no record. */
  end(status: EndStatus, message?: unknown): void {
    if (this.over) return;
    this.outcome = status;
    for (const cleanup of this.cleanups.splice(0).reverse()) {
      try {
        cleanup();
      } catch (reason) {
        report(reason);
      }
    }
    if (message !== undefined) this.record("complete_ad", textOf(message));
    this.listener(status);
  }

  record(type: "request_ad" | "complete_ad", message = ""): void {
    statistics.sendProviderEvent(type, message, this.channel.provider);
  }
}

/** Networks throw and send anything; errors alone would arrive as "{}". */
function textOf(message: unknown): string {
  try {
    const { msg, message: text } = Object(message) as Record<string, unknown>;
    return String(msg ?? text ?? message);
  } catch {
    return "Unknown error";
  }
}
