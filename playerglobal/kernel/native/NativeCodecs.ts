/*
 * Puts the native module's entry points behind the contract that the rest of the program uses.
 * Most calls go to the main core, which returns a state and leaves its results in answer slots;
 * small helpers turn these into records, with zeros on failure. JPEG XR work runs in a separate
 * instance that copies its result into the main heap and fills the same slots, so both routes are
 * read alike. Slots must be read before the next call replaces them.
 */
import { CPPFont } from "./CPPFont";
import type {
  BufferResult,
  DecodedHead,
  DecodedImage,
  EncodedImage,
  NativeFont,
  NativeModule,
} from "./contract";
import { BUFFER, Core, type CreateCore, HEIGHT, OFFSET, SIZE, WIDTH } from "./core";
import { Isolated } from "./Isolated";

/** How a JPEG XR file begins. */
const JPEG_XR = [0x49, 0x49, 0xbc] as const;

export class NativeCodecs implements NativeModule {
  readonly CPPBuffer: NativeModule["CPPBuffer"];
  readonly CPPFont: new (
    fontId: number,
  ) => NativeFont;
  CPPVideoDecoderFFmpeg?: NativeModule["CPPVideoDecoderFFmpeg"];
  private readonly _core: Core;
  private readonly _isolated: Isolated;

  private constructor(core: Core, isolated: Isolated) {
    const { take, release } = core.exports;
    this._core = core;
    this._isolated = isolated;
    this.CPPBuffer = {
      // WebAssembly returns signed 32-bit numbers; the shift makes an address above 2 GB positive,
      // for instance -268435456 into 4026531840.
      getBuffer: (size, owner) => take(size, owner) >>> 0,
      freeBuffer: (address) => release(address),
    };
    // Binds the core as first argument, so callers can write new CPPFont(fontId) as the contract
    // has it.
    this.CPPFont = CPPFont.bind(null, core);
  }

  static async start(create: CreateCore): Promise<NativeCodecs> {
    let codecs: NativeCodecs;
    // Growth goes through origRealloc on the finished object, looked up at each call, so a wrapper
    // placed there later also sees growth that the module asks for. The callback needs codecs to
    // be set, which happens once both instances have started.
    const core = Core.start(create, (size) => codecs.origRealloc(size));
    codecs = new NativeCodecs(...(await Promise.all([core, Isolated.start(create)])));
    return codecs;
  }

  /**
   * A getter, so that callers get the core's present view and not one from before a growth.
   */
  get HEAPU8(): Uint8Array<ArrayBuffer> {
    return this._core.HEAPU8;
  }

  get HEAPU32(): Uint32Array<ArrayBuffer> {
    return this._core.HEAPU32;
  }

  origRealloc(size: number): boolean {
    return this._core.grow(size);
  }

  heapUsageSize(): number {
    return this._core.exports.heap_usage() >>> 0;
  }

  heapLastSize(): number {
    const header = this.heapLastFragment();
    // The size is the fourth 32-bit word of the header: a header at 4096 gives index 1024 + 3,
    // which is byte 4108.
    return header === 0 ? 0 : this.HEAPU32[(header >>> 2) + 3];
  }

  heapLastFragment(): number {
    return this._core.exports.heap_last() >>> 0;
  }

  compressZLIB(address: number, length: number): BufferResult {
    return this._buffer(this._core.call(this._core.exports.compress_zlib, address, length));
  }

  compressDeflate(address: number, length: number): BufferResult {
    return this._buffer(this._core.call(this._core.exports.compress_deflate, address, length));
  }

  compressLZMA(address: number, length: number): BufferResult {
    return this._buffer(this._core.call(this._core.exports.compress_lzma, address, length));
  }

  decompressZLIB(address: number, length: number, expectedSize: number): BufferResult {
    const core = this._core;
    return this._buffer(core.call(core.exports.decompress_zlib, address, length, expectedSize));
  }

