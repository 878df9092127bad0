/*
 * Checks filters by the pixels they leave: scenes are drawn through WebGL, read back, and compared
 * with pictures painted by the canvas, with a second scene that must look alike, or with single
 * colours. The tests share `ctx`, which `openStage` replaces, so it must be called before a frame
 * is drawn or read. Scenes are laid out in stage pixels, while pictures are read in device pixels,
 * two for each. Other tests count redraws, textures and filter runs, to keep cached results from
 * being made again without need.
 */
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { Bitmap } from "../display/Bitmap";
import { currentStage } from "../display/currentStage";
import { ColorTransform } from "../display/geometry/ColorTransform";
import { Point } from "../display/geometry/Point";
import { Rectangle } from "../display/geometry/Rectangle";
import { Shape } from "../display/Shape";
import { Sprite } from "../display/Sprite";
import { bareStage, drawFrame } from "../display/testing";
import { VERSIONS } from "../gpu/testing";
import { BitmapData } from "../render/bitmap/BitmapData";
import { openContext, readPicture } from "../render/testing";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { decoders } from "../swf/decoders";
import { comparePictures } from "../testing/comparePictures";
import { TextField } from "../text/field/TextField";
import { TextFormat } from "../text/TextFormat";
import { loadDeviceFonts } from "../text/testing";
import type { BitmapFilter } from "./BitmapFilter";
import { BlurFilter } from "./BlurFilter";
import { DropShadowFilter } from "./DropShadowFilter";
import "./fillSlots";
import { GlowFilter } from "./GlowFilter";
import "./pixels/ColorMatrixFilter";
import "./pixels/ConvolutionFilter";
import "./rims/BevelFilter";
import "./rims/GradientBevelFilter";
import { canvasPen } from "../testing/canvasPen";
import { WDropShadowFilter } from "./WDropShadowFilter";

const WIDTH = 360;
const HEIGHT = 300;
/** Device pixels for each pixel of the stage's content. */
const RATIO = 2;
const BLUR = 6;
const DISTANCE = 5;
const COLOR = 0x802000;
/** Of the bell curve that a blur of medium quality comes close to. */
const SIGMA = (RATIO * BLUR) / Math.sqrt(6);

let ctx: WebGLContext2D;
beforeAll(loadDeviceFonts);
// The current stage is shared by the whole module graph, so it is cleared lest a test meet the
// stage of the one before.
afterEach(() => {
  currentStage.current = null;
});

function openStage(version: 1 | 2 = 2) {
  ctx = openContext(version, WIDTH, HEIGHT);
  const stage = bareStage();
  stage.__internal.__createTransform()._matrix.__setTo(RATIO, 0, 0, RATIO, 0, 0);
  // The matrix was written in place, so what was derived from it must be marked as stale by hand.
  stage.__internal.__setWorldTransformInvalid();
  return stage;
}

/**
 * Pairs of x and y: an L, 30 pixels wide and high, whose arms are 12 and 14 thick. Since they
 * differ, swapped axes would show in the picture.
 */
const OUTLINE = [0, 0, 30, 0, 30, 12, 14, 12, 14, 30, 0, 30];

function corner(filters: BitmapFilter[]): Shape {
  const shape = new Shape();
  shape.graphics.beginFill(0x3070d0);
  shape.graphics.moveTo(0, 0);
  for (let i = 2; i < OUTLINE.length; i += 2) shape.graphics.lineTo(OUTLINE[i], OUTLINE[i + 1]);
  shape.graphics.endFill();
  shape.filters = filters;
  return shape;
}

const layer = (): CanvasRenderingContext2D => canvasPen(WIDTH, HEIGHT);

/**
 * Takes stage pixels: an x of 15 lands on device pixel 30.
 */
function paintCorner(pen: CanvasRenderingContext2D, x: number, y: number, color: string): void {
  pen.setTransform(RATIO, 0, 0, RATIO, RATIO * x, RATIO * y);
  pen.beginPath();
  // Starts at the first pair without a `moveTo`, because on an empty path the canvas treats the
  // first `lineTo` as one.
  for (let i = 0; i < OUTLINE.length; i += 2) pen.lineTo(OUTLINE[i], OUTLINE[i + 1]);
  pen.fillStyle = color;
  pen.fill();
  // Later fills and copies on the same pen count in device pixels, so the scale must not stay.
  pen.resetTransform();
}

