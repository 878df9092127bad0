/*
 * Moves the stage's focus and tells the objects concerned, through three shared event objects.
 */
import { FocusEvent } from "../../events/FocusEvent";
import { extras } from "../extras";
import type { InteractiveObject } from "../InteractiveObject";
import type { Stage } from "../Stage";

const focusIn = new FocusEvent(FocusEvent.FOCUS_IN);
const focusOut = new FocusEvent(FocusEvent.FOCUS_OUT);
const mouseFocusChange = new FocusEvent(FocusEvent.MOUSE_FOCUS_CHANGE);

/** The one place where the focus changes. Listeners cannot prevent it, but may move it on. */
export function setFocus(stage: Stage, target: InteractiveObject | null, byMouse: boolean): void {
  const former = stage.__focus;
  if (target === former) return;
  // Goes out while stage.__focus still holds the former object; without one, the stage itself
  // receives it.
  if (byMouse) send(mouseFocusChange, former ?? stage, target);
  stage.__focus = target;
  extras.keyboard?.__updateTransform();
  if (former !== null) {
    send(focusOut, former, target);
    former.__focusChanged(false);
  }
  // A listener above may have called setFocus again; that inner call has then dealt with its own
  // target, and this one is out of date.
  if (target === null || stage.__focus !== target) return;
  send(focusIn, target, former);
  target.__focusChanged(stage.__focus === target);
}

function send(event: FocusEvent, to: InteractiveObject, related: InteractiveObject | null): void {
  event.relatedObject = related;
  to.__dispatch(event);
  // The event outlives the dispatch and would otherwise keep the related object reachable.
  event.relatedObject = null;
  event.__identity();
}
