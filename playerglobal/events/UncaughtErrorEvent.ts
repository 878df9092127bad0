import { register } from "../kernel/register";
import { ErrorEvent } from "./ErrorEvent";

/** Clones and prints as the plain error event that it extends. */
export class UncaughtErrorEvent extends ErrorEvent {
  static readonly UNCAUGHT_ERROR = "uncaughtError";

  private readonly _error: unknown;

  static {
    register(UncaughtErrorEvent, "zovir.events::UncaughtErrorEvent");
  }

  constructor(type: string, bubbles = true, cancelable = true, error: unknown = null) {
    super(type, bubbles, cancelable, textOf(error));
    this._error = error;
  }

  /** What was thrown: an error, or an error event. */
  get error(): unknown {
    return this._error;
  }
}

function textOf(error: unknown): string {
  const { message, text } = (error ?? {}) as { message?: string; text?: string };
  return message || text || "";
}