/**
 * Two means over a window of width w have a variance of w² / 12 each, w² / 6 together. For 6 stage
 * pixels, w is 12, the variance 24 and the deviation about 4.9 device pixels.
 */
const soft = `blur(${SIGMA}px)`;

/** The same by the canvas's own means. */
function paintFiltered(x: number, y: number, filter: BlurFilter): HTMLCanvasElement {
  const result = layer();
  // Anything but a drop shadow is taken for a plain blur, which softens the object's own colours
  // and has nothing to combine.
  if (!(filter instanceof DropShadowFilter)) {
    const sharp = layer();
    paintCorner(sharp, x, y, "#3070d0");
    result.filter = soft;
    result.drawImage(sharp.canvas, 0, 0);
    return result.canvas;
  }
  const { inner, knockout, hideObject } = filter;
  const shade = layer();
  paintCorner(shade, x, y, "#802000");
  if (inner) {
    // Fills what the shape leaves free and removes the shape itself. The blur of this negative
    // then bleeds into the object from its edges, as an inner shadow does.
    shade.globalCompositeOperation = "source-out";
    shade.fillStyle = "#802000";
    shade.fillRect(0, 0, WIDTH, HEIGHT);
  }
  const angle = (filter.angle * Math.PI) / 180;
  // In device pixels: 5 becomes 10, which at 60 degrees moves the shade by (5, 8.66).
  const distance = RATIO * filter.distance;
  result.filter = soft;
  result.drawImage(shade.canvas, Math.cos(angle) * distance, Math.sin(angle) * distance);
  // Without this the sharp object would be blurred too when it is drawn below.
  result.filter = "none";
  const object = layer();
  paintCorner(object, x, y, "#3070d0");
  // Steps that combine the blurred shade with the sharp object. An inner shade is cut to the
  // object, which is then put beneath it unless knocked out or hidden; an outer shade has the
  // object cut out of it or laid on top. An outer shade with only `hideObject` matches no case and
  // stays whole.
  const operations: GlobalCompositeOperation[] = [];
  if (inner) operations.push("destination-in");
  if (inner && !knockout && !hideObject) operations.push("destination-over");
  if (!inner && knockout) operations.push("destination-out");
  if (!inner && !knockout && !hideObject) operations.push("source-over");
  for (const operation of operations) {
    result.globalCompositeOperation = operation;
    result.drawImage(object.canvas, 0, 0);
  }
  return result.canvas;
}

/**
 * The flags are `inner`, `knockout` and `hideObject`, in this order. The quality is 2 because
 * `SIGMA` fits only a mean taken twice.
 */
const shadow = (...flags: boolean[]) =>
  new DropShadowFilter(DISTANCE, 60, COLOR, 1, BLUR, BLUR, 1, 2, ...flags);
const glow = (...flags: boolean[]) => new GlowFilter(COLOR, 1, BLUR, BLUR, 1, 2, ...flags);

test.each(VERSIONS)("blurs and shadows look like the canvas's (WebGL %i)", async (version) => {
  const stage = openStage(version);
  const wanted = layer();
  wanted.fillStyle = "white";
  wanted.fillRect(0, 0, WIDTH, HEIGHT);
  const filters = [
    [new BlurFilter(BLUR, BLUR, 2), shadow(), shadow(false, false, true)],
    [shadow(false, true), shadow(true), shadow(true, true)],
    [glow(), glow(true), glow(true, false, true)],
  ];
  filters.forEach((row, j) => {
    row.forEach((filter, i) => {
      // Steps of 55 and 48 leave gaps of 25 and 18 between objects of 30, more than a blur of 6
      // thrown by 5 needs, so neighbours do not run into each other.
      const [x, y] = [15 + 55 * i, 10 + 48 * j];
      stage.addChild(Object.assign(corner([filter]), { x, y }));
      wanted.drawImage(paintFiltered(x, y, filter), 0, 0);
    });
  });
  drawFrame(stage, ctx);
  await comparePictures(
    `filters-${version}`,
    readPicture(ctx, WIDTH, HEIGHT),
    wanted.getImageData(0, 0, WIDTH, HEIGHT),
  );
});

