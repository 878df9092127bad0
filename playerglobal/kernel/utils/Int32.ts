/*
 * Wraps a 32-bit integer with a sign in an object that does not change: operations compute on
 * plain numbers and hand the result to the constructor, which cuts it to 32 bits.
 */
import type { int } from "../numbers";
import { register } from "../register";

/** One word of an `Int64`. */
export class Int32 {
  readonly x: int;

  static {
    register(Int32, "zovir.__native.types.wide::Int32", { plain: true });
  }

  constructor(x: int) {
    // Wraps around on overflow, drops fractions and turns NaN and infinities into 0.
    this.x = x | 0;
  }

  static make(high16: int, low16: int): Int32 {
    // low16 must lie between 0 and 65535, or its upper bits would mix into the high half.
    return new Int32((high16 << 16) | low16);
  }

  static neg(value: Int32): Int32 {
    return new Int32(-value.x);
  }

  static complement(value: Int32): Int32 {
    return new Int32(~value.x);
  }

  /** Its sign orders the two words. */
  static compare(a: Int32, b: Int32): number {
    // The difference may need more than 32 bits, so it stays a plain number; wrapped, it could
    // change its sign.
    return a.x - b.x;
  }

  /** As `compare`, for words without a sign. */
  static ucompare(a: Int32, b: Int32): number {
    return (a.x >>> 0) - (b.x >>> 0);
  }

  ofInt(): Int32 {
    return this;
  }

  toInt(): int {
    return this.x;
  }

  add(other: Int32): Int32 {
    return new Int32(this.x + other.x);
  }

  sub(other: Int32): Int32 {
    return new Int32(this.x - other.x);
  }

  mul(other: Int32): Int32 {
    // A plain product can exceed 2 ** 53 and lose its lowest bits; Math.imul keeps them exact.
    return new Int32(Math.imul(this.x, other.x));
  }

  div(other: Int32): Int32 {
    // The constructor rounds toward zero: -7 / 2 gives -3. Division by zero gives 0.
    return new Int32(this.x / other.x);
  }

  mod(other: Int32): Int32 {
    return new Int32(this.x % other.x);
  }

  and(other: Int32): Int32 {
    return new Int32(this.x & other.x);
  }

  or(other: Int32): Int32 {
    return new Int32(this.x | other.x);
  }

  xor(other: Int32): Int32 {
    return new Int32(this.x ^ other.x);
  }

  shl(count: int): Int32 {
    return new Int32(this.x << count);
  }

  shr(count: int): Int32 {
    return new Int32(this.x >> count);
  }

  ushr(count: int): Int32 {
    // -1 shifted by 28 gives 15; shifted by 0 it wraps back to -1.
    return new Int32(this.x >>> count);
  }

  isNeg(): boolean {
    return this.x < 0;
  }

  isZero(): boolean {
    return this.x === 0;
  }
}
