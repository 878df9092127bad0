import { debugFlags } from "../../render/debugFlags";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { setPublicScope } from "../engine/dirty";
import { Drawable } from "../geometry/changes";
import type { Stage } from "../Stage";

/**
 * Prepares the display list and draws it when something has changed, and once more after the last
 * change. Answers the time at which the preparation was done.
 */
export function validate(stage: Stage, ctx: WebGLContext2D, batchStarted: boolean): number {
  const scope = setPublicScope(0);
  try {
    stage.__frameValidated = stage.__browserFrameNumber;
    if (!batchStarted) ctx.batchStart();
    const root = stage.__internal;
    root.__drawable = 0;
    const hasChanged = root.__predraw(ctx, 0, 0) || ctx.dirty() || debugFlags.renderDebug;
    const afterPredraw = performance.now();
    if (hasChanged || stage.__redrawn > 0) {
      draw(stage, ctx);
      stage.__redrawn = hasChanged ? 1 : stage.__redrawn - 1;
    } else {
      ctx.batchStop();
    }
    return afterPredraw;
  } finally {
    setPublicScope(scope);
  }
}

function draw(stage: Stage, ctx: WebGLContext2D): void {
  const root = stage.__internal;
  ctx.enter((root.__drawable & Drawable.SHADER_BLEND) !== 0);
  ctx.save();
  try {
    if (stage.__hasStage3Ds()) ctx.clear();
    else ctx.fill(stage.__colorARGB);
    root.__draw(ctx, false);
    root.__setDirty0();
  } finally {
    ctx.restore();
  }
  ctx.batchStop();
  ctx.present();
}

/** Draws without waiting for the next frame, but once per browser frame at most. */
export function updateAfterEvent(stage: Stage): void {
  if (stage.__stageHidden || stage.__frameValidated === stage.__browserFrameNumber) return;
  stage.__validate(stage.__getCtx(), false);
}
