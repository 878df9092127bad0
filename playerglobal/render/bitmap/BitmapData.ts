import type { DisplayObject } from "../../display/DisplayObject";
import { ColorTransform } from "../../display/geometry/ColorTransform";
import { Matrix } from "../../display/geometry/Matrix";
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import type { BitmapFilter } from "../../filters/BitmapFilter";
import type { WTexture } from "../../gpu/textures/WTexture";
import { AS3Object } from "../../kernel/AS3Object";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import type { Bounds } from "../../kernel/utils/Bounds";
import type { ByteArray } from "../../language/ByteArray";
import type { Vector$uint, Vector$Vector$Number } from "../../language/vector/typedVectors";
import type { DynamicAtlasEntry } from "../atlas/DynamicAtlasEntry";
import { contextHook } from "../contextHook";
import { frameClock } from "../frameClock";
import { noteChange } from "../pictureChanges";
import type { WebGLContext2D } from "../WebGLContext2D";
import { createPattern } from "./bitmapCanvases";
import * as drawing from "./bitmapDrawing";
import { encode } from "./bitmapEncoding";
import { bitmapFactory } from "./bitmapFactory";
import * as filtering from "./bitmapFilters";
import * as pixels from "./bitmapPixels";
import { destPoint, sourceRect } from "./bitmapRegions";
import { copyContent } from "./bitmapSources";
import { createTexture, disposeTexture, readBack, refreshTexture } from "./bitmapStorage";
import * as transfers from "./bitmapTransfers";
import { IBitmapDrawable } from "./IBitmapDrawable";
import { readColor, writeColor } from "./pixelFormat";
import { copyRows } from "./rowCopy";
import { textureSide } from "./textureSide";

/**
 * The image type of the runtime. The pixels live in a texture; a copy in memory is made only when
 * an operation needs one. At most one of the two is ahead of the other. Without a drawing context, as
 * in Node, there is the copy in memory alone.
 */
export class BitmapData extends AS3Object {
  static sBitmapDataUID = 0;

  readonly _uid: number = BitmapData.sBitmapDataUID++;
  /** Null after disposal. */
  _ctx: WebGLContext2D | null = null;
  /** A kind of `SystemBitmapData`; 0 for bitmaps of program code. */
  _type = 0;
  _transparent = true;
  _width = 0;
  _height = 0;
  /** The texture's size, which `textureSide` rounds up. */
  _textureWidth = 0;
  _textureHeight = 0;
  _rect = Rectangle.__pool.get();
  _textureRect = Rectangle.__pool.get();
  /** Of a pooled buffer: the size that was asked for; 0 elsewhere. */
  _systemWidth = 0;
  _systemHeight = 0;
  _texture: WTexture | null = null;
  /** Premultiplied R, G, B, A, rows from the top. */
  _pixels: Uint8Array<ArrayBuffer> | null = null;
  /** An image of the browser that is the whole content. */
  _element: CanvasImageSource | null = null;
  /** Applied once, when the element is drawn into the texture. */
  _elementMatrix: Matrix | null = null;
  /** An image file that no texture was asked for yet. */
  _encoded: ByteArray | null = null;
  _encodedAlpha: ByteArray | null = null;
  /** Fills a new texture with the same content: while that lies in the atlas, it needs no other. */
  _paint: ((texture: WTexture) => void) | null = null;
  /** Whose content this bitmap shows until its first change. */
  _source: BitmapData | null = null;
  /** Of the last fill of the whole bitmap. */
  _fillColor = 0;
  /** The version that shows nothing but that colour. */
  _filledVersion = -1;
  /** The texture holds drawing that the pixel copy lacks. */
  _dirtyPixels = false;
  /** The pixel copy holds changes that the texture lacks. */
  _modifiedPixels = false;
  /** The texture must be refreshed before its next use. */
  _dirtyTexture = false;
  _readingBack = false;
  _invalid = false;
  /** Rises with every change of content. */
  _version = 0;
  _textureRequested = false;
  _requestedInFrame = 0;
  /** Changed in this frame: not worth a copy in the atlas yet. */
  _updatedInFrame = -1;
  /** Last use as a source; see `__use`. */
  _usedInFrame = frameClock.frame;
  _listenerDispose: ((bitmap: BitmapData) => void) | null = null;
  _atlasEntry: DynamicAtlasEntry | null = null;
  _versionInAtlas = -1;
  _idleFramesMax = 0;
  _perlinNoiseFilter: BitmapFilter | null = null;
  private _drawsBefore = 0;

