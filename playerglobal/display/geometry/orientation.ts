import type { MatrixValues } from "./matrixValues";
import { Orientation3D } from "./Orientation3D";
import { Vector3D } from "./Point";

/** The rotation of a matrix whose columns have length 1; of an unknown style, nothing. */
export function orientationOf(m: MatrixValues, style: string): Vector3D {
  if (style === Orientation3D.AXIS_ANGLE) return axisAngleOf(m);
  if (style === Orientation3D.QUATERNION) return quaternionOf(m);
  if (style === Orientation3D.EULER_ANGLES) return eulerAnglesOf(m);
  return new Vector3D();
}

function axisAngleOf(m: MatrixValues): Vector3D {
  const axis = new Vector3D(m[6] - m[9], m[8] - m[2], m[1] - m[4]);
  axis.normalize();
  axis.w = Math.acos((m[0] + m[5] + m[10] - 1) / 2);
  return axis;
}

/** Divides by the largest of the four parts, which keeps the others exact. */
function quaternionOf(m: MatrixValues): Vector3D {
  const trace = m[0] + m[5] + m[10];
  if (trace > 0) {
    const w = Math.sqrt(1 + trace) / 2;
    const k = 4 * w;
    return new Vector3D((m[6] - m[9]) / k, (m[8] - m[2]) / k, (m[1] - m[4]) / k, w);
  }
  if (m[0] > m[5] && m[0] > m[10]) {
    const x = Math.sqrt(1 + m[0] - m[5] - m[10]) / 2;
    const k = 4 * x;
    return new Vector3D(x, (m[1] + m[4]) / k, (m[8] + m[2]) / k, (m[6] - m[9]) / k);
  }
  if (m[5] > m[10]) {
    const y = Math.sqrt(1 + m[5] - m[0] - m[10]) / 2;
    const k = 4 * y;
    return new Vector3D((m[1] + m[4]) / k, y, (m[6] + m[9]) / k, (m[8] - m[2]) / k);
  }
  const z = Math.sqrt(1 + m[10] - m[0] - m[5]) / 2;
  const k = 4 * z;
  return new Vector3D((m[8] + m[2]) / k, (m[6] + m[9]) / k, z, (m[1] - m[4]) / k);
}

function eulerAnglesOf(m: MatrixValues): Vector3D {
  const y = Math.asin(-m[2]);
  // Looking straight along the axis, x and z turn the same way: x takes it all.
  if (m[2] === 1 || m[2] === -1) return new Vector3D(Math.atan2(m[4], m[5]), y, 0);
  return new Vector3D(Math.atan2(m[6], m[10]), y, Math.atan2(m[1], m[0]));
}

/** Writes the rotation into the nine upper left entries of an identity matrix. */
export function orientate(m: MatrixValues, orientation: Vector3D, style: string): void {
  const { x, y, z, w } = orientation;
  if (style === Orientation3D.EULER_ANGLES) {
    turnByAngles(m, x, y, z);
  } else if (style === Orientation3D.AXIS_ANGLE) {
    const sine = Math.sin(w / 2);
    turnByQuaternion(m, x * sine, y * sine, z * sine, Math.cos(w / 2));
  } else {
    turnByQuaternion(m, x, y, z, w);
  }
}

/** About x, then y, then z. */
function turnByAngles(m: MatrixValues, x: number, y: number, z: number): void {
  const [cosX, cosY, cosZ] = [Math.cos(x), Math.cos(y), Math.cos(z)];
  const [sinX, sinY, sinZ] = [Math.sin(x), Math.sin(y), Math.sin(z)];
  m[0] = cosY * cosZ;
  m[1] = cosY * sinZ;
  m[2] = -sinY;
  m[4] = sinX * sinY * cosZ - cosX * sinZ;
  m[5] = sinX * sinY * sinZ + cosX * cosZ;
  m[6] = sinX * cosY;
  m[8] = cosX * sinY * cosZ + sinX * sinZ;
  m[9] = cosX * sinY * sinZ - sinX * cosZ;
  m[10] = cosX * cosY;
}

function turnByQuaternion(m: MatrixValues, x: number, y: number, z: number, w: number): void {
  m[0] = 1 - 2 * y * y - 2 * z * z;
  m[1] = 2 * x * y + 2 * w * z;
  m[2] = 2 * x * z - 2 * w * y;
  m[4] = 2 * x * y - 2 * w * z;
  m[5] = 1 - 2 * x * x - 2 * z * z;
  m[6] = 2 * y * z + 2 * w * x;
  m[8] = 2 * x * z + 2 * w * y;
  m[9] = 2 * y * z - 2 * w * x;
  m[10] = 1 - 2 * x * x - 2 * y * y;
}
