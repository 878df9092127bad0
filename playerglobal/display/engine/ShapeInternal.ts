import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { DisplayObjectInternal } from "./DisplayObjectInternal";

export class ShapeInternal extends DisplayObjectInternal {
  /** Graphics are placed by their owner's transforms, not by the context's. */
  override __updateContext(_ctx: WebGLContext2D): void {}
}
