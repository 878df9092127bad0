/*
 * Defines the tests of the codec module once, for any environment that can supply a function to
 * read fixtures. Expected pictures are computed from a list of block colours and compared with
 * what the decoder gives for each format. Further tests send data through the encoders and
 * compressors and back, feed in damaged files and oversized claims, and check the heap's report.
 * The tests share one module and its heap, so each must free its blocks: later ones compare exact
 * usage and counts.
 */
import { beforeAll, describe, expect, test } from "vitest";
import { ASM } from "./ASM";
import { ASMMemOwner } from "./ASMMemOwner";
import type { BufferResult, NativeModule } from "./contract";
import { startNative } from "./startNative";

/**
 * Neither side is a multiple of 8, so the last blocks are cut: columns of 8, 8 and 4 pixels, rows
 * of 8, 8 and 5. That makes nine blocks, one for each colour.
 */
const WIDTH = 20;
const HEIGHT = 21;

type Colour = readonly [red: number, green: number, blue: number, alpha: number];
/** The same colours as in `fixtures/make.sh`. */
const COLOURS = [
  [200, 40, 30],
  [30, 160, 60],
  [40, 70, 190],
  [230, 200, 50],
  [255, 255, 255],
  [0, 0, 0],
  [128, 128, 128],
  [240, 120, 200],
  [90, 30, 10],
] as const;
const opaque = (i: number): Colour => [...COLOURS[i], 255];
/**
 * Alpha falls from 255 to 15 and stays above 0, so every block still has a visible colour to
 * compare.
 */
const translucent = (i: number): Colour => [...COLOURS[i], 255 - 30 * i];
const grey = (i: number): Colour => [30 * i, 30 * i, 30 * i, 255];
/**
 * Grey and alpha rise together, from a fully transparent block 0 to 240 in block 8.
 */
const greyAlpha = (i: number): Colour => [30 * i, 30 * i, 30 * i, 30 * i];

/** Blocks of 8 × 8 pixels, so that lossy formats keep them too. */
function picture(colour: (block: number) => Colour): Uint8Array {
  const pixels: number[] = [];
  for (let y = 0; y < HEIGHT; y++) {
    // The block number counts along the rows: the pixel at x = 17, y = 9 lies in block 2 + 3 × 1 =
    // 5.
    for (let x = 0; x < WIDTH; x++) pixels.push(...colour((x >> 3) + 3 * (y >> 3)));
  }
  return new Uint8Array(pixels);
}

/**
 * The tolerance is the greatest difference allowed in a channel: 0 where the format keeps colours
 * exactly, 4 for JPEG.
 */
const pictures: readonly [file: string, colours: (block: number) => Colour, tolerance: number][] = [
  ["rgb.png", opaque, 0],
  ["rgb16.png", opaque, 0],
  ["palette.png", opaque, 0],
  ["gray.png", grey, 0],
  ["gray-alpha.png", greyAlpha, 0],
  ["rgba.png", translucent, 0],
  ["interlaced.png", translucent, 0],
  ["baseline.jpg", opaque, 4],
  ["progressive.jpg", opaque, 4],
  ["cmyk.jpg", opaque, 4],
  ["gray.jpg", grey, 4],
  ["plain.gif", opaque, 0],
  ["interlaced.gif", opaque, 0],
  ["animated.gif", opaque, 0],
  ["rgb.jxr", opaque, 0],
  ["rgba.jxr", translucent, 0],
];

/**
 * Walks the first array alone, so a shorter first array would go unnoticed; callers that need it
 * check the length before. Where the second is shorter, the result is NaN and the comparison
 * fails.
 */
function greatestDifference(a: Uint8Array, b: Uint8Array): number {
  return a.reduce((most, value, i) => Math.max(most, Math.abs(value - b[i])), 0);
}

