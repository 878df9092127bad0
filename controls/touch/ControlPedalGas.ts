/*
 * Makes a gas pedal of one key with a dial for its acceleration. KeyControl handles the touches;
 * each key that is sent first tells the dial whether the pedal is down, and then goes out as
 * usual.
 */
import { KeyboardEvent } from "zovir/events";
import { register } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { GamepadConstants } from "../GamepadConstants";
import { PedalModel } from "../models/KeyPadModel";
import { KeyControl } from "./KeyControl";
import { PedalDial } from "./PedalDial";

const { CONTROL_POSITION_TYPE_AUTO, CONTROL_TYPE_PEDAL_GAS } = GamepadConstants;

export class ControlPedalGas extends KeyControl<PedalModel> {
  private readonly _dial: PedalDial;

  static {
    register(ControlPedalGas, "com.varnokware.controls::ControlPedalGas", { plain: true });
  }

  constructor(
    position: string = CONTROL_POSITION_TYPE_AUTO,
    keyCode = Keyboard.W,
    accelerationAuto = true,
    controlID = -1,
  ) {
    const reach = { area: "controlBounds", sides: 1 } as const;
    super(new PedalModel(position), CONTROL_TYPE_PEDAL_GAS, keyCode, controlID, reach);
    const { model } = this;
    // When the dial calls back, the state is set to what it already is: the dial has moved, but
    // the pedal has not.
    this._dial = new PedalDial(model, accelerationAuto, () =>
      model.setButtonState(model.buttonState),
    );
  }

  /** From 0 to 100. */
  get acceleration(): number {
    return this.model.acceleration;
  }
  set acceleration(value: number) {
    this._dial.aim(value);
  }

  protected override sendKey(type: string, keyCode: number): void {
    // There is one key here, so its code needs no check; any type but KEY_DOWN counts as a
    // release.
    this._dial.follow(type === KeyboardEvent.KEY_DOWN);
    super.sendKey(type, keyCode);
  }
}
