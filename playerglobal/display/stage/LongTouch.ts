import { settings } from "../../kernel/settings";

/** In milliseconds. */
const LONG = 700;
/** Pixels of the page that a resting finger may stir. */
const STIR = 10;

/**
 * While the player runs in debug mode, a finger that rests on the stage asks for the menu, like the
 * right button of the mouse. Who plays a game has to hold some things in it.
 */
export class LongTouch {
  private _timer = 0;
  private _start: Touch | null = null;

  readonly follow = ({ type, touches, changedTouches, target }: TouchEvent): void => {
    const [touch] = changedTouches;
    if (type === "touchmove" && this._start && distance(touch, this._start) < STIR) return;
    clearTimeout(this._timer);
    if (!settings.debug || type !== "touchstart" || touches.length > 1) return;
    this._start = touch;
    const { clientX, clientY } = touch;
    const request = { bubbles: true, cancelable: true, clientX, clientY };
    this._timer = window.setTimeout(
      () => target?.dispatchEvent(new globalThis.MouseEvent("contextmenu", request)),
      LONG,
    );
  };
}

const distance = (a: Touch, b: Touch): number =>
  Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY);
