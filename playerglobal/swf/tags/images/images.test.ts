/*
 * Tests the image tags from raw tag content to the colours of the finished bitmap. Lossless
 * content is written out as bytes and compressed here; JPEG files are made on a canvas, and one is
 * split into tables and image. The tests also check what happens to the encoded bytes after
 * success and after failure. The decoder module is imported only for its side effects.
 */
import { beforeAll, expect, test } from "vitest";
import { startNative } from "../../../kernel/native/startNative";
import { ByteArray } from "../../../language/ByteArray";
import "../../../render/bitmap/imageDecoder";
import type { BitmapData } from "../../../render/bitmap/BitmapData";
import { openContext } from "../../../render/testing";
import { SWFData } from "../../SWFData";
import { SWFTagFactory } from "../SWFTagFactory";
import type { TagDefineBits } from "./TagDefineBits";
import { TagDefineBitsJPEG3 } from "./TagDefineBitsJPEG3";
import type { TagDefineBitsLossless } from "./TagDefineBitsLossless";

beforeAll(async () => {
  await startNative();
  openContext(2, 64, 64);
});

/**
 * The format that CompressionStream calls "deflate" has the zlib wrapper, which the tags expect.
 */
async function deflated(bytes: readonly number[]): Promise<number[]> {
  const packed = new Blob([Uint8Array.from(bytes)])
    .stream()
    .pipeThrough(new CompressionStream("deflate"));
  return [...new Uint8Array(await new Response(packed).arrayBuffer())];
}

/**
 * Makes a tag by its type number and lets it read the whole content, as for a file of version 9.
 */
function parse(type: number, content: readonly number[]) {
  const data = new SWFData().__fromArrayBuffer(Uint8Array.from(content).buffer);
  const tag = new SWFTagFactory().create(type, content.length);
  tag.parse(data, content.length, 9);
  return tag;
}

/**
 * Rows of ARGB values in hex without leading zeros, so a fully transparent pixel is "0".
 */
const colorsOf = (bitmap: BitmapData) =>
  Array.from({ length: bitmap.height }, (_, y) =>
    Array.from({ length: bitmap.width }, (__, x) => bitmap.getPixel32(x, y).toString(16)),
  );

const RED = [255, 0, 0];
const BLUE = [0, 0, 255];

// Each case gives a tag type, the head after the ID, the pixels before compression and the
// expected rows. In the first, the head means format 3, 3 by 2 pixels and 2 colours. Each row has
// three indices and a 99 as filler; index 7 lies outside the table and becomes opaque black. In
// the last, data for the second pixel is lacking, which gives 0.
test.each<[string, number, number[], number[], string[][]]>([
  [
    "colours of a table, rows filled up to whole words",
    20,
    [3, 3, 0, 2, 0, 1],
    [...RED, ...BLUE, 0, 1, 0, 99, 1, 1, 7, 99],
    [
      ["ffff0000", "ff0000ff", "ffff0000"],
      ["ff0000ff", "ff0000ff", "ff000000"],
    ],
  ],
  [
    "15 bits",
    20,
    [4, 1, 0, 2, 0],
    [0x7c, 0x00, 9, 9, 0x03, 0xff, 9, 9],
    [["ffff0000"], ["ff00ffff"]],
  ],
  [
    "24 bits",
    20,
    [5, 2, 0, 1, 0],
    [0x80, 0x11, 0x22, 0x33, 0, 0xff, 0, 0],
    [["ff112233", "ffff0000"]],
  ],
  [
    "a table with alpha, premultiplied",
    36,
    [3, 2, 0, 1, 0, 1],
    [255, 0, 0, 255, 0, 51, 0, 51, 1, 0, 0, 0],
    [["3300ff00", "ffff0000"]],
  ],
  ["32 bits, cut short", 36, [5, 2, 0, 1, 0], [51, 0, 0, 51], [["330000ff", "0"]]],
])("lossless: %s", async (_, type, head, pixels, colors) => {
  // The leading 1, 0 is the ID 1, low byte first.
  const tag = parse(type, [1, 0, ...head, ...(await deflated(pixels))]) as TagDefineBitsLossless;
  const bitmap = tag.getInstance();
  expect(colorsOf(bitmap)).toEqual(colors);
  expect(tag.getInstance()).toBe(bitmap);
  // Decoding has freed the compressed bytes, so the tag can no longer be written.
  expect(() => tag.publish(new SWFData(), 9)).toThrow("The data of character 1 was freed");
});