  static {
    register(BitmapData, "zovir.display::BitmapData", {
      implements: [IBitmapDrawable],
      plain: true,
    });
    bitmapFactory.create = (width, height, transparent, fill) =>
      new BitmapData(width, height, transparent, 0, fill);
  }

  constructor(
    width: int,
    height: int,
    transparent = true,
    fillColor: uint = 0xffffffff,
    fill = true,
  ) {
    super();
    const columns = int(width);
    const rows = int(height);
    if (columns <= 0 || rows <= 0) throw new ArgumentError("Invalid BitmapData", 2015);
    this._ctx = contextHook.current?.getCtx(frameClock.stage) ?? null;
    this._transparent = Boolean(transparent);
    this._setSize(columns, rows);
    if (this._transparent && uint(fillColor) === 0) this._filledVersion = 0;
    else if (fill) drawing.fillRect(this, this._rect, uint(fillColor));
    this._updatedInFrame = -1;
  }

  private _setSize(width: number, height: number): void {
    const ctx = this._ctx;
    this._width = ctx ? Math.min(width, ctx.maxTextureWidth) : width;
    this._height = ctx ? Math.min(height, ctx.maxTextureHeight) : height;
    this._textureWidth = textureSide(this._width);
    this._textureHeight = textureSide(this._height);
    this._rect.__setTo(0, 0, this._width, this._height);
    this._textureRect.__setTo(0, 0, this._textureWidth, this._textureHeight);
  }

  get width(): int {
    return this._width;
  }
  get height(): int {
    return this._height;
  }
  /** What is drawn and drawn into: the rest of a scratch buffer is nobody's. */
  get __usedWidth(): number {
    return this._systemWidth || this._width;
  }
  get __usedHeight(): number {
    return this._systemHeight || this._height;
  }
  get transparent(): boolean {
    return this._transparent;
  }
  get rect(): Rectangle {
    return new Rectangle(0, 0, this._width, this._height);
  }

  clone(): BitmapData {
    this.__requireValid();
    const copy = new BitmapData(this._width, this._height, this._transparent, 0, false);
    return BitmapData.__clone(this, copy);
  }

  dispose(): void {
    this.__dispose();
  }

  __dispose(): void {
    if (this._invalid) return;
    this.__disposeTexture();
    Rectangle.__pool.release(this._rect);
    Rectangle.__pool.release(this._textureRect);
    this._rect = NO_AREA;
    this._textureRect = NO_AREA;
    const listener = this._listenerDispose;
    this._listenerDispose = null;
    listener?.(this);
    this._width = 0;
    this._height = 0;
    this.__forgetContent();
    this._ctx = null;
    this._pixels = null;
    this._dirtyPixels = false;
    noteChange();
    this._invalid = true;
    this._version++;
  }

  /** A disposed bitmap can neither be drawn nor drawn into. */
  __requireValid(): void {
    if (this._invalid) throw new ArgumentError("Invalid BitmapData.", 2015);
  }

  // Texture and pixel copy.

  /** Made and refreshed on demand; null after disposal. */
  __getTexture(): WTexture | null {
    if (this._source) return this._source.__getTexture();
    if (!this._ctx) return null;
    this._textureRequested = true;
    this._requestedInFrame = frameClock.frame;
    const texture = this._texture ?? this.__createTexture(false);
    if (this._dirtyTexture) refreshTexture(this, texture);
    return texture;
  }

  /** Whether there is one to be had: nothing is drawn of a bitmap without. */
  __hasTexture(): boolean {
    return this._ctx !== null;
  }

  __createTexture(noCache: boolean): WTexture {
    return this._texture ?? createTexture(this, noCache);
  }

