/*
 * Names three touch intents as string constants and registers the class holding them.
 */
import { register } from "../kernel/register";

export class TouchEventIntent {
  static readonly ERASER = "eraser";
  static readonly PEN = "pen";
  static readonly UNKNOWN = "unknown";

  static {
    register(TouchEventIntent, "zovir.events::TouchEventIntent");
  }
}
