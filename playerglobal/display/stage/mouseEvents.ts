/*
 * Dispatches a pointer event to its target and derives further events from it: clicks, double
 * clicks, hover changes and releases outside. Data enters through processMouseEvent, which updates
 * hovering and the click count before the dispatch and settles releases, menus and drags after it.
 * Derived events take their own object from the pool and copy keys and button state from the one
 * being handled. What must last from one event to the next, such as the pressed object, the click
 * series and the hovered object, is kept on the stage, while the ancestor chains for rolling are
 * module variables.
 */
import { Mouse } from "../../events/Mouse";
import { MouseCursor } from "../../events/MouseCursor";
import { MouseEvent } from "../../events/MouseEvent";
import { getTimer } from "../../events/timing";
import type { DisplayObject } from "../DisplayObject";
import { updateDrag } from "../drag";
import { type ContextMenu, extras } from "../extras";
import type { InteractiveObject } from "../InteractiveObject";
import { pointer } from "../pointer";
import { SimpleButton } from "../SimpleButton";
import { Sprite } from "../Sprite";
import type { Stage } from "../Stage";
import { updateInteractivity } from "./pageFocus";
import { placeEvent } from "./pointerTarget";

/**
 * Measured from the latest press, not from the first of the series: presses at timer readings 0,
 * 400 and 800 count 1, 2, 3, although the last is 800 after the first.
 */
const CLICK_COUNT_INTERVAL = 500;
/** In units of the stage. */
const CLICK_COUNT_DISTANCE = 32;

const HOVERING: ReadonlySet<string> = new Set([MouseEvent.MOUSE_MOVE, MouseEvent.MOUSE_OUT]);
/**
 * Only MOUSE_DOWN advances the count; the other types here carry the number that it left on the
 * stage.
 */
const COUNTED: ReadonlySet<string> = new Set([
  MouseEvent.MOUSE_DOWN,
  MouseEvent.MOUSE_UP,
  MouseEvent.MIDDLE_MOUSE_DOWN,
  MouseEvent.MIDDLE_MOUSE_UP,
  MouseEvent.RIGHT_MOUSE_DOWN,
  MouseEvent.RIGHT_MOUSE_UP,
]);

/** Delivers an event, and those that follow from it. */
export function processMouseEvent(
  stage: Stage,
  target: InteractiveObject,
  event: MouseEvent,
  isCanceled: boolean,
): void {
  const type = event._type;
  const isPress = type === MouseEvent.MOUSE_DOWN;
  // A finger can press without any movement before it, so with touch events the press itself has
  // to bring the hover state up to date.
  if (HOVERING.has(type) || (isPress && stage.__DOMTouchEvents)) {
    processMouseHovering(stage, target, event);
  }
  // Must precede the dispatch, so that the press already carries its own number and its listeners
  // find the focus moved.
  if (isPress) countClicks(stage, target);
  if (COUNTED.has(type)) event._clickCount = stage.__mouseClickCount;
  target.__dispatchMouse(event);
  if (type === MouseEvent.MOUSE_UP) finishPress(stage, target, event, isCanceled);
  else if (type === MouseEvent.MOUSE_OUT && stage.__canvasMouseIsDown) {
    stage.__canvasMouseIsDown = false;
    updateInteractivity(stage);
    send(stage, target, event, MouseEvent.MOUSE_UP);
    finishPress(stage, target, event, isCanceled);
  } else if (type === MouseEvent.CONTEXT_MENU) openContextMenu(stage, target, event);
  else if (type === MouseEvent.MOUSE_MOVE) updateDrag();
}

/** Presses on one object, in quick succession and close to the first one, make a series. */
function countClicks(stage: Stage, target: InteractiveObject): void {
  const now = getTimer();
  const first = stage.__mouseClickCountPos;
  const continues =
    target === stage.__lastMouseDownObject &&
    now - stage.__mouseClickCountTime < CLICK_COUNT_INTERVAL &&
    Math.hypot(pointer.x - first.x, pointer.y - first.y) < CLICK_COUNT_DISTANCE;
  stage.__mouseClickCount = continues ? stage.__mouseClickCount + 1 : 1;
  stage.__lastMouseDownObject = target;
  stage.__mouseClickCountTime = now;
  // The place stays that of the first press, so small shifts cannot add up: with presses at x = 0,
  // 20 and 40, the third is 40 away and starts again at 1.
  if (!continues) first.__copyFrom(pointer);
  // A press on the stage itself clears the focus; key events then fall back to the stage.
  stage.__setFocus(target === stage ? null : target, true);
}

function finishPress(
  stage: Stage,
  target: InteractiveObject,
  event: MouseEvent,
  isCanceled: boolean,
): void {
  // The pressed object is kept after the release, because the next press is compared with it.
  const pressed = stage.__lastMouseDownObject;
  if (target !== pressed) {
    if (pressed !== null) send(stage, pressed, event, MouseEvent.RELEASE_OUTSIDE);
  } else if (!isCanceled) {
    const count = event._clickCount;
    send(stage, target, event, MouseEvent.CLICK, null, true, count);
    // Every even number in a series gives a double click: four quick presses yield them at 2 and
    // 4, each after its CLICK.
    if (target._doubleClickEnabled && count % 2 === 0) {
      send(stage, target, event, MouseEvent.DOUBLE_CLICK, null, true, count);
    }
  }
  // A finger that was lifted is nowhere.
  if (stage.__DOMTouchEvents) processMouseHovering(stage, null, event);
}

