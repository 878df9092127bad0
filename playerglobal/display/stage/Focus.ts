/*
 * Keeps which object has the keyboard focus and tells both sides when it moves: the former one
 * loses it before the new one gains it. The three event objects are reused, so `send` sets
 * `relatedObject` just for the dispatch.
 */
import { FocusEvent } from "../../events/input/FocusEvent";
import { extras } from "../extras";
import type { InteractiveObject } from "../InteractiveObject";
import type { Stage } from "../Stage";

const focusIn = new FocusEvent(FocusEvent.FOCUS_IN);
const focusOut = new FocusEvent(FocusEvent.FOCUS_OUT);
const mouseFocusChange = new FocusEvent(FocusEvent.MOUSE_FOCUS_CHANGE);

/** Who gets the keys. */
export class Focus {
  /** Null: the stage itself. */
  target: InteractiveObject | null = null;

  constructor(private readonly _stage: Stage) {}

  /** The one place where the focus changes. Listeners cannot prevent it, but may move it on. */
  set(target: InteractiveObject | null, byMouse: boolean): void {
    const former = this.target;
    if (target === former) return;
    if (byMouse) send(mouseFocusChange, former ?? this._stage, target);
    // Stored before the events go out, so a listener that calls `set` again starts from the new
    // target.
    this.target = target;
    extras.keyboard?.__updateTransform();
    if (former !== null) {
      send(focusOut, former, target);
      former.__focusChanged(false);
    }
    // If a listener has moved the focus on, that inner call has already announced its own target,
    // and this one must not send `focusIn`.
    if (target === null || this.target !== target) return;
    send(focusIn, target, former);
    target.__focusChanged(this.target === target);
  }
}

function send(event: FocusEvent, to: InteractiveObject, related: InteractiveObject | null): void {
  event.relatedObject = related;
  to.__dispatch(event);
  event.relatedObject = null;
  event.__identity();
}
