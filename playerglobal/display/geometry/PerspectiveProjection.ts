/*
 * Holds a field of view and a projection center, and derives the focal length and a projection
 * matrix from them. The focal length is not stored: it follows from the angle and the center's x,
 * so moving the center changes it while the angle stays. A new projection takes its center from
 * the stage size at that moment and does not follow later changes.
 */
import { Error } from "../../kernel/errors/Error";
import { TypeError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { Matrix3D } from "./Matrix3D";
import { Point } from "./Point";
import { stageSize } from "./stageSize";

export class PerspectiveProjection {
  static readonly DEFAULT_FOV = 55;

  /** Degrees. */
  __fieldOfView: number = PerspectiveProjection.DEFAULT_FOV;
  __centerX = 0;
  __centerY = 0;

  static {
    register(PerspectiveProjection, "zovir.geom::PerspectiveProjection", { plain: true });
  }

  constructor() {
    this.__identity();
  }

  get fieldOfView(): number {
    return this.__fieldOfView;
  }
  set fieldOfView(value: number) {
    this.__fieldOfView = Number(value);
  }

  get focalLength(): number {
    // Half the angle in radians is degrees * PI / 360. With a center x of 250 and 90 degrees the
    // tangent is 1, so the length is 250; the setter turns 250 back into 90.
    return this.__centerX / Math.tan((this.__fieldOfView * Math.PI) / 360);
  }
  set focalLength(value: number) {
    this.__fieldOfView = (2 * Math.atan(this.__centerX / value) * 180) / Math.PI;
  }

  get projectionCenter(): Point {
    return new Point(this.__centerX, this.__centerY);
  }
  set projectionCenter(value: Point) {
    const point = strict(value, Point);
    if (point === null) Error.throwError(TypeError, 2007, "point");
    this.__centerX = point.x;
    this.__centerY = point.y;
  }

  toMatrix3D(): Matrix3D {
    const matrix = new Matrix3D();
    const m = matrix.rawData;
    m[0] = this.focalLength;
    m[5] = this.focalLength;
    // With these two entries the transformed `w` equals z, so dividing by `w` shrinks distant
    // points. At focal length 250, (10, 0, 500) becomes x = 2500, w = 500, and thus 5. The center
    // is not part of the matrix.
    m[11] = 1;
    m[15] = 0;
    return matrix;
  }

  toString(): string {
    return "[object PerspectiveProjection]";
  }

  /** Looks at the middle of the stage. */
  __identity(): this {
    const stage = stageSize.current;
    this.__fieldOfView = PerspectiveProjection.DEFAULT_FOV;
    // Without a stage the center is 0, and so is the focal length.
    this.__centerX = (stage?.stageWidth ?? 0) / 2;
    this.__centerY = (stage?.stageHeight ?? 0) / 2;
    return this;
  }

  __copyFrom(source: PerspectiveProjection): this {
    this.__fieldOfView = source.__fieldOfView;
    this.__centerX = source.__centerX;
    this.__centerY = source.__centerY;
    return this;
  }
}
