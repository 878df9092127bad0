/*
 * Turns the touches of the browser into mouse events, touch events or both, as the settings in
 * Multitouch decide. A new finger first gets a number, then the primary finger may act as the
 * mouse, then each changed finger sends its touch event, and only at the end are the numbers of
 * lifted fingers freed. These numbers are the places in the stage's list of touch identifiers, and
 * they also index the objects on which the fingers went down, from which taps are told.
 */
import { MultitouchInputMode, TouchEventIntent } from "../../events/constants";
import { Multitouch } from "../../events/Multitouch";
import { TouchEvent } from "../../events/TouchEvent";
import { getTimer } from "../../events/timing";
import { setPublicScope } from "../engine/dirty";
import type { InteractiveObject } from "../InteractiveObject";
import type { Stage } from "../Stage";
import { gotoFullscreen } from "./fullScreen";
import { preventScrollByMouse } from "./pageScroll";
import { getCanvasPosition, hitTest, placeEvent } from "./pointerTarget";
import { TouchAsMouse } from "./TouchAsMouse";

/** Of a touch that tells no radius. */
const FINGER_SIZE = 12;

interface Phase {
  readonly mouse: string;
  readonly touch: string;
  readonly ends?: true;
}
/**
 * A cancelled touch also releases the mouse and sends TOUCH_END, so nothing stays pressed; only
 * the flag set in fill tells the two apart.
 */
const ended: Phase = { mouse: "mouseup", touch: TouchEvent.TOUCH_END, ends: true };
const phases: Readonly<Record<string, Phase>> = {
  touchstart: { mouse: "mousedown", touch: TouchEvent.TOUCH_BEGIN },
  touchmove: { mouse: "mousemove", touch: TouchEvent.TOUCH_MOVE },
  touchend: ended,
  touchcancel: ended,
};

function isTouch(type: string): boolean {
  return Object.hasOwn(phases, type);
}

/**
 * One object is refilled for each mapped event, so its values hold only until the next one.
 */
const asMouse = new TouchAsMouse();

export function onTouchEvent(stage: Stage, source: globalThis.TouchEvent): void {
  if (stage.__stageMouseDisable) return;
  const phase = phases[source.type];
  // Has to come before findPrimary, which knows a finger only by its registered number.
  if (source.type === "touchstart") registerTouches(stage, source);
  const primary = findPrimary(stage, source.changedTouches);
  let target: InteractiveObject | null = null;
  if (primary !== null && Multitouch.__mapTouchToMouse) {
    // The object that got the mouse event is kept, so the touch event of the same finger goes
    // there without a second hit test.
    target = stage.__onMouseEvent(asMouse.setTo(phase.mouse, source, primary));
  }
  if (Multitouch.__inputMode === MultitouchInputMode.TOUCH_POINT) {
    if (primary !== null && !Multitouch.__mapTouchToMouse) actOnPage(stage, source, phase);
    sendTouches(stage, source, phase, target);
  }
  // Comes last because sendTouches still looks the numbers up and skips a finger that has none.
  if (phase.ends) unregisterTouches(stage, source.changedTouches);
}

/** What the mouse events see to when they are made of touches. */
function actOnPage(stage: Stage, source: globalThis.TouchEvent, phase: Phase): void {
  if (phase.ends) gotoFullscreen(stage);
  else preventScrollByMouse(stage, source);
}

/** A finger gets the first free number and keeps it; the one with 0 is the primary one. */
function registerTouches(stage: Stage, { touches, changedTouches }: globalThis.TouchEvent): void {
  const ids = stage.__currentUniqueTouchIDs;
  // No other finger is down: the end of a former one may have been lost with a hidden page.
  if (touches.length === changedTouches.length) ids.fill(null);
  for (let i = 0; i < changedTouches.length; i++) {
    // With the list [7, null, 9] a new finger 12 takes number 1; with [7, 9] it is appended as
    // number 2.
    const free = ids.indexOf(null);
    ids[free < 0 ? ids.length : free] = changedTouches[i].identifier;
  }
}

