import { messageOf } from "../kernel/errors/messages";
import { RangeError } from "../kernel/errors/topLevel";
import { register } from "../kernel/register";
import { ByteArray } from "./ByteArray";

/**
 * A window on bytes of another array, which sees and makes changes there without a copy. It cannot
 * grow past its end; given new content, it leaves its array alone and becomes an array by itself.
 */
export class SubByteArray extends ByteArray {
  protected _array: ByteArray | null = null;
  protected _end = 0;

  static {
    register(this, "zovir.__native.utils::SubByteArray", { plain: true });
  }

  /** Without an array it is one itself. */
  constructor(array: ByteArray | null = null, start = 0, end = array?.length ?? 0) {
    super();
    if (array === null) return;
    if (start > end || end > array.length) throw new RangeError(messageOf(2006), 2006);
    this._array = array;
    this.__storage = array.__storage;
    this.__start = array.__start + start;
    this._end = array.__start + end;
    this._length = end - start;
  }

  /** Where the window starts in the storage. */
  get _start(): number {
    return this.__start;
  }

  override writeBytes(bytes: ByteArray, offset = 0, length = 0): void {
    if (!this._isUsedUp()) super.writeBytes(bytes, offset, length);
  }

  override readMultiByte(length: number, charSet: string): string | null {
    return this._isUsedUp() ? null : super.readMultiByte(length, charSet);
  }

  override __setLength(length: number): boolean {
    if (this._array === null) return super.__setLength(length);
    if (length > this._end - this.__start) throw new RangeError(messageOf(2006), 2006);
    this._length = length;
    return false;
  }

  protected override __replace(bytes: Uint8Array<ArrayBuffer>): void {
    this._array = null;
    super.__replace(bytes);
  }

  protected override _ownsStorage(): boolean {
    return this._array === null;
  }

  private _isUsedUp(): boolean {
    return this._array !== null && this._position === this._length;
  }
}
