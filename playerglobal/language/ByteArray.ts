import { AS3Object } from "../kernel/AS3Object";
import { EOFError } from "../kernel/errors/EOFError";
import { IOError } from "../kernel/errors/IOError";
import { MemoryError } from "../kernel/errors/MemoryError";
import { messageOf } from "../kernel/errors/messages";
import { ArgumentError, RangeError } from "../kernel/errors/topLevel";
import { ModuleCPP } from "../kernel/native/ModuleCPP";
import { type int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { ByteStorage } from "./ByteStorage";
import { decodeText, encodeText } from "./charsets";
import { compress, decompress } from "./compression";
import { Endian } from "./Endian";
import { IDataInput } from "./IDataInput";
import { IDataOutput } from "./IDataOutput";
import { objectCodec } from "./objectCodec";
import { decodeUtf8, encodeUtf8 } from "./utf8";

const LONGEST_UTF = 0xffff;
/** Of a character in UTF-8. */
const MOST_BYTES = 3;
/** Longer texts go to the platform's encoder at once, shorter ones mostly need none. */
const SHORT_TEXT = 64;

/** Devices have no room for more, and a negative length counts as such a one. */
const LONGEST = 0x7fffffff;

function allocate(length: number, capacity: number): Uint8Array<ArrayBuffer> {
  try {
    if (length <= LONGEST) return new Uint8Array(capacity);
  } catch {
    // The browser has no such block to give.
  }
  throw new MemoryError(messageOf(1000));
}

/**
 * A growing run of bytes with a position. The bytes between the length and the capacity are always
 * zero, so that raising the length shows zeros.
 */
export class ByteArray extends AS3Object implements IDataInput, IDataOutput {
  /** Capacity of an empty array after its first growth. */
  static readonly DEFAULT_ARRAY_BUFFER_LENGTH = 1024;
  static defaultObjectEncoding: uint = 3;

  /** 0 for AMF0, 3 for AMF3. */
  objectEncoding: uint = ByteArray.defaultObjectEncoding;
  /** Read it anew after every call that may write: growing replaces the bytes. */
  __storage = new ByteStorage();
  /** Where the content starts in the storage; above 0 only in windows. */
  __start = 0;
  protected _length = 0;
  protected _position = 0;
  protected _fixed = false;
  protected _littleEndian = false;

  static {
    register(this, "zovir.utils::ByteArray", {
      implements: [IDataInput, IDataOutput],
      plain: true,
    });
  }

  /** A copy of the bytes from `start` up to `end`. */
  static __slice(buffer: ArrayBuffer, start: number, end: number): ArrayBuffer {
    return buffer.slice(start, end);
  }

  get length(): uint {
    return this._length;
  }

  set length(value: uint) {
    this.__setLength(uint(value));
  }

  get position(): uint {
    return this._position;
  }

  set position(value: uint) {
    this._position = value >>> 0;
  }

  get bytesAvailable(): uint {
    return this._position < this._length ? this._length - this._position : 0;
  }

  get endian(): string {
    return this._littleEndian ? Endian.LITTLE_ENDIAN : Endian.BIG_ENDIAN;
  }

  set endian(value: string) {
    if (value !== Endian.LITTLE_ENDIAN && value !== Endian.BIG_ENDIAN) {
      throw new ArgumentError(messageOf(2008, "endian"), 2008);
    }
    this._littleEndian = value === Endian.LITTLE_ENDIAN;
  }

  /** The whole content as one buffer: the storage itself, or a copy where it is a window. */
  get buffer(): ArrayBuffer {
    const { bytes } = this.__storage;
    if (this.__start === 0 && bytes.byteOffset === 0 && this._length === bytes.buffer.byteLength) {
      return bytes.buffer;
    }
    const exact = this.__bytes().slice();
    if (this._ownsStorage()) this.__storage.replace(exact);
    return exact.buffer;
  }

  get _dataView(): DataView<ArrayBuffer> {
    return this.__storage.view;
  }

  /** A view of the content, without a copy; it no longer follows the array once that has grown. */
  __bytes(): Uint8Array<ArrayBuffer> {
    return this.__storage.bytes.subarray(this.__start, this.__start + this._length);
  }

  clear(): void {
    this.__setLength(0);
    this._position = 0;
  }

  override toString(): string {
    return decodeUtf8(this.__storage.bytes, this.__start, this.__start + this._length);
  }

  readBoolean(): boolean {
    return this.readUnsignedByte() !== 0;
  }

  readByte(): int {
    return (this.readUnsignedByte() << 24) >> 24;
  }

  readUnsignedByte(): uint {
    const at = this.__advance(1);
    return this.__storage.bytes[at];
  }

  readShort(): int {
    const at = this.__advance(2);
    return this.__storage.view.getInt16(at, this._littleEndian);
  }

  readUnsignedShort(): uint {
    const at = this.__advance(2);
    return this.__storage.view.getUint16(at, this._littleEndian);
  }

  readInt(): int {
    const at = this.__advance(4);
    return this.__storage.view.getInt32(at, this._littleEndian);
  }

  readUnsignedInt(): uint {
    const at = this.__advance(4);
    return this.__storage.view.getUint32(at, this._littleEndian);
  }

  readFloat(): number {
    const at = this.__advance(4);
    return this.__storage.view.getFloat32(at, this._littleEndian);
  }

  readDouble(): number {
    const at = this.__advance(8);
    return this.__storage.view.getFloat64(at, this._littleEndian);
  }

  /** Copies `length` bytes, all that are left when it is 0, into the target from `offset` on. */
  readBytes(bytes: ByteArray, offset: uint = 0, length: uint = 0): void {
    const count = length === 0 ? this.bytesAvailable : length;
    const from = this.__advance(count);
    if (offset + count > bytes._length) bytes.__setLength(offset + count);
    const source = this.__storage.bytes.subarray(from, from + count);
    bytes.__storage.bytes.set(source, bytes.__start + offset);
  }

  readUTF(): string {
    return this.readUTFBytes(this.readUnsignedShort());
  }

  readUTFBytes(length: uint): string {
    const at = this.__advance(length);
    return decodeUtf8(this.__storage.bytes, at, at + length);
  }

  /** Null only at the end of a window. */
  readMultiByte(length: uint, charSet: string): string | null {
    const at = this.__advance(length);
    return decodeText(this.__storage.bytes.subarray(at, at + length), String(charSet));
  }

  readObject(): unknown {
    return codec().read(this.objectEncoding, this);
  }

  writeBoolean(value: boolean): void {
    this.writeByte(value ? 1 : 0);
  }

  writeByte(value: int): void {
    const at = this.__extend(1);
    this.__storage.bytes[at] = value;
  }

  writeShort(value: int): void {
    const at = this.__extend(2);
    this.__storage.view.setInt16(at, value, this._littleEndian);
  }

  writeInt(value: int): void {
    const at = this.__extend(4);
    this.__storage.view.setInt32(at, value, this._littleEndian);
  }

  writeUnsignedInt(value: uint): void {
    const at = this.__extend(4);
    this.__storage.view.setUint32(at, value, this._littleEndian);
  }

  writeFloat(value: number): void {
    const at = this.__extend(4);
    this.__storage.view.setFloat32(at, value, this._littleEndian);
  }

  writeDouble(value: number): void {
    const at = this.__extend(8);
    this.__storage.view.setFloat64(at, value, this._littleEndian);
  }

  /** Writes `length` bytes of the source from `offset` on, all of them when the length is 0. */
  writeBytes(bytes: ByteArray, offset: uint = 0, length: uint = 0): void {
    const from = Math.min(offset, bytes._length);
    const rest = bytes._length - from;
    const count = length === 0 ? rest : Math.min(length, rest);
    const at = this.__extend(count);
    const start = bytes.__start + from;
    this.__storage.bytes.set(bytes.__storage.bytes.subarray(start, start + count), at);
  }

  writeUTF(value: string): void {
    const text = String(value);
    // Checked first, so that a refused text leaves the bytes as they were.
    if (text.length * MOST_BYTES > LONGEST_UTF && encodeUtf8(text).length > LONGEST_UTF) {
      throw new RangeError(messageOf(2006), 2006);
    }
    const start = this._position;
    this.writeShort(0);
    this.writeUTFBytes(text);
    const end = this._position;
    this._position = start;
    this.writeShort(end - start - 2);
    this._position = end;
  }

  writeUTFBytes(value: string): void {
    const text = String(value);
    if (text.length > SHORT_TEXT || !this._writeLetters(text)) this.__writeRaw(encodeUtf8(text));
  }

  writeMultiByte(value: string, charSet: string): void {
    this.__writeRaw(encodeText(String(value), String(charSet)));
  }

  writeObject(value: unknown): void {
    codec().write(this.objectEncoding, this, value);
  }

  /** Replaces the content by its compressed form; the position is at its end then. */
  compress(algorithm = "zlib"): void {
    this.__compress(String(algorithm));
  }

  /** `expectedSize` is a hint that spares the decompressor growing its output. */
  uncompress(algorithm = "zlib", expectedSize: uint = 0): void {
    this.__uncompress(String(algorithm), expectedSize);
  }

  __compress(algorithm: string): void {
    this._position = 0;
    const result = compress(this.__bytes(), algorithm);
    if (result === null) throw new IOError("There was an error compressing the data.");
    this.__replace(result);
    this._position = this._length;
  }

  __uncompress(algorithm: string, expectedSize = 0): void {
    this._position = 0;
    if (this._length === 0) return;
    const result = decompressOrNull(this.__bytes(), algorithm, expectedSize);
    if (result === null) throw new IOError("There was an error decompressing the data.", 2058);
    this.__replace(result);
  }

  /** With the flag the capacity grows only to what is asked for. */
  __fixed(flag: boolean): this {
    this._fixed = flag;
    return this;
  }

  /** Takes the buffer itself, not a copy, as the content. */
  __fromArrayBuffer(buffer: ArrayBuffer): this {
    this.__replace(new Uint8Array(buffer));
    return this;
  }

  /** Takes a copy of the other array's bytes as the content. */
  __fromByteArray(source: ByteArray): this {
    this.__replace(source.__bytes().slice());
    return this;
  }

  __fromCPPMem(address: number, size: number): void {
    this.__replace(ModuleCPP.HEAPU8.slice(address, address + size));
  }

  /** Copies bytes from the position on into the native heap; the position stays. */
  __readBytesToCPPMem(address: number, length = this.bytesAvailable): void {
    const position = this._position;
    const at = this.__advance(length);
    this._position = position;
    ModuleCPP.HEAPU8.set(this.__storage.bytes.subarray(at, at + length), address);
  }

  /** Answers whether the storage was replaced. The position stays. */
  __setLength(length: number): boolean {
    const old = this._length;
    const { bytes } = this.__storage;
    if (length === 0) {
      this._length = 0;
      this.__storage = new ByteStorage();
      return true;
    }
    if (length <= bytes.length) {
      if (length < old) bytes.fill(0, length, old);
      this._length = length;
      return false;
    }
    const grown = allocate(length, this._capacityFor(length));
    grown.set(bytes.subarray(0, old));
    this.__storage.replace(grown);
    this._length = length;
    return true;
  }

  /** Makes room for bytes at the position. */
  __beforeWrite(count: number): void {
    const end = this._position + count;
    if (end > this._length) this.__setLength(end);
  }

  /** The byte at an index; nothing outside of the content. */
  __get(index: number): number | undefined {
    return index >= 0 && index < this._length
      ? this.__storage.bytes[this.__start + index]
      : undefined;
  }

  __set(index: number, value: number): number {
    if (index < 0) throw new RangeError(messageOf(2006), 2006);
    if (index >= this._length) this.__setLength(index + 1);
    this.__storage.bytes[this.__start + index] = value;
    return value;
  }

  __delete(index: number): boolean {
    if (index < this._length) this.__set(index, 0);
    return true;
  }

  __preinc(index: number): number {
    return this.__set(index, (this.__get(index) ?? 0) + 1);
  }

  __predec(index: number): number {
    return this.__set(index, (this.__get(index) ?? 0) - 1);
  }

  __postinc(index: number): number {
    return this.__preinc(index) - 1;
  }

  __postdec(index: number): number {
    return this.__predec(index) + 1;
  }

  /** Moves past bytes that are to be read, and answers where they start in the storage. */
  __advance(count: number): number {
    const at = this._position;
    const end = at + count;
    if (end > this._length) throw new EOFError("End of file was encountered.");
    this._position = end;
    return this.__start + at;
  }

  /** As `__advance`, for bytes that are to be written: makes room for them first. */
  __extend(count: number): number {
    const at = this._position;
    const end = at + count;
    if (end > this._length) this.__setLength(end);
    this._position = end;
    return this.__start + at;
  }

  __writeRaw(bytes: Uint8Array): void {
    const at = this.__extend(bytes.length);
    this.__storage.bytes.set(bytes, at);
  }

  /** New content in a storage of its own; windows on the old one keep what they show. */
  protected __replace(bytes: Uint8Array<ArrayBuffer>): void {
    this.__storage = new ByteStorage();
    this.__storage.replace(bytes);
    this.__start = 0;
    this._length = bytes.length;
  }

  protected _ownsStorage(): boolean {
    return true;
  }

  private _capacityFor(length: number): number {
    if (this._fixed) return length;
    let capacity = this.__storage.bytes.length;
    if (capacity === 0) return Math.max(ByteArray.DEFAULT_ARRAY_BUFFER_LENGTH, length);
    while (capacity < length) capacity *= 2;
    return capacity;
  }

  /** Writes a text of plain letters; false, and nothing moved, when it holds others. */
  private _writeLetters(text: string): boolean {
    const { length } = text;
    const start = this._position;
    let at = this.__extend(length);
    const { bytes } = this.__storage;
    for (let i = 0; i < length; i++) {
      const code = text.charCodeAt(i);
      if (code > 127) {
        this._position = start;
        return false;
      }
      bytes[at++] = code;
    }
    return true;
  }
}

function codec() {
  if (objectCodec.current === null) throw new ArgumentError("No object encoding is installed.");
  return objectCodec.current;
}

/** Running out of native memory counts as a failure, as does corrupt data. */
function decompressOrNull(bytes: Uint8Array<ArrayBuffer>, algorithm: string, size: number) {
  try {
    return decompress(bytes, algorithm, size);
  } catch {
    return null;
  }
}
