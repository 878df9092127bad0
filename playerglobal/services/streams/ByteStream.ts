/*
 * Turns each call of the output interface into a small step that takes the outgoing ByteArray, and
 * hands that step to _write. A subclass thus settles in one place which bytes receive the data and
 * whether writing is allowed, while reading comes from ByteReader. Number ranges, text encoding
 * and byte order are left to the ByteArray.
 */
import type { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import { IDataOutput } from "../../language/IDataOutput";
import { ByteReader } from "../ByteReader";

/** Bytes that go both ways. */
export abstract class ByteStream extends ByteReader implements IDataOutput {
  static {
    // IDataOutput goes in as a value, because the implements clause leaves nothing behind at run
    // time.
    register(ByteStream, "zovir.__native.net::ByteStream", { implements: [IDataOutput] });
  }

  /** Lets the step write into the bytes that go out; refuses when nobody takes them. */
  protected abstract _write(step: (output: ByteArray) => void): void;

  /**
   * The step holds a reference to bytes and copies nothing itself, so a _write that ran it later
   * would send what bytes holds by then.
   */
  writeBytes(bytes: ByteArray, offset: uint = 0, length: uint = 0): void {
    this._write((output) => output.writeBytes(bytes, offset, length));
  }

  writeBoolean(value: boolean): void {
    this._write((output) => output.writeBoolean(value));
  }

  writeByte(value: int): void {
    this._write((output) => output.writeByte(value));
  }

  writeShort(value: int): void {
    this._write((output) => output.writeShort(value));
  }

  writeInt(value: int): void {
    this._write((output) => output.writeInt(value));
  }

  writeUnsignedInt(value: uint): void {
    this._write((output) => output.writeUnsignedInt(value));
  }

  writeFloat(value: number): void {
    this._write((output) => output.writeFloat(value));
  }

  writeDouble(value: number): void {
    this._write((output) => output.writeDouble(value));
  }

  writeMultiByte(value: string, charSet: string): void {
    this._write((output) => output.writeMultiByte(value, charSet));
  }

  writeUTF(value: string): void {
    this._write((output) => output.writeUTF(value));
  }

  writeUTFBytes(value: string): void {
    this._write((output) => output.writeUTFBytes(value));
  }

  writeObject(value: unknown): void {
    this._write((output) => output.writeObject(value));
  }
}