test.each([
  [4, 4],
  [4, 1],
  [-8, 12],
])("a shadow thrown by (%i, %i) is the one that lies right behind, all of it", (x, y) => {
  const stage = openStage();
  const shadowOf = (left: number, top: number, distance: number): Uint8Array => {
    // The filter takes a direction and a length, so the offset is turned into them: (4, 1) gives
    // about 14 degrees and a distance of 4.12.
    const angle = (Math.atan2(y, x) * 180) / Math.PI;
    const filter = new DropShadowFilter(distance, angle, COLOR, 1, 9, 9, 3, 2, false, false, true);
    const object = Object.assign(corner([filter]), { x: left, y: top });
    stage.addChild(object);
    drawFrame(stage, ctx);
    // The stage must be empty again, or the second picture would hold both shadows.
    stage.removeChild(object);
    return readPicture(ctx, WIDTH, HEIGHT).data as Uint8Array;
  };
  // Moving the object by the offset and throwing its shadow by nothing puts the shadow in the same
  // place as throwing it from the unmoved object. The object itself is hidden in both pictures.
  const behind = shadowOf(60 + x, 50 + y, 0);
  const thrown = shadowOf(60, 50, Math.hypot(x, y));
  const most = thrown.reduce((worst, value, i) => Math.max(worst, Math.abs(value - behind[i])), 0);
  // Two steps of 255 are allowed for rounding, as the two shadows are sampled differently.
  expect(most).toBeLessThanOrEqual(2);
});

test("a glow stays in view when its object has left it", () => {
  const stage = openStage();
  const holder = new Sprite();
  const object = corner([]);
  holder.addChild(object);
  stage.addChild(holder);
  const isSeen = () => {
    drawFrame(stage, ctx);
    // The green value of device pixel 12 in the first row, which is x = 6 on the stage, below the
    // L's long left arm. White ground gives 255, so less than 250 means that the glow reaches it.
    return readPicture(ctx, WIDTH, HEIGHT).data[4 * RATIO * 6 + 1] < 250;
  };
  // The object is 30 high, so its lower edge ends one pixel above the view and only the glow can
  // be seen.
  holder.y = -31;
  // Each owner gets the glow and then an empty list, so the holder's turn starts without the glow
  // of its child.
  const seen = [object, holder].flatMap((owner) =>
    [[new GlowFilter(COLOR, 1, 12, 12, 3)], []].map((filters) => {
      owner.filters = filters;
      return isSeen();
    }),
  );
  expect(seen).toEqual([true, false, true, false]);
});

test("a shadow takes room only where it is seen, be its object in view or not", () => {
  const stage = openStage();
  const object = corner([]);
  stage.addChild(object);
  // With the object at -1000, a distance of 1000 brings the shadow into view, and the bitmap must
  // span both. Going back to 0 checks that this large bitmap does not stay in use, and the
  // infinite distance that it never asks for endless room.
  const seen = [0, -1000, 0].flatMap((x) =>
    [1000, 1 / 0].map((distance) => {
      object.x = x;
      object.filters = [new DropShadowFilter(distance, 0, COLOR)];
      drawFrame(stage, ctx);
      const isLarge = (object.__internal._cacheDetails?.w ?? 0) > WIDTH;
      // The red value of device pixel (10, 10), which lies in the L when x is 0. Red alone tells
      // object, shadow and white ground apart.
      return [isLarge, readPicture(ctx, WIDTH, HEIGHT).data[4 * (10 * WIDTH + 10)]];
    }),
  );
  const [blue, shade, nothing] = [0x30, 0x80, 0xff];
  expect(seen).toEqual([
    [false, blue],
    [false, blue],
    [true, shade],
    [false, nothing],
    [false, blue],
    [false, blue],
  ]);
});

/** Has the parameters of a glow, as some kinds of filters do. */
class Blaze extends GlowFilter {
  /**
   * A copy must stay a `Blaze`, or the kind that the test tells apart could be lost in copying.
   */
  override clone(): GlowFilter {
    return new Blaze();
  }
}

