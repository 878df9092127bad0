/*
 * Judges the type of a file held in memory. The first bytes, written as hexadecimal, are held
 * against a table of signatures; when none fits, the content is tried as markup, SVG before XML in
 * general. What passes neither test gets the general binary type, and so does a value that is
 * neither a `ByteArray` nor an `ArrayBuffer`.
 */
import { ByteArray } from "./ByteArray";

const UNKNOWN = "application/octet-stream";
const SWF = "application/x-shockwave-zovir";
const MP3 = "audio/mpeg";

/** Types by the bytes that files begin with, in hexadecimal, and the shortest file that counts. */
const SIGNATURES: readonly (readonly [string, RegExp, number])[] = [
  [SWF, /^(46|43|5a)5753/, 3],
  ["image/jpeg", /^ffd8ff/, 3],
  ["image/vnd.ms-photo", /^4949bc/, 3],
  ["image/gif", /^474946/, 3],
  ["image/png", /^89504e470d0a1a0a/, 8],
  [MP3, /^494433/, 3],
  [MP3, /^ff(e3|f3|fa|fb)/, 2],
];
/**
 * Has to cover the longest pattern above, the eight bytes of PNG, since no more bytes than this
 * are made into text.
 */
const LONGEST_SIGNATURE = 8;
const SHORTEST_MARKUP = 4;
const LESS_THAN = 0x3c;
const GREATER_THAN = 0x3e;

/** The type of a file, judged by its first bytes. */
export function getMimeType(data: unknown): string {
  if (data instanceof ByteArray) return typeOf(data.__bytes());
  return data instanceof ArrayBuffer ? typeOf(new Uint8Array(data)) : UNKNOWN;
}

function typeOf(bytes: Uint8Array): string {
  const start = Array.from(bytes.subarray(0, LONGEST_SIGNATURE), hex).join("");
  const known = SIGNATURES.find(([, form, size]) => bytes.length >= size && form.test(start));
  return known?.[0] ?? markupTypeOf(bytes) ?? UNKNOWN;
}

function markupTypeOf(bytes: Uint8Array): string | null {
  if (bytes.length < SHORTEST_MARKUP) return null;
  const start = skipProlog(bytes);
  // At the end of the data the byte is undefined, which answers null as well. Past this line a
  // byte that is not blank exists, so the search backwards below must stop.
  if (bytes[start] !== LESS_THAN) return null;
  if (textAt(bytes, start + 1, 3) === "svg") return "image/svg-xml";
  let end = bytes.length - 1;
  while (isBlank(bytes[end])) end--;
  return bytes[end] === GREATER_THAN ? "text/xml" : null;
}

/** The position of the first element, behind byte-order marks, blanks and declarations. */
function skipProlog(bytes: Uint8Array): number {
  let at = 0;
  while (at < bytes.length) {
    if (isBlank(bytes[at])) at++;
    else if (textAt(bytes, at, 3) === "\xef\xbb\xbf") at += 3;
    else if (/^<[?!]/.test(textAt(bytes, at, 2))) at = endOfTag(bytes, at);
    else break;
  }
  return at;
}

function endOfTag(bytes: Uint8Array, at: number): number {
  const end = bytes.indexOf(GREATER_THAN, at);
  return end < 0 ? bytes.length : end + 1;
}

function isBlank(byte: number): boolean {
  return byte === 0x0a || byte === 0x0d || byte === 0x09 || byte === 0x20;
}

function textAt(bytes: Uint8Array, at: number, length: number): string {
  return String.fromCharCode(...bytes.subarray(at, at + length));
}

function hex(byte: number): string {
  // Without the padding 0x0a would become "a" and shift the digits behind it.
  return byte.toString(16).padStart(2, "0");
}
