/** A function of the module: numbers in, a number out. */
type Entry = (...args: number[]) => number;

/** What every native module exports, in both its forms. */
export interface CoreExports {
  readonly memory: { readonly buffer: ArrayBuffer; grow(pages: number): number };
  _initialize(): void;
  stackSave(): number;
  stackRestore(stack: number): void;
  /** End of the bytes that hold the module's state when it starts. */
  data_end(): number;
  /** Address of the record in which calls leave their results. */
  result(): number;
  take: Entry;
  release(address: number): void;
  release_since(header: number): void;
  heap_usage(): number;
  heap_last(): number;
}

/** What the codec module, "codecs", exports besides. */
export interface CodecExports extends CoreExports {
  compress_zlib: Entry;
  compress_deflate: Entry;
  compress_lzma: Entry;
  decompress_zlib: Entry;
  decompress_raw: Entry;
  decompress_lzma: Entry;
  decode: Entry;
  decode_head: Entry;
  alpha_join: Entry;
  encode_png: Entry;
  encode_jpeg: Entry;
  encode_jxr: Entry;
  font_open: Entry;
  font_close: Entry;
  font_glyph: Entry;
  font_kerning: Entry;
  font_box: Entry;
  font_render: Entry;
}

/** What a module imports. */
export interface CoreImports extends Record<string, Record<string, (size: number) => number>> {
  host: { fail(): never; grow(size: number): number };
}

/** Makes a new instance with each call. */
export type CreateCore<Exports extends CoreExports = CodecExports> = (
  imports: CoreImports,
) => Promise<Exports>;

const PAGE = 65536;
export const FAILED = -1;

/** Words of the result record; fonts use it in their own way. */
export const BUFFER = 0;
export const OFFSET = 1;
export const SIZE = 2;
export const WIDTH = 3;
export const HEIGHT = 4;

/** A running module with the views of its memory. */
export class Core<Exports extends CoreExports = CodecExports> {
  HEAPU8 = new Uint8Array();
  HEAPU32 = new Uint32Array();
  HEAP32 = new Int32Array();
  readonly exports: Exports;
  private readonly _result: number;

  private constructor(exports: Exports) {
    this.exports = exports;
    this._readViews();
    exports._initialize();
    this._result = exports.result() >>> 2;
  }

  /** The module calls `grow` when it needs more memory; the answer tells whether it has it now. */
  static async start<Exports extends CoreExports>(
    create: CreateCore<Exports>,
    grow: (size: number) => boolean,
  ): Promise<Core<Exports>> {
    const host = {
      fail(): never {
        throw new globalThis.Error("The codec gave up.");
      },
      grow: (size: number) => Number(grow(size >>> 0)),
    };
    return new Core(await create({ host }));
  }

  /** False when the device does not give so much. */
  grow(size: number): boolean {
    const { memory } = this.exports;
    const missing = Math.ceil((size - memory.buffer.byteLength) / PAGE);
    try {
      if (missing > 0 && memory.grow(missing) === -1) return false;
    } catch {
      return false;
    }
    this._readViews();
    return true;
  }

  /**
   * Calls into the module. A library that gives up, or runs into a trap on damaged data, ends the
   * call with `FAILED`, and all that it had allocated is freed.
   */
  call(entry: Entry, ...args: number[]): number {
    const { exports } = this;
    const stack = exports.stackSave();
    const newest = exports.heap_last();
    try {
      return entry(...args);
    } catch {
      exports.stackRestore(stack);
      exports.release_since(newest);
      return FAILED;
    }
  }

  /** A word of the last call's result. */
  answer(word: number): number {
    return this.HEAP32[this._result + word];
  }

  reply(word: number, value: number): void {
    this.HEAP32[this._result + word] = value;
  }

  private _readViews(): void {
    const { buffer } = this.exports.memory;
    this.HEAPU8 = new Uint8Array(buffer);
    this.HEAPU32 = new Uint32Array(buffer);
    this.HEAP32 = new Int32Array(buffer);
  }
}
