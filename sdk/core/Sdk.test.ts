import { expect, test, vi } from "vitest";
import { Ads } from "../ads/Ads";
import { PlainPortal } from "../portals/PlainPortal";
import { Sdk } from "./Sdk";
import { Services } from "./Services";

function makeSdk(): { sdk: Sdk; ads: Ads } {
  const services = new Services((made) => new PlainPortal("other", made));
  const ads = new Ads(services);
  const plainPortal = () => new PlainPortal("other", services);
  const sdk = new Sdk(services, { ads: () => ads, plainPortal });
  window.Varnok = sdk;
  return { sdk, ads };
}

const scriptOf = (text: string) => URL.createObjectURL(new Blob([text]));
const ran = () => (window as { ran?: string }).ran;

test("a downloaded script waits until the preroll is over", async () => {
  const { sdk, ads } = makeSdk();
  let endPreroll = () => {};
  vi.spyOn(ads, "showPreroll").mockImplementation((done) => {
    endPreroll = done;
  });
  const heard: unknown[] = [];
  sdk.on("progress", ([loaded, total]) => heard.push(loaded === total));
  const starting = sdk.initializeAsync("game");
  await vi.waitUntil(() => sdk.isPrerollShowed);
  await sdk.downloadAsync(scriptOf("window.ran = 'first'"));
  expect(ran()).toBeUndefined();
  endPreroll();
  await starting;
  expect(ran()).toBe("first");
  await sdk.downloadAsync([scriptOf("window.ran = 'second'")]);
  expect(ran()).toBe("second");
  expect(heard.at(-1)).toBe(true);
});

test("a download that starts the SDK runs its scripts after the preroll", async () => {
  const { sdk, ads } = makeSdk();
  let prepareAds = () => {};
  const preparing = new Promise<void>((done) => {
    prepareAds = done;
  });
  vi.spyOn(ads, "initializeAsync").mockReturnValue(preparing);
  await sdk.downloadAsync(scriptOf("window.ran = 'early'"), 0, "game");
  expect(ran()).not.toBe("early");
  prepareAds();
  await sdk.initializeAsync("game");
  expect(ran()).toBe("early");
});

test.each([
  ["another site", "https://other.test/script.js"],
  ["a text", "data:text/javascript,window.ran='text'"],
  ["nowhere", ""],
])("scripts do not come from %s", async (_, address) => {
  await expect(makeSdk().sdk.downloadAsync(address)).rejects.toThrow();
});

test("the game grows with the splash, and starts when both are done", async () => {
  const { sdk } = makeSdk();
  const steps: unknown[][] = [];
  sdk.ui.animateTo({ x: 0, y: 0, width: 650, height: 500 }, (...step) => steps.push(step));
  await sdk.initializeAsync("game");
  await sdk.startGameAsync();
  const progress = steps.map(([part]) => Number(part));
  expect(progress).toEqual([...progress].sort());
  expect(progress[0]).toBeLessThan(0.2);
  expect(steps.slice(-2)).toEqual([[1], [1, true]]);
});

test("a round without a level leaves the counting to the SDK, for good", async () => {
  const { sdk } = makeSdk();
  await sdk.initializeAsync("levels");
  const { storage } = (sdk as unknown as { services: Services }).services;
  const levels: number[] = [];
  for (const level of [5, -1, 20]) {
    await sdk.game.endAsync("win", 0, level);
    levels.push(storage.getLevel());
  }
  expect(levels).toEqual([5, 6, 7]);
});