/** One pixel of canvas, and on it a black square that is packed as tightly as the format allows. */
function plainGif(side: number): Uint8Array {
  // GIF's codes for a code size of 2 bits: 4 clears the table, 5 ends the data, 6 is the first
  // free entry, and 12 bits end at 4095.
  const [clear, first, last] = [4, 6, 4095];
  const data: number[] = [];
  let bits = 0;
  let held = 0;
  const write = (code: number): void => {
    // GIF packs codes from the lowest bit up, so a new code goes above the bits still waiting.
    held |= code << bits;
    // A code takes as many bits as its value needs, at least 3: 7 takes 3 and 8 takes 4. This fits
    // the reader's growing code width, because each code written is the very entry the reader is
    // about to add.
    bits += Math.max(3, 32 - Math.clz32(code));
    for (; bits >= 8; bits -= 8, held >>= 8) data.push(held & 0xff);
  };
  write(clear);
  // The first pixel, in colour 0, which is black; the runs grow from it.
  write(0);
  // Each code repeats the run before it and adds a pixel.
  for (let code = first, pixels = 1; pixels < side * side; code = Math.min(code + 1, last)) {
    write(code);
    // Code 6 stands for 2 pixels, 7 for 3 and 8 for 4, so after code 8 there are 1 + 2 + 3 + 4 =
    // 10. From 4095 on, each code adds 4091.
    pixels += code - clear;
  }
  // Writes out the bits left over, with two zero bytes behind them.
  data.push(held & 0xff, 0, 0);
  // GIF stores 16-bit numbers low byte first: 8200 becomes 0x08, 0x20.
  const word = (value: number) => [value & 0xff, value >> 8];
  // A canvas of 1 × 1, the flag for a global table of two colours, and the table itself, black and
  // white. The byte 0x2c then opens an image at position 0, 0.
  const head = [...word(1), ...word(1), 0x80, 0, 0, 0, 0, 0, 255, 255, 255];
  const file = [...new TextEncoder().encode("GIF89a"), ...head, 0x2c, 0, 0, 0, 0];
  // The image has its own size, far beyond the canvas; the closing 2 is the code size on which the
  // clear code 4 rests.
  file.push(...word(side), ...word(side), 0, 2);
  // Data goes in blocks of at most 255 bytes, since one byte tells each block's length.
  for (let at = 0; at < data.length; at += 255) {
    const block = data.slice(at, at + 255);
    file.push(block.length, ...block);
  }
  // The empty block ends the image data, and 0x3b ends the file.
  return new Uint8Array([...file, 0, 0x3b]);
}

