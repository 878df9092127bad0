/*
 * Draws scenes with a WebGLContext2D and compares the pixels read back with what a 2D canvas
 * paints for the same scene, or with values worked out by hand. The first group runs once for each
 * WebGL version, the tests after it with WebGL 2 alone. Where draw calls are counted, a bitmap's
 * first draw matters: it copies the bitmap into the atlas by a single draw of its own. The
 * counters start anew at `batchStart`, so a scene is often drawn once before the pass that is
 * counted.
 */
import { describe, expect, test } from "vitest";
import { ColorTransform } from "../display/geometry/ColorTransform";
import { Matrix } from "../display/geometry/Matrix";
import { Rectangle } from "../display/geometry/Rectangle";
import { Keyboard } from "../events/input/Keyboard";
import { VERSIONS } from "../gpu/testing";
import { BlendMode } from "../swf/consts/BlendMode";
import { canvasPen } from "../testing/canvasPen";
import { comparePictures, type Picture } from "../testing/comparePictures";
import { BitmapData } from "./bitmap/BitmapData";
import { debugFlags } from "./debugFlags";
import { aligned } from "./pixelAlignment";
import { useDebugKey } from "./renderDebug";
import { openContext, openNewContext, readPicture } from "./testing";
import type { WebGLContext2D } from "./WebGLContext2D";

const WHITE = 0xffffffff;
/**
 * Shared by the tests, each of which opens its own before drawing; the local helpers read it when
 * they are called.
 */
let ctx: WebGLContext2D;

/** The same picture for both sides: a frame, a gradient and a hole. */
function paintImage(hue: number, side: number): HTMLCanvasElement {
  const canvas = document.createElement("canvas");
  canvas.width = side;
  canvas.height = side;
  const pen = canvas.getContext("2d")!;
  const gradient = pen.createLinearGradient(0, 0, side, side);
  gradient.addColorStop(0, `hsl(${hue} 90% 60%)`);
  gradient.addColorStop(1, `hsl(${hue + 120} 90% 30%)`);
  pen.fillStyle = gradient;
  pen.fillRect(0, 0, side, side);
  // The hole is fully transparent, so a mistake in handling alpha shows as well as one in colour.
  pen.clearRect(side / 4, side / 4, side / 4, side / 4);
  return canvas;
}

function bitmapOf(canvas: HTMLCanvasElement): BitmapData {
  const { width, height } = canvas;
  return new BitmapData(width, height, true, 0).__fromElement(canvas);
}

const pictureOf = (pen: CanvasRenderingContext2D): Picture =>
  pen.getImageData(0, 0, pen.canvas.width, pen.canvas.height);

