/** Sounds in a SWF stand behind this many bytes of seek data. */
const SEEK_BYTES = 2;

const SYNC = 0xff;
const FRAME_STARTS = new Set([0xe3, 0xf3, 0xfa, 0xfb]);
const ID3 = [0x49, 0x44, 0x33];

/**
 * The data from its first frame on. A decoder that finds seek bytes there still plays the sound, but
 * misses the encoder's note on how much silence to leave out, which every loop would then repeat.
 * Other data, as that of other formats, stays as it is.
 */
export function withoutSeekBytes(data: ArrayBuffer): ArrayBuffer {
  const start = new Uint8Array(data, 0, Math.min(data.byteLength, SEEK_BYTES + ID3.length));
  if (isMp3At(start, 0) || !isMp3At(start, SEEK_BYTES)) return data;
  return data.slice(SEEK_BYTES);
}

function isMp3At(bytes: Uint8Array, at: number): boolean {
  if (bytes[at] === SYNC) return FRAME_STARTS.has(bytes[at + 1]);
  return ID3.every((byte, i) => bytes[at + i] === byte);
}
