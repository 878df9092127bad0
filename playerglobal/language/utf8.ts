const encoder = new TextEncoder();
const decoder = new TextDecoder();
/** Up to here a loop over plain letters beats the call into the platform's decoder. */
const SHORT = 24;

export function encodeUtf8(text: string): Uint8Array<ArrayBuffer> {
  return encoder.encode(text);
}

export function decodeUtf8(
  bytes: Uint8Array,
  start: number,
  end: number,
  platform = decoder,
): string {
  if (end - start > SHORT) return platform.decode(bytes.subarray(start, end));
  let text = "";
  for (let at = start; at < end; at++) {
    const code = bytes[at];
    if (code > 127) return platform.decode(bytes.subarray(start, end));
    text += String.fromCharCode(code);
  }
  return text;
}
