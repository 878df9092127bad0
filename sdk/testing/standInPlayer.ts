/*
 * Puts a player without video at `window.google.ima` and lets a test write the course of an ad as
 * a list of event names. The first item of `script` decides the answer to a request: none means
 * silence, "no ad" an error, and anything else a manager. The manager's `init` tells of loading if
 * that item is "LOADED" or "overlay", and `start` tells the remaining items in order. `tags` and
 * `log` gather what was asked for and done.
 */
import type { VideoPlayer } from "../ads/networks/videoPlayer";

type Handler = (event: object) => void;

/**
 * `names("AD_ERROR")` gives `{ Type: { AD_ERROR: "AD_ERROR" } }`, so a script can use the
 * constants' names as the events themselves.
 */
const names = (...list: string[]) => ({
  Type: Object.fromEntries(list.map((name) => [name, name])),
});

/**
 * One event fits listeners for ads and for errors alike; `tell` lets single members be replaced,
 * as "overlay" does with `getAd`.
 */
const event = { getAd: () => ({ isLinear: () => true }), getError: () => new Error("no bid") };

class Source {
  readonly handlers = new Map<string, Handler>();

  addEventListener(type: string, handler: Handler): void {
    this.handlers.set(type, handler);
  }

  tell(type: string, more: object = {}): void {
    this.handlers.get(type)?.({ ...event, ...more });
  }
}

/** What a network's ad does: the player's events, one after the other. */
export type Script = readonly string[];

/** Plays no video, but asks for ads and tells of them like the real player. */
export class StandInPlayer {
  readonly tags: string[] = [];
  readonly log: string[] = [];
  script: Script = [];

  install(): void {
    // Inside the classes below `this` is their own instance, so they reach the script and the logs
    // through this name.
    const stand = this;
    const player = {
      AdDisplayContainer: class {
        constructor(place: HTMLElement) {
          const frame = document.createElement("iframe");
          // Networks want to lie above all else.
          const style = { position: "absolute", width: "100%", height: "100%", zIndex: "999" };
          Object.assign(frame.style, style);
          place.append(frame);
        }
        initialize() {}
      },
      AdsLoader: class extends Source {
        requestAds({ adTagUrl }: { adTagUrl: string }) {
          // Noted before the script is looked at, so requests without an answer are recorded too.
          stand.tags.push(adTagUrl);
          const [first] = stand.script;
          if (first === "no ad") setTimeout(() => this.tell("AD_ERROR"));
          if (!first || first === "no ad") return;
          // The timer lets the caller finish first. `Manager` is declared further down, which
          // works because this runs only after `install` has passed it.
          setTimeout(() => this.tell("MANAGER", { getAdsManager: () => new Manager() }));
        }
        contentComplete() {}
      },
      AdsRequest: class {},
      AdsRenderingSettings: class {},
      AdsManagerLoadedEvent: { Type: { ADS_MANAGER_LOADED: "MANAGER" } },
      AdErrorEvent: names("AD_ERROR"),
      AdEvent: names(
        "CONTENT_RESUME_REQUESTED",
        "LOADED",
        "STARTED",
        "COMPLETE",
        "CLICK",
        "SKIPPED",
        "USER_CLOSE",
      ),
      ViewMode: { NORMAL: "normal" },
    };
    class Manager extends Source {
      init() {
        if (stand.script[0] === "LOADED") setTimeout(() => this.tell("LOADED"));
        if (stand.script[0] === "overlay") {
          setTimeout(() => this.tell("LOADED", { getAd: () => ({ isLinear: () => false }) }));
        }
      }
      start() {
        // The first item was used up by the request and `init`. Timers of equal delay fire in the
        // order they were set, so ["LOADED", "STARTED", "COMPLETE"] tells STARTED, then COMPLETE,
        // each in a task of its own.
        for (const name of stand.script.slice(1)) setTimeout(() => this.tell(name));
      }
      resize() {}
      resume() {}
      setVolume(volume: number) {
        stand.log.push(`volume ${volume}`);
      }
      destroy() {
        stand.log.push("destroyed");
      }
    }
    Object.assign(window, { google: { ima: player as unknown as VideoPlayer } });
  }
}
