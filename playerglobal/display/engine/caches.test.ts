/*
 * Checks the texture caches of display objects from outside: the tests put objects on a bare
 * stage, draw frames, and look at the cache fields or at the pixels read back. Time is simulated
 * by raising the frame number, and where caches must age the tests call `sweepCaches` themselves.
 * What `drawFrame` returns tells whether the picture had to change, which several tests use to
 * show that a change is noticed once and then done with.
 */
import { afterEach, beforeEach, expect, onTestFinished, test } from "vitest";
import "../../filters/fillSlots";
import { BitmapFilter } from "../../filters/BitmapFilter";
import { DropShadowFilter } from "../../filters/DropShadowFilter";
import { WTextureBase } from "../../gpu/textures/WTextureBase";
import { WContext3D } from "../../gpu/WContext3D";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { frameClock } from "../../render/frameClock";
import { openContext, readPicture } from "../../render/testing";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { SWF } from "../../swf/SWF";
import { registeredSWFs } from "../../swf/usage";
import { Bitmap } from "../Bitmap";
import { currentStage } from "../currentStage";
import { DisplayObjectContainer } from "../DisplayObjectContainer";
import { Rectangle } from "../geometry/Rectangle";
import { Graphics } from "../graphics/Graphics";
import { Sprite } from "../Sprite";
import type { Stage } from "../Stage";
import { bareStage, drawFrame } from "../testing";
import { cachedObjects, sweepCaches } from "./cachedObjects";
import { setPublicScope } from "./dirty";

let ctx: WebGLContext2D;
let stage: Stage;
beforeEach(() => {
  ctx = openContext(2, 200, 200);
  stage = bareStage();
  // The id that `decoration` gives its containers. Without this entry the sweep would take their
  // file for unloaded and stop them.
  registeredSWFs.set(7, new SWF());
});
afterEach(() => {
  registeredSWFs.delete(7);
  currentStage.current = null;
});

/**
 * Colours carry alpha in the top byte: 0xff00ff00 is opaque green, while 0 is fully transparent.
 */
const square = (color: number): Bitmap => new Bitmap(new BitmapData(20, 20, true, color));

/** An instance of a symbol, as a timeline builds it. */
function decoration(parts: number): DisplayObjectContainer {
  // Scope 0 keeps the placing of parts from counting as a program's change, unlike the plain `x =
  // 3` in the first test. The old scope is put back at the end.
  const scope = setPublicScope(0);
  const container = new DisplayObjectContainer();
  for (let i = 0; i < parts; i++) {
    // Parts are 20 wide and start at 0, 10, 20, 30 and 40, after which the places repeat. Ten of
    // them thus cover 60 by 20 pixels, from y 20 to 40.
    Object.assign(container.addChild(square(0xff00ff00)), { x: 10 * (i % 5), y: 20 });
  }
  Object.assign(container.__internal, { __staticContent: 1, __swfUID: 7, __swfTagUID: 3 });
  setPublicScope(scope);
  return container;
}

test("instances of a symbol with many parts share one texture until one is changed", () => {
  // All three carry the same ids, but the last has nine parts, too few for a texture of its own.
  const [first, second, small] = [decoration(10), decoration(10), decoration(9)];
  for (const object of [first, second, small]) stage.addChild(object);
  second.x = 50;
  drawFrame(stage, ctx);
  // The texture may sit in either field, depending on whether the object holds it itself or took
  // up a suitable one.
  const cache = first.__internal._contentCache ?? first.__internal._contentCacheSuitable;
  const other = second.__internal._contentCache ?? second.__internal._contentCacheSuitable;
  expect(cache).not.toBeNull();
  expect(other).toBe(cache);
  expect(small.__internal._contentCache).toBeNull();

  // The second is changed while the first still shows the shared texture, so letting go must work
  // with and without another user.
  for (const changed of [second, first]) {
    changed.getChildAt(0).x = 3;
    expect(drawFrame(stage, ctx)).toBe(true);
    expect(changed.__internal._contentCache ?? changed.__internal._contentCacheSuitable).toBeNull();
  }
});

