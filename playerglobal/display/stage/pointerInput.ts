import { Event } from "../../events/Event";
import { MouseEvent } from "../../events/MouseEvent";
import { getTimer } from "../../events/timing";
import { debugFlags } from "../../render/debugFlags";
import { StageBrowserScroll } from "../constants";
import type { InteractiveObject } from "../InteractiveObject";
import { pointer } from "../pointer";
import type { Stage } from "../Stage";
import { gotoFullscreen } from "./fullScreen";
import { processMouseEvent } from "./mouseEvents";
import { takeFocusFromPage, updateInteractivity } from "./pageFocus";
import { type Preventable, preventScrollByMouse } from "./pageScroll";
import { getCanvasPosition, hitTest, type PagePosition, placeEvent } from "./pointerTarget";

/** A mouse event of the page, or one that stands for a touch. */
export interface PointerSource extends PagePosition, Preventable {
  readonly type: string;
  readonly target: EventTarget | null;
  readonly button?: number;
  readonly ctrlKey: boolean;
  readonly altKey: boolean;
  readonly shiftKey: boolean;
  readonly movementX?: number;
  readonly movementY?: number;
  /** The system took the touch away: it ends without a click. */
  readonly isCanceled?: boolean;
}

interface WheelSource extends PointerSource {
  readonly deltaY?: number;
  readonly wheelDelta?: number;
  readonly detail?: number;
}

/** Where the pointer is while it is nowhere on the canvas. */
const OFF_CANVAS = -10000;

const NOTCH = 120;
/** Lines that one step of the wheel scrolls at least. */
const WHEEL_STEP = 3;

const PRIMARY = 0;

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

const queue = new Queue();
/** The movement of the wheel in the current event. */
let delta = 0;

type Handler = (stage: Stage, source: PointerSource, x: number, y: number) => void;
const handlers: Readonly<Record<string, Handler>> = {
  mouseleave: leave,
  mousedown: press,
  mousemove: move,
  mouseup: release,
  contextmenu: openMenu,
  wheel: turnWheel,
  mousewheel: turnWheel,
  MozMousePixelScroll: turnWheel,
};

/** Answers the object that the event was for, if any was made of it. */
export function onMouseEvent(stage: Stage, source: PointerSource): InteractiveObject | null {
  if (stage.__stageMouseDisable) return null;
  if (debugFlags.renderDebug && source.type !== "contextmenu") return null;
  queue.length = 0;
  delta = 0;
  const { x, y } = getCanvasPosition(stage, source);
  if (Number.isNaN(x) || Number.isNaN(y)) return null;
  stage.__canvasMousePrev.__copyFrom(stage.__canvasMouse);
  updateCanvasMouse(stage, x, y);
  handlers[source.type]?.(stage, source, x, y);
  return deliver(stage, source);
}

function updateCanvasMouse(stage: Stage, x: number, y: number): void {
  stage.__canvasMouse.__setTo(x, y);
  stage.__internal
    .__createTransform()
    ._matrix.__transformInversePointInPlace(pointer.__setTo(x, y));
}

function leave(stage: Stage): void {
  if (!stage.__canvasMouseIsEnter) return;
  stage.__canvasMouseIsEnter = false;
  stage.dispatchEvent(new Event(Event.MOUSE_LEAVE));
  if (!stage.__canvasMouseIsDown) queue.push(MouseEvent.MOUSE_OUT, OFF_CANVAS, OFF_CANVAS);
}

function press(stage: Stage, source: PointerSource, x: number, y: number): void {
  preventScrollByMouse(stage, source);
  takeFocusFromPage(source.target);
  stage.__canvasMouseIsDown = true;
  stage.__canvasMouseIsEnter = true;
  updateInteractivity(stage);
  stage.__canvasMouseButton = source.button ?? PRIMARY;
  const isPrimary = stage.__canvasMouseButton === PRIMARY;
  queue.push(isPrimary ? MouseEvent.MOUSE_DOWN : MouseEvent.RIGHT_MOUSE_DOWN, x, y);
}

function move(stage: Stage, source: PointerSource, x: number, y: number): void {
  preventScrollByMouse(stage, source);
  const isOnCanvas = x >= 0 && x <= stage.__viewportWidth && y >= 0 && y <= stage.__viewportHeight;
  const isInside = isOnCanvas && (stage.__canvasMouseIsDown || !isCovered(stage, source.target));
  if (!isInside) leave(stage);
  else if (!stage.__canvasMouseIsEnter) {
    stage.__canvasMouseIsEnter = true;
    queue.push(MouseEvent.MOUSE_OVER, x, y);
  }
  if (isInside || stage.__canvasMouseIsDown) queue.push(MouseEvent.MOUSE_MOVE, x, y);
}

