import { GRAVITY } from "./engine/World";
import { SCALE, STEPS } from "./GameSettings";

/* How high and how far one gets, and what one passes from below. In metres, and metres per second. */

/** For a strength of 1. Friends jump up as fast, and across, in their farthest jump, with `ACROSS`. */
export const THROW = 6.875;
export const ACROSS = THROW / 2;

/** So far his soles may sink into what he stands on. What he leaps from stays solid. */
const FOOTING = 0.1;
/** What he gets over by less he still touches, and would sink into it. */
const HAIR = 0.02;

/** How high one gets who rises that fast: the engine takes gravity first. */
const riseOf = (speed: number): number =>
  speed ** 2 / (2 * GRAVITY) - (Math.abs(speed) * STEPS.seconds) / 2;

/** In pixels: the highest and the farthest jump. Ways, taps and hints go by them. */
export const HIGHEST = riseOf(THROW) * SCALE;
export const FARTHEST = (4 * HIGHEST * ACROSS) / THROW;

export const highestOf = (y: number, speed: number): number => y - riseOf(speed) + HAIR;

export const passesFromBelow = (soles: number, top: number, speed: number): boolean =>
  soles > top + FOOTING && highestOf(soles, speed) < top;
