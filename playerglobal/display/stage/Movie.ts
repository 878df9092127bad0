import { Event } from "../../events/Event";
import { scheduler } from "../../kernel/async";
import { frameClock } from "../../render/frameClock";
import { broadcast } from "../broadcast";
import type { Stage } from "../Stage";
import { enterTimelines, exitTimelines, serveNetwork, tidyTimelines } from "./registries";

/** Of `exitTimelines`: the end of a movie frame. */
const FRAME_SCRIPTS = 1;

/** What happens in a frame of the movie. */
export class Movie {
  /** Somebody asked for a "render" event. */
  isInvalidated = false;

  private readonly _event = new Event("");

  constructor(private readonly _stage: Stage) {}

  /** Before the frames of each callback, and when a loaded file has come to life. */
  tidy(): void {
    this._stage._keys.updateKeyboard();
    tidyTimelines();
  }

  /** Deferred calls come first, since events and timers of the last frame's work wait among them. */
  runFrame(): void {
    scheduler.resolve();
    enterTimelines();
    this._countFrame();
    this.broadcast(Event.ENTER_FRAME);
    this.broadcast(Event.FRAME_CONSTRUCTED);
    exitTimelines(FRAME_SCRIPTS);
    this.broadcast(Event.EXIT_FRAME);
    if (this.isInvalidated) this._render();
    serveNetwork();
  }

  /** To every object that listens, whether it is on the stage or not. */
  broadcast(type: string): void {
    broadcast(this._event.__setType(type));
  }

  private _countFrame(): void {
    frameClock.frame++;
    frameClock.frameRate = this._stage.frameRate;
    this._stage._picture.countFrame();
  }

  /** Listeners may ask for the next one. */
  private _render(): void {
    this.isInvalidated = false;
    this.broadcast(Event.RENDER);
  }
}
