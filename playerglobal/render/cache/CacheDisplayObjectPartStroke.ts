/*
 * Draws one line between two points straight through the world matrix, without a texture. Whoever
 * takes the part from the pool sets points, thickness and colour before `draw`, since `dispose`
 * leaves the old ones in place.
 */
import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import type { Matrix } from "../../display/geometry/Matrix";
import { Point } from "../../display/geometry/Point";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import type { WebGLContext2D } from "../WebGLContext2D";
import { CacheDisplayObjectPart } from "./CacheDisplayObjectPart";

/** A straight line with round ends, which mouse and hit tests pass through. */
export class CacheDisplayObjectPartStroke extends CacheDisplayObjectPart {
  static readonly __pool = new ObjectPool(() => new CacheDisplayObjectPartStroke());

  thickness = 0;
  color = 0;
  readonly point1 = new Point();
  readonly point2 = new Point();

  static {
    register(this, "zovir.__native.display::CacheDisplayObjectPartStroke", { plain: true });
  }

  /**
   * `change` and `smoothing` are not needed: the line is made from its points at each draw, so no
   * earlier scale has to be corrected.
   */
  override draw(_owner: DisplayObjectInternal, ctx: WebGLContext2D, world: Matrix): void {
    const { point1, point2, thickness, color } = this;
    ctx.getTransform().__copyFrom(world);
    ctx.drawLine(point1.x, point1.y, point2.x, point2.y, thickness, color, true, true);
  }

  override hitTest(): boolean {
    return false;
  }

  override dispose(): null {
    this.colorTransform = null;
    CacheDisplayObjectPartStroke.__pool.release(this);
    return null;
  }
}
