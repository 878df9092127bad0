/*
 * Draws small display lists through WebGL and holds the result against the same scene painted by
 * hand on a 2D canvas. Each test starts with a new context, an empty stage and a white canvas;
 * helpers build objects for the stage and the matching shapes for the pen. `expectPicture` then
 * draws one frame and compares the two pictures. Other tests need no canvas: they ask whether a
 * frame was drawn at all, whether the display list was walked, or what colour single pixels have.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { BlurFilter } from "../../filters/BlurFilter";
import "../../filters/fillSlots";
import { VERSIONS } from "../../gpu/testing";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { frameClock } from "../../render/frameClock";
import { openContext, readPicture } from "../../render/testing";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { canvasPen } from "../../testing/canvasPen";
import { comparePictures } from "../../testing/comparePictures";
import { Bitmap } from "../Bitmap";
import { currentStage } from "../currentStage";
import type { DisplayObject } from "../DisplayObject";
import { DisplayObjectContainer } from "../DisplayObjectContainer";
import { ColorTransform } from "../geometry/ColorTransform";
import { Rectangle } from "../geometry/Rectangle";
import { Shape } from "../Shape";
import { Sprite } from "../Sprite";
import type { Stage } from "../Stage";
import { bareStage, drawFrame } from "../testing";

const WIDTH = 300;
const HEIGHT = 200;

let ctx: WebGLContext2D;
let stage: Stage;
let pen: CanvasRenderingContext2D;

// The helpers and tests share these three variables, so they are made anew here. A test that needs
// another WebGL version replaces `ctx` before it draws.
beforeEach(() => {
  ctx = openContext(2, WIDTH, HEIGHT);
  stage = bareStage();
  pen = canvasPen(WIDTH, HEIGHT, "white");
});
// This is module state and would outlive the test that set it.
afterEach(() => {
  currentStage.current = null;
});

const colors = ["#c02040", "#20a040", "#2040c0", "#c0a020"];

/**
 * The white square lies off centre, so that a turned or mirrored picture differs from the right
 * one. With a side of 40 it covers the pixels from 5 up to 15 in both directions.
 */
function image(index: number, side = 40): HTMLCanvasElement {
  const canvas = document.createElement("canvas");
  canvas.width = side;
  canvas.height = side;
  const own = canvas.getContext("2d")!;
  own.fillStyle = colors[index];
  own.fillRect(0, 0, side, side);
  own.fillStyle = "white";
  own.fillRect(side / 8, side / 8, side / 4, side / 4);
  return canvas;
}

function bitmap(canvas: HTMLCanvasElement, x = 0, y = 0): Bitmap {
  const data = new BitmapData(canvas.width, canvas.height, true, 0).__fromElement(canvas);
  return place(new Bitmap(data, "auto", true), x, y);
}

/**
 * Answers the object itself with its own type, so that calls can be nested while a scene is built.
 */
function place<T extends DisplayObject>(object: T, x: number, y: number): T {
  object.x = x;
  object.y = y;
  return object;
}

function group(...children: DisplayObject[]): DisplayObjectContainer {
  const container = new DisplayObjectContainer();
  for (const child of children) container.addChild(child);
  return container;
}

/**
 * The pen must have painted the expected scene before this is called. Its transform does not
 * matter here, since `getImageData` reads canvas pixels regardless of it.
 */
async function expectPicture(name: string): Promise<void> {
  drawFrame(stage, ctx);
  await comparePictures(
    name,
    readPicture(ctx, WIDTH, HEIGHT),
    pen.getImageData(0, 0, WIDTH, HEIGHT),
  );
}

/** What the canvas calls them. */
const OPERATIONS = {
  multiply: "multiply",
  screen: "screen",
  difference: "difference",
  overlay: "overlay",
  hardlight: "hard-light",
  darken: "darken",
  lighten: "lighten",
  add: "lighter",
} as const;

