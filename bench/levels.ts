/**
 * What each level and each story costs on a phone held across: `npx tsx bench/levels.ts`. For some of them,
 * levels by their part and their number on the map, stories by the names of their files:
 * `npx tsx bench/levels.ts 1:5 2:8 carried-off`. Levels are played by a few taps. Stories are watched, for a
 * tap would open the next level.
 *
 * Measured is the processor time of the page's thread, so that other programs matter little; what the
 * browser does between two frames, as tidying up its memory, doesn't count. Of each frame the shortest
 * time counts in several pages that do the same. The first picture is a frame of its own (aim: 50 ms); no
 * later one shall take more than 8 ms, nor textures more than 32 MB. Glows and shadows are filtered whenever
 * what they surround has changed: three friends, who breathe even while they stand, take about three filters
 * in a frame. What is left in memory once the menu is back grows by the timelines that a level is the first
 * to show, which are kept; levels themselves are not, but for the last two.
 */
import type { CDPSession } from "playwright";
import { buildGame, GamePage } from "../game/testing/GamePage";
import { levelsOf } from "../game/testing/routes";
import { CHROMIUM_ARGS } from "../tools/chromium.mjs";
import { testBrowser } from "../tools/testBrowser";
import { paintNothing } from "./paintNothing";
import { measureTextures, watchTextures } from "./watchTextures";

const RUNS = 3;
const PHONE = { width: 844, height: 390 };
const RATIO = 3;
const ON_THE_MAP = 72;
const FRAMES = 240;
/** In the game's area, one after the other: somebody is always on his way. */
const TAPS = [
  [330, 400],
  [200, 400],
  [420, 300],
  [120, 420],
] as const;
/** Milliseconds. */
const MOST = 8;
const MOST_ALIVE = 2;

interface PageClasses {
  definition(name: "zovir.__native.filters::WDropShadowFilter"): {
    prototype: { __apply(...all: unknown[]): unknown };
  };
  definition(name: "VurArev::Game"): {
    iAm: { numberLevel: number; goScreenMapNew(): void; goScreenMenu(): void };
  };
  definition(name: "VurArev::WorkZone"): { iAm: object };
  definition(name: "zovir.display::Stage"): {
    current: { _clock: { advance(frames: number, draw: boolean): void } };
  };
}

/** What the page keeps for this. */
interface Noted {
  asc: PageClasses;
  filtered: number;
  levels: WeakRef<object>[];
  /** Milliseconds from the beginning of the last frame to its end, whoever had the processor. */
  lasted: number;
}

interface Cost {
  /** Of each frame, in milliseconds. */
  times: number[];
  /** Bytes that were allocated. */
  allocated: number;
  filtered: number;
  textures: number;
  heap: number;
}

const MEGABYTE = 2 ** 20;

/** What the page's thread has worked, in milliseconds, and the bytes of its heap. */
async function read(session: CDPSession): Promise<{ worked: number; heap: number }> {
  const { metrics } = await session.send("Performance.getMetrics");
  const valueOf = (name: string) => metrics.find((metric) => metric.name === name)!.value;
  return { worked: 1000 * valueOf("ThreadTime"), heap: valueOf("JSHeapUsedSize") };
}

function timeFrames(game: GamePage): Promise<void> {
  return game.page.evaluate(() => {
    const noted = globalThis as unknown as Noted;
    const { _clock: clock } = noted.asc.definition("zovir.display::Stage").current;
    const { advance } = clock;
    clock.advance = (...all) => {
      const start = performance.now();
      advance.apply(clock, all);
      noted.lasted = performance.now() - start;
    };
  });
}

function countFilters(game: GamePage): Promise<void> {
  return game.page.evaluate(() => {
    const noted = globalThis as unknown as Noted;
    const { prototype } = noted.asc.definition("zovir.__native.filters::WDropShadowFilter");
    const { __apply: apply } = prototype;
    noted.filtered = 0;
    noted.levels = [];
    prototype.__apply = function (...all) {
      noted.filtered++;
      return apply.apply(this, all);
    };
  });
}

/** As players come to it: what is drawn ahead on the map is there. */
async function openFromMap(game: GamePage, level: number): Promise<void> {
  await game.page.evaluate((level) => {
    const { iAm } = (globalThis as unknown as Noted).asc.definition("VurArev::Game");
    iAm.numberLevel = level;
    iAm.goScreenMapNew();
  }, level);
  for (let i = 0; i < ON_THE_MAP; i++) await game.run(1, true);
  await game.openLevel(level);
  await game.page.evaluate(() => {
    const noted = globalThis as unknown as Noted;
    noted.levels.push(new WeakRef(noted.asc.definition("VurArev::WorkZone").iAm));
    noted.filtered = 0;
  });
}

