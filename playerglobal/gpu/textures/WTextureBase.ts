import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { scheduler } from "../../kernel/async";
import { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { GL } from "../glCodes";
import type { DeviceTexture } from "../resources";
import type { WGLContext3D } from "../WGLContext3D";

/** One GL texture object, from construction to `dispose`. */
export abstract class WTextureBase extends EventDispatcher implements DeviceTexture {
  /** Bytes that 2D textures hold on the GPU, now and at most. */
  static __vramUsed = 0;
  static __vramUsedMax = 0;

  __textureID!: WebGLTexture | null;
  /** 0 for cube and video textures. */
  __width!: number;
  __height!: number;
  /** The storage exists. */
  __inited!: boolean;
  /** Whether the pixels carry alpha; the owner says so. */
  __transparent!: boolean;
  __optimizeForRenderToTexture!: boolean;
  __streamingLevels!: number;
  /** The movie frame of the last use. */
  __lastFrame!: number;
  __samplerKey!: number;
  /** The smaller levels fit the largest: generated from it, or filled by the owner. */
  __mipmapsMade!: boolean;
  /** The highest mip level that has storage; -1 without any. */
  protected _lastLevel!: number;

  static {
    const fields = this.prototype;
    fields.__textureID = null;
    fields.__width = 0;
    fields.__height = 0;
    fields.__inited = false;
    fields.__transparent = false;
    fields.__optimizeForRenderToTexture = false;
    fields.__streamingLevels = 0;
    fields.__lastFrame = 0;
    fields.__samplerKey = -1;
    fields.__mipmapsMade = false;
    fields._lastLevel = -1;
    register(this, "zovir.__native.renderer3D.textures::WTextureBase", { plain: true });
  }

  constructor(
    protected readonly _device: WGLContext3D,
    readonly __textureTarget: number = GL.TEXTURE_2D,
  ) {
    super();
    this.__textureID = _device.__gl.createTexture();
  }

  init(): void {
    this.__inited = true;
  }

  usedInFrame(frame: number): void {
    this.__lastFrame = int(frame);
  }

  getGLTexture(): WebGLTexture | null {
    return this.__textureID;
  }

  dispose(): void {
    if (this.__textureID === null) return;
    this._device.__deleteTexture(this);
    this.__textureID = null;
  }

  vramUpdate(delta: number): void {
    WTextureBase.__vramUsed = int(WTextureBase.__vramUsed + delta);
    WTextureBase.__vramUsedMax = Math.max(WTextureBase.__vramUsedMax, WTextureBase.__vramUsed);
  }

  get __canMipmap(): boolean {
    return this._mipmappedSide() > 0;
  }

  /** Side of the largest image of a texture that may have smaller ones, else 0. */
  protected _mipmappedSide(): number {
    return 0;
  }

  /** Borrows the active unit until `_endUpload`. */
  protected _beginUpload(premultiply: boolean): void {
    this._device.__glState.beginUpload(this.__textureTarget, this.__textureID);
    this._device.__gl.pixelStorei(GL.UNPACK_PREMULTIPLY_ALPHA_WEBGL, premultiply ? 1 : 0);
    if (!this.__mipmapsMade || this._ownsLastLevel()) return;
    // What was generated from the old pixels is made anew.
    this.__mipmapsMade = false;
    this.__samplerKey = -1;
  }

  protected _endUpload(): void {
    this._device.__glState.endUpload(this.__textureTarget);
  }

  /** While bound: gives one image its size and content; without data it is transparent. */
  protected _specify(
    face: number,
    level: number,
    width: number,
    height: number,
    data: ArrayBufferView | null,
  ): void {
    const { RGBA, UNSIGNED_BYTE } = GL;
    const gl = this._device.__gl;
    gl.texImage2D(face, level, RGBA, width, height, 0, RGBA, UNSIGNED_BYTE, data);
    this.__levelFilled(level);
  }

  /** While bound: notes a filled mip level. Sampling beyond the last one would give black. */
  __levelFilled(level: number): void {
    if (level <= this._lastLevel) return;
    this._lastLevel = level;
    this.__mipmapsMade = this._ownsLastLevel();
    if (this._device.version === 1) return;
    this._device.__gl.texParameteri(this.__textureTarget, GL.TEXTURE_MAX_LEVEL, level);
  }

  private _ownsLastLevel(): boolean {
    return this._mipmappedSide() >> (this._lastLevel + 1) === 0;
  }

  protected _announceReady(delay: number): void {
    scheduler.setTimeout(() => this.dispatchEvent(new Event(Event.TEXTURE_READY)), delay);
  }
}
