import { EventDispatcher } from "../events/EventDispatcher";
import { UncaughtErrorEvents } from "../events/UncaughtErrorEvents";
import type { DisplayObject } from "./DisplayObject";

let uncaughtErrorEvents: UncaughtErrorEvents | null = null;

/** What is known of a loaded file. */
export class LoaderInfo extends EventDispatcher {
  _content: DisplayObject | null = null;
  _frameRate = 60;
  /** What the page hands to the program. */
  _parameters: object = {};

  get parameters(): object {
    return this._parameters;
  }

  /** All files share it. */
  get uncaughtErrorEvents(): UncaughtErrorEvents {
    uncaughtErrorEvents ??= new UncaughtErrorEvents();
    return uncaughtErrorEvents;
  }
}
