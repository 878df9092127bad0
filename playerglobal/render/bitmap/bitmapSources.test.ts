/*
 * Checks how bitmaps get their pixels and give them away: through image files, shared textures,
 * reads from the GPU, patterns, masked copies, scrolling and pooled scratch buffers. Expected
 * pictures come from a 2D canvas that `paint` fills. `shown` draws a bitmap into such a canvas and
 * `decoded` does the same with a file the browser reads, so that both sides of a comparison are
 * canvas pixels of 50 by 30. The native code is started once, while `ctx` is opened anew before
 * each test.
 */
import { beforeAll, beforeEach, expect, test } from "vitest";
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { startNative } from "../../kernel/native/startNative";
import { ByteArray } from "../../language/ByteArray";
import { decoders } from "../../swf/decoders";
import { comparePictures, type Picture } from "../../testing/comparePictures";
import { frameClock } from "../frameClock";
import { BitmapData } from "./BitmapData";
import { JPEGEncoderOptions, JPEGXREncoderOptions, PNGEncoderOptions } from "./encoderOptions";
import "./imageDecoder";
import { canvasPen } from "../../testing/canvasPen";
import { openContext } from "../testing";
import type { WebGLContext2D } from "../WebGLContext2D";
import { SystemBitmapData } from "./SystemBitmapData";

const WIDTH = 50;
const HEIGHT = 30;
let ctx: WebGLContext2D;
beforeAll(() => startNative());
beforeEach(() => {
  ctx = openContext(2, 64, 64);
});

/** Opaque on the left, half transparent on the right. */
function paint(rightAlpha: number): CanvasRenderingContext2D {
  const pen = canvasPen(WIDTH, HEIGHT);
  const gradient = pen.createLinearGradient(0, 0, WIDTH, HEIGHT);
  gradient.addColorStop(0, "#ff8000");
  gradient.addColorStop(1, "#0040ff");
  pen.fillStyle = gradient;
  pen.fillRect(0, 0, WIDTH / 2, HEIGHT);
  // Set between the two fills, so that it weakens only the right 25 columns. It stays on the pen,
  // so whoever draws on with it has to set it back.
  pen.globalAlpha = rightAlpha;
  pen.fillRect(WIDTH / 2, 0, WIDTH / 2, HEIGHT);
  return pen;
}

function blank(): CanvasRenderingContext2D {
  const pen = paint(0);
  // `paint(0)` leaves the pen at zero alpha, and whatever a caller drew next would stay invisible.
  pen.globalAlpha = 1;
  pen.clearRect(0, 0, WIDTH, HEIGHT);
  return pen;
}

async function fileOf(pen: CanvasRenderingContext2D, type: string): Promise<ByteArray> {
  const blob = await new Promise<Blob | null>((done) => pen.canvas.toBlob(done, type, 1));
  // `toBlob` hands over null when the canvas cannot be encoded; the test then fails here.
  return new ByteArray().__fromArrayBuffer(await blob!.arrayBuffer());
}

/** As the browser shows a file. */
async function decoded(file: ByteArray, type: string): Promise<Picture> {
  const image = await createImageBitmap(new Blob([file.__bytes()], { type }));
  const pen = blank();
  pen.drawImage(image, 0, 0);
  return picture(pen);
}

const picture = (pen: CanvasRenderingContext2D): Picture => pen.getImageData(0, 0, WIDTH, HEIGHT);

/** Straight colours, as the canvas gives them. */
function shown(bitmap: BitmapData): Picture {
  const pen = blank();
  pen.fillStyle = bitmap.__createPattern(pen, false)!;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  return picture(pen);
}

/**
 * The result is read as soon as the decoder returns, so one of the two callbacks has to run before
 * that. A reason thrown in `error` can then reach the caller, which the test with a file that is
 * no image relies on.
 */
function decode(file: ByteArray, alpha: ByteArray | null = null): SystemBitmapData {
  let result: SystemBitmapData | null = null;
  decoders.image!.decode(file, alpha, {
    complete(bitmap) {
      result = bitmap;
    },
    error(reason) {
      throw reason;
    },
  });
  return result!;
}

test.each(["image/png", "image/jpeg"])("%s files look like the browser's", async (type) => {
  // JPEG has no alpha channel, so its picture is painted opaque; PNG has to keep the half
  // transparent side.
  const file = await fileOf(paint(type === "image/png" ? 0.5 : 1), type);
  await comparePictures(type.slice(6), shown(decode(file)), await decoded(file, type));
});

test("a file that is no image is refused", () => {
  const file = new ByteArray();
  file.writeUTFBytes("no image at all");
  expect(() => decode(file)).toThrow("Decode head error");
});

