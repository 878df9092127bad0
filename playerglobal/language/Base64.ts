import { ALPHABET, encodeBase64, PADDING } from "../kernel/base64";
import { register } from "../kernel/register";
import { ByteArray } from "./ByteArray";

/** Base64 between texts and byte arrays; reading stops at the first character that is none. */
export class Base64 {
  private static readonly _encodeChars = Base64.InitEncoreChar();
  private static readonly _decodeChars = Base64.InitDecodeChar();

  static {
    register(this, "zovir.__native.utils::Base64");
  }

  /** Encodes the whole array, whatever its position. */
  static encode(bytes: ByteArray): string {
    return encodeBase64(bytes.__bytes());
  }

  /** Set the position to 0 before reading: after padding it is not. */
  static decode(text: string): ByteArray {
    const bytes = new ByteArray();
    bytes.writeUTFBytes(text);
    const { padded, length } = decodeInPlace(bytes.__bytes(), Base64._decodeChars);
    bytes.length = length;
    if (!padded) bytes.position = 0;
    return bytes;
  }

  static InitEncoreChar(): number[] {
    return Array.from(ALPHABET, (letter) => letter.charCodeAt(0));
  }

  /** Six-bit values by character code, −1 for what is not in the alphabet. */
  static InitDecodeChar(): number[] {
    const values = new Array<number>(256).fill(-1);
    for (const [value, code] of Base64._encodeChars.entries()) values[code] = value;
    return values;
  }
}

function decodeInPlace(bytes: Uint8Array, values: readonly number[]) {
  let length = 0;
  for (let at = 0; at < bytes.length; at += 4) {
    const first = values[bytes[at]];
    const second = values[bytes[at + 1]] ?? -1;
    if (first < 0 || second < 0) break;
    const third = values[bytes[at + 2]] ?? -1;
    const fourth = values[bytes[at + 3]] ?? -1;
    const padded = bytes[at + 2] === PADDING || (third >= 0 && bytes[at + 3] === PADDING);
    bytes[length++] = (first << 2) | (second >> 4);
    if (third >= 0) bytes[length++] = (second << 4) | (third >> 2);
    if (third >= 0 && fourth >= 0) bytes[length++] = (third << 6) | fourth;
    if (padded) return { padded, length };
    if (third < 0 || fourth < 0) break;
  }
  return { padded: false, length };
}
