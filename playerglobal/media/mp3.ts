import { getMimeType } from "../language/getMimeType";

/** Sounds in a SWF stand behind this many bytes of seek data. */
const SEEK_BYTES = 2;
const SIGNATURE_BYTES = 4;

/**
 * The data from its first frame on. A decoder that finds seek bytes there still plays the sound, but
 * misses the encoder's note on how much silence to leave out, which every loop would then repeat.
 * Other data, as that of other formats, stays as it is.
 */
export function withoutSeekBytes(data: ArrayBuffer): ArrayBuffer {
  if (isMp3(data) || !isMp3(data.slice(SEEK_BYTES, SEEK_BYTES + SIGNATURE_BYTES))) return data;
  return data.slice(SEEK_BYTES);
}

function isMp3(data: ArrayBuffer): boolean {
  return getMimeType(data) === "audio/mpeg";
}
