import { int, register } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { GamepadEventsDispatcher } from "../events/GamepadEventsDispatcher";
import { GamepadRotateEvent } from "../events/GamepadRotateEvent";
import { GamepadConstants } from "../GamepadConstants";
import { type ButtonState, ButtonsState } from "../models/buttonNames";
import { NO_TOUCH } from "../models/ControlModel";
import { WheelRotateModel } from "../models/WheelRotateModel";
import { directionOf, shortestTurn } from "./angles";
import { Easing } from "./Easing";
import { HeldKey } from "./HeldKey";
import { RoamingControl } from "./RoamingControl";

const { CONTROL_POSITION_TYPE_AUTO, CONTROL_TYPE_WHEEL_ROTATE } = GamepadConstants;
const { BUTTON_UP, BUTTON_DOWN, BUTTON_CANGED } = ButtonsState;

/** In degrees, to either side. */
const LARGEST_ANGLE = 90;
const DEAD_ZONE = 35;

/**
 * A wheel that comes under the finger and turns with it. It tells its angle, or, in arrows mode,
 * holds the left or the right arrow key while it is turned far enough.
 */
export class ControlWheelRotate extends RoamingControl<WheelRotateModel> {
  /** In which the finger lies, from the wheel's middle. */
  private _direction = 0;
  private readonly _arrow = new HeldKey((type, keyCode) => this.sendKey(type, keyCode));
  private readonly _easing = new Easing(
    () => this.model.angle - this.model.viewAngle,
    (by) => {
      this.model.viewAngle += by;
      this.model.setButtonState(BUTTON_CANGED);
    },
  );

  static {
    register(ControlWheelRotate, "com.varnokware.controls::ControlWheelRotate", { plain: true });
  }

  constructor(
    position: string = CONTROL_POSITION_TYPE_AUTO,
    /** The wheel turns back by itself. */
    private readonly _reset = true,
    private readonly _arrowsMode = false,
    controlID = -1,
  ) {
    super(new WheelRotateModel(position), CONTROL_TYPE_WHEEL_ROTATE, controlID);
  }

  /** Whole degrees; 0 while nobody holds the wheel. */
  get angle(): number {
    return this._isHeld ? int(this.model.angle) : 0;
  }
  /** For wheels that stay as they are, while nobody holds them. */
  set angle(value: number) {
    if (!this._reset && !this._isHeld) this._turnTo(int(value));
  }

  override onMouseDown(x: number, y: number, touchID: number): void {
    super.onMouseDown(x, y, touchID);
    this._direction = this._directionTo(x, y);
    this._tell(BUTTON_DOWN);
  }

  override onMouseMove(x: number, y: number): void {
    const direction = this._directionTo(x, y);
    this._turnTo(this.model.angle + shortestTurn(direction - this._direction));
    this._direction = direction;
    this._tell(BUTTON_CANGED);
  }

  override onMouseUp(x: number, y: number, touchID: number): void {
    super.onMouseUp(x, y, touchID);
    if (this._reset) {
      this.model.angle = 0;
      this.model.viewAngle = 0;
    }
    this._tell(BUTTON_UP);
  }

  private get _isHeld(): boolean {
    return this.model.touchPointID !== NO_TOUCH;
  }

  protected override get grip(): number {
    return this._reset ? 0.25 : 0.33;
  }

  /** The lowest of a column may show its upper half alone. */
  protected override get overhang(): number {
    return this.model.isLower ? this.model.controlBounds.height / 2 : 0;
  }

  private _directionTo(x: number, y: number): number {
    const { x: left, y: top, width, height } = this.model.controlBounds;
    return directionOf(x - left - width / 2, y - top - height / 2);
  }

  private _turnTo(angle: number): void {
    this.model.angle = Math.min(Math.max(angle, -LARGEST_ANGLE), LARGEST_ANGLE);
    this._easing.start();
  }

  /** The game hears of the angle while the wheel turns; the start and the end are straight ahead. */
  private _tell(state: ButtonState): void {
    this.model.setButtonState(state);
    const angle = state === BUTTON_CANGED ? this.model.angle : 0;
    if (this._arrowsMode) this._holdArrow(angle);
    else {
      const { START, CHANGE, END } = GamepadRotateEvent;
      const type = state === BUTTON_DOWN ? START : state === BUTTON_UP ? END : CHANGE;
      GamepadEventsDispatcher.sendEvent(new GamepadRotateEvent(type, angle, this));
    }
  }

  private _holdArrow(angle: number): void {
    const keyCode = angle > 0 ? Keyboard.RIGHT : Keyboard.LEFT;
    if (Math.abs(angle) <= DEAD_ZONE) this._arrow.release();
    else if (keyCode !== this._arrow.keyCode) this._arrow.press(keyCode);
  }
}
