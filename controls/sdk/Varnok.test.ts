/*
 * Binds small stand-alone SDK objects in place of the page's and runs Varnok against them under
 * fake timers, to show that the game goes on when the SDK is absent, fails or stays silent. The
 * bound SDK and Varnok's static fields outlive a test, so each test binds its own first. The
 * muting test leaves _gameMutes true, and nothing sets it back, so a test that relies on automatic
 * muting has to run before it.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { SoundMixer, SoundTransform } from "zovir/media";
import { scheduler } from "../../playerglobal/kernel/async";
import { bindSDK } from "./pageSDK";
import { Varnok } from "./Varnok";

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, "error").mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** Lets time pass, with a movie frame at its end. */
async function pass(milliseconds: number): Promise<void> {
  await vi.advanceTimersByTimeAsync(milliseconds);
  scheduler.resolve();
  await vi.advanceTimersByTimeAsync(0);
  scheduler.resolve();
}

test("without an SDK the game gets answers all the same, and starts frame by frame", async () => {
  // Undefined is no object, so null gets bound, and pageSDK no longer looks at the window.
  bindSDK(undefined);
  const { ui, game, user } = Varnok;
  expect([ui.isElementAvailable(), ui.isElementAvailable("logo")]).toEqual([false, true]);
  expect([user.getID(), user.getName(), user.getData()]).toEqual(["default", "Guest", ""]);
  expect([game.getState(), game.pauseIsExpected, ui.getStyle()]).toEqual(["idle", false, null]);
  expect([Varnok.getServiceProvider(), Varnok.getLeaderboard(10)]).toEqual(["other", []]);
  const steps: string[] = [];
  Varnok.initializeAsync("wumbas").then(() => {
    steps.push("ready");
    Varnok.startGameAsync().then(() => steps.push("started"));
  });
  // Even a promise with nothing to wait for defers its callback, so nothing has run yet. The
  // callback set while "ready" runs has to wait for the second resolve.
  expect(steps).toEqual([]);
  scheduler.resolve();
  expect(steps).toEqual(["ready"]);
  scheduler.resolve();
  expect(steps).toEqual(["ready", "started"]);
});

const silent = () => new Promise<void>(() => {});
// A throw is caught by ask and gives a promise that is already over; a refusal is logged and ends
// the wait; silence ends only with the watch after 10,000 ms.
test.each([
  ["answers", () => Promise.resolve(), 0],
  ["refuses", () => Promise.reject("offline"), 0],
  ["throws", () => vi.fn().mockThrow("broken")(), 0],
  ["never answers", silent, 10_000],
])("a level's end is followed by the next level when the SDK %s", async (_, endAsync, wait) => {
  bindSDK({ game: { endAsync } });
  const goOn = vi.fn();
  Varnok.game.endAsync("abandon", 0, 0).then(goOn);
  if (wait > 0) await pass(wait - 100);
  expect(goOn).not.toHaveBeenCalled();
  await pass(100);
  await pass(60_000);
  expect(goOn.mock.calls).toEqual([[]]);
});

test("an advertisement may take its time, but not for ever", async () => {
  const sdk = { isPrerollShowed: true, initializeAsync: silent, on() {} };
  bindSDK(sdk);
  const goOn = vi.fn();
  Varnok.initializeAsync("wumbas").then(goOn);
  // The first wait and its 12 extensions make 13 waits of 10 seconds, so the end comes at 130
  // seconds. After 60 the game still waits; after 140 it has gone on.
  for (let i = 0; i < 6; i++) await pass(10_000);
  expect(goOn).not.toHaveBeenCalled();
  for (let i = 0; i < 8; i++) await pass(10_000);
  expect(goOn).toHaveBeenCalledOnce();
});

test("the SDK silences the game, until the game sees to that itself", () => {
  const handlers = new Map<string, () => void>();
  bindSDK({
    on: (name: string, handler: () => void) => handlers.set(name, handler),
    initializeAsync: silent,
  });
  const volume = () => SoundMixer.soundTransform.volume;
  SoundMixer.soundTransform = new SoundTransform(0.7, -0.5);
  Varnok.initializeAsync("wumbas");
  const mute = handlers.get("mute")!;
  const unmute = handlers.get("unmute")!;
  unmute();
  expect(volume()).toBe(0.7);
  // The second mute must not remember the silent transform as the one to give back.
  mute();
  mute();
  expect(volume()).toBe(0);
  unmute();
  expect([volume(), SoundMixer.soundTransform.pan]).toEqual([0.7, -0.5]);

  mute();
  Varnok.on("pause", () => {});
  expect(volume()).toBe(0);
  Varnok.on("mute", () => {});
  expect(volume()).toBe(0.7);
  mute();
  expect(volume()).toBe(0.7);
});
