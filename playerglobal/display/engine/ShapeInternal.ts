import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { DisplayObjectInternal } from "./DisplayObjectInternal";
import { applyLook } from "./draw";

export class ShapeInternal extends DisplayObjectInternal {
  /** Graphics are placed by their owner's transforms, not by the context's. */
  override __updateContext(ctx: WebGLContext2D): void {
    applyLook(this, ctx);
  }
}
