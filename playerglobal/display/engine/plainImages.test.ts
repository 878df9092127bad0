/*
 * Draws a small scene and compares the pixels read back, to check that a bitmap which has merely
 * moved for some frames, and is drawn by way of its plain image, still shows the changes listed in
 * the table. An entry is applied to one scene before its first frame, which gives the wanted
 * picture, and to a second scene after it has settled; both pictures must agree. Settling has to
 * come first, or the plain image is not in use yet. The last test follows bitmaps out of view.
 */
import { afterEach, expect, test } from "vitest";
import { BlurFilter } from "../../filters/BlurFilter";
import "../../filters/fillSlots";
import { VERSIONS } from "../../gpu/testing";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { openContext, readPicture } from "../../render/testing";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { Bitmap } from "../Bitmap";
import { currentStage } from "../currentStage";
import { DisplayObjectContainer } from "../DisplayObjectContainer";
import { Rectangle } from "../geometry/Rectangle";
import { bareStage, drawFrame } from "../testing";

const SIDE = 100;

afterEach(() => {
  currentStage.current = null;
});

function image(seed: number, side = 24): BitmapData {
  const data = new BitmapData(side, side, true, 0);
  // The rim of 2 pixels stays empty, and the patch is half transparent, so what lies beneath
  // matters. From seed 5 on the product passes 24 bits; the surplus falls on alpha bits that are
  // set anyway.
  data.fillRect(new Rectangle(2, 2, side - 4, side - 4), 0xff000000 | (seed * 0x3a5c7f));
  data.fillRect(new Rectangle(4, 4, side / 3, side / 4), 0x80ffffff);
  return data;
}

/** Four bitmaps that overlap, in a container. */
function makeScene() {
  const stage = bareStage();
  const group = new DisplayObjectContainer();
  const bitmaps = [1, 2, 3, 4].map((seed) => new Bitmap(image(seed), "auto", true));
  for (const [i, bitmap] of bitmaps.entries()) {
    // Steps of 12 and 14 against sides of 24 make neighbours overlap. The second bitmap starts at
    // x = 20 + 12 = 32 with index 1; the ways back in the table rely on both.
    Object.assign(bitmap, { x: 20 + 12 * i, y: 15 + 14 * i, rotation: 20 * i });
    group.addChild(bitmap);
  }
  stage.addChild(group);
  return { stage, group, bitmaps, sprite: bitmaps[1] };
}
type Scene = ReturnType<typeof makeScene>;

/** Until nothing has changed but places. */
function settle({ stage, sprite }: Scene, ctx: WebGLContext2D): void {
  for (let frame = 0; frame < 4; frame++) {
    ctx.frameNumber(ctx.__render2D.__frameNumber + 1);
    // Moves by 3, -3, 3 and -3 keep the bitmap in motion and end where it began; an odd number of
    // frames would leave it 3 pixels off.
    sprite.x += frame % 2 === 0 ? 3 : -3;
    drawFrame(stage, ctx);
  }
}

function pictureOf({ stage }: Scene, ctx: WebGLContext2D): Uint8Array {
  ctx.frameNumber(ctx.__render2D.__frameNumber + 1);
  drawFrame(stage, ctx);
  return readPicture(ctx, SIDE, SIDE).data as Uint8Array;
}

/** So many values differ by more than the rounding of places in the atlas. */
function difference(one: Uint8Array, other: Uint8Array): number {
  return one.filter((value, i) => Math.abs(value - other[i]) > 4).length;
}

/**
 * It is on no stage, so what is moved here vanishes from the picture.
 */
const parked = new DisplayObjectContainer();

