import { register } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { GamepadEventsDispatcher } from "../events/GamepadEventsDispatcher";
import type { StickEvent } from "../events/stickEvents";
import { type ButtonState, ButtonsState } from "../models/buttonNames";
import { StickModel } from "../models/StickModel";
import { directionOf } from "./angles";
import { HeldKey } from "./HeldKey";
import { RoamingControl } from "./RoamingControl";

const { BUTTON_UP, BUTTON_DOWN, BUTTON_CANGED } = ButtonsState;

/** How far the knob's middle goes from that of the pad, as a share of half its size. */
const KNOB_WAY = 0.6;

/** The events of one kind of stick. */
export interface StickEvents {
  new (...args: ConstructorParameters<typeof StickEvent>): StickEvent;
  readonly START: string;
  readonly CHANGE: string;
  readonly END: string;
}

/**
 * A pad that comes under the finger, and a knob that goes with it. It sends its own events, or, in
 * arrows mode, holds the arrow key of the direction.
 */
export abstract class StickControl extends RoamingControl<StickModel> {
  private readonly _arrow = new HeldKey((type, keyCode) => this.sendKey(type, keyCode));

  static {
    register(StickControl, "com.varnokware.controls.base::StickControl", { plain: true });
  }

  constructor(
    controlType: string,
    private readonly _events: StickEvents,
    position: string,
    controlID: number,
    verticalMove: boolean,
    horizontalMove: boolean,
    private _arrowsMode: boolean,
  ) {
    super(new StickModel(position), controlType, controlID);
    this.model.verticalMove = verticalMove;
    this.model.horizontalMove = horizontalMove;
  }

  setArrowsMode(isOn: boolean): void {
    this._arrowsMode = isOn;
    if (!isOn) this._arrow.release();
  }

  get verticalMove(): boolean {
    return this.model.verticalMove;
  }
  set verticalMove(value: boolean) {
    this.model.verticalMove = value;
  }

  get horizontalMove(): boolean {
    return this.model.horizontalMove;
  }
  set horizontalMove(value: boolean) {
    this.model.horizontalMove = value;
  }

  override onMouseDown(x: number, y: number, touchID: number): void {
    super.onMouseDown(x, y, touchID);
    this._turnTo(x, y);
    this._tell(BUTTON_DOWN);
  }

  override onMouseMove(x: number, y: number): void {
    this._turnTo(x, y);
    this._tell(BUTTON_CANGED);
  }

  override onMouseUp(x: number, y: number, touchID: number): void {
    super.onMouseUp(x, y, touchID);
    const { model } = this;
    model.x = 0;
    model.y = 0;
    model.viewAngle = 0;
    model.viewDistance = 0;
    this._tell(BUTTON_UP);
  }

  private _turnTo(x: number, y: number): void {
    const { model } = this;
    const { controlBounds: bounds, horizontalMove, verticalMove } = model;
    const right = horizontalMove ? ((x - bounds.x) / bounds.width) * 2 - 1 : 0;
    const down = verticalMove ? ((y - bounds.y) / bounds.height) * 2 - 1 : 0;
    const distance = Math.hypot(right, down);
    const excess = Math.max(distance / KNOB_WAY, 1) * KNOB_WAY;
    model.x = right / excess;
    model.y = down / excess;
    // A knob in the middle keeps the direction that it came from.
    if (distance > 0) model.angle = directionOf(right, down);
    model.viewAngle = model.angle;
    model.viewDistance = Math.min(distance, KNOB_WAY);
  }

  private _tell(state: ButtonState): void {
    this.model.setButtonState(state);
    if (this._arrowsMode) this._holdArrow();
    else this._sendStick(state);
  }

  private _sendStick(state: ButtonState): void {
    const { START, CHANGE, END } = this._events;
    const type = state === BUTTON_DOWN ? START : state === BUTTON_UP ? END : CHANGE;
    const { x, y, angle } = this.model;
    GamepadEventsDispatcher.sendEvent(new this._events(type, x, y, angle, this));
  }

  private _holdArrow(): void {
    const keyCode = arrowOf(this.model);
    if (keyCode === null) this._arrow.release();
    else if (keyCode !== this._arrow.keyCode) this._arrow.press(keyCode);
  }
}

/** The arrow key of the longer way; a diagonal counts as up or down. */
function arrowOf({ x, y }: StickModel): number | null {
  if (x === 0 && y === 0) return null;
  if (Math.abs(x) > Math.abs(y)) return x > 0 ? Keyboard.RIGHT : Keyboard.LEFT;
  return y > 0 ? Keyboard.DOWN : Keyboard.UP;
}
