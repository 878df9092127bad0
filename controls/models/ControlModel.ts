import type { Bitmap } from "zovir/display";
import { EventDispatcher } from "zovir/events";
import { Rectangle } from "zovir/geom";
import { register } from "zovir/model";
import { EventsInternal } from "../events/EventsInternal";
import { GamepadConstants } from "../GamepadConstants";
import { type ButtonState, ButtonsState, ButtonsType } from "./buttonNames";

/** In place of the number of a touch. */
export const NO_TOUCH = -1;

/** Which of a control's buttons changed, and how it is now. */
export interface ButtonChange {
  readonly type: string;
  readonly state: ButtonState;
}

/** A picture on a button: its place counts from the button's middle. */
export interface ButtonIcon {
  readonly picture: Bitmap;
  readonly x: number;
  readonly y: number;
}

/** The state of a control. The control and the layout write it, and its view follows. */
export class ControlModel extends EventDispatcher {
  /** Where the control is seen, in pixels of the stage. */
  controlBounds = new Rectangle();
  /** Where a touch takes it. */
  readonly controlHitArea = new Rectangle();
  /** From the sizes of the theme to pixels of the stage. */
  controlScale = 1;
  touchPointID = NO_TOUCH;
  buttonState: ButtonState = ButtonsState.BUTTON_UP;
  /** The lowest of its column. */
  isLower = false;
  keyCode = 0;
  /** By the key of their button. */
  readonly icons = new Map<number, ButtonIcon>();
  /** The column, "left" or "right". */
  readonly position: string;
  private _controlEnabled = true;
  private _controlVisible = true;

  static {
    register(ControlModel, "com.varnokware.models.controls::ControlModel", { plain: true });
  }

  constructor(position: string = GamepadConstants.CONTROL_POSITION_TYPE_AUTO) {
    super();
    const isOpen = position === GamepadConstants.CONTROL_POSITION_TYPE_AUTO;
    this.position = isOpen ? GamepadConstants.CONTROL_POSITION_TYPE_LEFT : position;
  }

  get enabled(): boolean {
    return this._controlEnabled;
  }
  set enabled(value: boolean) {
    this._controlEnabled = value;
    this.tell(EventsInternal.CONTROL_STATE_CHANGE);
  }

  get visible(): boolean {
    return this._controlVisible;
  }
  set visible(value: boolean) {
    this._controlVisible = value;
    this.tell(EventsInternal.CONTROL_STATE_CHANGE);
  }

  setButtonState(state: ButtonState): void {
    this.buttonState = state;
    this.tellChange({ type: ButtonsType.SINGLE_BUTTON, state });
  }

  tell(type: string): void {
    this.dispatchEvent(new EventsInternal(type));
  }

  protected tellChange(change: ButtonChange): void {
    this.dispatchEvent(new EventsInternal(EventsInternal.CONTROL_UPDATE, change));
  }
}