  /** Runs when a texture has been made, before it gets its content. */
  __textureCreated(): void {}

  __disposeTexture(): void {
    disposeTexture(this);
  }

  /** Read back from the texture when that is ahead. */
  __getPixels(): Uint8Array<ArrayBuffer> {
    if (this._source) return this._source.__getPixels();
    this.__requireValid();
    if (this._dirtyPixels) readBack(this);
    return this.__allocPixels();
  }

  /** The pixel copy as it is, made when there is none. */
  __allocPixels(): Uint8Array<ArrayBuffer> {
    this._pixels ??= new Uint8Array(4 * this._width * this._height);
    return this._pixels;
  }

  /** Marks the texture as used in this frame, which keeps it from being dropped. */
  __use(): this {
    this._usedInFrame = frameClock.frame;
    return this;
  }

  /** For callers that write the pixel copy themselves, up to `__endModifyPixels`. */
  __beginModifyPixels(): Uint8Array<ArrayBuffer> {
    this.__consumeSources();
    return this.__getPixels();
  }
  __endModifyPixels(): void {
    this.__pixelsChanged();
  }

  /** The pixel copy is ahead now. */
  __pixelsChanged(): void {
    this._modifiedPixels = true;
    this._dirtyTexture = true;
    this._contentChanged();
  }

  /** The pixel copy is the whole content now, whatever the texture held. */
  __pixelsReplaced(): void {
    this._dirtyPixels = false;
    this.__pixelsChanged();
  }

  /** The texture is ahead now. */
  __contentDrawn(): void {
    this._dirtyPixels = true;
    this._contentChanged();
  }

  protected _contentChanged(): void {
    this._element = null;
    this._paint = null;
    noteChange();
    this._updatedInFrame = frameClock.frame;
    this._version++;
  }

  /** For a refresh of the texture, which changes nothing that is seen. */
  __raiseVersion(): void {
    if (this._filledVersion === this._version) this._filledVersion++;
    this._version++;
  }

  __filledWith(argb: number): void {
    this._fillColor = argb;
    this._filledVersion = this._version;
  }

  /** The colour of every pixel when the content is known to be one plain fill. */
  __getFillColor(): number | null {
    if (this._source) return this._source.__getFillColor();
    return this._filledVersion === this._version ? this._fillColor : null;
  }

  /** Comes first in every operation that changes the content. */
  __consumeSources(): void {
    this.__requireValid();
    const source = this._source;
    if (!source) return;
    this._source = null;
    BitmapData.__clone(source, this);
  }

  __forgetSources(): void {
    this._source = null;
  }

  /** For operations that replace all of the content: what was to become it is not needed. */
  __forgetContent(): void {
    this.__forgetSources();
    if (this._elementMatrix) Matrix.__pool.release(this._elementMatrix);
    this._elementMatrix = null;
    this._element = null;
    this._encoded = null;
    this._encodedAlpha = null;
    this._paint = null;
    this._modifiedPixels = false;
    this._dirtyTexture = false;
  }

  __clean(): void {
    drawing.clearBitmap(this);
  }

  /** Another use for the same texture: it must fit, and is emptied. */
  __resize(width: number, height: number): this {
    this._setSize(int(width), int(height));
    this._pixels = null;
    this.__clean();
    return this;
  }

  __compareTextureSize(width: number, height: number): boolean {
    return (
      this._textureWidth === textureSide(int(width)) &&
      this._textureHeight === textureSide(int(height))
    );
  }

  /** Told when the texture has been idle for a while. */
  __gc(_idleFrames: number): void {}

  // Content from elsewhere.

  __fromElement(element: CanvasImageSource): this {
    this._beginContent();
    this._element = element;
    return this;
  }

  __fromEncoded(bytes: ByteArray, alpha: ByteArray | null = null): this {
    this._beginContent();
    this._encoded = bytes;
    this._encodedAlpha = alpha;
    return this;
  }

  /** The next texture is filled with what the caller is about to set. */
  private _beginContent(): void {
    this.__requireValid();
    this.__disposeTexture();
    this.__forgetContent();
    this.__contentDrawn();
    // It will not change again soon.
    this._updatedInFrame = -1;
  }

