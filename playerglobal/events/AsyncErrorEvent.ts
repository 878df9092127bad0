import { Error } from "../kernel/errors/Error";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ErrorEvent } from "./ErrorEvent";
import type { Event } from "./Event";

export class AsyncErrorEvent extends ErrorEvent {
  static readonly ASYNC_ERROR = "asyncError";

  error: Error | null;

  static {
    register(AsyncErrorEvent, "zovir.events::AsyncErrorEvent");
  }

  constructor(
    type: string,
    bubbles = false,
    cancelable = false,
    text = "",
    error: Error | null = null,
  ) {
    super(type, bubbles, cancelable, text, error?.errorID);
    this.error = strict(error, Error);
  }

  override clone(): Event {
    return new AsyncErrorEvent(this.type, this.bubbles, this.cancelable, this.text, this.error);
  }

  override toString(): string {
    return this.formatToString("AsyncErrorEvent", "type", "bubbles", "cancelable", "text", "error");
  }
}
