/*
 * Makes touches on one area into the keys of two pedals. The direction of a touch from a point
 * inside the hit area picks the pedal, and KeyPad presses it or slides to it. Keys on their way
 * out pass through sendKey, where those of the gas also drive the dial behind acceleration.
 */
import { KeyboardEvent } from "zovir/events";
import { register } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { GamepadConstants } from "../GamepadConstants";
import type { PedalName } from "../models/buttonNames";
import { PedalModel } from "../models/KeyPadModel";
import { directionOf } from "./angles";
import { KeyPad } from "./KeyPad";
import { PedalDial } from "./PedalDial";

const { CONTROL_POSITION_TYPE_AUTO, CONTROL_POSITION_TYPE_RIGHT, CONTROL_TYPE_PEDAL } =
  GamepadConstants;

/** The point between the pedals, as a part of the hit area. */
const MIDDLE = 1 / 2.5;

/** Gas and brake side by side. The brake lies where the thumb goes when it leaves the gas. */
export class ControlPedal extends KeyPad<PedalName, PedalModel> {
  private readonly _dial: PedalDial;

  static {
    register(ControlPedal, "com.varnokware.controls::ControlPedal", { plain: true });
  }

  constructor(
    position: string = CONTROL_POSITION_TYPE_AUTO,
    gasCode = Keyboard.UP,
    brakeCode = Keyboard.DOWN,
    accelerationAuto = true,
    controlID = -1,
  ) {
    super(new PedalModel(position), CONTROL_TYPE_PEDAL, controlID);
    const { model } = this;
    // The callback gives the gas its own state again, so a moving dial reaches the model without
    // changing the pedal. The dial must exist before a key is sent, since sendKey uses it.
    this._dial = new PedalDial(model, accelerationAuto, () =>
      model.setState("gas", model.buttons.gas.state),
    );
    this.setKeyCodes(gasCode, brakeCode);
  }

  setKeyCodes(gas: number, brake: number): void {
    this.setKeyCode("gas", gas);
    this.setKeyCode("brake", brake);
  }

  /** From 0 to 100. */
  get acceleration(): number {
    return this.model.acceleration;
  }
  set acceleration(value: number) {
    // The value goes to the dial and not straight into the model, which the getter reads.
    this._dial.aim(value);
  }

  override hitTest(x: number, y: number): boolean {
    const { enabled, visible, controlHitArea } = this.model;
    const isInside = enabled && visible && controlHitArea.contains(x, y);
    // Only the pedal under the touch has to be free, so a second finger can take the other one.
    return isInside && this.isFree(this._pedalAt(x, y));
  }

  override onMouseDown(x: number, y: number, touchID: number): void {
    this.press(this._pedalAt(x, y), touchID);
  }

  /** A finger that leaves the area keeps its pedal. */
  override onMouseMove(x: number, y: number, touchID: number): void {
    if (this.model.controlHitArea.contains(x, y)) this.slideTo(this._pedalAt(x, y), touchID);
  }

  protected override sendKey(type: string, keyCode: number): void {
    // Pedals are told apart by key code alone, so a brake with the same code as the gas would move
    // the dial too.
    if (keyCode === this.model.buttons.gas.keyCode) {
      this._dial.follow(type === KeyboardEvent.KEY_DOWN);
    }
    super.sendKey(type, keyCode);
  }

  private _pedalAt(x: number, y: number): PedalName {
    const { position, controlHitArea: area } = this.model;
    const direction = directionOf(
      x - area.x - area.width * MIDDLE,
      y - area.y - area.height * MIDDLE,
    );
    // In a hit area of 250 by 250 the dividing point is at 100, 100. A touch at 50, 100 lies in
    // direction 180: the brake in the right position, the gas in others. There the brake's range
    // runs through 0, from 245 round to 35, which is why it needs "or" and not "and".
    const isBrake =
      position === CONTROL_POSITION_TYPE_RIGHT
        ? direction >= 135 && direction <= 315
        : direction >= 245 || direction <= 35;
    return isBrake ? "brake" : "gas";
  }
}