  /** Also the way by which pixels read from the GPU arrive: in the pixel copy itself. */
  __fromPixels(pixels: Uint8Array, width: number, height: number, flip = false): this {
    copyRows(this.__allocPixels(), this._width, this._height, pixels, width, height, flip);
    if (this._readingBack) {
      this._dirtyPixels = false;
      return this;
    }
    this.__forgetContent();
    this.__pixelsReplaced();
    return this;
  }

  __updatePixelsPostProcessing(
    pixels: Uint8Array,
    width: number,
    height: number,
    flip: boolean,
  ): void {
    this.__fromPixels(pixels, width, height, flip);
  }

  static __clone = copyContent;

  /** Lets the target show the source's content until it is changed itself. */
  static __clone__lazy(source: BitmapData, target: BitmapData): BitmapData {
    target.__forgetContent();
    target._source = source;
    noteChange();
    target._version++;
    return target;
  }

  /** Runs before a drawing that uses the bitmap is painted, for pictures that are made to fit it. */
  __cover(_drawing: Bounds): void {}

  /** Paint for 2D canvases, on which vectors are rastered. */
  __createPattern(ctx: CanvasRenderingContext2D, repeat: boolean): CanvasPattern | null {
    return createPattern(this, ctx, repeat);
  }

  // Single pixels. Outside the bitmap there are none to write, and 0 is read.

  getPixel(x: int, y: int): uint {
    return this.getPixel32(x, y) & 0xffffff;
  }

  getPixel32(x: int, y: int): uint {
    this.__requireValid();
    const column = int(x);
    const row = int(y);
    if (!this._has(column, row)) return 0;
    this.__getPixels();
    return this.__getPixel32__pure(column, row);
  }

  /** Keeps the alpha. */
  setPixel(x: int, y: int, color: uint): void {
    const alpha = this._transparent ? this.getPixel32(x, y) & 0xff000000 : 0;
    this.setPixel32(x, y, alpha | (uint(color) & 0xffffff));
  }

  setPixel32(x: int, y: int, color: uint): void {
    this.__requireValid();
    const column = int(x);
    const row = int(y);
    if (!this._has(column, row)) return;
    this.__beginModifyPixels();
    this.__setPixel32__pure(column, row, color);
    this.__pixelsChanged();
  }

  private _has(x: number, y: number): boolean {
    return x >= 0 && y >= 0 && x < this._width && y < this._height;
  }

  __getPixel32__pure(x: number, y: number): number {
    const source = this._source ?? this;
    return readColor(source.__allocPixels(), 4 * (y * this._width + x));
  }

  __setPixel32__pure(x: number, y: number, value: number): void {
    const argb = this._transparent ? value : value | 0xff000000;
    writeColor(this.__allocPixels(), 4 * (y * this._width + x), argb);
  }

  // Regions of pixels.

  getPixels(rect: Rectangle): ByteArray {
    return pixels.getPixels(this, strict(rect, Rectangle));
  }
  copyPixelsToByteArray(rect: Rectangle, data: ByteArray): void {
    pixels.copyPixelsToByteArray(this, strict(rect, Rectangle), data);
  }
  getVector(rect: Rectangle): Vector$uint {
    return pixels.getVector(this, strict(rect, Rectangle));
  }
  setPixels(rect: Rectangle, inputByteArray: ByteArray): void {
    pixels.setPixels(this, strict(rect, Rectangle), inputByteArray);
  }
  setVector(rect: Rectangle, inputVector: Vector$uint): void {
    pixels.setVector(this, strict(rect, Rectangle), inputVector);
  }
  histogram(hRect: Rectangle | null = null): Vector$Vector$Number {
    return pixels.histogram(this, strict(hRect, Rectangle));
  }
  getColorBoundsRect(mask: uint, color: uint, findColor = true): Rectangle {
    return pixels.getColorBoundsRect(this, uint(mask), uint(color), Boolean(findColor));
  }
  hitTest(
    firstPoint: Point,
    firstAlphaThreshold: uint,
    secondObject: object,
    secondBitmapDataPoint: Point | null = null,
    secondAlphaThreshold: uint = 1,
  ): boolean {
    const first = strict(firstPoint, Point);
    const second = strict(secondBitmapDataPoint, Point);
    const thresholds = [uint(firstAlphaThreshold), uint(secondAlphaThreshold)] as const;
    return pixels.hitTest(this, first, secondObject, second, thresholds);
  }
  /** 0 when equal, -3 and -4 for another width or height, else a bitmap of the differences. */
  compare(otherBitmapData: BitmapData): BitmapData | int {
    return pixels.compare(this, strict(otherBitmapData, BitmapData));
  }
  floodFill(x: int, y: int, color: uint): void {
    pixels.floodFill(this, int(x), int(y), uint(color));
  }

