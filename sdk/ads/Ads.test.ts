/*
 * Runs real ads through a scripted player in a browser page and checks what the game is left with:
 * its clicks, its sound and an unchanged page. A full-size button plays the game, so a click that
 * arrives proves that nothing lies over it. Each test builds its own Ads through Services, while
 * the player, the button, `limits` and `settings` are shared. The limits are set short, so a
 * silent network costs half a second and a whole search two.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { bus } from "../core/emitter";
import { SdkEvent } from "../core/events";
import type { PortalName } from "../core/portal";
import { Services } from "../core/Services";
import { rootLayer } from "../core/screen/rootLayer";
import { limits, settings } from "../core/settings";
import { PlainPortal } from "../portals/PlainPortal";
import { openAccounts } from "../testing/openAccounts";
import { StandInPlayer } from "../testing/standInPlayer";
import { Ads } from "./Ads";
import { overlay } from "./overlay";

const player = new StandInPlayer();
const game = document.createElement("button");
const clicked = vi.fn();
const heard: string[] = [];

beforeAll(() => {
  player.install();
  openAccounts();
  Object.assign(game.style, { position: "absolute", inset: "0px", width: "100%", height: "100%" });
  game.addEventListener("click", clicked);
  document.body.append(game);
  rootLayer.setHost(document.body);
  for (const name of ["mute", "unmute"]) bus.on(name, () => heard.push(name));
  bus.emit(SdkEvent.SDK_GAME_STARTED);
  settings.ads.networks = { exoclick: "https://first.test", pelvort: "https://second.test" };
  // A network that stays silent is left after 500 ms and the search ends after 2000. The
  // waterfall's own close button comes at 2100, so it appears only over an ad that is still on
  // screen then.
  Object.assign(limits, { adSilence: 500, adSearch: 2000, adCloseButton: 2100 });
});

beforeEach(() => {
  // Both arrays are emptied in place: the bus listeners and the player keep writing to the same
  // ones.
  heard.length = player.tags.length = 0;
  clicked.mockClear();
});

/**
 * The first name gets prob 90, the second 10.
 */
const networks = (...names: string[]) => ({
  providers: names.map((name) => ({ name, active: 1 })),
  placements: [
    { name: "midroll", channels: names.map((name, i) => ({ name, prob: 90 - 80 * i })) },
  ],
});

async function startAds(
  configuration: object,
  portal: PortalName = "other",
): Promise<{ ads: Ads; services: Services }> {
  const services = new Services((made) => new PlainPortal(portal, made));
  // Has to be stored before initializeAsync, which reads the configuration once and builds the
  // adapters from it.
  services.storage.setValue("cache.ad.config", JSON.stringify(configuration));
  const ads = new Ads(services);
  await ads.initializeAsync();
  return { ads, services };
}

const endRound = (ads: Ads) => new Promise<void>((done) => ads.afterRoundStep(done));

// `asked` counts different hosts, so a network that is tried again in a later round counts once.
// An ad that completes or is skipped ends the waterfall at the first network; each other end moves
// on to the second. With an empty script every try lasts 500 ms, and the search stops at 2000
// although the queue could hold six tries.
test.each([
  { what: "plays to its end", script: ["LOADED", "STARTED", "COMPLETE"], asked: 1 },
  { what: "is skipped", script: ["LOADED", "STARTED", "SKIPPED"], asked: 1 },
  { what: "fails while it plays", script: ["LOADED", "STARTED", "AD_ERROR"], asked: 2 },
  { what: "is no video", script: ["overlay"], asked: 2 },
  { what: "is not there", script: ["no ad"], asked: 2 },
  { what: "never comes", script: [], asked: 2 },
])("after an ad that $what the game has its touches and its sound", async ({ script, asked }) => {
  player.script = script;
  const { ads } = await startAds(networks("Pelvort", "exoclick"));
  const elements: number[] = [];
  for (let round = 0; round < 2; round++) {
    player.tags.length = heard.length = 0;
    await endRound(ads);
    // The bait that initializeAsync leaves in the page for ad blockers goes after 200 ms. Without
    // this wait it could be counted in the first round and be missing in the second.
    await new Promise((done) => setTimeout(done, 250));
    elements.push(document.querySelectorAll("*").length);
    expect(new Set(player.tags.map((tag) => new URL(tag).host)).size).toBe(asked);
    // One pair for the whole round, however many networks were asked: sound belongs to the
    // waterfall, not to the single ad.
    expect(heard).toEqual(["mute", "unmute"]);
    expect(ads.getCurrentProviderName()).toBe("");
  }
  await userEvent.click(game, { timeout: 5000 });
  expect(clicked).toHaveBeenCalledOnce();
  // What the first round leaves for later use is allowed; a second round must add nothing.
  expect(elements[1]).toBe(elements[0]);
});

