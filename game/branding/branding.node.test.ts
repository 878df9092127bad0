/*
 * Drives a built edition in a browser page and checks what the player, the publisher's page and
 * its server get from it. The site is built once for both tests. Functions handed to the page,
 * such as playFilm, offerLogo and winFor, run there: they reach the game through `asc` and can't
 * use this module's own variables. The first test is one long session in which later steps rely on
 * the state that earlier ones left, so their order matters; the second opens an edition with a
 * film.
 */
import { beforeAll, expect, test } from "vitest";
import type { MovieClip, Sprite, Stage } from "zovir/display";
import type { Event, MouseEvent } from "zovir/events";
import { buildGame, GamePage, type Site } from "../testing/GamePage";
import { placeOf } from "../testing/routes";
import type { Preloader } from "./Preloader";

/** In the page, where its classes are found by name. */
declare const asc: Classes;

/**
 * Types just what the tests use. The overload for a plain string has to stand last: TypeScript
 * takes the first that fits, and this one fits every name.
 */
interface Classes {
  definition(name: "Cor"): { deltaX: number };
  definition(name: "Main"): { corX(x: number): number; gameStarted: boolean };
  definition(name: "Preloader"): { sponsorBranding: { sponsor: string } };
  definition(name: "FostikApi"): { initWithZovirVars(parameters: object): void };
  definition(name: "VurArev::Game"): {
    iAm?: {
      currentScreen: { contributor1_txt: { text: string } };
      goScreenMenu(): void;
      trackLevelGood(seconds: number): void;
      doneLevels: number;
      numberLevel: number;
      passLevel(level: number, isWon: boolean): void;
      setEventListeners(on: boolean): void;
      root: { loaderInfo: { parameters: object } };
    };
    partNo: number;
  };
  definition(name: "zovir.display::Stage"): { current: Stage };
  definition(name: "zovir.events::MouseEvent"): new (type: string, bubbles: boolean) => MouseEvent;
  definition(symbol: string): new () => MovieClip;
}

declare const settings: { readonly sponsorBranding: { sponsor: string } };
declare const counted: readonly string[];
/** What the publisher's page hears of the loading. */
declare const progress: readonly number[];

/**
 * A film from a publisher's library: it waits at its play button, which ends it. Before that its name is
 * pressed. Answers where it waits, where it is in the end, and what has come of the presses.
 */
function playFilm([name, ...path]: readonly string[]): string {
  const stage = asc.definition("zovir.display::Stage").current;
  const film = new (asc.definition(name))();
  const heard: string[] = [];
  // A submitted form is noted as "page" here, and leads nowhere.
  HTMLFormElement.prototype.submit = () => heard.push("page");
  for (const type of ["SponsorIntroPlay", "click"]) {
    film.addEventListener(type, (event: Event) => heard.push(event.type));
  }
  stage.addChild(film);
  stage._clock.advance(400, false);
  const waitsAt = film.currentFrame;
  const Press = asc.definition("zovir.events::MouseEvent");
  const button = path.reduce((clip, part) => clip.getChildByName(part) as MovieClip, film);
  // The name is pressed first, since the play button ends the film.
  button.parent!.getChildByName("click_overlay")!.dispatchEvent(new Press("click", true));
  button.dispatchEvent(new Press("click", true));
  const { currentFrame } = film;
  stage.removeChild(film);
  return [waitsAt, currentFrame, ...heard].join(" ");
}

/** What the publisher's page has for the preloader. Runs there before the game does. */
function offerLogo(): void {
  // The callback and `window.progress` share this array, so the test can read the last percentage.
  // The address from getLogoUrl goes before the edition's own in JuboLogo.
  const progress: number[] = [];
  const getLogoUrl = () => "icons/100.png";
  const setPreloaderProgress = (percent: number) => progress.push(percent);
  Object.assign(window, { progress, getLogoUrl, setPreloaderProgress });
}

const PLAY = [352, 373] as const;
const REPLAY = [583, 24] as const;
const FRENCH = [377, 212] as const;
const CREDITS = [86, 464] as const;

/** Taps one after the other, from the menu on. */
async function tapFromMenu(game: GamePage, ...places: (readonly [number, number])[]) {
  await game.page.evaluate(() => asc.definition("VurArev::Game").iAm?.goScreenMenu());
  for (const place of places) {
    // Lets the screen change before the next tap, which would otherwise meet the old one.
    await game.run(2);
    await game.tap(...place);
  }
  await game.run(2);
}

/** Wins the level for a player whom the publisher's page names, with scores kept at the host. */
function winFor(host: string): void {
  asc.definition("FostikApi").initWithZovirVars({
    user_id: "12",
    game_id: "x",
    player_name: 'Ann "A"',
    save_data_url: `http://${host}/save`,
  });
  asc.definition("VurArev::Game").iAm?.trackLevelGood(30);
}

/** The publisher's page names a level by its saved number at the start. Answers how far the player is, and where. */
function startAt(level: string): number[] {
  const game = asc.definition("VurArev::Game").iAm!;
  Object.assign(game.root.loaderInfo.parameters, { level });
  // Off and on again, the game starts anew and reads the changed parameter.
  game.setEventListeners(false);
  game.setEventListeners(true);
  return [game.doneLevels, game.numberLevel];
}

let site: Site;
beforeAll(async () => {
  site = await buildGame("game/testing/sponsored.ts");
});