  // From bitmap to bitmap, pixel by pixel.

  copyChannel(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    sourceChannel: uint,
    destChannel: uint,
  ): void {
    const from = uint(sourceChannel);
    const to = uint(destChannel);
    transfers.copyChannel(this, sourceBitmapData, sourceRect, destPoint, from, to);
  }
  merge(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    redMultiplier: uint,
    greenMultiplier: uint,
    blueMultiplier: uint,
    alphaMultiplier: uint,
  ): void {
    const multipliers = [redMultiplier, greenMultiplier, blueMultiplier, alphaMultiplier];
    transfers.merge(this, sourceBitmapData, sourceRect, destPoint, multipliers.map(uint));
  }
  paletteMap(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    redArray: number[] | null = null,
    greenArray: number[] | null = null,
    blueArray: number[] | null = null,
    alphaArray: number[] | null = null,
  ): void {
    const tables = [redArray, greenArray, blueArray, alphaArray];
    transfers.paletteMap(this, sourceBitmapData, sourceRect, destPoint, tables);
  }
  /** Answers how many pixels were set. */
  threshold(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    operation: string,
    threshold: uint,
    color: uint = 0,
    mask: uint = 0xffffffff,
    copySource = false,
  ): uint {
    return transfers.threshold(this, sourceBitmapData, sourceRect, destPoint, {
      operation: String(operation),
      threshold: uint(threshold),
      color: uint(color),
      mask: uint(mask),
      copySource: Boolean(copySource),
    });
  }
  /** Answers the seed with which the next call goes on. */
  pixelDissolve(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    randomSeed: int = 0,
    numPixels: int = 0,
    fillColor: uint = 0,
  ): int {
    return transfers.pixelDissolve(this, sourceBitmapData, sourceRect, destPoint, {
      seed: int(randomSeed),
      count: int(numPixels),
      fillColor: uint(fillColor),
    });
  }

  // Drawing on the GPU.

  fillRect(rect: Rectangle, color: uint): void {
    drawing.fillRect(this, strict(rect, Rectangle), uint(color));
  }

  copyPixels(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    alphaBitmapData: BitmapData | null = null,
    alphaPoint: Point | null = null,
    mergeAlpha = false,
  ): void {
    const source = strict(sourceBitmapData, BitmapData)!;
    const mask = strict(alphaBitmapData, BitmapData);
    drawing.copyPixels(this, source, sourceRect, destPoint, mask, alphaPoint, Boolean(mergeAlpha));
  }

  draw(
    source: IBitmapDrawable,
    matrix: Matrix | null = null,
    colorTransform: ColorTransform | null = null,
    blendMode: string | null = null,
    clipRect: Rectangle | null = null,
    smoothing = false,
  ): void {
    this.drawWithQuality(source, matrix, colorTransform, blendMode, clipRect, smoothing);
  }

  /** The quality is that of the renderer, whatever its name says. */
  drawWithQuality(
    source: IBitmapDrawable,
    matrix: Matrix | null = null,
    colorTransform: ColorTransform | null = null,
    blendMode: string | null = null,
    clipRect: Rectangle | null = null,
    smoothing = false,
    quality: string | null = null,
  ): void {
    const drawn = drawing.drawableSource(strict(source, IBitmapDrawable));
    const blend = drawing.blendNumber(blendMode);
    const smooth = Boolean(smoothing);
    this.__drawWithQuality(drawn, matrix, colorTransform, blend, clipRect, smooth, quality);
  }

