import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { Error } from "../../kernel/errors/Error";
import { TypeError } from "../../kernel/errors/topLevel";
import type { BitmapData } from "./BitmapData";

/** Each operation keeps copies of its arguments: one may run within another. */
export const Operation = {
  APPLY_FILTER: 0,
  COPY_CHANNEL: 1,
  COPY_PIXELS: 2,
  MERGE: 3,
  PALETTE_MAP: 4,
  PIXEL_DISSOLVE: 5,
  THRESHOLD: 6,
  FILL_RECT: 7,
  /** Reading or writing the pixels of a region. */
  PIXELS: 8,
} as const;

const OPERATIONS = Object.keys(Operation).length;
const rects = Array.from({ length: OPERATIONS }, () => new Rectangle());
const points = Array.from({ length: OPERATIONS }, () => new Point());

/** Operations that find out for themselves which pixels both bitmaps have. */
const UNCLIPPED: ReadonlySet<number> = new Set([
  Operation.COPY_CHANNEL,
  Operation.COPY_PIXELS,
  Operation.MERGE,
  Operation.PALETTE_MAP,
  Operation.PIXEL_DISSOLVE,
  Operation.THRESHOLD,
]);

/** The rectangle in whole pixels; where the operation needs it, only what the bitmap has of it. */
export function sourceRect(operation: number, source: BitmapData, rect: Rectangle): Rectangle {
  const own = rects[operation];
  own.__setTo(rect.x | 0, rect.y | 0, rect.width | 0, rect.height | 0);
  return UNCLIPPED.has(operation) ? own : own.__intersectInPlace(source._rect);
}

export function destPoint(operation: number, point: Point): Point {
  return points[operation].__setTo(point.x | 0, point.y | 0);
}

/**
 * Which source pixels land inside the target: columns `left` to `right`, rows `top` to `bottom`,
 * the ends excluded. Pixel (x, y) lands on (x + dx, y + dy).
 */
export class Transfer {
  left = 0;
  top = 0;
  right = 0;
  bottom = 0;
  dx = 0;
  dy = 0;

  /** Answers whether there is any. */
  set(target: BitmapData, source: BitmapData, rect: Rectangle, point: Point): boolean {
    this.dx = point.x - rect.x;
    this.dy = point.y - rect.y;
    this.left = Math.max(rect.x, 0, -this.dx);
    this.top = Math.max(rect.y, 0, -this.dy);
    this.right = Math.min(rect.x + rect.width, source._width, target._width - this.dx);
    this.bottom = Math.min(rect.y + rect.height, source._height, target._height - this.dy);
    return this.right > this.left && this.bottom > this.top;
  }

  /** Where they land. */
  landing(out: Rectangle): Rectangle {
    const { left, top, dx, dy } = this;
    return out.__setTo(left + dx, top + dy, this.right - left, this.bottom - top);
  }
}

export function requireTransferArguments(
  source: BitmapData | null,
  rect: Rectangle | null,
  point: Point | null,
): void {
  if (!source) Error.throwError(TypeError, 2007, "sourceBitmapData");
  if (!rect) Error.throwError(TypeError, 2007, "sourceRect");
  if (!point) Error.throwError(TypeError, 2007, "destPoint");
  source.__requireValid();
}
