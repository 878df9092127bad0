/*
 * Describes a stream that typed values are read from, under an adjustable byte order and object
 * encoding. Each interface shares its name with a constant, because the type is erased on
 * compilation and a class needs a value to list when it registers.
 */
import type { int, uint } from "../kernel/numbers";
import { declareInterface } from "../kernel/register";
import type { ByteArray } from "./ByteArray";

export interface IDataInput {
  readonly bytesAvailable: uint;
  endian: string | null;
  objectEncoding: uint;
  readBoolean(): boolean;
  readByte(): int;
  readBytes(bytes: ByteArray | null, offset?: uint, length?: uint): void;
  readDouble(): number;
  readFloat(): number;
  readInt(): int;
  readMultiByte(length: uint, charSet: string): string | null;
  readObject(): unknown;
  readShort(): int;
  readUnsignedByte(): uint;
  readUnsignedInt(): uint;
  readUnsignedShort(): uint;
  readUTF(): string | null;
  readUTFBytes(length: uint): string | null;
}
export const IDataInput = declareInterface<IDataInput>("zovir.utils::IDataInput");

export interface IDataInput2 extends IDataInput {}
/**
 * Repeats the extends clause for run time.
 */
export const IDataInput2 = declareInterface<IDataInput2>("zovir.utils::IDataInput2", IDataInput);
