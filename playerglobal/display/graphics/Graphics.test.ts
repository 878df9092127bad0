/*
 * Renders drawings through WebGL and compares the pixels with what a 2D canvas paints for the same
 * shape, or looks at which raster the drawing ended up with. Most tests record into a `Graphics`,
 * wrap it with `ownerOf` under a fixed matrix and let `show` draw and read it back; those about
 * `scale9Grid` go through a stage and `drawFrame` instead. A context is opened before each test.
 * `currentStage.current` and `WContext3D.sMaxTextureWidth` outlive a test, so those that touch
 * them put them back.
 */
import { beforeEach, describe, expect, onTestFinished, test } from "vitest";
import { WContext3D } from "../../gpu/WContext3D";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { openContext, readPicture } from "../../render/testing";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { canvasPen } from "../../testing/canvasPen";
import { comparePictures, type Picture } from "../../testing/comparePictures";
import { currentStage } from "../currentStage";
import type { DisplayObjectInternal } from "../engine/DisplayObjectInternal";
import { Matrix } from "../geometry/Matrix";
import { Point } from "../geometry/Point";
import { Rectangle } from "../geometry/Rectangle";
import { Shape } from "../Shape";
import { Sprite } from "../Sprite";
import { bareStage, drawFrame } from "../testing";
import { Graphics, type ShapeSource } from "./Graphics";

/**
 * Context, pen and read-back share this size; pixel offsets such as 4 * (y * WIDTH + x) rely on
 * it.
 */
const WIDTH = 320;
const HEIGHT = 240;

let ctx: WebGLContext2D;
beforeEach(() => {
  ctx = openContext(2, WIDTH, HEIGHT);
});

/** The engine half of an object that shows the drawing under a transform. */
function ownerOf(graphics: Graphics, world: Matrix): DisplayObjectInternal {
  const { __internal } = new Shape();
  __internal._graphics = graphics;
  // Replaced on this one instance, so the drawing appears under exactly this matrix without a
  // parent or a stage.
  __internal.__getRenderTransform = () => world;
  return __internal;
}

/** Draws what the objects show on white. */
function show(...owners: DisplayObjectInternal[]): Picture {
  ctx.batchStart();
  ctx.enter(false);
  ctx.fill(0xffffffff);
  for (const owner of owners) {
    // Requests the picture under the owner's matrix with mask mode 0. Afterwards `_cache` or
    // `_suitableCache` tells a test which raster was chosen.
    owner._graphics!.__getCache(owner, owner.__getRenderTransform(), 0);
    ctx.drawGraphics(owner, owner._graphics!, false);
  }
  ctx.batchStop();
  return readPicture(ctx, WIDTH, HEIGHT);
}

/**
 * White like the ground that `show` fills, so the two pictures differ by the drawing alone.
 */
const pen = (): CanvasRenderingContext2D => canvasPen(WIDTH, HEIGHT, "white");

const pictureOf = (drawn: CanvasRenderingContext2D): Picture =>
  drawn.getImageData(0, 0, WIDTH, HEIGHT);

/** The same sequence in every run. */
function randomNumbers(seed: number): () => number {
  let state = seed;
  return () => {
    // `Math.imul` keeps the product within 32 bits and the mask drops the sign, so the result lies
    // from 0 to 1, both included. Seed 7 gives the state 1282168116 and thus about 0.597.
    state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff;
    return state / 0x7fffffff;
  };
}

