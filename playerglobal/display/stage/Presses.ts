import { MouseEvent } from "../../events/input/MouseEvent";
import { getTimer } from "../../events/timing";
import { extras } from "../extras";
import { Point } from "../geometry/Point";
import type { InteractiveObject } from "../InteractiveObject";
import { pointer } from "../pointer";
import type { Stage } from "../Stage";
import { sendMouse } from "./targets";

const SERIES_INTERVAL = 500;
/** In units of the stage. */
const SERIES_DISTANCE = 32;

/** Makes clicks of presses and releases, and counts them. */
export class Presses {
  /** Presses in the current series: on one object, in quick succession, close to the first one. */
  count = 1;
  private _pressed: InteractiveObject | null = null;
  private _pressedAt = 0;
  private readonly _firstPlace = new Point();

  constructor(private readonly _stage: Stage) {}

  press(target: InteractiveObject): void {
    const now = getTimer();
    const continues =
      target === this._pressed &&
      now - this._pressedAt < SERIES_INTERVAL &&
      Math.hypot(pointer.x - this._firstPlace.x, pointer.y - this._firstPlace.y) < SERIES_DISTANCE;
    this.count = continues ? this.count + 1 : 1;
    this._pressed = target;
    this._pressedAt = now;
    if (!continues) this._firstPlace.__copyFrom(pointer);
    this._stage._focus.set(target === this._stage ? null : target, true);
  }

  /** The system may take a touch away, or the touch has opened the menu: it ends without a click. */
  release(target: InteractiveObject, event: MouseEvent, isCanceled: boolean): void {
    const pressed = this._pressed;
    if (target !== pressed) {
      if (pressed !== null) sendMouse(this._stage, pressed, event, MouseEvent.RELEASE_OUTSIDE);
      return;
    }
    if (isCanceled || extras.contextMenu?.isOpen) return;
    const count = event._clickCount;
    sendMouse(this._stage, target, event, MouseEvent.CLICK, null, true, count);
    if (target._doubleClickEnabled && count % 2 === 0) {
      sendMouse(this._stage, target, event, MouseEvent.DOUBLE_CLICK, null, true, count);
    }
  }
}
