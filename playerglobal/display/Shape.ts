/*
 * Adds a drawing to a display object; it is created on first use and kept on the internal object.
 */
import { register } from "../kernel/register";
import { DisplayObject } from "./DisplayObject";
import { exposeContent } from "./engine/dirty";
import { Graphics } from "./graphics/Graphics";

/** Shows a drawing. */
export class Shape extends DisplayObject {
  static {
    register(Shape, "zovir.display::Shape");
  }

  get graphics(): Graphics {
    // Runs on each read, because the caller may draw later without passing here again.
    exposeContent(this.__internal);
    this.__internal._graphics ??= new Graphics();
    return this.__internal._graphics;
  }

  override toString(): string {
    return "[object Shape]";
  }
}
