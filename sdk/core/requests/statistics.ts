/*
 * Sends records of sessions, placements and ad networks to the address in `settings.statistics`.
 * `init` has the country looked up after consent; until that succeeds `sendEvent` queues its
 * events, and afterwards they go out behind "start_session". Provider and placement records skip
 * that queue and go straight to `post`, which drops them when no address is set and otherwise
 * holds them until consent.
 */
import { isMembers, parseMembers } from "../saves/storedDocument";
import { settings } from "../settings";
import { afterConsent } from "./consent";
import { requestBytes } from "./request";

const LOG_LINES = 20;

/** Tells the publisher's statistics of sessions, and of what ad networks do. Answers do not count. */
class Statistics {
  private domain = "";
  private bundle = "";
  private session = 0;
  private ip = "";
  private locale = "";
  private placement = "unknown";
  private callNumber = 1;
  private ready = false;
  private waiting: [string, string][] = [];
  /**
   * Filled even when no statistics address is set, since crash reports read it too.
   */
  private readonly lines: string[] = [];

  init(domain: string, bundle: string, session: number): void {
    Object.assign(this, { domain, bundle, session });
    if (settings.statistics) afterConsent(() => this.lookUpCountry());
  }

  private async lookUpCountry(): Promise<void> {
    try {
      const answer = await requestBytes({ url: new URL("get-country/", settings.statistics).href });
      const found = parseMembers(new TextDecoder().decode(answer))?.result;
      // An answer without a usable `result` ends the lookup like a failed request: `ready` stays
      // false and the events stay queued.
      if (!isMembers(found)) return;
      const { ip = "", locale = "" } = found;
      Object.assign(this, { ip, locale, ready: true });
    } catch {
      return;
    }
    // `ready` has to be true by now, or `sendEvent` would put this event in the queue instead of
    // posting it.
    this.sendEvent("start_session");
    // `splice(0)` empties the queue and hands over its events in their order of arrival.
    for (const [type, creative] of this.waiting.splice(0)) this.sendEvent(type, creative);
  }

  setPlacement(name: string): void {
    this.placement = name;
  }

  /** How many networks were asked for this ad before. */
  setProviderCallNumber(before: number): void {
    // With 0 networks asked before, this is call number 1.
    this.callNumber = before + 1;
  }

  sendEvent(type: string, creative = ""): void {
    if (!this.ready) {
      this.waiting.push([type, creative]);
      return;
    }
    this.post("set/event.php", {
      ip: this.ip,
      domain: this.domain,
      game_bundle: this.bundle,
      time: String(Date.now()),
      session_num: String(this.session),
      locale: this.locale,
      event_type: type,
      ...(creative && { creative_name: creative }),
      ...(type === "start_session" && { useragent: navigator.userAgent }),
    });
  }

  sendProviderEvent(type: string, message: string, provider: string): void {
    this.lines.push(`[${provider}] ${type} : ${message}`);
    // The 21st line pushes out the oldest.
    if (this.lines.length > LOG_LINES) this.lines.shift();
    // Nothing here waits for the lookup, so `ip` and `locale` may still be empty.
    this.post("set/error.php", {
      provider_name: provider,
      ip: this.ip,
      domain: this.domain,
      game_bundle: this.bundle,
      session_num: String(this.session),
      locale: this.locale,
      event_type: type,
      provider_call_num: this.callNumber,
      message,
      placement: this.placement,
    });
  }

  sendPlacement(type: string, isMobile: boolean, adsBlocked: boolean): void {
    const { domain, bundle } = this;
    const platform = isMobile ? "mobile" : "desktop";
    // `Number` turns the flag into 1 or 0.
    this.post("set/", { domain, bundle, pl_type: type, platform, adblock: Number(adsBlocked) });
  }

  /** What ad networks did last, for crash reports. */
  getErrorLog(): string {
    return this.lines.join(";");
  }

  private post(path: string, record: Record<string, unknown>): void {
    if (!settings.statistics) return;
    const url = new URL(path, settings.statistics).href;
    // The caller has built the record already, so one that waits for consent keeps the values of
    // its own moment. A failed post is dropped without another try.
    afterConsent(() => {
      const contentType = "application/json";
      requestBytes({ url, method: "POST", contentType, data: record }).catch(() => {});
    });
  }
}

export const statistics = new Statistics();