/** Something that the page has laid over the canvas has the pointer. */
function isCovered(stage: Stage, target: EventTarget | null): boolean {
  return target instanceof Element && !target.contains(stage.__canvas);
}

function release(stage: Stage, source: PointerSource, x: number, y: number): void {
  if (stage.__canvasMouseIsDown) {
    stage.__canvasMouseIsDown = false;
    updateInteractivity(stage);
    const isPrimary = (source.button ?? PRIMARY) === PRIMARY;
    queue.push(isPrimary ? MouseEvent.MOUSE_UP : MouseEvent.RIGHT_MOUSE_UP, x, y);
    if (!stage.__canvasMouseIsEnter) queue.push(MouseEvent.MOUSE_OUT, OFF_CANVAS, OFF_CANVAS);
  }
  gotoFullscreen(stage);
}

/** The browser's own menu never opens over the stage. */
function openMenu(_stage: Stage, source: PointerSource, x: number, y: number): void {
  source.preventDefault?.();
  queue.push(MouseEvent.CONTEXT_MENU, x, y);
}

function turnWheel(stage: Stage, source: PointerSource, x: number, y: number): void {
  if (stage.__browserScroll === StageBrowserScroll.DISABLED) {
    preventScrollByMouse(stage, source);
  }
  const now = getTimer();
  // Some browsers tell of one step in two events.
  if (now - stage.__lastMouseWheelTime <= 1) return;
  // Trackpads send parts of a step, which add up.
  stage.__mouseWheelRest += wheelLines(source);
  const lines = Math.trunc(stage.__mouseWheelRest);
  if (lines === 0) return;
  stage.__mouseWheelRest -= lines;
  stage.__lastMouseWheelTime = now;
  delta = Math.sign(lines) * Math.max(Math.abs(lines), WHEEL_STEP);
  queue.push(MouseEvent.MOUSE_WHEEL, x, y);
}

/** Up counts as positive, as in the older members that some browsers still fill. */
function wheelLines({ wheelDelta, detail, deltaY = 0 }: WheelSource): number {
  if (wheelDelta) return wheelDelta / NOTCH;
  return detail ? -detail : -deltaY;
}

/** One hit test serves all events that one event of the page gives. */
function deliver(stage: Stage, source: PointerSource): InteractiveObject | null {
  if (queue.length === 0) return null;
  const { x, y } = stage.__canvasMouse;
  const buttonDown = stage.__canvasMouseIsDown && stage.__canvasMouseButton === PRIMARY;
  const event = MouseEvent.__pool.get();
  let target: InteractiveObject | null = null;
  for (let i = 0; i < queue.length; i++) {
    const type = queue.typeAt(i);
    if (type === MouseEvent.MOUSE_MOVE && !hasMoved(stage, x, y)) continue;
    const atX = queue.xAt(i);
    const atY = queue.yAt(i);
    updateCanvasMouse(stage, atX, atY);
    target ??= hitTest(stage, atX, atY);
    event.__init(type);
    event._ctrlKey = source.ctrlKey;
    event._altKey = source.altKey;
    event._shiftKey = source.shiftKey;
    event._buttonDown = buttonDown;
    event._delta = delta;
    event._base = source as unknown as globalThis.Event;
    event._movementX = source.movementX ?? 0;
    event._movementY = source.movementY ?? 0;
    placeEvent(event, target, atX, atY);
    processMouseEvent(stage, target, event, source.isCanceled ?? false);
  }
  updateCanvasMouse(stage, x, y);
  MouseEvent.__pool.release(event);
  return target;
}

function hasMoved(stage: Stage, x: number, y: number): boolean {
  const before = stage.__canvasMousePrev;
  return stage.__canvasMouseIsEnter && (before.x !== x || before.y !== y);
}

const nobody: PointerSource = {
  type: "mouseup",
  target: null,
  pageX: 0,
  pageY: 0,
  ctrlKey: false,
  altKey: false,
  shiftKey: false,
  defaultPrevented: true,
  isCanceled: true,
};

/** Ends a press as if the button had been let go outside of the canvas. */
export function forceMouseUp(stage: Stage): void {
  if (!stage.__canvasMouseIsDown) return;
  queue.length = 0;
  delta = 0;
  stage.__canvasMouseIsDown = false;
  stage.__canvasMouseIsEnter = false;
  updateInteractivity(stage);
  const isPrimary = stage.__canvasMouseButton === PRIMARY;
  queue.push(isPrimary ? MouseEvent.MOUSE_UP : MouseEvent.RIGHT_MOUSE_UP, OFF_CANVAS, OFF_CANVAS);
  queue.push(MouseEvent.MOUSE_OUT, OFF_CANVAS, OFF_CANVAS);
  deliver(stage, nobody);
}
