/*
 * Keeps the ordered children of a container and carries drawing, bounds, hit tests, masks and
 * stage changes down to them. Most overrides deal with the children and leave the container's own
 * share to the base class or to helpers. In a frame, `__predraw` prepares the tree,
 * `__drawContent` draws either the content cache or the parts, and `__setDirty0` then ends the
 * marks by the way that fits what was drawn.
 */
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { DisplayObject } from "../DisplayObject";
import type { Matrix } from "../geometry/Matrix";
import type { Rectangle } from "../geometry/Rectangle";
import type { Stage } from "../Stage";
import { attachChildrenToStage } from "./attachment";
import { addContainerBounds, addPartMargins, Margins } from "./bounds";
import { hasContentCache } from "./contentCache";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import type { DisplayObjectStats } from "./DisplayObjectStats";
import { clearContainer, drawChildren, drawContentCache } from "./draw";
import { drawMaskChildren, drawMaskGraphics } from "./drawMask";
import { type Hits, hitContainer, hitsMaskPart } from "./hitTest";
import { InteractiveObjectInternal } from "./InteractiveObjectInternal";
import { predrawContainer } from "./predraw";

export class DisplayObjectContainerInternal extends InteractiveObjectInternal {
  /** Index 0 is drawn first. */
  _children: DisplayObjectInternal[] | null = null;
  /**
   * Kept equal to the length of `_children`, and 0 while that is null. The loops below rely on
   * this when they index the array without a check.
   */
  _childrenLength = 0;
  _mouseChildren = true;
  /** The parts were just drawn one by one, which ended their marks. */
  private _hasClearParts = false;
  /** Static content that is worth a texture of its own. */
  __drawsMuch = false;

  /**
   * Answers -1 for an object that is not a direct child, also before the first child was added.
   */
  __indexOf(child: DisplayObjectInternal): number {
    return this._children === null ? -1 : this._children.indexOf(child);
  }

  override __predraw(ctx: WebGLContext2D, flags: number, maskMode: number): boolean {
    return predrawContainer(this, ctx, flags, maskMode);
  }

  override __drawContent(ctx: WebGLContext2D, smooth: boolean): void {
    // While the content cache is being made, the parts have to be drawn, even if the container
    // already counts as having one.
    if (hasContentCache(this) && this._contentCacheCreating === 0)
      drawContentCache(this, ctx, smooth);
    else {
      this.__drawParts(ctx, smooth);
      this._hasClearParts = true;
    }
  }

  /** Draws without any cache of the container's own. */
  __drawParts(ctx: WebGLContext2D, smooth: boolean): void {
    drawChildren(this, ctx, smooth);
  }

  override __setDirty0(): void {
    // Without this, every level of the tree would go through all that is below it once more.
    if (this._hasClearParts) super.__setDirty0();
    else clearContainer(this);
    // The flag holds for one clearing. If the next frame comes from the cache, the parts are not
    // drawn one by one, and `clearContainer` has to reach them.
    this._hasClearParts = false;
  }

  override __setWorldTransformInvalid(): void {
    for (let i = 0; i < this._childrenLength; i++) {
      const child = this._children![i];
      // A child already marked is skipped with all below it. This works because marking goes down
      // the whole tree: an invalid container has no valid descendants. Whoever makes a child valid
      // must therefore have made its parents valid too.
      if (child._worldTransformInvalid === 0) child.__setWorldTransformInvalid();
    }
    super.__setWorldTransformInvalid();
  }

  override __getBounds(result: Rectangle, matrix: Matrix | null): Rectangle {
    return addContainerBounds(this, result, matrix, false);
  }

  override __getBounds__visible(result: Rectangle, matrix: Matrix | null): Rectangle {
    return addContainerBounds(this, result, matrix, true);
  }

  override __unionFilterBounds(margins: Rectangle, flags: number): Rectangle {
    // The flag stands in the loop condition, so without PARTS no child is visited and the base
    // class alone adds margins.
    for (let i = 0; (flags & Margins.PARTS) !== 0 && i < this._childrenLength; i++) {
      addPartMargins(this._children![i], margins, flags);
    }
    return super.__unionFilterBounds(margins, flags);
  }

  override __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: Hits,
    mouse: boolean,
    owner: DisplayObjectInternal,
  ): boolean {
    return hitContainer(this, x, y, shape, list, mouse, owner);
  }

  override __hitsMaskParts(x: number, y: number): boolean {
    // Goes from the topmost child down and stops at the first hit; the order does not change the
    // answer.
    for (let i = this._childrenLength - 1; i >= 0; i--) {
      if (hitsMaskPart(this._children![i], x, y)) return true;
    }
    return false;
  }

  override __drawMaskContent(target: BitmapData, x: number, y: number): void {
    // The container's own graphics come before its children, as the children lie above them.
    drawMaskGraphics(this, target, x, y);
    drawMaskChildren(this, target, x, y);
  }

  /** The children themselves count, not what they hold. */
  override __stats(stats: DisplayObjectStats): void {
    for (let i = 0; i < this._childrenLength; i++) {
      const child = this._children![i];
      // Children that are disabled or excluded are not counted.
      if (child.__disableDraw === 0 && !this.__excludes(child)) stats.__children++;
    }
    super.__stats(stats);
  }

  override __setMaskToChildren(mask: DisplayObject | null): DisplayObject | null {
    for (let i = 0; i < this._childrenLength; i++) {
      const child = this._children![i];
      // A child that has a mask, serves as one or is a masking layer keeps its state, and nothing
      // below it is reached either. The new mask passes only through free children.
      const isFree =
        child.__mask === null && child.__maskedObject === null && child.__maskingLayer === 0;
      if (isFree) child.__setMaskToChildren(mask);
    }
    return super.__setMaskToChildren(mask);
  }

  override __setStageChildren(stage: Stage | null, isPart: boolean, silent: boolean): void {
    attachChildrenToStage(this, stage, isPart, silent);
  }
}
