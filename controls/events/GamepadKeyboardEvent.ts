import { KeyboardEvent } from "zovir/events";
import { register } from "zovir/model";
import type { BaseControl } from "../touch/BaseControl";

/** Looks to a game like a key of the keyboard, except that it names its control. */
export class GamepadKeyboardEvent extends KeyboardEvent {
  static {
    register(GamepadKeyboardEvent, "com.varnokware.events::GamepadKeyboardEvent");
  }

  constructor(
    type: string,
    keyCode: number,
    readonly control: BaseControl,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
    this.keyCode = keyCode;
  }

  override clone(): GamepadKeyboardEvent {
    const { type, keyCode, control, bubbles, cancelable } = this;
    return new GamepadKeyboardEvent(type, keyCode, control, bubbles, cancelable);
  }
}
