/*
 * Adds event types for failed input and output, and inherits its parent's constructor.
 */
import { register } from "../kernel/register";
import { ErrorEvent } from "./ErrorEvent";
import { describeEvent } from "./valueEvent";

export class IOErrorEvent extends ErrorEvent {
  static readonly IO_ERROR = "ioError";
  static readonly NETWORK_ERROR = "networkError";
  static readonly DISK_ERROR = "diskError";
  static readonly VERIFY_ERROR = "verifyError";

  static {
    // The first list follows that constructor's last two parameters; the second leaves out the
    // error number.
    describeEvent(IOErrorEvent, "IOErrorEvent", ["text", "errorID"], ["eventPhase", "text"]);
    register(IOErrorEvent, "zovir.events::IOErrorEvent");
  }
}
