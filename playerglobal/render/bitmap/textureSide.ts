import { getNextPowerOfTwo } from "../../kernel/utils/getNextPowerOfTwo";

/** Up to this length, textures are small and many: few sizes make them easy to use again. */
const SMALL = 256;
const STEPS = 8;
/** Steps do not get longer than this: the largest pictures would waste the most. */
const LONGEST_STEP = 64;

/**
 * The side of the texture for a length in pixels. Powers of two alone would give a large picture up
 * to four times the memory that it needs.
 */
export function textureSide(length: number): number {
  const whole = getNextPowerOfTwo(length);
  if (whole <= SMALL) return whole;
  const step = Math.min(whole / STEPS, LONGEST_STEP);
  return Math.ceil(length / step) * step;
}