describe.each(VERSIONS)("WebGL %i", (version) => {
  test("5,000 quads of 50 bitmaps are a few draw calls and look like the canvas's", async () => {
    const [width, height] = [600, 400];
    ctx = openContext(version, width, height);
    // Sides run from 12 to 31 pixels, so the atlas has to hold pieces of different sizes.
    const images = Array.from({ length: 50 }, (_, i) => paintImage(7 * i, 12 + (i % 20)));
    const bitmaps = images.map(bitmapOf);
    const pen = canvasPen(width, height);
    const matrix = new Matrix();
    const faded = new ColorTransform(1, 1, 1, 0.5);
    pen.fillStyle = "white";
    pen.fillRect(0, 0, width, height);
    const draw = () => {
      ctx.batchStart();
      ctx.enter(false);
      ctx.fill(WHITE);
      for (let i = 0; i < 5000; i++) {
        // Scales of 1, 1.5 and 2, a turn of i radians, and positions spread over the picture. The
        // canvas loop below must build the same matrix for the same i, in the same order, because
        // the quads overlap.
        matrix.createBox(1 + (i % 3) / 2, 1, i, (i * 97) % width, (i * 61) % height);
        ctx.save();
        ctx.modelTransform(matrix);
        if (i % 5 === 0) ctx.colorTransform(faded);
        ctx.drawImage(bitmaps[i % 50], false, true, false, null);
        ctx.restore();
      }
      ctx.batchStop();
    };
    // The first pass brings the 50 bitmaps into the atlas; the second is the one whose draw calls
    // are counted. The white fill covers the first, so the picture is that of one pass.
    draw();
    draw();
    expect(ctx.__render2D.__drawBatchCount + ctx.__render2D.__drawSingleCount).toBeLessThan(5);
    for (let i = 0; i < 5000; i++) {
      matrix.createBox(1 + (i % 3) / 2, 1, i, (i * 97) % width, (i * 61) % height);
      // `setTransform` replaces the matrix and the alpha is set in each round, so the canvas needs
      // no save and restore.
      pen.setTransform(matrix.a, matrix.b, matrix.c, matrix.d, matrix.tx, matrix.ty);
      pen.globalAlpha = i % 5 === 0 ? 0.5 : 1;
      pen.drawImage(images[i % 50], 0, 0);
    }
    await comparePictures(`quads-${version}`, readPicture(ctx, width, height), pictureOf(pen));
  });

  test("text that shows nothing gives its colour to nobody", () => {
    ctx = openContext(version, 8, 8);
    const white = new BitmapData(4, 4, true, WHITE);
    const draw = () => {
      ctx.enter(false);
      ctx
        .save()
        .clipRectSeparate(0, 0, 2, 2)
        .colorTransform(new ColorTransform(1, 0, 0));
      // The red transform is in force here, but no piece is visible. If it stayed behind for the
      // next quad, the white image would come out red.
      ctx.drawPieces(white, [0, 0, 0, 0, 0, 0], 0, 1, 0, 0);
      ctx.restore();
      ctx.drawImage(white, false, false, false, null);
      ctx.save().colorTransform(new ColorTransform(0, 0, 1));
      ctx.translate(4, 0);
      ctx.drawImage(white, false, false, false, null);
      ctx.restore();
      ctx.batchStop();
    };
    // What is new is drawn on its own.
    for (let frame = 0; frame < 4; frame++) {
      // Counting on from the context's own number makes each round a later frame.
      ctx.frameNumber(ctx.__render2D.__frameNumber + 1);
      draw();
    }
    const { data } = readPicture(ctx, 8, 8);
    // Bytes 0 to 2 are the pixel at x = 0, bytes 16 to 18 the one at x = 4, where the blue image
    // begins.
    expect([data.slice(0, 3), data.slice(16, 19)].map((color) => [...color])).toEqual([
      [255, 255, 255],
      [0, 0, 255],
    ]);
  });

  test.each([
    [BlendMode.NORMAL_1, "source-over"],
    [BlendMode.MULTIPLY, "multiply"],
    [BlendMode.SCREEN, "screen"],
    [BlendMode.LIGHTEN, "lighten"],
    [BlendMode.DARKEN, "darken"],
    [BlendMode.DIFFERENCE, "difference"],
    [BlendMode.ADD, "lighter"],
    [BlendMode.ALPHA, "destination-in"],
    [BlendMode.ERASE, "destination-out"],
    [BlendMode.OVERLAY, "overlay"],
    [BlendMode.HARDLIGHT, "hard-light"],
    [BlendMode.DISABLED, "copy"],
    [BlendMode.XOR, "xor"],
  ] as const)("blend mode %i in a bitmap is the canvas's %s", (mode, operation) => {
    ctx = openContext(version, 8, 8);
    const source = new BitmapData(4, 4, true, 0);
    const target = new BitmapData(8, 8, true, 0);
    // Source colours become columns and target colours rows, so that they cross. With the
    // unpainted fourth column and row, 4 by 4 pixels try each pair of opaque, translucent and
    // empty colours.
    const paint = (pen: CanvasRenderingContext2D, colors: readonly string[], across: boolean) =>
      colors.forEach((color, i) => {
        pen.fillStyle = color;
        if (across) pen.fillRect(i, 0, 1, 4);
        else pen.fillRect(0, i, 8, 1);
      });
    const front = canvasPen(4, 4);
    paint(front, ["#ff0055", "rgb(40 200 130 / 0.6)", "rgb(170 90 255 / 0.2)"], true);
    const back = canvasPen(8, 8);
    paint(back, ["#000", "#78fa3c", "rgb(200 30 140 / 0.4)"], false);
    source.__fromElement(front.canvas);
    target.__fromElement(back.canvas);
    target.__getTexture();
    ctx.saveAndReset().setRenderToBitmapData(target);
    ctx.translate(2, 0);
    ctx.blendMode(mode);
    ctx.drawImage(source, false, false, false, null);
    const found = readPicture(ctx, 8, 8).data;
    ctx.restore();
    // On a canvas, modes such as "copy" and "destination-in" also clear what lies outside the
    // source. The clip confines them to the 4 by 4 pixels that the quad covers.
    back.beginPath();
    back.rect(2, 0, 4, 4);
    back.clip();
    back.globalCompositeOperation = operation;
    back.drawImage(front.canvas, 2, 0);
    const wanted = pictureOf(back).data;
    // The canvas answers straight colours, while those read from the bitmap are multiplied by
    // alpha. `i | 3` is the alpha byte of the same pixel: a red of 200 at alpha 102 is compared as
    // 200 * 102 / 255 = 80. Alpha itself is compared as it is.
    const differences = Array.from(found, (value, i) =>
      Math.abs(value - (i % 4 === 3 ? wanted[i] : Math.round((wanted[i] * wanted[i | 3]) / 255))),
    );
    // Both sides round to whole bytes on the way, hence the small allowance.
    expect(Math.max(...differences)).toBeLessThanOrEqual(2);
  });

  test("an opaque target keeps its alpha when a source cuts its colours", () => {
    ctx = openContext(version, 4, 4);
    const target = new BitmapData(4, 4, false, 0xff204060);
    ctx.saveAndReset().setRenderToBitmapData(target);
    ctx.blendMode(BlendMode.ERASE);
    ctx.setColorTransform(new ColorTransform(1, 1, 1, 0.5));
    ctx.drawImage(new BitmapData(4, 4), false, false, false, null);
    // A source alpha of 0.5 leaves half of each colour: 0x20, 0x40 and 0x60 become 16, 32 and 48.
    // Alpha would be halved too if the target were not opaque.
    expect([...readPicture(ctx, 1, 1).data]).toEqual([16, 32, 48, 255]);
  });

  test("tiles, extended edges, lines, discs and frames look like the canvas's", async () => {
    const [width, height] = [200, 120];
    ctx = openContext(version, width, height);
    const image = paintImage(40, 20);
    const bitmap = bitmapOf(image);
    const pen = canvasPen(width, height);
    ctx.enter(false);
    ctx.fill(WHITE);
    pen.fillStyle = "white";
    pen.fillRect(0, 0, width, height);

    const quad = new Matrix(90, 0, 0, 50, 5, 5);
    // Both matrices lead from a unit square: the first to one tile, here the 20 pixel image at
    // double size, the second to the area that is covered.
    ctx.drawRepeat(bitmap, false, true, new Matrix(40, 0, 0, 40, 15, 10), quad);
    pen.save();
    pen.translate(15, 10);
    pen.scale(2, 2);
    pen.fillStyle = pen.createPattern(image, "repeat")!;
    // In the doubled units around (15, 10) this is the same area: it begins at 15 - 10 = 5 and 10
    // - 5 = 5 and measures 90 by 50.
    pen.fillRect(-5, -2.5, 45, 25);
    pen.restore();

    quad.__setTo(80, 0, 0, 50, 105, 5);
    ctx.drawClamp(bitmap, false, false, new Matrix(20, 0, 0, 20, 135, 20), quad);
    // The canvas has no call that extends edges, so nine pieces are put together: the image in the
    // middle, its outermost rows and columns stretched to the sides, and single corner pixels
    // filling the corners. Each entry holds the source rectangle, then the target one.
    const parts = [
      [0, 0, 1, 1, 105, 5, 30, 15],
      [0, 0, 20, 1, 135, 5, 20, 15],
      [19, 0, 1, 1, 155, 5, 30, 15],
      [0, 0, 1, 20, 105, 20, 30, 20],
      [0, 0, 20, 20, 135, 20, 20, 20],
      [19, 0, 1, 20, 155, 20, 30, 20],
      [0, 19, 1, 1, 105, 40, 30, 15],
      [0, 19, 20, 1, 135, 40, 20, 15],
      [19, 19, 1, 1, 155, 40, 30, 15],
    ] as const;
    // Matches the unsmoothed `drawClamp`; otherwise the canvas would blend the enlarged pieces.
    pen.imageSmoothingEnabled = false;
    for (const part of parts) {
      const [x, y, w, h, toX, toY, toWidth, toHeight] = part;
      pen.drawImage(image, x, y, w, h, toX, toY, toWidth, toHeight);
    }

    ctx.save();
    // One unit is now half a pixel, so the thickness of 12 gives a line of six pixels and 0.3
    // would give only 0.15.
    ctx.scale(0.5, 0.5);
    pen.scale(0.5, 0.5);
    pen.lineCap = "round";
    pen.strokeStyle = "#c02010";
    for (const [x, thickness] of [
      [20, 0.3],
      [60, 12],
    ]) {
      ctx.drawLine(x + 30, 220, x, 130, thickness, 0xc02010, true, true);
      // Half a pixel would be lost: a line is never thinner than one pixel of the target.
      pen.lineWidth = Math.max(thickness, 2);
      pen.beginPath();
      pen.moveTo(x + 30, 220);
      pen.lineTo(x, 130);
      pen.stroke();
    }
    ctx.drawCircle(180, 170, 40, 0x2040c0);
    pen.fillStyle = "#2040c0";
    pen.beginPath();
    // 7 is more than two pi, which closes the circle.
    pen.arc(180, 170, 40, 0, 7);
    pen.fill();
    ctx.drawFrame(240, 130, 120, 80, 0x108040, 4, 8, false);
    pen.fillStyle = "#108040";
    pen.fillRect(240, 130, 120, 80);
    pen.fillStyle = "white";
    // The frame is 4 wide at the sides and 8 at top and bottom, which leaves 120 - 8 by 80 - 16
    // inside. Painting that white equals leaving it out, because nothing but the white ground lies
    // there.
    pen.fillRect(244, 138, 112, 64);
    ctx.restore();
    await comparePictures(`shapes-${version}`, readPicture(ctx, width, height), pictureOf(pen));
  });

  test("no seam shows between smoothed tiles", () => {
    ctx = openContext(version, 16, 16);
    const tile = new BitmapData(5, 5, false, 0xffffffff);
    // Tiles of 5 pixels are shown at 7, so they meet at 7 and 14 within the 16. Everything is
    // opaque white, and any blending with something else at these lines would push a byte below
    // 255.
    const [image, quad] = [new Matrix(7, 0, 0, 7, 0, 0), new Matrix(16, 0, 0, 16, 0, 0)];
    ctx.drawRepeat(tile, false, true, image, quad);
    expect(Math.min(...readPicture(ctx, 16, 16).data)).toBe(255);
  });

  test("a clip and a target hold until the restore, also in the frame's back buffer", () => {
    ctx = openContext(version, 8, 2);
    const white = new BitmapData(8, 2);
    const bitmap = new BitmapData(5, 2, true, 0);
    // The top row of the present target as digits, 1 where red is bright.
    const covered = () => {
      const { data } = readPicture(ctx, 8, 1);
      return Array.from({ length: 8 }, (_, x) => (data[4 * x] > 127 ? 1 : 0)).join("");
    };
    ctx.batchStart();
    ctx.enter(true);
    ctx.fill(0xff000000);
    ctx.save();
    ctx.clipRectSeparate(1, 0, 3, 2);
    ctx.save();
    // The inner save keeps the outer target and its clip. While the bitmap is the target, the
    // scope is its 5 by 2 pixels instead of the context's 8 by 2.
    ctx.setRenderToBitmapData(bitmap).clipRectSeparate(2, 0, 1, 2);
    expect([ctx.contextScope.width, ctx.contextScope.height]).toEqual([5, 2]);
    ctx.drawImage(white, false, false, false, null);
    expect(covered()).toBe("00100000");
    ctx.restore();
    // Target and clip are back: this fills columns 1 to 3 of the back buffer.
    ctx.drawImage(white, false, false, false, null);
    ctx.restore();
    ctx.translate(6, 0);
    // The region begins at the last column of the 8 pixel image and reaches past it, so a single
    // pixel is drawn. It lands at x = 6, because the region's corner goes to the origin.
    ctx.drawImage(white, false, false, false, new Rectangle(7, 0, 5, 2));
    expect(ctx.__renderToBitmapData).toBe(ctx.__backBufferBitmapData);
    ctx.present();
    expect(ctx.__renderToBitmapData).toBeNull();
    expect(covered()).toBe("01110010");
    // Both saves have been restored already, so one more has nothing to return to.
    expect(() => ctx.restore()).toThrow("not saved");
  });

  test("a copy that fills its clip ignores it, and later draws are still clipped", () => {
    ctx = openContext(version, 8, 2);
    const target = new BitmapData(8, 1, true, 0);
    const dot = new BitmapData(2, 1);
    ctx.saveAndReset().setRenderToBitmapData(target);
    ctx.batchStart();
    for (const x of [0, 3, 6]) {
      ctx.setTransform(1, 0, 0, 1, x, 0);
      // The clip is exactly the quad, two pixels from x on, and therefore cuts nothing. Were it
      // applied all the same, each image would need a batch of its own.
      ctx.clipRectSeparate(x, 0, 2, 1);
      ctx.drawImage(dot, false, false, false, null);
    }
    ctx.flush();
    // The first copy into the atlas apart, the three are one batch.
    expect(ctx.__render2D.__drawBatchCount).toBe(1);
    // The last clip, columns 6 and 7, is still in force. The image would cover 5 and 6; column 5
    // has to stay empty, which gives the 0 before the last two digits.
    ctx.setTransform(1, 0, 0, 1, 5, 0);
    ctx.drawImage(dot, false, false, false, null);
    const { data } = readPicture(ctx, 8, 1);
    expect(Array.from({ length: 8 }, (_, x) => data[4 * x + 3] / 255).join("")).toBe("11011011");
  });

  test("every batch has its own colours, whatever those before it had", () => {
    ctx = openContext(version, 4, 1);
    const white = new BitmapData(1, 1, false, 0xffffff);
    const colors = {
      r: new ColorTransform(1, 0, 0),
      g: new ColorTransform(0, 1, 0),
      // Offsets alone.
      b: new ColorTransform(1, 1, 1, 1, -255, -255, 0),
      w: new ColorTransform(),
    };
    const shown = { r: [255, 0, 0], g: [0, 255, 0], b: [0, 0, 255], w: [255, 255, 255] };
    // Each word is one batch and each letter one pixel. Plain, multiplied and offset colours
    // follow one another in changing company and number, so settings left over from the batch
    // before would show.
    for (const batch of "rr rrr gg r rg rr wr gggg bb rbbw ww g".split(" ")) {
      const letters = [...batch] as (keyof typeof colors)[];
      ctx.enter(false);
      ctx.fill(0xff000000);
      letters.forEach((letter, x) => {
        ctx.save();
        ctx.setTransform(1, 0, 0, 1, x, 0);
        ctx.colorTransform(colors[letter]);
        ctx.drawImage(white, false, false, false, null);
        ctx.restore();
      });
      ctx.flush();
      const { data } = readPicture(ctx, letters.length, 1);
      const pixels = letters.map((_, x) => [...data.slice(4 * x, 4 * x + 3)]);
      // The word is the message, so a failure tells which batch went wrong.
      expect(pixels, batch).toEqual(letters.map((letter) => shown[letter]));
    }
  });

  test("20,000 quads in one frame all arrive", () => {
    const side = 150;
    ctx = openContext(version, side, side);
    const dot = new BitmapData(1, 1);
    // Brings the image into the atlas beforehand; the fill then wipes out what it drew.
    ctx.drawImage(dot, false, false, false, null);
    ctx.fill(0xff000000);
    ctx.batchStart();
    for (let i = 0; i < 20_000; i++) {
      // Each quad has a pixel to itself, since 20,000 is less than 150 * 150 = 22,500. The white
      // pixels therefore count the quads that arrived, and a lost one cannot hide behind another.
      ctx.setTransform(1, 0, 0, 1, i % side, Math.floor(i / side));
      ctx.drawImage(dot, false, false, false, null);
    }
    const { data } = readPicture(ctx, side, side);
    expect(data.filter((value, at) => at % 4 === 0 && value === 255)).toHaveLength(20_000);
    expect(ctx.__render2D.__drawBatchCount).toBeLessThan(20);
  });

  test("smoothed and plain images share a batch where the device can", () => {
    ctx = openContext(version, 8, 2);
    const pair = bitmapOf(paintImage(0, 4));
    const draw = () => {
      for (const smoothing of [false, true, false]) {
        ctx.drawImage(pair, false, smoothing, false, null);
      }
      ctx.flush();
    };
    draw();
    ctx.batchStart();
    draw();
    // On WebGL 1 the two changes of smoothing split the three images into three batches.
    expect(ctx.__render2D.__drawBatchCount).toBe(version === 2 ? 1 : 3);
  });
});

