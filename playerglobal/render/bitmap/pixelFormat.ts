/**
 * Bitmaps keep their pixels as the bytes R, G, B, A, colours multiplied by alpha; program code sees
 * straight ARGB numbers. Both conversions cut fractions off.
 */

export const OPAQUE = 0xff000000;

/** The colour of the pixel whose bytes begin at `at`. */
export function readColor(pixels: Uint8Array, at: number): number {
  const alpha = pixels[at + 3];
  if (alpha === 0) return 0;
  if (alpha === 255) {
    return (OPAQUE | (pixels[at] << 16) | (pixels[at + 1] << 8) | pixels[at + 2]) >>> 0;
  }
  const red = straight(pixels[at], alpha);
  const green = straight(pixels[at + 1], alpha);
  const blue = straight(pixels[at + 2], alpha);
  return ((alpha << 24) | (red << 16) | (green << 8) | blue) >>> 0;
}

export function writeColor(pixels: Uint8Array, at: number, argb: number): void {
  const alpha = argb >>> 24;
  pixels[at] = multiplied((argb >> 16) & 0xff, alpha);
  pixels[at + 1] = multiplied((argb >> 8) & 0xff, alpha);
  pixels[at + 2] = multiplied(argb & 0xff, alpha);
  pixels[at + 3] = alpha;
}

/** A channel without its alpha; 0 where nothing shows. Effects may leave more light than alpha. */
export function straight(channel: number, alpha: number): number {
  return alpha === 0 ? 0 : Math.min((channel * 255) / alpha, 255) & 0xff;
}

export function multiplied(channel: number, alpha: number): number {
  return ((channel * alpha) / 255) & 0xff;
}

/** The four bytes of a colour as one number of a `wordsOf` view. */
export function wordOfColor(argb: number): number {
  writeColor(oneBytes, 0, argb);
  return oneWord[0];
}

const oneWord = new Uint32Array(1);
const oneBytes = new Uint8Array(oneWord.buffer);

/** The same pixels, one number each: for fills and copies. */
export function wordsOf(pixels: Uint8Array): Uint32Array {
  return new Uint32Array(pixels.buffer, pixels.byteOffset, pixels.length >> 2);
}
