/**
 * Shader code that blurs along one line. A step is the radius as a distance in the texture, and the
 * samples lie at fixed shares of it, so one snippet serves a range of radii.
 */
export interface BlurSnippet {
  /** The largest radius for which the samples leave out no pixel. */
  readonly to: number;
  /** Share of the radius that the blurred picture reaches beyond the sharp one. */
  readonly border: number;
  /** Adds the weighted samples to `color`; the step is called `STEP`. */
  readonly code: string;
}

const RADII = [1, 2, 4, 8, 16, 32, 64];
/** Beyond so many, large blurs leave out pixels; their differences are too small to be seen. */
const MOST_SAMPLES = 33;

const float = (value: number): string => value.toFixed(8);

/** Samples over `reach` steps to both sides; the weight is a function of the share of the way out. */
function snippet(to: number, reach: number, weightAt: (share: number) => number): BlurSnippet {
  // A sample between two pixels reads both.
  const count = Math.min(Math.max(to * reach + 1, 3), MOST_SAMPLES);
  const pairs = (count - 1) / 2;
  const shares = Array.from({ length: pairs }, (_, at) => (2 * (at + 1)) / count);
  const sum = shares.reduce((total, share) => total + 2 * weightAt(share), weightAt(0));
  const lines = shares.map((share) => {
    const [distance, weight] = [float(share * reach), float(weightAt(share) / sum)];
    return `
  shift = STEP * ${distance};
  color += (texture2D(fs0, vUV - shift) + texture2D(fs0, vUV + shift)) * ${weight};`;
  });
  const middle = `vec2 shift;
  color += texture2D(fs0, vUV) * ${float(weightAt(0) / sum)};`;
  return { to, border: reach, code: middle + lines.join("") };
}

/** The mean over a window as wide as the radius. */
export const LOW_BLURS = RADII.map((to) => snippet(to, 0.5, () => 1));
/** As if that mean were taken twice, which is close to a bell curve. */
export const SMOOTH_BLURS = RADII.map((to) => snippet(to, 1, (share) => 1 - share));

/** The table begins with the smallest radius. */
export function snippetFor(table: readonly BlurSnippet[], radius: number): BlurSnippet {
  for (const entry of table) if (radius <= entry.to) return entry;
  return table[table.length - 1];
}
