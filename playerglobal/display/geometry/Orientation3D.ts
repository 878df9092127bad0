import { register } from "../../kernel/register";

/** The ways in which `Matrix3D` takes a matrix apart and puts it together. */
export class Orientation3D {
  static readonly EULER_ANGLES = "eulerAngles";
  static readonly AXIS_ANGLE = "axisAngle";
  static readonly QUATERNION = "quaternion";

  static {
    register(Orientation3D, "zovir.geom::Orientation3D", { plain: true });
  }
}
