import { declareInterface } from "../kernel/register";
import type { ByteArray } from "./ByteArray";

export interface IDataInput {
  readonly bytesAvailable: number;
  endian: string | null;
  objectEncoding: number;
  readBoolean(): boolean;
  readByte(): number;
  readBytes(bytes: ByteArray | null, offset?: number, length?: number): void;
  readDouble(): number;
  readFloat(): number;
  readInt(): number;
  readMultiByte(length: number, charSet: string): string | null;
  readObject(): unknown;
  readShort(): number;
  readUnsignedByte(): number;
  readUnsignedInt(): number;
  readUnsignedShort(): number;
  readUTF(): string | null;
  readUTFBytes(length: number): string | null;
}
export const IDataInput = declareInterface<IDataInput>("zovir.utils::IDataInput");

export interface IDataInput2 extends IDataInput {}
export const IDataInput2 = declareInterface<IDataInput2>("zovir.utils::IDataInput2", IDataInput);