/** What can happen to a bitmap that has only moved so far, and how it ends. */
const CHANGES: Record<string, [change: (scene: Scene) => void, back?: (scene: Scene) => void]> = {
  alpha: [({ sprite }) => (sprite.alpha = 0.5), ({ sprite }) => (sprite.alpha = 1)],
  "being hidden": [
    ({ sprite }) => (sprite.visible = false),
    ({ sprite }) => (sprite.visible = true),
  ],
  "a blend mode": [
    ({ sprite }) => (sprite.blendMode = "multiply"),
    ({ sprite }) => (sprite.blendMode = "normal"),
  ],
  "a mask": [
    ({ sprite, bitmaps }) => (sprite.mask = bitmaps[2]),
    ({ sprite }) => (sprite.mask = null),
  ],
  "masking another": [
    ({ sprite, bitmaps }) => (bitmaps[2].mask = sprite),
    ({ bitmaps }) => (bitmaps[2].mask = null),
  ],
  "a filter": [
    ({ sprite }) => (sprite.filters = [new BlurFilter(6, 6)]),
    ({ sprite }) => (sprite.filters = []),
  ],
  "a cache": [
    ({ sprite }) => Object.assign(sprite, { cacheAsBitmap: true, x: 40 }),
    ({ sprite }) => Object.assign(sprite, { cacheAsBitmap: false, x: 32 }),
  ],
  "a scroll rectangle": [
    ({ sprite }) => (sprite.scrollRect = new Rectangle(5, 5, 10, 10)),
    ({ sprite }) => (sprite.scrollRect = null),
  ],
  "a region": [
    ({ sprite }) => (sprite.region = new Rectangle(5, 5, 10, 10)),
    ({ sprite }) => (sprite.region = null),
  ],
  "no smoothing": [
    ({ sprite }) => (sprite.smoothing = false),
    ({ sprite }) => (sprite.smoothing = true),
  ],
  "another order": [
    ({ group, sprite }) => group.setChildIndex(sprite, 3),
    ({ group, sprite }) => group.setChildIndex(sprite, 1),
  ],
  "another parent": [
    ({ sprite }) => parked.addChild(sprite),
    ({ group, sprite }) => group.addChildAt(sprite, 1),
  ],
  "a place out of view": [({ sprite }) => (sprite.x = -500), ({ sprite }) => (sprite.x = 32)],
  "a place at the edge": [({ sprite }) => (sprite.x = -8), ({ sprite }) => (sprite.x = 32)],
  "a container that moves, fades and is scrolled away": [
    ({ group }) => Object.assign(group, { x: -40, scaleY: 1.5, alpha: 0.5 }),
    ({ group }) => Object.assign(group, { x: 0, scaleY: 1, alpha: 1 }),
  ],
  "a filter of its container": [
    ({ group }) => (group.filters = [new BlurFilter(6, 6)]),
    ({ group }) => (group.filters = []),
  ],
  "another image": [({ sprite }) => (sprite.bitmapData = image(9))],
  "new pixels": [
    ({ sprite }) => sprite.bitmapData!.fillRect(new Rectangle(6, 6, 9, 9), 0xff00ff00),
  ],
  "an image that is gone": [({ sprite }) => sprite.bitmapData!.dispose()],
  "an atlas that has grown": [
    ({ bitmaps, group }) => {
      // Each image is 500 pixels wide but 500 * 0.01 = 5 on the screen: much room in the atlas,
      // little in view.
      for (let i = 0; i < 6; i++) {
        group.addChildAt(new Bitmap(image(i, 500), "auto", true), 0).scaleX = 0.01;
      }
      bitmaps[0].x += 1;
    },
  ],
};

test.each(Object.entries(CHANGES))("a moving bitmap shows %s", (_, [change, back]) => {
  const ctx = openContext(2, SIDE, SIDE);
  // Changed before its first frame, so nothing kept from an earlier state can get into the wanted
  // picture.
  const expected = makeScene();
  change(expected);
  const changed = pictureOf(expected, ctx);

  const scene = makeScene();
  const before = pictureOf(scene, ctx);
  settle(scene, ctx);
  expect(difference(pictureOf(scene, ctx), before)).toBe(0);
  // Without this the rest could pass although the plain image was never in use.
  expect(scene.sprite.__internal.__plainImage).not.toBeNull();
  change(scene);
  expect(difference(pictureOf(scene, ctx), changed)).toBe(0);
  // A change that left no trace in the picture would prove nothing.
  expect(difference(changed, before)).toBeGreaterThan(0);
  if (!back) return;
  // The changed state settles too, so the way back starts from whatever was kept for it.
  settle(scene, ctx);
  back(scene);
  expect(difference(pictureOf(scene, ctx), before)).toBe(0);
});

test.each(VERSIONS)("what leaves the view is wiped off, then costs nothing (%i)", (version) => {
  const ctx = openContext(version, SIDE, SIDE);
  const scene = makeScene();
  const before = pictureOf(scene, ctx);
  settle(scene, ctx);
  expect(difference(pictureOf(scene, ctx), before)).toBe(0);
  for (const bitmap of scene.bitmaps) bitmap.x = 500;
  // The bitmaps were on the screen before, so one more drawing is due to wipe them off; white, 255
  // in each value, remains.
  expect(drawFrame(scene.stage, ctx)).toBe(true);
  expect(new Set(readPicture(ctx, SIDE, SIDE).data)).toEqual(new Set([255]));
  drawFrame(scene.stage, ctx);
  // They move again, but from one place out of view to another, so there is nothing to wipe and no
  // drawing follows.
  for (const bitmap of scene.bitmaps) bitmap.x = 600;
  expect(drawFrame(scene.stage, ctx)).toBe(false);
});