test.each(VERSIONS)("a nested scene looks like the canvas's (WebGL %i)", async (version) => {
  ctx = openContext(version, WIDTH, HEIGHT);
  // The disc overlaps a corner of the image. The alpha of the group goes to each child on its own,
  // so the image shows through the disc there, as it does with the pen's `globalAlpha`.
  const inner = place(group(bitmap(image(1)), disc(0x2040c0, 20, 30, 30)), 50, 10);
  inner.rotation = 30;
  inner.alpha = 0.5;
  const outer = place(group(bitmap(image(0)), inner), 60, 10);
  // Scaling one axis only, above a child that is turned, gives the child a skewed matrix.
  outer.scaleX = 1.5;
  const masked = place(bitmap(image(3, 60)), 200, 10);
  masked.mask = disc(0, 25, 205, 15);
  const tinted = place(group(disc(0xffffff, 20)), 250, 70);
  // White becomes 255 * 0.5 = 127.5 in red, 255 - 55 = 200 in green and 0 + 64 = 64 in blue, which
  // is the `rgb(128 200 64)` of the pen.
  tinted.transform.colorTransform = new ColorTransform(0.5, 1, 0, 1, 0, -55, 64);
  for (const object of [outer, masked, tinted]) stage.addChild(object);
  const row = place(group(bitmap(image(3, 160))), 10, 100);
  row.scaleY = 0.5;
  stage.addChild(row);
  // Bitmaps and drawings take turns, so that blend modes are tried on both. The objects lie 30
  // apart and are 40 wide, so each also blends with its neighbour.
  Object.keys(OPERATIONS).forEach((blendMode, i) => {
    const object = i % 2 === 0 ? bitmap(image(2)) : disc(0xc02040, 20);
    row.addChild(Object.assign(object, { x: 30 * i, y: 20 + 4 * i, alpha: 0.8, blendMode }));
  });

  pen.translate(60, 10);
  pen.scale(1.5, 1);
  pen.drawImage(image(0), 0, 0);
  pen.translate(50, 10);
  pen.rotate(Math.PI / 6);
  pen.globalAlpha = 0.5;
  pen.drawImage(image(1), 0, 0);
  penDisc("#2040c0", 20, 30, 30);
  pen.resetTransform();
  pen.globalAlpha = 1;
  penDisc("rgb(128 200 64)", 20, 250, 70);
  pen.save();
  pen.beginPath();
  // The mask has its corner at 205, 15 and a radius of 25, hence the centre 230, 40. An angle of 7
  // is more than a full turn, so the circle closes.
  pen.arc(230, 40, 25, 0, 7);
  pen.clip();
  pen.drawImage(image(3, 60), 200, 10);
  pen.restore();
  pen.translate(10, 100);
  pen.scale(1, 0.5);
  pen.drawImage(image(3, 160), 0, 0);
  pen.globalAlpha = 0.8;
  // Keys and values of one object come in the same order, so index `i` means the same object here
  // as in the row above.
  Object.values(OPERATIONS).forEach((operation, i) => {
    pen.globalCompositeOperation = operation;
    if (i % 2 === 0) pen.drawImage(image(2), 30 * i, 20 + 4 * i);
    else penDisc("#c02040", 20, 30 * i, 20 + 4 * i);
  });
  await expectPicture(`nested-${version}`);
});

/**
 * The centre is at `radius`, `radius`, so `x` and `y` give the upper left corner of the disc's
 * box, as they do for a bitmap.
 */
function disc(color: number, radius: number, x = 0, y = 0): Sprite {
  const sprite = new Sprite();
  sprite.graphics.beginFill(color);
  sprite.graphics.drawCircle(radius, radius, radius);
  return place(sprite, x, y);
}

function penDisc(color: string, radius: number, x: number, y: number): void {
  pen.fillStyle = color;
  pen.beginPath();
  pen.arc(x + radius, y + radius, radius, 0, 7);
  pen.fill();
}

