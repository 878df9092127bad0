/*
 * Drives the built game in a browser page and checks how screens, levels, saves and the log follow
 * from one another. A page is opened with `open`, or by hand where something has to be attached
 * before loading, and `begin` must follow each load or reload before anything else is done. After
 * that the tests advance the game by a number of frames with `run`, tap at positions in the game's
 * own units, or reach through the global `asc` to the running `Game` and `WorkZone`. Results are
 * mostly read as a text of screen class and level number. The pages are gathered in one list and
 * closed together at the end.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import order from "../../assets/levels/part1/order.json";
import order2 from "../../assets/levels/part2/order.json";
import { buildGame, GamePage, type Site } from "../testing/GamePage";

type Ending = "onCompleteLevel" | "completeLevelLater" | "onLoose";

/**
 * The little of the page's global `asc` that the tests touch. The overload for `WorkZone` has to
 * come first: TypeScript takes the first one that matches, and the general one accepts any string.
 */
interface Classes {
  definition(name: "VurArev::WorkZone"): {
    iAm: Record<Ending, (delay?: number) => void> & {
      unlocked: Set<string>;
      levelXml: { attribute(name: string): object };
    };
  };
  definition(name: string): {
    iAm: {
      numberLevel: number;
      currentScreen: object;
      is_music: boolean;
      saver: { setData(key: string, value: number): void };
      connectUser(user: { getData(): null; setData(): void }): void;
      isWon(level: number): boolean;
      goScreenMenu(): void;
      createLevelsMap(): object[][];
      gotoSponsor(kind: string): void;
      stage: object;
    };
  };
}

let site: Site;
const pages: GamePage[] = [];

beforeAll(async () => {
  site = await buildGame();
});
afterAll(() => Promise.all(pages.map((game) => game.close())));

async function open(query: string): Promise<GamePage> {
  const game = await GamePage.openDriven(site, undefined, query);
  // Listed before `begin`, so that a page whose start fails is closed as well.
  pages.push(game);
  await begin(game);
  return game;
}

async function begin(game: GamePage): Promise<void> {
  // Polls until the game has a stage. `asc` and the instance may both be missing early in loading,
  // hence the optional steps; without them the first poll would throw instead of waiting.
  await game.page.waitForFunction(() => {
    const { asc } = globalThis as unknown as { asc?: Classes };
    return asc?.definition("VurArev::Game")?.iAm?.stage;
  });
  await game.drive();
  await game.run(2);
}

/** The player's account answers, which may take long. The save is read again then. */
function connectAccount({ page }: GamePage): Promise<void> {
  return page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: Classes };
    asc.definition("VurArev::Game").iAm.connectUser({ getData: () => null, setData() {} });
  });
}

/** Ends the level that is played; "later" in a second. */
function end({ page }: GamePage, how: Ending = "onCompleteLevel"): Promise<void> {
  // The function runs inside the page and cannot see variables of the test, so `how` is handed
  // over as an argument.
  return page.evaluate((how) => {
    const { asc } = globalThis as unknown as { asc: Classes };
    const { iAm } = asc.definition("VurArev::WorkZone");
    if (how === "completeLevelLater") iAm[how](1000);
    else iAm[how]();
  }, how);
}

/** The screen that is to be seen, and the level that the player has come to. */
function state({ page }: GamePage): Promise<string> {
  // Gives a text such as "[class ScreenMenu] 1", so that one comparison covers both the screen and
  // the level.
  return page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: Classes };
    const { currentScreen, numberLevel } = asc.definition("VurArev::Game").iAm;
    return `${currentScreen.constructor} ${numberLevel}`;
  });
}

/** Taps, and waits for the screen: drawings may still be on their way. */
async function expectAfterTap(game: GamePage, x: number, y: number, shown: string): Promise<void> {
  // Taps once and then runs one frame per attempt until the text matches or 20 seconds are over.
  // Tapping again at each attempt could hit a button of the screen that has just opened.
  await game.tap(x, y);
  const afterFrame = (): Promise<string> => game.run(1).then(() => state(game));
  await expect.poll(afterFrame, { timeout: 20_000 }).toBe(shown);
}

