/** A bitmap whose pixels can be read: premultiplied R, G, B, A, rows from the top. */
export interface PixelSource {
  readonly width: number;
  readonly height: number;
  __getPixels(): Uint8Array;
}

/** The bitmap's pixels in an image of the given size: cropped, or with transparent pixels around. */
export function pixelsInSize(source: PixelSource, width: number, height: number): Uint8Array {
  const pixels = source.__getPixels();
  if (source.width === width && source.height === height) return pixels;
  const fitted = new Uint8Array(4 * width * height);
  const row = 4 * Math.min(source.width, width);
  for (let y = 0; y < Math.min(source.height, height); y++) {
    const from = 4 * y * source.width;
    fitted.set(pixels.subarray(from, from + row), 4 * y * width);
  }
  return fitted;
}
