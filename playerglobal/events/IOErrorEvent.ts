import { register } from "../kernel/register";
import { ErrorEvent } from "./ErrorEvent";
import type { Event } from "./Event";

export class IOErrorEvent extends ErrorEvent {
  static readonly IO_ERROR = "ioError";
  static readonly NETWORK_ERROR = "networkError";
  static readonly DISK_ERROR = "diskError";
  static readonly VERIFY_ERROR = "verifyError";

  static {
    register(IOErrorEvent, "zovir.events::IOErrorEvent");
  }

  override clone(): Event {
    return new IOErrorEvent(this.type, this.bubbles, this.cancelable, this.text, this.errorID);
  }

  override toString(): string {
    return this.formatToString(
      "IOErrorEvent",
      "type",
      "bubbles",
      "cancelable",
      "eventPhase",
      "text",
    );
  }
}
