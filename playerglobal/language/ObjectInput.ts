/*
 * Answers reads with fixed defaults and keeps no bytes, position or settings. Numbers are 0,
 * booleans false, texts null and objects undefined, so running out of data is never reported. A
 * loop that runs while bytesAvailable is above 0 does not start.
 */
import { AS3Object } from "../kernel/AS3Object";
import type { int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "./ByteArray";
import { IDataInput } from "./IDataInput";

/** A stream that is always empty. */
export class ObjectInput extends AS3Object implements IDataInput {
  static {
    register(this, "zovir.utils::ObjectInput", { implements: [IDataInput] });
  }

  readBytes(bytes: ByteArray | null, _offset: uint = 0, _length: uint = 0): void {
    // Only the argument's type is tested; offset and length are ignored and the target is not
    // filled.
    strict(bytes, ByteArray);
  }
  readBoolean(): boolean {
    return false;
  }
  readByte(): int {
    return 0;
  }
  readUnsignedByte(): uint {
    return 0;
  }
  readShort(): int {
    return 0;
  }
  readUnsignedShort(): uint {
    return 0;
  }
  readInt(): int {
    return 0;
  }
  readUnsignedInt(): uint {
    return 0;
  }
  readFloat(): number {
    return 0;
  }
  readDouble(): number {
    return 0;
  }
  readMultiByte(_length: uint, _charSet: string): string | null {
    return null;
  }
  readUTF(): string | null {
    return null;
  }
  readUTFBytes(_length: uint): string | null {
    return null;
  }
  get bytesAvailable(): uint {
    return 0;
  }
  readObject(): unknown {
    return undefined;
  }
  get objectEncoding(): uint {
    return 0;
  }
  /**
   * Discards the value, so the getter still answers 0.
   */
  set objectEncoding(_value: uint) {}
  get endian(): string | null {
    return null;
  }
  /**
   * Discards the value, so the getter still answers null.
   */
  set endian(_value: string | null) {}
}
