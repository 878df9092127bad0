import type { DisplayObject } from "../../display/DisplayObject";
import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { Dirty, Drawable } from "../../display/geometry/changes";
import type { Matrix } from "../../display/geometry/Matrix";
import { stageHook } from "../../events/stageHook";
import type { WebGLContext2D } from "../WebGLContext2D";
import { enterSpace, leaveSpace } from "./drawnSpaces";

/**
 * Draws an object into the current target, the matrix in place of its own. A public call takes it
 * out of the display list for that time, where a timeline may mask it.
 */
export function drawObject(
  ctx: WebGLContext2D,
  object: DisplayObject,
  matrix: Matrix | null,
  publicCall: boolean,
): void {
  const internal = object.__internal;
  if (publicCall && internal.__maskingLayer === 1 && !("numChildren" in object)) return;
  const scope = stageHook.current?.setPublicScope(false) ?? true;
  const { __parent, __parentInternal, __stageParent, __mask, __shown } = internal;
  enterSpace(internal, matrix);
  try {
    if (publicCall) {
      internal.__parent = null;
      internal.__parentInternal = null;
      internal.__stageParent = null;
      if (__mask?.__internal.__maskingLayer === 1) internal.__mask = null;
      internal.__setWorldTransformInvalid();
    }
    drawInternal(ctx, internal);
  } finally {
    internal.__parent = __parent;
    internal.__parentInternal = __parentInternal;
    internal.__stageParent = __stageParent;
    internal.__mask = __mask;
    leaveSpace();
    // Its changes count as drawn now, but the stage has yet to show them.
    if (publicCall && internal._stage !== null) {
      internal.__setDirty(Dirty.LOOK);
      internal.__shown = __shown;
    }
    stageHook.current?.setPublicScope(scope);
  }
}

function drawInternal(ctx: WebGLContext2D, internal: DisplayObjectInternal): void {
  // Into its own cache an object is drawn whole; the mask cuts it out later.
  const isWhole = internal._cacheCreating === 1 || internal._contentCacheCreating === 1;
  if (!isWhole) {
    internal.__mask?.__internal.__predraw__mask(ctx, 0);
    internal.__lookForShadows(ctx);
  }
  internal.__predraw(ctx, 0, 0);
  // An object that has just been emptied may still hold the cache of what it showed.
  if (internal.__drawable !== Drawable.EVALUATED) internal.__draw(ctx, false);
  internal.__setDirty0();
}
