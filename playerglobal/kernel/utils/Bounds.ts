/*
 * Keeps an upright box as four edges and works out width and height from them. A new box has its
 * edges at UNSET; the first point puts both edges of an axis on itself, and later points push them
 * apart. Only the lower edge of an axis is tested for UNSET, so both edges of an axis must be set
 * or unset together.
 */
import { register } from "../register";

/** Stands for a coordinate that no point has set yet. */
export const UNSET = 0x8000000;

interface RectangleLike {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** A box that grows with the points it is given. */
export class Bounds {
  xMin: number;
  yMin: number;
  xMax: number;
  yMax: number;

  static {
    register(Bounds, "zovir.__native.utils::Bounds", { plain: true });
  }

  constructor(xMin = UNSET, yMin = UNSET, xMax = UNSET, yMax = UNSET) {
    this.xMin = xMin;
    this.yMin = yMin;
    this.xMax = xMax;
    this.yMax = yMax;
  }

  get width(): number {
    return this.xMax - this.xMin;
  }

  /**
   * Keeps xMin and moves xMax, so the box grows or shrinks on its right side.
   */
  set width(value: number) {
    this.xMax = this.xMin + value;
  }

  get height(): number {
    return this.yMax - this.yMin;
  }

  set height(value: number) {
    this.yMax = this.yMin + value;
  }

  copyFrom(bounds: Bounds): void {
    this.__copyFrom(bounds);
  }

  copyFromRect({ x, y, width, height }: RectangleLike): void {
    this.__setTo(x, y, x + width, y + height);
  }

  /** The left and upper edges belong to the box; edges may be given in either order. */
  contains(x: number, y: number): boolean {
    // With edges 0 and 10, x = 0 gives false !== true and is inside; x = 10 gives false !== false
    // and is outside. Equal edges, unset ones included, hold no point.
    return x < this.xMin !== x < this.xMax && y < this.yMin !== y < this.yMax;
  }

  unionInPlace(bounds: Bounds | null): void {
    // An unset box has equal edges and so counts as empty; without this test its sentinels would
    // be taken for points. Boxes without width or height add nothing either.
    if (bounds === null || bounds.isEmpty()) return;
    this.extendByPoint(bounds.xMin, bounds.yMin);
    this.extendByPoint(bounds.xMax, bounds.yMax);
  }

  extendByPoint(x: number, y: number): void {
    this.extendByX(x);
    this.extendByY(y);
  }

  extendByX(x: number): void {
    // Without this case Math.max would keep the huge sentinel as xMax for good.
    if (this.xMin === UNSET) {
      this.xMin = x;
      this.xMax = x;
      return;
    }
    this.xMin = Math.min(this.xMin, x);
    this.xMax = Math.max(this.xMax, x);
  }

  extendByY(y: number): void {
    if (this.yMin === UNSET) {
      this.yMin = y;
      this.yMax = y;
      return;
    }
    this.yMin = Math.min(this.yMin, y);
    this.yMax = Math.max(this.yMax, y);
  }

  /** Boxes that only touch do not meet. */
  intersects(bounds: Bounds): boolean {
    return (
      this.xMin < bounds.xMax &&
      bounds.xMin < this.xMax &&
      this.yMin < bounds.yMax &&
      bounds.yMin < this.yMax
    );
  }

  isEmpty(): boolean {
    return this.xMax <= this.xMin || this.yMax <= this.yMin;
  }

  /** Width of the upright box around this one turned by an angle. */
  getBaseWidth(angle: number): number {
    // The angle is in radians. A box of 10 by 20 turned by a quarter gets a width of about 20 and
    // a base height of about 10.
    return Math.abs(Math.cos(angle)) * this.width + Math.abs(Math.sin(angle)) * this.height;
  }

  getBaseHeight(angle: number): number {
    return Math.abs(Math.sin(angle)) * this.width + Math.abs(Math.cos(angle)) * this.height;
  }

  setEmpty(): void {
    // Zero is a real coordinate here: extending by (5, 5) afterwards gives a box from 0 to 5,
    // whereas after setToSentinels it gives one from 5 to 5.
    this.__setTo(0, 0, 0, 0);
  }

  setToSentinels(): void {
    this.__setTo(UNSET, UNSET, UNSET, UNSET);
  }

  clone(): Bounds {
    return new Bounds(this.xMin, this.yMin, this.xMax, this.yMax);
  }

  toString(): string {
    return `{ xMin: ${this.xMin}, yMin: ${this.yMin}, xMax: ${this.xMax}, yMax: ${this.yMax} }`;
  }

  __setTo(xMin: number, yMin: number, xMax: number, yMax: number): this {
    this.xMin = xMin;
    this.yMin = yMin;
    this.xMax = xMax;
    this.yMax = yMax;
    return this;
  }

  __copyFrom(bounds: Bounds): this {
    return this.__setTo(bounds.xMin, bounds.yMin, bounds.xMax, bounds.yMax);
  }
}
