/**
 * How long one looks at the map after a tap on a level: `npx tsx bench/firstPicture.ts`. Half of the
 * levels are opened after a while on the map, where the one that the player has come to is drawn ahead.
 */
import { buildGame, GamePage } from "../game/testing/GamePage";
import { watchTextures } from "./watchTextures";

const LEVELS = [4, 8, 12, 16];
const PHONE = { width: 844, height: 390 };
const RATIO = 3;
/** On the map. */
const FRAMES = 72;
const AIM = 50;

interface PageClasses {
  definition(name: "zovir.display::Stage"): {
    current: { _clock: { advance(frames: number, draw: boolean): void } };
  };
  definition(name: "VurArev::Game"): { iAm: { numberLevel: number; goScreenMapNew(): void } };
  definition(name: "zovir.__native.renderer.canvas::CanvasRenderer"): {
    renderGraphics(...all: unknown[]): void;
  };
}

/** Draws one frame; answers its script time and the rasters that were made for it. */
function drawOne(game: GamePage): Promise<{ time: number; rasters: number }> {
  return game.page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: PageClasses };
    const renderer = asc.definition("zovir.__native.renderer.canvas::CanvasRenderer");
    const { renderGraphics } = renderer;
    let rasters = 0;
    renderer.renderGraphics = (...all) => {
      rasters++;
      renderGraphics.apply(renderer, all);
    };
    const start = performance.now();
    asc.definition("zovir.display::Stage").current._clock.advance(1, true);
    renderer.renderGraphics = renderGraphics;
    return { time: performance.now() - start, rasters };
  });
}

async function goToMap(game: GamePage, level: number): Promise<void> {
  await game.page.evaluate((level) => {
    const { asc } = globalThis as unknown as { asc: PageClasses };
    const { iAm } = asc.definition("VurArev::Game");
    iAm.numberLevel = level;
    iAm.goScreenMapNew();
  }, level);
  for (let i = 0; i < FRAMES; i++) await game.run(1, true);
}

const site = watchTextures(await buildGame(), RATIO);
for (const isAhead of [true, false, true, false]) {
  const game = await GamePage.open(site, PHONE);
  game.page.setDefaultTimeout(300_000);
  await game.drive();
  // What is made once for all levels does not count.
  await game.openLevel(2);
  await game.run(1, true);
  for (const level of LEVELS) {
    await goToMap(game, isAhead ? level : level + 1);
    await game.openLevel(level);
    const { time, rasters } = await drawOne(game);
    const how = isAhead ? "drawn ahead" : "another one was expected";
    console.log(`${level}, ${how}: ${time.toFixed(0)} ms of at most ${AIM}, ${rasters} rasters`);
  }
  await game.close();
}
