import { UncaughtErrorEvent } from "../../events/UncaughtErrorEvent";
import type { Error } from "../../kernel/errors/Error";
import { logError } from "../../kernel/log";
import type { Stage } from "../Stage";

/** Logs what a listener has thrown and tells the program, which may say that it has dealt with it. */
export function handleError(stage: Stage, error: Error): boolean {
  logError(stackOf(error));
  const info = stage.__internal._loaderInfo;
  if (info === null) return false;
  const { UNCAUGHT_ERROR } = UncaughtErrorEvent;
  const event = new UncaughtErrorEvent(UNCAUGHT_ERROR, true, true, error);
  return !info.uncaughtErrorEvents.dispatchEvent(event);
}

function stackOf(error: Error): string {
  try {
    return error.getStackTrace();
  } catch {
    return "An unknown error has occurred";
  }
}
