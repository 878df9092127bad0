/*
 * Plays the servers and the portal around pages driven by Playwright. `prepare` catches a page's
 * requests to `.test` hosts and hands each to its entry in `hosts`, unless that host is the
 * `broken` one. The two exported strings are page scripts: one points the settings at these hosts,
 * the other sets up the portal's console and a video player. A save travels from the console to
 * `account.test`, is kept in `account`, and comes back from there or as `user_data` from
 * `saves.test`.
 */
import { createHash } from "node:crypto";
import type { Page, Route } from "playwright";
import { portalPages } from "./portalPages";

type Service = (route: Route) => Promise<void>;

/**
 * The page has another origin than these hosts, so without these headers the browser would
 * withhold the answers from its scripts.
 */
const OPEN = { "access-control-allow-origin": "*", "access-control-allow-headers": "*" };

const channels = [{ name: "exoclick", prob: 1 }];
const advertisements = {
  providers: [{ name: "exoclick", active: 1 }],
  placements: ["preroll", "midroll"].map((name) => ({ name, channels })),
};

/** Turns on all that `Services` answers for. */
export const serviceSettings = `
  settings.portals.hosts = { "game.test": location.search ? "varnok" : "iwin" };
  settings.cloudSave = "https://saves.test/";
  settings.ads.configuration = { other: "https://ads.test/" };
  settings.ads.networks = { exoclick: "https://exoclick.test" };
  settings.update = {
    script: "https://updates.test/",
    integrity: "sha384-${createHash("sha384").digest("base64")}",
  };`;

/** The portal's console, with the player's account behind it, and a player for video ads. */
export const surroundings = `(${portalPages.iwin})("ready");
  window.account = (data) => fetch("https://account.test/", data && { method: "POST", body: data });
  iConsole.game.setGameData = (text) => { account(text); };
  iConsole.game.getGameData = () => ({
    result: (callback) => account().then((answer) => answer.text()).then(callback),
  });
  window.google = { ima: {
    AdDisplayContainer: class {},
    AdsLoader: class {
      addEventListener(type, handler) { this[type] = handler; }
      requestAds() { this.failed({ getError: () => "no ad" }); }
    },
    AdsRequest: class {},
    AdsManagerLoadedEvent: { Type: {} },
    AdErrorEvent: { Type: { AD_ERROR: "failed" } },
  } };`;

/** What stands around the pages of one player, on whatever device he plays. */
export class Services {
  /** His account at the portal keeps a text. */
  account = "";
  /** The host that refuses, or is silent. */
  broken = "";
  /**
   * Matters only for the `broken` host; the others answer regardless.
   */
  isSilent = false;

  private readonly hosts: Record<string, Service> = {
    "account.test": (route) => {
      // A POST replaces the text; a request without a body leaves it as it is. Both are answered
      // with the text now kept.
      this.account = route.request().postData() ?? this.account;
      return route.fulfill({ headers: OPEN, body: this.account });
    },
    "saves.test": (route) => {
      // An account with no text yet becomes null, where parsing the empty text would throw.
      const user_data = JSON.parse(this.account || "null");
      return route.fulfill({ headers: OPEN, json: { result: "ok", user_data } });
    },
    "ads.test": (route) => route.fulfill({ headers: OPEN, json: advertisements }),
    "updates.test": (route) => route.fulfill({ headers: OPEN, body: "" }),
  };

  reset(): void {
    Object.assign(this, { account: "", broken: "", isSilent: false });
  }

  /** Its time passes on demand. */
  readonly prepare = async (page: Page): Promise<void> => {
    // The fields are read at each request, so a test can break a host after the page has been
    // prepared.
    await page.route("https://*.test/**", async (route) => {
      const { host } = new URL(route.request().url());
      // Each `.test` host that a page asks for needs an entry in `hosts`.
      if (host !== this.broken) await this.hosts[host](route);
      else if (!this.isSilent) await route.fulfill({ status: 500 });
    });
    await page.clock.install();
    // Needs the installed clock, and a time that has not passed yet; the added second leaves room
    // for that.
    await page.clock.pauseAt(Date.now() + 1000);
  };
}
