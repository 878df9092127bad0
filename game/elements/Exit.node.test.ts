/*
 * Plays small levels in the built game and checks how an exit greets heroes and ends the level.
 * All tests share one game page, and each begins by opening its own level, with Big far away so
 * that it cannot end too early. They then step the frames and read the state from inside the page.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { buildGame, GamePage } from "../testing/GamePage";

interface PageElement {
  readonly classS: string;
  readonly shownAnimation: string;
  readonly x: number;
  contactMySwitch(on: boolean): void;
  setPos(place: { x: number; y: number }): void;
}
declare const asc: {
  definition(name: "VurArev::WorkZone"): {
    iAm: { levelComplete: string; wumbas: PageElement[]; physObjs: PageElement[] };
  };
};

const LEVEL = 2;
const GROUND = '<aBlock x="365" y="465" scaleX="14.6" scaleY="1.4" myDensity="0"/>';

let game: GamePage;

beforeAll(async () => {
  game = await GamePage.openDriven(await buildGame());
});
afterAll(() => game?.close());

/** Big stands far from the exit, Slim and Mini at it. */
async function open(attributes: string, slim = 540, mini = 580): Promise<void> {
  await game.openLevel(
    LEVEL,
    `<world backFrame="17">${GROUND}<exit x="560" y="430" ${attributes}/>
      <wumbaBig x="200" y="408"/><wumbaSlim x="${slim}" y="419"/><wumbaMini x="${mini}" y="418"/></world>`,
  );
  await game.run(4);
}

/**
 * The callback runs in the page, so it holds its own numbers: 560 is the exit's x.
 */
const bringBig = (): Promise<void> =>
  game.page.evaluate(() => {
    const { wumbas } = asc.definition("VurArev::WorkZone").iAm;
    wumbas.find(({ classS }) => classS === "wumbaBig")!.setPos({ x: 560, y: 408 });
  });

const look = () =>
  game.page.evaluate(() => {
    const { levelComplete, wumbas } = asc.definition("VurArev::WorkZone").iAm;
    const cheering = wumbas.filter(({ shownAnimation }) => shownAnimation === "victory");
    return { end: levelComplete, cheering: cheering.map(({ classS }) => classS) };
  });

test("who stands where it appears is greeted, and the level ends with the last one", async () => {
  // With an id the exit starts hidden, so nobody cheers at first, although Slim and Mini already
  // stand there.
  await open('id="5"');
  expect(await look()).toEqual({ end: "", cheering: [] });
  await game.page.evaluate(() => {
    const { physObjs } = asc.definition("VurArev::WorkZone").iAm;
    physObjs.find(({ classS }) => classS === "exit")!.contactMySwitch(true);
  });
  await game.run(2);
  expect(await look()).toEqual({ end: "", cheering: ["wumbaSlim", "wumbaMini"] });
  await bringBig();
  await game.run(4);
  expect(await look()).toEqual({ end: "win", cheering: ["wumbaBig", "wumbaSlim", "wumbaMini"] });
});

test("who is sent to it last finds room inside, also at a small one", async () => {
  await open('scaleX="0.9"', 587, 558);
  await game.tap(200, 400);
  await game.tap(560, 365);
  await game.run(150);
  expect((await look()).end).toBe("win");
});

// With 0 the old level must still be shown after 10 frames; with 1 the next one is there by then,
// and with 2 within 60.
test.each([
  { noDelay: 0, after: 10, next: LEVEL },
  { noDelay: 1, after: 10, next: LEVEL + 1 },
  { noDelay: 2, after: 60, next: LEVEL + 1 },
])("with noDelay $noDelay, level $next is shown $after frames later", async (row) => {
  await open(`noDelay="${row.noDelay}"`);
  await bringBig();
  await game.run(row.after);
  expect(await game.levelShown()).toBe(row.next);
});

test("from a special one they walk on to the edge, also one after the other", async () => {
  await open('special="1"');
  await game.run(60);
  // Mini starts at 580, so being past 620 proves a walk and not just the starting place. The
  // answers come in the order Big, Slim, Mini.
  const haveLeft = game.page.evaluate(() =>
    asc.definition("VurArev::WorkZone").iAm.wumbas.map(({ x }) => x > 620),
  );
  expect(await haveLeft).toEqual([false, true, true]);
  // The two who walked off still count as guests, so Big alone completes the level.
  await bringBig();
  await game.run(30);
  expect(await game.levelShown()).toBe(LEVEL + 1);
});
