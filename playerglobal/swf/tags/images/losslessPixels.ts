import { BitmapFormat } from "../../consts/media";

const OPAQUE = 0xff000000;

interface LosslessImage {
  readonly format: number;
  readonly width: number;
  readonly height: number;
  readonly colorCount: number;
  readonly transparent: boolean;
}

/**
 * Turns the inflated content of a lossless image into rows of RGBA pixels. Files hold them
 * premultiplied already. What the data lacks is 0. The pixels are read and written as little-endian
 * words: R in the lowest byte, A in the highest.
 */
export function toPixels(
  data: Uint8Array<ArrayBuffer>,
  image: LosslessImage,
): Uint8Array<ArrayBuffer> {
  const pixels = new Uint32Array(image.width * image.height);
  if (image.format === BitmapFormat.BIT_8) readIndexed(data, image, pixels);
  else if (image.format === BitmapFormat.BIT_15) read15Bits(data, image, pixels);
  else readColors(data, image, pixels);
  if (!image.transparent) for (let i = 0; i < pixels.length; i++) pixels[i] |= OPAQUE;
  return new Uint8Array(pixels.buffer);
}

function readIndexed(data: Uint8Array, image: LosslessImage, pixels: Uint32Array): void {
  const { width, height, colorCount, transparent } = image;
  const size = transparent ? 4 : 3;
  const colors = new Uint32Array(256);
  for (let i = 0, at = 0; i < colorCount; i++, at += size) {
    const alpha = transparent ? data[at + 3] << 24 : 0;
    colors[i] = data[at] | (data[at + 1] << 8) | (data[at + 2] << 16) | alpha;
  }
  const stride = roundToMultipleOfFour(width);
  let row = colorCount * size;
  for (let y = 0, to = 0; y < height && row < data.length; y++, row += stride) {
    for (let x = 0; x < width; x++) pixels[to++] = colors[data[row + x]];
  }
}

/** One unused bit and five each of red, green and blue; rows fill whole words. */
function read15Bits(data: Uint8Array, { width, height }: LosslessImage, pixels: Uint32Array): void {
  const stride = roundToMultipleOfFour(2 * width);
  for (let y = 0, row = 0, to = 0; y < height && row < data.length; y++, row += stride) {
    for (let x = 0, at = row; x < width; x++, at += 2) {
      const color = (data[at] << 8) | data[at + 1];
      const red = widened((color >> 10) & 31);
      const green = widened((color >> 5) & 31);
      pixels[to++] = red | (green << 8) | (widened(color & 31) << 16);
    }
  }
}

/** A, R, G, B in the file; in files without alpha the first byte means nothing. */
function readColors(data: Uint8Array<ArrayBuffer>, _image: LosslessImage, pixels: Uint32Array) {
  const count = Math.min(pixels.length, data.length >> 2);
  const isAligned = data.byteOffset % 4 === 0;
  const words = new Uint32Array(
    isAligned ? data.buffer : data.slice().buffer,
    isAligned ? data.byteOffset : 0,
    count,
  );
  for (let i = 0; i < count; i++) pixels[i] = (words[i] >>> 8) | (words[i] << 24);
}

function widened(fiveBits: number): number {
  return (fiveBits << 3) | (fiveBits >> 2);
}

function roundToMultipleOfFour(value: number): number {
  return (value + 3) & ~3;
}
