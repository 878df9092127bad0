import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage, type Site } from "../testing/GamePage";

interface Classes {
  definition(name: string): {
    iAm: { numberLevel: number; currentScreen: object; goScreenMenu(): void; stage: object };
  };
}

let site: Site;
const pages: GamePage[] = [];

beforeAll(async () => {
  site = await buildGame();
});
afterAll(() => Promise.all(pages.map((game) => game.close())));

async function open(query: string): Promise<GamePage> {
  const game = await GamePage.open(site, undefined, query);
  pages.push(game);
  await game.page.waitForFunction(() => {
    const { asc } = globalThis as unknown as { asc?: Classes };
    return asc?.definition("VurArev::Game")?.iAm?.stage;
  });
  await game.drive();
  await game.run(2);
  return game;
}

/** The screen that is to be seen, and the level that the player has come to. */
function state({ page }: GamePage): Promise<string> {
  return page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: Classes };
    const { currentScreen, numberLevel } = asc.definition("VurArev::Game").iAm;
    return `${currentScreen.constructor} ${numberLevel}`;
  });
}

/** Taps, and waits for the screen: drawings may still be on their way. */
async function expectAfterTap(game: GamePage, x: number, y: number, shown: string): Promise<void> {
  await game.tap(x, y);
  const afterFrame = (): Promise<string> => game.run(1).then(() => state(game));
  await expect.poll(afterFrame, { timeout: 20_000 }).toBe(shown);
}

const PLAY = [352, 373] as const;
const CLOSE = [590, 25] as const;

test.each([
  { part: 1, level: 8, onNextPage: 14 },
  { part: 2, level: 9, onNextPage: 16 },
])("the screens of part $part lead to each other", async ({ part, level, onNextPage }) => {
  const game = await open(`?part=${part}`);
  await expectAfterTap(game, 86, 464, "[class ScreenCredits] 1");
  await expectAfterTap(game, ...CLOSE, "[class ScreenMenu] 1");
  // Who has not begun has nothing to choose.
  await expectAfterTap(game, ...PLAY, "[class ScreenLevel] 1");
  await game.page.evaluate((level) => {
    const { asc } = globalThis as unknown as { asc: Classes };
    const { iAm } = asc.definition("VurArev::Game");
    iAm.numberLevel = level;
    iAm.goScreenMenu();
  }, level);
  await game.run(1);
  await expectAfterTap(game, ...PLAY, `[class ScreenMapNew] ${level}`);
  await game.tap(254, 138);
  await game.run(20);
  await expectAfterTap(game, 158, 208, `[class ScreenLevel] ${onNextPage}`);
  expect(game.faults).toEqual([]);
});
