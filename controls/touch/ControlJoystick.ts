/*
 * Sets up a StickControl as a joystick, which reports with GamepadJoystickEvent; the handling of
 * touches is inherited.
 */
import { register } from "zovir/model";
import { GamepadJoystickEvent } from "../events/stickEvents";
import { GamepadConstants } from "../GamepadConstants";
import { StickControl } from "./StickControl";

const { CONTROL_POSITION_TYPE_AUTO, CONTROL_TYPE_JOYSTICK } = GamepadConstants;

export class ControlJoystick extends StickControl {
  static {
    register(ControlJoystick, "com.varnokware.controls::ControlJoystick", { plain: true });
  }

  /**
   * Both ways are open by default and arrows is off; the values pass to StickControl as they are.
   */
  constructor(
    position: string = CONTROL_POSITION_TYPE_AUTO,
    controlID = -1,
    vertical = true,
    horizontal = true,
    arrows = false,
  ) {
    const type = CONTROL_TYPE_JOYSTICK;
    super(type, GamepadJoystickEvent, position, controlID, vertical, horizontal, arrows);
  }
}
