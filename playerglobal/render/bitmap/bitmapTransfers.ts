/*
 * Moves pixels between bitmaps on the CPU: single channels, weighted mixes, colour tables,
 * threshold tests and random dissolves. Each operation checks its arguments, lets the shared
 * `region` work out the overlap with `begin`, fetches both pixel arrays with `open`, and loops
 * over source coordinates. Stored pixels are four bytes in the order red, green, blue, alpha, with
 * colours multiplied by alpha, so a change to a colour or an alpha has to respect the other.
 * `__endModifyPixels` closes the change once pixels were written.
 */
import type { Point } from "../../display/geometry/Point";
import type { Rectangle } from "../../display/geometry/Rectangle";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError, TypeError } from "../../kernel/errors/topLevel";
import type { BitmapData } from "./BitmapData";
import { alphaBits } from "./bitmapPixels";
import { Operation, requireTransferArguments, Transfer } from "./bitmapRegions";
import { multiplied, readColor, straight, wordOfColor, wordsOf, writeColor } from "./pixelFormat";
import { Random } from "./Random";

/* Operations that bring pixels of one bitmap into another, by their values. */

/** A region on its way: what all these operations begin with. */
class PixelTransfer extends Transfer {
  /**
   * Set by `open`, not by `begin`; until then they still belong to an earlier operation.
   */
  from!: Uint8Array;
  to!: Uint8Array;
  /** Pixels in a row. */
  fromWidth = 0;
  toWidth = 0;
  rect!: Rectangle;

  /** False when there is nothing to do. */
  begin(
    operation: number,
    target: BitmapData,
    source: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
  ): boolean {
    // Kept even when the result is false, since `threshold` looks at it afterwards. With an empty
    // rectangle `set` is not called, and the bounds must not be used.
    this.rect = target.__getSourceRect(operation, source, sourceRect);
    const point = target.__getDestPoint(operation, destPoint);
    return !this.rect.isEmpty() && this.set(target, source, this.rect, point);
  }

  open(target: BitmapData, source: BitmapData): void {
    this.to = target.__beginModifyPixels();
    this.from = source.__getPixels();
    this.toWidth = target._width;
    this.fromWidth = source._width;
    // Without an offset each pixel is read before it is written at the same place, so a bitmap can
    // be its own source without a copy.
    const moved = this.dx !== 0 || this.dy !== 0;
    // Pixels that were written already must not be read as source.
    if (this.from === this.to && moved) this.from = this.to.slice();
  }

  /** Byte positions of a source pixel, and of where it lands. */
  fromAt(x: number, y: number): number {
    return 4 * (y * this.fromWidth + x);
  }
  toAt(x: number, y: number): number {
    // Takes source coordinates, too. With an offset of -2 and a target 8 pixels wide, source pixel
    // (2, 1) lands at 4 * (1 * 8 + 0) = 32.
    return 4 * ((y + this.dy) * this.toWidth + x + this.dx);
  }
}
/**
 * One object serves all operations here, so one has to be done with it before the next calls
 * `begin`.
 */
const region = new PixelTransfer();

/** Bytes of a stored pixel by channel number; others count as red. */
const CHANNEL_BYTES: Readonly<Record<number, number>> = { 1: 0, 2: 1, 4: 2, 8: 3 };
const ALPHA = 3;

export function copyChannel(
  target: BitmapData,
  source: BitmapData,
  sourceRect: Rectangle,
  destPoint: Point,
  sourceChannel: number,
  destChannel: number,
): void {
  requireTransferArguments(source, sourceRect, destPoint);
  const fromByte = CHANNEL_BYTES[sourceChannel] ?? 0;
  const toByte = CHANNEL_BYTES[destChannel] ?? 0;
  // An opaque target has no alpha to change. Leaving here, before `open`, also spares the read of
  // its pixels.
  if (toByte === ALPHA && !target._transparent) return;
  if (!region.begin(Operation.COPY_CHANNEL, target, source, sourceRect, destPoint)) return;
  region.open(target, source);
  const { from, to, left, top, right, bottom } = region;
  for (let y = top; y < bottom; y++) {
    for (let x = left, i = region.fromAt(x, y), o = region.toAt(x, y); x < right; x++) {
      const alpha = from[i + ALPHA];
      // Cut only once, in the end.
      const channel = from[i + fromByte];
      // Undoes the multiplication by alpha; alpha itself is stored as it is. Where alpha is 0 the
      // divisor becomes 1, which avoids a division by zero.
      const value = fromByte === ALPHA || alpha === 255 ? channel : (channel * 255) / (alpha || 1);
      if (toByte === ALPHA) changeAlpha(to, o, value | 0);
      else to[o + toByte] = (value * to[o + ALPHA]) / 255;
      i += 4;
      o += 4;
    }
  }
  target.__endModifyPixels();
}

