import { register } from "../kernel/register";
import { ErrorEvent } from "./ErrorEvent";
import type { Event } from "./Event";

export class SecurityErrorEvent extends ErrorEvent {
  static readonly SECURITY_ERROR = "securityError";

  static {
    register(SecurityErrorEvent, "zovir.events::SecurityErrorEvent");
  }

  override clone(): Event {
    return new SecurityErrorEvent(
      this.type,
      this.bubbles,
      this.cancelable,
      this.text,
      this.errorID,
    );
  }

  override toString(): string {
    return this.formatToString(
      "SecurityErrorEvent",
      "type",
      "bubbles",
      "cancelable",
      "eventPhase",
      "text",
    );
  }
}
