const TWIPS_PER_PIXEL = 20;

/** Negative infinity passes: in a scale it stays, in a position `wholeTwips` makes it 0. */
export function cleaned(value: number): number {
  return Number.isNaN(value) || value === Number.POSITIVE_INFINITY ? 0 : value;
}

/** Cuts a position to the 1/20 pixel, the unit in which SWF files place objects. */
export function wholeTwips(value: number): number {
  return ((value * TWIPS_PER_PIXEL) | 0) / TWIPS_PER_PIXEL;
}
