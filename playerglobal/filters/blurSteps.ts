/**
 * How a blur samples along one line: the middle, then pairs at equal distances from it, each weighing
 * less than the one before by the same amount.
 */
export interface BlurSteps {
  /** The largest radius for which the samples leave out no pixel. */
  readonly to: number;
  /** Share of the radius that the blurred picture reaches beyond the sharp one. */
  readonly border: number;
  readonly pairs: number;
  /** Share of the radius from one sample to the next. */
  readonly distance: number;
  /** Of the middle. */
  readonly weight: number;
  readonly falloff: number;
}

const RADII = [1, 2, 4, 8, 16, 32, 64];
/** Beyond so many, large blurs leave out pixels; their differences are too small to be seen. */
export const MOST_PAIRS = 16;

/** Samples over `reach` steps to both sides; at the far end a part of their weight is lost. */
function steps(to: number, reach: number, lost: number): BlurSteps {
  // A sample between two pixels reads both.
  const pairs = Math.min(Math.max(to * reach, 2) / 2, MOST_PAIRS);
  const share = 2 / (2 * pairs + 1);
  const weight = 1 / (2 * pairs + 1 - lost * share * pairs * (pairs + 1));
  return {
    to,
    border: reach,
    pairs,
    distance: share * reach,
    weight,
    falloff: weight * lost * share,
  };
}

/** The mean over a window as wide as the radius. */
export const LOW_BLURS = RADII.map((to) => steps(to, 0.5, 0));
/** As if that mean were taken twice, which is close to a bell curve. */
export const SMOOTH_BLURS = RADII.map((to) => steps(to, 1, 1));

/** The table begins with the smallest radius. */
export function stepsFor(table: readonly BlurSteps[], radius: number): BlurSteps {
  for (const entry of table) if (radius <= entry.to) return entry;
  return table[table.length - 1];
}
