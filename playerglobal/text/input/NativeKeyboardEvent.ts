import { Event } from "../../events/Event";
import { register } from "../../kernel/register";

/** What the hidden input of the page received; its own event is the base. */
export class NativeKeyboardEvent extends Event {
  static readonly KEY_DOWN = "keydown";
  static readonly TEXT_INPUT = "textinput";

  static {
    register(NativeKeyboardEvent, "zovir.__native.text::NativeKeyboardEvent");
  }

  constructor(
    type: string,
    bubbles = false,
    cancelable = false,
    readonly _text = "",
  ) {
    super(type, bubbles, cancelable);
  }
}
