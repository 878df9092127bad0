import { EOFError } from "../kernel/errors/EOFError";
import type { int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { SubByteArray } from "./SubByteArray";

/** Adds fields of bits, the most significant first, to the bytes. */
export class BitArray extends SubByteArray {
  /** Low bits of the byte before the position that are still unread, or still free in writing. */
  bitsPending: uint = 0;

  static {
    register(this, "zovir.__native.utils::BitArray", { plain: true });
  }

  /** Reads up to 32 bits, unsigned; `value` ends up in front of them. */
  readBits(count: uint, value: uint = 0): uint {
    const { bytes } = this.__storage;
    const end = this.__start + this._length;
    let at = this.__start + this._position;
    let pending = this.bitsPending;
    let wanted = count;
    let bits = value;
    while (wanted > 0) {
      if (pending === 0) {
        if (at >= end) throw new EOFError("End of file was encountered.");
        at++;
        pending = 8;
      }
      const taken = Math.min(wanted, pending);
      pending -= taken;
      wanted -= taken;
      bits = (bits << taken) | ((bytes[at - 1] >>> pending) & ((1 << taken) - 1));
    }
    this._position = at - this.__start;
    this.bitsPending = pending;
    return bits >>> 0;
  }

  /** Writes the low `count` bits of the value, up to 32. */
  writeBits(count: uint, value: uint): void {
    let left = count;
    while (left > 0) {
      if (this.bitsPending === 0) {
        this.writeByte(0);
        this.bitsPending = 8;
      }
      const taken = Math.min(left, this.bitsPending);
      left -= taken;
      this.bitsPending -= taken;
      const bits = (value >>> left) & ((1 << taken) - 1);
      this.__storage.bytes[this.__start + this._position - 1] |= bits << this.bitsPending;
    }
  }

  /** The next field starts on a fresh byte. */
  resetBitsPending(): void {
    this.bitsPending = 0;
  }

  /** Width of the field that holds every value. */
  calculateMaxBits(signed: boolean, values: readonly int[]): uint {
    let used = 0;
    let highest = 0;
    for (const value of values) {
      const whole = value | 0;
      used |= signed && whole < 0 ? (~whole << 1) | 1 : whole;
      highest = Math.max(highest, whole);
    }
    const width = bitLength(used);
    return signed && highest > 0 && bitLength(highest) >= width ? width + 1 : width;
  }
}

function bitLength(value: number): number {
  return 32 - Math.clz32(value);
}