/** Sends an event with the keys of another one. */
function send(
  stage: Stage,
  target: InteractiveObject,
  from: MouseEvent,
  type: string,
  related: InteractiveObject | null = null,
  bubbles = true,
  clickCount = 0,
): void {
  const event = MouseEvent.__pool.get().__init(type, bubbles);
  event._relatedObject = related;
  event._ctrlKey = from._ctrlKey;
  event._altKey = from._altKey;
  event._shiftKey = from._shiftKey;
  event._buttonDown = from._buttonDown;
  event._clickCount = clickCount;
  placeEvent(event, target, stage.__canvasMouse.x, stage.__canvasMouse.y);
  target.__dispatchMouse(event);
  // The event goes back to the pool once the dispatch is over, so a listener must not keep it.
  MouseEvent.__pool.release(event);
}

/** The object under the pointer and those around it, the innermost first, now and before. */
let chain: (InteractiveObject | null)[] = [];
let chainLength = 0;
let formerChain: (InteractiveObject | null)[] = [];
let formerLength = 0;

function processMouseHovering(
  stage: Stage,
  target: InteractiveObject | null,
  event: MouseEvent,
): void {
  const former = stage.__lastMouseOverObject;
  stage.__lastMouseOverObject = target;
  if (target !== former) {
    // The chains are exchanged before anything is sent, since both roll calls need the old and the
    // new one.
    changeChain(target);
    if (former !== null) {
      send(stage, former, event, MouseEvent.MOUSE_OUT, target);
      roll(stage, event, MouseEvent.ROLL_OUT, target, formerChain, formerLength, chain);
    }
    if (target !== null) {
      send(stage, target, event, MouseEvent.MOUSE_OVER, former);
      roll(stage, event, MouseEvent.ROLL_OVER, former, chain, chainLength, formerChain);
    }
    // Clearing drops references to objects no longer hovered, and it keeps roll correct: its
    // includes() searches the whole array, beyond the counted length, and would find leftovers of
    // a longer chain.
    formerChain.fill(null);
    formerLength = 0;
  }
  // Worked out even when the target is the same, because its button mode or cursor type may have
  // changed meanwhile.
  const cursor = cursorOf(target);
  if (Mouse.systemCursor !== cursor) Mouse.systemCursor = cursor;
}

/**
 * Swaps the two arrays instead of allocating. The former chain holds the ancestors as they were
 * when the pointer arrived, even if the object has since been moved to another parent.
 */
function changeChain(target: InteractiveObject | null): void {
  const free = formerChain;
  formerChain = chain;
  formerLength = chainLength;
  chain = free;
  chainLength = 0;
  for (let at: DisplayObject | null = target; at !== null; at = at.__internal.__parent) {
    chain[chainLength++] = at as InteractiveObject;
  }
}

/** To those in a chain who are not in the other one. */
function roll(
  stage: Stage,
  event: MouseEvent,
  type: string,
  related: InteractiveObject | null,
  objects: readonly (InteractiveObject | null)[],
  count: number,
  others: readonly (InteractiveObject | null)[],
): void {
  for (let i = 0; i < count; i++) {
    const object = objects[i];
    // Going from a to b inside the same parent p, the chains are [a, p, stage] and [b, p, stage]:
    // only a rolls out and only b rolls over. Each object gets its own event, hence no bubbling.
    if (object === null || others.includes(object)) continue;
    send(stage, object, event, type, related, false);
  }
}

/** Text fields, which live in a room above, choose their own cursor. */
interface WithCursor {
  readonly _cursorType?: number;
}
/**
 * Indexed by _cursorType; 0 or a missing type leaves the choice to the checks that follow.
 */
const TEXT_CURSORS = [null, MouseCursor.IBEAM, MouseCursor.BUTTON];

function cursorOf(target: InteractiveObject | null): string | null {
  for (let at: DisplayObject | null = target; at !== null; at = at.__internal.__parent) {
    const ofText = TEXT_CURSORS[(at as WithCursor)._cursorType ?? 0];
    if (ofText) return ofText;
    const isButton = at instanceof Sprite ? at._buttonMode : at instanceof SimpleButton;
    // A button without the hand cursor does not end the search; an object further out may still
    // decide.
    if (isButton && (at as Sprite | SimpleButton).useHandCursor) return MouseCursor.BUTTON;
  }
  return null;
}

/** Shows the menu of the innermost object that has one; the stage always has. */
function openContextMenu(stage: Stage, target: InteractiveObject, event: MouseEvent): void {
  send(stage, stage, event, MouseEvent.RIGHT_CLICK);
  // Created at the first need and then kept. Without a menu service it stays null, and the loop
  // can end with nothing shown.
  stage._contextMenu ??= extras.contextMenu?.create() ?? null;
  for (let at: InteractiveObject | null = target; at !== null; at = at.__internal.__parent) {
    if (at._contextMenu === null) continue;
    (at._contextMenu as ContextMenu).show(event);
    return;
  }
}
