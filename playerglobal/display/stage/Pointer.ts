import { Event } from "../../events/Event";
import { MouseEvent } from "../../events/input/MouseEvent";
import { getTimer } from "../../events/timing";
import { debugFlags } from "../../render/debugFlags";
import { StageBrowserScroll } from "../constants";
import { updateDrag } from "../drag";
import { type ContextMenu, extras } from "../extras";
import { Point } from "../geometry/Point";
import type { InteractiveObject } from "../InteractiveObject";
import { pointer } from "../pointer";
import type { Stage } from "../Stage";
import { Hover } from "./Hover";
import { Presses } from "./Presses";
import { takeFocusFromPage, updateInteractivity } from "./pageFocus";
import { type Preventable, preventScrollByMouse } from "./pageScroll";
import { getCanvasPosition, hitTest, type PagePosition, placeEvent, sendMouse } from "./targets";

/** A mouse event of the page, or one that stands for a touch. */
export interface PointerSource extends PagePosition, Preventable {
  readonly type: string;
  readonly target: EventTarget | null;
  readonly button?: number;
  /** The buttons that are down; a touch tells none. */
  readonly buttons?: number;
  readonly ctrlKey: boolean;
  readonly altKey: boolean;
  readonly shiftKey: boolean;
  readonly movementX?: number;
  readonly movementY?: number;
  readonly isTouch?: boolean;
  /** The system took the touch away: it ends without a click. */
  readonly isCanceled?: boolean;
}

interface WheelSource extends PointerSource {
  readonly deltaY?: number;
  readonly wheelDelta?: number;
  readonly wheelDeltaY?: number;
  readonly detail?: number;
}

/** Where the pointer is while it is nowhere on the canvas. */
const OFF_CANVAS = -10000;

const NOTCH = 120;
/** Lines that one step of the wheel scrolls at least. */
const WHEEL_STEP = 3;

const PRIMARY = 0;
/** What stands for each `button` in the `buttons` of an event. */
const BITS = [1, 4, 2, 8, 16];

const HOVERING: ReadonlySet<string> = new Set([MouseEvent.MOUSE_MOVE, MouseEvent.MOUSE_OUT]);
const COUNTED: ReadonlySet<string> = new Set([
  MouseEvent.MOUSE_DOWN,
  MouseEvent.MOUSE_UP,
  MouseEvent.RIGHT_MOUSE_DOWN,
  MouseEvent.RIGHT_MOUSE_UP,
]);

/** The events to make of one event of the page. */
class Queue {
  private readonly _types: string[] = [];
  private readonly _places: number[] = [];
  length = 0;

  push(type: string, x: number, y: number): void {
    this._types[this.length] = type;
    this._places[2 * this.length] = x;
    this._places[2 * this.length + 1] = y;
    this.length++;
  }
  typeAt(index: number): string {
    return this._types[index];
  }
  xAt(index: number): number {
    return this._places[2 * index];
  }
  yAt(index: number): number {
    return this._places[2 * index + 1];
  }
}

type Handler = (source: PointerSource, x: number, y: number) => void;

/** The mouse, or the finger that stands for it: makes the program's events of those of the page. */
export class Pointer {
  /** No event is sent. */
  isDisabled = false;
  /** In pixels of the canvas. */
  readonly place = new Point();

  private readonly _formerPlace = new Point();
  private _isInside = false;
  /** The buttons that are down, as in `buttons` of an event. */
  private _held = 0;
  private _isTouch = false;
  private _wheelTurnedAt = 0;
  /** Part of a step that the wheel has turned. */
  private _wheelRest = 0;
  /** The movement of the wheel in the current event. */
  private _delta = 0;
  private readonly _queue = new Queue();
  private readonly _hover: Hover;
  private readonly _presses: Presses;

  constructor(private readonly _stage: Stage) {
    this._hover = new Hover(_stage);
    this._presses = new Presses(_stage);
  }

  /** Answers the object that the event was for, if any was made of it. */
  handle(source: PointerSource): InteractiveObject | null {
    if (this.isDisabled) return null;
    if (debugFlags.renderDebug && source.type !== "contextmenu") return null;
    const { x, y } = getCanvasPosition(this._stage, source);
    if (!Number.isFinite(x) || !Number.isFinite(y)) return null;
    // Buttons may be let go where the page cannot see it.
    if (source.type === "mousemove" && !this._isTouch) this.letGo(source.buttons ?? this._held);
    this._queue.length = 0;
    this._delta = 0;
    this._formerPlace.__copyFrom(this.place);
    this._moveTo(x, y);
    this._handlers[source.type]?.(source, x, y);
    return this._deliver(source);
  }

