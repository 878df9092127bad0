/** A repeatable sequence: its whole state is one number, which can be passed on as a new seed. */
export class Random {
  private _state = 0;

  seed(value: number): void {
    this._state = value | 0;
  }

  /** A whole number from `low` up to, but not including, `high`. */
  range(low: number, high: number): number {
    this._state = (Math.imul(this._state, 1664525) + 1013904223) | 0;
    // The upper bits vary most.
    return low + Math.floor(((this._state >>> 0) / 2 ** 32) * (high - low));
  }

  /** With this seed the sequence goes on. */
  short(): number {
    return this._state;
  }
}
