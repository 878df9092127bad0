/*
 * Sends 500 fields through a `BitArray` and back, the same ones in every run because the seed is
 * fixed, then checks resets and widths.
 */
import { expect, test } from "vitest";
import { BitArray } from "./BitArray";

test("fields come back as they were written, across bytes", () => {
  let seed = 1;
  const next = () => {
    seed = (Math.imul(seed, 1103515245) + 12345) >>> 0;
    return seed;
  };
  const fields = Array.from({ length: 500 }, () => {
    const width = next() % 33;
    // Width 0 stands apart because a shift by 32 shifts by nothing and would leave the whole
    // number.
    return { width, value: width === 0 ? 0 : next() >>> (32 - width) };
  });
  const array = new BitArray();
  let bits = "";
  for (const { width, value } of fields) {
    array.writeBits(width, value);
    if (width > 0) bits += value.toString(2).padStart(width, "0");
  }
  const written = Array.from(array.__bytes(), (byte) => byte.toString(2).padStart(8, "0")).join("");
  expect(written.startsWith(bits)).toBe(true);
  expect(written.length - bits.length).toBe(array.bitsPending);
  array.position = 0;
  array.resetBitsPending();
  expect(fields.map(({ width }) => array.readBits(width))).toEqual(fields.map((f) => f.value));
});

test("a reset starts the next field on a fresh byte", () => {
  const array = new BitArray().__fromArrayBuffer(new Uint8Array([0xa5, 0x3c, 0xff]).buffer);
  // The bits are 10100101 00111100: the first three, 101, make 5, and the next seven, 0010100,
  // make 20.
  expect([array.readBits(3), array.readBits(7)]).toEqual([5, 20]);
  array.resetBitsPending();
  expect(array.readBits(4, 1)).toBe(0x1f);
});

// A signed field needs a sign bit: 3 takes 2 bits unsigned but 3 signed, and −4 also fits in 3.
test.each([
  [false, [5, 2], 3],
  [false, [0], 0],
  [true, [3], 3],
  [true, [-4], 3],
  [true, [-1], 1],
  [true, [0, 0], 0],
  [true, [-9, 7], 5],
  [false, [0xffffffff], 32],
])("width, signed %s, of %j is %i", (signed, values, width) => {
  expect(new BitArray().calculateMaxBits(signed, values)).toBe(width);
});
