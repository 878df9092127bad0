import { ByteArray } from "../../language/ByteArray";

const MARKER = 0xff;
const START_OF_IMAGE = 0xd8;
const END_OF_IMAGE = 0xd9;
const START_OF_SCAN = 0xda;

/**
 * One JPEG file out of what a SWF holds of it: the tables may stand apart, and older tools leave
 * ends and starts of images in front of the scan, at which decoders stop.
 */
export function wholeJpeg(image: ByteArray, tables: ByteArray | null): ByteArray {
  const data = image.__bytes();
  // Some tags hold files of other types, which are left alone.
  if (data[0] !== MARKER) return image;
  const segments = segmentsOf(data);
  const isWhole = segments.length === 1 && segments[0].byteOffset === data.byteOffset + 2;
  const hasTables = tables !== null && tables.length > 0;
  if (!hasTables && isWhole) return image;
  const whole = new ByteArray();
  whole.__writeRaw(Uint8Array.of(MARKER, START_OF_IMAGE));
  for (const segment of hasTables ? segmentsOf(tables.__bytes()) : []) whole.__writeRaw(segment);
  for (const segment of segments) whole.__writeRaw(segment);
  return whole;
}

/** The runs of bytes between the starts and ends of images; the last one goes on to the end. */
function segmentsOf(data: Uint8Array): Uint8Array[] {
  const runs: Uint8Array[] = [];
  let from = 0;
  let at = 0;
  while (at + 1 < data.length && data[at] === MARKER) {
    const code = data[at + 1];
    if (code === START_OF_SCAN) break;
    if (code === START_OF_IMAGE || code === END_OF_IMAGE) {
      if (at > from) runs.push(data.subarray(from, at));
      at += 2;
      from = at;
    } else {
      at += 2 + ((data[at + 2] << 8) | data[at + 3]);
    }
  }
  if (from < data.length) runs.push(data.subarray(from));
  return runs;
}
