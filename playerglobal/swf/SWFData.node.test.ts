/*
 * Checks `SWFData` against literal bytes: single formats are read and written, then fields of
 * bits, raw tags, strings without an end and packed bodies are tried. `dataOf` makes the input and
 * `written` collects the output, so expectations can be plain arrays in stored order.
 */
import { inflateSync } from "node:zlib";
import { expect, test } from "vitest";
import { Matrix } from "../display/geometry/Matrix";
import { EOFError } from "../kernel/errors/EOFError";
import { startNative } from "../kernel/native/startNative";
import { ByteArray } from "../language/ByteArray";
import { SWFData } from "./SWFData";

function dataOf(...bytes: number[]): SWFData {
  return new SWFData().__fromArrayBuffer(new Uint8Array(bytes).buffer);
}

function written(write: (data: SWFData) => void): number[] {
  const data = new SWFData();
  write(data);
  return Array.from(data.__bytes());
}

// Each input gets an extra byte 99, so a reader that takes too few or too many bytes fails at the
// second check. FIXED counts in 65536ths: 00 80 07 00 is 0x00078000, or 7.5. FLOAT16 0xc100 has
// exponent 16 - 15 = 1 and fraction 1.25, hence -2.5.
test.each<[string, number[], (data: SWFData) => unknown, unknown]>([
  ["UI16", [0x34, 0x12], (data) => data.readUI16(), 0x1234],
  ["SI16", [0xfe, 0xff], (data) => data.readSI16(), -2],
  ["UI32", [1, 0, 0, 0x80], (data) => data.readUI32(), 0x80000001],
  ["FIXED", [0, 0x80, 7, 0], (data) => data.readFIXED(), 7.5],
  ["FIXED8", [0x80, 0xff], (data) => data.readFIXED8(), -0.5],
  ["FLOAT16", [0, 0xc1], (data) => data.readFLOAT16(), -2.5],
  ["FLOAT16, the smallest", [1, 0], (data) => data.readFLOAT16(), 2 ** -24],
  ["EncodedU32", [0x80, 1], (data) => data.readEncodedU32(), 128],
  ["EncodedU32, long", [255, 255, 255, 255, 15], (data) => data.readEncodedU32(), 0xffffffff],
  ["STRING", [0x41, 0xc3, 0xa9, 0], (data) => data.readString(), "Aé"],
  ["RGB", [0x12, 0x34, 0x56], (data) => data.readRGB(), 0xff123456],
  ["RGBA", [0x12, 0x34, 0x56, 0x78], (data) => data.readRGBA(), 0x78123456],
])("reads %s, and stops behind it", (_, bytes, read, value) => {
  const data = dataOf(...bytes, 99);
  expect(read(data)).toBe(value);
  expect(data.readUI8()).toBe(99);
});

// Near 2047.9 half floats are 1 apart, so it rounds to 2048 and the carry goes into the exponent:
// 0x6800. For tags, type 9 is 9 << 6 = 0x240; length 62 gives 0x27e, while 63 marks the long form
// and needs four more bytes.
test.each<[string, (data: SWFData) => void, number[]]>([
  ["EncodedU32", (data) => data.writeEncodedU32(0xffffffff), [255, 255, 255, 255, 15]],
  ["EncodedU32, short", (data) => data.writeEncodedU32(127), [127]],
  ["RGB", (data) => data.writeRGB(0x78123456), [0x12, 0x34, 0x56]],
  ["RGBA", (data) => data.writeRGBA(0x78123456), [0x12, 0x34, 0x56, 0x78]],
  ["FIXED", (data) => data.writeFIXED(-7.5), [0, 0x80, 0xf8, 0xff]],
  ["FLOAT16", (data) => data.writeFLOAT16(0.1), [0x66, 0x2e]],
  ["FLOAT16, carried", (data) => data.writeFLOAT16(2047.9), [0, 0x68]],
  ["the identity", (data) => data.writeMATRIX(new Matrix()), [0]],
  ["short tag headers", (data) => data.writeTagHeader(9, 62), [0x7e, 2]],
  ["long tag headers", (data) => data.writeTagHeader(9, 63), [0x7f, 2, 63, 0, 0, 0]],
  ["forced ones", (data) => data.writeTagHeader(9, 1, true), [0x7f, 2, 1, 0, 0, 0]],
])("writes %s", (_, write, bytes) => {
  expect(written(write)).toEqual(bytes);
});

