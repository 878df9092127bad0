/*
 * Accepts the writes of a data output and produces no bytes, so code that needs a stream can run
 * without a result. It keeps no state: objectEncoding reads 0 and endian null even after an
 * assignment.
 */
import { AS3Object } from "../kernel/AS3Object";
import type { int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "./ByteArray";
import { IDataOutput } from "./IDataOutput";

/** A stream that forgets what is written to it. */
export class ObjectOutput extends AS3Object implements IDataOutput {
  static {
    register(this, "zovir.utils::ObjectOutput", { implements: [IDataOutput] });
  }

  writeBytes(bytes: ByteArray | null, _offset: uint = 0, _length: uint = 0): void {
    // Only the argument's type is tested; nothing is copied from it.
    strict(bytes, ByteArray);
  }
  writeBoolean(_value: boolean): void {}
  writeByte(_value: int): void {}
  writeShort(_value: int): void {}
  writeInt(_value: int): void {}
  writeUnsignedInt(_value: uint): void {}
  writeFloat(_value: number): void {}
  writeDouble(_value: number): void {}
  writeMultiByte(_value: string, _charSet: string): void {}
  writeUTF(_value: string): void {}
  writeUTFBytes(_value: string): void {}
  /**
   * The value is not visited, so none of its getters run and a cycle in it does not matter.
   */
  writeObject(_value: unknown): void {}
  get objectEncoding(): uint {
    return 0;
  }
  set objectEncoding(_value: uint) {}
  get endian(): string | null {
    return null;
  }
  set endian(_value: string | null) {}
}
