/*
 * Reads, writes, searches and compares pixels in a bitmap's byte copy, four bytes each, with
 * colours multiplied by alpha. `readColor` and `writeColor` translate between these bytes and
 * straight 0xAARRGGBB values, and `wordsOf` lets a whole pixel be handled as one number. Region
 * operations first get a rectangle cut to the bitmap from `regionOf`, so their loops need no
 * bounds checks. Anything that changes an existing bitmap does so between `__beginModifyPixels`
 * and `__endModifyPixels`. For bitmaps without alpha, `alphaBits` supplies the opaque bits.
 */
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError, TypeError } from "../../kernel/errors/topLevel";
import { ByteArray } from "../../language/ByteArray";
import { Endian } from "../../language/Endian";
import {
  Vector$Number,
  Vector$uint,
  Vector$Vector$Number,
} from "../../language/vector/typedVectors";
import type { BitmapData } from "./BitmapData";
import { bitmapFactory } from "./bitmapFactory";
import { Operation } from "./bitmapRegions";
import { OPAQUE, readColor, straight, wordOfColor, wordsOf, writeColor } from "./pixelFormat";

/* Operations on the pixel copy. Regions are cut to the bitmap first. */

function regionOf(bitmap: BitmapData, rect: Rectangle | null): Rectangle {
  if (!rect) Error.throwError(TypeError, 2007, "rect");
  bitmap.__requireValid();
  return bitmap.__getSourceRect(Operation.PIXELS, bitmap, rect);
}

/** What a colour needs to be fit for the bitmap: without an alpha channel all of it is opaque. */
export const alphaBits = (bitmap: BitmapData): number => (bitmap._transparent ? 0 : OPAQUE);

export function getPixels(bitmap: BitmapData, rect: Rectangle | null): ByteArray {
  const bytes = new ByteArray();
  copyPixelsToByteArray(bitmap, rect, bytes);
  return bytes;
}

export function copyPixelsToByteArray(
  bitmap: BitmapData,
  rect: Rectangle | null,
  data: ByteArray,
): void {
  const { x, y, width, height } = regionOf(bitmap, rect);
  if (width === 0) return;
  const pixels = bitmap.__getPixels();
  // `to` is where the new bytes start. Room is made before the storage is looked at, so that the
  // view covers them.
  let to = data.__extend(4 * width * height);
  const { view } = data.__storage;
  // The array's own byte order decides how each colour is laid out.
  const littleEndian = data.endian === Endian.LITTLE_ENDIAN;
  for (let row = y; row < y + height; row++) {
    // Byte index of the row's first pixel: with a width of 4, x = 2 and row = 1 it is 4 * 6 = 24.
    let at = 4 * (row * bitmap._width + x);
    for (const end = at + 4 * width; at < end; at += 4, to += 4) {
      view.setUint32(to, readColor(pixels, at), littleEndian);
    }
  }
}

export function getVector(bitmap: BitmapData, rect: Rectangle | null): Vector$uint {
  const { x, y, width, height } = regionOf(bitmap, rect);
  const colors = new Vector$uint(width * height);
  if (width === 0) return colors;
  const pixels = bitmap.__getPixels();
  let to = 0;
  for (let row = y; row < y + height; row++) {
    let at = 4 * (row * bitmap._width + x);
    for (const end = at + 4 * width; at < end; at += 4) colors[to++] = readColor(pixels, at);
  }
  return colors;
}

export function setPixels(bitmap: BitmapData, rect: Rectangle | null, data: ByteArray): void {
  if (!data) Error.throwError(TypeError, 2007, "inputByteArray");
  // Each read moves the array's position by four bytes, and throws when fewer are left.
  writeRegion(bitmap, rect, () => data.readUnsignedInt());
}

/** What the vector lacks counts as 0. */
export function setVector(bitmap: BitmapData, rect: Rectangle | null, colors: Vector$uint): void {
  if (!colors) Error.throwError(TypeError, 2007, "inputVector");
  let from = 0;
  // In a bitmap without alpha, a missing entry turns into opaque black through the alpha bits.
  writeRegion(bitmap, rect, () => colors[from++] ?? 0);
}

/**
 * Both setters share this loop and differ in `next`, which is called once per pixel, row by row;
 * its order of calls decides which value lands where.
 */
function writeRegion(bitmap: BitmapData, rect: Rectangle | null, next: () => number): void {
  const { x, y, width, height } = regionOf(bitmap, rect);
  // Leaves before the modification begins, so an empty region does not count as a change.
  if (width === 0) return;
  const pixels = bitmap.__beginModifyPixels();
  const alpha = alphaBits(bitmap);
  try {
    for (let row = y; row < y + height; row++) {
      let at = 4 * (row * bitmap._width + x);
      for (const end = at + 4 * width; at < end; at += 4) writeColor(pixels, at, next() | alpha);
    }
  } finally {
    // The source may have ended early: what was written until then shows.
    bitmap.__endModifyPixels();
  }
}

