import { logError } from "./log";
import { e2e } from "./thrown";
import { time } from "./time";

type Closure = (...args: never[]) => unknown;

interface Call {
  readonly closure: Closure;
  readonly args: never[];
}

interface Schedule extends Call {
  readonly id: number;
  readonly delay: number;
  /** The frame that asked for the schedule; it never fires in the same one. */
  readonly frame: number;
  requestTime: number;
  dueTime: number;
  /** The period that is due next, from 1; 0 for a call that happens once. */
  period: number;
}

/**
 * Runs the deferred calls of the interface: all of them inside `resolve`, which the stage calls at
 * the beginning of each movie frame. Nothing runs between frames or while the page is hidden.
 */
export class Scheduler {
  private _queue: Call[] = [];
  private _spareQueue: Call[] = [];
  /** A map visits its entries in order of creation, which is the order of the ids. */
  private readonly _schedules = new Map<number, Schedule>();
  private _lastId = 0;
  private _frame = 0;
  private _now = 0;
  private _pausedAt: number | null = null;

  constructor(private readonly _clock: () => number = () => time.now()) {}

  setTimeout(closure: Closure, delay = 0, ...args: readonly unknown[]): number {
    return this._add(closure, delay, args as never[], 0);
  }

  setInterval(closure: Closure, delay = 0, ...args: readonly unknown[]): number {
    return this._add(closure, delay, args as never[], 1);
  }

  clearTimeout(id: number): void {
    this._schedules.delete(id);
  }

  clearInterval(id: number): void {
    this._schedules.delete(id);
  }

  /** A function that makes the same call at the next `resolve` instead of now. */
  handler<A extends unknown[]>(closure: (...args: A) => unknown): (...args: A) => void {
    return (...args) => {
      this._queue.push({ closure, args: args as unknown[] as never[] });
    };
  }

  pause(): void {
    this._pausedAt ??= this._clock();
  }

  /** Goes on as if the time since `pause` had not passed. */
  resume(): void {
    if (this._pausedAt === null) return;
    const pause = this._clock() - this._pausedAt;
    this._pausedAt = null;
    for (const schedule of this._schedules.values()) {
      schedule.requestTime += pause;
      schedule.dueTime += pause;
    }
  }

  resolve(): void {
    if (this._pausedAt !== null) return;
    this._frame++;
    if (this._queue.length > 0) this._runQueue();
    this._now = this._clock();
    this._schedules.forEach(this._visit);
  }

  private _add(closure: Closure, delay: number, args: never[], period: number): number {
    this._lastId = (this._lastId + 1) >>> 0 || 1;
    const id = this._lastId;
    const requestTime = this._pausedAt ?? this._clock();
    const wait = Math.max(delay || 0, 0);
    this._schedules.set(id, {
      id,
      closure,
      args,
      delay: wait,
      frame: this._frame,
      requestTime,
      dueTime: requestTime + wait,
      period,
    });
    return id;
  }

  /** Calls that are queued meanwhile wait for the next frame. */
  private _runQueue(): void {
    const queue = this._queue;
    this._queue = this._spareQueue;
    for (const call of queue) run(call);
    queue.length = 0;
    this._spareQueue = queue;
  }

  private readonly _visit = (schedule: Schedule): void => {
    if (schedule.frame === this._frame || !this._isDue(schedule.dueTime)) return;
    if (schedule.period === 0) {
      this._schedules.delete(schedule.id);
    } else {
      schedule.period++;
      schedule.dueTime = schedule.requestTime + schedule.delay * schedule.period;
    }
    run(schedule);
  };

  /** Early by up to a millisecond, but not within the one in which the time has just passed. */
  private _isDue(dueTime: number): boolean {
    const now = this._now;
    return now >= (dueTime < now ? Math.ceil(dueTime) : Math.floor(dueTime));
  }
}

/** A call that throws must not hold up the others, this frame or any later one. */
function run(call: Call): void {
  try {
    call.closure(...call.args);
  } catch (thrown) {
    logError(e2e(thrown).getStackTrace());
  }
}

export const scheduler = new Scheduler();
