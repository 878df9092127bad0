import { MultitouchInputMode, TouchEventIntent } from "../../events/input/constants";
import { Multitouch } from "../../events/input/Multitouch";
import { TouchEvent } from "../../events/input/TouchEvent";
import { getTimer } from "../../events/timing";
import type { InteractiveObject } from "../InteractiveObject";
import type { Stage } from "../Stage";
import { preventScrollByMouse } from "./pageScroll";
import { TouchAsMouse } from "./TouchAsMouse";
import { getCanvasPosition, hitTest, placeEvent } from "./targets";

/** Of a touch that tells no radius. */
const FINGER_SIZE = 12;

/** Mouse events that browsers make of a touch come so soon after it, in milliseconds. */
const ECHO_TIME = 1000;
/** And so close to it, in pixels of the page. */
const ECHO_DISTANCE = 25;

interface Phase {
  readonly mouse: string;
  readonly touch: string;
  readonly ends?: true;
}
const ended: Phase = { mouse: "mouseup", touch: TouchEvent.TOUCH_END, ends: true };
const phases: Readonly<Record<string, Phase>> = {
  touchstart: { mouse: "mousedown", touch: TouchEvent.TOUCH_BEGIN },
  touchmove: { mouse: "mousemove", touch: TouchEvent.TOUCH_MOVE },
  touchend: ended,
  touchcancel: ended,
};

type MouseSource = globalThis.MouseEvent & {
  readonly sourceCapabilities?: { readonly firesTouchEvents: boolean } | null;
};

/** The fingers on the stage. The first one also stands for the mouse. */
export class Touches {
  /** The browser's numbers of the fingers that are down; the place is our number. */
  private readonly _ids: (number | null)[] = [];
  private readonly _pressed: (InteractiveObject | null)[] = [];
  private readonly _asMouse = new TouchAsMouse();
  private readonly _lastTouch = { time: Number.NEGATIVE_INFINITY, x: 0, y: 0 };

  constructor(private readonly _stage: Stage) {}

  handle(source: globalThis.TouchEvent): void {
    if (this._stage._pointer.isDisabled) return;
    this._remember(source);
    const phase = phases[source.type];
    if (source.type === "touchstart") this._register(source);
    const first = this._findFirst(source.changedTouches);
    let target: InteractiveObject | null = null;
    if (first !== null && Multitouch.__mapTouchToMouse) {
      target = this._stage._pointer.handle(this._asMouse.setTo(phase.mouse, source, first));
    }
    if (Multitouch.__inputMode === MultitouchInputMode.TOUCH_POINT) {
      if (first !== null && !Multitouch.__mapTouchToMouse) this._actOnPage(source, phase);
      this._send(source, phase, target);
    }
    if (!phase.ends) return;
    this._unregister(source.changedTouches);
    if (!this.isDown) this._stage._keys.updateKeyboard(true);
  }

  get isDown(): boolean {
    return this._ids.some((id) => id !== null);
  }

  /**
   * Browsers follow a touch with mouse events, for pages that know no touches. Some say so; with the
   * others, a mouse event at the place of the last touch is taken for one of those.
   */
  isEcho(source: MouseSource): boolean {
    const { sourceCapabilities, timeStamp, clientX, clientY } = source;
    if (sourceCapabilities) return sourceCapabilities.firesTouchEvents;
    const { time, x, y } = this._lastTouch;
    return timeStamp - time < ECHO_TIME && Math.hypot(clientX - x, clientY - y) < ECHO_DISTANCE;
  }

  private _remember({ timeStamp, changedTouches }: globalThis.TouchEvent): void {
    if (changedTouches.length === 0) return;
    const { clientX, clientY } = changedTouches[0];
    Object.assign(this._lastTouch, { time: timeStamp, x: clientX, y: clientY });
  }

  /** What the mouse events see to when they are made of touches. */
  private _actOnPage(source: globalThis.TouchEvent, phase: Phase): void {
    if (phase.ends) this._stage._fullScreen.onRelease();
    else preventScrollByMouse(this._stage, source);
  }

  /** A finger gets the first free number and keeps it; the one with 0 is the first one. */
  private _register({ touches, changedTouches }: globalThis.TouchEvent): void {
    const ids = this._ids;
    // No other finger is down: the end of a former one may have been lost with a hidden page.
    if (touches.length === changedTouches.length) ids.fill(null);
    for (let i = 0; i < changedTouches.length; i++) {
      const free = ids.indexOf(null);
      ids[free < 0 ? ids.length : free] = changedTouches[i].identifier;
    }
  }

  private _unregister(touches: TouchList): void {
    for (let i = 0; i < touches.length; i++) {
      const number = this._ids.indexOf(touches[i].identifier);
      if (number >= 0) this._ids[number] = null;
    }
  }

  private _findFirst(touches: TouchList): Touch | null {
    const [id] = this._ids;
    for (let i = 0; i < touches.length; i++) if (touches[i].identifier === id) return touches[i];
    return null;
  }

  private _send(
    source: globalThis.TouchEvent,
    phase: Phase,
    firstTarget: InteractiveObject | null,
  ): void {
    const event = TouchEvent.__pool.get();
    for (let i = 0; i < source.changedTouches.length; i++) {
      const touch = source.changedTouches[i];
      const number = this._ids.indexOf(touch.identifier);
      if (number < 0) continue;
      const { x, y } = getCanvasPosition(this._stage, touch);
      const target = (number === 0 ? firstTarget : null) ?? hitTest(this._stage, x, y);
      fill(event, phase.touch, source, touch, number);
      placeEvent(event, target, x, y);
      this._deliver(target, event);
    }
    TouchEvent.__pool.release(event);
  }

  private _deliver(target: InteractiveObject, event: TouchEvent): void {
    const { _touchPointID: number, _type: type } = event;
    if (type === TouchEvent.TOUCH_BEGIN) this._pressed[number] = target;
    target.__dispatchMouse(event);
    if (type !== TouchEvent.TOUCH_END) return;
    const isTap = this._pressed[number] === target && !event._isTouchPointCanceled;
    this._pressed[number] = null;
    if (isTap) target.__dispatchMouse(event.__setType(TouchEvent.TOUCH_TAP));
  }
}

function fill(
  event: TouchEvent,
  type: string,
  source: globalThis.TouchEvent,
  touch: Touch,
  number: number,
): void {
  event.__init(type);
  event._touchPointID = number;
  event._sizeX = touch.radiusX || FINGER_SIZE;
  event._sizeY = touch.radiusY || FINGER_SIZE;
  event._pressure = 1;
  event._ctrlKey = source.ctrlKey;
  event._altKey = source.altKey;
  event._shiftKey = source.shiftKey;
  event._timestamp = Math.trunc(source.timeStamp) || getTimer();
  event._touchIntent = TouchEventIntent.UNKNOWN;
  event._isTouchPointCanceled = source.type === "touchcancel";
  event._base = source;
}
