import { int } from "../../kernel/numbers";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { Point, type Vector3D } from "./Point";
import { cleaned, wholeTwips } from "./precision";
import type { Rectangle } from "./Rectangle";

/** Side of the square, centred on the origin, over which gradients are defined. */
const GRADIENT_SQUARE = 1638.4;

/**
 * Maps (x, y) to (a·x + c·y + tx, b·x + d·y + ty). Members that begin with "__" check nothing, work
 * in place and answer the matrix.
 */
export class Matrix {
  /** Pooled objects keep the values of their last user. */
  static readonly __pool = new ObjectPool<Matrix>(() => new Matrix());

  a = 1;
  b = 0;
  c = 0;
  d = 1;
  tx = 0;
  ty = 0;

  static {
    register(Matrix, "zovir.geom::Matrix", { plain: true });
  }

  constructor(a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0) {
    this.a = Number(a);
    this.b = Number(b);
    this.c = Number(c);
    this.d = Number(d);
    this.tx = Number(tx);
    this.ty = Number(ty);
  }

  clone(): Matrix {
    return new Matrix(this.a, this.b, this.c, this.d, this.tx, this.ty);
  }

  concat(m: Matrix): void {
    this.__concat(strict(m, Matrix)!);
  }

  /** A matrix that cannot be inverted becomes the identity. */
  invert(): void {
    const { a, b, c, d, tx, ty } = this;
    const determinant = a * d - b * c;
    if (determinant === 0) {
      this.__identity();
    } else if (b === 0 && c === 0) {
      this.a = 1 / a;
      this.d = 1 / d;
      this.tx = -tx * this.a;
      this.ty = -ty * this.d;
    } else {
      const k = 1 / determinant;
      this.a = d * k;
      this.b = -b * k;
      this.c = -c * k;
      this.d = a * k;
      this.tx = -(this.a * tx + this.c * ty);
      this.ty = -(this.b * tx + this.d * ty);
    }
  }

  identity(): void {
    this.__identity();
  }

  createBox(scaleX: number, scaleY: number, rotation = 0, tx = 0, ty = 0): void {
    const cos = Math.cos(rotation);
    const sin = Math.sin(rotation);
    this.__setTo(scaleX * cos, scaleY * sin, -scaleX * sin, scaleY * cos, Number(tx), Number(ty));
  }

  /** Lays the gradient square over a box whose upper left corner is (tx, ty). */
  createGradientBox(width: number, height: number, rotation = 0, tx = 0, ty = 0): void {
    this.createBox(
      width / GRADIENT_SQUARE,
      height / GRADIENT_SQUARE,
      rotation,
      Number(tx) + width / 2,
      Number(ty) + height / 2,
    );
  }

  rotate(angle: number): void {
    this.__rotate(Number(angle));
  }

  translate(dx: number, dy: number): this {
    return this.__translate(Number(dx), Number(dy));
  }

  scale(sx: number, sy: number): this {
    return this.__scale(Number(sx), Number(sy));
  }

  /** Maps without the translation. */
  deltaTransformPoint(point: Point): Point {
    const { x, y } = strict(point, Point)!;
    return new Point(this.a * x + this.c * y, this.b * x + this.d * y);
  }

  transformPoint(point: Point): Point {
    return this.__transformPointInPlace(strict(point, Point)!.clone());
  }

  copyFrom(source: Matrix): void {
    this.__copyFrom(strict(source, Matrix)!);
  }

  setTo(a: number, b: number, c: number, d: number, tx: number, ty: number): void {
    this.__setTo(Number(a), Number(b), Number(c), Number(d), Number(tx), Number(ty));
  }

  copyRowTo(row: number, vector3D: Vector3D): void {
    const at = int(row);
    if (at === 0) vector3D.setTo(this.a, this.c, this.tx);
    else if (at === 1) vector3D.setTo(this.b, this.d, this.ty);
    else if (at === 2) vector3D.setTo(0, 0, 1);
  }

  copyColumnTo(column: number, vector3D: Vector3D): void {
    const at = int(column);
    if (at === 0) vector3D.setTo(this.a, this.b, 0);
    else if (at === 1) vector3D.setTo(this.c, this.d, 0);
    else if (at === 2) vector3D.setTo(this.tx, this.ty, 1);
  }

  copyRowFrom(row: number, { x, y, z }: Vector3D): void {
    const at = int(row);
    if (at === 0) this.__setTo(x, this.b, y, this.d, z, this.ty);
    else if (at === 1) this.__setTo(this.a, x, this.c, y, this.tx, z);
  }

  copyColumnFrom(column: number, { x, y }: Vector3D): void {
    const at = int(column);
    if (at === 0) this.__setTo(x, y, this.c, this.d, this.tx, this.ty);
    else if (at === 1) this.__setTo(this.a, this.b, x, y, this.tx, this.ty);
    else if (at === 2) this.__setTo(this.a, this.b, this.c, this.d, x, y);
  }

