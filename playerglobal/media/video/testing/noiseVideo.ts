/* Videos for tests. There is no encoder: whatever bytes follow the head of a frame are a picture. */

/** Channel and step of brightness and colour. */
const PLANES = [
  [0, 1],
  [1, 2],
  [2, 2],
] as const;
const ALPHA = [3, 1] as const;
/** Of the checksum, which is Adler's. */
const PRIME = 65521;

/** In macroblocks of 16 × 16 pixels. */
const COLUMNS = 3;
const ROWS = 2;
export const WIDTH = 16 * COLUMNS;
export const HEIGHT = 16 * ROWS;

const KEY_FRAMES = 5;
const DELTA_FRAME = 0x80;
/** The highest version of the format, with its filters for moved blocks. */
const VERSION = (8 << 3) | 6;
/** The coefficients of the blocks come apart from what else a frame says. */
const IN_TWO_PARTS = 1;
/** Where they begin, which is far behind what the decoder reads before. */
const COEFFICIENTS = 1000;
const LENGTH = 5000;

/** Frames of noise with a key frame each fifth time; the ones between change what is there. */
export function noiseVideo(count: number, hasAlpha: boolean): Uint8Array<ArrayBuffer>[] {
  const random = noise();
  return Array.from({ length: count }, (_, i) => {
    const planes = hasAlpha ? 2 : 1;
    const parts = Array.from({ length: planes }, () => noiseFrame(i % KEY_FRAMES === 0, random));
    const length = parts[0].length;
    const head = hasAlpha ? [0, length >> 8, length & 255] : [];
    return new Uint8Array([...head, ...parts.flat()]);
  });
}

function noiseFrame(isKey: boolean, random: () => number): number[] {
  const first = ((60 + (random() & 3)) << 1) | IN_TWO_PARTS;
  const parts = [COEFFICIENTS >> 8, COEFFICIENTS & 255];
  const head = isKey
    ? [first, VERSION, ...parts, ROWS, COLUMNS, ROWS, COLUMNS]
    : [DELTA_FRAME | first, ...parts];
  return [...head, ...Array.from({ length: LENGTH - head.length }, random)];
}

/** The same bytes each time. */
function noise(): () => number {
  let state = 1;
  return () => {
    state = (Math.imul(state, 1103515245) + 12345) >>> 0;
    return state >>> 24;
  };
}

/**
 * The checksums by which `reference.ts` shows what another program makes of the frames: of the planes
 * one after the other, those of colour in half the size.
 */
export function checksum(pixels: Uint8Array, hasAlpha: boolean): string {
  let low = 0;
  let high = 0;
  for (const [channel, step] of hasAlpha ? [...PLANES, ALPHA] : PLANES) {
    for (let y = 0; y < HEIGHT; y += step) {
      for (let x = 0; x < WIDTH; x += step) {
        low = (low + pixels[4 * (y * WIDTH + x) + channel]) % PRIME;
        high = (high + low) % PRIME;
      }
    }
  }
  return (high * 65536 + low).toString(16).padStart(8, "0");
}
