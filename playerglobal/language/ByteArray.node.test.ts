/*
 * Checks `ByteArray` and its windows by what the bytes look like after each operation. Numbers and
 * texts are written and read back, storage is watched while it grows, and refused calls must leave
 * the content untouched. The window tests change parent and window in turn, to show which bytes
 * the two share and where the window ends.
 */
import { expect, test } from "vitest";
import { EOFError } from "../kernel/errors/EOFError";
import { MemoryError } from "../kernel/errors/MemoryError";
import { RangeError } from "../kernel/errors/topLevel";
import { ByteArray } from "./ByteArray";
import { SubByteArray } from "./SubByteArray";

const bytesOf = (array: ByteArray) => Array.from(array.__bytes());

/**
 * The storage is exactly as long as the content here, so the first write past the end has to grow
 * it.
 */
function arrayOf(...bytes: number[]): ByteArray {
  return new ByteArray().__fromArrayBuffer(new Uint8Array(bytes).buffer);
}

test.each(["bigEndian", "littleEndian"])("numbers travel in %s order", (endian) => {
  const array = new ByteArray();
  array.endian = endian;
  array.writeShort(-2);
  array.writeInt(-3);
  array.writeUnsignedInt(0xfffffffd);
  array.writeFloat(1.5);
  array.writeDouble(Math.PI);
  array.writeUTF("é");
  const view = new DataView(array.buffer);
  const little = endian === "littleEndian";
  // The short takes bytes 0 and 1, so the int starts at 2; after it come an unsigned int and a
  // float, which puts the double at 14.
  expect(view.getInt32(2, little)).toBe(-3);
  expect(view.getFloat64(14, little)).toBe(Math.PI);
  array.position = 0;
  expect(array.readUnsignedShort()).toBe(0xfffe);
  expect(array.readInt()).toBe(-3);
  expect(array.readUnsignedInt()).toBe(0xfffffffd);
  expect(array.readFloat()).toBe(1.5);
  expect(array.readDouble()).toBe(Math.PI);
  expect(array.readUTF()).toBe("é");
  expect(() => array.readByte()).toThrow(EOFError);
});

test("storage doubles, or grows exactly when fixed", () => {
  const array = new ByteArray();
  array.writeByte(1);
  expect(array._dataView.byteLength).toBe(ByteArray.DEFAULT_ARRAY_BUFFER_LENGTH);
  array.length = ByteArray.DEFAULT_ARRAY_BUFFER_LENGTH + 1;
  expect(array._dataView.byteLength).toBe(2 * ByteArray.DEFAULT_ARRAY_BUFFER_LENGTH);
  const fixed = new ByteArray().__fixed(true);
  fixed.length = 3;
  expect(fixed.buffer.byteLength).toBe(3);
  expect(fixed._dataView.byteLength).toBe(3);
});

test("a text that is too long for its length field changes nothing", () => {
  const array = arrayOf(1, 2, 3);
  // Each € takes three bytes, so the text needs 90,000, more than the 65,535 that the length field
  // can count.
  expect(() => array.writeUTF("€".repeat(30_000))).toThrow(RangeError);
  expect([...bytesOf(array), array.position]).toEqual([1, 2, 3, 0]);
});

test("a length that no memory holds is refused, and changes nothing", () => {
  const array = arrayOf(1, 2, 3);
  const changes = [
    () => (array.length = -1),
    () => {
      // The setter turns −1 into 4294967295, so the write asks for a length of 2 ** 32 and is
      // refused before any byte changes.
      array.position = -1;
      array.writeByte(1);
    },
  ];
  for (const change of changes) {
    expect(change).toThrow(MemoryError);
    expect(bytesOf(array)).toEqual([1, 2, 3]);
  }
});

test("a shortened array shows zeros when it is lengthened again", () => {
  const array = arrayOf(1, 2, 3, 4);
  array.length = 2;
  // Index 2 is skipped, so it shows what shortening left there: a zero, not the old 3.
  array.position = 3;
  array.writeByte(9);
  expect(bytesOf(array)).toEqual([1, 2, 0, 9]);
});

test.each([
  ["iso-8859-1", "é", [0xe9]],
  ["utf-8", "é", [0xc3, 0xa9]],
  ["shift_jis", "aあ", [0x61, 0x82, 0xa0]],
  ["windows-1251", "Ж€", [0xc6, 0x88]],
  ["utf-16le", "é", [0xe9, 0]],
  ["latin1", "あ", [0x3f]],
])("writes and reads %s", (label, text, bytes) => {
  const array = new ByteArray();
  array.writeMultiByte(text, label);
  expect(bytesOf(array)).toEqual(bytes);
  array.position = 0;
  // Latin-1 has no あ and writes `?` (0x3f) for it, so that row cannot give its text back.
  expect(array.readMultiByte(bytes.length, label)).toBe(bytes[0] === 0x3f ? "?" : text);
});

test("bytes are copied within one array and between arrays", () => {
  const array = arrayOf(1, 2, 3, 4, 5);
  array.position = 1;
  // Without a length the four bytes left, 2 to 5, go to index 3. The array is its own target and
  // grows to 7, so `readBytes` must take its source from the storage after the growth.
  array.readBytes(array, 3);
  expect(bytesOf(array)).toEqual([1, 2, 3, 2, 3, 4, 5]);
  const target = new ByteArray();
  target.writeBytes(array, 5);
  target.writeBytes(array, 0, 1);
  expect(bytesOf(target)).toEqual([4, 5, 1]);
});

test("a window shares its parent's bytes, also after the parent has grown", () => {
  const parent = arrayOf(...Array(20).keys());
  parent.position = 2;
  const window = new SubByteArray(parent, 10, 20);
  window.position = 3;
  expect(window.readMultiByte(4, "iso-8859-1")).toBe("\r\x0e\x0f\x10");
  expect([window.position, parent.position]).toEqual([7, 2]);
  // The 20 bytes are replaced by a larger block; the window must find the new one, or it would
  // miss the 77 written next.
  parent.length = 5000;
  parent.__set(11, 77);
  expect(window.__get(1)).toBe(77);
  window.__set(0, 66);
  expect(parent.__get(10)).toBe(66);
  expect(window.__get(10)).toBeUndefined();
  expect(window.buffer.byteLength).toBe(10);
  // Its start counts from the window, not the parent: 10 + 1 is index 11, where the 77 is.
  const inner = new SubByteArray(window, 1, 3);
  expect(inner.readUnsignedByte()).toBe(77);
});

test("a window never writes outside of itself", () => {
  const parent = arrayOf(1, 2, 3, 4);
  const window = new SubByteArray(parent, 1, 3);
  window.position = 1;
  // The window holds two bytes and the position is 1, so a short would reach one byte into the
  // parent's rest.
  expect(() => window.writeShort(0)).toThrow(RangeError);
  expect(() => window.__set(-1, 0)).toThrow(RangeError);
  window.position = 2;
  // From here on nothing throws, whether writing at the end, clearing or taking another buffer,
  // but the parent must still keep its four bytes.
  window.writeBytes(arrayOf(9));
  window.clear();
  window.__fromArrayBuffer(new ArrayBuffer(8));
  window.writeInt(-1);
  expect(bytesOf(parent)).toEqual([1, 2, 3, 4]);
});