/** How often each value occurs, for red, green, blue and alpha. */
export function histogram(bitmap: BitmapData, rect: Rectangle | null): Vector$Vector$Number {
  // Without a rectangle the whole bitmap is counted.
  const { x, y, width, height } = regionOf(bitmap, rect ?? bitmap._rect);
  const counts = Array.from({ length: 4 }, () => new Vector$Number(256));
  const [reds, greens, blues, alphas] = counts;
  const pixels = bitmap.__getPixels();
  for (let row = y; row < y + height; row++) {
    let at = 4 * (row * bitmap._width + x);
    for (const end = at + 4 * width; at < end; at += 4) {
      const alpha = pixels[at + 3];
      // The stored byte is divided by alpha first: red 128 at alpha 128 counts as 255.
      reds[straight(pixels[at], alpha)]++;
      greens[straight(pixels[at + 1], alpha)]++;
      blues[straight(pixels[at + 2], alpha)]++;
      alphas[alpha]++;
    }
  }
  return Vector$Vector$Number.create(...counts);
}

/**
 * Finds the smallest rectangle around the pixels that match, or around those that do not when
 * `findColor` is false. The mask applies to the pixel, not to `color`: a colour with bits outside
 * the mask matches nowhere.
 */
export function getColorBoundsRect(
  bitmap: BitmapData,
  mask: number,
  color: number,
  findColor: boolean,
): Rectangle {
  const alpha = alphaBits(bitmap);
  // For a bitmap without alpha the bits are set on both sides, so the alpha given by the caller
  // has no influence.
  const tested = (mask | alpha) >>> 0;
  const wanted = (color | alpha) >>> 0;
  const { _width: width, _height: height } = bitmap;
  const pixels = bitmap.__getPixels();
  const matches = (x: number, y: number): boolean => {
    const value = readColor(pixels, 4 * (y * width + x));
    return ((value & tested) >>> 0 === wanted) === findColor;
  };
  let left = width;
  // -1 stands for nothing found yet, here and for `top`.
  let right = -1;
  let top = -1;
  let bottom = -1;
  for (let y = 0; y < height; y++) {
    let first = 0;
    while (first < width && !matches(first, y)) first++;
    if (first === width) continue;
    let last = width - 1;
    // Columns up to `right` are covered already, so the search from the right edge stops there.
    // With `right` at 6 and the row's one match at 3, it ends at 6 and changes nothing.
    while (last > right && last > first && !matches(last, y)) last--;
    left = Math.min(left, first);
    right = Math.max(right, last);
    if (top < 0) top = y;
    bottom = y;
  }
  return top < 0 ? new Rectangle() : new Rectangle(left, top, right - left + 1, bottom - top + 1);
}

const HIT_TYPES = "one of the types: Point, Rectangle, Bitmap, BitmapData";

/** A rectangle or point counts as opaque; thresholds are those of the first and second bitmap. */
export function hitTest(
  bitmap: BitmapData,
  firstPoint: Point | null,
  second: object,
  secondPoint: Point | null,
  [firstThreshold, secondThreshold]: readonly [number, number],
): boolean {
  if (!firstPoint) Error.throwError(TypeError, 2007, "firstPoint");
  bitmap.__requireValid();
  const { x, y } = firstPoint;
  if (second instanceof Rectangle || second instanceof Point) {
    const area = second instanceof Rectangle ? second : ONE_PIXEL;
    // Offsets are relative to the bitmap's corner, and `secondPoint` plays no part for these two
    // types.
    return hits(bitmap, (second.x - x) | 0, (second.y - y) | 0, area, firstThreshold, null, 0);
  }
  const other = shownBitmap(second);
  if (!other) Error.throwError(ArgumentError, 2005, HIT_TYPES);
  // A missing second point counts as (0, 0).
  const left = ((secondPoint?.x ?? 0) - x) | 0;
  const top = ((secondPoint?.y ?? 0) - y) | 0;
  return hits(bitmap, left, top, other._rect, firstThreshold, other, secondThreshold);
}

const ONE_PIXEL = new Rectangle(0, 0, 1, 1);

/** The bitmap itself, or the one that a display object shows. */
function shownBitmap(
  value: { _uid?: number; _bitmapData?: BitmapData | null } | null,
): BitmapData | null {
  // `_uid` tells a bitmap from an object that holds one. Values with neither field, and null, give
  // null, which the caller turns into an error.
  return value?._uid === undefined ? (value?._bitmapData ?? null) : (value as BitmapData);
}

