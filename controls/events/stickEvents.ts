import type { Event } from "zovir/events";
import { register } from "zovir/model";
import type { BaseControl } from "../touch/BaseControl";
import { PlainEvent } from "./PlainEvent";

/** Where a stick stands. A game hears the start, each change, and the end. */
export class StickEvent extends PlainEvent {
  constructor(
    type: string,
    /** From -1 to 1, to the right and down. */
    readonly velocityX: number,
    readonly velocityY: number,
    /** In degrees: 0 to the right, 90 down. */
    readonly angle: number,
    readonly control: BaseControl,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
  }

  override clone(): Event {
    const { type, velocityX, velocityY, angle, control, bubbles, cancelable } = this;
    const Own = this.constructor as typeof StickEvent;
    return new Own(type, velocityX, velocityY, angle, control, bubbles, cancelable);
  }
}

export class GamepadJoystickEvent extends StickEvent {
  static readonly START = "joystickStart";
  static readonly CHANGE = "joystickChange";
  static readonly END = "joystickEnd";

  static {
    register(GamepadJoystickEvent, "com.varnokware.events::GamepadJoystickEvent");
  }
}

export class GamepadCameraEvent extends StickEvent {
  static readonly START = "cameraStart";
  static readonly CHANGE = "cameraChange";
  static readonly END = "cameraEnd";

  static {
    register(GamepadCameraEvent, "com.varnokware.events::GamepadCameraEvent");
  }
}
