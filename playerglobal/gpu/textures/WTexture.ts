/*
 * Gives a 2D texture its storage on demand and keeps the shared byte count in step with it.
 * Storage comes from init or from a first canvas upload, and both end in _countStorage, which adds
 * the bytes and sets __inited. That flag stops a second count and tells dispose whether there is
 * anything to subtract. GL writes stand between _beginUpload and _endUpload, since the active unit
 * is only borrowed.
 */
import { define } from "../../kernel/definitions";
import { logError } from "../../kernel/log";
import { ModuleCPP } from "../../kernel/native/ModuleCPP";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import { GL } from "../glCodes";
import type { WGLContext3D } from "../WGLContext3D";
import { atfHook } from "./atfHook";
import { WFlatTexture } from "./WFlatTexture";

const ATF = "ATF";

/** The 2D texture under every bitmap. Only these count into the GPU memory in use. */
export class WTexture extends WFlatTexture {
  __parent!: object | null;
  /** Filled from a canvas at least once. */
  __fromDOMElement!: boolean;

  static {
    const fields = this.prototype;
    fields.__parent = null;
    fields.__fromDOMElement = false;
    const native = "zovir.__native.renderer3D";
    register(this, `${native}.textures::WTexture`, { plain: true });
    define(`${native}.webgl.textures::WGLTexture`, this);
    define(`${native}.webgl.webgl20.textures::WGL20Texture`, this);
    define(`${native}.webgl.webgl10.textures::WGL10Texture`, this);
  }

  constructor(
    device: WGLContext3D,
    width: number,
    height: number,
    optimizeForRenderToTexture = false,
    streamingLevels = 0,
  ) {
    super(device, width, height, optimizeForRenderToTexture);
    this.__streamingLevels = streamingLevels;
  }

  override init(): void {
    // Without this a repeated call would blank the pixels and count the bytes twice.
    if (this.__inited) return;
    this._beginUpload(false);
    this._specify(GL.TEXTURE_2D, 0, this.__width, this.__height, null);
    this._endUpload();
    this._countStorage();
  }

  /** Makes all pixels transparent, whatever the current target. */
  clear(): void {
    this.init();
    this._beginUpload(false);
    this._specify(GL.TEXTURE_2D, 0, this.__width, this.__height, null);
    this._endUpload();
  }

  /** Takes a canvas whole. One of another size is given the texture's first, which empties it. */
  uploadFromElement(element: HTMLCanvasElement): void {
    const width = this._levelWidth(0);
    const height = this._levelHeight(0);
    // Setting a canvas dimension empties the canvas even when the value is unchanged, so only a
    // differing one is assigned.
    if (element.width !== width) element.width = width;
    if (element.height !== height) element.height = height;
    const { TEXTURE_2D, RGBA, UNSIGNED_BYTE } = GL;
    this._beginUpload(true);
    // texImage2D throws for a canvas tainted by another origin; the borrowed unit has to be given
    // back even then.
    try {
      this._device.__gl.texImage2D(TEXTURE_2D, 0, RGBA, RGBA, UNSIGNED_BYTE, element);
      this.__levelFilled(0);
    } finally {
      this._endUpload();
    }
    this._touch();
    this.__fromDOMElement = true;
    // The upload has itself created the storage, so init is not needed before it, only the count.
    if (!this.__inited) this._countStorage();
  }

  /** Takes a whole picture from the native module's heap. */
  uploadFromCppMemory(address: number, size: number): void {
    // A view and not a copy: address 1000 with size 64 covers bytes 1000 to 1063.
    this.uploadFromTypedArray(ModuleCPP.HEAPU8.subarray(address, address + size));
  }

  /** Takes an ATF container and ignores other data. "textureReady" follows when `async` asks. */
  uploadCompressedTextureFromByteArray(bytes: ByteArray, byteOffset: number, async = false): void {
    this.init();
    bytes.position = byteOffset;
    const signature = bytes.__bytes().subarray(byteOffset, byteOffset + ATF.length);
    // Fewer than three bytes give a shorter string, which does not match either.
    if (String.fromCharCode(...signature) === ATF) this._readATF(bytes);
    if (async) this._announceReady(1);
    this._touch();
  }

  override dispose(): void {
    // Has to run before super.dispose, which clears __textureID; with that null, a second dispose
    // subtracts nothing.
    if (this.__textureID !== null && this.__inited) this.vramUpdate(-this._bytes());
    super.dispose();
  }

  private _readATF(container: ByteArray): void {
    if (!atfHook.current) {
      logError("ATF textures cannot be read here.");
      return;
    }
    this._beginUpload(true);
    try {
      atfHook.current(this, container, this._device);
    } finally {
      this._endUpload();
    }
  }

  private _countStorage(): void {
    this.vramUpdate(this._bytes());
    this.__inited = true;
  }

  private _bytes(): number {
    return this.__width * this.__height * 4;
  }

  protected override _mipmappedSide(): number {
    // The longer side decides how many levels a full chain has: 16 by 4 gives 16, so level 4 is
    // the last.
    return Math.max(this.__width, this.__height);
  }
}
