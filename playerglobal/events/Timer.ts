import { scheduler } from "../kernel/async";
import { messageOf } from "../kernel/errors/messages";
import { RangeError } from "../kernel/errors/topLevel";
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { EventDispatcher } from "./EventDispatcher";
import { TimerEvent } from "./TimerEvent";

/** Ticks with the movie's frames: at most once in each, and never while the page is hidden. */
export class Timer extends EventDispatcher {
  private _delay!: number;
  private _repeatCount!: number;
  private _iteration!: number;
  /** The schedule of the ticks; 0 while the timer stands still. */
  private _intervalID!: number;

  static {
    const fields = Timer.prototype;
    fields._delay = 0;
    fields._repeatCount = 0;
    fields._iteration = 0;
    fields._intervalID = 0;
    register(Timer, "zovir.utils::Timer");
  }

  /** With a repeat count of 0 the timer goes on until it is stopped. */
  constructor(delay: number, repeatCount: int = 0) {
    super();
    this._delay = checkedDelay(delay);
    this._repeatCount = int(repeatCount);
    this._iteration = 0;
    this._intervalID = 0;
  }

  get delay(): number {
    return this._delay;
  }
  /** The next tick of a running timer comes one new delay from now. */
  set delay(value: number) {
    this._delay = checkedDelay(value);
    if (!this.running) return;
    this.__stop();
    this.__start();
  }

  get repeatCount(): int {
    return this._repeatCount;
  }
  set repeatCount(value: int) {
    this._repeatCount = int(value);
    if (this.running && this.__isComplete()) this.__stop();
  }

  get currentCount(): int {
    return this._iteration;
  }

  get running(): boolean {
    return this._intervalID !== 0;
  }

  start(): void {
    this.__start();
  }

  stop(): void {
    this.__stop();
  }

  reset(): void {
    this.__stop();
    this._iteration = 0;
  }

  private __start(): void {
    if (this.running) return;
    this._intervalID = scheduler.setInterval(() => this.__tick(), this._delay);
  }

  private __stop(): void {
    scheduler.clearInterval(this._intervalID);
    this._intervalID = 0;
  }

  private __isComplete(): boolean {
    return this._repeatCount !== 0 && this._iteration >= this._repeatCount;
  }

  private __tick(): void {
    this._iteration++;
    const event = TimerEvent.__pool.get();
    this.__send(event.__init(TimerEvent.TIMER));
    if (this.__isComplete()) {
      this.__stop();
      TimerEvent.__pool.clean(event);
      this.__send(event.__init(TimerEvent.TIMER_COMPLETE));
    }
    TimerEvent.__pool.release(event);
  }
}

function checkedDelay(value: number): number {
  const delay = Number(value);
  if (delay >= 0 && delay < Number.POSITIVE_INFINITY) return delay;
  throw new RangeError(messageOf(2066), 2066);
}
