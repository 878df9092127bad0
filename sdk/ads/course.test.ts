/*
 * Plays six repeatable courses against networks that misbehave and checks that the game is never
 * held up. Each course runs a preroll and ten levels on fake timers, all its chances drawn from
 * one seeded sequence. While a level is played, the canvas must be on top and the sound on. While
 * an ad step runs, the wait must stay within the limits, or the close button must end it.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { bus } from "../core/emitter";
import { Services } from "../core/Services";
import { Session } from "../core/Session";
import { rootLayer } from "../core/screen/rootLayer";
import { limits, settings } from "../core/settings";
import { PlainPortal } from "../portals/PlainPortal";
import { openAccounts } from "../testing/openAccounts";
import { restlessNetworks } from "../testing/restlessNetworks";
import { StandInPlayer } from "../testing/standInPlayer";
import { Ads } from "./Ads";

const LEVELS = 10;
const SECOND = 1000;
/** What the networks of video documents do; the player is the same for all. */
const VIDEOS = [
  ["LOADED", "STARTED"],
  ["LOADED", "STARTED", "COMPLETE", "COMPLETE"],
  ["LOADED"],
  [],
];

const player = new StandInPlayer();
const game = document.createElement("canvas");
let isMuted = false;

beforeAll(() => {
  player.install();
  openAccounts();
  Object.assign(game.style, { position: "absolute", inset: "0px", width: "100%", height: "100%" });
  document.body.append(game);
  rootLayer.setHost(document.body);
  Object.assign(window, { cordova: {} }, ...Object.values(restlessNetworks));
  // The plug-in networks wait for this event before they start.
  document.dispatchEvent(new Event("deviceready"));
  for (const name of ["mute", "unmute"]) {
    bus.on(name, () => {
      isMuted = name === "mute";
    });
  }
  const names = ["exoclick", "pelvort", ...Object.keys(restlessNetworks)];
  settings.ads.networks = Object.fromEntries(names.map((name) => [name, `https://${name}.test`]));
});

beforeEach(() => {
  vi.useFakeTimers();
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** The same numbers again for the same course. */
function diceOf(course: number): () => number {
  // Math.imul keeps the low 32 bits and >>> 0 makes them unsigned, so the result is at least 0 and
  // below 1. Course 1 first gives 1,015,568,748 / 2 ** 32, about 0.236.
  let state = course;
  return () => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return state / 2 ** 32;
  };
}

/** What waits for promises has its turn in between. */
async function pass(milliseconds: number): Promise<void> {
  // The message comes as a real task, which the fake clock does not hold back, so promises settled
  // by the timers run their callbacks before this returns.
  vi.advanceTimersByTime(milliseconds);
  const { port1, port2 } = new MessageChannel();
  await new Promise((done) => {
    port1.onmessage = done;
    port2.postMessage("");
  });
  port1.close();
}

const elementAt = (x: number, y: number) => document.elementFromPoint(x, y);
const touched = () => elementAt(innerWidth / 2, innerHeight / 2);

/**
 * The click goes to whatever lies at the middle of the button, so a button that is covered fails
 * the test. It must bubble, for the hit may be a child of the button.
 */
function clickClose(): void {
  const button = document.querySelector("[aria-label=Close]")!;
  const { x, y, width, height } = button.getBoundingClientRect();
  const hit = elementAt(x + width / 2, y + height / 2);
  expect(button.contains(hit)).toBe(true);
  hit!.dispatchEvent(new MouseEvent("click", { bubbles: true }));
}

async function startAds(): Promise<{ ads: Ads; session: Session; services: Services }> {
  const names = ["exoclick", "Pelvort", ...Object.keys(restlessNetworks)];
  // Weights run from 1 to 100, as 0 would keep a network from being asked.
  const channels = names.map((name) => ({ name, prob: 1 + Math.floor(Math.random() * 100) }));
  const configuration = {
    providers: names.map((name) => ({ name, active: 1 })),
    placements: ["preroll", "midroll"].map((name) => ({ name, channels })),
  };
  const services = new Services((made) => new PlainPortal("other", made));
  services.storage.setValue("cache.ad.config", JSON.stringify(configuration));
  const ads = new Ads(services);
  services.ads = ads;
  await ads.initializeAsync();
  return { ads, services, session: new Session(services) };
}

test.each([1, 2, 3, 4, 5, 6])(
  "restless networks never hold the game, course %i",
  async (course) => {
    const dice = diceOf(course);
    // This must come before startAds, which draws the weights.
    vi.spyOn(Math, "random").mockImplementation(dice);
    const { ads, session, services } = await startAds();

    /** Until the game goes on. Without an ad on screen it waits no longer than `longest`. */
    const follow = async (step: Promise<void>, longest: number) => {
      const start = Date.now();
      let isOver = false;
      step.then(() => {
        isOver = true;
      });
      // A step that is already done is noticed before any time passes.
      await pass(0);
      while (!isOver) {
        await pass(SECOND);
        const time = Date.now() - start;
        // The limits are checked only while the step still waits, once a second.
        if (isOver) break;
        if (!ads.getCurrentProviderName()) {
          expect(time).toBeLessThanOrEqual(longest);
          expect(ads.getProviderShowTime()).toBeLessThanOrEqual(limits.adSilence);
        } else if (time > limits.adCloseButton) {
          clickClose();
          await pass(0);
          expect(isOver).toBe(true);
        }
      }
    };

    player.script = [];
    // The limit counts from the opening of the services, so time spent on the start is taken off.
    await follow(session.runPreroll(), services.openedAt + limits.firstAd - Date.now());
    for (let level = 1; level <= LEVELS; level++) {
      // A draw of 0.236 gives 9.44, and so ten seconds of play.
      for (let time = dice() * 40; time > 0; time--) {
        expect([touched(), isMuted]).toEqual([game, false]);
        await pass(SECOND);
      }
      player.script = VIDEOS[Math.floor(dice() * VIDEOS.length)];
      await follow(session.endAsync("win", 0, level), limits.adSearch);
      expect(touched()).toBe(game);
    }
  },
);