  decompressInflate(address: number, length: number, expectedSize: number): BufferResult {
    const core = this._core;
    // Two bytes in front and four behind are left out, so a shorter input would give a negative
    // length. With length 106, the 100 bytes from address + 2 are unpacked.
    if (length < 6) return this._buffer(-1);
    return this._buffer(
      core.call(core.exports.decompress_raw, address + 2, length - 6, expectedSize),
    );
  }

  decompressLZMA(address: number, length: number, expectedSize: number): BufferResult {
    const core = this._core;
    return this._buffer(core.call(core.exports.decompress_lzma, address, length, expectedSize));
  }

  decode(address: number, length: number): DecodedImage {
    const core = this._core;
    const isJpegXr = JPEG_XR.every((byte, i) => core.HEAPU8[address + i] === byte);
    // Either route leaves its answers in the main core, and the block it reports lies in the main
    // heap.
    const state = isJpegXr
      ? this._isolated.run(core, "decode", address, length)
      : core.call(core.exports.decode, address, length);
    const decodedResult = state === 0;
    return {
      decodedResult,
      decodedData: decodedResult ? core.answer(BUFFER) >>> 0 : 0,
      decodedDataSize: decodedResult ? core.answer(SIZE) : 0,
      width: decodedResult ? core.answer(WIDTH) : 0,
      height: decodedResult ? core.answer(HEIGHT) : 0,
    };
  }

  decodeHead(address: number, length: number): DecodedHead {
    const core = this._core;
    const decodedHeadResult = core.call(core.exports.decode_head, address, length) === 0;
    return {
      decodedHeadResult,
      width: decodedHeadResult ? core.answer(WIDTH) : 0,
      height: decodedHeadResult ? core.answer(HEIGHT) : 0,
    };
  }

  /**
   * Works in place on the RGBA block; the state is dropped, so a caller learns nothing of a
   * failure.
   */
  imageAlphaJoin(rgba: number, rgbaSize: number, alpha: number, alphaSize: number): void {
    this._core.call(this._core.exports.alpha_join, rgba, rgbaSize, alpha, alphaSize);
  }

  encodePNG(address: number, size: number, width: number, height: number): EncodedImage {
    const core = this._core;
    return this._image(core.call(core.exports.encode_png, address, size, width, height));
  }

  encodeJPEG(
    address: number,
    size: number,
    width: number,
    height: number,
    quality: number,
  ): EncodedImage {
    const core = this._core;
    return this._image(core.call(core.exports.encode_jpeg, address, size, width, height, quality));
  }

  encodeJXR(
    address: number,
    size: number,
    width: number,
    height: number,
    quantization: number,
  ): EncodedImage {
    const { _core, _isolated } = this;
    // The pixels are copied into the separate instance and the encoded file is copied back, so the
    // result is freed like that of the other encoders.
    return this._image(
      _isolated.run(_core, "encode_jxr", address, size, width, height, quantization),
    );
  }

  /**
   * Must run directly after the call whose state it gets, while the slots still hold that call's
   * answers. On failure they are not read, and address 0 tells that there is nothing to free.
   */
  private _buffer(errorCode: number): BufferResult {
    const core = this._core;
    const done = errorCode === 0;
    return {
      errorCode,
      resultBuffer: done ? core.answer(BUFFER) >>> 0 : 0,
      resultBufferDataOffset: done ? core.answer(OFFSET) : 0,
      resultBufferDataSize: done ? core.answer(SIZE) : 0,
    };
  }

  /**
   * The data offset is not passed on, so an encoded file has to begin at the start of its block;
   * the separate instance reports offset 0 for this reason.
   */
  private _image(errorCode: number): EncodedImage {
    const { resultBuffer, resultBufferDataSize } = this._buffer(errorCode);
    return {
      encodedResult: errorCode === 0,
      encodedData: resultBuffer,
      encodedDataSize: resultBufferDataSize,
    };
  }
}
