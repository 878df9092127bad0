/*
 * Holds the strings for gesture phases and registers the class by name.
 */
import { register } from "../kernel/register";

export class GesturePhase {
  static readonly BEGIN = "begin";
  static readonly UPDATE = "update";
  static readonly END = "end";
  static readonly ALL = "all";

  static {
    register(GesturePhase, "zovir.events::GesturePhase");
  }
}
