/*
 * Defines the error event with the type string for security errors, then describes and registers
 * the class while it is being loaded.
 */
import { register } from "../kernel/register";
import { ErrorEvent } from "./ErrorEvent";
import { describeEvent } from "./valueEvent";

export class SecurityErrorEvent extends ErrorEvent {
  static readonly SECURITY_ERROR = "securityError";

  static {
    describeEvent(
      SecurityErrorEvent,
      "SecurityErrorEvent",
      ["text", "errorID"],
      ["eventPhase", "text"],
    );
    register(SecurityErrorEvent, "zovir.events::SecurityErrorEvent");
  }
}