/**
 * The colours are stored multiplied by alpha, so they have to be scaled anew, or the visible
 * colour would shift with the new alpha.
 */
function changeAlpha(pixels: Uint8Array, at: number, alpha: number): void {
  const before = pixels[at + ALPHA];
  for (let channel = at; channel < at + ALPHA; channel++) {
    pixels[channel] = multiplied(straight(pixels[channel], before), alpha);
  }
  pixels[at + ALPHA] = alpha;
}

/** A multiplier of 256 gives the source's channel, 0 leaves the target's. */
export function merge(
  target: BitmapData,
  source: BitmapData,
  sourceRect: Rectangle,
  destPoint: Point,
  [red, green, blue, alpha]: readonly number[],
): void {
  requireTransferArguments(source, sourceRect, destPoint);
  if (!region.begin(Operation.MERGE, target, source, sourceRect, destPoint)) return;
  region.open(target, source);
  const { from, to, left, top, right, bottom } = region;
  const opaque = !target._transparent;
  for (let y = top; y < bottom; y++) {
    for (let x = left, i = region.fromAt(x, y), o = region.toAt(x, y); x < right; x++) {
      // Both colours are read before the first byte is written, since source and target may be the
      // same array.
      const a = readColor(from, i);
      const b = readColor(to, o);
      // Stays a fraction for the colours below and is cut only when it is stored: half of 255
      // gives 127.5 here and 127 in the array.
      const merged = opaque ? 255 : mix(a >>> 24, b >>> 24, alpha);
      // The mask cuts the fraction and wraps what a multiplier above 256 produces: 200 at 512 over
      // 0 mixes to 400 and becomes 144.
      to[o] = ((mix((a >> 16) & 0xff, (b >> 16) & 0xff, red) & 0xff) * merged) / 255;
      to[o + 1] = ((mix((a >> 8) & 0xff, (b >> 8) & 0xff, green) & 0xff) * merged) / 255;
      to[o + 2] = ((mix(a & 0xff, b & 0xff, blue) & 0xff) * merged) / 255;
      to[o + ALPHA] = merged;
      i += 4;
      o += 4;
    }
  }
  target.__endModifyPixels();
}

/**
 * The two weights add up to 256: a source of 200 and a target of 100 at 128 give 150.
 */
function mix(source: number, target: number, multiplier: number): number {
  return (source * multiplier + target * (256 - multiplier)) / 256;
}

type Table = readonly number[] | null;

/** Each channel leads to a whole colour; the four colours are added, each byte for itself. */
export function paletteMap(
  target: BitmapData,
  source: BitmapData,
  sourceRect: Rectangle,
  destPoint: Point,
  [red, green, blue, alpha]: readonly Table[],
): void {
  requireTransferArguments(source, sourceRect, destPoint);
  if (!region.begin(Operation.PALETTE_MAP, target, source, sourceRect, destPoint)) return;
  region.open(target, source);
  const { from, to, left, top, right, bottom } = region;
  const reds = wordsOfTable(red, 16);
  const greens = wordsOfTable(green, 8);
  const blues = wordsOfTable(blue, 0);
  const alphas = wordsOfTable(alpha, 24);
  const opaque = alphaBits(target);
  for (let y = top; y < bottom; y++) {
    for (let x = left, i = region.fromAt(x, y), o = region.toAt(x, y); x < right; x++) {
      const color = readColor(from, i);
      const r = reds[(color >> 16) & 0xff];
      const g = greens[(color >> 8) & 0xff];
      const b = blues[color & 0xff];
      // The sums wrap within their bytes, so tables that add up to more than 255 in one channel
      // start again from 0.
      writeColor(to, o, addBytes(addBytes(r, g), addBytes(b, alphas[color >>> 24])) | opaque);
      i += 4;
      o += 4;
    }
  }
  target.__endModifyPixels();
}

/**
 * Without a table a value stays in its own channel. Colours above 0x7fffffff wrap to negative
 * numbers with the same bits, and entries missing from a short table become 0.
 */
function wordsOfTable(table: Table, shift: number): Int32Array {
  return Int32Array.from({ length: 256 }, (_, value) => (table ? table[value] : value << shift));
}

/** Adds two colours without a carry from one byte into the next. */
function addBytes(a: number, b: number): number {
  // Every other byte is added with an empty byte above it, which catches the carry and is then
  // masked away: 0xff + 0x02 gives 0x01 and leaves the next byte alone.
  const odd = ((a & 0x00ff00ff) + (b & 0x00ff00ff)) & 0x00ff00ff;
  const even = (((a >>> 8) & 0x00ff00ff) + ((b >>> 8) & 0x00ff00ff)) & 0x00ff00ff;
  return odd | (even << 8);
}