test("all who show a bitmap follow its changes, and its end", () => {
  const data = new BitmapData(20, 20, true, 0xffff0000);
  for (const x of [0, 40]) {
    const parent = stage.addChild(Object.assign(new Sprite(), { x, cacheAsBitmap: true }));
    parent.addChild(new Bitmap(data));
  }
  const shown = () => {
    const hasChanged = drawFrame(stage, ctx);
    const { data: values } = readPicture(ctx, 200, 200);
    // Three bytes of the top row, without alpha, at x 10 and 50: the middles of the two bitmaps,
    // which span 0 to 20 and 40 to 60.
    return [hasChanged, ...[10, 50].map((x) => Array.from(values.slice(4 * x, 4 * x + 3)))];
  };
  // Lets the caches settle, so that the fill below is the one change the next frame can report.
  for (let frame = 0; frame < 4; frame++) drawFrame(stage, ctx);
  data.fillRect(data.rect, 0xff0000ff);
  // Shown elsewhere in the meantime.
  new BitmapData(20, 20).draw(new Bitmap(data));
  expect(shown()).toEqual([true, [0, 0, 255], [0, 0, 255]]);
  expect(shown()[0]).toBe(false);
  data.dispose();
  // With the data gone, the white of the stage shows in both places.
  expect(shown()).toEqual([true, [255, 255, 255], [255, 255, 255]]);
  expect(shown()[0]).toBe(false);
});

test("objects meet by their bounds, whatever the last frame has shown of them", () => {
  const [one, other] = [new Sprite(), new Sprite()];
  one.addChild(square(0xffff0000));
  other.addChild(square(0)).visible = false;
  for (const object of [one, other]) stage.addChild(object);
  // The first object spans x + 15 to x + 35 and the other x to x + 20, so they overlap by 5
  // pixels. At 190 the first starts at 205, outside the drawing surface, and must still be hit.
  for (const x of [0, 10, 190]) {
    other.x = x;
    one.x = x + 15;
    drawFrame(stage, ctx);
    expect(one.hitTestObject(other)).toBe(true);
  }
});

test("what would take more than half the largest texture is drawn part by part", () => {
  const side = WContext3D.sMaxTextureWidth;
  // The limit is shared by all contexts, so it is put back even if an expectation fails.
  onTestFinished(() => {
    WContext3D.sMaxTextureWidth = side;
  });
  WContext3D.sMaxTextureWidth = 256;
  const object = decoration(10);
  stage.addChild(object);
  // Half the limit is 128 pixels. The ten parts are 60 wide at scale 1, which fits, and 180 at
  // scale 3, which does not.
  const isCached = [1, 3].map((scale) => {
    const scope = setPublicScope(0);
    object.scaleX = scale;
    setPublicScope(scope);
    drawFrame(stage, ctx);
    return object.__internal._contentCache !== null;
  });
  expect(isCached).toEqual([true, false]);
});

test("what has both a bitmap cache and a texture shared by its symbol is drawn", () => {
  const object = decoration(10);
  const scope = setPublicScope(0);
  object.cacheAsBitmap = true;
  setPublicScope(scope);
  stage.addChild(object);
  drawFrame(stage, ctx);
  expect(object.__internal._cache).not.toBeNull();
  const { data } = readPicture(ctx, 200, 200);
  // The pixel at x 5, y 25 lies in the first part, which covers 0 to 20 by 20 to 40, and is opaque
  // green.
  expect([...data.subarray(4 * (25 * 200 + 5)).subarray(0, 4)]).toEqual([0, 255, 0, 255]);
});

