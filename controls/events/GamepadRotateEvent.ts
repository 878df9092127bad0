/*
 * Carries a wheel's angle and the control it belongs to, under one of three type names of its own,
 * which extending `PlainEvent` instead of `Event` makes possible.
 */
import { register } from "zovir/model";
import type { BaseControl } from "../touch/BaseControl";
import { PlainEvent } from "./PlainEvent";

/** How far a wheel is turned. */
export class GamepadRotateEvent extends PlainEvent {
  static readonly START = "rotateStart";
  static readonly CHANGE = "rotateChange";
  static readonly END = "rotateEnd";

  static {
    register(GamepadRotateEvent, "com.varnokware.events::GamepadRotateEvent");
  }

  constructor(
    type: string,
    /** In degrees, 0 straight ahead, clockwise. */
    readonly angle: number,
    readonly control: BaseControl,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
  }

  /**
   * Hands over the angle and the control as well, which `Event` does not know.
   */
  override clone(): GamepadRotateEvent {
    return new GamepadRotateEvent(
      this.type,
      this.angle,
      this.control,
      this.bubbles,
      this.cancelable,
    );
  }
}