test("images are drawn from the atlas up to its largest piece, changed ones at once anew", () => {
  // The counts below hold only while the atlas does not know the bitmaps yet, hence a new context.
  ctx = openNewContext(2, 8, 8);
  const counts = (bitmap: BitmapData) => {
    ctx.batchStart();
    ctx.drawImage(bitmap, false, false, false, null);
    ctx.flush();
    const { __drawBatchCount: batches, __drawSingleCount: singles } = ctx.__render2D;
    return [batches, singles];
  };
  const largest = new BitmapData(762, 10);
  // The first draw makes the copy, by a single draw.
  expect(counts(largest)).toEqual([1, 1]);
  expect(counts(largest)).toEqual([1, 0]);
  // One pixel wider than the largest piece: the image is drawn singly, without a copy.
  expect(counts(new BitmapData(763, 10))).toEqual([0, 1]);
  largest.setPixel32(0, 0, 0xff0000ff);
  // A bitmap may change many times a frame.
  expect(counts(largest)).toEqual([0, 1]);
  // In a later frame the changed bitmap is copied again, one single draw, and then drawn from the
  // atlas, one batch. The pixel read below shows that the copy has the new blue.
  ctx.frameNumber(2);
  expect(counts(largest)).toEqual([1, 1]);
  expect([...readPicture(ctx, 1, 1).data]).toEqual([0, 0, 255, 255]);
});

