/*
 * Exercises compress and uncompress of byte arrays on the native codecs, which have to be started
 * before the tests run. The cases cover round trips and exchange with node:zlib, failures, and a
 * window onto another array.
 */
import { deflateRawSync, deflateSync, inflateRawSync, inflateSync } from "node:zlib";
import { beforeAll, expect, test } from "vitest";
import { startNative } from "../kernel/native/startNative";
import { ByteArray } from "./ByteArray";
import { SubByteArray } from "./SubByteArray";

/**
 * 17 characters repeated 500 times make 8500 bytes, so the compressed form must stay below 850.
 */
const text = "levels and saves ".repeat(500);

beforeAll(async () => {
  await startNative();
});

test.each([
  ["zlib", inflateSync, deflateSync],
  ["deflate", inflateRawSync, deflateRawSync],
  ["lzma", null, null],
])("%s gives back what it took, and speaks with other tools", (algorithm, inflate, deflate) => {
  const array = new ByteArray();
  array.writeUTFBytes(text);
  array.compress(algorithm);
  expect(array.position).toBe(array.length);
  expect(array.length).toBeLessThan(text.length / 10);
  if (inflate) expect(inflate(array.__bytes()).toString()).toBe(text);
  // Swaps in the bytes that node:zlib made, so uncompress is tried on foreign data. LZMA has no
  // counterpart here and reads back its own output.
  if (deflate) array.__fromArrayBuffer(new Uint8Array(deflate(text)).buffer);
  array.uncompress(algorithm);
  expect(array.position).toBe(0);
  expect(array.toString()).toBe(text);
});

test("a failure leaves the bytes as they were", () => {
  const array = new ByteArray();
  // An empty array accepts even an unknown algorithm without throwing.
  array.uncompress("unknown");
  array.writeUTFBytes("not compressed");
  expect(() => array.uncompress()).toThrow(expect.objectContaining({ errorID: 2058 }));
  expect(() => array.uncompress("unknown")).toThrow(expect.objectContaining({ errorID: 2058 }));
  expect(() => array.compress("unknown")).toThrow("There was an error compressing the data.");
  expect([array.toString(), array.position]).toEqual(["not compressed", 0]);
});

test("a window that is decompressed leaves its parent alone", () => {
  const parent = new ByteArray();
  parent.writeByte(1);
  parent.__writeRaw(deflateSync(text));
  const before = parent.toString();
  // Starts behind the byte written first, so the window begins with the compressed data.
  const window = new SubByteArray(parent, 1);
  window.uncompress();
  expect(window.toString()).toBe(text);
  expect(parent.toString()).toBe(before);
});
