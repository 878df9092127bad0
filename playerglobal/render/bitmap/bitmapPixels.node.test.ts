/*
 * Checks the pixel operations of `BitmapData` without opening a drawing context. Most cases build
 * small bitmaps from lists of colours with `bitmapOf`, run one operation and compare the colours
 * that `colorsOf` reads back. Colours go in and out as straight 0xAARRGGBB values, while the
 * stored bytes are red, green, blue and alpha with the colours multiplied by alpha. Several
 * expected values differ slightly from the input for that reason.
 */
import { describe, expect, test } from "vitest";
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { ByteArray } from "../../language/ByteArray";
import { Vector$uint } from "../../language/vector/typedVectors";
import { BitmapData } from "./BitmapData";

const ORIGIN = new Point();

/** A bitmap with these colours, row by row. */
function bitmapOf(width: number, colors: readonly number[], transparent = true): BitmapData {
  // The number of colours must be a multiple of the width, or the height would be a fraction.
  const bitmap = new BitmapData(width, colors.length / width, transparent, 0);
  bitmap.setVector(bitmap.rect, Vector$uint.from([...colors]));
  return bitmap;
}
const colorsOf = (bitmap: BitmapData): number[] => [...bitmap.getVector(bitmap.rect)];

test("colours lose fractions where they are multiplied with their alpha, and divided by it", () => {
  const bitmap = new BitmapData(1, 1, true, 0);
  bitmap.setPixel32(0, 0, 0x80ff8000);
  // Red is 255 * 128 / 255 = 128, and green 128 * 128 / 255 = 64.25, cut to 64.
  expect([...bitmap.__getPixels()]).toEqual([128, 64, 0, 128]);
  bitmap.__beginModifyPixels().set([64, 32, 0, 128]);
  bitmap.__endModifyPixels();
  // On the way back 64 * 255 / 128 = 127.5 becomes 0x7f, and 32 gives 63.75, which becomes 0x3f.
  expect(bitmap.getPixel32(0, 0)).toBe(0x807f3f00);
  bitmap.__beginModifyPixels().set([9, 9, 9, 0]);
  expect(bitmap.getPixel32(0, 0)).toBe(0);
  // What was added up or sharpened may be brighter than its alpha allows.
  bitmap.__beginModifyPixels().set([200, 64, 0, 128]);
  // Red would be 398 and is held at 255.
  expect(bitmap.getPixel32(0, 0)).toBe(0x80ff7f00);
});

test("a bitmap needs an area, and is gone after its disposal", () => {
  expect(() => new BitmapData(0, 5)).toThrow("Invalid BitmapData");
  const bitmap = new BitmapData(2, 2);
  bitmap.dispose();
  expect(bitmap.width).toBe(0);
  expect(() => bitmap.getPixel(0, 0)).toThrow("Invalid BitmapData.");
  expect(() => bitmap.fillRect(new Rectangle(0, 0, 1, 1), 0)).toThrow("Invalid BitmapData.");
});

test("regions go out and in row by row, cut to the bitmap", () => {
  // The low byte of each colour is its index, so the expected lists show which pixels were read.
  const colors = Array.from({ length: 12 }, (_, i) => (0xff000000 | i) >>> 0);
  const bitmap = bitmapOf(4, colors);
  const region = new Rectangle(2, 1, 5, 5);
  // The region shrinks to columns 2 and 3 of rows 1 and 2.
  const inside = [colors[6], colors[7], colors[10], colors[11]];
  expect([...bitmap.getVector(region)]).toEqual(inside);
  const bytes = bitmap.getPixels(region);
  expect([bytes.length, bytes.position]).toEqual([16, 16]);
  // Alpha comes first, as in a big-endian 0xff000006.
  expect([...bytes.__bytes().subarray(0, 4)]).toEqual([255, 0, 0, 6]);

  const copy = new BitmapData(4, 3, true, 0);
  // Writing into the array left its position at the end, and `setPixels` reads from the position
  // on.
  bytes.position = 0;
  copy.setPixels(region, bytes);
  expect([...copy.getVector(region)]).toEqual(inside);
  expect(copy.getPixel32(1, 1)).toBe(0);
  // Data that ends early counts as far as it goes.
  bytes.position = 12;
  expect(() => copy.setPixels(copy.rect, bytes)).toThrow();
  expect([copy.getPixel32(0, 0), copy.getPixel32(1, 0)]).toEqual([colors[11], 0]);
  expect(bitmap.getPixels(new Rectangle(0, 0, 0, 3)).length).toBe(0);
  bitmap.copyPixelsToByteArray(new Rectangle(0, 0, 1, 1), new ByteArray());
});

