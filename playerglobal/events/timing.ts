/*
 * Gives programs a timer reading and delayed calls, all through the kernel's clock and scheduler,
 * and registers the functions under `zovir.utils`.
 */
import { scheduler } from "../kernel/async";
import { uint } from "../kernel/numbers";
import { registerFunctions } from "../kernel/register";
import { time } from "../kernel/time";

type Closure<A extends unknown[]> = (...args: A) => unknown;

/**
 * Rounded down, so readings count from a whole millisecond: a start at 1000.7 is kept as 1000, and
 * 1005.2 then reads as 5.
 */
const startTime = Math.floor(time.now());

/** Whole milliseconds since the runtime started; a change of the device's clock leaves it alone. */
export function getTimer(): number {
  return Math.floor(time.now() - startTime);
}

export function setTimeout<A extends unknown[]>(
  closure: Closure<A>,
  delay: number,
  ...args: A
): number {
  // A delay given as text counts as its number: "50" becomes 50.
  return scheduler.setTimeout(closure, Number(delay), ...args);
}

export function setInterval<A extends unknown[]>(
  closure: Closure<A>,
  delay: number,
  ...args: A
): number {
  return scheduler.setInterval(closure, Number(delay), ...args);
}

export function clearTimeout(id: number): void {
  scheduler.clearTimeout(uint(id));
}

export function clearInterval(id: number): void {
  scheduler.clearInterval(uint(id));
}

registerFunctions("zovir.utils", {
  getTimer,
  setTimeout,
  setInterval,
  clearTimeout,
  clearInterval,
});
