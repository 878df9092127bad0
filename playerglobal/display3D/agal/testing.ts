/** Help for tests that need programs in the assembler's bytecode. */
import { ByteArray } from "../../language/ByteArray";
import { Endian } from "../../language/Endian";

export const ATTRIBUTE = 0;
export const CONSTANT = 1;
export const TEMPORARY = 2;
export const OUTPUT = 3;
export const VARYING = 4;
/**
 * Two bits for each place, lowest pair first: 0xe4 is 0b11_10_01_00, so x, y, z and w stay where
 * they are.
 */
export const XYZW = 0xe4;

export type Operand = readonly [low: number, high: number];
/**
 * The mask starts at bit 16 and the type at bit 24: target(OUTPUT, 0) is 0x030f0000, and a mask of
 * 1 writes x alone.
 */
export const target = (type: number, number: number, mask = 15): number =>
  number | (mask << 16) | (type << 24);
/**
 * The shift by 24 can set the sign bit, as XYZW does; >>> 0 makes the word unsigned again.
 */
export const source = (type: number, number: number, swizzle = XYZW): Operand => [
  (number | (swizzle << 24)) >>> 0,
  type,
];
export const none: Operand = [0, 0];
export type Token = [opcode: number, written: number, first: Operand, second?: Operand];

/** Writes a program as an assembler would. */
export function assemble(type: number, ...tokens: Token[]): ByteArray {
  const bytes = new ByteArray();
  bytes.endian = Endian.LITTLE_ENDIAN;
  bytes.writeByte(0xa0);
  bytes.writeUnsignedInt(1);
  bytes.writeByte(0xa1);
  bytes.writeByte(type);
  for (const [opcode, written, first, second = none] of tokens) {
    for (const word of [opcode, written, ...first, ...second]) bytes.writeUnsignedInt(word);
  }
  return bytes;
}