test("bounds hold all that the same path paints on a canvas", () => {
  const next = randomNumbers(7);
  const x = () => 60 + next() * 200;
  const y = () => 60 + next() * 120;
  for (let round = 0; round < 60; round++) {
    const graphics = new Graphics();
    const drawn = pen();
    // Removes the white ground, so that alpha alone tells what was painted.
    drawn.clearRect(0, 0, WIDTH, HEIGHT);
    const thickness = round % 3 === 0 ? 0 : next() * 20;
    const caps = round % 2 === 0 ? "round" : "square";
    if (thickness > 0) graphics.lineStyle(thickness, 0, 1, false, "normal", caps);
    // A canvas ignores a width of 0, which does not matter here: rounds without a thickness stroke
    // nothing.
    drawn.lineWidth = thickness;
    drawn.lineCap = caps as CanvasLineCap;
    graphics.beginFill(0);
    const fill = new Path2D();
    let from = [x(), y()];
    graphics.moveTo(from[0], from[1]);
    fill.moveTo(from[0], from[1]);
    for (let i = 0; i < 4; i++) {
      // The fill needs all segments in one path, whereas each line is stroked by itself and so
      // gets caps at both of its ends.
      const line = new Path2D();
      line.moveTo(from[0], from[1]);
      const [a, b, c, d, e, f] = [x(), y(), x(), y(), x(), y()];
      // Should the random number be exactly 1, this is 3, which the last branches treat as a cubic
      // curve like 2.
      const kind = Math.floor(next() * 3);
      for (const path of [fill, line]) {
        if (kind === 0) path.lineTo(e, f);
        else if (kind === 1) path.quadraticCurveTo(a, b, e, f);
        else path.bezierCurveTo(a, b, c, d, e, f);
      }
      if (kind === 0) graphics.lineTo(e, f);
      else if (kind === 1) graphics.curveTo(a, b, e, f);
      else graphics.cubicCurveTo(a, b, c, d, e, f);
      from = [e, f];
      if (thickness > 0) drawn.stroke(line);
    }
    drawn.fill(fill, "evenodd");
    const bounds = new Rectangle();
    graphics.__getBounds(bounds);
    // Turning points of cubic curves are rounded.
    bounds.__inflateCeil(0.5, 0.5);
    const painted = drawn.getImageData(0, 0, WIDTH, HEIGHT).data;
    let outside = 0;
    // Visits the alpha bytes. Byte 1287, for example, belongs to pixel 321, which is x 1, y 1.
    for (let at = 3; at < painted.length; at += 4) {
      const pixel = at >> 2;
      const isInside = bounds.__contains(pixel % WIDTH, Math.floor(pixel / WIDTH));
      // Alpha up to 8 is let pass as the faint rim of a smoothed edge.
      if (painted[at] > 8 && !isInside) outside++;
    }
    expect(outside, `${bounds} in round ${round}`).toBe(0);
  }
});

/** A drop with a hole, a gradient and an outline. */
function drawDrop(graphics: Graphics): void {
  const box = new Matrix();
  box.createGradientBox(80, 80, Math.PI / 4, 0, 0);
  graphics.lineStyle(3, 0x204060);
  graphics.beginGradientFill("linear", [0xff8000, 0x0080ff], [1, 1], [0, 255], box);
  graphics.moveTo(40, 0);
  // Starts and ends at (40, 0) and reaches down to three quarters of 90, which is 67.5. The square
  // that follows lies inside, so even-odd filling turns it into a hole.
  graphics.cubicCurveTo(110, 90, -30, 90, 40, 0);
  graphics.drawRect(35, 40, 10, 10);
  graphics.endFill();
}

function drawDropOn(drawn: CanvasRenderingContext2D): void {
  // The gradient box is 80 wide, centred on (40, 40) and turned by 45°, so its axis runs from
  // about 11.7 to 68.3 in both directions.
  const gradient = drawn.createLinearGradient(
    40 - 40 * Math.SQRT1_2,
    40 - 40 * Math.SQRT1_2,
    40 + 40 * Math.SQRT1_2,
    40 + 40 * Math.SQRT1_2,
  );
  gradient.addColorStop(0, "#ff8000");
  gradient.addColorStop(1, "#0080ff");
  const path = new Path2D("M40 0C110 90 -30 90 40 0M35 40h10v10h-10v-10");
  drawn.fillStyle = gradient;
  drawn.fill(path, "evenodd");
  drawn.strokeStyle = "#204060";
  drawn.lineWidth = 3;
  // Set by hand because a canvas starts with butt caps and mitred joins, while the recorded line,
  // which names neither, is expected to be round.
  drawn.lineCap = "round";
  drawn.lineJoin = "round";
  drawn.stroke(path);
}

test("a shape at 1×, 1.2× and 1.3× looks right and is rastered twice", async () => {
  const graphics = new Graphics();
  drawDrop(graphics);
  // A set keeps each cache object once, so its size counts rasters, not frames: three scales, two
  // pictures.
  const rasters = new Set<unknown>();
  for (const scale of [1, 1.2, 1.3]) {
    const world = new Matrix(scale, 0, 0, scale, 60.5, 40);
    const found = show(ownerOf(graphics, world));
    rasters.add(graphics._cache);
    const drawn = pen();
    drawn.setTransform(scale, 0, 0, scale, 60.5, 40);
    drawDropOn(drawn);
    await comparePictures(`drop-${scale}`, found, pictureOf(drawn));
  }
  expect(rasters.size).toBe(2);
});

