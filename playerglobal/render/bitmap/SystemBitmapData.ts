import { WContext3D } from "../../gpu/WContext3D";
import { Error } from "../../kernel/errors/Error";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import { BitmapData } from "./BitmapData";
import { bitmapFactory } from "./bitmapFactory";
import { disposeIdleBuffers, keepBuffer, takeBuffer } from "./bufferPool";
import { textureSide } from "./textureSide";

/** The file that an image belongs to; it may drop the image's texture while nothing shows it. */
interface ImageOwner {
  /** The image has a texture that can be made again. */
  __addActiveBitmapData(bitmap: SystemBitmapData): void;
}

/** Bitmaps that the runtime makes for its own purposes; the kind decides how they end. */
export class SystemBitmapData extends BitmapData {
  /** Images of SWF files and of the bundle are shared: neither program nor runtime disposes of them. */
  static readonly SWF = 1;
  static readonly LOADER = 2;
  static readonly EMBED = 3;
  static readonly VECTOR = 4;
  static readonly TEXT = 5;
  static readonly DISPLAY = 6;
  static readonly FILTERS = 7;
  static readonly BUFFER = 8;
  static readonly CPP_BUFFER = 9;

  /** Kept after decoding, so that a dropped texture can be made again. */
  _encodedCache: ByteArray | null = null;
  _encodedAlphaCache: ByteArray | null = null;
  /** Of an image of a SWF file. */
  _owner: ImageOwner | null = null;

  static {
    register(SystemBitmapData, "zovir.__native.display::SystemBitmapData", { plain: true });
    bitmapFactory.popBuffer = (width, height, transparent, clear) =>
      SystemBitmapData.__popBuffer(width, height, transparent, clear);
  }

  constructor(
    type: number,
    width: number,
    height: number,
    transparent = true,
    fillColor = 0xffffffff,
    fill = true,
  ) {
    super(width, height, transparent, fillColor, fill);
    this._type = type;
  }

  private _isShared(): boolean {
    return this._type === SystemBitmapData.SWF || this._type === SystemBitmapData.EMBED;
  }

  override clone(): BitmapData {
    const { _type, _width, _height, _transparent } = this;
    const copy = new SystemBitmapData(_type, _width, _height, _transparent, 0, false);
    if (this._isShared()) return BitmapData.__clone__lazy(this._source ?? this, copy);
    return BitmapData.__clone(this, copy);
  }

  override dispose(): void {
    if (isPooled(this)) keepBuffer(this);
    else if (!this._isShared()) this.__dispose();
  }

  override __allocPixels(): Uint8Array<ArrayBuffer> {
    if (this._type === SystemBitmapData.CPP_BUFFER) {
      throw new Error("This type of buffer doesn't support local pixels");
    }
    return super.__allocPixels();
  }

  /** Buffers and caches are drawn into from outside, which leaves no trace here. */
  override __getFillColor(): number | null {
    return this._type > SystemBitmapData.VECTOR ? null : super.__getFillColor();
  }

  override __resize(width: number, height: number): this {
    if (this._type !== SystemBitmapData.BUFFER) return super.__resize(width, height);
    this._systemWidth = width;
    this._systemHeight = height;
    this.__clean();
    return this;
  }

  /** A scratch buffer of at least the size asked for; `dispose` gives it back. */
  static __popBuffer(
    width: number,
    height: number,
    transparent: boolean,
    clear = true,
  ): SystemBitmapData {
    const usedWidth = Math.ceil(Math.min(width, WContext3D.sMaxTextureWidth || width));
    const usedHeight = Math.ceil(Math.min(height, WContext3D.sMaxTextureHeight || height));
    const pooled = takeBuffer(SystemBitmapData.BUFFER, usedWidth, usedHeight);
    const buffer = pooled ?? makeBuffer(usedWidth, usedHeight, transparent);
    if (pooled) {
      pooled._transparent = transparent;
      if (pooled._texture) pooled._texture.__transparent = transparent;
      if (clear) pooled.__clean();
    }
    buffer._systemWidth = usedWidth;
    buffer._systemHeight = usedHeight;
    return buffer;
  }

  /**
   * An empty bitmap for what filters made of an object. Pooled like a buffer, but of exactly the
   * size asked for: while the object rests, it is drawn from the atlas.
   */
  static __popFiltered(width: number, height: number, transparent: boolean): SystemBitmapData {
    const { FILTERS } = SystemBitmapData;
    const pooled = takeBuffer(FILTERS, width, height);
    if (pooled === null) return new SystemBitmapData(FILTERS, width, height, transparent, 0);
    pooled._transparent = transparent;
    if (pooled._texture) pooled._texture.__transparent = transparent;
    return pooled.__resize(width, height);
  }

  /** Once a frame: disposes of buffers that have been idle for some seconds. */
  static __clearUnused(): void {
    disposeIdleBuffers();
  }

  override __textureCreated(): void {
    if (this._type !== SystemBitmapData.SWF) return;
    if (this._encoded) {
      this._encodedCache = this._encoded;
      this._encodedAlphaCache = this._encodedAlpha;
    }
    if (this._canRebuild()) this._owner?.__addActiveBitmapData(this);
  }

  private _canRebuild(): boolean {
    return this._encodedCache !== null || (this._pixels !== null && !this._dirtyPixels);
  }

  /** Drops the texture of an image that can be made again when it is asked for. */
  override __gc(_idleFrames: number): void {
    if (this._type !== SystemBitmapData.SWF || !this._texture || !this._canRebuild()) return;
    this.__disposeTexture();
    if (this._encodedCache) {
      this._dirtyTexture = false;
      this._dirtyPixels = true;
      this._encoded = this._encodedCache;
      this._encodedAlpha = this._encodedAlphaCache;
      this._forgetFile();
    } else {
      this._dirtyTexture = true;
      this._modifiedPixels = true;
    }
  }

  /** Once something else is shown, the file no longer has it. */
  protected override _contentChanged(): void {
    super._contentChanged();
    if (this._encodedCache) this._forgetFile();
  }

  private _forgetFile(): void {
    this._encodedCache = null;
    this._encodedAlphaCache = null;
  }
}

function isPooled({ _type }: BitmapData): boolean {
  return _type === SystemBitmapData.BUFFER || _type === SystemBitmapData.FILTERS;
}

function makeBuffer(width: number, height: number, transparent: boolean): SystemBitmapData {
  const columns = textureSide(width);
  const rows = textureSide(height);
  return new SystemBitmapData(SystemBitmapData.BUFFER, columns, rows, transparent, 0);
}
