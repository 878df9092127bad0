import { EOFError } from "../../kernel/errors/EOFError";
import { decodeUtf8 } from "../utf8";

/** A text may begin with a byte-order mark, which is no mark there. */
const decoder = new TextDecoder("utf-8", { ignoreBOM: true });

/** Reads the big-endian quantities of an encoding from a range of bytes. */
export class AmfInput {
  position: number;
  private readonly _view: DataView;

  constructor(
    private readonly _bytes: Uint8Array,
    position: number,
  ) {
    this.position = position;
    this._view = new DataView(_bytes.buffer, _bytes.byteOffset, _bytes.byteLength);
  }

  byte(): number {
    return this._bytes[this._advance(1)];
  }

  uint16(): number {
    return this._view.getUint16(this._advance(2));
  }

  uint32(): number {
    return this._view.getUint32(this._advance(4));
  }

  double(): number {
    return this._view.getFloat64(this._advance(8));
  }

  u29(): number {
    let value = 0;
    for (let i = 0; i < 3; i++) {
      const byte = this.byte();
      value = (value << 7) | (byte & 0x7f);
      if (byte < 0x80) return value;
    }
    return (value << 8) | this.byte();
  }

  /** A view of the next bytes, not a copy. */
  raw(count: number): Uint8Array {
    const start = this._advance(count);
    return this._bytes.subarray(start, start + count);
  }

  text(byteCount: number): string {
    const start = this._advance(byteCount);
    return decodeUtf8(this._bytes, start, start + byteCount, decoder);
  }

  private _advance(count: number): number {
    const start = this.position;
    if (start + count > this._bytes.length) throw new EOFError("End of file was encountered.");
    this.position = start + count;
    return start;
  }
}
