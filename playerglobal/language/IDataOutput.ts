/*
 * Describes a stream that typed values are written to, the counterpart of IDataInput. Each name is
 * declared twice, as a type for the compiler and as a value that a class passes in its list of
 * implemented interfaces.
 */
import type { int, uint } from "../kernel/numbers";
import { declareInterface } from "../kernel/register";
import type { ByteArray } from "./ByteArray";

export interface IDataOutput {
  endian: string | null;
  objectEncoding: uint;
  writeBoolean(value: boolean): void;
  writeByte(value: int): void;
  writeBytes(bytes: ByteArray | null, offset?: uint, length?: uint): void;
  writeDouble(value: number): void;
  writeFloat(value: number): void;
  writeInt(value: int): void;
  writeMultiByte(value: string, charSet: string): void;
  writeObject(value: unknown): void;
  writeShort(value: int): void;
  writeUnsignedInt(value: uint): void;
  writeUTF(value: string): void;
  writeUTFBytes(value: string): void;
}
export const IDataOutput = declareInterface<IDataOutput>("zovir.utils::IDataOutput");

export interface IDataOutput2 extends IDataOutput {}
/**
 * The parent is passed as a value because the extends clause is erased.
 */
export const IDataOutput2 = declareInterface<IDataOutput2>(
  "zovir.utils::IDataOutput2",
  IDataOutput,
);
