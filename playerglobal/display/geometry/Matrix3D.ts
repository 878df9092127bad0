/*
 * Does the arithmetic of 4x4 transforms on a flat array of sixteen numbers, where column n
 * occupies indices 4n to 4n+3 and the translation sits in 12 to 14. The static builders and the
 * helpers `rotation` and `scaling` make a fresh matrix, which the append and prepend methods then
 * multiply into `rawData`. `decompose` splits a matrix into translation, orientation and scale,
 * and `recompose` builds one from those three parts. `copyFrom`, `identity` and `recompose` put a
 * new array into `rawData`, so a reference to the array taken before such a call no longer belongs
 * to the matrix.
 */
import { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import {
  Vector$Number,
  Vector$zovir_DOT_geom_DOT_Vector3D,
} from "../../language/vector/typedVectors";
import { determinantOf, IDENTITY_3D, invert, multiply, transpose } from "./matrixValues";
import { Orientation3D } from "./Orientation3D";
import { orientate, orientationOf } from "./orientation";
import { Vector3D } from "./Point";

/** Below it a matrix counts as one that flattens space. */
const SMALLEST_DETERMINANT = 1e-11;

/** Maps columns (x, y, z, 1). Appending applies the other matrix after this one. */
export class Matrix3D {
  /** Sixteen numbers, column after column. Plain data: the renderer writes them directly. */
  rawData: Vector$Number;

  static {
    register(Matrix3D, "zovir.geom::Matrix3D", { plain: true });
  }

  /** Anything but sixteen numbers gives the identity. */
  constructor(v: Vector$Number | null = null) {
    const values = strict(v, Vector$Number);
    // Both branches spread into a new array, so the matrix shares no storage with the argument or
    // with `IDENTITY_3D`, which in-place changes would otherwise corrupt.
    this.rawData = Vector$Number.from(values?.length === 16 ? [...values] : [...IDENTITY_3D]);
  }

  /**
   * Degrees. A rotation of 90 at scale 1 sends (1, 0) to (0, -1), the opposite turn to
   * `getAxisRotation` about (0, 0, 1), which sends it to (0, 1).
   */
  static create2D(x: number, y: number, scale = 1, rotation = 0): Matrix3D {
    const angle = (rotation * Math.PI) / 180;
    const cos = scale * Math.cos(angle);
    const sin = scale * Math.sin(angle);
    return Matrix3D.createABCD(cos, -sin, sin, cos, x, y);
  }

  /**
   * Embeds a 2D matrix: (a, b) becomes the first column, (c, d) the second and (tx, ty) the
   * translation, while z passes through unchanged.
   */
  static createABCD(a: number, b: number, c: number, d: number, tx: number, ty: number): Matrix3D {
    return new Matrix3D(Vector$Number.create(a, b, 0, 0, c, d, 0, 0, 0, 0, 1, 0, tx, ty, 0, 1));
  }

  /**
   * Maps the box onto -1 to 1 on each axis. With x1 = 0 and x2 = 800, x = 0 gives -1 and x = 800
   * gives 1. Z is turned round: z = -z1 gives -1 and z = -z2 gives 1. The two bounds of an axis
   * must differ, since their difference is a divisor.
   */
  static createOrtho(
    x1: number,
    x2: number,
    y1: number,
    y2: number,
    z1: number,
    z2: number,
  ): Matrix3D {
    const [width, height, depth] = [x2 - x1, y2 - y1, z2 - z1];
    const matrix = new Matrix3D();
    const m = matrix.rawData;
    m[0] = 2 / width;
    m[5] = 2 / height;
    m[10] = -2 / depth;
    m[12] = -(x1 + x2) / width;
    m[13] = -(y1 + y2) / height;
    m[14] = -(z1 + z2) / depth;
    return matrix;
  }

  static interpolate(thisMat: Matrix3D, toMat: Matrix3D, percent: number): Matrix3D {
    // The clone takes the change, so neither argument is altered.
    const matrix = strict(thisMat, Matrix3D)!.clone();
    matrix.interpolateTo(toMat, percent);
    return matrix;
  }

  /** A rotation about the axis as it is given, which should have length 1. */
  static getAxisRotation(x: number, y: number, z: number, degrees: number): Matrix3D {
    const matrix = new Matrix3D();
    const m = matrix.rawData;
    const angle = (degrees * Math.PI) / 180;
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    const rest = 1 - cos;
    // The diagonal relies on x² + y² + z² = 1. For 90 degrees about (0, 0, 1), m[1] is 1 and m[4]
    // is -1, so (1, 0, 0) goes to (0, 1, 0).
    m[0] = x * x + (y * y + z * z) * cos;
    m[1] = x * y * rest + z * sin;
    m[2] = x * z * rest - y * sin;
    m[4] = x * y * rest - z * sin;
    m[5] = y * y + (x * x + z * z) * cos;
    m[6] = y * z * rest + x * sin;
    m[8] = x * z * rest + y * sin;
    m[9] = y * z * rest - x * sin;
    m[10] = z * z + (x * x + y * y) * cos;
    return matrix;
  }

  get determinant(): number {
    return determinantOf(this.rawData);
  }

  get position(): Vector3D {
    const m = this.rawData;
    // A new vector, so changing it does not move the matrix; assign it back for that.
    return new Vector3D(m[12], m[13], m[14]);
  }
  set position(value: Vector3D) {
    const { x, y, z } = strict(value, Vector3D)!;
    this._moveTo(x, y, z);
  }

  private _moveTo(x: number, y: number, z: number): void {
    const m = this.rawData;
    m[12] = x;
    m[13] = y;
    m[14] = z;
  }

  append(lhs: Matrix3D): void {
    // `rawData` is both the target and the right-hand operand here, and the left-hand one in
    // `prepend`, so `multiply` has to cope with a target that is also an input.
    multiply(this.rawData, strict(lhs, Matrix3D)!.rawData, this.rawData);
  }

  prepend(rhs: Matrix3D): void {
    multiply(this.rawData, this.rawData, strict(rhs, Matrix3D)!.rawData);
  }

  appendRotation(degrees: number, axis: Vector3D, pivotPoint: Vector3D | null = null): void {
    this.append(rotation(Number(degrees), axis, pivotPoint));
  }

  prependRotation(degrees: number, axis: Vector3D, pivotPoint: Vector3D | null = null): void {
    this.prepend(rotation(Number(degrees), axis, pivotPoint));
  }

  appendScale(xScale: number, yScale: number, zScale: number): void {
    this.append(scaling(Number(xScale), Number(yScale), Number(zScale)));
  }

  prependScale(xScale: number, yScale: number, zScale: number): void {
    this.prepend(scaling(Number(xScale), Number(yScale), Number(zScale)));
  }

  /**
   * Adding to the last column equals a full product only while the bottom row is 0, 0, 0, 1; the
   * other columns are not touched.
   */
  appendTranslation(x: number, y: number, z: number): void {
    const m = this.rawData;
    this._moveTo(m[12] + Number(x), m[13] + Number(y), m[14] + Number(z));
  }

  /**
   * The offset passes through this matrix first, so it needs the full product: under a scale of 2,
   * prepending x = 5 moves the position by 10.
   */
  prependTranslation(x: number, y: number, z: number): void {
    const offset = new Matrix3D();
    offset._moveTo(Number(x), Number(y), Number(z));
    this.prepend(offset);
  }

  clone(): Matrix3D {
    return new Matrix3D(this.rawData);
  }

  copyColumnFrom(column: number, vector3D: Vector3D): void {
    this._copyFromVector(int(column), 4, 1, strict(vector3D, Vector3D)!);
  }

  copyColumnTo(column: number, vector3D: Vector3D): void {
    this._copyToVector(int(column), 4, 1, strict(vector3D, Vector3D)!);
  }

  copyRowFrom(row: number, vector3D: Vector3D): void {
    this._copyFromVector(int(row), 1, 4, strict(vector3D, Vector3D)!);
  }

  copyRowTo(row: number, vector3D: Vector3D): void {
    this._copyToVector(int(row), 1, 4, strict(vector3D, Vector3D)!);
  }

  /**
   * Serves rows and columns alike. Line n starts at n * distance and goes on by `step`: column 3
   * (distance 4, step 1) is 12 to 15, row 1 (distance 1, step 4) is 1, 5, 9, 13. A line outside 0
   * to 3 is ignored without an error.
   */
  private _copyFromVector(line: number, distance: number, step: number, from: Vector3D): void {
    if (line < 0 || line > 3) return;
    const m = this.rawData;
    const at = line * distance;
    m[at] = from.x;
    m[at + step] = from.y;
    m[at + 2 * step] = from.z;
    m[at + 3 * step] = from.w;
  }

  private _copyToVector(line: number, distance: number, step: number, to: Vector3D): void {
    if (line < 0 || line > 3) return;
    const m = this.rawData;
    const at = line * distance;
    to.setTo(m[at], m[at + step], m[at + 2 * step]);
    // `setTo` leaves `w` alone, so the fourth number is written separately.
    to.w = m[at + 3 * step];
  }

  copyFrom(sourceMatrix3D: Matrix3D): void {
    this.rawData = strict(sourceMatrix3D, Matrix3D)!.rawData.slice();
  }

  copyToMatrix3D(dest: Matrix3D): void {
    strict(dest, Matrix3D)!.copyFrom(this);
  }

  copyRawDataFrom(vector: Vector$Number, index = 0, transpose = false): void {
    const source = strict(vector, Vector$Number)!;
    const from = int(index);
    // A source with fewer than sixteen numbers left fills only the first places, and the others
    // keep their values. An index at or past the end copies nothing.
    const count = Math.min(16, source.length - from);
    // Turning the matrix over before and after the copy puts each number in its transposed place
    // and returns the numbers not overwritten to their own: the source's second number is written
    // to index 1 and ends at index 4.
    if (transpose) this.transpose();
    for (let i = 0; i < count; i++) this.rawData[i] = source.__get(from + i);
    if (transpose) this.transpose();
  }

  copyRawDataTo(vector: Vector$Number, index = 0, transposed = false): void {
    const target = strict(vector, Vector$Number)!;
    const from = int(index);
    // The transposition is done on a copy, so this matrix stays as it is.
    const source = this.clone();
    if (transposed) source.transpose();
    for (let i = 0; i < 16; i++) target.__set(from + i, source.rawData[i]);
  }

  /** Answers translation, orientation and scale. */
  decompose(
    orientationStyle: string | null = Orientation3D.EULER_ANGLES,
  ): Vector$zovir_DOT_geom_DOT_Vector3D {
    const m = this.rawData.slice();
    const scale = new Vector3D(
      Math.hypot(m[0], m[1], m[2]),
      Math.hypot(m[4], m[5], m[6]),
      Math.hypot(m[8], m[9], m[10]),
    );
    // Column lengths cannot show a reflection, so a negative determinant is charged to z. A
    // diagonal of 2, 3, -4 gives lengths 2, 3, 4 and then a z scale of -4; dividing by it below
    // leaves a pure rotation. The test must run before that division.
    if (isMirrored(m)) scale.z = -scale.z;
    for (let row = 0; row < 3; row++) {
      m[row] /= scale.x;
      m[4 + row] /= scale.y;
      m[8 + row] /= scale.z;
    }
    const orientation = orientationOf(m, orientationStyle ?? Orientation3D.EULER_ANGLES);
    return Vector$zovir_DOT_geom_DOT_Vector3D.create(this.position, orientation, scale);
  }

  /** The reverse of `decompose`; answers false, changing nothing, when a scale is 0. */
  recompose(
    components: Vector$zovir_DOT_geom_DOT_Vector3D,
    orientationStyle: string | null = Orientation3D.EULER_ANGLES,
  ): boolean {
    const parts = strict(components, Vector$zovir_DOT_geom_DOT_Vector3D)!;
    if (parts.length < 3) return false;
    const [translation, orientation, scale] = parts as Iterable<Vector3D>;
    if (scale.x === 0 || scale.y === 0 || scale.z === 0) return false;
    // Comes after the checks, so that a refusal changes nothing, and before `m` is fetched,
    // because it replaces the array.
    this.identity();
    const m = this.rawData;
    orientate(m, orientation, orientationStyle ?? Orientation3D.EULER_ANGLES);
    // Scaling the columns once the rotation is in place makes the scale act on a point before the
    // rotation does.
    for (let row = 0; row < 3; row++) {
      m[row] *= scale.x;
      m[4 + row] *= scale.y;
      m[8 + row] *= scale.z;
    }
    this.position = translation;
    return true;
  }

  /** Adds the bottom row, as the interface has it, not the translation. */
  deltaTransformVector(v: Vector3D): Vector3D {
    const { x, y, z } = strict(v, Vector3D)!;
    const m = this.rawData;
    return new Vector3D(
      x * m[0] + y * m[4] + z * m[8] + m[3],
      x * m[1] + y * m[5] + z * m[9] + m[7],
      x * m[2] + y * m[6] + z * m[10] + m[11],
    );
  }

  identity(): void {
    this.rawData = Vector$Number.from([...IDENTITY_3D]);
  }

  interpolateTo(toMat: Matrix3D, percent: number): void {
    const target = strict(toMat, Matrix3D)!.rawData;
    const m = this.rawData;
    // Blends number by number, with `percent` a fraction: 0 keeps this matrix, 1 reaches the
    // target, and nothing is clamped. Values between two rotations need not be rotations: halfway
    // to a half turn about z, m[0] and m[5] are both 0.
    for (let i = 0; i < 16; i++) m[i] += (target[i] - m[i]) * percent;
  }

  /**
   * Answers false and leaves the matrix alone when the determinant is too small. An even scale of
   * 0.0001 has the determinant 1e-12 and is refused.
   */
  invert(): boolean {
    const { determinant } = this;
    if (Math.abs(determinant) <= SMALLEST_DETERMINANT) return false;
    invert(this.rawData, determinant);
    return true;
  }

  /** Replaces the whole matrix; the position goes into the bottom row, as the interface has it. */
  pointAt(pos: Vector3D, at: Vector3D | null = null, up: Vector3D | null = null): void {
    const position = strict(pos, Vector3D)!;
    // `subtract` makes a new vector, so normalizing it does not touch the caller's `at`. If both
    // points coincide the direction stays (0, 0, 0), and rows 0 and 2 become zeros.
    const direction = (strict(at, Vector3D) ?? new Vector3D(0, 0, -1)).subtract(position);
    direction.normalize();
    const upward = upwardFrom(direction, strict(up, Vector3D) ?? new Vector3D(0, -1, 0));
    const right = upward.crossProduct(direction);
    right.normalize();
    // `crossProduct` answers with `w` = 1, which `copyRowFrom` would write into the translation
    // column.
    right.w = 0;
    this.copyRowFrom(0, right);
    this.copyRowFrom(1, upward);
    this.copyRowFrom(2, direction);
    this.copyRowFrom(3, new Vector3D(position.x, position.y, position.z, 1));
  }

  /**
   * Treats the input as a point with w = 1, whatever its own `w`. The resulting `w` is returned
   * undivided; `project` does the division.
   */
  transformVector(v: Vector3D): Vector3D {
    const { x, y, z } = strict(v, Vector3D)!;
    const m = this.rawData;
    return new Vector3D(
      x * m[0] + y * m[4] + z * m[8] + m[12],
      x * m[1] + y * m[5] + z * m[9] + m[13],
      x * m[2] + y * m[6] + z * m[10] + m[14],
      x * m[3] + y * m[7] + z * m[11] + m[15],
    );
  }

  transformVectors(vin: Vector$Number, vout: Vector$Number): void {
    const source = strict(vin, Vector$Number)!;
    const target = strict(vout, Vector$Number)!;
    const m = this.rawData;
    // Works in whole triples: of seven numbers, the first six are used and the last is ignored.
    for (let i = 0; i + 3 <= source.length; i += 3) {
      // All three are read before any is written, so `vin` and `vout` may be the same vector.
      const [x, y, z] = [source[i], source[i + 1], source[i + 2]];
      for (let row = 0; row < 3; row++) {
        target.__set(i + row, x * m[row] + y * m[4 + row] + z * m[8 + row] + m[12 + row]);
      }
    }
  }

  transpose(): void {
    transpose(this.rawData);
  }

  toString(): string {
    return "[object Matrix3D]";
  }
}

function rotation(degrees: number, axis: Vector3D, pivotPoint: Vector3D | null): Matrix3D {
  // Normalizes a copy, because the axis may be a shared one such as `Vector3D.X_AXIS`.
  const direction = strict(axis, Vector3D)!.clone();
  direction.normalize();
  const { x, y, z } = direction;
  const pivot = strict(pivotPoint, Vector3D);
  const matrix = Matrix3D.getAxisRotation(x, y, z, degrees);
  if (pivot === null) return matrix;
  const angle = (degrees * Math.PI) / 180;
  const rest = 1 - Math.cos(angle);
  const sin = Math.sin(angle);
  const { x: px, y: py, z: pz } = pivot;
  // The translation is the pivot minus the rotated pivot, which keeps the pivot in place. For 90
  // degrees about z and pivot (10, 0, 0) it is (10, -10, 0): the pivot turns to (0, 10, 0) and is
  // moved back to (10, 0, 0).
  matrix.position = new Vector3D(
    (px * (y * y + z * z) - x * (py * y + pz * z)) * rest + (py * z - pz * y) * sin,
    (py * (x * x + z * z) - y * (px * x + pz * z)) * rest + (pz * x - px * z) * sin,
    (pz * (x * x + y * y) - z * (px * x + py * y)) * rest + (px * y - py * x) * sin,
  );
  return matrix;
}

function scaling(x: number, y: number, z: number): Matrix3D {
  return new Matrix3D(Vector$Number.create(x, 0, 0, 0, 0, y, 0, 0, 0, 0, z, 0, 0, 0, 0, 1));
}

/**
 * Takes the sign of the determinant of the upper 3x3 part; translation and bottom row play no
 * role, and 0 counts as not mirrored.
 */
function isMirrored(m: Vector$Number): boolean {
  return (
    m[0] * (m[5] * m[10] - m[6] * m[9]) -
      m[4] * (m[1] * m[10] - m[2] * m[9]) +
      m[8] * (m[1] * m[6] - m[2] * m[5]) <
    0
  );
}

/** The part of `up` that stands upright on the direction, or any such vector when there is none. */
function upwardFrom(direction: Vector3D, up: Vector3D): Vector3D {
  const upward = up.clone();
  upward.w = 0;
  upward.normalize();
  const along = direction.clone();
  // This is the share of `up` along the direction only if the direction has length 1, so the
  // caller normalizes it first.
  along.scaleBy(upward.dotProduct(direction));
  upward.decrementBy(along);
  // `normalize` answers the length before, which is 0 when `up` is zero or parallel to the
  // direction. The fallback then picks a vector whose dot product with the direction is 0.
  if (upward.normalize() > 0) return upward;
  return direction.x !== 0 ? new Vector3D(-direction.y, direction.x, 0) : new Vector3D(1, 0, 0);
}
