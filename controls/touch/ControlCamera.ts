/*
 * Sets up a StickControl as a camera pad, which differs from the joystick in its control type and
 * its event class.
 */
import { register } from "zovir/model";
import { GamepadCameraEvent } from "../events/stickEvents";
import { GamepadConstants } from "../GamepadConstants";
import { StickControl } from "./StickControl";

const { CONTROL_POSITION_TYPE_AUTO, CONTROL_TYPE_CAMERA } = GamepadConstants;

export class ControlCamera extends StickControl {
  static {
    register(ControlCamera, "com.varnokware.controls::ControlCamera", { plain: true });
  }

  constructor(
    position: string = CONTROL_POSITION_TYPE_AUTO,
    controlID = -1,
    vertical = true,
    horizontal = true,
    arrows = false,
  ) {
    const type = CONTROL_TYPE_CAMERA;
    // The event class itself is handed over, not an event, and the position and switches pass
    // through unchanged.
    super(type, GamepadCameraEvent, position, controlID, vertical, horizontal, arrows);
  }
}
