/**
 * What the native codec module offers. Every address is a byte address in its heap, every size is
 * in bytes, and a block is given back with `ASM.freeBuffer`. No call throws: a failure shows in
 * the record. Any call can make the heap grow, which replaces its views: read them from the module
 * each time.
 */
export interface NativeModule {
  readonly HEAPU8: Uint8Array<ArrayBuffer>;
  readonly HEAPU32: Uint32Array<ArrayBuffer>;
  readonly CPPBuffer: {
    /** 0 when out of memory. */
    getBuffer(size: number, owner: number): number;
    freeBuffer(address: number): void;
  };

  heapUsageSize(): number;
  /** Size of the block that was allocated last. */
  heapLastSize(): number;
  /** Header of the block that was allocated last, 0 when there is none. */
  heapLastFragment(): number;
  /** Grows the heap to a size; start-up wraps it to announce the growth. */
  origRealloc(size: number): boolean;

  compressZLIB(address: number, length: number): BufferResult;
  /** Gives raw deflate data. */
  compressDeflate(address: number, length: number): BufferResult;
  /** Gives the LZMA-alone layout: 5 property bytes, 8 bytes of size, the stream. */
  compressLZMA(address: number, length: number): BufferResult;
  /** `expectedSize` is a hint for the first allocation; 0 when unknown. */
  decompressZLIB(
    address: number,
    length: number,
    expectedSize: number,
    anySize?: boolean,
  ): BufferResult;
  /** Raw deflate data between 2 unused bytes before and 4 after, all counted in `length`. */
  decompressInflate(address: number, length: number, expectedSize: number): BufferResult;
  decompressLZMA(address: number, length: number, expectedSize: number): BufferResult;

  /** Reads a PNG, JPEG, GIF or JPEG XR file; the pixels are straight RGBA, top row first. */
  decode(address: number, length: number): DecodedImage;
  decodeHead(address: number, length: number): DecodedHead;
  /**
   * Writes an alpha plane, one byte a pixel, into RGBA pixels whose colours are premultiplied with
   * it; colours above their alpha, which lossy formats leave, are lowered to it.
   */
  imageAlphaJoin(rgba: number, rgbaSize: number, alpha: number, alphaSize: number): void;
  /** The encoders take premultiplied RGBA, top row first. */
  encodePNG(address: number, size: number, width: number, height: number): EncodedImage;
  /** Quality from 1 to 100. */
  encodeJPEG(
    address: number,
    size: number,
    width: number,
    height: number,
    quality: number,
  ): EncodedImage;
  /** Quantization from 0 (lossless) to 100. */
  encodeJXR(
    address: number,
    size: number,
    width: number,
    height: number,
    quantization: number,
  ): EncodedImage;

  readonly CPPFont: new (fontId: number) => NativeFont;
  /** Comes with a module of its own, when a video is to be shown; see `startVideo`. */
  CPPVideoDecoderFFmpeg?: new () => NativeVideoDecoder;
}

/** With `errorCode` 0 the data lies at `resultBuffer` + `resultBufferDataOffset`; free `resultBuffer`. */
export interface BufferResult {
  errorCode: number;
  resultBuffer: number;
  resultBufferDataOffset: number;
  resultBufferDataSize: number;
}

export interface DecodedImage {
  decodedResult: boolean;
  decodedData: number;
  decodedDataSize: number;
  width: number;
  height: number;
}

export interface DecodedHead {
  decodedHeadResult: boolean;
  width: number;
  height: number;
}

export interface EncodedImage {
  encodedResult: boolean;
  encodedData: number;
  encodedDataSize: number;
}

/** A TrueType font; all metrics are in font units. */
export interface NativeFont {
  /** The file's bytes must stay allocated until `delete`. False when it is no usable font. */
  load(address: number): boolean;
  readonly numGlyphs: number;
  readonly unitsPerEm: number;
  readonly usWinAscent: number;
  readonly usWinDescent: number;
  readonly advanceWidthMax: number;
  readonly typoAscent: number;
  /** Negative below the baseline, as are the underline's positions. */
  readonly typoDescent: number;
  readonly typoLineGap: number;
  readonly underlinePos: number;
  readonly underlineThickness: number;
  readonly underlinePosYMin: number;
  readonly underlinePosYMax: number;
  readonly ySubscriptYSize: number;
  readonly ySubscriptYOffset: number;
  readonly ySuperscriptYSize: number;
  readonly ySuperscriptYOffset: number;
  readonly yStrikeoutSize: number;
  readonly yStrikeoutPosition: number;
  getGlyph(charCode: number): GlyphRecord;
  kernAdvance(glyphIndex: number, nextGlyphIndex: number): number;
  /** The glyph's box in whole pixels round the pen point, y downward, for a matrix from font units. */
  getGlyphScaleMatrix(glyphIndex: number, a: number, b: number, c: number, d: number): GlyphBox;
  /**
   * Draws the glyph white, its coverage as alpha, with the box's corner at (border, border), and
   * answers the address of the width × height × 4 bytes, which are the buffer's.
   */
  renderGlyphMatrix(
    buffer: number,
    glyphIndex: number,
    a: number,
    b: number,
    c: number,
    d: number,
    width: number,
    height: number,
    border: number,
  ): number;
  delete(): void;
}

export interface GlyphRecord {
  found: boolean;
  index: number;
  leftSideBearing: number;
  /** Top and bottom of the glyph's box, y downward. */
  y1: number;
  y2: number;
  advanceWidth: number;
}

export interface GlyphBox {
  x1: number;
  x2: number;
  y1: number;
  y2: number;
}

export interface NativeVideoDecoder {
  readonly userCodecID: number;
  readonly width: number;
  readonly height: number;
  readonly fps: number;
  /** 1 for a key frame. */
  readonly keyFrame: number;
  /** Negative on an error, as are the other numbers answered. */
  initWithFile(address: number, length: number): number;
  initWithData(codecId: number): number;
  pushFrameFromFile(): number;
  pushFrameFromData(address: number, length: number): number;
  popFrame(): void;
  decodeFrame(): number;
  /** Fills RGBA rows. */
  receiveFrame(address: number, size: number, stride: number): number;
  delete(): void;
}
