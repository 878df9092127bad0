/*
 * Reads and writes a font name as UTF-8 bytes behind one length byte.
 */
import { Error } from "../../../kernel/errors/Error";
import { encodeUtf8 } from "../../../language/utf8";
import type { SWFData } from "../../SWFData";

const LONGEST_NAME = 255;

/** A name behind its length in bytes. */
export function readFontName(data: SWFData): string {
  return data.readUTFBytes(data.readUI8());
}

export function writeFontName(content: SWFData, name: string): void {
  const bytes = encodeUtf8(name);
  // Bytes count here, not characters: 128 letters of two bytes make 256 and are refused before
  // anything is written.
  if (bytes.length > LONGEST_NAME) throw new Error(`The font name is too long: ${name}`);
  content.writeUI8(bytes.length);
  content.__writeRaw(bytes);
}