test("a drawing that swings is rastered once for each of its scales", () => {
  const graphics = new Graphics();
  drawDrop(graphics);
  const rasters = new Set<unknown>();
  // Returning to a scale must find the picture made for it before; five frames therefore yield two
  // rasters. Either field may hold the picture in use.
  for (const scale of [1, 2, 1, 2, 1]) {
    show(ownerOf(graphics, new Matrix(1, 0, 0, scale, 60, 40)));
    rasters.add(graphics._cache ?? graphics._suitableCache);
  }
  expect(rasters.size).toBe(2);
});

test("a drawing that comes back upright is as sharp as one that was never turned", () => {
  const [turned, other] = [new Graphics(), new Graphics()];
  for (const graphics of [turned, other]) drawDrop(graphics);
  const upright = new Matrix(1, 0, 0, 1, 60, 40);
  // The first matrix is a pure turn, as 0.8² + 0.6² is 1, the second doubles the size. Both leave
  // pictures behind that must not be used for the upright pose, hence the comparison for exact
  // equality.
  for (const world of [new Matrix(0.8, 0.6, -0.6, 0.8, 90, 40), new Matrix(2, 0, 0, 2)]) {
    show(ownerOf(turned, world));
  }
  expect(show(ownerOf(turned, upright))).toEqual(show(ownerOf(other, upright)));
});

/** Counts how often it is read. */
class Drop implements ShapeSource {
  readonly root = null;
  reads = 0;
  exportShape(exporter: { beginShape(): void; endShape(): void; graphics: object }): void {
    this.reads++;
    // The shape is written between these two calls, onto the surface that the exporter offers.
    exporter.beginShape();
    drawDrop(exporter.graphics as Graphics);
    exporter.endShape();
  }
}

test("a raster takes at most half the largest texture, with its margins", () => {
  const side = WContext3D.sMaxTextureWidth;
  // Registered before the limit is changed, so that it is restored even if an expectation fails.
  // It uses the outer `side`; the parameter of the same name below hides that one only within the
  // callback.
  onTestFinished(() => {
    WContext3D.sMaxTextureWidth = side;
  });
  WContext3D.sMaxTextureWidth = 512;
  const sides = [250, 254, 256, 320, 512, 5130].map((side) => {
    const graphics = new Graphics();
    graphics.lineStyle(1, 0);
    graphics.beginFill(0xff0000);
    graphics.drawCircle(0, 0, 1);
    // The circle has radius 1, so this scale makes it `side` pixels across, before its outline is
    // added.
    const world = new Matrix(side / 2, 0, 0, side / 2);
    graphics.__getCache(ownerOf(graphics, world), world, 0);
    // With `collect`, the bitmaps are handed out rather than dropped, so the test must dispose of
    // the texture itself.
    const [texture] = graphics.__disposeCache(true)!;
    texture.dispose();
    return texture._textureWidth;
  });
  // Half of 512, for the smallest size as for one ten times the limit.
  expect(sides).toEqual(sides.map(() => 256));
});

test("a raster lies in the atlas alone, and is painted anew when it has lost its place", async () => {
  const graphics = new Graphics();
  drawDrop(graphics);
  const owner = ownerOf(graphics, new Matrix(1, 0, 0, 1, 60, 40));
  const first = show(owner);
  const { _texture: raster } = graphics._cache!.getPartAt(0) as unknown as { _texture: BitmapData };
  // The bitmap has no texture of its own; its pixels are in the atlas.
  expect(raster._texture).toBeNull();
  // Takes the place in the atlas away without changing the drawing, so its revision still matches
  // and the loss has to be noticed when it is drawn.
  raster._atlasEntry!.clear();
  await comparePictures("drop-again", show(owner), first);
});

