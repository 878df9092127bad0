import type { WebGLContext2D } from "../render/WebGLContext2D";
import { currentStage } from "./currentStage";
import { Stage } from "./Stage";

/** A stage without a clock, for tests that draw frame by frame. */
export function bareStage(): Stage {
  const stage = new Stage();
  stage.__internal._stage = stage;
  currentStage.current = stage;
  return stage;
}

/** What the stage does once per animation frame; answers whether anything had changed. */
export function drawFrame(stage: Stage, ctx: WebGLContext2D, color = 0xffffffff): boolean {
  const root = stage.__internal;
  const scope = root.constructor as typeof import("./DisplayObjectInternal").DisplayObjectInternal;
  const before = scope.__setPublicScope(0);
  ctx.batchStart();
  root.__drawable = 0;
  const changed = root.__predraw(ctx, 0, 0);
  ctx.enter((root.__drawable & 8) !== 0);
  ctx.save();
  ctx.fill(color);
  root.__draw(ctx, false);
  root.__setDirty0();
  ctx.restore();
  ctx.batchStop();
  scope.__setPublicScope(before);
  return changed;
}
