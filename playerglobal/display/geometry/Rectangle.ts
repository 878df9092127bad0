/*
 * Represents an axis-aligned rectangle by its corner and size, with the right and bottom edges
 * computed on demand. Public methods check or convert their arguments and mostly hand over to "__"
 * methods, which do the work on the rectangle itself. `intersection` and `union` run those on a
 * clone, so neither operand changes. Bounds are gathered by starting from `__identity` and calling
 * `__expand` for each piece. Sizes may become zero or negative, and both count as empty.
 */
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import type { Matrix } from "./Matrix";
import { Point } from "./Point";
import { cleaned } from "./precision";

/**
 * The right and bottom edges lie outside; an empty rectangle holds and meets nothing, and a union
 * passes it over. Members that begin with "__" check nothing and work in place.
 */
export class Rectangle {
  /** Pooled objects keep the values of their last user. */
  static readonly __pool = new ObjectPool<Rectangle>(() => new Rectangle());

  x = 0;
  y = 0;
  width = 0;
  height = 0;

  static {
    register(Rectangle, "zovir.geom::Rectangle", { plain: true });
  }

  constructor(x = 0, y = 0, width = 0, height = 0) {
    this.x = Number(x);
    this.y = Number(y);
    this.width = Number(width);
    this.height = Number(height);
  }

  get left(): number {
    return this.x;
  }
  set left(value: number) {
    const left = Number(value);
    // Moves only the left edge: with x = 10 and width 20, setting 15 gives width 15 and leaves the
    // right edge at 30. The width must be adjusted first, while `x` still holds the old edge.
    this.width += this.x - left;
    this.x = left;
  }

  get top(): number {
    return this.y;
  }
  set top(value: number) {
    const top = Number(value);
    this.height += this.y - top;
    this.y = top;
  }

  get right(): number {
    return this.x + this.width;
  }
  /**
   * Changes the width and keeps `x`; a value left of `x` makes the width negative and the
   * rectangle empty.
   */
  set right(value: number) {
    this.width = Number(value) - this.x;
  }

  get bottom(): number {
    return this.y + this.height;
  }
  set bottom(value: number) {
    this.height = Number(value) - this.y;
  }

  get topLeft(): Point {
    return new Point(this.x, this.y);
  }
  /**
   * Goes through the edge setters, so the opposite corner stays and the size changes. To move the
   * rectangle at its present size, use `offset`.
   */
  set topLeft(value: Point) {
    const corner = strict(value, Point)!;
    this.left = corner.x;
    this.top = corner.y;
  }

  get bottomRight(): Point {
    return new Point(this.right, this.bottom);
  }
  set bottomRight(value: Point) {
    const corner = strict(value, Point)!;
    this.right = corner.x;
    this.bottom = corner.y;
  }

  get size(): Point {
    return new Point(this.width, this.height);
  }
  set size(value: Point) {
    const size = strict(value, Point)!;
    this.width = size.x;
    this.height = size.y;
  }

  clone(): Rectangle {
    return new Rectangle(this.x, this.y, this.width, this.height);
  }

  isEmpty(): boolean {
    return this.width <= 0 || this.height <= 0;
  }

  /**
   * Clears the position as well as the size.
   */
  setEmpty(): void {
    this.__identity();
  }

  inflate(dx: number, dy: number): void {
    this.__inflate(Number(dx), Number(dy));
  }

  inflatePoint(point: Point): void {
    const by = strict(point, Point)!;
    this.__inflate(by.x, by.y);
  }

  pad(top: number, right: number, bottom: number, left: number): void {
    this.__pad(Number(top), Number(right), Number(bottom), Number(left));
  }

  offset(dx: number, dy: number): void {
    this.__offset(Number(dx), Number(dy));
  }

  offsetPoint(point: Point): void {
    const by = strict(point, Point)!;
    this.__offset(by.x, by.y);
  }

  contains(x: number, y: number): boolean {
    return this.__contains(Number(x), Number(y));
  }

  containsPoint(point: Point): boolean {
    return this.__containsPoint(strict(point, Point)!);
  }

  containsRect(rect: Rectangle): boolean {
    return this.__containsRect(strict(rect, Rectangle)!);
  }

  /**
   * Answers a rectangle of four zeros when the two do not overlap.
   */
  intersection(toIntersect: Rectangle): Rectangle {
    return this.clone().__intersectInPlace(strict(toIntersect, Rectangle)!);
  }

