import { Matrix } from "../display/geometry/Matrix";
import { frameClock } from "../render/frameClock";

/** Glyphs of text at rest are asked for again after so many frames, well before they are given up. */
const FRAMES_BETWEEN_REQUESTS = 30;
const NEVER = -1000;

/** Remembers when and where an object last asked for its glyphs, so that text at rest costs nothing. */
export class GlyphRequests {
  private readonly _transform = new Matrix();
  private _frame = NEVER;
  /** Size or turn have changed since the request before the last one. */
  isReshaped = false;

  /** True when they must be asked for, which the caller then does. */
  areDue(transform: Matrix): boolean {
    const isRecent = frameClock.frame - this._frame < FRAMES_BETWEEN_REQUESTS;
    if (isRecent && transform.__equals(this._transform, true)) return false;
    this._frame = frameClock.frame;
    this.isReshaped = !transform.__equals(this._transform, false);
    this._transform.__copyFrom(transform);
    return true;
  }

  /** The text has changed. */
  forget(): void {
    this._frame = NEVER;
  }
}
