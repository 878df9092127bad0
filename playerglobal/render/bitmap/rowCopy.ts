/** Fits most rows, so that flips seldom make a new one. */
let row = new Uint8Array(2048);

/**
 * Brings rows of RGBA pixels into an image of another size: what it lacks is transparent, what is
 * too much is cut off. Flipped, the source is read from its last row upward; source and target may
 * be the same array then.
 */
export function copyRows(
  target: Uint8Array,
  targetWidth: number,
  targetHeight: number,
  source: Uint8Array,
  sourceWidth: number,
  sourceHeight: number,
  flip = false,
): Uint8Array {
  const rows = Math.min(targetHeight, sourceHeight);
  if (target === source) {
    if (!flip) return target;
    swapRows(target, 4 * targetWidth, rows);
    return target.fill(0, 4 * targetWidth * rows);
  }
  if (!flip && targetWidth === sourceWidth && targetHeight <= sourceHeight) {
    target.set(source.subarray(0, 4 * targetWidth * targetHeight));
    return target;
  }
  target.fill(0);
  const length = 4 * Math.min(targetWidth, sourceWidth);
  for (let y = 0; y < rows; y++) {
    const from = 4 * sourceWidth * (flip ? sourceHeight - 1 - y : y);
    target.set(source.subarray(from, from + length), 4 * targetWidth * y);
  }
  return target;
}

function swapRows(pixels: Uint8Array, length: number, rows: number): void {
  if (row.length < length) row = new Uint8Array(length);
  for (let top = 0, bottom = rows - 1; top < bottom; top++, bottom--) {
    const upper = pixels.subarray(top * length, (top + 1) * length);
    row.set(upper);
    pixels.copyWithin(top * length, bottom * length, (bottom + 1) * length);
    pixels.set(row.subarray(0, length), bottom * length);
  }
}
