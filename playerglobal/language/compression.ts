/*
 * Runs byte blocks through native codecs chosen by name. Both directions share run(), which copies
 * the input into native memory, calls the codec there, copies the result out and releases the
 * buffers.
 */
import { ASM } from "../kernel/native/ASM";
import { ASMMemOwner } from "../kernel/native/ASMMemOwner";
import type { BufferResult } from "../kernel/native/contract";
import { ModuleCPP } from "../kernel/native/ModuleCPP";

type Bytes = Uint8Array<ArrayBuffer>;
type Compress = (address: number, length: number) => BufferResult;
type Decompress = (address: number, length: number, expectedSize: number) => BufferResult;

interface Algorithm {
  compress: Compress;
  decompress: Decompress;
  /** Unused bytes that the decompressor wants before the data, and after it. */
  before: number;
  after: number;
}

const algorithms: Readonly<Record<string, Algorithm>> = {
  zlib: {
    compress: (address, length) => ModuleCPP.compressZLIB(address, length),
    decompress: (address, length, size) => ModuleCPP.decompressZLIB(address, length, size, true),
    before: 0,
    after: 0,
  },
  deflate: {
    compress: (address, length) => ModuleCPP.compressDeflate(address, length),
    decompress: (address, length, size) => ModuleCPP.decompressInflate(address, length, size),
    before: 2,
    after: 4,
  },
  lzma: {
    compress: (address, length) => ModuleCPP.compressLZMA(address, length),
    decompress: (address, length, size) => ModuleCPP.decompressLZMA(address, length, size),
    before: 0,
    after: 0,
  },
};

/** Null when the algorithm is unknown or its codec fails; out of native memory, it throws. */
export function compress(bytes: Bytes, name: string): Bytes | null {
  const algorithm = find(name);
  return algorithm && run(bytes, 0, 0, algorithm.compress);
}

export function decompress(bytes: Bytes, name: string, expectedSize: number): Bytes | null {
  const algorithm = find(name);
  if (!algorithm) return null;
  // Binds the expected size, so that a decompressor fits the two-argument shape that run() calls.
  return run(bytes, algorithm.before, algorithm.after, (address, length) =>
    algorithm.decompress(address, length, expectedSize),
  );
}

function find(name: string): Algorithm | null {
  // Checks own properties only, so a name such as "toString" does not find an inherited member.
  return Object.hasOwn(algorithms, name) ? algorithms[name] : null;
}

function run(bytes: Bytes, before: number, after: number, codec: Compress): Bytes | null {
  // The padding counts towards the size the codec is given: 100 bytes of deflate data take 106,
  // with the data starting at offset 2. The extra bytes are not filled in.
  const size = before + bytes.length + after;
  const address = ASM.getBuffer(size, ASMMemOwner.OWNER_ARCH);
  let result: BufferResult;
  try {
    ModuleCPP.HEAPU8.set(bytes, address + before);
    result = codec(address, size);
  } finally {
    // Runs even when the copy or the codec throws, so the input buffer is released either way.
    ASM.freeBuffer(address);
  }
  if (result.errorCode !== 0) return null;
  const start = result.resultBuffer + result.resultBufferDataOffset;
  // slice copies, so the output stays valid after the native buffer is freed. The data may start
  // inside that buffer, and freeing needs its own address, not the start of the data.
  const output = ModuleCPP.HEAPU8.slice(start, start + result.resultBufferDataSize);
  ASM.freeBuffer(result.resultBuffer);
  return output;
}
