/*
 * Measures, hit-tests and draws a bitmap from the data its public object holds. Before drawing,
 * `__predraw` compares the version of the data with the one recorded when the dirty marks were
 * last cleared, which is how a change to shared data reaches this bitmap. Data that is absent or
 * invalid leaves the bitmap without size, hits or drawing.
 */
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { Bitmap } from "../Bitmap";
import { Dirty, Drawable } from "../geometry/changes";
import type { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";
import { addRectangle } from "./bounds";
import { DisplayObjectInternal } from "./DisplayObjectInternal";
import type { DisplayObjectStats } from "./DisplayObjectStats";
import { drawMaskBounds } from "./drawMask";
import { hitsArea } from "./hitTest";
import { finishPredraw, Scope, scopeFlags, updateDrawable } from "./predraw";

/**
 * One rectangle serves all bitmaps and is overwritten by the next call for bounds, so it must not
 * be kept.
 */
const area = new Rectangle();

export class BitmapInternal extends DisplayObjectInternal {
  private get _bitmap(): Bitmap {
    return this.__external as Bitmap;
  }

  /** Null also while the bitmap data cannot be shown. */
  private get _data(): BitmapData | null {
    const data = this._bitmap._bitmapData;
    return data === null || data._invalid ? null : data;
  }

  /**
   * Reads the data directly, so invalid data still gives its version; without data it is 0.
   */
  private get _version(): number {
    return this._bitmap._bitmapData?._version ?? 0;
  }

  override __predraw(ctx: WebGLContext2D, flags: number, _maskMode: number): boolean {
    this.__plainImage = null;
    const passed = scopeFlags(this, flags);
    const data = this._data;
    if (data !== null) {
      if ((this.__drawable & (Drawable.EVALUATED | Drawable.CONTENT)) === 0) {
        updateDrawable(this, ctx, Drawable.CONTENT);
      }
      // Apart from WITHOUT_MOVEMENT the scope must be exactly DRAWN. One further flag, and the
      // texture is not fetched ahead here.
      const isDrawn = (passed & ~Scope.WITHOUT_MOVEMENT) === Scope.DRAWN;
      if (isDrawn && (this.__drawable & Drawable.CONTENT) !== 0) data.__getTexture();
    }
    // Others may show the same data, and it may just have been disposed of.
    if (this.__shownVersion !== this._version) this.__setDirty(Dirty.CONTENT);
    // Comes last, so that it sees the dirty mark that a changed version has just set.
    return finishPredraw(this, ctx, passed, this._cacheNeed);
  }

  override __drawContent(ctx: WebGLContext2D, _smooth: boolean): void {
    const data = this._data;
    if (data === null || (this.__drawable & Drawable.CONTENT) === 0) return;
    ctx.setTransformFromMatrix(this.__getRenderTransform());
    const { _smoothing, _region } = this._bitmap;
    ctx.drawImage(data, false, _smoothing, false, _region);
    // `__plainImage` stands for the whole image, smoothed, with nothing applied to it. A region, a
    // cache, a look or disabled drawing rules it out, and `__predraw` resets it to null before it
    // can go stale.
    if (!_smoothing || _region !== null) return;
    const isPlain = !this._cacheNeed && !this.__hasLook && this.__disableDraw === 0;
    if (isPlain) this.__plainImage = data;
  }

  override __setDirty0(): void {
    super.__setDirty0();
    // If 3 is recorded here and the data later stands at 4, the next `__predraw` marks the content
    // dirty.
    this.__shownVersion = this._version;
  }

  override __stats(stats: DisplayObjectStats): void {
    if (this._data !== null) stats.__drawCalls++;
  }

  override __getBounds(result: Rectangle, matrix: Matrix | null): Rectangle {
    const data = this._data;
    if (data === null) return result;
    // A region replaces the size but not the origin: a region of 10 by 10 at (40, 40) still gives
    // bounds from (0, 0) to (10, 10).
    const { width, height } = this._bitmap._region ?? data;
    return addRectangle(area.__setTo(0, 0, width, height), result, matrix);
  }

  override __hitsContent(x: number, y: number): boolean {
    const data = this._data;
    if (data === null) return false;
    const { width, height } = this._bitmap._region ?? data;
    return hitsArea(this, x, y, width, height);
  }

  override __drawMaskContent(target: BitmapData, x: number, y: number): void {
    drawMaskBounds(this, target, x, y);
  }
}