test("an alpha plane beside a JPEG is joined, compressed or not", async () => {
  // Such an image holds its colours multiplied by the plane.
  const pen = paint(0.5);
  // Read before the black goes in: this is the picture that joining has to bring back.
  const wanted = picture(pen);
  // Every fourth byte is an alpha, which makes 50 * 30 = 1500 bytes, one for each pixel.
  const plane = wanted.data.filter((_, at) => at % 4 === 3);
  // Black beneath the picture makes it opaque and leaves each colour multiplied by its alpha: a
  // channel of 200 at half alpha becomes about 100.
  pen.globalCompositeOperation = "destination-over";
  pen.globalAlpha = 1;
  pen.fillStyle = "black";
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  const file = await fileOf(pen, "image/jpeg");
  const raw = new ByteArray().__fromArrayBuffer(new Uint8Array(plane).buffer);
  const packed = new ByteArray().__fromByteArray(raw);
  // Changes the length from 1500, which is how `joinAlpha` tells a compressed plane from a raw
  // one.
  packed.compress();
  await comparePictures("joined", shown(decode(file, raw)), wanted);
  await comparePictures("inflated", shown(decode(file, packed)), wanted);
});

test("encoded bitmaps are files that show the same", async () => {
  const opaque = new BitmapData(WIDTH, HEIGHT, true, 0).__fromElement(paint(1).canvas);
  const bitmap = new BitmapData(WIDTH, HEIGHT, true, 0).__fromElement(paint(0.5).canvas);
  // The rectangle covers one pixel, yet the file is expected to show the whole picture.
  const png = bitmap.encode(new Rectangle(0, 0, 1, 1), new PNGEncoderOptions())!;
  await comparePictures("png-out", await decoded(png, "image/png"), picture(paint(0.5)));
  const jpeg = opaque.encode(opaque.rect, new JPEGEncoderOptions(95))!;
  await comparePictures("jpeg-out", await decoded(jpeg, "image/jpeg"), picture(paint(1)));
  const jxr = bitmap.encode(bitmap.rect, new JPEGXREncoderOptions(0))!;
  // Goes through the decoder of the player instead of `decoded`, because browsers do not commonly
  // read JPEG XR.
  await comparePictures("jxr-out", shown(decode(jxr)), picture(paint(0.5)));
  // Options of no known encoder give null instead of an error.
  expect(bitmap.encode(bitmap.rect, {})).toBeNull();
  bitmap.dispose();
  expect(() => bitmap.encode(bitmap.rect, new PNGEncoderOptions())).toThrow("Invalid BitmapData.");
});

test("the texture of an image is made anew from its file, unless it was drawn into", async () => {
  const file = await fileOf(paint(1), "image/png");
  const active: BitmapData[] = [];
  const bitmap = decode(file);
  // Has to be in place before the first drawing, which is when the bitmap reports itself. The list
  // then holds it exactly once.
  bitmap._owner = { __addActiveBitmapData: (image) => active.push(image) };
  const before = shown(bitmap);
  expect(active).toEqual([bitmap]);
  bitmap.__gc(0);
  expect(bitmap._texture).toBeNull();
  // With the texture gone, the same picture can only come from content the bitmap has kept.
  expect(shown(bitmap)).toEqual(before);
  bitmap.fillRect(new Rectangle(0, 0, 9, 9), 0xff112233);
  bitmap.__gc(0);
  // The pixel lies inside the 9 by 9 square. Starting again from the file would bring back the
  // gradient and lose the drawing.
  expect(bitmap.getPixel32(3, 3)).toBe(0xff112233);
});

test("a clone of a shared image is its own once it is changed", () => {
  const image = new SystemBitmapData(SystemBitmapData.EMBED, 4, 4, true, 0xffff0000);
  const clone = image.clone().clone();
  // Sharing has to survive a second cloning, so the clone of a clone is compared with the first
  // image.
  expect(clone.__getTexture()).toBe(image.__getTexture());
  clone.setPixel32(0, 0, 0xff00ff00);
  expect([clone.getPixel32(1, 1), image.getPixel32(0, 0)]).toEqual([0xffff0000, 0xffff0000]);
  image.dispose();
  // An image of the `EMBED` type can still be read after `dispose`.
  expect(image.getPixel32(0, 0)).toBe(0xffff0000);
});