test("unused caches go after their time, and everything of a file that is gone", () => {
  const cached = square(0xff0000ff);
  cached.cacheAsBitmap = true;
  stage.addChild(cached);
  drawFrame(stage, ctx);
  // Hidden but still on the stage, so the cache is no longer drawn and ages by the rule for
  // objects on stage.
  cached.visible = false;
  drawFrame(stage, ctx);
  const pass = (seconds: number) => {
    ctx.frameNumber(frameClock.frame + seconds * frameClock.frameRate);
    sweepCaches();
  };
  // The passes add up: after 1.5 seconds the cache is younger than the shortest life of 2 seconds,
  // after another 0.5 it has reached it. A cache exactly that old goes, since the sweep asks for a
  // later frame than the oldest allowed.
  const ages = [1.5, 0.5].map((seconds) => {
    pass(seconds);
    return cached.__internal._cache === null;
  });
  expect(ages).toEqual([false, true]);

  const object = decoration(10);
  let calls = 0;
  object.addEventListener("click", () => calls++);
  stage.addChild(object);
  drawFrame(stage, ctx);
  // The sweep finds the object because its content cache has registered it, and then stops
  // everything that came from file 7.
  registeredSWFs.delete(7);
  pass(1);
  expect([object.__internal.__disposed, object.hasEventListener("click")]).toEqual([true, false]);
});

test("who has left the stage is not held for a raster that others still show", () => {
  const [maker, heir] = [stage.addChild(new Sprite()), stage.addChild(new Sprite())];
  maker.graphics.beginFill(0x20a040);
  maker.graphics.drawCircle(50, 50, 40);
  // The heir takes over the drawing of the maker, so both show one raster, which the maker holds
  // in `_cache`.
  Graphics.__clone__lazy(maker.graphics, heir.graphics);
  drawFrame(stage, ctx);
  const raster = maker.graphics._cache;
  stage.removeChild(maker);
  // Three seconds outlast the shortest life on the stage, so the heir must keep its raster by
  // going on using it.
  for (let second = 0; second < 3; second++) {
    ctx.frameNumber(frameClock.frame + frameClock.frameRate);
    drawFrame(stage, ctx);
    sweepCaches();
  }
  expect([cachedObjects.has(maker), cachedObjects.has(heir)]).toEqual([false, true]);
  expect(heir.graphics._suitableCache).toBe(raster);
});

test("what comes back upright after some frames is as sharp as if it had never been turned", () => {
  const pass = (frames: number) => {
    for (let i = 0; i < frames; i++) {
      ctx.frameNumber(++frameClock.frame);
      drawFrame(stage, ctx);
      sweepCaches();
    }
  };
  const [turned, upright] = [30, 0].map((rotation) => {
    const object = Object.assign(new Sprite(), { x: 80, y: 60, rotation });
    object.graphics.beginFill(0x20a040);
    object.graphics.drawRoundRect(0, 0, 60, 40, 12);
    stage.addChild(object);
    pass(10);
    stage.removeChild(object);
    // Off the stage the minimum of two seconds does not apply, so a raster made for the turned
    // shape can go within a few frames.
    pass(3);
    object.rotation = 0;
    stage.addChild(object);
    pass(10);
    const picture = readPicture(ctx, 200, 200);
    stage.removeChild(object);
    return picture;
  });
  expect(turned).toEqual(upright);
});

test("a leg that swings takes up the rasters of its earlier steps, and is sharp once it stands", () => {
  const leg = () => {
    const object = Object.assign(new Sprite(), { x: 80, y: 60 });
    object.graphics.beginFill(0x20a040);
    object.graphics.drawRoundRect(0, 0, 60, 40, 12);
    return stage.addChild(object);
  };
  const pass = (): boolean => {
    ctx.frameNumber(++frameClock.frame);
    return drawFrame(stage, ctx);
  };
  const moving = leg();
  for (let step = 1; step <= 12; step++) {
    // Step 1 has 5 degrees at half height, step 12 has 60 degrees at full height.
    Object.assign(moving, { rotation: 5 * step, scaleY: step % 2 === 0 ? 1 : 0.5 });
    pass();
  }
  // Twelve poses but two heights: the turn alone does not call for another raster.
  expect(moving.graphics.__list.caches.length).toBe(2);
  for (let frame = 0; frame < 4; frame++) pass();
  expect(pass()).toBe(false);
  const found = readPicture(ctx, 200, 200);
  stage.removeChild(moving);
  // The same pose as the last step, drawn by an object that has never moved, as the measure of
  // sharpness.
  Object.assign(leg(), { rotation: 60 });
  for (let frame = 0; frame < 4; frame++) pass();
  expect(found).toEqual(readPicture(ctx, 200, 200));
});

