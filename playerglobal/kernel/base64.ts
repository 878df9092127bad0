/** Base64 between texts and plain bytes. None of the decoders checks its text. */
export const ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
/** The code of "=". */
export const PADDING = 61;

const encodeTable = Uint8Array.from(ALPHABET, (letter) => letter.charCodeAt(0));
/** Six-bit values by character code; whatever is not in the alphabet counts as 0. */
const decodeTable = new Uint8Array(256);
encodeTable.forEach((code, value) => {
  decodeTable[code] = value;
});

export function encodeBase64(bytes: ArrayLike<number>): string {
  const { length } = bytes;
  const text = new Uint8Array(4 * Math.ceil(length / 3));
  let at = 0;
  for (let i = 0; i < length; i += 3) {
    const group = (bytes[i] << 16) | ((bytes[i + 1] ?? 0) << 8) | (bytes[i + 2] ?? 0);
    text[at++] = encodeTable[group >> 18];
    text[at++] = encodeTable[(group >> 12) & 63];
    text[at++] = i + 1 < length ? encodeTable[(group >> 6) & 63] : PADDING;
    text[at++] = i + 2 < length ? encodeTable[group & 63] : PADDING;
  }
  return new TextDecoder().decode(text);
}

export function decodeBase64(text: string): Uint8Array<ArrayBuffer> {
  const padding = text.endsWith("==") ? 2 : text.endsWith("=") ? 1 : 0;
  const bytes = new Uint8Array(Math.max(0, Math.floor(decodedSize(text)) - padding));
  decodeGroups(text, bytes, 0);
  return bytes;
}

/** How many bytes `decodeBase64Into` writes, those that stand for the padding included. */
export function decodedSize(text: string): number {
  return (text.length / 4) * 3;
}

/** Decodes straight into a heap; writes nothing when the capacity does not hold the whole text. */
export function decodeBase64Into(
  text: string,
  heap: Uint8Array,
  offset: number,
  capacity: number,
): void {
  if (decodedSize(text) <= capacity)
    decodeGroups(text, heap.subarray(0, offset + capacity), offset);
}

function decodeGroups(text: string, target: Uint8Array, offset: number): void {
  const whole = Math.min(text.length >> 2, Math.floor((target.length - offset) / 3));
  let from = 0;
  let at = offset;
  for (let i = 0; i < whole; i++) {
    const group = groupAt(text, from);
    target[at] = group >> 16;
    target[at + 1] = group >> 8;
    target[at + 2] = group;
    from += 4;
    at += 3;
  }
  if (from >= text.length) return;
  // The target ends inside the last group; what lies behind its end is dropped.
  const group = groupAt(text, from);
  for (let shift = 16; shift >= 0 && at < target.length; shift -= 8) target[at++] = group >> shift;
}

function groupAt(text: string, from: number): number {
  return (
    (decodeTable[text.charCodeAt(from) & 255] << 18) |
    (decodeTable[text.charCodeAt(from + 1) & 255] << 12) |
    (decodeTable[text.charCodeAt(from + 2) & 255] << 6) |
    decodeTable[text.charCodeAt(from + 3) & 255]
  );
}
