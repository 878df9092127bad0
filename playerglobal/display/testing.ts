import type { WebGLContext2D } from "../render/WebGLContext2D";
import { currentStage } from "./currentStage";
import { Stage } from "./Stage";

/** A stage without clock and page, for tests that draw frame by frame. */
export function bareStage(): Stage {
  const stage = new Stage();
  currentStage.current = stage;
  return stage;
}

/** Draws as the stage does, but always; answers whether anything had changed. */
export function drawFrame(stage: Stage, ctx: WebGLContext2D): boolean {
  stage._picture.ctx = ctx;
  stage._picture.begin();
  stage._picture.redraw();
  return stage._picture.show();
}
