/*
 * Checks the pixel filters by drawing with WebGL and comparing the result with a model that
 * computes the same picture in plain arithmetic. Most tests run once for each entry of `VERSIONS`.
 * The models work in the source's coordinates, and `moved` shifts them to where `filtered` puts
 * the picture. The later tests cover video frames, matrices changed after construction, and
 * filters on objects that are partly out of view.
 */
import { expect, test } from "vitest";
import { Bitmap } from "../../display/Bitmap";
import { Point } from "../../display/geometry/Point";
import { bareStage, drawFrame } from "../../display/testing";
import { VERSIONS } from "../../gpu/testing";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { openContext, readPicture } from "../../render/testing";
import type { BitmapFilter } from "../BitmapFilter";
import "../fillSlots";
import {
  CLEAR,
  expectPicture,
  limited,
  multiplied,
  type Picture,
  type Pixel,
  pictureOf,
  pure,
  randomBitmap,
  scaled,
  sumOf,
} from "../testing";
import { ColorMatrixFilter } from "./ColorMatrixFilter";
import { ConvolutionFilter } from "./ConvolutionFilter";
import { DisplacementMapFilter } from "./DisplacementMapFilter";
import { YUVToRGBFilter, YUVYToRGBAFilter } from "./YUVFilters";

/**
 * Width and height differ, so that mixed-up axes would show.
 */
const WIDTH = 13;
const HEIGHT = 9;
/** Around the picture, so that what a filter does beyond its edges shows, too. */
const ROOM = 4;

/** The filtered picture, in a larger empty one. */
function filtered(source: BitmapData, filter: BitmapFilter): BitmapData {
  // A source of 13 by 9 gets a target of 21 by 17, with 4 empty pixels on each side.
  const target = new BitmapData(source.width + 2 * ROOM, source.height + 2 * ROOM, true, 0);
  target.applyFilter(source, source.rect, new Point(ROOM, ROOM), filter);
  return target;
}
/**
 * The target's pixel (4, 4) asks the model for (0, 0).
 */
const moved =
  (model: Picture): Picture =>
  (x, y) =>
    model(x - ROOM, y - ROOM);
const isIn = (x: number, y: number, margin = 0): boolean =>
  x >= -margin && y >= -margin && x < WIDTH + margin && y < HEIGHT + margin;

test.each(VERSIONS)("a colour matrix mixes the channels of each pixel (WebGL %i)", (version) => {
  openContext(version, 32, 32);
  const source = randomBitmap(WIDTH, HEIGHT, 5);
  // The 64 in the red row has to count as 0. The negative entries and the 2 can push sums below 0
  // or above 1, so both limits come into play.
  const matrix = [0.3, 0.5, 64, 0, 40, -1, 1, 0, 0.5, 0, 0, 0, 2, 0, -60, 0.2, 0, 0, 0.6, 30];
  const picture = pictureOf(source);
  const model: Picture = (x, y) => {
    const color = pure(picture(x, y));
    const rows = [0, 5, 10, 15].map((row) =>
      color.reduce(
        (sum, value, i) => sum + (matrix[row + i] >= 64 ? 0 : matrix[row + i] * value),
        matrix[row + 4] / 255,
      ),
    );
    // Limiting comes before multiplying, as in the shader; the other way round, a colour would be
    // scaled by an alpha outside 0 to 1.
    return multiplied(rows.map(limited));
  };
  const result = filtered(source, new ColorMatrixFilter(matrix));
  // The 30 added to alpha would make even empty pixels visible, yet those outside the source have
  // to stay clear.
  expectPicture(
    result,
    moved((x, y) => (isIn(x, y) ? model(x, y) : CLEAR)),
  );
});

const EMBOSS = [-2, -1, 0, -1, 1, 1, 0, 1, 2];
/**
 * The weights add up to 36, the divisor used with them, so an even area keeps its value. Being 4
 * by 2, the matrix reaches 1 pixel left but 2 right, and none up but 1 down.
 */
const EVEN = [1, 2, 3, 4, 5, 6, 7, 8];

