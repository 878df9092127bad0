/*
 * Provides the mutable 2D point and 3D vector on which the geometry code calculates. Public
 * methods check object arguments with `strict`, and many convert numbers with `Number`, before
 * they compute or pass the work to a "__" method. Methods such as `add`, `subtract` and `clone`
 * answer a new object, while `normalize`, `offset` and `scaleBy` change the one they are called
 * on. `Matrix3D` relies on details of the vector, such as the length that `normalize` answers and
 * the `w` that `setTo` leaves alone.
 */
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { cleaned, wholeTwips } from "./precision";

/** Members that begin with "__" check nothing, work in place and answer the object itself. */
export class Point {
  /** Pooled objects keep the values of their last user. */
  static readonly __pool = new ObjectPool<Point>(() => new Point());

  x = 0;
  y = 0;

  static {
    register(Point, "zovir.geom::Point", { plain: true });
  }

  constructor(x = 0, y = 0) {
    this.x = Number(x);
    this.y = Number(y);
  }

  /** A fraction of 1 gives the first point, 0 the second. */
  static interpolate(p1: Point, p2: Point, fraction: number): Point {
    const from = strict(p2, Point)!;
    const to = strict(p1, Point)!;
    const f = Number(fraction);
    return new Point(to.x * f + from.x * (1 - f), to.y * f + from.y * (1 - f));
  }

  static distance(p1: Point, p2: Point): number {
    const from = strict(p1, Point)!;
    const to = strict(p2, Point)!;
    const dx = to.x - from.x;
    const dy = to.y - from.y;
    // Along one axis the distance is the plain difference, which avoids the rounding and overflow
    // of squaring.
    if (dx === 0) return Math.abs(dy);
    if (dy === 0) return Math.abs(dx);
    return Math.sqrt(dx * dx + dy * dy);
  }

  /**
   * The angle is in radians, unlike the degrees that `Matrix3D` takes.
   */
  static polar(length: number, angle: number): Point {
    return new Point(length * Math.cos(angle), length * Math.sin(angle));
  }

  get length(): number {
    return Math.sqrt(this.x * this.x + this.y * this.y);
  }

  clone(): Point {
    return new Point(this.x, this.y);
  }

  offset(dx: number, dy: number): void {
    this.__offset(Number(dx), Number(dy));
  }

  equals(toCompare: Point | null): boolean {
    return this.__equals(strict(toCompare, Point));
  }

  subtract(v: Point): Point {
    const other = strict(v, Point)!;
    return new Point(this.x - other.x, this.y - other.y);
  }

  add(v: Point): Point {
    const other = strict(v, Point)!;
    return new Point(other.x + this.x, other.y + this.y);
  }

  /**
   * Scales to the given length: (3, 4) with thickness 10 has the factor 2 and becomes (6, 8). The
   * origin has no direction and stays, which also avoids dividing by 0.
   */
  normalize(thickness: number): void {
    if (this.x === 0 && this.y === 0) return;
    // The length must be read before `x` changes, as it is computed from the current coordinates.
    const factor = Number(thickness) / this.length;
    this.x *= factor;
    this.y *= factor;
  }

  copyFrom(source: Point): void {
    this.__copyFrom(strict(source, Point)!);
  }

  setTo(x: number, y: number): void {
    this.__setTo(Number(x), Number(y));
  }

  toString(): string {
    return `(x=${this.x}, y=${this.y})`;
  }

  __setTo(x: number, y: number): this {
    this.x = x;
    this.y = y;
    return this;
  }

  __copyFrom(source: Point): this {
    this.x = source.x;
    this.y = source.y;
    return this;
  }

  __offset(dx: number, dy: number): this {
    this.x += dx;
    this.y += dy;
    return this;
  }

  __identity(): this {
    this.x = 0;
    this.y = 0;
    return this;
  }

  /**
   * Null equals no point, and neither does a point with a NaN coordinate, not even itself.
   */
  __equals(other: Point | null): boolean {
    return other !== null && this.x === other.x && this.y === other.y;
  }

  /** Brings a position to what the display list keeps: whole twips, and 0 for what is no number. */
  __validate(): this {
    this.x = wholeTwips(cleaned(this.x));
    this.y = wholeTwips(cleaned(this.y));
    return this;
  }
}

/** Except for `clone`, `project` and the constructor, `w` takes no part. */
export class Vector3D {
  /**
   * The three axes are shared and can be changed, since `readonly` guards only the reference.
   * Clone one before calling an in-place method on it.
   */
  static readonly X_AXIS = new Vector3D(1, 0, 0);
  static readonly Y_AXIS = new Vector3D(0, 1, 0);
  static readonly Z_AXIS = new Vector3D(0, 0, 1);

