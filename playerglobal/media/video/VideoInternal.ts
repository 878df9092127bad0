/*
 * Draws a `Video` and answers for its bounds, hits and mask. Predrawing asks the stream for a new
 * picture and settles the drawable flags; `__drawContent` relies on those flags, so it has to come
 * later. Size and stream are read from the `Video` in each call and not copied, so a change there
 * counts from the next call on.
 */
import { addRectangle } from "../../display/engine/bounds";
import { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import type { DisplayObjectStats } from "../../display/engine/DisplayObjectStats";
import { drawMaskBounds } from "../../display/engine/drawMask";
import { hitsArea } from "../../display/engine/hitTest";
import { finishPredraw, scopeFlags, updateDrawable } from "../../display/engine/predraw";
import { Dirty, Drawable } from "../../display/geometry/changes";
import type { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { define } from "../../kernel/definitions";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { Video } from "./Video";

/**
 * Scratch space shared by all videos: `__getBounds` fills it anew each time, and nothing may rely
 * on it between calls.
 */
const area = new Rectangle();

export class VideoInternal extends DisplayObjectInternal {
  static {
    define("zovir.__native.media::VideoInternal", VideoInternal);
  }

  private get _video(): Video {
    return this.__external as Video;
  }

  override __predraw(ctx: WebGLContext2D, flags: number, _maskMode: number): boolean {
    const passed = scopeFlags(this, flags);
    const { __netStream, __width, __height } = this._video;
    // A new picture has to mark the content before the flags are tested and `finishPredraw` runs.
    // Without a stream nothing is marked.
    if (__netStream?.__predrawFrame(ctx, __width, __height)) this.__setDirty(Dirty.CONTENT);
    if ((this.__drawable & (Drawable.EVALUATED | Drawable.CONTENT)) === 0) {
      updateDrawable(this, ctx, Drawable.CONTENT);
    }
    return finishPredraw(this, ctx, passed, this._cacheNeed);
  }

  override __drawContent(ctx: WebGLContext2D, _smooth: boolean): void {
    const { __netStream, __width, __height } = this._video;
    if (__netStream === null || (this.__drawable & Drawable.CONTENT) === 0) return;
    // `__drawFrame` gets a size but no position, so the transform must be set first.
    ctx.setTransformFromMatrix(this.__getRenderTransform());
    __netStream.__drawFrame(ctx, __width, __height);
  }

  override __stats(stats: DisplayObjectStats): void {
    // Counts a video with a stream even if no picture has come yet.
    if (this._video.__netStream !== null) stats.__drawCalls++;
  }

  /**
   * The stream plays no part here: a video of 320 by 240 keeps these bounds without one, though
   * `__hitsContent` then answers false.
   */
  override __getBounds(result: Rectangle, matrix: Matrix | null): Rectangle {
    const { __width, __height } = this._video;
    return addRectangle(area.__setTo(0, 0, __width, __height), result, matrix);
  }

  override __hitsContent(x: number, y: number): boolean {
    const { __netStream, __width, __height } = this._video;
    return __netStream !== null && hitsArea(this, x, y, __width, __height);
  }

  override __drawMaskContent(target: BitmapData, x: number, y: number): void {
    drawMaskBounds(this, target, x, y);
  }
}