/** The module's contract, for the page and for Node. */
export function testCodecs(readFixture: (name: string) => Promise<Uint8Array>): void {
  let module: NativeModule;
  beforeAll(async () => {
    module = await startNative();
  });

  // Answers the start of the whole block, not of the bytes, so that the address can be freed. The
  // room before and after is left unwritten.
  function put(bytes: Uint8Array, before = 0, after = 0): number {
    const address = ASM.getBuffer(before + bytes.length + after, ASMMemOwner.OWNER_TMP);
    module.HEAPU8.set(bytes, address + before);
    return address;
  }

  /** Copies a result out and frees it, as callers do. */
  function collect(address: number, size: number, offset = 0): Uint8Array {
    const bytes = module.HEAPU8.slice(address + offset, address + offset + size);
    ASM.freeBuffer(address);
    return bytes;
  }

  function unpacked(result: BufferResult): Uint8Array | null {
    // A failed call reports address 0, so there is nothing to free here.
    if (result.errorCode !== 0) return null;
    const { resultBuffer, resultBufferDataOffset, resultBufferDataSize } = result;
    return collect(resultBuffer, resultBufferDataSize, resultBufferDataOffset);
  }

  function decoded(bytes: Uint8Array): Uint8Array | null {
    const address = put(bytes);
    const result = module.decode(address, bytes.length);
    // The result lies in a block of its own, so the input can go before the pixels are read.
    ASM.freeBuffer(address);
    return result.decodedResult ? collect(result.decodedData, result.decodedDataSize) : null;
  }

  test.each(pictures)("reads %s", async (file, colours, tolerance) => {
    const bytes = await readFixture(file);
    const address = put(bytes);
    expect(module.decodeHead(address, bytes.length)).toEqual({
      decodedHeadResult: true,
      width: WIDTH,
      height: HEIGHT,
    });
    ASM.freeBuffer(address);
    const pixels = decoded(bytes);
    // Checks the length first, because the comparison below would accept a picture that ends
    // early.
    expect(pixels).toHaveLength(WIDTH * HEIGHT * 4);
    expect(greatestDifference(pixels!, picture(colours))).toBeLessThanOrEqual(tolerance);
  });

  test("reads a JPEG as films keep it: stray markers in front, tables apart", async () => {
    const file = await readFixture("baseline.jpg");
    const tables = [0xff, 0xd8];
    const rest = [0xff, 0xd8];
    let at = 2;
    // Walks the segments after the start marker until 0xda, where the scan begins.
    for (let end = at; file[at + 1] !== 0xda; at = end) {
      // The length is stored high byte first and counts its own two bytes but not the marker's: 0,
      // 67 makes a segment of 2 + 67 = 69 bytes.
      end = at + 2 + file[at + 2] * 256 + file[at + 3];
      // 0xdb marks quantization tables and 0xc4 Huffman tables.
      const isTable = file[at + 1] === 0xdb || file[at + 1] === 0xc4;
      (isTable ? tables : rest).push(...file.subarray(at, end));
    }
    // An end and a start marker come first, then the tables as a stream of their own, then a
    // second stream with the other segments and the scan.
    const kept = [0xff, 0xd9, 0xff, 0xd8, ...tables, 0xff, 0xd9, ...rest, ...file.subarray(at)];
    expect(decoded(new Uint8Array(kept))).toEqual(decoded(file));
  });

  test("writes pictures that it reads again", () => {
    // Opaque colours are the same premultiplied or straight, so the input can be compared directly
    // with what is decoded.
    const pixels = picture(opaque);
    const address = put(pixels);
    const { length } = pixels;
    const results = [
      module.encodePNG(address, length, WIDTH, HEIGHT),
      module.encodeJPEG(address, length, WIDTH, HEIGHT, 100),
      module.encodeJXR(address, length, WIDTH, HEIGHT, 0),
    ];
    ASM.freeBuffer(address);
    const differences = results.map(({ encodedResult, encodedData, encodedDataSize }) => {
      expect(encodedResult).toBe(true);
      return greatestDifference(decoded(collect(encodedData, encodedDataSize))!, pixels);
    });
    expect(differences[0]).toBe(0);
    // Colours are stored at half the size, so blocks run into each other at their edges.
    expect(differences[1]).toBeLessThan(160);
    expect(differences[2]).toBe(0);
  });

  test("encoders take premultiplied pixels and store straight ones", () => {
    const address = put(new Uint8Array([100, 50, 0, 128]));
    const png = module.encodePNG(address, 4, 1, 1);
    ASM.freeBuffer(address);
    // Dividing by the alpha gives 100 × 255 / 128 = 199.2 and 50 × 255 / 128 = 99.6, rounded to
    // 199 and 100.
    expect(decoded(collect(png.encodedData, png.encodedDataSize))).toEqual(
      new Uint8Array([199, 100, 0, 128]),
    );
  });

  test("packs and unpacks in every layout", async () => {
    const text = new TextEncoder().encode("A wumba is seldom alone. ".repeat(200));
    const address = put(text);
    const zlib = unpacked(module.compressZLIB(address, text.length))!;
    const raw = unpacked(module.compressDeflate(address, text.length))!;
    const lzma = unpacked(module.compressLZMA(address, text.length))!;
    ASM.freeBuffer(address);
    const unpack = (bytes: Uint8Array, call: (at: number) => BufferResult, around = [0, 0]) => {
      const at = put(bytes, ...around);
      const result = unpacked(call(at));
      ASM.freeBuffer(at);
      return result;
    };
    // The size is a hint: unknown, exact and far too small must all give the full text.
    for (const expected of [0, text.length, 7]) {
      expect(unpack(zlib, (at) => module.decompressZLIB(at, zlib.length, expected))).toEqual(text);
      expect(
        unpack(raw, (at) => module.decompressInflate(at, raw.length + 6, expected), [2, 4]),
      ).toEqual(text);
    }
    // The size follows the 5 property bytes, low byte first: the text's 5000 bytes appear as 136,
    // 19, 0, 0.
    expect(lzma.subarray(5, 9)).toEqual(
      new Uint8Array([text.length & 255, text.length >> 8, 0, 0]),
    );
    for (const bytes of [lzma, await readFixture("text.lzma")]) {
      expect(unpack(bytes, (at) => module.decompressLZMA(at, bytes.length, 0))).toEqual(text);
    }
    // Removes zlib's 4-byte checksum and the last 4 bytes of packed data before it, so the stream
    // is incomplete.
    const cut = zlib.subarray(0, zlib.length - 8);
    expect(unpack(cut, (at) => module.decompressZLIB(at, cut.length, 0))).toBeNull();
  });

  test("joins an alpha plane into premultiplied colours", () => {
    const pixels = put(new Uint8Array([200, 10, 0, 255, 200, 10, 0, 255]));
    const alpha = put(new Uint8Array([100, 0]));
    module.imageAlphaJoin(pixels, 8, alpha, 2);
    ASM.freeBuffer(alpha);
    // With alpha 100, red 200 is lowered to 100 while 10 stays as it is; with alpha 0 the whole
    // pixel becomes 0.
    expect(collect(pixels, 8)).toEqual(new Uint8Array([100, 10, 0, 100, 0, 0, 0, 0]));
  });

  describe("outside input", () => {
    test("a thousand damaged files end in an error or a picture, and nothing stays behind", async () => {
      const files = await Promise.all(pictures.map(([file]) => readFixture(file)));
      const before = module.heapUsageSize();
      // A fixed seed gives the same damage on every run, so a failure can be repeated.
      let state = 1;
      const random = (limit: number) => {
        state = (Math.imul(state, 1103515245) + 12345) >>> 0;
        // The quotient lies below 1, so the answer runs from 0 to limit - 1.
        return Math.floor((state / 2 ** 32) * limit);
      };
      for (let i = 0; i < 1000; i++) {
        // Damages a copy, because the whole files are decoded again at the end.
        const bytes = files[i % files.length].slice();
        // Every third file is cut to between one byte and its full length; the others get one to
        // eight bit flips.
        if (i % 3 === 0) decoded(bytes.subarray(0, 1 + random(bytes.length)));
        else {
          for (let flips = 1 + random(8); flips > 0; flips--) {
            bytes[random(bytes.length)] ^= 1 << random(8);
          }
          decoded(bytes);
        }
      }
      expect(module.heapUsageSize()).toBe(before);
      // Walks all headers, and throws when one was overwritten.
      ASM.toString();
      // The module must still read whole files after all the damaged ones.
      expect(files.every((file) => decoded(file) !== null)).toBe(true);
    });

    test("a size that the data cannot hold takes no memory", async () => {
      const before = ASM.heapSize();
      const png = (await readFixture("rgb.png")).slice();
      // The PNG's width is at byte 16, after the 8-byte signature and the header chunk's length
      // and type. It now claims 2147483647 pixels.
      new DataView(png.buffer).setUint32(16, 0x7fffffff);
      expect(decoded(png)).toBeNull();
      const gif = (await readFixture("plain.gif")).slice();
      // Sets the canvas to 8000 × 8000, as 0x1f40 with the low byte first, while the image data
      // stays small.
      gif.set([0x40, 0x1f, 0x40, 0x1f], 6);
      expect(decoded(gif)).toBeNull();
      const lzma = (await readFixture("text.lzma")).slice();
      // Bytes 1 to 4 hold the dictionary size, here raised to its maximum; the next line claims
      // about 250 million bytes of output.
      lzma.fill(0xff, 1, 5);
      new DataView(lzma.buffer).setUint32(5, 0x0f000000, true);
      const address = put(lzma);
      expect(module.decompressLZMA(address, lzma.length, 0).errorCode).not.toBe(0);
      ASM.freeBuffer(address);
      // The three attempts together may add less than 4 MB to the heap.
      expect(ASM.heapSize() - before).toBeLessThan(4 << 20);
    });

    test("a picture far larger than its canvas is no work", () => {
      // The canvas is one pixel in both cases: 10,000 image pixels are accepted, 67,240,000 are
      // refused.
      expect(decoded(plainGif(100))).not.toBeNull();
      expect(decoded(plainGif(8200))).toBeNull();
    });

    test("memory that cannot be had is an error, and the module goes on", async () => {
      expect(() => ASM.getBuffer(0xf0000000, ASMMemOwner.OWNER_TMP)).toThrow(
        "Not enough c++ memory to allocate 4026531840 bytes",
      );
      expect(decoded(await readFixture("rgb.png"))).not.toBeNull();
    });
  });

  test("reports the blocks in use, the newest first", () => {
    // Owner 9 has no name and is reported as UNKNOWN; owner 5 is IMAGE. The exact counts below
    // also need earlier tests to have freed their blocks.
    const blocks = Array.from({ length: 12 }, (_, i) => ASM.getBuffer(1048576, i === 11 ? 9 : 5));
    const lines = ASM.toString().split("\n");
    expect(lines.slice(0, 4)).toEqual([
      "ASM memory state:",
      "\t size: \t12MB",
      "\t max: \t1MB",
      "\t cnt: \t12",
    ]);
    expect(lines.slice(5, 10)).toEqual([
      "\towners:",
      "\t\tUNKNOWN: size: \t1MB, max: \t1MB, cnt: 1",
      "\t\tIMAGE: size: \t11MB, max: \t1MB, cnt: 11",
      "\tlast allocations:",
      "\t\t1 MB - UNKNOWN",
    ]);
    // Twelve blocks are in use, but the list of allocations stops at ten.
    expect(lines.filter((line) => line.includes(" MB - "))).toHaveLength(10);
    // The header's first word is a guard value, and flipping one bit of it must make the report
    // throw.
    const guard = (module.heapLastFragment() >>> 2) + 0;
    module.HEAPU32[guard] ^= 1;
    expect(() => ASM.toString()).toThrow("c++ memory corruption was detected");
    // The same flip restores the guard, so that the blocks can be freed normally.
    module.HEAPU32[guard] ^= 1;
    blocks.forEach(ASM.freeBuffer);
  });
}