  /** Ends presses as if their buttons had been let go outside of the canvas. */
  letGo(stillDown = 0): void {
    const lost = this._held & ~stillDown;
    if (lost === 0) return;
    this._queue.length = 0;
    this._delta = 0;
    this._isInside = false;
    this._hold(this._held & stillDown);
    BITS.forEach((bit, button) => {
      if (lost & bit) this._queue.push(releaseOf(button), OFF_CANVAS, OFF_CANVAS);
    });
    this._queue.push(MouseEvent.MOUSE_OUT, OFF_CANVAS, OFF_CANVAS);
    this._deliver({ ...nobody, isTouch: this._isTouch });
  }

  // What each event of the page amounts to.

  private readonly _handlers: Readonly<Record<string, Handler>> = {
    mouseleave: () => this._leave(),
    mousedown: (source, x, y) => this._press(source, x, y),
    mousemove: (source, x, y) => this._move(source, x, y),
    mouseup: (source, x, y) => this._release(source, x, y),
    contextmenu: (source, x, y) => this._openMenu(source, x, y),
    wheel: (source, x, y) => this._turnWheel(source, x, y),
    mousewheel: (source, x, y) => this._turnWheel(source, x, y),
    MozMousePixelScroll: (source, x, y) => this._turnWheel(source, x, y),
  };

  private _leave(): void {
    if (!this._isInside) return;
    this._isInside = false;
    this._stage.dispatchEvent(new Event(Event.MOUSE_LEAVE));
    if (this._held === 0) this._queue.push(MouseEvent.MOUSE_OUT, OFF_CANVAS, OFF_CANVAS);
  }

  private _press(source: PointerSource, x: number, y: number): void {
    const { button = PRIMARY, isTouch = false } = source;
    preventScrollByMouse(this._stage, source);
    takeFocusFromPage(source.target);
    this._hold(this._held | BITS[button]);
    this._isInside = true;
    this._isTouch = isTouch;
    const isPrimary = button === PRIMARY;
    this._queue.push(isPrimary ? MouseEvent.MOUSE_DOWN : MouseEvent.RIGHT_MOUSE_DOWN, x, y);
  }

  private _move(source: PointerSource, x: number, y: number): void {
    const { width, height } = this._stage._viewport;
    const isOnCanvas = x >= 0 && x <= width && y >= 0 && y <= height;
    const isInside = isOnCanvas && (this._held !== 0 || !this._isCovered(source.target));
    if (!isInside) this._leave();
    else if (!this._isInside) {
      this._isInside = true;
      this._queue.push(MouseEvent.MOUSE_OVER, x, y);
    }
    if (!isInside && this._held === 0) return;
    // Elsewhere the page needs its moves: its sliders would stand still.
    preventScrollByMouse(this._stage, source);
    this._queue.push(MouseEvent.MOUSE_MOVE, x, y);
  }

  /** Something that the page has laid over the canvas has the pointer. */
  private _isCovered(target: EventTarget | null): boolean {
    return target instanceof Element && !target.contains(this._stage._page!.canvas);
  }

  private _release({ button = PRIMARY }: PointerSource, x: number, y: number): void {
    if (this._held & BITS[button]) {
      this._hold(this._held & ~BITS[button]);
      this._queue.push(releaseOf(button), x, y);
      if (!this._isInside) this._queue.push(MouseEvent.MOUSE_OUT, OFF_CANVAS, OFF_CANVAS);
    }
    this._stage._fullScreen.onRelease();
  }

  /** The browser's own menu never opens over the stage. */
  private _openMenu(source: PointerSource, x: number, y: number): void {
    source.preventDefault?.();
    this._queue.push(MouseEvent.CONTEXT_MENU, x, y);
  }

  private _turnWheel(source: PointerSource, x: number, y: number): void {
    if (this._stage.__browserScroll === StageBrowserScroll.DISABLED) {
      preventScrollByMouse(this._stage, source);
    }
    const now = getTimer();
    // Some browsers tell of one step in two events.
    if (now - this._wheelTurnedAt <= 1) return;
    // Trackpads send parts of a step, which add up.
    this._wheelRest += wheelLines(source);
    const lines = Math.trunc(this._wheelRest);
    if (lines === 0) return;
    this._wheelRest -= lines;
    this._wheelTurnedAt = now;
    this._delta = Math.sign(lines) * Math.max(Math.abs(lines), WHEEL_STEP);
    this._queue.push(MouseEvent.MOUSE_WHEEL, x, y);
  }

