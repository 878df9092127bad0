import type { InteractiveObject, Stage } from "zovir/display";
import { Event, FocusEvent, KeyboardEvent, MouseEvent, TouchEvent } from "zovir/events";
import { register } from "zovir/model";
import { Multitouch, MultitouchInputMode } from "zovir/ui";
import { GamepadKeyboardEvent } from "../events/GamepadKeyboardEvent";
import { GamepadConstants } from "../GamepadConstants";
import type { GamepadData } from "../models/GamepadData";
import type { BaseControl } from "../touch/BaseControl";

/** The number of the mouse, and of the finger that acts as one. */
const MOUSE = 0;

/** Priority over the game's own listeners. */
const FIRST = 1000;

type PointerEvent = MouseEvent | TouchEvent;

/**
 * Gives touches to the controls on which they begin, and keeps them from the game. The others are
 * the game's, from their first moment to their last.
 */
export class InputRouter {
  /** Touches that are not the game's. */
  private readonly _taken = new Set<number>();
  private _isMouseTaken = false;
  /** What had the focus until the present press, if that has taken it away. */
  private _formerFocus: InteractiveObject | null = null;

  static {
    register(InputRouter, "com.varnokware.managers::InputRouter");
  }

  constructor(private readonly _data: GamepadData) {}

  listen(): void {
    const stage = this._data.stage!;
    // A hidden page hears no more of its touches.
    stage.addEventListener(Event.DEACTIVATE, this._data.letGo);
    stage.addEventListener(FocusEvent.MOUSE_FOCUS_CHANGE, () => {
      this._formerFocus = stage.focus;
    });
    stage.addEventListener(KeyboardEvent.KEY_DOWN, this.onKeyDown);
    stage.addEventListener(KeyboardEvent.KEY_UP, this.onKeyUp);
    Multitouch.inputMode = MultitouchInputMode.TOUCH_POINT;
    if (Multitouch.inputMode === MultitouchInputMode.TOUCH_POINT) this._listenToTouches(stage);
    else this._listenToMouse(stage);
  }

  onPress(event: PointerEvent): void {
    const id = idOf(event);
    const { stageX, stageY } = event;
    const control = this._controlAt(stageX, stageY);
    const isTaken = control !== undefined || this._isBeside(stageX, stageY);
    this._settleFocus(isTaken);
    if (!isTaken) {
      this._taken.delete(id);
      return;
    }
    event.stopImmediatePropagation();
    this._taken.add(id);
    control?.onMouseDown(stageX, stageY, id);
  }

  onMove(event: PointerEvent): void {
    const id = idOf(event);
    if (!this._taken.has(id)) return;
    event.stopImmediatePropagation();
    this._holderOf(id)?.onMouseMove(event.stageX, event.stageY, id);
  }

  onRelease(event: PointerEvent): void {
    const id = idOf(event);
    if (!this._taken.delete(id)) return;
    event.stopImmediatePropagation();
    this._holderOf(id)?.onMouseUp(event.stageX, event.stageY, id);
  }

  /** The mouse event that is made of a touch comes before that. */
  onMadePress(event: MouseEvent): void {
    const { stageX, stageY } = event;
    this._isMouseTaken =
      this._controlAt(stageX, stageY) !== undefined || this._isBeside(stageX, stageY);
    this._settleFocus(this._isMouseTaken);
    this.onMadeEvent(event);
  }

  onMadeEvent(event: MouseEvent): void {
    if (this._isMouseTaken) event.stopImmediatePropagation();
  }

  onKeyDown(event: KeyboardEvent): void {
    if (event instanceof GamepadKeyboardEvent) return;
    for (const control of this._data.controlsList) control.onKeyDown(event.keyCode);
  }

  onKeyUp(event: KeyboardEvent): void {
    if (event instanceof GamepadKeyboardEvent) return;
    for (const control of this._data.controlsList) control.onKeyUp(event.keyCode);
  }

  private _listenToTouches(stage: Stage): void {
    hear(stage, TouchEvent.TOUCH_BEGIN, this.onPress);
    hear(stage, TouchEvent.TOUCH_MOVE, this.onMove);
    hear(stage, TouchEvent.TOUCH_END, this.onRelease);
    hear(stage, MouseEvent.MOUSE_DOWN, this.onMadePress);
    for (const type of [MouseEvent.MOUSE_MOVE, MouseEvent.MOUSE_UP, MouseEvent.CLICK]) {
      hear(stage, type, this.onMadeEvent);
    }
  }

  private _listenToMouse(stage: Stage): void {
    hear(stage, MouseEvent.MOUSE_DOWN, this.onPress);
    hear(stage, MouseEvent.MOUSE_MOVE, this.onMove);
    hear(stage, MouseEvent.MOUSE_UP, this.onRelease);
  }

  private _controlAt(x: number, y: number): BaseControl | undefined {
    return this._data.controlsList.find((control) => control.hitTest(x, y));
  }

  private _holderOf(id: number): BaseControl | undefined {
    return this._data.controlsList.find((control) => control.isControlPressed(id));
  }

  /** The keys of a control are for the object that had the focus before the control was pressed. */
  private _settleFocus(isTaken: boolean): void {
    if (isTaken && this._formerFocus) this._data.stage!.focus = this._formerFocus;
    this._formerFocus = null;
  }

  /** On the frame around the game. */
  private _isBeside(x: number, y: number): boolean {
    const { gamepadForcedMode, gameRectangle } = this._data;
    if (gamepadForcedMode === GamepadConstants.VIEWPORT_RESIZE_TYPE_TRANSPARENT) return false;
    return !gameRectangle!.contains(x, y);
  }
}

/** Calls the listener before anybody else hears of the event, wherever on the stage it happens. */
function hear<E extends PointerEvent>(stage: Stage, type: string, listener: (event: E) => void) {
  const onWayDown = listener as (event: Event) => void;
  const ifNowhereElse = (event: Event) => {
    if (event.target === stage) onWayDown(event);
  };
  stage.addEventListener(type, onWayDown, true, FIRST);
  stage.addEventListener(type, ifNowhereElse, false, FIRST);
}

function idOf(event: PointerEvent): number {
  return event instanceof TouchEvent ? event.touchPointID : MOUSE;
}
