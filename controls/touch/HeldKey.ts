import { KeyboardEvent } from "zovir/events";
import { clearInterval, setInterval, setTimeout } from "zovir/utils";

/** In milliseconds, as keyboards do it. */
const FIRST_REPEAT = 400;
const NEXT_REPEATS = 50;

const { KEY_DOWN, KEY_UP } = KeyboardEvent;

/** A key that repeats while it is held. Each press ends with one "keyUp" of the same key. */
export class HeldKey {
  /** Null while the key is up. */
  private _keyCode: number | null = null;
  private _timer = 0;

  constructor(private readonly _send: (type: string, keyCode: number) => void) {}

  get keyCode(): number | null {
    return this._keyCode;
  }

  /** Another key that is still held is released first. */
  press(keyCode: number): void {
    if (keyCode !== this._keyCode) this.release();
    this.stopRepeating();
    this._keyCode = keyCode;
    this._timer = setTimeout(() => {
      this._timer = setInterval(() => this._send(KEY_DOWN, keyCode), NEXT_REPEATS);
      this._send(KEY_DOWN, keyCode);
    }, FIRST_REPEAT);
    this._send(KEY_DOWN, keyCode);
  }

  /** The key stays down. */
  stopRepeating(): void {
    clearInterval(this._timer);
    this._timer = 0;
  }

  release(): void {
    const keyCode = this._keyCode;
    if (keyCode === null) return;
    this.stopRepeating();
    this._keyCode = null;
    this._send(KEY_UP, keyCode);
  }
}
