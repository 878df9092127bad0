import { ModuleCPP } from "../../kernel/native/ModuleCPP";
import type { ByteArray } from "../../language/ByteArray";
import { GL } from "../glCodes";
import type { WGLContext3D } from "../WGLContext3D";
import { type PixelSource, pixelsInSize } from "./pixels";
import { WTextureBase } from "./WTextureBase";

/** What 2D and rectangle textures share: one image, filled whole or in parts. */
export abstract class WFlatTexture extends WTextureBase {
  /** Of the pixels that `fragmentUploadFromTypedArray` takes. */
  __format: number;

  constructor(
    device: WGLContext3D,
    width: number,
    height: number,
    optimizeForRenderToTexture: boolean,
  ) {
    super(device);
    this.__format = GL.RGBA;
    this.__width = width;
    this.__height = height;
    this.__optimizeForRenderToTexture = optimizeForRenderToTexture;
    this._touch();
  }

  override getGLTexture(): WebGLTexture | null {
    this._touch();
    return this.__textureID;
  }

  /** Replaces a whole level; without data only the storage is made. */
  uploadFromTypedArray(data: ArrayBufferView | null, level = 0): void {
    this.init();
    if (data === null || !this._hasLevel(level)) return;
    this._beginUpload(false);
    this._growTo(level);
    this._specify(GL.TEXTURE_2D, level, this._levelWidth(level), this._levelHeight(level), data);
    this._endUpload();
    this._touch();
  }

  /** Replaces a part of a level. A width or height of -1 is that of the level. */
  fragmentUploadFromTypedArray(
    data: ArrayBufferView | null,
    x = 0,
    y = 0,
    width = -1,
    height = -1,
    level = 0,
    premultiply = false,
  ): void {
    this.init();
    if (data === null || (width === 0 && height === 0)) return;
    const columns = width === -1 ? this.__width >> level : width;
    const rows = height === -1 ? this.__height >> level : height;
    const gl = this._device.__gl;
    this._beginUpload(premultiply);
    this._growTo(level);
    const { TEXTURE_2D, UNSIGNED_BYTE } = GL;
    gl.texSubImage2D(TEXTURE_2D, level, x, y, columns, rows, this.__format, UNSIGNED_BYTE, data);
    this._endUpload();
    this._touch();
  }

  /** The same from the native module's heap. */
  fragmentUploadFromCPPMemory(
    address: number,
    size: number,
    x = 0,
    y = 0,
    width = -1,
    height = -1,
    level = 0,
    premultiply = false,
  ): void {
    const data = ModuleCPP.HEAPU8.subarray(address, address + size);
    this.fragmentUploadFromTypedArray(data, x, y, width, height, level, premultiply);
  }

  /** A smaller bitmap lies at the top left, among transparent pixels; a larger one is cropped. */
  uploadFromBitmapData(bitmap: PixelSource | null, level = 0): void {
    if (bitmap === null || !this._hasLevel(level)) return;
    const width = this._levelWidth(level);
    const height = this._levelHeight(level);
    const pixels = pixelsInSize(bitmap, width, height);
    this.fragmentUploadFromTypedArray(pixels, 0, 0, width, height, level);
  }

  uploadFromByteArray(bytes: ByteArray, byteOffset: number, level = 0): void {
    this.uploadFromTypedArray(bytes.__bytes().subarray(byteOffset), level);
  }

  /** Sides are halved from level to level; the shorter one stops at 1. */
  protected _hasLevel(level: number): boolean {
    return this.__width >> level > 0 || this.__height >> level > 0;
  }

  protected _levelWidth(level: number): number {
    return this.__width >> level || 1;
  }

  protected _levelHeight(level: number): number {
    return this.__height >> level || 1;
  }

  protected _touch(): void {
    this.usedInFrame(this._device.getFrameNumber());
  }

  /** While bound: makes the levels that lie between, since a chain with holes samples black. */
  private _growTo(level: number): void {
    for (let next = this._lastLevel + 1; next <= level; next++) {
      if (!this._hasLevel(next)) return;
      this._specify(GL.TEXTURE_2D, next, this._levelWidth(next), this._levelHeight(next), null);
    }
  }
}
