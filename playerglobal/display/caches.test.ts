/*
 * Draws real frames into a small context and checks when display objects gain, share and lose
 * their cached textures. Each test puts objects on a fresh stage, draws, changes one thing and
 * draws again; the answer of `drawFrame` tells whether the change led to new drawing. The age of a
 * cache is counted in frames, so the tests move the frame number on instead of waiting.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { BitmapFilter } from "../filters/BitmapFilter";
import { BitmapData } from "../render/BitmapData";
import { frameClock } from "../render/frameClock";
import { openContext } from "../render/testing";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { registeredSWFs } from "../swf/usage";
import { Bitmap } from "./Bitmap";
import { sweepCaches } from "./cachedObjects";
import { currentStage } from "./currentStage";
import { DisplayObjectContainer } from "./DisplayObjectContainer";
import { setPublicScope } from "./dirty";
import type { Rectangle } from "./geometry/Rectangle";
import type { Stage } from "./Stage";
import { bareStage, drawFrame } from "./testing";

let ctx: WebGLContext2D;
let stage: Stage;
beforeEach(() => {
  ctx = openContext(2, 200, 200);
  stage = bareStage();
  registeredSWFs.set(7, "hash");
});
// The registry and the current stage are shared by the whole module graph, so they would leak into
// the next test.
afterEach(() => {
  registeredSWFs.delete(7);
  currentStage.current = null;
  ctx.context().dispose();
});

const square = (color: number): Bitmap => new Bitmap(new BitmapData(20, 20, true, color));

/** An instance of a symbol, as a timeline builds it. */
function decoration(parts: number): DisplayObjectContainer {
  // The scope is 0 only while the parts are built and marked. Changes that a test makes later run
  // under the scope that was there before.
  const scope = setPublicScope(0);
  const container = new DisplayObjectContainer();
  for (let i = 0; i < parts; i++) {
    Object.assign(container.addChild(square(0xff00ff00)), { x: 10 * (i % 5), y: 20 });
  }
  // The UID 7 matches the entry registered before each test. Equal pairs of 7 and 3 make two
  // containers instances of one symbol.
  Object.assign(container.__internal, { __staticContent: 1, __swfUID: 7, __swfTagUID: 3 });
  setPublicScope(scope);
  return container;
}

test("instances of a symbol with many parts share one texture until one is changed", () => {
  // Ten parts are enough for a texture and nine are not, so `small` guards the lower edge.
  const [first, second, small] = [decoration(10), decoration(10), decoration(9)];
  for (const object of [first, second, small]) stage.addChild(object);
  second.x = 50;
  drawFrame(stage, ctx);
  // The shared cache may sit in either field, so both are looked at.
  const cache = first.__internal._contentCache ?? first.__internal._contentCacheSuitable;
  const other = second.__internal._contentCache ?? second.__internal._contentCacheSuitable;
  expect(cache).not.toBeNull();
  expect(other).toBe(cache);
  expect(small.__internal._contentCache).toBeNull();

  // The second instance goes first: its change must not depend on the first having left the cache.
  for (const changed of [second, first]) {
    changed.getChildAt(0).x = 3;
    expect(drawFrame(stage, ctx)).toBe(true);
    expect(changed.__internal._contentCache ?? changed.__internal._contentCacheSuitable).toBeNull();
  }
});

test("unused caches go after their time, and everything of a file that is gone", () => {
  const cached = square(0xff0000ff);
  cached.cacheAsBitmap = true;
  stage.addChild(cached);
  drawFrame(stage, ctx);
  // A hidden object is not drawn, so its cache starts to age.
  cached.visible = false;
  drawFrame(stage, ctx);
  // The steps add up. At 30 frames a second the first goes 59 frames on and the cache stays; one
  // more makes 60 and it goes.
  const ages = [2 * frameClock.frameRate - 1, 1].map((frames) => {
    ctx.frameNumber(frameClock.frame + frames);
    sweepCaches();
    return cached.__internal._cache === null;
  });
  expect(ages).toEqual([false, true]);

  const object = decoration(10);
  let calls = 0;
  object.addEventListener("click", () => calls++);
  stage.addChild(object);
  drawFrame(stage, ctx);
  // The object is still on the stage, yet losing the entry for its UID is enough to dispose of it
  // and its listeners.
  registeredSWFs.delete(7);
  sweepCaches();
  expect([object.__internal.__disposed, object.hasEventListener("click")]).toEqual([true, false]);
});

class Glow extends BitmapFilter {
  constructor(readonly size: number) {
    super();
  }
  override clone(): Glow {
    return new Glow(this.size);
  }
  /**
   * The size is part of the hash, so glows of 4 and 3 are told apart.
   */
  override __getHash(): string {
    return `glow${this.size}`;
  }
  override __bounds(rect: Rectangle): Rectangle {
    return rect.__inflate(this.size, this.size);
  }
}

test("filters make room around an object; the same ones again change nothing", () => {
  const object = square(0xff0000ff);
  object.x = 50;
  object.filters = [new Glow(4), new Glow(3)];
  stage.addChild(object);
  drawFrame(stage, ctx);
  // Both margins, and a pixel on each side.
  expect(object.__internal._cacheDetails!.w).toBe(20 + 2 * (4 + 3 + 1));
  // Assigning what the getter gave must not count as a change, or a program that does so every
  // frame would redraw every frame.
  const same = object.filters;
  object.filters = same;
  expect(drawFrame(stage, ctx)).toBe(false);
  object.filters = null;
  expect(drawFrame(stage, ctx)).toBe(true);
  expect(object.__internal._cache).toBeNull();
});