  /** Display objects are taken out of their place in the list for a public call. */
  __drawWithQuality(
    source: BitmapData | DisplayObject,
    matrix: Matrix | null = null,
    colorTransform: ColorTransform | null = null,
    blend = 1,
    clip: Rectangle | null = null,
    smoothing = false,
    _quality: string | null = null,
    publicCall = true,
  ): void {
    drawing.drawSource(this, source, matrix, colorTransform, blend, clip, smoothing, publicCall);
  }

  __drawCacheDisplayObject(
    owner: DisplayObject,
    cache: drawing.DrawableCache,
    matrix: Matrix,
    colorTransform: ColorTransform | null = null,
    blend = 1,
    clip: Rectangle | null = null,
    smoothing = false,
  ): void {
    drawing.drawCache(this, owner, cache, matrix, colorTransform, blend, clip, smoothing);
  }

  __drawingToTextureStart(): void {
    this._drawsBefore = drawing.drawCount(this._ctx!);
  }
  /** Answers whether anything was drawn since the start. */
  __drawingToTextureStop(): boolean {
    return drawing.drawCount(this._ctx!) !== this._drawsBefore;
  }

  scroll(x: int, y: int): void {
    drawing.scroll(this, int(x), int(y));
  }

  /** Copies a region into a bitmap of its own, with a margin round it when `inflate` is given. */
  __slice(
    rect: Rectangle,
    inflate: Point | null = null,
    pooled = false,
    clear = true,
    copy = true,
  ): BitmapData {
    return drawing.slice(this, rect, inflate, pooled, clear, copy);
  }

  applyFilter(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    filter: BitmapFilter,
  ): void {
    filtering.applyFilter(this, sourceBitmapData, sourceRect, destPoint, filter);
  }
  /** The area that the filter's result would cover. */
  generateFilterRect(sourceRect: Rectangle, filter: BitmapFilter): Rectangle {
    return filtering.generateFilterRect(this, sourceRect, filter);
  }
  colorTransform(rect: Rectangle, colorTransform: ColorTransform): void {
    filtering.colorTransform(this, strict(rect, Rectangle), strict(colorTransform, ColorTransform));
  }
  noise(
    randomSeed: int,
    low: uint = 0,
    high: uint = 255,
    channelOptions: uint = 7,
    grayScale = false,
  ): void {
    filtering.noise(this, {
      randomSeed: int(randomSeed),
      low: uint(low),
      high: uint(high),
      channelOptions: uint(channelOptions),
      grayScale: Boolean(grayScale),
      transparent: this._transparent,
    });
  }
  perlinNoise(
    baseX: number,
    baseY: number,
    numOctaves: uint,
    randomSeed: int,
    stitch: boolean,
    fractalNoise: boolean,
    channelOptions: uint = 7,
    grayScale = false,
    offsets: Point[] | null = null,
  ): void {
    filtering.perlinNoise(this, {
      baseX: Number(baseX),
      baseY: Number(baseY),
      numOctaves: uint(numOctaves),
      randomSeed: int(randomSeed),
      stitch: Boolean(stitch),
      fractalNoise: Boolean(fractalNoise),
      channelOptions: uint(channelOptions),
      grayScale: Boolean(grayScale),
      offsets,
    });
  }

  /** Writes the whole bitmap, whatever the rectangle. Null when it cannot be done. */
  encode(
    _rect: Rectangle,
    compressor: object,
    byteArray: ByteArray | null = null,
  ): ByteArray | null {
    return encode(this, compressor, byteArray);
  }

  // Private copies of the arguments of an operation.

  __getSourceRect(operation: number, source: BitmapData, rect: Rectangle): Rectangle {
    return sourceRect(operation, source, rect);
  }
  __getDestPoint(operation: number, point: Point): Point {
    return destPoint(operation, point);
  }
}

/** What is left of a disposed bitmap. */
const NO_AREA = new Rectangle();
