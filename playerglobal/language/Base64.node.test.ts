/*
 * Compares both directions with Node's `Buffer`, then fixes where decoding stops and how much room
 * a heap must offer.
 */
import { expect, test } from "vitest";
import { decodeBase64, decodeBase64Into, encodeBase64 } from "../kernel/base64";
import { Base64 } from "./Base64";
import { ByteArray } from "./ByteArray";

test("agrees with the platform for every length of the last group", () => {
  for (let length = 0; length < 70; length++) {
    const bytes = Uint8Array.from({ length }, (_, i) => i * 37 + length);
    const text = Buffer.from(bytes).toString("base64");
    expect(encodeBase64(bytes)).toBe(text);
    expect(decodeBase64(text)).toEqual(bytes);
    const array = new ByteArray().__fromArrayBuffer(bytes.buffer);
    expect(Base64.encode(array)).toBe(text);
    expect(Array.from(Base64.decode(text).__bytes())).toEqual([...bytes]);
  }
});

test("stops at the first character outside the alphabet", () => {
  const cut = Base64.decode("QU JD");
  expect([cut.length, cut.position]).toEqual([1, 0]);
  // After padding `decode` leaves the position at 4, behind the four letters it wrote first,
  // although only two bytes remain.
  const padded = Base64.decode("QUI=");
  expect([padded.length, padded.position]).toEqual([2, 4]);
});

test("decodes into a heap only what fits", () => {
  const heap = new Uint8Array(5).fill(9);
  decodeBase64Into("QQ==", heap, 1, 2);
  expect([...heap]).toEqual([9, 9, 9, 9, 9]);
  // Four letters need room for three bytes even when padded: with 2 nothing is written, with 3
  // come 65 and two zeros.
  decodeBase64Into("QQ==", heap, 1, 3);
  expect([...heap]).toEqual([9, 65, 0, 0, 9]);
});