test("the same list draws once; another kind with the same parameters draws anew", () => {
  const stage = openStage();
  const object = corner([]);
  stage.addChild(object);
  // The first showing of the object draws in any case, so it is done before results are collected.
  drawFrame(stage, ctx);
  const drawn = [new GlowFilter(), new GlowFilter(), new Blaze(), new Blaze()].map((filter) => {
    object.filters = [filter];
    return drawFrame(stage, ctx);
  });
  expect(drawn).toEqual([true, false, true, false]);
});

test("objects that change in every frame are filtered in the bitmaps of the frames before", () => {
  const stage = openStage();
  const object = corner([new GlowFilter(), new DropShadowFilter()]);
  stage.addChild(object);
  const drawFrames = (count: number) => {
    for (let i = 0; i < count; i++) {
      ctx.frameNumber(ctx.__render2D.__frameNumber + 1);
      // The angles repeat after ten frames, so the first twenty frames already meet every size
      // that the next twenty need.
      object.rotation = i % 10;
      drawFrame(stage, ctx);
    }
  };
  drawFrames(20);
  const made = vi.spyOn(ctx.context(), "createTexture");
  // Each new bitmap takes the next number. If the frames between make none, the bitmap made after
  // them has exactly the number that follows.
  const first = new BitmapData(1, 1, true, 0)._uid;
  drawFrames(20);
  expect(new BitmapData(1, 1, true, 0)._uid).toBe(first + 1);
  expect(made).not.toHaveBeenCalled();
});

/** What goes on in an object while the frames run; how it looks depends on the frame's number alone. */
const SCENES: Record<string, (object: Sprite) => (frame: number) => void> = {
  "a text as wide as before": (object) => {
    const field = object.addChild(new TextField());
    field.defaultTextFormat = new TextFormat(null, 32, 0xffffff);
    field.width = 100;
    // From frame 1 on there are four digits, such as 1234 and then 2469, so the text changes while
    // its width stays about the same.
    return (frame) => (field.text = String(frame * 1234567).slice(0, 4));
  },
  "the object's own drawing": (object) => {
    object.addChild(corner([]));
    return (frame) => {
      // Without clearing, the lines of earlier frames would remain. The end sinks by 6 in each
      // frame, to 54 in frame 9, so the drawing's height changes as well.
      object.graphics.clear();
      object.graphics.lineStyle(4, 0x3070d0);
      object.graphics.lineTo(80, 6 * frame);
    };
  },
  "the mask of a part": (object) => {
    const bar = object.addChild(new Bitmap(new BitmapData(100, 20, false, 0x30a030)));
    const mask = object.addChild(new Bitmap(new BitmapData(100, 20)));
    bar.mask = mask;
    // Uncovers less of the bar each time: in frame 9 the mask has moved by 72 and leaves 28 of 100
    // pixels.
    return (frame) => (mask.x = -8 * frame);
  },
  "a part that fades": (object) => {
    const part = object.addChild(corner([]));
    return (frame) => (part.alpha = 1 - frame / 12);
  },
  "the pixels of a bitmap": (object) => {
    const { bitmapData } = object.addChild(new Bitmap(new BitmapData(80, 40, true, 0)));
    return (frame) => {
      bitmapData!.fillRect(bitmapData!.rect, 0);
      bitmapData!.fillRect(new Rectangle(6 * frame, 0, 20, 20), 0xff3070d0);
      // An alpha of 1 in 255 is all but invisible, yet these pixels are not empty and still count
      // for the glow.
      bitmapData!.fillRect(new Rectangle(0, 20, 80, 20), 0x01000000);
    };
  },
  "what lies beside a light": (object) => {
    const part = object.addChild(corner([]));
    Object.assign(object.addChild(corner([])), { x: 40, blendMode: "add" });
    // Goes through 0, 1 and 2 again and again, so earlier pictures return while the added light
    // beside the part stays put.
    return (frame) => (part.y = frame % 3);
  },
};