test("a bitmap without alpha stays opaque", () => {
  const bitmap = bitmapOf(2, [0x00ff0000, 0x80ffffff], false);
  // Alpha is replaced by 255 and the colour bits are kept as they were given, without scaling.
  expect(colorsOf(bitmap)).toEqual([0xffff0000, 0xffffffff]);
  bitmap.floodFill(0, 0, 0x00112233);
  expect(bitmap.getPixel32(0, 0)).toBe(0xff112233);
  // Channel 8 is alpha here, which this target lacks, so the zeros from the source change nothing.
  bitmap.copyChannel(bitmapOf(2, [0, 0]), bitmap.rect, ORIGIN, 1, 8);
  expect(bitmap.getPixel32(0, 0)).toBe(0xff112233);
});

test("the colour bounds enclose what matches, or what does not", () => {
  const bitmap = new BitmapData(9, 9, true, 0);
  bitmap.setPixel32(3, 4, 0xff00ff00);
  bitmap.setPixel32(6, 2, 0xff0000ff);
  const bounds = (mask: number, color: number, find: boolean) =>
    String(bitmap.getColorBoundsRect(mask, color, find));
  // Looks for pixels whose alpha is not 0: columns 3 to 6 and rows 2 to 4.
  expect(bounds(0xff000000, 0, false)).toBe("(x=3, y=2, w=4, h=3)");
  expect(bounds(0xffffffff, 0xff00ff00, true)).toBe("(x=3, y=4, w=1, h=1)");
  // Empty pixels reach every edge, so the two coloured ones inside make no difference.
  expect(bounds(0xff000000, 0, true)).toBe("(x=0, y=0, w=9, h=9)");
  expect(bounds(0xffffffff, 0xff123456, true)).toBe("(x=0, y=0, w=0, h=0)");
});

test("hits are pixels of enough alpha that lie over one another", () => {
  const bitmap = new BitmapData(10, 10, true, 0);
  bitmap.setPixel32(4, 5, 0x80ffffff);
  const other = new BitmapData(3, 3, true, 0);
  other.setPixel32(2, 2, 0x40ffffff);
  // With the bitmap's corner at (100, 100), its visible pixel lies at (104, 105).
  const at = new Point(100, 100);
  const hit = (second: object, x = 0, threshold = 0x80) =>
    bitmap.hitTest(at, threshold, second, new Point(x, 103), 0x40);
  expect(hit(new Point(104, 105))).toBe(true);
  expect(hit(new Point(104, 105), 0, 0x81)).toBe(false);
  // Even a threshold of 0 gives no hit outside the bitmap.
  expect(hit(new Point(99, 105), 0, 0)).toBe(false);
  expect(hit(new Rectangle(102, 102, 3, 4))).toBe(true);
  // Two columns from 102 end at 103, one short of the pixel.
  expect(hit(new Rectangle(102, 102, 2, 4))).toBe(false);
  // The other bitmap's pixel (2, 2) lies at (104, 105) when its corner is at (102, 103).
  expect(hit(other, 102)).toBe(true);
  expect(hit(other, 103)).toBe(false);
  // An object that holds a bitmap in `_bitmapData` is tested like that bitmap.
  expect(hit({ _bitmapData: other }, 102)).toBe(true);
  for (const wrong of [{ x: 104, y: 105 }, "104", null]) {
    expect(() => hit(wrong as object)).toThrow("Point, Rectangle, Bitmap, BitmapData");
  }
  expect(new BitmapData(4, 4).hitTest(at, 255, new Rectangle(101, 101, 9, 9))).toBe(true);
});

test("compare shows the differences of colour, or else of alpha", () => {
  const first = bitmapOf(3, [0xff102030, 0xff000000, 0x80000000]);
  const second = bitmapOf(3, [0xff112030, 0xff000000, 0xff000000]);
  expect(first.compare(first.clone())).toBe(0);
  expect(first.compare(new BitmapData(4, 1))).toBe(-3);
  expect(first.compare(new BitmapData(3, 2))).toBe(-4);
  const result = first.compare(second) as BitmapData;
  // Red 0x10 - 0x11 is -1, stored as 0xff. Equal pixels stay 0. The last pair differs in alpha
  // alone: 0x80 - 0xff = -127 is stored as 0x81 in all four bytes, which reads as white of that
  // alpha.
  expect(colorsOf(result)).toEqual([0xffff0000, 0, 0x81ffffff]);
});

test("the histogram counts straight values", () => {
  const [red, green, blue, alpha] = bitmapOf(3, [0xffff0000, 0xffff0000, 0x80000000]).histogram();
  // The half-transparent black pixel adds to entry 0 of each colour.
  expect([red![255], red![0], green![0], blue![0]]).toEqual([2, 1, 3, 3]);
  expect([alpha![255], alpha![128]]).toEqual([2, 1]);
});

