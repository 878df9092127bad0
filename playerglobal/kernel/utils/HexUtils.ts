/*
 * Prints a range of a byte array as text for reading, line by line. The range is checked first,
 * then cut into pieces of 16 bytes, each of which becomes an offset, a column of digits and a
 * column of characters.
 */
import type { ByteArray } from "../../language/ByteArray";
import { RangeError } from "../errors/topLevel";
import { register } from "../register";

const BYTES_PER_LINE = 16;
const BYTES_PER_GROUP = 4;
/** Offset, blanks and digits of a full line. */
const LINE_LENGTH = 10 + BYTES_PER_LINE * 3 + BYTES_PER_LINE / BYTES_PER_GROUP;

export class HexUtils {
  static useUpperCase = false;

  static {
    register(HexUtils, "zovir.__native.utils::HexUtils");
  }

  /** A listing with offsets, hexadecimal digits and characters, 16 bytes to a line. */
  static dumpByteArray(bytes: ByteArray, start = 0, end = -1, prefix = ""): string {
    const all = bytes.__bytes();
    // The end is exclusive, and -1 stands for the end of the array. An empty range gives an empty
    // text.
    const last = end === -1 ? all.length : end;
    if (start < 0 || start > all.length) throw new RangeError("Start Index Is Out of Bounds");
    if (last < start || last > all.length) throw new RangeError("End Index Is Out of Bounds");
    let text = "";
    for (let at = start; at < last; at += BYTES_PER_LINE) {
      // Offsets count from the start of the array, not of the range.
      text += prefix + line(at, all.subarray(at, Math.min(at + BYTES_PER_LINE, last)));
    }
    return HexUtils.useUpperCase ? text.toUpperCase() : text;
  }
}

function line(offset: number, bytes: Uint8Array): string {
  let digits = `${hex(offset, 8)}  `;
  let characters = "";
  bytes.forEach((byte, i) => {
    digits += `${hex(byte, 2)} `;
    if (i % BYTES_PER_GROUP === BYTES_PER_GROUP - 1) digits += " ";
    characters += byte >= 32 && byte <= 126 ? String.fromCharCode(byte) : ".";
  });
  // A full line has 10 + 48 + 4 = 62 places before the characters. Five bytes fill only 10 + 15 +
  // 1 = 26, so padding keeps the columns aligned.
  return `${digits.padEnd(LINE_LENGTH)}${characters}\n`;
}

function hex(value: number, length: number): string {
  return value.toString(16).padStart(length, "0");
}
