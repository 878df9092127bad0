import { expect, test } from "vitest";
import type { MovieClip, Stage } from "zovir/display";
import type { Event, MouseEvent } from "zovir/events";
import { buildGame, GamePage } from "../testing/GamePage";

/** In the page, where its classes are found by name. */
declare const asc: Classes;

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
    };
    partNo: number;
  };
  definition(name: "zovir.display::Stage"): { current: Stage };
  definition(name: "zovir.events::MouseEvent"): new (type: string) => MouseEvent;
  definition(symbol: string): new () => MovieClip;
}

declare const settings: { readonly sponsorBranding: { sponsor: string } };
declare const counted: readonly string[];
/** What the publisher's page hears of the loading. */
declare const progress: readonly number[];

/** A film from a publisher's library: it waits at its play button, which ends it. */
function playIntro([name, ...button]: readonly string[]): string {
  const stage = asc.definition("zovir.display::Stage").current;
  const intro = new (asc.definition(name))();
  const heard: string[] = [];
  intro.addEventListener("SponsorIntroPlay", ({ type }: Event) => heard.push(type));
  stage.addChild(intro);
  stage._clock.advance(400, false);
  const waitsAt = intro.currentFrame;
  const Press = asc.definition("zovir.events::MouseEvent");
  button
    .reduce((clip, part) => clip.getChildByName(part) as MovieClip, intro)
    .dispatchEvent(new Press("click"));
  const { currentFrame } = intro;
  stage.removeChild(intro);
  return [waitsAt, currentFrame, ...heard].join(" ");
}

/** What the publisher's page has for the preloader. Runs there before the game does. */
function offerLogo(): void {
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

test("a publisher's edition begins with its play button, and its server hears of won levels", async () => {
  const asked: string[] = [];
  const site = await buildGame("game/testing/sponsored.ts");
  const game = await GamePage.open({
    ...site,
    async prepare(page) {
      page.on("request", (request) => asked.push(new URL(request.url()).pathname));
      await page.addInitScript(offerLogo);
    },
  });
  const { page } = game;
  const sent: (string | null)[] = [];
  await page.context().route("http://*.test/save", (route) => {
    sent.push(`${new URL(route.request().url()).host} ${route.request().postData()}`);
    return route.fulfill({ headers: { "access-control-allow-origin": "*" } });
  });
  await game.drive();
  const begins = async (): Promise<boolean> => {
    await game.run(10);
    await game.tap(285, 335);
    return page.evaluate(() => Boolean(asc.definition("VurArev::Game").iAm));
  };
  await expect.poll(begins, { timeout: 30_000 }).toBe(true);
  await expect.poll(() => asked).toContain("/icons/100.png");
  await tapFromMenu(game, PLAY, REPLAY);
  await tapFromMenu(game, PLAY);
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
    settings.sponsorBranding.sponsor = "fostik";
  });
  for (const host of ["foreign.test", "scores.test"]) await page.evaluate(winFor, host);
  await game.run(5);
  await expect.poll(() => sent.length).toBe(1);
  const record = '{"user_id":12,"score":670,"game_id":0,"level":1,"player_name":"Ann \\"A\\""}';
  expect(decodeURIComponent(sent[0] ?? "")).toBe(`scores.test data=${record}`);
  const told = await page.evaluate(() => {
    const [main, { deltaX }] = [asc.definition("Main"), asc.definition("Cor")];
    const { partNo } = asc.definition("VurArev::Game");
    const { sponsor } = asc.definition("Preloader").sponsorBranding;
    return [main.corX(0) === deltaX, main.gameStarted, partNo, sponsor];
  });
  expect(told, "what is found by name").toEqual([true, true, 1, "fostik"]);
  const splash = ["kelvane_main", "kelvaneSplashscreen", "play_button"];
  expect(await page.evaluate(playIntro, ["ad_pelbo_main", "main", "btn_play"])).toBe(
    "169 169 SponsorIntroPlay",
  );
  expect(await page.evaluate(playIntro, ["kelvane_intro", ...splash])).toBe("1 2");
  expect(game.faults).toEqual([]);
  await game.close();
});
