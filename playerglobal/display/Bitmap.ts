/*
 * Ties a BitmapData to the display tree, with an optional region and smoothing. The setters
 * compare or copy what they get, store it, and then mark the object dirty so that the internal
 * draws it anew. Changes of content also reset what the internal remembers about drawing, while
 * smoothing resets less.
 */
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { BitmapData } from "../render/bitmap/BitmapData";
import { PixelSnapping } from "./constants";
import { DisplayObject } from "./DisplayObject";
import { BitmapInternal } from "./engine/BitmapInternal";
import { exposeContent } from "./engine/dirty";
import { Dirty } from "./geometry/changes";
import { Rectangle } from "./geometry/Rectangle";

/** Shows a `BitmapData`, or a part of one. */
export class Bitmap extends DisplayObject {
  _bitmapData!: BitmapData | null;
  _smoothing!: boolean;
  /** Kept for the program; drawing does not snap. */
  _pixelSnapping!: string | null;
  _region!: Rectangle | null;

  static {
    // The defaults sit on the prototype so that an object allocated without its constructor can
    // already answer them.
    const fields = Bitmap.prototype;
    fields._bitmapData = null;
    fields._smoothing = false;
    fields._pixelSnapping = null;
    fields._region = null;
    register(Bitmap, "zovir.display::Bitmap");
  }

  constructor(
    bitmapData: BitmapData | null = null,
    pixelSnapping: string | null = "auto",
    smoothing = false,
  ) {
    super();
    this._bitmapData = strict(bitmapData, BitmapData);
    this._pixelSnapping = pixelSnapping;
    this._smoothing = Boolean(smoothing);
    // Needs the internal, which the super call has made or found by now.
    this._contentChanged();
  }

  get bitmapData(): BitmapData | null {
    exposeContent(this.__internal);
    return this._bitmapData;
  }
  set bitmapData(value: BitmapData | null) {
    const data = strict(value, BitmapData);
    // Setting the same data again keeps the region and causes no redraw.
    if (data === this._bitmapData) return;
    this._bitmapData = data;
    // The region was chosen for the old data, so new data is shown whole.
    this._region = null;
    this._contentChanged();
  }

  /** The part of the bitmap data that is shown; null for all of it. */
  get region(): Rectangle | null {
    return this._region?.clone() ?? null;
  }
  set region(value: Rectangle | null) {
    const region = strict(value, Rectangle);
    // Stops when nothing changes: null over null, or a rectangle with equal numbers.
    if (region === null ? this._region === null : this._region?.__equals(region)) return;
    // Copies the numbers into a rectangle of its own, so later edits by the caller have no effect
    // until the region is set again.
    this._region = region && (this._region ?? new Rectangle()).__copyFrom(region);
    this._contentChanged();
  }

  get smoothing(): boolean {
    return this._smoothing;
  }
  set smoothing(value: boolean) {
    this._smoothing = Boolean(value);
    // Smoothing alters the look but not the extent, so __drawable stays as it is.
    this.__internal.__plainImage = null;
    this.__setDirty(Dirty.LOOK);
  }

  get pixelSnapping(): string {
    return this._pixelSnapping ?? PixelSnapping.AUTO;
  }
  set pixelSnapping(value: string) {
    this._pixelSnapping = value;
  }

  override toString(): string {
    return "[object Bitmap]";
  }

  override __stopAllMovieClips(unload: boolean, swfUID: number): void {
    // Frees the pixels only when the bitmap belongs to the file being stopped. A negative number
    // matches no file, so the data then stays.
    if (swfUID >= 0 && swfUID === this.__internal.__swfUID) {
      this._bitmapData?.dispose();
      this._bitmapData = null;
    }
    super.__stopAllMovieClips(unload, swfUID);
  }

  override __createInternal(): BitmapInternal {
    return new BitmapInternal(this);
  }

  /** Whether it lies in view must be found out anew. */
  private _contentChanged(): void {
    this.__setDirty(Dirty.CONTENT);
    this.__internal.__drawable = 0;
    this.__internal.__plainImage = null;
  }
}
