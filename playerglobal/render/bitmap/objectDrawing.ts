import type { DisplayObject } from "../../display/DisplayObject";
import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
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
  const twin = object.__internal;
  if (publicCall && twin.__maskingLayer === 1 && !("numChildren" in object)) return;
  const scope = stageHook.current?.setPublicScope(false) ?? true;
  const { __parent, __parentInternal, __stageParent, __mask } = twin;
  enterSpace(twin, matrix);
  try {
    if (publicCall) {
      twin.__parent = null;
      twin.__parentInternal = null;
      twin.__stageParent = null;
      if (__mask?.__internal.__maskingLayer === 1) twin.__mask = null;
      twin.__setWorldTransformInvalid();
    }
    drawTwin(ctx, twin);
  } finally {
    twin.__parent = __parent;
    twin.__parentInternal = __parentInternal;
    twin.__stageParent = __stageParent;
    twin.__mask = __mask;
    leaveSpace();
    stageHook.current?.setPublicScope(scope);
  }
}

function drawTwin(ctx: WebGLContext2D, twin: DisplayObjectInternal): void {
  // Into its own cache an object is drawn whole; the mask cuts it out later.
  const isWhole = twin._cacheCreating === 1 || twin._contentCacheCreating === 1;
  if (!isWhole) twin.__mask?.__internal.__predraw__mask(ctx, 0);
  twin.__predraw(ctx, 0, 0);
  twin.__draw(ctx, false);
  twin.__setDirty0();
}