test("an ad that never ends can be closed by the player", async () => {
  player.script = ["LOADED", "STARTED"];
  const { ads } = await startAds(networks("Pelvort"));
  const ended = endRound(ads);
  // The name stays empty until the ad is visible, so this waits for the ad itself and not just for
  // the search.
  await vi.waitUntil(() => ads.getCurrentProviderName() === "Pelvort");
  await userEvent.click(page.getByRole("button", { name: "Close" }), { timeout: 5000 });
  await ended;
  await userEvent.click(game, { timeout: 5000 });
  expect(clicked).toHaveBeenCalledOnce();
});

test("a late first ad stays away, and without a splash the player sees that he waits", async () => {
  player.script = [];
  overlay.gameStarted = false;
  // Shorter than the 500 ms of silence, so the first network is still being waited for when the
  // time is up, and the second is never asked. That is why one tag is expected.
  limits.firstAd = 400;
  const { providers, placements } = networks("Pelvort", "exoclick");
  const preroll = { ...placements[0], name: "preroll" };
  const { ads } = await startAds({ providers, placements: [preroll] });
  const started = new Promise<void>((done) => ads.showPreroll(done));
  const loader = [...document.querySelectorAll("#sdk_root_div svg")];
  expect(loader.map((each) => each.checkVisibility())).toEqual([true]);
  await started;
  expect(player.tags.length).toBe(1);
  await userEvent.click(game, { timeout: 5000 });
  expect(clicked).toHaveBeenCalledOnce();
  // The time for a first ad has passed by now, so `done` comes at once and no further tag is
  // requested.
  await new Promise<void>((done) => ads.showPreroll(done));
  expect(player.tags.length).toBe(1);
});

test.each([
  { what: "garbage", answer: "<html>Welcome to our hotel</html>", kept: "" },
  { what: "a list", answer: "[1]", kept: "" },
  { what: "a configuration", answer: '{"type":"new"}', kept: '{"type":"new"}' },
  { what: "a disguised one", answer: disguised('{"type":"mixed"}'), kept: '{"type":"mixed"}' },
  { what: "nothing, ever", answer: undefined, kept: "" },
])("the ads start when their service answers $what", async ({ answer, kept }) => {
  settings.ads.configuration = { other: "https://ads.test/[appID]" };
  // Ends the case without an answer, in which the load event never comes.
  limits.adConfiguration = 300;
  const send = vi.spyOn(XMLHttpRequest.prototype, "send").mockImplementation(function (
    this: XMLHttpRequest,
  ) {
    if (answer === undefined) return;
    const response = new TextEncoder().encode(answer).buffer;
    for (const [name, value] of Object.entries({ status: 200, response })) {
      // `status` and `response` can only be read on a real request, so own properties are laid
      // over them.
      Object.defineProperty(this, name, { value });
    }
    this.dispatchEvent(new ProgressEvent("load"));
  });
  const services = new Services((made) => new PlainPortal("other", made));
  const ads = new Ads(services);
  await ads.initializeAsync();
  send.mockRestore();
  // Without an address, the tests that follow send no request for a configuration.
  settings.ads.configuration = {};
  expect(services.storage.getValue("cache.ad.config", "")).toBe(kept);
  await endRound(ads);
});

test("a portal that lets nobody count its players still has the offers of the script", async () => {
  const { ads } = await startAds(networks("Pelvort"), "msn");
  expect(ads.hasPlacement("interstitial")).toBe(true);
});

test("a slow list of stores holds neither the logo's link nor the next ad", async () => {
  settings.ads.logoPage = "https://logo.test/";
  settings.ads.moreGames = "https://offers.test/";
  // Requests are sent and never answered, so the store list stays open for the rest of the test.
  const send = vi.spyOn(XMLHttpRequest.prototype, "send").mockImplementation(() => {});
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  const types = ["store_buttons", "logo_url"];
  const channels = [{ name: "Quenmar", prob: 1 }];
  const placements = types.map((type) => ({ name: type, type, channels }));
  const providers = [{ name: "Quenmar", active: 1 }];
  const { ads } = await startAds({ providers, placements }, "varnok");
  ads.afterStartStep(() => {});
  expect(send).toHaveBeenCalled();
  // No midroll is configured here, so the answer rests on `current` alone: the store buttons must
  // not occupy it.
  expect(ads.isAdPending()).toBe(false);
  ads.openLogoLink();
  expect(open.mock.calls[0][0]).toBe("https://logo.test/");
  vi.restoreAllMocks();
});

/** As some services send their answers: mixed with the digits of the length. */
function disguised(text: string): string {
  // For '{"type":"mixed"}' the length is 16 and the key "16": "{" (123) is mixed with "1" (49) to
  // 74, the quote (34) with "6" (54) to 20, and so on in turns.
  const key = String(text.length);
  const codes = [...text].map((letter, i) => letter.charCodeAt(0) ^ key.charCodeAt(i % key.length));
  return String.fromCharCode(...codes);
}
