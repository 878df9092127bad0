import { getTimer } from "zovir/utils";
import { play } from "./play";

/** The sounds of something that is hit again and again: not faster than one can tell them apart. */
export class Impacts {
  private _last = Number.NEGATIVE_INFINITY;

  /** The speed is in metres per second; the pause before the next sound in milliseconds. */
  play(request: string, x: number, speed: number, pause: number, quietest = 0): boolean {
    const now = getTimer();
    if (now - this._last <= pause) return false;
    this._last = now;
    const volume = Math.max(quietest, Math.min(1, Math.sqrt(speed) / 3));
    play(`${request} vol=${volume}`, x);
    return true;
  }
}
