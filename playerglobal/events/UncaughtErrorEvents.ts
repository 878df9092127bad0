import { register } from "../kernel/register";
import { EventDispatcher } from "./EventDispatcher";

/**
 * Announces what no one caught; the program has one of them.
 *
 * [Event(name="uncaughtError", type="zovir.events.UncaughtErrorEvent")]
 */
export class UncaughtErrorEvents extends EventDispatcher {
  static {
    register(UncaughtErrorEvents, "zovir.events::UncaughtErrorEvents");
  }
}
