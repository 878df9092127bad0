import type { Matrix } from "../display/geometry/Matrix";

const MARGIN = 0.01;

function nearHalf(position: number): boolean {
  return Math.abs(Math.abs(position) - 0.5) <= MARGIN;
}

function fraction(value: number): number {
  return value - Math.trunc(value);
}

/**
 * One coordinate of a quad's origin, with its two edges in that direction. A corner that lies on the
 * middle of a pixel leaves it to rounding which texel is read there; such a quad steps aside.
 */
export function aligned(origin: number, edge1: number, edge2: number): number {
  const first = fraction(origin);
  const second = fraction(edge1 + first);
  const hit =
    nearHalf(first) ||
    nearHalf(second) ||
    nearHalf(fraction(edge2 + second)) ||
    nearHalf(fraction(edge2 + first));
  return hit ? origin - MARGIN : origin;
}

/**
 * Puts the origin of an image into `out`. Pixel on pixel, the image goes to whole pixels: it looks the same
 * there as between them, but devices place corners in steps as large as a sixteenth of a pixel, and near the
 * middle of one each pixel would read a texel of its own choice.
 */
export function placeOrigin(
  { a, b, c, d, tx, ty }: Matrix,
  width: number,
  height: number,
  snap: boolean,
  smoothing: boolean,
  out: { x: number; y: number },
): void {
  out.x = tx;
  out.y = ty;
  if (!snap && !smoothing) {
    out.x = aligned(tx, a * width, c * height);
    out.y = aligned(ty, b * width, d * height);
  }
  const isPixelOnPixel = b === 0 && c === 0 && Math.abs(a) === 1 && Math.abs(d) === 1;
  if (!snap && (smoothing || !isPixelOnPixel)) return;
  out.x = Math.round(out.x);
  out.y = Math.round(out.y);
}