test.each(VERSIONS)("a convolution adds up the pixels around each one (WebGL %i)", (version) => {
  openContext(version, 32, 32);
  const source = randomBitmap(WIDTH, HEIGHT, 9);
  const picture = pictureOf(source);
  // Both switches are tried in all four combinations; the last filter has no matrix at all.
  const filters = [
    new ConvolutionFilter(3, 3, EMBOSS, 1.5, 20, true, true),
    new ConvolutionFilter(3, 3, EMBOSS, 2, 0, true, false, 0xff8000, 0.5),
    new ConvolutionFilter(4, 2, EVEN, 36, 0, false, true),
    new ConvolutionFilter(4, 2, EVEN, 36, 0, false, false, 0xff8000, 0.5),
    new ConvolutionFilter(0, 0, null, 2, 25, false),
  ];
  for (const filter of filters) {
    const { matrixX, matrixY, matrix, divisor, bias, preserveAlpha, clamp } = filter;
    // Agrees with `reach` for the sizes used here: 0 and 2 give 0, 3 and 4 give 1.
    const [left, top] = [matrixX > 2 ? 1 : 0, matrixY > 2 ? 1 : 0];
    // The colour 0xff8000 at alpha 0.5, multiplied by it only where alpha is summed up along with
    // the colours.
    const edge: Pixel = preserveAlpha ? [1, 128 / 255, 0, 0.5] : [0.5, 64 / 255, 0, 0.5];
    const read: Picture = (x, y) => {
      if (!clamp && !isIn(x, y)) return edge;
      const pixel = picture(
        Math.min(Math.max(x, 0), WIDTH - 1),
        Math.min(Math.max(y, 0), HEIGHT - 1),
      );
      return preserveAlpha ? pure(pixel) : pixel;
    };
    const model: Picture = (x, y) => {
      if (x < -left || y < -top || x >= WIDTH + left || y >= HEIGHT + top) return CLEAR;
      // With 4 columns, weight 5 stands in column 1 of row 1 and so reads the pixel just below,
      // (x, y + 1).
      const terms = (matrix ?? []).map((weight, i) =>
        scaled(read(x + (i % matrixX) - left, y + Math.floor(i / matrixX) - top), weight),
      );
      const sum = sumOf(matrix ? terms : [read(x, y)]);
      const color = sum.map((value) => limited(value / divisor + bias / 255));
      // Colours were summed without their alpha, so they are multiplied by the alpha of the pixel
      // in place.
      return preserveAlpha ? multiplied([...color.slice(0, 3), read(x, y)[3]]) : color;
    };
    expectPicture(filtered(source, filter), moved(model));
  }
});

test.each(VERSIONS)("a map's colours say which pixel shows (WebGL %i)", (version) => {
  openContext(version, 32, 32);
  const source = randomBitmap(WIDTH, HEIGHT, 21);
  const picture = pictureOf(source);
  // Greens around the middle shift by -3, -1, 1 and 3 pixels, and the opaque alpha by 2.
  const map = new BitmapData(6, 5, false, 0);
  // `(3 * i) % 4` runs 0, 3, 2, 1, which gives the greens 126, 129, 128, 127 in turn, so
  // neighbouring pixels shift differently.
  for (let i = 0; i < 30; i++) map.setPixel(i % 6, Math.floor(i / 6), (126 + ((3 * i) % 4)) << 8);
  const shiftAt = (x: number, y: number) => {
    const covered = x >= 0 && y >= 0 && x < 6 && y < 5;
    return covered ? [2 * ((map.getPixel(x, y) >> 8) & 255) - 255, 2] : [0, 0];
  };
  const model =
    (mode: string, left: number, top: number): Picture =>
    (x, y) => {
      if (!isIn(x, y)) return CLEAR;
      const [across, down] = shiftAt(x - left, y - top);
      const [toX, toY] = [x + across, y + down];
      if (isIn(toX, toY)) return picture(toX, toY);
      if (mode === "color") return [128 / 255, 1, 0, 1];
      if (mode === "ignore") return picture(x, y);
      // One width added is enough, as no shift exceeds 3: -1 becomes 12, and 13 becomes 0.
      if (mode === "wrap") return picture((toX + WIDTH) % WIDTH, (toY + HEIGHT) % HEIGHT);
      const near = (value: number, size: number) => Math.min(Math.max(value, 0), size - 1);
      return picture(near(toX, WIDTH), near(toY, HEIGHT));
    };
  for (const mode of ["clamp", "color", "ignore", "wrap"]) {
    // The map hangs over the left edge first, then over the right and lower ones; pixels it
    // doesn't cover must stay in place.
    for (const [left, top] of [
      [-1, 0],
      [8, 5],
    ]) {
      const point = new Point(left, top);
      // Channel 2 is green: (126 / 255 - 0.5) * 510 = -3. Channel 8 is alpha, from which the
      // shader takes no half, so an opaque map shifts by 1 * 2 pixels.
      const filter = new DisplacementMapFilter(map, point, 2, 8, 510, 2, mode, 0x80ff00, 1);
      expectPicture(filtered(source, filter), moved(model(mode, left, top)));
    }
  }
});