// Draws ten frames in a row, then compares the last four with a fresh stage that draws just that
// one frame. Anything left over from earlier frames, such as a glow of the old shape, makes the
// two differ.
test.each(Object.keys(SCENES))("in each frame a glow fits %s", async (what) => {
  const start = () => {
    const stage = openStage();
    stage.addChild(new Bitmap(new BitmapData(WIDTH, HEIGHT, false, 0x4080c0)));
    const object = stage.addChild(Object.assign(new Sprite(), { x: 20, y: 20 }));
    object.filters = [new GlowFilter(0x802000, 1, 6, 6, 4)];
    const change = SCENES[what](object);
    return (frame: number) => {
      change(frame);
      ctx.frameNumber(ctx.__render2D.__frameNumber + 1);
      drawFrame(stage, ctx);
      return readPicture(ctx, WIDTH, HEIGHT);
    };
  };
  // All ten pictures are taken before the comparisons, since each fresh start replaces the shared
  // `ctx`.
  const pictures = Array.from({ length: 10 }, (_, frame) => frame).map(start());
  for (const frame of [6, 7, 8, 9]) {
    await comparePictures(`glow-${what}-${frame}`, pictures[frame], start()(frame));
  }
});

test("an object is filtered whenever it shows something else, not when it only moves", () => {
  const stage = openStage();
  const object = stage.addChild(new Sprite());
  const part = object.addChild(corner([]));
  object.filters = [glow()];
  // The glow's runtime filter inherits `__apply` from the drop shadow's, so spying on that
  // prototype catches its runs.
  const applied = vi.spyOn(WDropShadowFilter.prototype, "__apply");
  const countWhile = (change: () => void): number => {
    applied.mockClear();
    for (let frame = 0; frame < 12; frame++) {
      change();
      ctx.frameNumber(ctx.__render2D.__frameNumber + 1);
      drawFrame(stage, ctx);
    }
    return applied.mock.calls.length;
  };
  const moves = () => object.x++;
  const breathes = () => (part.rotation += 0.1);
  const rests = () => {};
  // The first filtering falls into this round, whose count is dropped, so the next one shows
  // movement alone.
  countWhile(moves);
  expect([countWhile(moves), countWhile(breathes)]).toEqual([0, 12]);
  // Its parts are drawn smoothly while they move, and once more when they have come to rest.
  expect([countWhile(rests), countWhile(rests)]).toEqual([1, 0]);
});

test.each([
  ["half transparent", new ColorTransform(1, 1, 1, 0.5), null],
  ["multiplied", null, "multiply"],
])("a picture taken of what moves, %s, shows no shadow through it", (_how, color, blendMode) => {
  const stage = openStage();
  const object = stage.addChild(new Sprite());
  object.addChild(new Bitmap(new BitmapData(40, 40)));
  const arm = object.addChild(corner([]));
  object.filters = [new DropShadowFilter(0, 0, 0, 1, 4, 4, 3)];
  const taken = Array.from({ length: 12 }, (_, frame) => {
    ctx.frameNumber(ctx.__render2D.__frameNumber + 1);
    // The arm changes the object in every frame but stays below the bitmap, whose centre is the
    // pixel that is read.
    arm.y = 40 + frame;
    drawFrame(stage, ctx);
    const picture = new BitmapData(40, 40, false, 0xffc080);
    picture.draw(object, null, color, blendMode);
    return picture.getPixel(20, 20);
  });
  // Only sameness is asked for, not a certain colour: a shadow showing through in some of the
  // twelve frames would give a second value.
  expect(new Set(taken).size).toBe(1);
});

test("a picture taken of an object has its far shadow, also when the stage shows neither", () => {
  const stage = openStage();
  const object = stage.addChild(corner([new DropShadowFilter(200, 0, COLOR, 1, 0, 0)]));
  // The view is 180 stage pixels wide. At 0 the shadow falls at 200, outside it; at -900 both
  // object and shadow are outside.
  const taken = [0, -900].map((x) => {
    object.x = x;
    drawFrame(stage, ctx);
    const picture = new BitmapData(240, 40, false, 0xffffff);
    picture.draw(object);
    // Drawing leaves out the object's own position, so in both cases the object is at 5 and its
    // shadow at 5 + 200.
    return [picture.getPixel(5, 5), picture.getPixel(205, 5)];
  });
  expect(taken).toEqual(Array(2).fill([0x3070d0, COLOR]));
});