  intersects(toIntersect: Rectangle): boolean {
    return this.__intersects(strict(toIntersect, Rectangle)!);
  }

  union(toUnion: Rectangle): Rectangle {
    return this.clone().__unionInPlace(strict(toUnion, Rectangle)!);
  }

  equals(toCompare: Rectangle): boolean {
    return this.__equals(strict(toCompare, Rectangle)!);
  }

  copyFrom(source: Rectangle): void {
    this.__copyFrom(strict(source, Rectangle)!);
  }

  setTo(x: number, y: number, width: number, height: number): void {
    this.__setTo(Number(x), Number(y), Number(width), Number(height));
  }

  toString(): string {
    return `(x=${this.x}, y=${this.y}, w=${this.width}, h=${this.height})`;
  }

  __copyFrom(source: Rectangle): this {
    return this.__setTo(source.x, source.y, source.width, source.height);
  }

  __setTo(x: number, y: number, width: number, height: number): this {
    this.x = x;
    this.y = y;
    this.width = width;
    this.height = height;
    return this;
  }

  __identity(): this {
    return this.__setTo(0, 0, 0, 0);
  }

  /** True while nothing was gathered since `__identity`. */
  __isIdentical(): boolean {
    return this.x === 0 && this.y === 0 && this.width === 0 && this.height === 0;
  }

  /** Makes computed bounds fit to be handed out: 0 for what is no number. */
  __validate(): this {
    return this.__setTo(
      cleaned(this.x),
      cleaned(this.y),
      cleaned(this.width),
      cleaned(this.height),
    );
  }

  __offset(dx: number, dy: number): this {
    this.x += dx;
    this.y += dy;
    return this;
  }

  __intersectInPlace(other: Rectangle): this {
    const left = Math.max(this.x, other.x);
    const top = Math.max(this.y, other.y);
    const width = Math.min(this.x + this.width, other.x + other.width) - left;
    const height = Math.min(this.y + this.height, other.y + other.height) - top;
    // Edges that merely touch give a size of 0, as with x from 0 to 10 and from 10 to 20, and lead
    // to four zeros instead of a flat rectangle at the shared edge.
    return width > 0 && height > 0 ? this.__setTo(left, top, width, height) : this.__identity();
  }

  __unionInPlace(other: Rectangle): this {
    // This order decides the case of two empty rectangles: this one stays as it is, position
    // included.
    if (other.isEmpty()) return this;
    if (this.isEmpty()) return this.__copyFrom(other);
    return this._growTo(other.x, other.y, other.width, other.height);
  }

  /**
   * Gathers bounds into a rectangle that started from `__identity`. A piece without any extent (an
   * empty child at its place) adds nothing; a straight line, flat in one direction, does.
   */
  __expand(x: number, y: number, width: number, height: number): void {
    // A size of 0 by 0 means nothing has been gathered, so the piece replaces the stored position
    // rather than being joined with it; otherwise the origin would be drawn into the bounds.
    if (this.width === 0 && this.height === 0) this.__setTo(x, y, width, height);
    else if (width !== 0 || height !== 0) this._growTo(x, y, width, height);
  }

  /**
   * Tests nothing for emptiness, so the callers sort out such cases first. All four edges are
   * computed before any field is written.
   */
  private _growTo(x: number, y: number, width: number, height: number): this {
    const left = Math.min(this.x, x);
    const top = Math.min(this.y, y);
    const right = Math.max(this.x + this.width, x + width);
    const bottom = Math.max(this.y + this.height, y + height);
    return this.__setTo(left, top, right - left, bottom - top);
  }

  __inflate(dx: number, dy: number): this {
    // Each side moves by the full amount, hence twice that for the size. Negative amounts shrink
    // it, possibly below 0.
    return this.__append(-dx, -dy, 2 * dx, 2 * dy);
  }

  /** Grows on every side, then moves the edges outward to whole numbers. */
  __inflateCeil(dx: number, dy: number): this {
    // With x = 1.2, width 3.5 and dx = 1, the edges 0.2 and 5.7 become 0 and 6, so the width is 6.
    // Rounding the width by itself could miss the right edge.
    const left = Math.floor(this.x - dx);
    const top = Math.floor(this.y - dy);
    const right = Math.ceil(this.x + this.width + dx);
    const bottom = Math.ceil(this.y + this.height + dy);
    return this.__setTo(left, top, right - left, bottom - top);
  }

