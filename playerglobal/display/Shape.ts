import { register } from "../kernel/register";
import { DisplayObject } from "./DisplayObject";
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
}