test("a publisher's edition begins with its play button, and its server hears of won levels", async () => {
  const asked: string[] = [];
  const game = await GamePage.open({
    ...site,
    async prepare(page) {
      page.on("request", (request) => asked.push(new URL(request.url()).pathname));
      await page.addInitScript(offerLogo);
    },
  });
  const { page } = game;
  const sent: (string | null)[] = [];
  // Answers in place of the servers and keeps the host with what was sent. The header is needed
  // because the page comes from another origin.
  await page.context().route("http://*.test/save", (route) => {
    sent.push(`${new URL(route.request().url()).host} ${route.request().postData()}`);
    return route.fulfill({ headers: { "access-control-allow-origin": "*" } });
  });
  await game.drive();
  // Loading takes an unknown time, so the tap is repeated until the game exists.
  const begins = async (): Promise<boolean> => {
    await game.run(10);
    await game.tap(285, 335);
    return page.evaluate(() => Boolean(asc.definition("VurArev::Game").iAm));
  };
  await expect.poll(begins, { timeout: 30_000 }).toBe(true);
  await expect.poll(() => asked).toContain("/icons/100.png");
  await tapFromMenu(game, PLAY, REPLAY);
  await tapFromMenu(game, PLAY);
  // The first three come from the start. Play and replay give one "Play" and two comics; the
  // second visit to the menu adds one of each.
  expect(await page.evaluate(() => counted)).toEqual([
    "beginGame",
    "trackTrusk GameStart",
    "trackSumbrel start false",
    "Play",
    "alert > begin comix",
    "alert > begin comix",
    "Play",
    "alert > begin comix",
  ]);
  await tapFromMenu(game, FRENCH, CREDITS);
  const credits = await page.evaluate(() => {
    const { currentScreen } = asc.definition("VurArev::Game").iAm!;
    return currentScreen.contributor1_txt.text;
  });
  expect(credits).toBe("Histoire et niveaux");
  expect(await page.evaluate(() => progress.at(-1))).toBe(100);
  await page.evaluate(() => {
    // SponsorScores reads the sponsor at each win, so the change works without a new start.
    settings.sponsorBranding.sponsor = "fostik";
  });
  // The level is won once for each host, yet one request is expected, and it has to name
  // scores.test.
  for (const host of ["foreign.test", "scores.test"]) await page.evaluate(winFor, host);
  await game.run(5);
  await expect.poll(() => sent.length).toBe(1);
  // 700 - 30 seconds makes 670. The text "12" has become a number, and "x", which is none, has
  // become 0.
  const record = '{"user_id":12,"score":670,"game_id":0,"level":1,"player_name":"Ann \\"A\\""}';
  expect(decodeURIComponent(sent[0] ?? "")).toBe(`scores.test data=${record}`);
  await page.evaluate(() => asc.definition("VurArev::Game").iAm!.passLevel(9, true));
  // Progress only grows, whatever the page knows.
  expect(await page.evaluate(startAt, "3")).toEqual([10, placeOf("chain-of-friends")]);
  const later = placeOf("lift-boy");
  expect(await page.evaluate(startAt, "12")).toEqual([later, later]);
  const told = await page.evaluate(() => {
    const [main, { deltaX }] = [asc.definition("Main"), asc.definition("Cor")];
    const { partNo } = asc.definition("VurArev::Game");
    const { sponsor } = asc.definition("Preloader").sponsorBranding;
    return [main.corX(0) === deltaX, main.gameStarted, partNo, sponsor];
  });
  expect(told, "what is found by name").toEqual([true, true, 1, "fostik"]);
  // Each press opens one page at most, and play none.
  const films = {
    ad_pelbo_main: ["main", "btn_play"],
    kelvane_intro: ["kelvane_main", "kelvaneSplashscreen", "play_button"],
    dranek_intro: ["dranek_main", "dranekSplash", "play_button"],
  };
  const ends: string[] = [];
  // Flattened, an entry is the film's name followed by the path to its button, as playFilm takes
  // it.
  for (const film of Object.entries(films)) ends.push(await page.evaluate(playFilm, film.flat()));
  // Each reads: frame where it waits, frame at the end, then what was heard. The first film stays
  // at 169 and reports its play button; the other two go from 1 to 2 and report no event. None
  // lets a click through to the film's listener.
  expect(ends).toEqual(["169 169 page SponsorIntroPlay", "1 2 page", "1 2 page"]);
  expect(game.faults).toEqual([]);
  await game.close();
});

/** There has to be room for both lines of the loading screen's number. */
function seesNumber(): boolean {
  const stage = asc.definition("zovir.display::Stage").current;
  const preloader = (stage.getChildAt(0) as Sprite).getChildAt(0) as Preloader;
  const { perc_txt } = preloader.load_mc;
  // Two lines are the tallest text that progress writes. The answer is also false once the number
  // is hidden, which the test uses to notice the film.
  perc_txt.text = "Loading\n   45";
  return perc_txt.visible && perc_txt.textHeight < perc_txt.height;
}

test("a film comes in place of the number, and leads to the game", async () => {
  const game = await GamePage.open(site, undefined, "?edition=dranek");
  await game.drive();
  await game.run(1);
  expect(await game.page.evaluate(seesNumber)).toBe(true);
  const mode = () => asc.definition("zovir.display::Stage").current.scaleMode;
  expect(await game.page.evaluate(mode), "names keep their shape").toBe("showAll");
  const isStillSeen = async (): Promise<boolean> => {
    await game.run(10);
    return game.page.evaluate(seesNumber);
  };
  await expect.poll(isStillSeen, { timeout: 30_000 }).toBe(false);
  await game.run(30);
  await game.tap(325, 354);
  // After the film's button the studio's splash still has to pass before the game is made.
  await game.run(120);
  await expect
    .poll(() => game.page.evaluate(() => Boolean(asc.definition("VurArev::Game").iAm)))
    .toBe(true);
  expect(game.faults).toEqual([]);
  await game.close();
});