test("drawings lie under the children of their sprite, at any scale", async () => {
  const sprite = disc(0xc02040, 30, 10, 10);
  // `addChild` answers the child, so the alpha is that of the small disc and not of the sprite.
  sprite.addChild(disc(0x20a040, 10, 40, 5)).alpha = 0.5;
  const shape = place(new Shape(), 60, 0);
  shape.graphics.beginFill(0x2040c0);
  shape.graphics.drawRect(0, 0, 20, 70);
  sprite.addChild(shape);
  stage.addChild(sprite);
  // The same objects are drawn at both scales, so whatever was kept from the first frame must not
  // spoil the second.
  for (const scale of [1, 2]) {
    sprite.scaleX = sprite.scaleY = scale;
    pen.setTransform(scale, 0, 0, scale, 10, 10);
    penDisc("#c02040", 30, 0, 0);
    pen.globalAlpha = 0.5;
    penDisc("#20a040", 10, 40, 5);
    pen.globalAlpha = 1;
    pen.fillStyle = "#2040c0";
    pen.fillRect(60, 0, 20, 70);
    await expectPicture(`drawings-${scale}`);
    // The canvas keeps what was painted, so it is wiped for the next scale. The transform goes
    // first, or the white rectangle would be moved and scaled too.
    pen.resetTransform();
    pen.fillStyle = "white";
    pen.fillRect(0, 0, WIDTH, HEIGHT);
  }
});

describe("from a cache", () => {
  test("a drawing masks by its shape, on the display list or not", async () => {
    const content = place(group(bitmap(image(1, 100))), 20, 20);
    const other = place(group(bitmap(image(2, 100))), 150, 20);
    // This mask is never added to the stage, while `holder` below is. Both have to clip in the
    // stage's coordinates.
    content.mask = disc(0, 40, 30, 30);
    const holder = place(group(disc(0, 20)), 160, 40);
    other.mask = holder;
    // Only the content is stretched, to a width of 150. Its mask is no child of it and stays
    // round.
    other.scaleX = 1.5;
    stage.addChild(holder);
    stage.addChild(content);
    stage.addChild(other);
    for (const [index, radius, x, y, left, scale] of [
      [1, 40, 30, 30, 20, 1],
      [2, 20, 160, 40, 150, 1.5],
    ]) {
      pen.save();
      pen.beginPath();
      pen.arc(x + radius, y + radius, radius, 0, 7);
      pen.clip();
      pen.drawImage(image(index, 100), left, 20, 100 * scale, 100);
      pen.restore();
    }
    await expectPicture("masked-by-drawings");
  });

  test("a moved, scrolled and masked group lies where its content would", async () => {
    const mask = place(bitmap(image(0, 64)), 30, 25);
    const content = place(group(bitmap(image(1, 100)), bitmap(image(2, 60), 70, 50)), 10, 10);
    content.mask = mask;
    // The half pixels make the edges fall between pixels: 15 + 20.5 * 1.5 = 45.75 from the left.
    const window = place(group(content, mask), 20.5, 30.5);
    window.scrollRect = new Rectangle(20, 10, 70, 60);
    const outer = place(group(window), 15, 5);
    outer.scaleX = outer.scaleY = 1.5;
    stage.addChild(outer);

    pen.translate(15, 5);
    pen.scale(1.5, 1.5);
    pen.translate(20.5, 30.5);
    pen.beginPath();
    pen.rect(0, 0, 70, 60);
    pen.clip();
    // The clip is set before this step because the window stays in place and only its content
    // scrolls. The mask scrolls along, so its rectangle is given after it.
    pen.translate(-20, -10);
    pen.beginPath();
    pen.rect(30, 25, 64, 64);
    pen.clip();
    pen.drawImage(image(1, 100), 10, 10);
    pen.drawImage(image(2, 60), 80, 60);
    await expectPicture("scrolled-and-masked");
  });

  test.each([0, 30])(
    "a scroll rectangle, turned by %i degrees, cuts what it hides",
    async (angle) => {
      const inner = place(group(bitmap(image(2, 60))), 10, 10);
      // The window stays at 10, 10 and the image moves by -20 each way, so the pen draws it at
      // -10, -10. The outer rectangle cuts the inner window off at 35.
      inner.scrollRect = new Rectangle(20, 20, 30, 60);
      const outer = place(group(bitmap(image(1, 100)), inner), 100, 20);
      outer.scrollRect = new Rectangle(0, 0, 80, 35);
      outer.rotation = angle;
      stage.addChild(outer);
      pen.translate(100, 20);
      pen.rotate((angle * Math.PI) / 180);
      pen.beginPath();
      pen.rect(0, 0, 80, 35);
      pen.clip();
      pen.drawImage(image(1, 100), 0, 0);
      pen.beginPath();
      pen.rect(10, 10, 30, 60);
      pen.clip();
      pen.drawImage(image(2, 60), -10, -10);
      await expectPicture(`scrolled-${angle}`);
      expect(outer.__internal._cache === null, "upright, it needs no texture").toBe(angle === 0);
    },
  );

  test("a layer cuts holes where its children erase", async () => {
    const hole = bitmap(image(0, 30), 20, 20);
    hole.blendMode = "erase";
    const layer = place(group(bitmap(image(1, 80)), hole), 40, 40);
    stage.addChild(bitmap(image(3, 150)));
    stage.addChild(layer);
    layer.blendMode = "layer";

    pen.drawImage(image(3, 150), 0, 0);
    pen.save();
    pen.beginPath();
    pen.rect(0, 0, WIDTH, HEIGHT);
    // With the even-odd rule a point in both rectangles counts as outside. The hole is at 40 + 20
    // = 60, and the image beneath has to show through it.
    pen.rect(60, 60, 30, 30);
    pen.clip("evenodd");
    pen.drawImage(image(1, 80), 40, 40);
    pen.restore();
    await expectPicture("layer");
  });

  test("a mask that moves alone changes the picture; one that moves along does not", async () => {
    const mask = bitmap(image(0, 30), 10, 10);
    const content = bitmap(image(1, 100));
    content.mask = mask;
    const both = group(content, mask);
    stage.addChild(both);
    drawFrame(stage, ctx);
    const first = content.__internal._cache!._version;
    both.x = 40;
    content.x = mask.x = 50;
    // Content and mask have now both moved by 40 within the group, from 0 to 40 and from 10 to 50.
    // Their distance is still 10, so the cache must keep its version.
    content.x = 40;
    drawFrame(stage, ctx);
    expect(content.__internal._cache!._version).toBe(first);
    // The mask alone moves here. With the group at 40 it lies at 40 + 90 = 130 and the content at
    // 40 + 40 = 80.
    mask.x = 90;
    pen.beginPath();
    pen.rect(130, 10, 30, 30);
    pen.clip();
    pen.drawImage(image(1, 100), 80, 0);
    await expectPicture("mask-moved");
  });
});

