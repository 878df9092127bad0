export { ColorTransform } from "../../display/geometry/ColorTransform";
export { Matrix } from "../../display/geometry/Matrix";
export { Matrix3D } from "../../display/geometry/Matrix3D";
export { Orientation3D } from "../../display/geometry/Orientation3D";
export { PerspectiveProjection } from "../../display/geometry/PerspectiveProjection";
export { Point, Vector3D } from "../../display/geometry/Point";
export { Rectangle } from "../../display/geometry/Rectangle";
export { Transform } from "../../display/geometry/Transform";
export { Utils3D } from "../../display/geometry/Utils3D";
