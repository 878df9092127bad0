/*
 * Sets up a KeyControl as a plain button, by default for the S key; what it does with touches is
 * inherited.
 */
import { register } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { GamepadConstants } from "../GamepadConstants";
import { KeyControl, keyModel } from "./KeyControl";

const { CONTROL_POSITION_TYPE_AUTO, CONTROL_TYPE_BUTTON } = GamepadConstants;

export class ControlButton extends KeyControl {
  static {
    register(ControlButton, "com.varnokware.controls::ControlButton", { plain: true });
  }

  constructor(position: string = CONTROL_POSITION_TYPE_AUTO, keyCode = Keyboard.S, controlID = -1) {
    // The const keeps area a literal word; without it the type would widen to string.
    const reach = { area: "controlHitArea", sides: 0.5 } as const;
    super(keyModel(position), CONTROL_TYPE_BUTTON, keyCode, controlID, reach);
  }
}