  x = 0;
  y = 0;
  z = 0;
  w = 0;

  static {
    register(Vector3D, "zovir.geom::Vector3D", { plain: true });
  }

  constructor(x = 0, y = 0, z = 0, w = 0) {
    this.x = Number(x);
    this.y = Number(y);
    this.z = Number(z);
    this.w = Number(w);
  }

  static angleBetween(a: Vector3D, b: Vector3D): number {
    const first = strict(a, Vector3D)!;
    const second = strict(b, Vector3D)!;
    // Radians, from 0 to PI. A vector of length 0 is divided by 1 instead, so the quotient is 0
    // and the angle PI / 2 rather than NaN.
    return Math.acos(first.dotProduct(second) / (first.length || 1) / (second.length || 1));
  }

  static distance(a: Vector3D, b: Vector3D): number {
    return strict(a, Vector3D)!.subtract(b).length;
  }

  get length(): number {
    return Math.sqrt(this.lengthSquared);
  }

  get lengthSquared(): number {
    return this.x * this.x + this.y * this.y + this.z * this.z;
  }

  clone(): Vector3D {
    return new Vector3D(this.x, this.y, this.z, this.w);
  }

  dotProduct(a: Vector3D): number {
    const other = strict(a, Vector3D)!;
    return this.x * other.x + this.y * other.y + this.z * other.z;
  }

  /**
   * The order matters: x axis times y axis gives the z axis, and swapping them reverses the sign.
   * The result has `w` = 1, unlike that of `add` or `subtract`, where it is 0.
   */
  crossProduct(a: Vector3D): Vector3D {
    const { x, y, z } = strict(a, Vector3D)!;
    return new Vector3D(
      this.y * z - this.z * y,
      this.z * x - this.x * z,
      this.x * y - this.y * x,
      1,
    );
  }

  /** Answers the length before. */
  normalize(): number {
    const length = this.length;
    // A zero vector stays as it is, and the returned 0 tells the caller so; `upwardFrom` in
    // `Matrix3D` depends on that.
    if (length !== 0) this.setTo(this.x / length, this.y / length, this.z / length);
    return length;
  }

  scaleBy(s: number): void {
    const factor = Number(s);
    this.setTo(this.x * factor, this.y * factor, this.z * factor);
  }

  incrementBy(a: Vector3D): void {
    const other = strict(a, Vector3D)!;
    this.setTo(this.x + other.x, this.y + other.y, this.z + other.z);
  }

  decrementBy(a: Vector3D): void {
    const other = strict(a, Vector3D)!;
    this.setTo(this.x - other.x, this.y - other.y, this.z - other.z);
  }

  add(a: Vector3D): Vector3D {
    const other = strict(a, Vector3D)!;
    return new Vector3D(this.x + other.x, this.y + other.y, this.z + other.z);
  }

  subtract(a: Vector3D): Vector3D {
    const other = strict(a, Vector3D)!;
    return new Vector3D(this.x - other.x, this.y - other.y, this.z - other.z);
  }

  negate(): void {
    this.scaleBy(-1);
  }

  equals(toCompare: Vector3D, allFour = false): boolean {
    const other = strict(toCompare, Vector3D)!;
    const same = this.x === other.x && this.y === other.y && this.z === other.z;
    return same && (!allFour || this.w === other.w);
  }

  nearEquals(toCompare: Vector3D, tolerance: number, allFour = false): boolean {
    const other = strict(toCompare, Vector3D)!;
    const within = Number(tolerance);
    // The comparison is strict, so a tolerance of 0 answers false even for equal vectors.
    return (
      Math.abs(this.x - other.x) < within &&
      Math.abs(this.y - other.y) < within &&
      Math.abs(this.z - other.z) < within &&
      (!allFour || Math.abs(this.w - other.w) < within)
    );
  }

  /**
   * Turns homogeneous coordinates into a position: (20, 40, 60) with `w` = 2 becomes (10, 20, 30).
   * `w` keeps its value, so a second call divides again, and a `w` of 0 gives infinite or NaN
   * coordinates.
   */
  project(): void {
    this.setTo(this.x / this.w, this.y / this.w, this.z / this.w);
  }

  /**
   * Leaves this vector's `w` as it was; `clone` is the way to carry it over.
   */
  copyFrom(source: Vector3D): void {
    const { x, y, z } = strict(source, Vector3D)!;
    this.setTo(x, y, z);
  }

  /**
   * `w` is kept, and the in-place methods that end here keep it too.
   */
  setTo(x: number, y: number, z: number): void {
    this.x = Number(x);
    this.y = Number(y);
    this.z = Number(z);
  }

  toString(): string {
    return `Vector3D(${this.x}, ${this.y}, ${this.z})`;
  }
}