test("a filter of bitmaps draws with its present parameters, and leaves the surroundings", () => {
  openStage();
  const source = new BitmapData(20, 20, false, 0xff00ff00);
  const target = new BitmapData(60, 60, true, 0xff0000ff);
  // The high strength saturates the glow, so exact colours can be expected near an edge.
  const filter = new GlowFilter(0xff0000, 1, 8, 8, 10, 1, true);
  const apply = () => target.applyFilter(source, source.rect, new Point(20, 20), filter);
  const colorsAt = (...places: [x: number, y: number][]) =>
    places.map(([x, y]) => target.getPixel32(x, y).toString(16));
  apply();
  expect(colorsAt([18, 30], [20, 30], [30, 30])).toEqual(["ff0000ff", "ffff0000", "ff00ff00"]);
  // Changed in place between two uses of the same filter, so a result remembered by identity would
  // be wrong here.
  filter.inner = false;
  apply();
  expect(colorsAt([15, 30], [18, 30], [20, 30])).toEqual(["ff0000ff", "ffff0000", "ff00ff00"]);
  const area = target.generateFilterRect(new Rectangle(0, 0, 20, 20), filter);
  // At quality 1 a blur of 8 reaches 4 pixels to each side: 20 + 2 * 4 = 28.
  expect(String(area)).toBe("(x=-4, y=-4, w=28, h=28)");
});

test("files make filters by name; copies have the same parameters", () => {
  openStage();
  // Name, arguments and expected hash. Null stands for the arguments joined by commas, nested
  // lists included; the blur has its own entry because its sizes are rounded, 4.4 to 4 and 2.5 to
  // 3.
  const made = [
    ["BlurFilter", [4.4, 2.5, 3], "4,3,3"],
    ["DropShadowFilter", [5, 90, 1, 0.3, 7, 8, 2, 3, true, false, true], null],
    ["GlowFilter", [1, 0.5, 7, 8, 2, 3, false, true, false], null],
    ["BevelFilter", [5, 90, 1, 0.3, 2, 0.4, 7, 8, 2, 3, "full", true, true], null],
    ["GradientGlowFilter", [5, 90, [1, 2], [0, 1], [3, 4], 7, 8, 2, 3, "outer", true], null],
    ["GradientBevelFilter", [5, 90, [1, 2], [0, 1], [3, 4], 7, 8, 2, 3, "inner", true], null],
    ["ColorMatrixFilter", [Array.from({ length: 20 }, (_, i) => i)], null],
    ["ConvolutionFilter", [2, 1, [3, 4], 5, 6, false, false, 7, 0.5], null],
    ["NoiseFilter", [1, 2, 3, 4, true, false], null],
  ] as const;
  for (const [name, args, hash] of made) {
    const filter = decoders.filter!(name, args)!;
    expect(filter.clone()!.__getHash()).toBe(hash ?? args.join());
    expect(filter.clone()!.constructor).toBe(filter.constructor);
  }
  expect(decoders.filter!("UnknownFilter", [])).toBeNull();
});

test("an inner glow follows the edges of a bitmap that is opaque up to them", () => {
  const stage = openStage();
  const square = new Bitmap(new BitmapData(32, 32, false, 0xff00ff00));
  square.filters = [new GlowFilter(0xff0000, 1, 8, 8, 10, 1, true)];
  stage.addChild(Object.assign(square, { x: 10, y: 10 }));
  drawFrame(stage, ctx);
  const { data } = readPicture(ctx, WIDTH, HEIGHT);
  // Stage pixel (x, y) is device pixel (2x, 2y), so the factor of 2 can be taken out of both row
  // and column.
  const redAt = (x: number, y: number) => data[4 * RATIO * (y * WIDTH + x)];
  // The square covers 10 to 42, and these points lie one pixel inside each edge. About a third of
  // the blur's window is outside there, which a strength of 10 lifts to full red.
  expect([redAt(11, 26), redAt(41, 26), redAt(26, 11), redAt(26, 41)]).toEqual(Array(4).fill(255));
  // The centre is 16 pixels from every edge, far beyond the blur's reach, so it keeps its green.
  expect(redAt(26, 26)).toBe(0);
});