const LAST = Object.keys(order).length;
const PLAY = [352, 373] as const;
/**
 * About the middle of the close button at its drawn size: 571 + 39 / 2 = 590.5 across and 5 + 39 /
 * 2 = 24.5 down.
 */
const CLOSE = [590, 25] as const;
/** Of a comic. */
const SKIP = [532, 29] as const;
const SKIP_LEVEL = [543, 24] as const;
const EXIT = [623, 24] as const;

/** From the menu of a part that has not begun, around to the menu again. */
async function visitScreens(game: GamePage): Promise<void> {
  // The first of the second page, and the second of the third.
  const [level, onNextPage] = await game.page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: Classes };
    const [first, second] = asc.definition("VurArev::Game").iAm.createLevelsMap();
    // Levels count from 1 and the lists are pages of the map. With nine levels on each of the
    // first two pages this gives 10 and 20.
    return [first.length + 1, first.length + second.length + 2];
  });
  // The credits button stands second in the left row, with its middle at 12.5 + 47 + 9.5 + 17 =
  // 86.
  await expectAfterTap(game, 86, 464, "[class ScreenCredits] 1");
  await expectAfterTap(game, ...CLOSE, "[class ScreenMenu] 1");
  // Who has not begun has nothing to choose.
  await expectAfterTap(game, ...PLAY, "[class ScreenLevel] 1");
  // From a level beyond the first, the same play button leads to the map instead of straight into
  // a level.
  await openMenu(game, level);
  await expectAfterTap(game, ...PLAY, `[class ScreenMapNew] ${level}`);
  // The first tap leads on to the next page of the map; 20 frames pass before the second tap picks
  // a level there.
  await game.tap(254, 138);
  await game.run(20);
  await expectAfterTap(game, 158, 208, `[class ScreenLevel] ${onNextPage}`);
  await openMenu(game, level);
}

async function openMenu(game: GamePage, level: number): Promise<void> {
  await game.page.evaluate((level) => {
    const { asc } = globalThis as unknown as { asc: Classes };
    const { iAm } = asc.definition("VurArev::Game");
    // Sets the level directly, without playing up to it, and then builds the menu anew so that it
    // starts from that level.
    iAm.numberLevel = level;
    iAm.goScreenMenu();
  }, level);
  await game.run(1);
}

test("the screens of each part lead to each other, and music that was turned off stays off", async () => {
  const game = await open("?part=1&npa=1&user_id=7");
  await visitScreens(game);
  // Turns the music off: the switch is first in the left row, with its middle at 12.5 + 47 / 2 =
  // 36.
  await game.tap(36, 464);
  await game.page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: Classes };
    asc.definition("VurArev::Game").iAm.gotoSponsor("3wumbas2");
  });
  await game.page.waitForURL(/part=2/);
  // Changing the part replaces that one value in the address and keeps the others with their
  // order.
  expect(new URL(game.page.url()).search).toBe("?part=2&npa=1&user_id=7");
  // The other part is a new page load, so waiting for the game and driving it start over.
  await begin(game);
  const isHeard = game.page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: Classes };
    return asc.definition("VurArev::Game").iAm.is_music;
  });
  expect(await isHeard).toBe(false);
  // The walk expects level 1 at its start, so it would fail here if the level reached in the first
  // part were carried over.
  await visitScreens(game);
  expect(game.faults).toEqual([]);
});