test.each([
  [10.5, 10.49],
  [10.495, 10.485],
  [10.52, 10.52],
])("a plain quad at %f goes to %f", (from, to) => {
  ctx = openNewContext(2, 8, 8);
  // At a half and just below it the coordinate gives way by 0.01; at 10.52 it is far enough away
  // to stay.
  expect(aligned(from, 10, 0)).toBeCloseTo(to, 9);
});

test("between two pixels an image keeps its own", () => {
  const side = 100;
  ctx = openContext(2, 844, side + 1);
  const stripes = new BitmapData(side, side, true, 0);
  for (let i = 0; i < side ** 2; i++) {
    const [x, y] = [i % side, Math.floor(i / side)];
    // Neighbouring pixels are black and white, so picking the wrong one turns a colour round
    // completely.
    stripes.setPixel32(x, y, (x + y) % 2 ? 0xff000000 : WHITE);
  }
  const drawAt = (x: number, y: number) => {
    ctx.batchStart();
    ctx.fill(0xff808080);
    ctx.setTransform(1, 0, 0, 1, x, y);
    ctx.drawImage(stripes, false, false, false, null);
    ctx.batchStop();
    return readPicture(ctx, 844, side + 1).data;
  };
  // At a half, the centre of each target pixel falls on the border between two image pixels, where
  // rounding could choose either. All of them have to choose as they do at (172, 0), and the grey
  // ground shows if a row or column is gained or lost.
  expect(drawAt(172.5, 0.5)).toEqual(drawAt(172, 0));
});

