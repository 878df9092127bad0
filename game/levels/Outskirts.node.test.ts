/*
 * Checks in a real page how the country around a level is drawn, by looking for dark pixels in
 * single rows of a screenshot. Each test opens its own page with a small level, lets it run, and
 * compares the columns found with where a chain or boulders belong. The build is made once and
 * shared.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage, type Site } from "../testing/GamePage";

interface Thing {
  readonly x: number;
  readonly classS: string;
  setPos(place: { x: number; y: number }): void;
  removeMovie(): void;
}

/** In the page, where its classes are found by name. */
declare const asc: {
  definition(name: "VurArev::WorkZone"): {
    iAm: { readonly physObjs: readonly Thing[] };
  };
};

const CHAIN = '<world backFrame="15"><chain_pirat x="350" y="326" id="1"/></world>';

let site: Site;
const pages: GamePage[] = [];
beforeAll(async () => {
  site = await buildGame();
});
afterAll(() => Promise.all(pages.map((game) => game.close())));

async function open(width: number, height: number, content: string): Promise<GamePage> {
  const game = await GamePage.openDriven(site, { width, height });
  // Noted before the level loads, so that afterAll closes the page even if loading fails.
  pages.push(game);
  await game.openLevel(2, content);
  await game.run(30, true);
  return game;
}

/** Where in a row of the page something dark is, in pixels. */
async function darkIn(game: GamePage, y: number): Promise<number[]> {
  const { width } = game.page.viewportSize()!;
  const picture = await game.page.screenshot({ clip: { x: 0, y, width, height: 1 } });
  // The browser decodes the picture. It comes as an argument because the function runs in the page
  // and sees none of the test's variables.
  return game.page.evaluate(
    async (data) => {
      const image = new Image();
      image.src = data;
      await image.decode();
      const canvas = new OffscreenCanvas(image.width, 1);
      const context = canvas.getContext("2d")!;
      context.drawImage(image, 0, 0);
      const { data: pixels } = context.getImageData(0, 0, image.width, 1);
      // Four bytes a pixel, and the second is green: for x = 2 it is byte 9. Below 90 counts as
      // dark.
      return Array.from({ length: image.width }, (_, x) => x).filter((x) => pixels[4 * x + 1] < 90);
    },
    `data:image/png;base64,${picture.toString("base64")}`,
  );
}

test("above the level a chain goes where its load goes, and with it", async () => {
  const game = await open(650, 900, CHAIN);
  const [before] = await darkIn(game, 100);
  expect(before).toBeGreaterThan(340);
  await game.page.evaluate(() => {
    const [chain] = asc.definition("VurArev::WorkZone").iAm.physObjs;
    chain.setPos({ x: chain.x - 100, y: 326 });
  });
  await game.run(2, true);
  // Moved from 350 to 250, say, it gives 250 - 350 + 100 = 0; smoothed edges may cost a pixel or
  // two.
  expect(Math.abs((await darkIn(game, 100))[0] - before + 100)).toBeLessThan(3);
  await game.page.evaluate(() => {
    asc.definition("VurArev::WorkZone").iAm.physObjs[0].removeMovie();
  });
  await game.run(2, true);
  expect(await darkIn(game, 100)).toEqual([]);
});

test("where land goes on beside a level, boulders stand at its end", async () => {
  const block = (x: number, y: number, scaleX: number, scaleY: number): string =>
    `<aBlock x="${x}" y="${y}" scaleX="${scaleX}" scaleY="${scaleY}" myDensity="0"/>`;
  // On the left on the upper of two floors, on the right there is none.
  const land = block(250, 475, 10, 1) + block(50, 350, 2, 4);
  const game = await open(1000, 500, `<world backFrame="1">${land}</world>`);
  const sides = async (y: number): Promise<boolean[]> => {
    const dark = await darkIn(game, y);
    // The two windows mirror each other on a page 1000 wide: 1000 - 175 = 825, and 1000 - 80 =
    // 920.
    return [dark.some((x) => x > 80 && x < 175), dark.some((x) => x > 825 && x < 920)];
  };
  expect(await sides(235)).toEqual([true, false]);
  expect(await sides(430)).toEqual([false, false]);
});
