/*
 * Sets up one key for firing: it supplies the defaults and the reach, and KeyControl does the
 * rest.
 */
import { register } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { GamepadConstants } from "../GamepadConstants";
import { KeyControl, keyModel } from "./KeyControl";

const { CONTROL_POSITION_TYPE_AUTO, CONTROL_TYPE_SHOOTER_FIRE } = GamepadConstants;

/** A large button, on which a thumb may wander while it fires. */
export class ControlShooterFire extends KeyControl {
  static {
    register(ControlShooterFire, "com.varnokware.controls::ControlShooterFire", { plain: true });
  }

  constructor(position: string = CONTROL_POSITION_TYPE_AUTO, keyCode = Keyboard.X, controlID = -1) {
    // From the middle: over a hit area of 100 by 60, the finger holds the key up to 100 away.
    const reach = { area: "controlHitArea", sides: 1 } as const;
    super(keyModel(position), CONTROL_TYPE_SHOOTER_FIRE, keyCode, controlID, reach);
  }
}
