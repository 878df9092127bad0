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

/** The quad's origin on a whole pixel. */
export function snapped(origin: number): number {
  return Math.round(origin);
}
