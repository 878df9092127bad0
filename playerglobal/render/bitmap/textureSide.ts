import { getNextPowerOfTwo } from "../../kernel/utils/getNextPowerOfTwo";

/** Up to this length, textures are small and many: few sizes make them easy to use again. */
const SMALL = 256;
const STEPS = 8;

/**
 * The side of the texture for a length in pixels. Powers of two alone would give a large picture up
 * to four times the memory that it needs.
 */
export function textureSide(length: number): number {
  const whole = getNextPowerOfTwo(length);
  if (whole <= SMALL) return whole;
  const step = whole / STEPS;
  return Math.ceil(length / step) * step;
}