describe("instances of a shape", () => {
  test("share one raster, which ends with the last of them", () => {
    const drop = new Drop();
    const shape = new Graphics().__fromTag(drop, 0);
    const owners = Array.from({ length: 50 }, (_, i) => {
      const instance = new Graphics();
      Graphics.__clone__lazy(shape, instance);
      // Scales run from 1 to 1.049: slightly different sizes must still share the raster.
      return ownerOf(instance, new Matrix(1, 0, 0, 1 + i / 1000, i, i));
    });
    const bounds = new Rectangle();
    // Asking one instance for its bounds reads the shape for all of them, since they show the same
    // list.
    owners[7]._graphics!.__getBounds(bounds);
    expect(Math.round(bounds.height)).toBeGreaterThan(60);
    show(...owners);
    const [first, ...others] = owners.map((owner) => owner._graphics!);
    const texture = (first._cache!.getPartAt(0) as unknown as { _texture: BitmapData })._texture;
    expect(drop.reads).toBe(1);
    // The first instance drawn made the picture and holds it in `_cache`; the other 49 borrow it
    // through `_suitableCache`.
    expect(new Set(others.map((one) => one._suitableCache))).toEqual(new Set([first._cache]));

    // Drawing on an instance gives it its own copy of the list, without tag or picture. The others
    // keep the raster, although its maker has left it.
    first.lineTo(5, 5);
    expect(first.__getSourceTag()).toBeNull();
    expect(others[0].__hasCache()).toBe(true);
    expect(first.__hasCache()).toBe(false);
    // 48 of the 49 let go here, so one user remains and the texture must still be valid.
    for (const one of others.slice(1)) one.__disposeCache(false);
    expect(texture._invalid).toBe(false);
    others[0].__disposeCache(false);
    expect(texture._invalid).toBe(true);
  });

  test("have no raster that would look soft at their size", () => {
    const shape = new Graphics().__fromTag(new Drop(), 0);
    const [first, smaller, larger] = [1, 0.85, 1.2].map((scale) => {
      const instance = new Graphics();
      Graphics.__clone__lazy(shape, instance);
      show(ownerOf(instance, new Matrix(scale, 0, 0, scale)));
      return instance;
    });
    expect(smaller._suitableCache).toBe(first._cache);
    // Also fails if the larger instance has no picture of its own, since the result is then
    // undefined, not false.
    expect(larger._cache?.isCoarse(new Matrix(1.2, 0, 0, 1.2), 1)).toBe(false);
  });

  test("are hit where they are painted", () => {
    const shape = new Graphics().__fromTag(new Drop(), 0);
    // A quarter turn at double size: (x, y) lands on (200 - 2y, 20 + 2x), so (40, 30) is at (140,
    // 100).
    const world = new Matrix(0, 2, -2, 0, 200, 20);
    const owner = ownerOf(shape, world);
    // `__hitTest` takes nothing from the object but `__internal`, so this much of it is enough.
    const object = { __internal: owner } as DisplayObjectInternal["__external"];
    const hits = (x: number, y: number, exactly: boolean) => {
      const place = world.transformPoint(new Point(x, y));
      return shape.__hitTest(object, place.x, place.y, exactly, world);
    };
    // In the paint, in the hole, and beside the tip but within the bounds.
    expect([hits(40, 30, true), hits(40, 45, true), hits(25, 5, true)]).toEqual([
      true,
      false,
      false,
    ]);
    // Without exactness the bounds decide: the hole and the place beside the tip count, and only
    // the point far to the right misses.
    expect([hits(40, 45, false), hits(25, 5, false), hits(200, 5, false)]).toEqual([
      true,
      true,
      false,
    ]);
  });
});

test("a large drawing is hit up to its edge, and not beyond", () => {
  const disc = new Shape();
  disc.graphics.beginFill(0xff0000);
  disc.graphics.drawCircle(100, 100, 90);
  bareStage().addChild(disc);
  const hits = (radius: number) =>
    Array.from({ length: 24 }, (_, i) => {
      const [x, y] = [Math.cos(i / 4) * radius, Math.sin(i / 4) * radius];
      return disc.hitTestPoint(100 + x, 100 + y, true);
    });
  expect([new Set(hits(88)), new Set(hits(92))]).toEqual([new Set([true]), new Set([false])]);
});

test("nine slices: borders keep their size while the middle is stretched", async () => {
  const stage = bareStage();
  const sprite = new Sprite();
  const { graphics } = sprite;
  graphics.beginFill(0x0000ff);
  graphics.drawRoundRect(0, 0, 60, 60, 40);
  graphics.endFill();
  graphics.beginFill(0xffff00);
  graphics.drawRect(20, 20, 20, 20);
  graphics.endFill();
  sprite.scale9Grid = new Rectangle(20, 20, 20, 20);
  // The sprite's 60 by 60 become 240 by 120 at (20, 20). Borders of 20 stay as they are, so the
  // middle gets 200 by 80, which is the yellow rectangle drawn below.
  sprite.transform.matrix = new Matrix(4, 0, 0, 2, 20, 20);
  stage.addChild(sprite);
  drawFrame(stage, ctx);
  currentStage.current = null;
  const found = readPicture(ctx, WIDTH, HEIGHT);
  const drawn = pen();
  drawn.fillStyle = "#0000ff";
  drawn.fill(
    new Path2D("M40 20H240Q260 20 260 40V120Q260 140 240 140H40Q20 140 20 120V40Q20 20 40 20"),
  );
  drawn.fillStyle = "#ffff00";
  drawn.fillRect(40, 40, 200, 80);
  await comparePictures("nine-slices", found, pictureOf(drawn));
});