test("the log tells how a visit went", async () => {
  const log: string[] = [];
  // Handed over with the site so that the listener is there before the page loads; `open` would
  // attach it too late for the first lines.
  const prepare = async (page: GamePage["page"]): Promise<void> => {
    page.on("console", (message) => log.push(message.text()));
  };
  const game = await GamePage.openDriven({ ...site, prepare });
  pages.push(game);
  await begin(game);
  // This tap also writes the line that begins with "true -----": no play has been counted yet, and
  // the level is still 1.
  await expectAfterTap(game, 86, 464, "[class ScreenCredits] 1");
  await expectAfterTap(game, ...CLOSE, "[class ScreenMenu] 1");
  await game.openLevel(2, '<world backFrame="4"/>');
  await game.run(26);
  await end(game);
  await connectAccount(game);
  await game.run(60);
  const lines = [
    "1, 1",
    "userName is null",
    "загрузка из встроенного XML",
    /^isSkipTracking (true|false)$/,
    "Varnok.startGameAsync",
    /^true ----- (true|false) ----------- 1$/,
    "New Screen Menu Created",
    "levelStart",
    "level end. Result: abandon",
    /^trackLevelGood 4 [1-9]$/,
  ];
  // Texts must match a whole line, patterns are tested against it. The order of the lines is not
  // checked.
  const isThere = (line: string | RegExp): boolean =>
    log.some((one) => (typeof line === "string" ? one === line : line.test(one)));
  // Compares the missing lines with an empty list, so a failure names them.
  expect(lines.filter((line) => !isThere(line))).toEqual([]);
});

test("a level is won once and for good, whatever happens before the next one begins", async () => {
  const game = await open("");
  const win = async () => {
    await game.openLevel(2, '<world backFrame="1"/>');
    await game.run(2);
    await end(game);
  };
  await win();
  // The player loads the page again.
  for (const keys of ["Control+r", "Meta+r"]) await game.page.keyboard.press(keys);
  await game.page.reload();
  await begin(game);
  // Level 2 was won just before the reload, and the game comes back with 3, so the win is saved at
  // once and not when the next level begins.
  expect(await state(game)).toBe("[class ScreenMenu] 3");
  await win();
  await connectAccount(game);
  await game.run(240);
  // The same level is won again and the save read again in between. Counting the win twice would
  // lead to 4.
  expect(await game.levelShown()).toBe(3);
});

test("who leaves a comic that is over comes to the map, not to the next level", async () => {
  const game = await open("");
  await game.openLevel(1);
  await end(game);
  await game.run(38);
  await game.tap(...EXIT);
  await game.run(20);
  expect(await state(game)).toBe("[class ScreenMapNew] 2");
});

test("who skips a level or passes it by on the map has not won it, unless he had before", async () => {
  const game = await open("");
  const reports: string[] = [];
  game.page.on("console", (message) => {
    if (message.text().startsWith("trackLevelGood")) reports.push(message.text());
  });
  const level = '<world backFrame="1"/>';
  const won = (): Promise<number[]> =>
    game.page.evaluate(() => {
      const { asc } = globalThis as unknown as { asc: Classes };
      const { iAm } = asc.definition("VurArev::Game");
      return [1, 2, 3, 4, 5, 6].filter((level) => iAm.isWon(level));
    });
  // Without endings the level is left running, ready to be skipped; with several, they follow one
  // another in the same level.
  const play = async (number: number, ...ends: Ending[]) => {
    await game.openLevel(number, level);
    await game.run(2);
    for (const how of ends) await end(game, how);
  };
  const skip = async () => {
    await game.tap(...SKIP_LEVEL);
    await game.run(2);
    return game.levelShown();
  };
  await play(4, "onCompleteLevel");
  expect(await won()).toEqual([4]);
  await play(5);
  expect(await skip()).toBe(6);
  // A lost level can be skipped like a running one, and neither counts as won.
  await play(5, "onLoose");
  expect(await skip()).toBe(6);
  // Level 4 is still the one win, and up to here no `trackLevelGood` line has been written.
  expect([await won(), reports]).toEqual([[4], []]);
  await play(5, "onCompleteLevel");
  expect(await won()).toEqual([4, 5]);
  // The win has yet to show.
  await play(6, "completeLevelLater");
  // The win is due in a second and the skip comes first. It counts all the same: level 6 is among
  // those won below.
  expect(await skip()).toBe(7);
  expect([await won(), reports.length]).toEqual([[4, 5, 6], 1]);
  // Here a loss follows while the win is still due. The win stands, and after 60 frames level 3 is
  // still shown.
  await play(3, "completeLevelLater", "onLoose");
  await game.run(60);
  expect([await won(), await game.levelShown()]).toEqual([[3, 4, 5, 6], 3]);
});