test.each(VERSIONS)("video frames are drawn in their colours (WebGL %i)", (version) => {
  const ctx = openContext(version, 32, 32);
  const frame = new BitmapData(4, 1, false, 0);
  // Brightness, blue difference and red difference lie in the red, green and blue channels. For
  // 0x515af0, red is 0.297 + 1.596 * 0.441, about 1, while green and blue come to about 0.
  const colors = [0x108080, 0xeb8080, 0x515af0, 0x91361f];
  for (const [x, color] of colors.entries()) frame.setPixel(x, 0, color);
  // The frame is opaque, so limiting colours to alpha changes nothing and both filters must give
  // the same picture.
  const shown = [YUVToRGBFilter, YUVYToRGBAFilter].map((Kind) => {
    const target = new BitmapData(4, 1, true, 0);
    const filter = new Kind();
    // Has to precede `__setup`, which uses the counterpart made here.
    filter.__init(ctx);
    ctx.saveAndReset().setRenderToBitmapData(target);
    const custom = filter.__setup(ctx, frame, 0, null, null);
    ctx.drawImage(frame, false, false, custom, null);
    ctx.restore();
    target.__contentDrawn();
    return target;
  });
  for (const target of shown) {
    const wanted = [
      [0, 0, 0],
      [1, 1, 1],
      [1, 0, 0],
      [0, 1, 0],
    ];
    expectPicture(target, (x) => [...wanted[x], 1], 4);
  }
});

test("a colour matrix that changes nothing is left out; others apply as they are now", () => {
  openContext(2, 32, 32);
  expect(new ColorMatrixFilter().__isIdentical()).toBe(true);
  const source = new BitmapData(2, 2, false, 0xff102030);
  const filter = new ColorMatrixFilter();
  // Swaps red and blue. It is assigned after construction, so it takes effect only because
  // `__init` reads the matrix anew.
  filter.matrix = [0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 1, 0];
  expect(filter.__isIdentical()).toBe(false);
  source.applyFilter(source, source.rect, new Point(), filter);
  expect(source.getPixel(0, 0).toString(16)).toBe("302010");
});

test("what a filter reads around its pixels belongs to the object, and not to the part in view", () => {
  const ctx = openContext(2, 48, 32);
  const source = randomBitmap(WIDTH, HEIGHT, 5);
  const map = randomBitmap(6, 5, 7);
  const filters = [
    new ConvolutionFilter(3, 3, EMBOSS, 2, 0, false, false, 0xff8000, 0.5),
    new DisplacementMapFilter(map, new Point(2, 1), 1, 2, 8, 8, "clamp"),
  ];
  const stage = bareStage();
  for (const filter of filters) {
    // At x = -5, the picture's first five columns lie outside the view.
    const object = Object.assign(new Bitmap(source), { x: -5, y: 8, filters: [filter] });
    stage.addChild(object);
    drawFrame(stage, ctx);
    // Now the whole object is in view. Had the first frame's cut been taken for the object's edge
    // and kept, the left columns would come out wrong.
    object.x = 20;
    drawFrame(stage, ctx);
    stage.removeChild(object);
    const { data } = readPicture(ctx, 48, 32);
    const wanted = pictureOf(filtered(source, filter));
    // Starts at -1 and ends one past the picture to include the ring that a 3 by 3 matrix adds.
    for (let y = -1; y <= HEIGHT; y++) {
      for (let x = -1; x <= WIDTH; x++) {
        const [red, , , alpha] = wanted(x + ROOM, y + ROOM);
        const shown = data[4 * (48 * (y + 8) + x + 20)];
        // Red is already multiplied by alpha, and white fills the rest: a clear pixel gives 255,
        // an opaque one its own red.
        expect(Math.abs(shown - 255 * (red + 1 - alpha)), `${x}, ${y}`).toBeLessThan(12);
      }
    }
  }
  // Without a map's texture, the filter's `__setup` returns false; the frame must still be drawn.
  map.dispose();
  stage.addChild(Object.assign(new Bitmap(source), { filters: [filters[1]] }));
  expect(drawFrame(stage, ctx), "without its map").toBe(true);
});