async function measure(
  game: GamePage,
  session: CDPSession,
  level: number,
  isStory: boolean,
): Promise<Cost> {
  await openFromMap(game, level);
  const times: number[] = [];
  let allocated = 0;
  for (let i = 0; i < FRAMES; i++) {
    const tap = TAPS[(i * (TAPS.length + 1)) / FRAMES - 1];
    if (tap && !isStory) await game.tap(tap[0], tap[1]);
    const before = await read(session);
    await game.run(1, true);
    const after = await read(session);
    const lasted = await game.page.evaluate(() => (globalThis as unknown as Noted).lasted);
    times.push(Math.min(after.worked - before.worked, lasted));
    allocated += Math.max(after.heap - before.heap, 0);
  }
  const filtered = await game.page.evaluate(() => (globalThis as unknown as Noted).filtered);
  const { total: textures } = await measureTextures(game);
  await game.page.evaluate(() => {
    (globalThis as unknown as Noted).asc.definition("VurArev::Game").iAm.goScreenMenu();
  });
  for (let i = 0; i < 4; i++) await game.run(24, true);
  await session.send("HeapProfiler.collectGarbage");
  const { heap } = await read(session);
  return { times, allocated, filtered, textures, heap };
}

function report(name: string, cost: Cost): void {
  const [first, ...times] = cost.times;
  const slow = times.flatMap((time, i) =>
    time > MOST ? [`${i + 1} (${time.toFixed(0)} ms)`] : [],
  );
  times.sort((a, b) => a - b);
  const at = (share: number) => times[Math.floor(share * times.length)].toFixed(1);
  console.log(
    `${name}: first ${first.toFixed(0)} ms, then ${at(0.5)} (95 of 100: ${at(0.95)}); ` +
      `${(cost.filtered / FRAMES).toFixed(1)} filtered, ${(cost.allocated / FRAMES / 1024).toFixed(0)} kB a frame; ` +
      `textures ${cost.textures} MB; left ${(cost.heap / MEGABYTE).toFixed(0)} MB; ` +
      `above ${MOST} ms: ${slow.join(", ") || "none"}`,
  );
}

const chosen = process.argv.slice(2);

/** The part's levels and stories that were asked for, by name. */
async function play(part: number): Promise<Map<string, Cost>> {
  const game = await GamePage.openDriven(site, PHONE, `?part=${part}`, true);
  game.page.setDefaultTimeout(300_000);
  game.seed(1);
  await paintNothing(game);
  await timeFrames(game);
  await countFilters(game);
  const session = await game.page.context().newCDPSession(game.page);
  await session.send("Performance.enable", { timeDomain: "threadTicks" });
  const onMap = await game.levelsOnMap();
  const costs = new Map<string, Cost>();
  for (const [i, file] of levelsOf(part).entries()) {
    const number = onMap.indexOf(i + 1) + 1;
    const name = number > 0 ? `${part}:${number}` : file;
    if (chosen.length > 0 && !chosen.includes(name)) continue;
    costs.set(name, await measure(game, session, i + 1, number === 0));
  }
  const alive = await game.page.evaluate(
    () => (globalThis as unknown as Noted).levels.filter((one) => one.deref()).length,
  );
  if (alive > MOST_ALIVE) console.log(`${alive} levels are still in memory`);
  await game.close();
  return costs;
}

/** With the threads that players have. */
await testBrowser(CHROMIUM_ARGS);
const site = watchTextures(await buildGame(), RATIO);
console.log(
  `Aims: no frame above ${MOST} ms, textures under 32 MB, the first picture within 50 ms.`,
);
for (const part of [1, 2]) {
  const isOfPart = (name: string) => name.startsWith(`${part}:`) || levelsOf(part).includes(name);
  if (chosen.length > 0 && !chosen.some(isOfPart)) continue;
  const runs: Map<string, Cost>[] = [];
  while (runs.length < RUNS) runs.push(await play(part));
  for (const [name, cost] of runs[0]) {
    const times = cost.times.map((_, frame) =>
      Math.min(...runs.map((costs) => costs.get(name)!.times[frame])),
    );
    report(name, { ...cost, times });
  }
}
process.exit();