test("at its own size an object looks the same with a grid, wherever it lies beside that", () => {
  // The circle spans 14 to 50 across. The first grid, from 4 to 12, lies wholly beside it, the
  // second within it.
  const drawn = [null, new Rectangle(4, 10, 8, 8), new Rectangle(20, 10, 8, 8)].map((grid) => {
    // Hides the shared context, so that each of the three pictures comes from one of its own.
    const ctx = openContext(2, WIDTH, HEIGHT);
    const stage = bareStage();
    const sprite = new Sprite();
    sprite.graphics.beginFill(0x0000ff);
    sprite.graphics.drawCircle(32, 18, 18);
    sprite.scale9Grid = grid;
    stage.addChild(sprite);
    drawFrame(stage, ctx);
    currentStage.current = null;
    return readPicture(ctx, WIDTH, HEIGHT);
  });
  expect(drawn[1]).toEqual(drawn[0]);
  expect(drawn[2]).toEqual(drawn[0]);
});

test.each([1, 1.37, 2.21])("%d times as large, nine slices have no seams", (scale) => {
  const stage = bareStage();
  const panel = stage.addChild(new Sprite());
  panel.graphics.beginFill(0x203080);
  panel.graphics.drawRoundRect(0, 0, 60, 40, 20);
  panel.scale9Grid = new Rectangle(15, 12, 30, 16);
  panel.scaleX = panel.scaleY = scale;
  // On its way, and then at rest.
  const seams = [0.2, 0.5, 0.8, 1.3, 1.3, 1.3, 1.3].map((shift) => {
    panel.x = panel.y = 30 + shift;
    drawFrame(stage, ctx);
    const { data } = readPicture(ctx, WIDTH, HEIGHT);
    let light = 0;
    // The searched area stays about 5 pixels inside the panel at all shifts, clear of smoothed
    // edges. The panel's red is 0x20, so more than 0x28 means that a lighter ground shines through
    // between two slices.
    for (let y = 36; y < 25 + 40 * scale; y++) {
      for (let x = 36; x < 25 + 60 * scale; x++) if (data[4 * (y * WIDTH + x)] > 0x28) light++;
    }
    return light;
  });
  currentStage.current = null;
  expect(seams).toEqual(Array(7).fill(0));
});

/**
 * The pattern has no symmetry, so a mirrored or shifted bitmap shows in the comparison.
 */
function checkered(): BitmapData {
  const bitmap = new BitmapData(32, 16, false, 0xff00aa00);
  bitmap.fillRect(new Rectangle(0, 0, 16, 8), 0xffaa0000);
  bitmap.fillRect(new Rectangle(16, 8, 8, 8), 0xff0000aa);
  return bitmap;
}

test("rectangles and lines look the same with and without a raster", async () => {
  const bitmap = checkered();
  const draw = (graphics: Graphics) => {
    graphics.beginFill(0xcc4400, 0.5);
    graphics.drawRect(10, 10, 50, 30);
    graphics.drawRect(60, 40, 20, 20);
    graphics.beginBitmapFill(bitmap);
    graphics.drawRect(100, 10, 70, 40);
    graphics.beginBitmapFill(bitmap, new Matrix(2, 0, 0, 2, 190, 10), false);
    graphics.drawRect(200, 16, 40, 20);
    // Mirrored, the bitmap covers 290 back to 258, so the rectangle from 262 to 282 lies wholly on
    // it and needs no repeating.
    graphics.beginBitmapFill(bitmap, new Matrix(-1, 0, 0, 1, 290, 10), false);
    graphics.drawRect(262, 12, 20, 20);
    graphics.endFill();
    graphics.lineStyle(4, 0x006688);
    graphics.drawRect(20, 90, 100, 60);
    graphics.moveTo(150, 90);
    graphics.lineTo(250, 150);
  };
  const simple = new Graphics();
  draw(simple);
  const rastered = new Graphics();
  // Keeps this drawing from the way without a raster, which its twin takes.
  rastered._renderingMode = "quality";
  draw(rastered);
  const found = show(ownerOf(simple, new Matrix()));
  const wanted = show(ownerOf(rastered, new Matrix()));
  // Makes sure that the two ways were really taken; otherwise the pictures would agree without
  // proving anything.
  expect([simple._cache!._simplified, rastered._cache!._simplified]).toEqual([true, false]);
  await comparePictures("simple-and-rastered", found, wanted);
});