test("damaged pixels are reported each time", () => {
  const tag = parse(20, [1, 0, 5, 1, 0, 1, 0, 9, 9, 9]) as TagDefineBitsLossless;
  // The second round shows that a failed attempt keeps the bytes and does not fall back to the
  // placeholder.
  for (let i = 0; i < 2; i++) expect(() => tag.getInstance()).toThrow("decompressing");
});

async function jpeg(color: string): Promise<number[]> {
  const canvas = new OffscreenCanvas(8, 8);
  const pen = canvas.getContext("2d")!;
  pen.fillStyle = color;
  pen.fillRect(0, 0, 8, 8);
  const blob = await canvas.convertToBlob({ type: "image/jpeg", quality: 1 });
  return [...new Uint8Array(await blob.arrayBuffer())];
}

/** Splits a file into its tables and the rest, as the oldest kind of images is stored. */
function splitTables(file: readonly number[]): { tables: number[]; image: number[] } {
  // Both parts begin with the marker that starts a JPEG, so each can stand as a file.
  const tables: number[] = [0xff, 0xd8];
  const image: number[] = [0xff, 0xd8];
  let at = 2;
  // Stops at the start of the scan, because the coded data after it is not divided into segments
  // with lengths.
  while (file[at + 1] !== 0xda) {
    // A segment's length counts its own two bytes but not the marker: at 2, a length of 67 ends at
    // 71.
    const end = at + 2 + file[at + 2] * 256 + file[at + 3];
    // 0xdb marks quantization tables and 0xc4 Huffman tables.
    const isTable = file[at + 1] === 0xdb || file[at + 1] === 0xc4;
    (isTable ? tables : image).push(...file.slice(at, end));
    at = end;
  }
  return { tables: [...tables, 0xff, 0xd9], image: [...image, ...file.slice(at)] };
}

test("an image without its tables gets them from their own tag", async () => {
  const { tables, image } = splitTables(await jpeg("#ff0000"));
  const tag = parse(6, [1, 0, ...image]) as TagDefineBits;
  tag.jpegTablesTag = parse(8, tables) as TagDefineBits["jpegTablesTag"];
  // Before decoding there is only the placeholder, one pixel wide.
  const waiting = tag.getInstance();
  expect([waiting.width, waiting.getPixel32(0, 0)]).toEqual([1, 0x66000000]);
  const ends: string[] = [];
  tag.decode(({ type }) => ends.push(type));
  // Checked without waiting, so the callback must have run before decode returned.
  expect(ends).toEqual(["complete"]);
  // JPEG is lossy; each colour channel may be off by one.
  expect(tag.getInstance().getPixel32(4, 4).toString(16)).toMatch(/^fff[ef]0[01]0[01]$/);
  expect(String(tag)).toBe("[06:DefineBits] ID: 1, BitmapLength: 0");
});

test("a JPEG with an alpha plane, and one that cannot be read", async () => {
  const bytes = (values: readonly number[]) =>
    new ByteArray().__fromArrayBuffer(Uint8Array.from(values).buffer);
  // One alpha for each of the 8 by 8 pixels: the upper four rows are opaque, the lower four
  // transparent.
  const alpha = await deflated(Array.from({ length: 64 }, (_, i) => (i < 32 ? 255 : 0)));
  const tag = TagDefineBitsJPEG3.create(1, bytes(await jpeg("#0000ff")), bytes(alpha));
  tag.decode();
  const image = tag.getInstance();
  expect([image.getPixel32(0, 0) >>> 24, image.getPixel32(0, 7)]).toEqual([255, 0]);

  // The first two bytes make it count as a JPEG, but what follows cannot be decoded.
  const broken = TagDefineBitsJPEG3.create(2, bytes([0xff, 0xd8, 0xff, 0xda, 1, 2]));
  const ends: string[] = [];
  broken.decode(
    () => ends.push("complete"),
    ({ type }) => ends.push(type),
  );
  expect(ends).toEqual(["ioError"]);
  expect(broken.getInstance().width).toBe(1);
});
