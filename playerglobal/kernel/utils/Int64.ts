/*
 * Computes with 64-bit integers held as a high word with a sign and a low word whose bits count as
 * unsigned. Arithmetic and shifts join the words into a bigint, calculate there and split the
 * result again, which drops whatever lies above 64 bits. Bitwise operations and comparisons work
 * on the words directly. Values do not change; each calculation makes a new one.
 */
import type { int } from "../numbers";
import { register } from "../register";
import { Int32 } from "./Int32";

/** A 64-bit integer with a sign, in two words. */
export class Int64 {
  readonly high: Int32;
  readonly low: Int32;

  static {
    register(Int64, "zovir.__native.types.wide::Int64", { plain: true });
  }

  constructor(high: Int32, low: Int32) {
    this.high = high;
    this.low = low;
  }

  static make(high: int, low: int): Int64 {
    return new Int64(new Int32(high), new Int32(low));
  }

  static ofInt(value: int): Int64 {
    // Fills the high word with the sign: 0 for 5, -1 for -5.
    return Int64.make(value >> 31, value);
  }

  static ofInt32(word: Int32): Int64 {
    return Int64.ofInt(word.x);
  }

  /** Throws when the value does not fit into 32 bits. */
  static toInt(value: Int64): int {
    // The high word must merely repeat the sign of the low one. High 0 with low -1 is 4294967295,
    // which fails because -1 >> 31 is -1.
    if (value.high.x !== value.low.x >> 31) throw "Overflow";
    return value.low.x;
  }

  static getLow(value: Int64): Int32 {
    return value.low;
  }

  static getHigh(value: Int64): Int32 {
    return value.high;
  }

  static add(a: Int64, b: Int64): Int64 {
    return fromBig(toBig(a) + toBig(b));
  }

  static sub(a: Int64, b: Int64): Int64 {
    return fromBig(toBig(a) - toBig(b));
  }

  static mul(a: Int64, b: Int64): Int64 {
    return fromBig(toBig(a) * toBig(b));
  }

  /** Rounds toward zero. */
  static div(a: Int64, b: Int64): Int64 {
    // A divisor of zero makes bigint throw a RangeError, here as in mod and divMod, whereas Int32
    // gives 0.
    return fromBig(toBig(a) / toBig(b));
  }

  /** The rest of `div`: it has the sign of the first number. */
  static mod(a: Int64, b: Int64): Int64 {
    return fromBig(toBig(a) % toBig(b));
  }

  /** Divides numbers without a sign. */
  static divMod(dividend: Int64, divisor: Int64): { quotient: Int64; modulus: Int64 } {
    const a = toUnsigned(dividend);
    const b = toUnsigned(divisor);
    // A quotient of 2 ** 63 or more keeps its bits but reads as negative through the methods that
    // heed the sign.
    return { quotient: fromBig(a / b), modulus: fromBig(a % b) };
  }

  static shl(value: Int64, count: int): Int64 {
    return fromBig(toBig(value) << shiftOf(count));
  }

  static shr(value: Int64, count: int): Int64 {
    return fromBig(toBig(value) >> shiftOf(count));
  }

  static ushr(value: Int64, count: int): Int64 {
    // Starting from the unsigned value brings zeros in from the left: -1 shifted by 60 gives 15.
    return fromBig(toUnsigned(value) >> shiftOf(count));
  }

  static and(a: Int64, b: Int64): Int64 {
    return new Int64(a.high.and(b.high), a.low.and(b.low));
  }

  static or(a: Int64, b: Int64): Int64 {
    return new Int64(a.high.or(b.high), a.low.or(b.low));
  }

  static xor(a: Int64, b: Int64): Int64 {
    return new Int64(a.high.xor(b.high), a.low.xor(b.low));
  }

  static neg(value: Int64): Int64 {
    // The smallest number, -(2 ** 63), has no positive partner and wraps to itself.
    return fromBig(-toBig(value));
  }

  static isNeg(value: Int64): boolean {
    return value.high.isNeg();
  }

  static isZero(value: Int64): boolean {
    return value.high.isZero() && value.low.isZero();
  }

  /** Its sign orders the two numbers. */
  static compare(a: Int64, b: Int64): number {
    // Equal high words give 0, and only then do the low words decide. They carry no sign of their
    // own, hence ucompare.
    return Int32.compare(a.high, b.high) || Int32.ucompare(a.low, b.low);
  }

  /** As `compare`, for numbers without a sign. */
  static ucompare(a: Int64, b: Int64): number {
    return Int32.ucompare(a.high, b.high) || Int32.ucompare(a.low, b.low);
  }

  toString(): string {
    return String(toBig(this));
  }
}

function toBig({ high, low }: Int64): bigint {
  // Without >>> 0 a negative low word would set all the bits of the high one: high 0 and low -1
  // would read as -1 instead of 4294967295.
  return (BigInt(high.x) << 32n) | BigInt(low.x >>> 0);
}

function toUnsigned(value: Int64): bigint {
  return BigInt.asUintN(64, toBig(value));
}

function fromBig(value: bigint): Int64 {
  // asIntN takes the lowest 32 bits of each half as a number with a sign, so the conversion to
  // Number is exact.
  return Int64.make(Number(BigInt.asIntN(32, value >> 32n)), Number(BigInt.asIntN(32, value)));
}

function shiftOf(count: int): bigint {
  // Keeps the count from 0 to 63: 64 shifts by nothing and -1 by 63. A negative bigint count would
  // shift the other way.
  return BigInt(count & 63);
}