test("pixels are read from the GPU once, and a read that fails loses nothing", () => {
  const bitmap = new BitmapData(4, 4, true, 0xffff0000);
  const read = ctx.updatePixelsAtBitmapData.bind(ctx);
  let reads = 0;
  ctx.updatePixelsAtBitmapData = () => {
    reads++;
  };
  // The stub brings no pixels, so `readBack` still finds `_dirtyPixels` set and throws before the
  // change is made.
  expect(() => bitmap.setPixel32(0, 0, 5)).toThrow("could not be read back");
  ctx.updatePixelsAtBitmapData = (target) => {
    reads++;
    read(target);
  };
  expect([bitmap.getPixel32(0, 0), bitmap.getPixel32(1, 1)]).toEqual([0xffff0000, 0xffff0000]);
  // One failed read and one good one: the second `getPixel32` is answered from the pixels the
  // first one fetched.
  expect(reads).toBe(2);
});

test("a pattern repeats at the bitmap's size, not at the texture's", () => {
  const bitmap = new BitmapData(5, 3, true, 0xff0000ff);
  bitmap.setPixel32(0, 0, 0xffff0000);
  const pen = blank();
  pen.fillStyle = bitmap.__createPattern(pen, true)!;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  const { data } = picture(pen);
  for (let at = 0; at < data.length; at += 4) {
    const x = (at / 4) % WIDTH;
    const y = Math.floor(at / 4 / WIDTH);
    // Only the corner of each 5 by 3 tile is red. For `at` = 620 the pixel is number 155, so x = 5
    // and y = 3, and 255 is expected; the blue pixels have no red.
    expect(data[at]).toBe(x % 5 === 0 && y % 3 === 0 ? 255 : 0);
  }
  bitmap.dispose();
  expect(bitmap.__createPattern(pen, false)).toBeInstanceOf(CanvasPattern);
});

test("an alpha bitmap masks a copy, also where the target begins inside of it", () => {
  const source = new BitmapData(8, 8, true, 0xffff0000);
  const mask = new BitmapData(8, 8, true, 0);
  mask.fillRect(new Rectangle(0, 0, 4, 8), 0xffffffff);
  const target = new BitmapData(8, 8, true, 0xff0000ff);
  // Source columns 0 and 1 fall off the left edge, and column 2 lands at 0. The mask has to move
  // along with the source: of its opaque columns 0 to 3 only 2 and 3 remain, which gives two red
  // pixels, not four.
  target.copyPixels(source, source.rect, new Point(-2, 0), mask, new Point(), true);
  const row = Array.from({ length: 8 }, (_, x) => target.getPixel32(x, 3));
  expect(row).toEqual([...Array(2).fill(0xffff0000), ...Array(6).fill(0xff0000ff)]);
});

test("scroll moves what is there and leaves the rest", () => {
  const bitmap = new BitmapData(4, 1, true, 0);
  [0xff000001, 0xff000002, 0, 0xff000004].forEach((color, x) => {
    bitmap.setPixel32(x, 0, color);
  });
  bitmap.scroll(1, 0);
  // The first column has no source and keeps its value, while the transparent pixel moves like any
  // other and replaces the last one.
  expect([...bitmap.getVector(bitmap.rect)]).toEqual([0xff000001, 0xff000001, 0xff000002, 0]);
  // Further than the bitmap is wide, so nothing moves.
  bitmap.scroll(5, 0);
  expect(bitmap.getPixel32(0, 0)).toBe(0xff000001);
});

test("scratch buffers are shared by size and go when nobody needs them", () => {
  const { __popBuffer } = SystemBitmapData;
  const first = __popBuffer(100, 60, true);
  // The texture sides are rounded up, while `_systemWidth` keeps the width that was asked for.
  expect([first._width, first._height, first._systemWidth]).toEqual([128, 64, 100]);
  const second = __popBuffer(120, 40, true);
  first.dispose();
  // Giving a buffer back twice must not put it into the pool twice, or two users could get the
  // same one.
  first.dispose();
  second.dispose();
  // 65 by 33 rounds up to the same 128 by 64, and the buffer given back last comes out first.
  expect([__popBuffer(65, 33, true), __popBuffer(65, 33, true)]).toEqual([second, first]);
  frameClock.frame = 1000;
  frameClock.frameRate = 24;
  for (const buffer of [first, second]) {
    buffer.__getTexture();
    buffer.dispose();
  }
  // Two seconds at 24 frames are 48 frames, so at frame 1000 the limit is 952: 951 is too old and
  // 953 is not. At frame 1001 the limit is 953, which still counts as recent.
  second._requestedInFrame = 953;
  first._requestedInFrame = 951;
  SystemBitmapData.__clearUnused();
  frameClock.frame = 1001;
  SystemBitmapData.__clearUnused();
  expect([first._invalid, second._invalid]).toEqual([true, false]);
});
