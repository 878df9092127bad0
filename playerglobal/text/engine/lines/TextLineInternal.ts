/*
 * Draws a line's letters and answers for its hits, bounds and stage changes, on top of what the
 * container does for its children, the pictures. A new content clears the cached state through
 * __contentChanged; __predraw then asks each element to get ready for the current matrix, and
 * __drawParts draws them with the same transform. Hits and bounds use the line's ready-made box
 * and not its letters.
 */
import { addRectangle } from "../../../display/engine/bounds";
import { DisplayObjectContainerInternal } from "../../../display/engine/DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "../../../display/engine/DisplayObjectInternal";
import { type Hits, hitParts, isOutOfReach } from "../../../display/engine/hitTest";
import { updateDrawable } from "../../../display/engine/predraw";
import { Dirty, Drawable } from "../../../display/geometry/changes";
import { Matrix } from "../../../display/geometry/Matrix";
import type { Rectangle } from "../../../display/geometry/Rectangle";
import type { Stage } from "../../../display/Stage";
import { register } from "../../../kernel/register";
import type { WebGLContext2D } from "../../../render/WebGLContext2D";
import { GlyphRequests } from "../../GlyphRequests";
import { motionOf } from "../../motion";
import type { TextLine } from "./TextLine";

/** From a line's own coordinates to the drawing surface. */
const surface = new Matrix();

/** The internal of a text engine's line. */
export class TextLineInternal extends DisplayObjectContainerInternal {
  private readonly _requests = new GlyphRequests();

  static {
    register(TextLineInternal, "zovir.__native.text.engine::TextLineInternal", { plain: true });
  }

  private get _line(): TextLine {
    return this.__external as TextLine;
  }

  __contentChanged(): void {
    this._requests.forget();
    // Clearing the flags makes the next __predraw evaluate the content afresh; with the old flags
    // it would skip that step.
    this.__drawable = 0;
    this.__setDirty(Dirty.CONTENT);
  }

  override __predraw(ctx: WebGLContext2D, flags: number, maskMode: number): boolean {
    const clusters = this._line._clusters;
    // Runs once after a change, until one of the two flags is set. A line without clusters has
    // nothing to evaluate.
    if (clusters.length > 0 && (this.__drawable & (Drawable.EVALUATED | Drawable.CONTENT)) === 0) {
      updateDrawable(this, ctx, Drawable.CONTENT);
    }
    const matrix = this._toSurface();
    // Elements are asked only when the requests are due for this matrix, which spares walking
    // through every letter on each frame.
    if ((this.__drawable & Drawable.CONTENT) !== 0 && this._requests.areDue(matrix)) {
      const motion = motionOf(this, this._requests.isReshaped);
      for (const { _elements, _x } of clusters) {
        for (const element of _elements) element.__predraw(matrix, _x, motion);
      }
    }
    return super.__predraw(ctx, flags, maskMode);
  }

  private _toSurface(): Matrix {
    // The line's rotation comes first and the display transform second, since clusters are placed
    // along the unturned line.
    return surface.__join(this._line._lineRotationTransform, this.__getRenderTransform());
  }

  override __drawParts(ctx: WebGLContext2D, soft: boolean): void {
    // Letters are drawn before the children, so pictures lie on top of them. It also means the
    // shared matrix is no longer needed when the children are drawn.
    if ((this.__drawable & Drawable.CONTENT) !== 0) {
      const matrix = this._toSurface();
      for (const { _elements, _x } of this._line._clusters) {
        for (const element of _elements) element.__draw(ctx, soft, _x, matrix);
      }
    }
    super.__drawParts(ctx, soft);
  }

  /** The line's box counts, whatever its letters cover. */
  override __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: Hits,
    mouse: boolean,
    owner: DisplayObjectInternal,
  ): boolean {
    if (isOutOfReach(this, x, y, owner)) return false;
    // Parts get the first chance, so a picture that takes input wins over the line's box around
    // it.
    if (hitParts(this, x, y, shape, list, mouse, owner)) return true;
    if (!this.__hitsContent(x, y)) return false;
    // With mouse input switched off the line isn't listed, yet it still reports a hit.
    if (!mouse || this._mouseEnabled) list?.push(owner.__external);
    return true;
  }

  override __hitsContent(x: number, y: number): boolean {
    const transform = this.__getRenderTransform();
    // These bounds are already turned, so only the display transform is undone here.
    return this._line._bounds.__contains(
      transform.__transformInverseX(x, y),
      transform.__transformInverseY(x, y),
    );
  }

  override __getBounds(result: Rectangle, matrix: Matrix | null): Rectangle {
    return super.__getBounds(addRectangle(this._line._bounds, result, matrix), matrix);
  }

  override __getBounds__visible(result: Rectangle, matrix: Matrix | null): Rectangle {
    return super.__getBounds__visible(addRectangle(this._line._bounds, result, matrix), matrix);
  }

  override __setStageChildren(stage: Stage | null, isPart: boolean, silent: boolean): void {
    super.__setStageChildren(stage, isPart, silent);
    // Mirrors aren't children of the line, so the container can't tell them about the stage.
    for (const region of this._line.__mirrorRegions) region.__broadcastSetStage(stage, silent);
  }
}
