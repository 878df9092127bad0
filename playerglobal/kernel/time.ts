/**
 * The time by which timers and the movie go, in milliseconds: that of the browser, until a test
 * stops it and moves it on by hand.
 */
class Time {
  private _stoppedAt: number | null = null;
  /** How far the time is ahead of the browser's. */
  private _lead = 0;

  now(): number {
    if (this._stoppedAt === null) return performance.now() + this._lead;
    // Parts of frames add up to whole ones, or a timer of a second would tick a frame late.
    return Math.round(this._stoppedAt * 1000) / 1000;
  }

  stop(): void {
    this._stoppedAt ??= Math.ceil(this.now());
  }

  /** Moves a stopped time on. */
  advance(milliseconds: number): void {
    if (this._stoppedAt !== null) this._stoppedAt += milliseconds;
  }

  /** Goes on by itself from where it was stopped. */
  release(): void {
    if (this._stoppedAt === null) return;
    this._lead = this._stoppedAt - performance.now();
    this._stoppedAt = null;
  }
}

export const time = new Time();
