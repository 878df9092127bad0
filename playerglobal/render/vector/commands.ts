/**
 * How a drawing is written down: the code of each command, followed by as many arguments as
 * `ARGUMENTS_LENGTH` says for it.
 */
export const Command = {
  /** Colour, alpha. */
  BEGIN_FILL: 0,
  /** Type, colours, alphas, ratios, matrix, spread method, interpolation method, focal point. */
  BEGIN_GRADIENT_FILL: 1,
  /** Bitmap, matrix, repeat, smooth. */
  BEGIN_BITMAP_FILL: 2,
  /** Thickness (no number: no line), colour, alpha, hinting, scale mode, caps, joints, miter limit. */
  LINE_STYLE: 3,
  /** As the gradient fill. */
  LINE_GRADIENT_STYLE: 4,
  /** As the bitmap fill. */
  LINE_BITMAP_STYLE: 5,
  MOVE_TO: 6,
  LINE_TO: 7,
  /** Control point, end. */
  CURVE_TO: 8,
  /** Two control points, end. */
  CUBIC_CURVE_TO: 9,
  END_FILL: 10,
} as const;

/** By command code. */
export const ARGUMENTS_LENGTH: readonly number[] = [2, 8, 4, 8, 8, 4, 2, 2, 4, 6, 0];

/** Up to this alpha nothing of a fill is seen. */
export const INVISIBLE_ALPHA = 0.005;

/** The strongest colour of a gradient. */
export function largestAlpha(alphas: readonly number[] | null): number {
  let largest = 0;
  if (alphas !== null) for (const alpha of alphas) largest = Math.max(largest, alpha);
  return largest;
}