function unregisterTouches(stage: Stage, touches: TouchList): void {
  const ids = stage.__currentUniqueTouchIDs;
  for (let i = 0; i < touches.length; i++) {
    const serial = ids.indexOf(touches[i].identifier);
    // The place is emptied, not removed, since removal would shift the numbers of the fingers
    // still down.
    if (serial >= 0) ids[serial] = null;
  }
}

function findPrimary(stage: Stage, touches: TouchList): Touch | null {
  // Once finger 0 is lifted there is no primary one, even with others still down, until a new
  // finger takes the free place.
  const [id] = stage.__currentUniqueTouchIDs;
  for (let i = 0; i < touches.length; i++) if (touches[i].identifier === id) return touches[i];
  return null;
}

function sendTouches(
  stage: Stage,
  source: globalThis.TouchEvent,
  phase: Phase,
  primaryTarget: InteractiveObject | null,
): void {
  // A single pooled event serves all changed touches in turn, so a listener that keeps it will see
  // it change.
  const event = TouchEvent.__pool.get();
  for (let i = 0; i < source.changedTouches.length; i++) {
    const touch = source.changedTouches[i];
    const serial = stage.__currentUniqueTouchIDs.indexOf(touch.identifier);
    // A finger that went down while input was disabled was never registered, so its moves and its
    // end are passed over.
    if (serial < 0) continue;
    // The returned point is shared, so its numbers are copied out before any listener runs.
    const { x, y } = getCanvasPosition(stage, touch);
    const target = (serial === 0 ? primaryTarget : null) ?? hitTest(stage, x, y);
    fill(event, phase.touch, source, touch, serial);
    placeEvent(event, target, x, y);
    processTouchEvent(stage, target, event);
  }
  TouchEvent.__pool.release(event);
}

function fill(
  event: TouchEvent,
  type: string,
  source: globalThis.TouchEvent,
  touch: Touch,
  serial: number,
): void {
  event.__init(type);
  event._touchPointID = serial;
  // A radius of 0 counts as not told, too.
  event._sizeX = touch.radiusX || FINGER_SIZE;
  event._sizeY = touch.radiusY || FINGER_SIZE;
  event._pressure = 1;
  event._ctrlKey = source.ctrlKey;
  event._altKey = source.altKey;
  event._shiftKey = source.shiftKey;
  // A time below one millisecond truncates to 0 and is replaced by the timer as well.
  event._timestamp = Math.trunc(source.timeStamp) || getTimer();
  event._touchIntent = TouchEventIntent.UNKNOWN;
  event._isTouchPointCanceled = source.type === "touchcancel";
  event._base = source;
}

function processTouchEvent(stage: Stage, target: InteractiveObject, event: TouchEvent): void {
  const { _touchPointID: id, _type: type } = event;
  if (type === TouchEvent.TOUCH_BEGIN) stage.__lastTouchDownObjects[id] = target;
  target.__dispatchMouse(event);
  if (type !== TouchEvent.TOUCH_END) return;
  // A finger that goes down on one object and up on another makes no tap, and neither does a
  // cancelled one.
  const isTap = stage.__lastTouchDownObjects[id] === target && !event._isTouchPointCanceled;
  stage.__lastTouchDownObjects[id] = null;
  // The same event goes out again under a new type, so the tap has the position and keys of the
  // TOUCH_END before it.
  if (isTap) target.__dispatchMouse(event.__setType(TouchEvent.TOUCH_TAP));
}

/** After the first touch, the mouse events that browsers make of touches count no more. */
export function onPointerEvent(
  stage: Stage,
  source: globalThis.TouchEvent | globalThis.MouseEvent,
): void {
  if (stage.__stageMouseDisable) return;
  setPublicScope(1);
  if (isTouch(source.type)) {
    stage.__DOMTouchEvents = true;
    stage.__onTouchEvent(source as globalThis.TouchEvent);
  } else if (!stage.__DOMTouchEvents) {
    stage.__onMouseEvent(source as globalThis.MouseEvent);
  }
}
