import type { DisplayObject } from "../display/DisplayObject";
import type { ColorTransform } from "../display/geometry/ColorTransform";
import type { Matrix } from "../display/geometry/Matrix";
import type { Point } from "../display/geometry/Point";
import type { Rectangle } from "../display/geometry/Rectangle";
import type { BitmapFilter } from "../filters/BitmapFilter";
import type { WTexture } from "../gpu/textures/WTexture";
import { AS3Object } from "../kernel/AS3Object";
import { missing } from "../kernel/missing";
import type { ByteArray } from "../language/ByteArray";
import type { DynamicAtlasEntry } from "./atlas/DynamicAtlasEntry";
import type { WebGLContext2D } from "./WebGLContext2D";

/**
 * The image type of the runtime. The pixels live in a texture; a copy in memory is made only when
 * an operation needs one. At most one of the two is ahead of the other.
 */
export class BitmapData extends AS3Object {
  readonly _uid: number = 0;
  /** Null after disposal. */
  _ctx: WebGLContext2D | null = null;
  /** A kind of `SystemBitmapData`; 0 for bitmaps of program code. */
  _type = 0;
  _transparent = true;
  _width = 0;
  _height = 0;
  /** The texture's size: the next powers of two. */
  _p2width = 0;
  _p2height = 0;
  _rect: Rectangle | null = null;
  _textureRect: Rectangle | null = null;
  /** Of a pooled buffer: the size in use inside the larger bitmap; 0 elsewhere. */
  _systemWidth = 0;
  _systemHeight = 0;
  _texture: WTexture | null = null;
  /** Premultiplied R, G, B, A, rows from the top. */
  _pixels: Uint8Array | null = null;
  _element: CanvasImageSource | null = null;
  _elementMatrix: Matrix | null = null;
  _encoded: ByteArray | null = null;
  _encodedAlpha: ByteArray | null = null;
  /** Whose content this bitmap shows until its first change. */
  _source: BitmapData | null = null;
  _fillColor = 0;
  /** The texture holds drawing that the pixel copy lacks. */
  _dirtyPixels = false;
  /** The pixel copy holds changes that the texture lacks. */
  _modifiedPixels = false;
  _dirtyTexture = false;
  _dirtyDisplayObject = false;
  _invalid = false;
  /** Rises with every change of content. */
  _version = 0;
  _textureRequested = false;
  _requestedInFrame = 0;
  _updatedInFrame = -1;
  _listenerDispose: ((bitmap: BitmapData) => void) | null = null;
  _atlasEntry: DynamicAtlasEntry | null = null;
  _versionInAtlas = -1;
  _idleFramesMax = 0;

  constructor(
    _width: number,
    _height: number,
    _transparent = true,
    _fillColor = 0xffffffff,
    _fill = true,
  ) {
    super();
  }

  get width(): number {
    return this._width;
  }
  get height(): number {
    return this._height;
  }
  get transparent(): boolean {
    return this._transparent;
  }

  __getTexture(): WTexture | null {
    return missing("BitmapData.__getTexture");
  }
  __getPixels(): Uint8Array {
    return missing("BitmapData.__getPixels");
  }
  __allocPixels(): Uint8Array {
    return missing("BitmapData.__allocPixels");
  }
  __hasTexture(): boolean {
    return missing("BitmapData.__hasTexture");
  }
  /** Marks the texture as used in this frame, which keeps it from being dropped. */
  __use(): this {
    return missing("BitmapData.__use");
  }
  __beginModifyPixels(): Uint8Array {
    return missing("BitmapData.__beginModifyPixels");
  }
  __endModifyPixels(): void {
    missing("BitmapData.__endModifyPixels");
  }
  __clean(): void {
    missing("BitmapData.__clean");
  }
  __resize(_width: number, _height: number): this {
    return missing("BitmapData.__resize");
  }
  __compareTextureSize(_width: number, _height: number): boolean {
    return missing("BitmapData.__compareTextureSize");
  }
  __fromElement(_element: CanvasImageSource): this {
    return missing("BitmapData.__fromElement");
  }
  __fromEncoded(_bytes: ByteArray, _alpha: ByteArray | null): this {
    return missing("BitmapData.__fromEncoded");
  }
  __fromPixels(_pixels: Uint8Array, _width: number, _height: number, _flip: boolean): this {
    return missing("BitmapData.__fromPixels");
  }
  __createPattern(_ctx: CanvasRenderingContext2D, _repeat: boolean): CanvasPattern | null {
    return missing("BitmapData.__createPattern");
  }
  __gc(_idleFrames: number): void {
    missing("BitmapData.__gc");
  }

  clone(): BitmapData {
    return missing("BitmapData.clone");
  }
  dispose(): void {
    missing("BitmapData.dispose");
  }
  fillRect(_rect: Rectangle, _color: number): void {
    missing("BitmapData.fillRect");
  }
  __drawWithQuality(
    _source: BitmapData | DisplayObject,
    _matrix: Matrix | null = null,
    _colorTransform: ColorTransform | null = null,
    _blend = 1,
    _clip: Rectangle | null = null,
    _smoothing = false,
    _quality: string | null = null,
    _publicCall = true,
  ): void {
    missing("BitmapData.__drawWithQuality");
  }
  applyFilter(
    _source: BitmapData,
    _sourceRect: Rectangle,
    _destPoint: Point,
    _filter: BitmapFilter,
  ): void {
    missing("BitmapData.applyFilter");
  }
  __slice(
    _rect: Rectangle,
    _inflate: Point | null = null,
    _pooled = false,
    _clear = true,
    _copy = true,
  ): BitmapData {
    return missing("BitmapData.__slice");
  }
}
