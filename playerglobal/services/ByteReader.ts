/*
 * Wraps one ByteArray in an object that can also send events, and hands each read on to it.
 * Position, byte order and object encoding live in that inner array alone, so a read by one method
 * moves the place where the next one starts. Nothing in this class adds bytes: code that fills the
 * reader has to write to `_data` itself.
 */
import { EventDispatcher } from "../events/EventDispatcher";
import { register } from "../kernel/register";
import { ByteArray } from "../language/ByteArray";
import { IDataInput } from "../language/IDataInput";

/** Holds what comes in from a network until the program reads it. */
export class ByteReader extends EventDispatcher implements IDataInput {
  /**
   * Set by the constructor and used by the other members without a test, so it must never be left
   * empty.
   */
  _data!: ByteArray;

  static {
    register(ByteReader, "zovir.__native.net::ByteReader", { implements: [IDataInput] });
  }

  constructor() {
    super();
    this._data = new ByteArray();
  }

  get bytesAvailable(): number {
    return this._data.bytesAvailable;
  }

  get objectEncoding(): number {
    return this._data.objectEncoding;
  }
  set objectEncoding(value: number) {
    this._data.objectEncoding = value;
  }

  get endian(): string {
    return this._data.endian;
  }
  set endian(value: string) {
    this._data.endian = value;
  }

  /**
   * The defaults of 0 are passed on as they are; what a length of 0 means is for the ByteArray to
   * decide.
   */
  readBytes(bytes: ByteArray, offset = 0, length = 0): void {
    this._data.readBytes(bytes, offset, length);
  }

  readBoolean(): boolean {
    return this._data.readBoolean();
  }

  readByte(): number {
    return this._data.readByte();
  }

  readUnsignedByte(): number {
    return this._data.readUnsignedByte();
  }

  readShort(): number {
    return this._data.readShort();
  }

  readUnsignedShort(): number {
    return this._data.readUnsignedShort();
  }

  readUnsignedInt(): number {
    return this._data.readUnsignedInt();
  }

  readInt(): number {
    return this._data.readInt();
  }

  readFloat(): number {
    return this._data.readFloat();
  }

  readDouble(): number {
    return this._data.readDouble();
  }

  readMultiByte(length: number, charSet: string): string | null {
    return this._data.readMultiByte(length, charSet);
  }

  readUTF(): string {
    return this._data.readUTF();
  }

  readUTFBytes(length: number): string {
    return this._data.readUTFBytes(length);
  }

  readObject(): unknown {
    return this._data.readObject();
  }
}
