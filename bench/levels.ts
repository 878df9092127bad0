/**
 * What each level costs: `npx tsx bench/levels.ts`. Script time of a movie frame (aims: 4 ms in the
 * middle, 10 ms for 95 of 100), the same with its drawing (aim: no frame above 8 ms), how many glows
 * and shadows are filtered in a frame (aim: one for each friend in every second frame, so 1.5), then
 * what is left of the level in memory once the menu is back. The heap grows by the timelines that a
 * level is the first to show, which are kept; levels themselves are not, but for the last two.
 */
import order1 from "../assets/levels/part1/order.json";
import order2 from "../assets/levels/part2/order.json";
import { buildGame, GamePage } from "../game/testing/GamePage";
import { measureTextures, watchTextures } from "./watchTextures";

const FRAMES = 240;
const DRAWN = 48;
/** In the game's area: somebody is always on his way. */
const TAPS = [
  [330, 400],
  [200, 400],
  [420, 300],
  [120, 420],
] as const;

/** With its drawing, a frame takes at most so many milliseconds. */
const MOST = 8;

interface PageClasses {
  definition(name: "zovir.__native.filters::WDropShadowFilter"): {
    prototype: { __apply(...all: unknown[]): unknown };
  };
  definition(name: "zovir.display::Stage"): {
    current: { _clock: { advance(frames: number, draw: boolean): void } };
  };
  definition(name: "VurArev::Game"): { iAm: { goScreenMenu(): void } };
  definition(name: "VurArev::WorkZone"): { iAm: object };
}

function time(game: GamePage, frames: number): Promise<number[]> {
  return game.page.evaluate((frames) => {
    const { asc } = globalThis as unknown as { asc: PageClasses };
    const clock = asc.definition("zovir.display::Stage").current._clock;
    return Array.from({ length: frames }, () => {
      const start = performance.now();
      clock.advance(1, false);
      return performance.now() - start;
    });
  }, frames);
}

interface Drawn {
  /** Of 100 frames. */
  readonly slow: number;
  readonly filtered: number;
}

function draw(game: GamePage, frames: number): Promise<Drawn> {
  return game.page.evaluate(
    ({ frames, most }) => {
      const { asc } = globalThis as unknown as { asc: PageClasses };
      const clock = asc.definition("zovir.display::Stage").current._clock;
      const { prototype } = asc.definition("zovir.__native.filters::WDropShadowFilter");
      const { __apply: apply } = prototype;
      let filtered = 0;
      prototype.__apply = function (...all) {
        filtered++;
        return apply.apply(this, all);
      };
      let slow = 0;
      for (let i = 0; i < frames; i++) {
        const start = performance.now();
        clock.advance(1, true);
        if (performance.now() - start > most) slow++;
      }
      prototype.__apply = apply;
      return { slow: Math.round((100 * slow) / frames), filtered: filtered / frames };
    },
    { frames, most: MOST },
  );
}

async function backToMenu(game: GamePage): Promise<void> {
  await game.page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: PageClasses };
    asc.definition("VurArev::Game").iAm.goScreenMenu();
  });
  for (let i = 0; i < 4; i++) await game.run(24, true);
}

async function heap(game: GamePage): Promise<number> {
  const session = await game.page.context().newCDPSession(game.page);
  await session.send("HeapProfiler.collectGarbage");
  const { usedSize } = await session.send("Runtime.getHeapUsage");
  await session.detach();
  return Math.round(usedSize / 2 ** 20);
}

const MOST_ALIVE = 2;

interface Noted {
  levels?: WeakRef<object>[];
}

/** Remembers the level shown, without holding it. */
function noteLevel(game: GamePage): Promise<void> {
  return game.page.evaluate(() => {
    const { asc } = globalThis as unknown as { asc: PageClasses };
    const noted = globalThis as Noted;
    noted.levels ??= [];
    noted.levels.push(new WeakRef(asc.definition("VurArev::WorkZone").iAm));
  });
}

/** To be asked after `heap`, which collects what nobody holds. */
const countLevels = (game: GamePage): Promise<number> =>
  game.page.evaluate(() => (globalThis as Noted).levels!.filter((one) => one.deref()).length);

const site = watchTextures(await buildGame(), 1);
for (const [i, order] of [order1, order2].entries()) {
  const part = i + 1;
  const game = await GamePage.open(site, undefined, `?part=${part}`);
  await game.drive();
  console.log(
    `part ${part}: level, ms a frame (median, 95th percentile), % of drawn frames above ${MOST} ms, ` +
      "filtered in a frame, MB of heap, of textures",
  );
  for (let level = 1; level <= Object.keys(order).length; level++) {
    await game.openLevel(level);
    await noteLevel(game);
    await game.run(24, true);
    const times: number[] = [];
    for (const [x, y] of TAPS) {
      await game.tap(x, y);
      times.push(...(await time(game, FRAMES / TAPS.length)));
    }
    times.sort((a, b) => a - b);
    const at = (share: number) => times[Math.floor(share * times.length)].toFixed(2).padStart(6);
    const { slow, filtered } = await draw(game, DRAWN);
    const drawn = `${String(slow).padStart(3)} ${filtered.toFixed(1)}`;
    await backToMenu(game);
    const { total } = await measureTextures(game);
    const script = `${at(0.5)} ${at(0.95)}`;
    console.log(`${String(level).padStart(2)} ${script} ${drawn} ${await heap(game)} ${total}`);
  }
  console.log(`levels still in memory: ${await countLevels(game)} of at most ${MOST_ALIVE}`);
  await game.close();
}
