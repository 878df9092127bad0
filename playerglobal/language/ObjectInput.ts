import { AS3Object } from "../kernel/AS3Object";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "./ByteArray";
import { IDataInput } from "./IDataInput";

/** A stream that is always empty. */
export class ObjectInput extends AS3Object implements IDataInput {
  static {
    register(this, "zovir.utils::ObjectInput", { implements: [IDataInput] });
  }

  readBytes(bytes: ByteArray | null, _offset = 0, _length = 0): void {
    strict(bytes, ByteArray);
  }
  readBoolean(): boolean {
    return false;
  }
  readByte(): number {
    return 0;
  }
  readUnsignedByte(): number {
    return 0;
  }
  readShort(): number {
    return 0;
  }
  readUnsignedShort(): number {
    return 0;
  }
  readInt(): number {
    return 0;
  }
  readUnsignedInt(): number {
    return 0;
  }
  readFloat(): number {
    return 0;
  }
  readDouble(): number {
    return 0;
  }
  readMultiByte(_length: number, _charSet: string): string | null {
    return null;
  }
  readUTF(): string | null {
    return null;
  }
  readUTFBytes(_length: number): string | null {
    return null;
  }
  get bytesAvailable(): number {
    return 0;
  }
  readObject(): unknown {
    return undefined;
  }
  get objectEncoding(): number {
    return 0;
  }
  set objectEncoding(_value: number) {}
  get endian(): string | null {
    return null;
  }
  set endian(_value: string | null) {}
}