test("a level that comes in between moves those after it, and saved games know them still", async () => {
  const game = await open("");
  const opened = async (level: number): Promise<object> => {
    await game.openLevel(level);
    return game.page.evaluate(() => {
      const { asc } = globalThis as unknown as { asc: Classes };
      const { levelXml, unlocked } = asc.definition("VurArev::WorkZone").iAm;
      // Name and set are turned into plain text and an array, which can be passed from the page to
      // the test and compared there.
      return { name: `${levelXml.attribute("name")}`, unlocked: [...unlocked] };
    });
  };
  const comeBack = async (): Promise<string> => {
    await game.page.reload();
    await begin(game);
    return state(game);
  };
  const before = await opened(LAST - 1);
  // The value 1.5 puts the new level right behind the one with 1, so it becomes level 2 and each
  // later one moves up by one. If the text were not found, the script would stay as it is and the
  // next expectation would fail.
  const script = site.script.replace('"carried-off": 1,', '"carried-off": 1, "bath-time": 1.5,');
  await game.page.route("**/Wumbas.js", (route) => route.fulfill({ body: script }));
  // The save was made at `LAST - 1`, and the same level now has the number `LAST`. A save that
  // kept bare numbers would come back one level too early.
  expect(await comeBack()).toBe(`[class ScreenMenu] ${LAST}`);
  expect(await opened(LAST)).toEqual(before);
  expect(await opened(2)).toEqual({ name: "Bath Time", unlocked: [] });
  expect(await comeBack()).toBe("[class ScreenMenu] 2");
  // The last comic is still the last.
  await opened(LAST + 1);
  await game.tap(...SKIP);
  await game.run(60);
  expect(await state(game)).toBe("[class ScreenMenu] 1");
});

test("who had finished the story before it got its last page is led to it, once", async () => {
  const game = await open("?part=2");
  const last = Object.keys(order2).length;
  await game.page.evaluate((done) => {
    const { asc } = globalThis as unknown as { asc: Classes };
    // Looks like the save of someone who finished when the part was one level shorter.
    asc.definition("VurArev::Game").iAm.saver.setData("doneLevels", done);
  }, last - 1);
  await game.page.reload();
  await begin(game);
  await expectAfterTap(game, ...PLAY, `[class ScreenLevel] ${last}`);
  await game.tap(...SKIP);
  await game.run(60);
  // Once the last page has been seen the story starts over: the level is 1, and play opens it
  // instead of leading to the last page again.
  expect(await state(game)).toBe("[class ScreenMenu] 1");
  await expectAfterTap(game, ...PLAY, "[class ScreenLevel] 1");
});

test("the way to the second part draws attention to itself once the first is over", async () => {
  const game = await open("");
  const sizes = async (): Promise<Set<number>> => {
    const seen = new Set<number>();
    // Takes 24 samples, three frames apart, so 72 frames in all. A button at rest gives one
    // distinct size, a beckoning one gives many.
    for (let i = 0; i < 24; i++) {
      await game.run(3);
      const size = game.page.evaluate(() => {
        const { asc } = globalThis as unknown as { asc: Classes };
        const menu = asc.definition("VurArev::Game").iAm.currentScreen;
        return (menu as { play3wumbas2_btn: { scaleX: number } }).play3wumbas2_btn.scaleX;
      });
      seen.add(await size);
    }
    return seen;
  };
  await openMenu(game, 1);
  // It grows for a moment, in any case.
  await game.run(60);
  expect((await sizes()).size).toBe(1);
  // Opening the last level is enough for the story to count as over; it is not played to its end.
  await game.openLevel(LAST);
  await openMenu(game, 1);
  await game.run(60);
  expect((await sizes()).size).toBeGreaterThan(5);
});
