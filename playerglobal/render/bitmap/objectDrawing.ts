import type { DisplayObject } from "../../display/DisplayObject";
import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { Matrix } from "../../display/geometry/Matrix";
import { stageHook } from "../../events/stageHook";
import { definition } from "../../kernel/definitions";
import type { WebGLContext2D } from "../WebGLContext2D";

let root: DisplayObject | null = null;

/** Stands above whatever is drawn into a bitmap, so that the true parents' transforms are left out. */
function renderRoot(): DisplayObject {
  root ??= new (definition("zovir.display::DisplayObject") as new () => DisplayObject)();
  return root;
}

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
  const { __parent, __parentInternal, __stageParent, __renderParent, __mask } = twin;
  const transform = twin.__createTransform();
  const outer = transform._matrixOrig;
  const own = Matrix.__pool.get().__copyFrom(transform._matrix);
  transform._matrixOrig = own;
  try {
    if (matrix) transform._matrix.__copyFrom(matrix).__validate();
    else transform._matrix.__identity();
    if (publicCall) {
      twin.__parent = null;
      twin.__parentInternal = null;
      twin.__stageParent = null;
      if (__mask?.__internal.__maskingLayer === 1) twin.__mask = null;
    }
    twin.__renderParent = renderRoot();
    twin.__setWorldTransformInvalid();
    drawTwin(ctx, twin);
  } finally {
    twin.__parent = __parent;
    twin.__parentInternal = __parentInternal;
    twin.__stageParent = __stageParent;
    twin.__renderParent = __renderParent;
    twin.__mask = __mask;
    transform._matrix.__copyFrom(own);
    transform._matrixOrig = outer;
    Matrix.__pool.release(own);
    twin.__setWorldTransformInvalid();
    stageHook.current?.setPublicScope(scope);
  }
}

function drawTwin(ctx: WebGLContext2D, twin: DisplayObjectInternal): void {
  twin.__mask?.__internal.__predraw__mask(ctx, 0);
  twin.__predraw(ctx, 0, 0);
  twin.__draw(ctx, false);
  twin.__setDirty0();
}