describe("from bitmap to bitmap", () => {
  const RED = 0xffff0000;
  const CLEAR = 0;

  test("copyChannel scales the colours with a new alpha", () => {
    const target = bitmapOf(2, [0xff8040ff, 0xff8040ff]);
    target.copyChannel(bitmapOf(2, [0xff800000, 0xff000000]), target.rect, ORIGIN, 1, 8);
    // The new alpha 128 scales 128, 64 and 255 down to 64, 32 and 128; an alpha of 0 leaves no
    // colour at all.
    expect([...target.__getPixels()]).toEqual([64, 32, 128, 128, 0, 0, 0, 0]);
    target.copyChannel(bitmapOf(2, [0x80ff0000, RED]), target.rect, ORIGIN, 1, 4);
    // Blue takes the source's straight red of 255. The second pixel has alpha 0, so a new blue
    // cannot show there.
    expect(colorsOf(target)).toEqual([0x807f3fff, CLEAR]);
  });

  test("merge mixes by 256ths", () => {
    const target = bitmapOf(2, [0xff000000, 0xff00ff00]);
    const source = bitmapOf(1, [0xff80ff40]);
    target.merge(source, source.rect, new Point(1, 0), 256, 0, 128, 256);
    // Red is taken whole and green not at all, while blue becomes 0x40 * 128 / 256 = 0x20.
    expect(colorsOf(target)).toEqual([0xff000000, 0xff80ff20]);
  });

  test("paletteMap adds the four colours without carries", () => {
    const reds = Array.from({ length: 256 }, (_, i) => (0xff000000 | (i << 16)) >>> 0);
    const target = bitmapOf(1, [0]);
    target.paletteMap(bitmapOf(1, [0xffffffff]), target.rect, ORIGIN, reds);
    // The table for red brings an alpha of 255 that is added to the pixel's own: 510 keeps its low
    // byte, 254.
    expect(target.getPixel32(0, 0) >>> 24).toBe(254);
    target.paletteMap(bitmapOf(1, [0xff102030]), target.rect, ORIGIN, null, [], null, null);
    // A missing table leaves its channel as it is; an entry that a table lacks counts as 0, so
    // green vanishes.
    expect(target.getPixel32(0, 0)).toBe(0xff100030);
  });

  test.each([
    ["==", 0xff000000, 2],
    ["<", 0x80000000, 1],
    [">=", 0x7f000000, 3],
    ["!=", 0, 3],
  ])("threshold %s %i", (operation, threshold, count) => {
    // The mask leaves the alphas ff, ff, 80 and 00 to be compared.
    const source = bitmapOf(4, [RED, 0xff00ff00, 0x80000000, 0]);
    const target = bitmapOf(4, [0, 0, 0, 0]);
    const version = target._version;
    const mask = 0xff000000;
    const set = target.threshold(source, source.rect, ORIGIN, operation, threshold, RED, mask);
    expect(set).toBe(count);
    expect(colorsOf(target).filter((color) => color === RED)).toHaveLength(count);
    // One call counts as one change, however many pixels it sets.
    expect(target._version).toBe(version + 1);
  });

  test("threshold copies what fails, refuses other operations, and reads before it writes", () => {
    const bitmap = bitmapOf(4, [RED, 0xff00ff00, 0xff0000ff, 0]);
    bitmap.threshold(
      bitmap,
      new Rectangle(0, 0, 3, 1),
      new Point(1, 0),
      "==",
      RED,
      5,
      0xffffffff,
      true,
    );
    // Red matches and becomes 5, a colour without alpha that reads as 0. Green and blue move one
    // to the right; reading after writing would have lost green.
    expect(colorsOf(bitmap)).toEqual([RED, 0, 0xff00ff00, 0xff0000ff]);
    const narrow = new Rectangle(0, 0, 1, 1);
    expect(() => bitmap.threshold(bitmap, narrow, ORIGIN, "=", 0)).toThrow("Operation");
    // An empty region ends the call before the operation is looked at.
    expect(bitmap.threshold(bitmap, new Rectangle(), ORIGIN, "=", 0)).toBe(0);
  });

  test("pixelDissolve goes on from its answer until all pixels are there", () => {
    const source = new BitmapData(8, 8, true, RED);
    const once = new BitmapData(8, 8, true, 0);
    const twice = new BitmapData(8, 8, true, 0);
    const seed = twice.pixelDissolve(source, source.rect, ORIGIN, 5, 200);
    twice.pixelDissolve(source, source.rect, ORIGIN, seed, 400);
    // The same seed with 200 + 400 pixels at once must give the same picture, and 600 is more than
    // the 64 there are.
    once.pixelDissolve(source, source.rect, ORIGIN, 5, 600);
    expect(once.compare(twice)).toBe(0);
    expect(once.compare(source)).toBe(0);
    // Of the 8 by 8 pixels, 3 by 3 land inside the target, and a count of 0 still sets a few.
    once.pixelDissolve(once, once.rect, new Point(5, 5), 1, 0, 0xff00ff00);
    const green = colorsOf(once).filter((color) => color === 0xff00ff00).length;
    expect(green).toBeGreaterThan(0);
    expect(green).toBeLessThanOrEqual(2);
    expect(() => once.pixelDissolve(source, source.rect, ORIGIN, 5, -1)).toThrow("non-negative");
  });
});
