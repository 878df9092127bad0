import type { WebGLContext2D } from "../render/WebGLContext2D";
import { currentStage } from "./currentStage";
import { allocateDisplayObject } from "./DisplayObject";
import { setPublicScope } from "./engine/dirty";
import { Drawable } from "./geometry/changes";
import { Stage } from "./Stage";

/** A stage without clock and page, for tests that draw frame by frame. */
export function bareStage(): Stage {
  const stage = allocateDisplayObject(Stage);
  stage.__internal._stage = stage;
  currentStage.current = stage;
  return stage;
}

/** What the stage does once per animation frame; answers whether anything had changed. */
export function drawFrame(stage: Stage, ctx: WebGLContext2D, color = 0xffffffff): boolean {
  const root = stage.__internal;
  const before = setPublicScope(0);
  ctx.batchStart();
  root.__drawable = 0;
  const changed = root.__predraw(ctx, 0, 0);
  ctx.enter((root.__drawable & Drawable.SHADER_BLEND) !== 0);
  ctx.save();
  ctx.fill(color);
  root.__draw(ctx, false);
  root.__setDirty0();
  ctx.restore();
  ctx.batchStop();
  setPublicScope(before);
  return changed;
}