const TESTS: Readonly<Record<string, (value: number, reference: number) => boolean>> = {
  "!=": (value, reference) => value !== reference,
  "==": (value, reference) => value === reference,
  "<": (value, reference) => value < reference,
  "<=": (value, reference) => value <= reference,
  ">": (value, reference) => value > reference,
  ">=": (value, reference) => value >= reference,
};

interface ThresholdOptions {
  operation: string;
  threshold: number;
  color: number;
  mask: number;
  /** Pixels that fail the test are copied instead of left out. */
  copySource: boolean;
}

export function threshold(
  target: BitmapData,
  source: BitmapData,
  sourceRect: Rectangle,
  destPoint: Point,
  { operation, threshold, color, mask, copySource }: ThresholdOptions,
): number {
  requireTransferArguments(source, sourceRect, destPoint);
  // The order of the checks shows: an empty source rectangle gives 0 even with an unknown
  // operation, while a region that misses the target still has the operation checked.
  const overlaps = region.begin(Operation.THRESHOLD, target, source, sourceRect, destPoint);
  if (region.rect.isEmpty()) return 0;
  // `hasOwn` keeps out inherited names such as "toString", which a plain lookup would find.
  if (!Object.hasOwn(TESTS, operation)) Error.throwError(ArgumentError, 2005, "Operation");
  if (!overlaps) return 0;
  const passes = TESTS[operation];
  // Bit operations give signed numbers, so both sides are made unsigned. Otherwise a masked alpha
  // of 0xff000000 would be negative and rank below 0.
  const reference = (threshold & mask) >>> 0;
  const opaque = alphaBits(target);
  const { left, top, right, bottom } = region;
  const bytes = wordOfColor((color | opaque) >>> 0);
  region.open(target, source);
  const from = region.from;
  const fromWords = wordsOf(from);
  const toWords = wordsOf(region.to);
  let count = 0;
  for (let y = top; y < bottom; y++) {
    // `i` counts bytes, as `readColor` needs them, while `o` counts whole pixels of four bytes.
    for (let x = left, i = region.fromAt(x, y), o = region.toAt(x, y) >> 2; x < right; x++) {
      const passed = passes((readColor(from, i) & mask) >>> 0, reference);
      if (passed || copySource) {
        toWords[o] = passed ? bytes : fromWords[i >> 2] | opaque;
        // Pixels copied because of `copySource` count as well, not only those that pass.
        count++;
      }
      i += 4;
      o++;
    }
  }
  if (count > 0) target.__endModifyPixels();
  return count;
}

interface DissolveOptions {
  seed: number;
  /** 0: a thirtieth of the region. */
  count: number;
  /** Replaces the pixels where source and target are the same bitmap. */
  fillColor: number;
}

/**
 * Shared by all calls, but seeded in each, so that the same seed and region pick the same pixels.
 */
const random = new Random();

export function pixelDissolve(
  target: BitmapData,
  source: BitmapData,
  sourceRect: Rectangle,
  destPoint: Point,
  { seed, count, fillColor }: DissolveOptions,
): number {
  requireTransferArguments(source, sourceRect, destPoint);
  if (count < 0) Error.throwError(TypeError, 2027, "numPixels");
  const fills = source === target;
  // In place, the pixels stay where they are.
  const point = fills ? sourceRect : destPoint;
  // A rectangle has the x and y of a point, hence the cast. Nothing to do returns 0, without
  // touching the generator.
  if (!region.begin(Operation.PIXEL_DISSOLVE, target, source, sourceRect, point as Point)) return 0;
  region.open(target, source);
  const { left, top, right, bottom, rect } = region;
  const opaque = alphaBits(target);
  const fill = wordOfColor((fillColor | opaque) >>> 0);
  const from = wordsOf(region.from);
  const to = wordsOf(region.to);
  random.seed(seed);
  // A count of 0 takes the default from `rect`: 20 by 10 gives 6 pixels, and a region of fewer
  // than 30 gives none.
  for (let rest = count || Math.trunc((rect.width * rect.height) / 30); rest > 0; rest--) {
    // x is drawn before y, and swapping them would change the pattern of a seed. Places already
    // hit are not remembered, so one may come up again.
    const x = random.range(left, right);
    const y = random.range(top, bottom);
    // `opaque` can be joined to a stored word as well as to a colour, since alpha is the top byte
    // in both.
    to[region.toAt(x, y) >> 2] = fills ? fill : from[region.fromAt(x, y) >> 2] | opaque;
  }
  target.__endModifyPixels();
  // The next number of the generator, which a caller can pass as the seed of a following call.
  return random.short();
}
