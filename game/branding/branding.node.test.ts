import { expect, test } from "vitest";
import { buildGame, GamePage } from "../testing/GamePage";

interface Classes {
  definition(name: "FostikApi"): { initWithZovirVars(parameters: object): void };
  definition(name: "VurArev::Game"): { iAm?: { trackLevelGood(seconds: number): void } };
}

declare const settings: { readonly sponsorBranding: { sponsor: string } };
/** What the publisher's page hears of the loading. */
declare const progress: readonly number[];

test("a publisher's edition begins with its play button, and its server hears of won levels", async () => {
  const asked: string[] = [];
  const site = await buildGame("game/testing/sponsored.ts");
  const game = await GamePage.open({
    ...site,
    async prepare(page) {
      page.on("request", (request) => asked.push(new URL(request.url()).pathname));
      await page.addInitScript(() => {
        const progress: number[] = [];
        const getLogoUrl = () => "icons/100.png";
        const setPreloaderProgress = (percent: number) => progress.push(percent);
        Object.assign(window, { progress, getLogoUrl, setPreloaderProgress });
      });
    },
  });
  const { page } = game;
  const sent: (string | null)[] = [];
  await page.context().route("http://*.test/save", (route) => {
    sent.push(`${new URL(route.request().url()).host} ${route.request().postData()}`);
    return route.fulfill({ headers: { "access-control-allow-origin": "*" } });
  });
  await game.drive();
  const hasGame = (): Promise<boolean> =>
    page.evaluate(() => {
      const { asc } = globalThis as unknown as { asc: Classes };
      return Boolean(asc.definition("VurArev::Game").iAm);
    });
  await expect
    .poll(
      async () => {
        await game.run(10);
        await game.tap(285, 335);
        return hasGame();
      },
      { timeout: 30_000 },
    )
    .toBe(true);
  expect(asked).toContain("/icons/100.png");
  expect(await page.evaluate(() => progress.at(-1))).toBe(100);
  await page.evaluate(() => {
    settings.sponsorBranding.sponsor = "fostik";
  });
  for (const host of ["foreign.test", "scores.test"]) {
    await page.evaluate((host) => {
      const { asc } = globalThis as unknown as { asc: Classes };
      asc.definition("FostikApi").initWithZovirVars({
        user_id: "12",
        game_id: "x",
        player_name: 'Ann "A"',
        save_data_url: `http://${host}/save`,
      });
      asc.definition("VurArev::Game").iAm?.trackLevelGood(30);
    }, host);
  }
  await game.run(5);
  await expect.poll(() => sent.length).toBe(1);
  const record = '{"user_id":12,"score":670,"game_id":0,"level":1,"player_name":"Ann \\"A\\""}';
  expect(decodeURIComponent(sent[0] ?? "")).toBe(`scores.test data=${record}`);
  expect(game.faults).toEqual([]);
  await game.close();
});