test("a scene at rest is not drawn again; what leaves the view is wiped off", async () => {
  const visitor = bitmap(image(0), 20, 20);
  const dyed = bitmap(image(1), 100, 20);
  stage.addChild(group(visitor));
  stage.addChild(dyed);
  expect(drawFrame(stage, ctx)).toBe(true);
  expect(drawFrame(stage, ctx)).toBe(false);
  const changes: (() => void)[] = [
    () => visitor.x--,
    () => {
      // Drawing the object into a bitmap between two frames must not use up the change before the
      // stage has seen it.
      visitor.x--;
      new BitmapData(9, 9).draw(visitor);
    },
    () => (visitor.x = 5000),
    () => (dyed.transform.colorTransform = new ColorTransform(0.5)),
    () => (dyed.blendMode = "erase"),
    () => (dyed.blendMode = "normal"),
    () => (dyed.visible = false),
  ];
  // Each change must cost exactly one frame. The order counts, as later changes build on earlier
  // ones: the visitor leaves the view in the third and stays away.
  for (const change of changes) {
    change();
    expect(drawFrame(stage, ctx), String(change)).toBe(true);
    expect(drawFrame(stage, ctx), String(change)).toBe(false);
  }
  // It was out of view before and still is, so there is nothing to draw or to wipe off.
  visitor.y = 3;
  expect(drawFrame(stage, ctx), "moves out of view").toBe(false);
  stage.removeChildren();
  await expectPicture("empty");
});