function hits(
  bitmap: BitmapData,
  left: number,
  top: number,
  { width, height }: Rectangle,
  threshold: number,
  other: BitmapData | null,
  otherThreshold: number,
): boolean {
  // The overlap in the bitmap's own pixels, the ends excluded. Both pixel indexes below stay in
  // range because of it.
  const fromX = Math.max(left, 0);
  const fromY = Math.max(top, 0);
  const toX = Math.min(left + (width | 0), bitmap._width);
  const toY = Math.min(top + (height | 0), bitmap._height);
  if (toX <= fromX || toY <= fromY) return false;
  // A colour here stands for the whole bitmap, so its alpha is compared once and no pixels have to
  // be fetched.
  const color = bitmap.__getFillColor();
  if (color !== null && color >>> 24 < threshold) return false;
  const pixels = color === null ? bitmap.__getPixels() : null;
  // The single colour has passed, and a rectangle or point is opaque: any overlap is a hit.
  if (!pixels && !other) return true;
  const others = other?.__getPixels();
  for (let y = fromY; y < toY; y++) {
    for (let x = fromX; x < toX; x++) {
      if (pixels && pixels[4 * (y * bitmap._width + x) + 3] < threshold) continue;
      if (!other) return true;
      // The same place seen from the other bitmap: with `left` 2 and `top` 3, pixel (4, 5) is its
      // (2, 2).
      if (others![4 * ((y - top) * other._width + x - left) + 3] >= otherThreshold) return true;
    }
  }
  return false;
}

const OTHER_WIDTH = -3;
const OTHER_HEIGHT = -4;

export function compare(bitmap: BitmapData, other: BitmapData | null): BitmapData | number {
  if (!other) Error.throwError(TypeError, 2007, "otherBitmapData");
  if (other === bitmap) return 0;
  // Width is checked first, so bitmaps that differ in both sizes give -3.
  if (other._width !== bitmap._width) return OTHER_WIDTH;
  if (other._height !== bitmap._height) return OTHER_HEIGHT;
  const transparent = bitmap._transparent || other._transparent;
  const first = bitmap.__getPixels();
  const second = other.__getPixels();
  const differences = new Uint8Array(first.length);
  // Equal pixels are skipped below and keep this opaque black; with alpha on either side they stay
  // empty.
  if (!transparent) wordsOf(differences).fill(wordOfColor(OPAQUE));
  let differ = false;
  for (let at = 0; at < first.length; at += 4) {
    const a = readColor(first, at);
    const b = readColor(second, at);
    if (a === b) continue;
    differ = true;
    writeDifference(differences, at, a, b);
  }
  // Identical content answers 0, the same as comparing a bitmap with itself.
  if (!differ) return 0;
  const { _width, _height } = bitmap;
  const result = bitmapFactory.create(_width, _height, transparent, false);
  return result.__fromPixels(differences, _width, _height);
}

/** Of the colours when they differ, else of the alphas, which shows as white. */
function writeDifference(pixels: Uint8Array, at: number, a: number, b: number): void {
  const sameColor = ((a ^ b) & 0xffffff) === 0;
  const alpha = (a >>> 24) - (b >>> 24);
  // The byte array keeps the low 8 bits, which drops the higher channels that the shift leaves in
  // and wraps negative results: 0x10 - 0x11 is stored as 255.
  pixels[at] = sameColor ? alpha : (a >> 16) - (b >> 16);
  pixels[at + 1] = sameColor ? alpha : (a >> 8) - (b >> 8);
  pixels[at + 2] = sameColor ? alpha : a - b;
  // With equal colours all four bytes hold the difference, which is white multiplied by that
  // alpha.
  pixels[at + 3] = sameColor ? alpha : 255;
}

/** Colours all pixels that hang together with the given one, by their sides, and are like it. */
export function floodFill(bitmap: BitmapData, x: number, y: number, color: number): void {
  const { _width: width, _height: height } = bitmap;
  bitmap.__requireValid();
  if (x < 0 || y < 0 || x >= width || y >= height) return;
  // Whole stored pixels are compared, so "like it" means equal in all four channels.
  const words = wordsOf(bitmap.__getPixels());
  const target = words[y * width + x];
  const word = wordOfColor((color | alphaBits(bitmap)) >>> 0);
  // Needed for the loop to end: filled pixels are recognised by no longer being equal to `target`.
  if (word === target) return;
  const filled = wordsOf(bitmap.__beginModifyPixels());
  const seeds = [y * width + x];
  for (let seed = seeds.pop(); seed !== undefined; seed = seeds.pop()) {
    // A run filled in the meantime may have contained this seed.
    if (filled[seed] !== target) continue;
    // Index of the row's first pixel; the run must not grow past it into the row above.
    const start = seed - (seed % width);
    let first = seed;
    while (first > start && filled[first - 1] === target) first--;
    let end = seed + 1;
    while (end < start + width && filled[end] === target) end++;
    filled.fill(word, first, end);
    // The first row has none above it, and the last none below. The same columns of the
    // neighbouring rows are searched for new seeds.
    if (start > 0) addSeeds(seeds, filled, target, first - width, end - width);
    if (start + width < filled.length) addSeeds(seeds, filled, target, first + width, end + width);
  }
  bitmap.__endModifyPixels();
}

/** One for each run of pixels that are still to be filled. */
function addSeeds(
  seeds: number[],
  words: Uint32Array,
  target: number,
  from: number,
  end: number,
): void {
  for (let at = from; at < end; at++) {
    // The last pixel of a run is enough, as the fill widens in both directions from its seed.
    // Matches at 0, 1 and 3 give the seeds 1 and 3.
    if (words[at] === target && (at + 1 === end || words[at + 1] !== target)) seeds.push(at);
  }
}
