/*
 * Converts text to bytes and back in a character set chosen by label. Decoding is left to the
 * platform. Encoding first resolves the label to its standard name, handles UTF-8 and UTF-16
 * directly, and otherwise looks characters up in a reverse table, which is built on first use and
 * kept for later calls.
 */
import { decodeUtf8, encodeUtf8 } from "./utf8";

const UNKNOWN_CHARACTER = 63;

type Codes = ReadonlyMap<string, readonly number[]>;
const tables = new Map<string, Codes>();

/** Text in the character set that the label names; an unknown label counts as UTF-8. */
export function encodeText(text: string, label: string): Uint8Array<ArrayBuffer> {
  // Labels that mean the same set resolve to one name and share a table: "latin1" becomes
  // "windows-1252".
  const name = label === "utf-8" ? label : decoderOf(label).encoding;
  if (name === "utf-8") return encodeUtf8(text);
  if (name.startsWith("utf-16")) return encodeUtf16(text, name === "utf-16le");
  const codes = tableOf(name);
  const bytes: number[] = [];
  // Iterates by code point, so a surrogate pair is looked up as one character, matching how the
  // table's keys are made.
  for (const character of text) bytes.push(...(codes.get(character) ?? [UNKNOWN_CHARACTER]));
  return new Uint8Array(bytes);
}

export function decodeText(bytes: Uint8Array, label: string): string {
  if (label === "utf-8") return decodeUtf8(bytes, 0, bytes.length);
  return decoderOf(label).decode(bytes);
}

function decoderOf(label: string): TextDecoder {
  try {
    return new TextDecoder(label);
  } catch {
    return new TextDecoder();
  }
}

function encodeUtf16(text: string, littleEndian: boolean): Uint8Array<ArrayBuffer> {
  const view = new DataView(new ArrayBuffer(2 * text.length));
  for (let i = 0; i < text.length; i++) view.setUint16(2 * i, text.charCodeAt(i), littleEndian);
  return new Uint8Array(view.buffer);
}

/** The platform only decodes the older character sets, so their tables are read backwards. */
function tableOf(name: string): Codes {
  const known = tables.get(name);
  if (known) return known;
  const codes = new Map<string, readonly number[]>();
  // Fatal mode makes invalid bytes throw instead of decoding to a replacement character, which
  // would enter the table as if it were real.
  const decoder = new TextDecoder(name, { fatal: true });
  const enter = (...bytes: number[]): boolean => {
    const character = decode(decoder, bytes);
    // The first bytes found for a character stay. A duplicate still reports success, so a byte
    // that is complete alone is not tried as a lead byte.
    if (character === null || codes.has(character)) return character !== null;
    codes.set(character, bytes);
    return true;
  };
  for (let lead = 0; lead < 256; lead++) {
    if (enter(lead)) continue;
    for (let trail = 0x40; trail < 0xff; trail++) enter(lead, trail);
  }
  tables.set(name, codes);
  return codes;
}

function decode(decoder: TextDecoder, bytes: number[]): string | null {
  try {
    const text = decoder.decode(new Uint8Array(bytes));
    return [...text].length === 1 ? text : null;
  } catch {
    return null;
  }
}
