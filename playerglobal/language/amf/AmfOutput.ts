import { Error } from "../../kernel/errors/Error";

const encoder = new TextEncoder();

/** Texts up to this length have a one-byte header when they are ASCII. */
const SHORT_TEXT = 63;
/** A text of n characters has at most this many UTF-8 bytes each. */
const MAX_BYTES_PER_CHARACTER = 3;
const U29_SIZE = 4;
const U29_LIMIT = 0x20000000;

/** Bytes of an encoding in the making: big-endian, growing by doubling. */
export class AmfOutput {
  length = 0;
  private _bytes = new Uint8Array(512);
  private _view = new DataView(this._bytes.buffer);

  get bytes(): Uint8Array<ArrayBuffer> {
    return this._bytes.subarray(0, this.length);
  }

  byte(value: number): void {
    this._reserve(1);
    this._bytes[this.length++] = value;
  }

  uint16(value: number): void {
    this._reserve(2);
    this._view.setUint16(this.length, value);
    this.length += 2;
  }

  uint32(value: number): void {
    this._reserve(4);
    this._view.setUint32(this.length, value);
    this.length += 4;
  }

  double(value: number): void {
    this._reserve(8);
    this._view.setFloat64(this.length, value);
    this.length += 8;
  }

  /** A whole number of up to 29 bits in one to four bytes, seven bits each, eight in a fourth. */
  u29(value: number): void {
    if (value >= 0 && value < 0x80) {
      this.byte(value);
      return;
    }
    if (!(value >= 0 && value < U29_LIMIT)) throw new Error("AMF3 U29 range");
    this._reserve(U29_SIZE);
    const bytes = this._bytes;
    if (value < 0x4000) {
      bytes[this.length++] = 0x80 | (value >> 7);
    } else if (value < 0x200000) {
      bytes[this.length++] = 0x80 | (value >> 14);
      bytes[this.length++] = 0x80 | (value >> 7);
    } else {
      bytes[this.length++] = 0x80 | (value >> 22);
      bytes[this.length++] = 0x80 | (value >> 15);
      bytes[this.length++] = 0x80 | (value >> 8);
      bytes[this.length++] = value;
      return;
    }
    bytes[this.length++] = value & 0x7f;
  }

  raw(bytes: Uint8Array): void {
    this._reserve(bytes.length);
    this._bytes.set(bytes, this.length);
    this.length += bytes.length;
  }

  /** A text behind its doubled byte length. */
  text3(text: string): void {
    if (this._shortText(text)) return;
    const start = this.length + U29_SIZE;
    const size = this._encodeAt(start, text);
    this.u29(size * 2 + 1);
    this._bytes.copyWithin(this.length, start, start + size);
    this.length += size;
  }

  /** A text behind its byte length in two bytes. */
  text0(text: string): void {
    const size = this._encodeAt(this.length + 2, text);
    if (size > 0xffff) throw new Error("AMF short string exceeded");
    this.uint16(size);
    this.length += size;
  }

  /** Most texts are short names in ASCII; handing each to the platform's encoder costs more. */
  private _shortText(text: string): boolean {
    const { length } = text;
    if (length > SHORT_TEXT) return false;
    this._reserve(length + 1);
    const bytes = this._bytes;
    let at = this.length;
    bytes[at++] = length * 2 + 1;
    for (let i = 0; i < length; i++) {
      const code = text.charCodeAt(i);
      if (code > 0x7f) return false;
      bytes[at++] = code;
    }
    this.length = at;
    return true;
  }

  private _encodeAt(start: number, text: string): number {
    const most = text.length * MAX_BYTES_PER_CHARACTER;
    this._reserve(start - this.length + most);
    return encoder.encodeInto(text, this._bytes.subarray(start, start + most)).written;
  }

  private _reserve(count: number): void {
    const needed = this.length + count;
    if (needed <= this._bytes.length) return;
    const grown = new Uint8Array(Math.max(needed, this._bytes.length * 2));
    grown.set(this.bytes);
    this._bytes = grown;
    this._view = new DataView(grown.buffer);
  }
}
