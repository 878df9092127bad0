/*
 * Holds the strings for kinds of keyboard and registers the class.
 */
import { register } from "../kernel/register";

export class KeyboardType {
  static readonly ALPHANUMERIC = "alphanumeric";
  static readonly KEYPAD = "keypad";
  static readonly NONE = "none";

  static {
    register(KeyboardType, "zovir.ui::KeyboardType");
  }
}
