/*
 * Defines an error event that also carries the error object behind it.
 */
import { Error } from "../kernel/errors/Error";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ErrorEvent } from "./ErrorEvent";
import { describeEvent } from "./valueEvent";

export class AsyncErrorEvent extends ErrorEvent {
  static readonly ASYNC_ERROR = "asyncError";

  error: Error | null;

  static {
    describeEvent(AsyncErrorEvent, "AsyncErrorEvent", ["text", "error"], ["text", "error"]);
    register(AsyncErrorEvent, "zovir.events::AsyncErrorEvent");
  }

  constructor(
    type: string,
    bubbles = false,
    cancelable = false,
    text = "",
    error: Error | null = null,
  ) {
    // A null error yields undefined here, so the parent's default id of 0 applies; an error
    // numbered 2007 gives an event numbered 2007.
    super(type, bubbles, cancelable, text, error?.errorID);
    this.error = strict(error, Error);
  }
}