  // Delivery.

  /** One hit test serves all events that one event of the page gives. */
  private _deliver(source: PointerSource): InteractiveObject | null {
    if (this._queue.length === 0) return null;
    const { x, y } = this.place;
    const buttonDown = (this._held & BITS[PRIMARY]) !== 0;
    const event = MouseEvent.__pool.get();
    let target: InteractiveObject | null = null;
    for (let i = 0; i < this._queue.length; i++) {
      const type = this._queue.typeAt(i);
      if (type === MouseEvent.MOUSE_MOVE && !this._hasMoved(x, y)) continue;
      const atX = this._queue.xAt(i);
      const atY = this._queue.yAt(i);
      this._moveTo(atX, atY);
      target ??= hitTest(this._stage, atX, atY);
      event.__init(type);
      event._ctrlKey = source.ctrlKey;
      event._altKey = source.altKey;
      event._shiftKey = source.shiftKey;
      event._buttonDown = buttonDown;
      event._delta = this._delta;
      event._base = source as unknown as globalThis.Event;
      event._movementX = source.movementX ?? 0;
      event._movementY = source.movementY ?? 0;
      placeEvent(event, target, atX, atY);
      this._send(target, event, source);
    }
    this._moveTo(x, y);
    MouseEvent.__pool.release(event);
    return target;
  }

  private _hasMoved(x: number, y: number): boolean {
    return this._isInside && (this._formerPlace.x !== x || this._formerPlace.y !== y);
  }

  private _moveTo(x: number, y: number): void {
    this.place.__setTo(x, y);
    this._stage.__internal
      .__createTransform()
      ._matrix.__transformInversePointInPlace(pointer.__setTo(x, y));
  }

  /** Sends an event, and those that follow from it. */
  private _send(target: InteractiveObject, event: MouseEvent, source: PointerSource): void {
    const { _type: type } = event;
    const { isTouch = false, isCanceled = false } = source;
    const isPress = type === MouseEvent.MOUSE_DOWN;
    // A finger is over an object only while it presses.
    if (HOVERING.has(type) || (isPress && isTouch)) {
      this._hover.moveTo(target, event);
    }
    if (isPress) this._presses.press(target);
    if (COUNTED.has(type)) event._clickCount = this._presses.count;
    target.__dispatchMouse(event);
    if (type === MouseEvent.MOUSE_UP) {
      this._presses.release(target, event, isCanceled);
      if (isTouch) this._hover.moveTo(null, event);
    } else if (type === MouseEvent.CONTEXT_MENU) this._showMenu(target, event);
    else if (type === MouseEvent.MOUSE_MOVE) updateDrag();
  }

  private _hold(buttons: number): void {
    this._held = buttons;
    updateInteractivity(this._stage._page, buttons !== 0);
  }

  /** The menu of the innermost object that has one; the stage always has. */
  private _showMenu(target: InteractiveObject, event: MouseEvent): void {
    const stage = this._stage;
    sendMouse(stage, stage, event, MouseEvent.RIGHT_CLICK);
    stage._contextMenu ??= extras.contextMenu?.create() ?? null;
    for (let at: InteractiveObject | null = target; at !== null; at = at.__internal.__parent) {
      if (at._contextMenu === null) continue;
      (at._contextMenu as ContextMenu).show(event);
      return;
    }
  }
}

const releaseOf = (button: number): string =>
  button === PRIMARY ? MouseEvent.MOUSE_UP : MouseEvent.RIGHT_MOUSE_UP;

/** Up counts as positive, as in the older members that some browsers still fill. */
function wheelLines(source: WheelSource): number {
  // A sideways swipe, for which `wheelDelta` tells the way across.
  if (source.deltaY === 0) return 0;
  const notches = source.wheelDeltaY ?? source.wheelDelta;
  if (notches) return notches / NOTCH;
  return source.detail ? -source.detail : -(source.deltaY ?? 0);
}

const nobody: PointerSource = {
  type: "mouseup",
  target: null,
  clientX: 0,
  clientY: 0,
  ctrlKey: false,
  altKey: false,
  shiftKey: false,
  defaultPrevented: true,
  isCanceled: true,
};
