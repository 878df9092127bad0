import type { int } from "../../kernel/numbers";
import type { BitmapData } from "../../render/bitmap/BitmapData";

/** The bitmaps of a file that hold a texture, of which those long out of use give theirs back. */
export class ActiveBitmaps {
  private readonly _bitmaps = new Set<BitmapData>();
  private _frame = 0;
  private _idleFrames = 0;

  add(bitmap: BitmapData): void {
    this._bitmaps.add(bitmap);
  }

  remove(bitmap: BitmapData): void {
    this._bitmaps.delete(bitmap);
  }

  /** Runs with every frame, and so makes no object. */
  release(frame: int, idleFrames: int): void {
    this._frame = frame;
    this._idleFrames = idleFrames;
    this._bitmaps.forEach(this._visit);
  }

  private readonly _visit = (bitmap: BitmapData): void => {
    const idle = this._frame - bitmap._requestedInFrame;
    if (idle <= this._idleFrames + bitmap._idleFramesMax) return;
    bitmap.__gc(this._idleFrames);
    this._bitmaps.delete(bitmap);
  };
}
