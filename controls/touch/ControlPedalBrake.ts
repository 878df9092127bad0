/*
 * Sets up a KeyControl as a brake pedal of its own, with one key and no dial.
 */
import { register } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { GamepadConstants } from "../GamepadConstants";
import { KeyControl, keyModel } from "./KeyControl";

const { CONTROL_POSITION_TYPE_AUTO, CONTROL_TYPE_PEDAL_BRAKE } = GamepadConstants;

export class ControlPedalBrake extends KeyControl {
  static {
    register(ControlPedalBrake, "com.varnokware.controls::ControlPedalBrake", { plain: true });
  }

  constructor(position: string = CONTROL_POSITION_TYPE_AUTO, keyCode = Keyboard.S, controlID = -1) {
    // The area named is controlBounds, which updateRectScale sizes from the theme, and not the hit
    // area that ControlButton names.
    const reach = { area: "controlBounds", sides: 1 } as const;
    super(keyModel(position), CONTROL_TYPE_PEDAL_BRAKE, keyCode, controlID, reach);
  }
}