/**
 * Asks for room of `size` on each side and defines no drawing of its own. The hash contains the
 * size, so that filters of different sizes are told apart.
 */
class Glow extends BitmapFilter {
  constructor(readonly size: number) {
    super();
  }
  override clone(): Glow {
    return new Glow(this.size);
  }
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
  // The margins add up to 7 on each side, and `addMargins` puts one more pixel around them: 20 + 2
  // * 8 = 36.
  object.filters = [new Glow(4), new Glow(3)];
  stage.addChild(object);
  drawFrame(stage, ctx);
  // Both margins, and a pixel on each side.
  expect(object.__internal._cacheDetails!.w).toBe(20 + 2 * (4 + 3 + 1));
  const same = object.filters;
  object.filters = same;
  expect(drawFrame(stage, ctx)).toBe(false);
  object.filters = null;
  expect(drawFrame(stage, ctx)).toBe(true);
  expect(object.__internal._cache).toBeNull();
});

/** One object of each kind that needs textures. */
function scene(): Sprite {
  const root = new Sprite();
  const disc = (color: number, x: number, y: number): Sprite => {
    const sprite = new Sprite();
    sprite.graphics.beginFill(color);
    sprite.graphics.drawCircle(0, 0, 30);
    return root.addChild(Object.assign(sprite, { x, y }));
  };
  root.addChild(Object.assign(square(0xff2040c0), { x: 20, y: 10, rotation: 20, scaleX: 3 }));
  // The mask is a disc of the same root. Both have radius 30 and their centres are about 22 apart,
  // so a part of the first remains visible.
  disc(0xc02040, 60, 50).mask = disc(0, 80, 60);
  disc(0x20a040, 150, 50).filters = [new DropShadowFilter(4, 45, 0, 1, 6, 6)];
  disc(0xc0a020, 50, 140).cacheAsBitmap = true;
  // The window reaches from -20 to 10 and from -30 to 10 in the disc's space. It is shown at the
  // object's origin, so it fills 150 to 180 by 140 to 180 on the stage.
  disc(0x8020c0, 150, 140).scrollRect = new Rectangle(-20, -30, 30, 40);
  return root;
}

test("a scene looks the same on both WebGL versions, and leaves nothing on the GPU", () => {
  const pictures = [2, 1].map((version) => {
    const context = openContext(version as 1 | 2, 200, 200);
    const device = context.context();
    const run = (frames: number): void => {
      for (let i = 0; i < frames; i++) {
        context.frameNumber(++frameClock.frame);
        sweepCaches();
        SystemBitmapData.__clearUnused();
        drawFrame(stage, context);
      }
    };
    /** Shows the scene for two frames, then nothing for ten seconds. */
    const visit = (): Uint8Array => {
      const root = stage.addChild(scene());
      run(2);
      const { data } = readPicture(context, 200, 200);
      stage.removeChild(root);
      // Bitmap data belongs to whoever made it, so the test frees it; the caches are left to the
      // sweep.
      (root.getChildAt(0) as Bitmap).bitmapData!.dispose();
      // Ten seconds is the longest life the sweep grants an unused cache.
      run(10 * frameClock.frameRate);
      return data as Uint8Array;
    };
    // Textures that wait for their next use are free.
    const bytesInUse = (): number => WTextureBase.__vramUsed - device.__textureCache.vramUsed();
    const data = visit();
    // The atlas and the like are there now, for good.
    const before = bytesInUse();
    // The first visit also creates what stays for good, so the measure is taken after it, and a
    // second visit must come back to the same number.
    visit();
    expect(bytesInUse()).toBe(before);
    return data;
  });
  expect(pictures[0]).toEqual(pictures[1]);
});
