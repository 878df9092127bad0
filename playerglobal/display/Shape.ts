import { register } from "../kernel/register";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { DisplayObject } from "./DisplayObject";
import { ShapeInternal } from "./engine/ShapeInternal";
import { Graphics } from "./graphics/Graphics";

/** Shows a drawing. */
export class Shape extends DisplayObject {
  static {
    register(Shape, "zovir.display::Shape");
  }

  get graphics(): Graphics {
    this.__internal._graphics ??= new Graphics();
    return this.__internal._graphics;
  }

  override toString(): string {
    return "[object Shape]";
  }

  /** Graphics are placed by the object's own transforms. */
  override __updateContextTransformation(_ctx: WebGLContext2D): void {}

  override __createInternal(): ShapeInternal {
    return new ShapeInternal(this);
  }
}
