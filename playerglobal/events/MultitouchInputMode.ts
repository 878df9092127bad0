/*
 * Holds the strings for the touch input modes and registers the class.
 */
import { register } from "../kernel/register";

export class MultitouchInputMode {
  static readonly NONE = "none";
  static readonly GESTURE = "gesture";
  static readonly TOUCH_POINT = "touchPoint";

  static {
    register(MultitouchInputMode, "zovir.ui::MultitouchInputMode");
  }
}
