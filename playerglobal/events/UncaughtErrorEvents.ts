import { register } from "../kernel/register";
import { EventDispatcher } from "./EventDispatcher";

/** Announces what no one caught; the program has one of them. */
export class UncaughtErrorEvents extends EventDispatcher {
  static {
    register(UncaughtErrorEvents, "zovir.events::UncaughtErrorEvents");
  }
}
