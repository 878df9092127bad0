/*
 * Runs the publisher's offers in a real browser against faked service answers. show() replaces the
 * sending of requests: each address is noted, and the answer is looked up by its path. A typical
 * test sets an answer, starts an ad, waits until the run is over or visible, and then checks what
 * was told and what stands in the page.
 */
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { rootLayer } from "../../core/screen/rootLayer";
import { settings } from "../../core/settings";
import { type AdRequest, startAd } from "../../testing/runAd";
import { overlay } from "../overlay";
import { storePanel } from "./StorePanel";

/**
 * Keyed by the path of the address; a path without an answer gets status 500.
 */
const services: Record<string, object | undefined> = {};
const asked: URL[] = [];
/**
 * The width and height become the natural size from which ImageOffer computes its scale.
 */
const picture = (width: number, height: number) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`)}`;

beforeAll(() => {
  document.body.style.height = "100vh";
  rootLayer.setHost(document.body);
  settings.ads.moreGames = "https://offers.test/";
  settings.ads.logoLink = "https://logo.test/";
});

afterEach(() => {
  overlay.hide();
  vi.restoreAllMocks();
  // The tests for apps set this, and the next test would otherwise run as one too.
  Reflect.deleteProperty(window, "cordova");
});

function show(request: Omit<AdRequest, "name">) {
  let url = "";
  vi.spyOn(XMLHttpRequest.prototype, "open").mockImplementation((_method, address) => {
    // send() is not given the address, so open() leaves it here.
    url = String(address);
  });
  vi.spyOn(XMLHttpRequest.prototype, "send").mockImplementation(function (this: XMLHttpRequest) {
    asked.push(new URL(url));
    const answer = services[new URL(url).pathname];
    const response = new TextEncoder().encode(JSON.stringify(answer ?? "")).buffer;
    for (const [name, value] of Object.entries({ status: answer ? 200 : 500, response })) {
      // status and response are getters without setters on the prototype, so the request gets
      // properties of its own that hide them.
      Object.defineProperty(this, name, { value });
    }
    // The load event comes after send() has returned, as with a real request.
    queueMicrotask(() => this.dispatchEvent(new ProgressEvent("load")));
  });
  return startAd({ name: "Quenmar", ...request });
}

test.each([
  { answer: { available: 0 }, what: "has none" },
  { answer: undefined, what: "is out of order" },
])("there are no more games when the service $what", async ({ answer }) => {
  services["/check_interstitial.php"] = answer;
  const ad = show({ type: "more_apps" });
  await vi.waitUntil(() => ad.run.over);
  expect(ad.told).toEqual(["NO_AD"]);
});

test("Back closes the page of games, and the game's page stays where it was", async () => {
  services["/check_interstitial.php"] = { available: "1" };
  overlay.show();
  const before = location.href;
  const ad = show({ type: "more_apps" });
  const frame = await vi.waitUntil(() => overlay.layer.querySelector("iframe"));
  expect(Object.fromEntries(new URL(frame.src).searchParams)).toMatchObject({
    platform: "html5",
    bundle: "part.puzzle.desktop.dv",
    market: "html5",
  });
  // Before this the extra history entry does not exist, and Back would leave the test's page.
  await vi.waitUntil(() => ad.told.includes("AD_VISIBLE"));
  history.back();
  await vi.waitUntil(() => ad.run.over);
  expect(ad.told.at(-1)).toBe("AD_COMPLETED");
  expect(location.href).toBe(before);
  expect(overlay.layer.children.length).toBe(0);
});

// The second link arrives too, but openPage() opens no window for it; the run ends all the same.
test.each([
  { link: "https://publisher.test/", opened: 1 },
  { link: "javascript:alert(1)", opened: 0 },
])("the logo opens $link $opened times", async ({ link, opened }) => {
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  services["/"] = { logourl: link };
  const ad = show({ type: "logo_url" });
  // The answer is still on its way when the first show looks for the link.
  expect(ad.told).toEqual(["NO_AD"]);
  await new Promise((done) => setTimeout(done, 20));
  expect(ad.showAgain().over).toBe(true);
  expect(open).toHaveBeenCalledTimes(opened);
});

test("the service of the logo's link knows an app by the name of the game's page", async () => {
  Object.assign(window, { cordova: {} });
  // Requests of earlier tests would otherwise stand at index 0.
  asked.length = 0;
  show({ type: "logo_url" });
  await vi.waitUntil(() => asked.length > 0);
  expect(asked[0].searchParams.get("bundle")).toBe("part.puzzle.desktop.dv");
});

const image = {
  plname: "own",
  img: picture(800, 600),
  url: "https://publisher.test/",
  img_btn_url: picture(80, 80),
  pos_btn_url_x: 0,
  pos_btn_url_y: 100,
  img_btn_cancel: picture(80, 80),
  pos_btn_cancel_x: 300,
  pos_btn_cancel_y: -200,
};

test("an app shows a picture that fits, and its own button closes it", async () => {
  Object.assign(window, { cordova: {} });
  await page.viewport(1000, 500);
  // Hidden, the overlay has no size, and the picture would be scaled to nothing.
  overlay.show();
  const ad = show({ params: image });
  await vi.waitUntil(() => ad.told.includes("AD_VISIBLE"));
  const [shown, , cancel] = overlay.layer.querySelectorAll("img");
  const { left, top, width, height } = shown.getBoundingClientRect();
  // The scale is 0.9 * 500 / 800 = 0.5625: 600 becomes 337.5 and the top (500 - 337.5) / 2 =
  // 81.25, both cut to whole pixels.
  expect([left, top, width, height]).toEqual([275, 81, 450, 337]);
  await userEvent.click(cancel, { timeout: 5000 });
  expect(ad.told.at(-1)).toBe("AD_COMPLETED");
  const { pos_btn_cancel_y, ...incomplete } = image;
  const none = show({ params: incomplete });
  await vi.waitUntil(() => none.run.over);
  expect(none.told).toEqual(["NO_AD"]);
});

test("the panel with the stores opens, and lets touches beside it through", async () => {
  await page.viewport(1600, 900);
  const store = { image: picture(420, 126), url: "https://store.test/" };
  services["/store_buttons.php"] = {
    name: "Puzzle",
    icon: "https://i.test/",
    stores: [store, store],
  };
  const ad = show({ type: "store_buttons" });
  await vi.waitUntil(() => ad.run.over);
  expect(ad.told).toEqual(["AD_COMPLETED"]);
  const panel = document.getElementById("btn_panel")!;
  const top = () => Math.round(panel.getBoundingClientRect().top);
  // The panel moves second when it opens, so once it rests there the time in which presses are
  // ignored is over.
  const rest = (at: number) =>
    vi.waitUntil(() => top() === at && panel.getAnimations().length === 0, { timeout: 5000 });
  await rest(0);
  await userEvent.click(document.getElementById("drop_btn")!, { timeout: 5000 });
  // At 1600 by 900 the scale is 0.833, and 254 * 0.833 = 211.7 is rounded.
  await rest(-212);
  storePanel.disable();
  await userEvent.click(document.getElementById("drop_btn")!, { timeout: 5000 });
  expect(top()).toBe(-212);
  storePanel.enable();
  // The panel's root spans the whole page, yet the point belongs to the body beneath it.
  expect(document.elementFromPoint(800, 150)).toBe(document.body);
});
