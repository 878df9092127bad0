/*
 * Turns a timer into an interval with a numeric id. The constructor listens to its own ticks,
 * starts, and takes a slot in the shared list; clearInterval or the tick of a one-shot timer
 * empties that slot.
 */
import type { uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { Timer } from "./Timer";
import { TimerEvent } from "./TimerEvent";

/** Calls a function at its ticks, in the manner of `setInterval`. */
export class SetIntervalTimer extends Timer {
  /** The timer with id n stands in slot n - 1. Slots are emptied, never reused. */
  static readonly intervals: (SetIntervalTimer | null)[] = [];

  id!: uint;
  closure!: (...args: never[]) => unknown;
  rest!: unknown[];

  static {
    const fields = SetIntervalTimer.prototype;
    fields.id = 0;
    fields.rest = [];
    register(SetIntervalTimer, "zovir.utils::SetIntervalTimer");
  }

  constructor(
    closure: (...args: never[]) => unknown,
    delay: number,
    repeats: boolean,
    rest: unknown[],
  ) {
    super(delay, repeats ? 0 : 1);
    this.closure = closure;
    this.rest = rest;
    this.addEventListener(TimerEvent.TIMER, this.onTimer);
    this.start();
    // push returns the new length, so the first timer gets id 1 and stands in slot 0.
    this.id = SetIntervalTimer.intervals.push(this);
  }

  static clearInterval(id: uint): void {
    const slot = (id >>> 0) - 1;
    SetIntervalTimer.intervals[slot]?.stop();
    // Id 0 gives slot -1 and is ignored. Without the check, clearing id 7 in a list of three would
    // lengthen it and shift the ids of later timers.
    if (slot in SetIntervalTimer.intervals) SetIntervalTimer.intervals[slot] = null;
  }

  onTimer(_event: TimerEvent): void {
    const { closure, rest } = this;
    closure(...(rest as never[]));
    if (this.repeatCount === 1) SetIntervalTimer.intervals[this.id - 1] = null;
  }
}