  toString(): string {
    const { a, b, c, d, tx, ty } = this;
    return `(a=${a}, b=${b}, c=${c}, d=${d}, tx=${tx}, ty=${ty})`;
  }

  /** With a second argument of 0 the copy has no translation. */
  __copyFrom(source: Matrix, translation = 1): this {
    this.a = source.a;
    this.b = source.b;
    this.c = source.c;
    this.d = source.d;
    this.tx = translation === 0 ? 0 : source.tx;
    this.ty = translation === 0 ? 0 : source.ty;
    return this;
  }

  __setTo(a: number, b: number, c: number, d: number, tx: number, ty: number): this {
    this.a = a;
    this.b = b;
    this.c = c;
    this.d = d;
    this.tx = tx;
    this.ty = ty;
    return this;
  }

  __identity(): this {
    return this.__setTo(1, 0, 0, 1, 0, 0);
  }

  __translate(dx: number, dy: number): this {
    this.tx += dx;
    this.ty += dy;
    return this;
  }

  /** Moves in the matrix's own source space: afterwards (0, 0) goes where (dx, dy) went before. */
  __translateTransformed(dx: number, dy: number): this {
    this.tx += this.a * dx + this.c * dy;
    this.ty += this.b * dx + this.d * dy;
    return this;
  }

  __scale(sx: number, sy: number): this {
    this.a *= sx;
    this.c *= sx;
    this.tx *= sx;
    this.b *= sy;
    this.d *= sy;
    this.ty *= sy;
    return this;
  }

  __rotate(angle: number): this {
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    return this._append(cos, sin, -sin, cos, 0, 0);
  }

  /** The result maps by this matrix first, then by the other. */
  __concat(m: Matrix): this {
    return this.__join(this, m);
  }

  /** Becomes the matrix that maps by the first one, then by the second; it may be either of them. */
  __join(first: Matrix, second: Matrix): this {
    const { a, b, c, d, tx, ty } = first;
    const { a: a2, b: b2, c: c2, d: d2, tx: x2, ty: y2 } = second;
    this.a = a * a2 + b * c2;
    this.b = a * b2 + b * d2;
    this.c = c * a2 + d * c2;
    this.d = c * b2 + d * d2;
    this.tx = tx * a2 + ty * c2 + x2;
    this.ty = tx * b2 + ty * d2 + y2;
    return this;
  }

  private _append(a: number, b: number, c: number, d: number, x: number, y: number): this {
    return this.__setTo(
      this.a * a + this.b * c,
      this.a * b + this.b * d,
      this.c * a + this.d * c,
      this.c * b + this.d * d,
      this.tx * a + this.ty * c + x,
      this.tx * b + this.ty * d + y,
    );
  }

  __transformPointInPlace(point: Point): Point {
    const { x, y } = point;
    return point.__setTo(this.a * x + this.c * y + this.tx, this.b * x + this.d * y + this.ty);
  }

  __transformInversePointInPlace(point: Point): Point {
    const { x, y } = point;
    return point.__setTo(this.__transformInverseX(x, y), this.__transformInverseY(x, y));
  }

  /** Without an inverse (an object scaled to nothing) the answer is no number. */
  __transformInverseX(x: number, y: number): number {
    const determinant = this.a * this.d - this.b * this.c;
    return (this.d * (x - this.tx) - this.c * (y - this.ty)) / determinant;
  }

  __transformInverseY(x: number, y: number): number {
    const determinant = this.a * this.d - this.b * this.c;
    return (this.a * (y - this.ty) - this.b * (x - this.tx)) / determinant;
  }

  /** The rectangle becomes its own bounding box under this matrix. */
  __transformRectangleInPlace(rectangle: Rectangle): Rectangle {
    rectangle.__transform(rectangle, this);
    return rectangle;
  }

  __getAbsoluteScaleX(): number {
    return Math.sqrt(this.a * this.a + this.b * this.b);
  }

  __getAbsoluteScaleY(): number {
    return Math.sqrt(this.c * this.c + this.d * this.d);
  }

  /** A rotation counts as well. */
  __hasSkew(): boolean {
    return this.b !== 0 || this.c !== 0;
  }

  __equals(other: Matrix, withTranslation: boolean): boolean {
    return (
      this.a === other.a &&
      this.b === other.b &&
      this.c === other.c &&
      this.d === other.d &&
      (!withTranslation || (this.tx === other.tx && this.ty === other.ty))
    );
  }

  __isIdentical(): boolean {
    return (
      this.a === 1 && this.b === 0 && this.c === 0 && this.d === 1 && this.tx === 0 && this.ty === 0
    );
  }

  /** Makes a matrix fit for the display list: 0 for what is no number, positions in whole twips. */
  __validate(): this {
    return this.__setTo(
      cleaned(this.a),
      cleaned(this.b),
      cleaned(this.c),
      cleaned(this.d),
      wholeTwips(cleaned(this.tx)),
      wholeTwips(cleaned(this.ty)),
    );
  }
}