  __pad(top: number, right: number, bottom: number, left: number): this {
    return this.__append(-left, -top, left + right, top + bottom);
  }

  __append(dx: number, dy: number, dw: number, dh: number): this {
    this.x += dx;
    this.y += dy;
    this.width += dw;
    this.height += dh;
    return this;
  }

  /** Adds margins: negative `x`, `y` and positive `width`, `height` make the rectangle larger. */
  __appendRect(margins: Rectangle): this {
    return this.__append(margins.x, margins.y, margins.width, margins.height);
  }

  /** Becomes the margins that `__appendRect` needs to turn this rectangle into the other. */
  __difference(other: Rectangle): this {
    // From (0, 0, 10, 10) to (-2, -2, 14, 14) the margins are (-2, -2, 4, 4). They overwrite this
    // rectangle, so keep a copy if its bounds are still needed.
    return this.__setTo(
      other.x - this.x,
      other.y - this.y,
      other.width - this.width,
      other.height - this.height,
    );
  }

  /**
   * Strict comparisons keep touching edges from counting as a meeting, and an empty rectangle
   * meets nothing because its right edge is not beyond its left, or its bottom not beyond its top.
   */
  __intersects(other: Rectangle): boolean {
    return (
      Math.min(this.x + this.width, other.x + other.width) > Math.max(this.x, other.x) &&
      Math.min(this.y + this.height, other.y + other.height) > Math.max(this.y, other.y)
    );
  }

  __contains(x: number, y: number): boolean {
    // With x = 0 and width 10, 0 is inside and 10 is not, so a point on the border of two
    // adjoining rectangles belongs to just one.
    return x >= this.x && y >= this.y && x < this.x + this.width && y < this.y + this.height;
  }

  __containsPoint(point: Point): boolean {
    return this.__contains(point.x, point.y);
  }

  /**
   * Shared edges are allowed here, so a rectangle that is not empty contains itself, although
   * `__contains` rejects its bottom right corner.
   */
  __containsRect(other: Rectangle): boolean {
    return (
      !other.isEmpty() &&
      other.x >= this.x &&
      other.y >= this.y &&
      other.x + other.width <= this.x + this.width &&
      other.y + other.height <= this.y + this.height
    );
  }

  __equals(other: Rectangle): boolean {
    return (
      this.x === other.x &&
      this.y === other.y &&
      this.width === other.width &&
      this.height === other.height
    );
  }

  /**
   * The limit itself still counts, so a range of 0 accepts equal values. Position and size are
   * compared separately, so the right edges may differ by up to twice the range.
   */
  __equalsWithRange(other: Rectangle, range: number): boolean {
    return (
      Math.abs(this.x - other.x) <= range &&
      Math.abs(this.y - other.y) <= range &&
      Math.abs(this.width - other.width) <= range &&
      Math.abs(this.height - other.height) <= range
    );
  }

  /** Writes the bounding box of this rectangle under the matrix; the target may be this one. */
  __transform(target: Rectangle, m: Matrix): void {
    // All products are taken from this rectangle before the target is written, which is what lets
    // both be the same object. With a = 0, b = 1, c = -1, d = 0 and no translation, (0, 0, 10, 20)
    // becomes (-20, 0, 20, 10).
    const ax = m.a * this.x;
    const bx = m.b * this.x;
    const cy = m.c * this.y;
    const dy = m.d * this.y;
    const right = this.x + this.width;
    const bottom = this.y + this.height;
    const aRight = m.a * right;
    const bRight = m.b * right;
    const cBottom = m.c * bottom;
    const dBottom = m.d * bottom;
    // Each axis adds one share of x and one of y, so that the least sum is the sum of the least.
    const left = Math.min(ax, aRight) + Math.min(cy, cBottom);
    const top = Math.min(bx, bRight) + Math.min(dy, dBottom);
    target.x = left + m.tx;
    target.y = top + m.ty;
    // `left` is still without `tx`, so the translation moves the box but does not enter its size.
    // Taking least and greatest values also keeps the size from turning negative when the matrix
    // mirrors.
    target.width = Math.max(ax, aRight) + Math.max(cy, cBottom) - left;
    target.height = Math.max(bx, bRight) + Math.max(dy, dBottom) - top;
  }
}