test("fields of every width and place come back, signed and unsigned", () => {
  const data = new SWFData();
  const fields: [bits: number, signed: number, unsigned: number][] = [];
  for (let bits = 1; bits <= 32; bits++) {
    for (const seed of [0x9e3779b9, 0x5bd1e995]) {
      // Takes the top `bits` bits of a scrambled number; the next line spreads the highest of them
      // as the sign.
      const value = (Math.imul(seed, bits) >>> 0) >>> (32 - bits);
      fields.push([bits, (value << (32 - bits)) >> (32 - bits), value]);
    }
  }
  for (const [bits, signed, unsigned] of fields) {
    data.writeSB(bits, signed);
    // A field of width 0 writes nothing and reads as 0, whatever value is given.
    data.writeUB(0, 1);
    data.writeUB(bits, unsigned);
  }
  data.position = 0;
  data.bitsPending = 0;
  for (const [bits, signed, unsigned] of fields) {
    expect([data.readSB(bits), data.readUB(0), data.readUB(bits)]).toEqual([signed, 0, unsigned]);
  }
  // The fields fill 2112 bits, or 264 whole bytes, so the position is at the end here. `skipBytes`
  // goes past it without complaint; the next read throws.
  data.skipBytes(1);
  expect(() => data.readUB(1)).toThrow(EOFError);
});

test("whole bytes begin behind a partly used one", () => {
  const data = dataOf(0xff, 0x34, 0x12, 0x80);
  data.readUB(3);
  expect(data.readUI16()).toBe(0x1234);
  expect(data.readUB(1)).toBe(1);
  const bytes = written((to) => {
    to.writeUB(3, 5);
    to.writeUI8(1);
    to.writeUB(1, 1);
  });
  // 5 is 101 in three bits, which stand at the top of the first byte: 0xa0.
  expect(bytes).toEqual([0xa0, 1, 0x80]);
});

test("a raw tag shows the whole tag and leaves the position at its content", () => {
  const data = dataOf(7, 0x7f, 2, 2, 0, 0, 0, 5, 6, 8);
  data.position = 1;
  const { header, bytes } = data.readRawTag();
  expect(header).toMatchObject({ type: 9, contentLength: 2, headerLength: 6 });
  expect(data.readUI8()).toBe(5);
  expect(Array.from(bytes!.__bytes())).toEqual([0x7f, 2, 2, 0, 0, 0, 5, 6]);
});

test("a string without an end is an error, not a longer string", () => {
  // The window ends before the zero, which still exists in the bytes behind it.
  const data = new SWFData(dataOf(65, 66, 0), 0, 2);
  expect(() => data.readString()).toThrow(EOFError);
});

test.each(["zlib", "lzma"])("a body packed with %s follows the header again", async (method) => {
  await startNative();
  const content = "tags ".repeat(2000);
  const body = new ByteArray();
  body.writeUTFBytes(content);
  body.compress(method);
  const file = new SWFData();
  file.writeUTFBytes(method === "lzma" ? "ZWS" : "CWS");
  file.writeUI8(13);
  file.writeUI32(8 + content.length);
  if (method === "lzma") {
    // What `compress` gives for LZMA starts with 13 bytes, five of properties and eight of length.
    // The file keeps the five and states the packed length in front of them instead.
    file.writeUI32(body.length - 13);
    file.writeBytes(body, 0, 5);
    file.writeBytes(body, 13);
  } else {
    file.writeBytes(body);
  }
  file.position = 8;
  file.swfUncompress(method, 8 + content.length);
  expect(file.position).toBe(8);
  expect(file.readUTFBytes(file.bytesAvailable)).toBe(content);
  if (method === "lzma") return;
  file.position = 8;
  file.swfCompress(method);
  expect(inflateSync(file.__bytes().subarray(8)).toString()).toBe(content);
});
