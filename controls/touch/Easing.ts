import { clearInterval, setInterval } from "zovir/utils";

const PERIOD = 17;
/** A gap smaller than this closes at once. */
const SNAP = 0.5;

/** Lets what is seen follow what is meant, a third of the way at a time. */
export class Easing {
  private _timer = 0;

  constructor(
    /** From what is seen to what is meant. */
    private readonly _gap: () => number,
    private readonly _move: (by: number) => void,
  ) {}

  start(): void {
    if (this._timer === 0) this._timer = setInterval(() => this._step(), PERIOD);
  }

  private _step(): void {
    const gap = this._gap();
    if (gap !== 0) this._move(Math.abs(gap) < SNAP ? gap : gap / 3);
    else {
      clearInterval(this._timer);
      this._timer = 0;
    }
  }
}
