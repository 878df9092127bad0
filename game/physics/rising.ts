import { GRAVITY } from "./engine/World";
import { STEPS } from "./GameSettings";

/* Who comes from below passes what he gets on top of. In metres, and metres per second. */

/** So far his soles may sink into what he stands on. What he leaps from stays solid. */
const FOOTING = 0.1;
/** What he gets over by less he still touches, and would sink into it. */
const HAIR = 0.02;

/** How high one gets who rises that fast: the engine takes gravity first. */
const riseOf = (speed: number): number =>
  speed ** 2 / (2 * GRAVITY) - (Math.abs(speed) * STEPS.seconds) / 2;

export const highestOf = (y: number, speed: number): number => y - riseOf(speed) + HAIR;

export const passesFromBelow = (soles: number, top: number, speed: number): boolean =>
  soles > top + FOOTING && highestOf(soles, speed) < top;
