import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import type { ByteArray } from "../../language/ByteArray";
import { Endian } from "../../language/Endian";

export const RegisterType = {
  ATTRIBUTE: 0,
  CONSTANT: 1,
  TEMPORARY: 2,
  OUTPUT: 3,
  VARYING: 4,
  SAMPLER: 5,
} as const;

/** The register that an instruction writes; bits 0 to 3 of the mask stand for x to w. */
export interface Target {
  readonly type: number;
  readonly number: number;
  readonly mask: number;
}

export interface Source {
  readonly type: number;
  readonly number: number;
  /** Two bits for each of the four places: the component that stands there. */
  readonly swizzle: number;
  /** The register that holds the index, when the source is an element of its register file. */
  readonly index: {
    readonly type: number;
    readonly component: number;
    readonly offset: number;
  } | null;
}

export interface Sampler {
  readonly number: number;
  /** Added to the level that the GPU would choose. */
  readonly bias: number;
  readonly isCube: boolean;
  readonly ignoresState: boolean;
  readonly wrap: number;
  readonly mipmap: number;
  readonly filter: number;
}

export interface Command {
  readonly opcode: number;
  readonly target: Target;
  readonly first: Source;
  readonly second: Source;
  /** In place of the second source, where a texture is read. */
  readonly sampler: Sampler | null;
}

export interface ShaderProgram {
  readonly isVertex: boolean;
  readonly commands: readonly Command[];
}

export const SAMPLE = 0x28;
const MAGIC = 0xa0;
const TYPE_FOLLOWS = 0xa1;
const IGNORE_SAMPLER = 4;
const CUBE = 1;

/** Takes a program of assembler bytecode apart. A damaged one is refused. */
export function readProgram(bytes: ByteArray): ShaderProgram {
  const { position, endian } = bytes;
  bytes.endian = Endian.LITTLE_ENDIAN;
  bytes.position = 0;
  try {
    const isMarked = bytes.readUnsignedByte() === MAGIC;
    // The version: later ones only add instructions.
    bytes.readUnsignedInt();
    if (!isMarked || bytes.readUnsignedByte() !== TYPE_FOLLOWS) throw invalid();
    const isVertex = bytes.readUnsignedByte() === 0;
    const commands: Command[] = [];
    while (bytes.bytesAvailable > 0) commands.push(readCommand(bytes));
    return { isVertex, commands };
  } finally {
    bytes.endian = endian;
    bytes.position = position;
  }
}

export const invalid = (): IllegalOperationError => new IllegalOperationError("Invalid data!");

function readCommand(bytes: ByteArray): Command {
  const opcode = bytes.readInt();
  const written = bytes.readUnsignedInt();
  const target = {
    number: written & 0xffff,
    mask: (written >>> 16) & 15,
    type: checked((written >>> 24) & 15),
  };
  const first = readSource(bytes.readUnsignedInt(), bytes.readUnsignedInt());
  const low = bytes.readUnsignedInt();
  const high = bytes.readUnsignedInt();
  const sampler = opcode === SAMPLE ? readSampler(low, high) : null;
  return { opcode, target, first, second: sampler ? first : readSource(low, high), sampler };
}

function checked(type: number): number {
  if (type > RegisterType.SAMPLER) throw invalid();
  return type;
}

function readSource(low: number, high: number): Source {
  const index = {
    type: checked((high >>> 8) & 15),
    component: (high >>> 16) & 3,
    offset: (low >>> 16) & 0xff,
  };
  return {
    number: low & 0xffff,
    swizzle: low >>> 24,
    type: checked(high & 15),
    index: high >>> 31 ? index : null,
  };
}

function readSampler(low: number, high: number): Sampler {
  return {
    number: low & 0xffff,
    bias: ((low << 8) >> 24) / 8,
    isCube: ((high >>> 12) & 15) === CUBE,
    ignoresState: ((high >>> 16) & IGNORE_SAMPLER) !== 0,
    wrap: (high >>> 20) & 15,
    mipmap: (high >>> 24) & 15,
    filter: high >>> 28,
  };
}
