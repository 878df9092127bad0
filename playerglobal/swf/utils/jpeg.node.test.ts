/*
 * Checks that wholeJpeg joins scattered pieces into one start, tables and scan, and returns the
 * image itself when there is nothing to join.
 */
import { expect, test } from "vitest";
import { ByteArray } from "../../language/ByteArray";
import { wholeJpeg } from "./jpeg";

const START = "ffd8";
const END = "ffd9";
/**
 * The length 0003 counts its own two bytes, so one byte follows.
 */
const TABLES = "ffdb0003aa";
/**
 * The ffd9 amid the scan data must survive: the search stops at ffda.
 */
const SCAN = "ffc00003bb ffda0003cc 01ff00ffd902 ffd9";

const bytesOf = (hex: string) =>
  new ByteArray().__fromArrayBuffer(
    Uint8Array.from(Buffer.from(hex.replaceAll(" ", ""), "hex")).buffer,
  );

test.each([
  ["tables from elsewhere", START + SCAN, START + TABLES + END],
  ["tables as an image of their own", START + TABLES + END + START + SCAN, ""],
  ["an end in front of the start", END + START + START + TABLES + SCAN, ""],
  ["a plain file", START + TABLES + SCAN, ""],
])("%s", (_, image, tables) => {
  const file = wholeJpeg(bytesOf(image), bytesOf(tables));
  expect(file.__bytes()).toEqual(bytesOf(START + TABLES + SCAN).__bytes());
});

test("a plain file and one of another type are not copied, and no damage holds up the search", () => {
  const plain = bytesOf(START + SCAN);
  expect(wholeJpeg(plain, null)).toBe(plain);
  const gif = bytesOf("474946383761");
  expect(wholeJpeg(gif, null)).toBe(gif);
  // A length of 0 still moves on two bytes, and ffff leaps past the end, so the search finishes.
  for (const hex of ["", "ff", "ffd8ff", "ffd8ffe00000ffe00000", "ffd8ffe0ffff"]) {
    expect(wholeJpeg(bytesOf(hex), null).length).toBeLessThan(20);
  }
});