test("a display list at rest is not even looked at, and any change shows at once", () => {
  const dyed = bitmap(image(0), 20, 20);
  const shape = new Sprite();
  shape.graphics.beginFill(0x306090);
  shape.graphics.drawRect(0, 0, 40, 40);
  const mask = new Sprite();
  mask.graphics.beginFill(0);
  mask.graphics.drawRect(0, 0, 30, 30);
  const masked = group(bitmap(image(1), 0, 0));
  masked.mask = mask;
  stage.addChild(dyed);
  stage.addChild(group(shape));
  stage.addChild(masked);
  stage.addChild(mask);
  drawFrame(stage, ctx);
  const walk = vi.spyOn(stage.__internal, "__predraw");
  const rest = () => {
    // Gives the scene frames in which to settle. The calls made meanwhile are cleared, so that
    // only the next one is judged.
    for (let i = 0; i < 20; i++) stage._picture.show();
    walk.mockClear();
    expect(stage._picture.show()).toBe(false);
    expect(walk).not.toHaveBeenCalled();
  };
  const changes: (() => void)[] = [
    () => shape.x++,
    () => shape.graphics.drawRect(50, 0, 10, 10),
    () => dyed.bitmapData!.setPixel(5, 5, 0xffffff),
    () => mask.graphics.drawRect(0, 40, 30, 10),
    () => (mask.x += 10),
    () => (masked.mask = null),
    () => (shape.filters = [new BlurFilter()]),
    () => (dyed.visible = false),
    () => stage.swapChildrenAt(0, 1),
  ];
  for (const change of changes) {
    rest();
    change();
    expect(stage._picture.show(), String(change)).toBe(true);
  }
  // Caches live by being looked at.
  rest();
  // Nothing has changed, but once the frame number has moved on by 8 the list is walked again.
  // `rest` has just found no calls, so the one counted is from this `show`.
  ctx.frameNumber(frameClock.frame + 8);
  stage._picture.show();
  expect(walk).toHaveBeenCalledOnce();
});

test("what was emptied goes off the screen, also when a bitmap was made of it meanwhile", () => {
  const layer = stage.addChild(group(bitmap(image(0))));
  drawFrame(stage, ctx);
  layer.removeChildren();
  // Drawing the emptied layer elsewhere must not hide from the stage that the old image still has
  // to be wiped off.
  new BitmapData(50, 50).draw(layer);
  expect(drawFrame(stage, ctx)).toBe(true);
  expect(readPicture(ctx, WIDTH, HEIGHT).data.every((value) => value === 255)).toBe(true);
});

const shapes: Record<string, (part: Sprite, value: number) => void> = {
  "a side": ({ graphics }, value) => graphics.drawRoundRect(0, 0, 20 * value, 20, 8),
  "a point": ({ graphics }, value) => graphics.curveTo(9, 9, value, 5),
  "a gradient": ({ graphics }, value) => {
    // The value serves both as the alpha of the second colour and as the focal point.
    graphics.beginGradientFill("radial", [0, 1], [1, value], [0, 255], null, "pad", "rgb", value);
    graphics.drawCircle(9, 9, 9);
  },
  "a blur": (part, value) => {
    part.graphics.drawCircle(9, 9, 9);
    part.filters = [new BlurFilter(value, value)];
  },
};

test.each(
  Object.keys(shapes).flatMap((name) => [1 / 0, 0 / 0].map((value) => [name, value] as const)),
)("%s of %d stops nothing else from being drawn", (name, value) => {
  const part = new Sprite();
  const holder = stage.addChild(group(part));
  const other = stage.addChild(bitmap(image(0), 200, 100));
  for (const cacheAsBitmap of [false, true]) {
    holder.cacheAsBitmap = cacheAsBitmap;
    // An ordinary size comes first, so the infinite one or NaN also meets whatever the frame
    // before has left behind.
    for (const size of [0.5, value]) {
      part.graphics.clear();
      part.graphics.beginFill(0);
      shapes[name](part, size);
      // Moves in every round, so that there is always something new to draw beside the odd part.
      other.x--;
      drawFrame(stage, ctx);
      const { data } = readPicture(ctx, WIDTH, HEIGHT);
      // The pixel is in the leftmost column of `other`, 35 rows below its top and clear of the
      // white square. One frame earlier the image began a pixel further right, so an old picture
      // would fail here as well.
      expect([...data.subarray(4 * (135 * WIDTH + other.x)).subarray(0, 3)]).toEqual([192, 32, 64]);
    }
  }
});