// The flag says whether the drawing can do without a raster. Overlapping rectangles can if they
// are separate fills; within one fill their overlap is a hole, which cannot.
test.each<[string, boolean, (graphics: Graphics) => unknown]>([
  ["two fills over each other", true, (g) => [fill(g, 0, 0), fill(g, 5, 5)]],
  ["a hole", false, (g) => [fill(g, 0, 0), g.drawRect(5, 5, 3, 3)]],
  [
    "a hole behind a rectangle beside it",
    false,
    (g) => [fill(g, 0, 0), g.drawRect(5, 5, 3, 3), g.drawRect(50, 0, 5, 5)],
  ],
  [
    "an outline that goes there and back",
    false,
    (g) => [g.beginFill(1), path(g, 9, 0, 9, 9, 9, 0)],
  ],
  ["an open outline", false, (g) => [g.beginFill(1), path(g, 9, 0, 9, 9, 0, 9, 0.1, 0)]],
  ["a curve", false, (g) => [fill(g, 0, 0), g.curveTo(1, 2, 3, 4)]],
  ["lines that shine through", false, (g) => [g.lineStyle(2, 0, 0.5), path(g, 9, 0, 9, 9)]],
])("%s: drawn without a raster: %s", (_name, simple, draw) => {
  const graphics = new Graphics();
  draw(graphics);
  show(ownerOf(graphics, new Matrix()));
  expect(graphics._cache!._simplified).toBe(simple);
});

function fill(graphics: Graphics, x: number, y: number): void {
  graphics.beginFill(x + 1);
  graphics.drawRect(x, y, 10, 10);
}

function path(graphics: Graphics, ...points: number[]): void {
  graphics.moveTo(0, 0);
  for (let i = 0; i < points.length; i += 2) graphics.lineTo(points[i], points[i + 1]);
  // Three points are closed back to the start. The open outline passes four and so really ends at
  // (0.1, 0), just short of it.
  if (points.length === 6) graphics.lineTo(0, 0);
}

test("a bitmap's new picture is shown at the next frame", () => {
  const bitmap = checkered();
  const graphics = new Graphics();
  graphics.beginBitmapFill(bitmap);
  graphics.drawCircle(50, 50, 40);
  const owner = ownerOf(graphics, new Matrix());
  const middle = 4 * (50 * WIDTH + 50);
  show(owner);
  // Called for its effect: it takes note of the present revision, so that the next call reports no
  // change until the bitmap is painted on.
  graphics.__validateBitmaps();
  expect(graphics.__validateBitmaps()).toBe(false);
  bitmap.fillRect(bitmap.rect, 0xff112233);
  expect(graphics.__validateBitmaps()).toBe(true);
  expect([...show(owner).data.slice(middle, middle + 3)]).toEqual([0x11, 0x22, 0x33]);
  expect(graphics.__validateBitmaps()).toBe(false);
});

test("fills that touch leave no seam", () => {
  const graphics = new Graphics();
  for (let i = 0; i < 5; i++) {
    graphics.beginFill(0);
    graphics.moveTo(10 + 30.3 * i, 10);
    graphics.lineTo(10 + 30.3 * (i + 1), 10);
    graphics.lineTo(10 + 30.3 * (i + 1), 60);
    // The control point is level with both ends, so the edge is straight, yet as a curve it keeps
    // the fill from being drawn without a raster.
    graphics.curveTo(20 + 30.3 * i, 60, 10 + 30.3 * i, 60);
    graphics.lineTo(10 + 30.3 * i, 10);
  }
  const { data } = show(ownerOf(graphics, new Matrix()));
  // Row 30 from x 11 to 159, within the five fills. They meet between pixels, as at 40.3: blending
  // 0.3 and then 0.7 of black over white would leave 21% of the white, about 54, far above the
  // limit of 8.
  const row = Array.from({ length: 149 }, (_, x) => data[4 * (30 * WIDTH + 11 + x)]);
  expect(Math.max(...row)).toBeLessThan(8);
});
