/*
 * Shows 24 ads in a row, three turns through eight player scripts, and checks that each round ends
 * exactly once. After the last one the page must hold no more elements than after the first turn,
 * and no timer may be left.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { Services } from "../core/Services";
import { rootLayer } from "../core/screen/rootLayer";
import { settings } from "../core/settings";
import { PlainPortal } from "../portals/PlainPortal";
import { openAccounts } from "../testing/openAccounts";
import { StandInPlayer } from "../testing/standInPlayer";
import { Ads } from "./Ads";
import { VAST_ROWS } from "./networks/vastRows";

/** Some end, some fail, and some must be closed by the player. */
const scripts = [
  ["LOADED", "STARTED", "CLICK", "COMPLETE"],
  ["LOADED", "STARTED", "SKIPPED"],
  ["LOADED", "STARTED", "AD_ERROR"],
  ["LOADED", "STARTED"],
  ["LOADED"],
  ["overlay"],
  ["no ad"],
  [],
];

const player = new StandInPlayer();

beforeAll(() => {
  player.install();
  openAccounts();
  vi.useFakeTimers();
  rootLayer.ensureHost();
  // The addresses are keyed by host, as the rows look them up, so rows with the same host share
  // one.
  const hosts = Object.values(VAST_ROWS).map(({ host = "" }) => [host, `https://${host}`]);
  settings.ads.networks = Object.fromEntries(hosts);
});

afterAll(() => {
  vi.useRealTimers();
});

test("many ads leave nothing behind", async () => {
  const names = Object.keys(VAST_ROWS);
  const configuration = {
    providers: names.map((name) => ({ name, active: 1 })),
    placements: [{ name: "midroll", channels: names.map((name) => ({ name, prob: 1 })) }],
  };
  const services = new Services((made) => new PlainPortal("other", made));
  services.storage.setValue("cache.ad.config", JSON.stringify(configuration));
  const ads = new Ads(services);
  await ads.initializeAsync();
  const elements: number[] = [];
  for (let i = 0; i < 3 * scripts.length; i++) {
    player.script = scripts[i % scripts.length];
    const done = vi.fn();
    ads.afterRoundStep(done);
    // Up to seven steps of ten seconds. The click after each step ends ads whose script never
    // does.
    for (let seconds = 0; seconds < 70 && done.mock.calls.length === 0; seconds += 10) {
      await vi.advanceTimersByTimeAsync(10_000);
      document.querySelector<HTMLElement>("[aria-label=Close]")?.click();
    }
    expect(done).toHaveBeenCalledOnce();
    elements.push(document.querySelectorAll("*").length);
  }
  // The player's document is saved once more: it counts the ads.
  await vi.advanceTimersByTimeAsync(3000);
  // Index 7 is the end of the first turn and the last count the end of the third, both after the
  // same script. Elements that are made once and kept therefore do not count as left behind.
  expect(elements.at(-1)).toBe(elements[scripts.length - 1]);
  expect(vi.getTimerCount()).toBe(0);
});