test("the debug views show the first images of a frame, or the atlas", () => {
  ctx = openNewContext(2, 8, 1);
  const dot = new BitmapData(1, 1);
  const frame = () => {
    ctx.batchStart();
    ctx.enter(false);
    ctx.fill(0xff000000);
    for (let x = 0; x < 8; x++) {
      ctx.setTransform(1, 0, 0, 1, x, 0);
      ctx.drawImage(dot, false, false, false, null);
    }
    ctx.present();
    const { data } = readPicture(ctx, 8, 1);
    return Array.from({ length: 8 }, (_, x) => data[4 * x] / 255).join("");
  };
  // Brings the image into the atlas before the debug views are switched on.
  frame();
  const press = (keyCode: number) => useDebugKey(keyCode);
  Object.assign(debugFlags, { renderDebug: true, renderDraw: true, renderDrawCnt: 2 });
  try {
    // The right key raises the number of images shown from 2 to 3, as the next frame proves; the
    // up key is not used in this view and answers false.
    expect(press(Keyboard.RIGHT)).toBe(true);
    expect(press(Keyboard.UP)).toBe(false);
    expect(frame()).toBe("11100000");
    Object.assign(debugFlags, { renderAtlas: true, renderAtlasScale: 1 });
    // The page holds the dot with a border of three pixels.
    expect(frame()).toBe("11111110");
    expect(press(Keyboard.LEFT)).toBe(true);
    // One press moves the page by 10.
    expect(debugFlags.renderAtlasX).toBe(-10);
  } finally {
    // The flags are static and outlive the test, so they are switched off even when an expectation
    // fails.
    const off = { renderDebug: false, renderDraw: false, renderAtlas: false };
    Object.assign(debugFlags, off, { renderAtlasX: 0, renderAtlasScale: 0 });
  }
});
