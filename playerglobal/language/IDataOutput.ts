import { declareInterface } from "../kernel/register";
import type { ByteArray } from "./ByteArray";

export interface IDataOutput {
  endian: string | null;
  objectEncoding: number;
  writeBoolean(value: boolean): void;
  writeByte(value: number): void;
  writeBytes(bytes: ByteArray | null, offset?: number, length?: number): void;
  writeDouble(value: number): void;
  writeFloat(value: number): void;
  writeInt(value: number): void;
  writeMultiByte(value: string, charSet: string): void;
  writeObject(value: unknown): void;
  writeShort(value: number): void;
  writeUnsignedInt(value: number): void;
  writeUTF(value: string): void;
  writeUTFBytes(value: string): void;
}
export const IDataOutput = declareInterface<IDataOutput>("zovir.utils::IDataOutput");

export interface IDataOutput2 extends IDataOutput {}
export const IDataOutput2 = declareInterface<IDataOutput2>(
  "zovir.utils::IDataOutput2",
  IDataOutput,
);
