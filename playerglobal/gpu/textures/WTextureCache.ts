import { register } from "../../kernel/register";
import type { WContext3D } from "../WContext3D";
import type { WTexture } from "./WTexture";

const MEGABYTE = 1 << 20;
const bytesOf = (texture: WTexture): number => 4 * texture.__width * texture.__height;
const keyOf = (width: number, height: number): number => (width << 16) | height;

/** Keeps released 2D textures, by size, for the next bitmap that needs one. */
export class WTextureCache {
  /** Bytes that the cache may hold; above it, textures go that nobody has used lately. */
  __vramUsedMax = 2 * MEGABYTE;
  /** In seconds of movie frames. */
  __unusedTime = 5;
  private readonly _textures = new Map<number, WTexture[]>();
  private _vramUsed = 0;

  static {
    register(this, "zovir.__native.renderer3D.textures::WTextureCache", { plain: true });
  }

  constructor(private readonly _device: WContext3D) {}

  vramUsed(): number {
    return this._vramUsed;
  }

  /** False: refused, the caller still has to dispose the texture. Few bitmaps need a large one. */
  pushTexture(texture: WTexture): boolean {
    if (texture.__fromDOMElement || bytesOf(texture) > this.__vramUsedMax / 4) return false;
    const key = keyOf(texture.__width, texture.__height);
    let pooled = this._textures.get(key);
    if (!pooled) {
      pooled = [];
      this._textures.set(key, pooled);
    }
    if (pooled.includes(texture)) return true;
    pooled.push(texture);
    texture.__parent = null;
    this._vramUsed += bytesOf(texture);
    if (this._vramUsed > this.__vramUsedMax) this.clearUnused();
    return true;
  }

  /** A texture of exactly that size, with its old pixels. Draws of this frame may still read theirs. */
  popTexture(
    width: number,
    height: number,
    _format: number,
    optimizeForRenderToTexture: boolean,
    streamingLevels = 0,
  ): WTexture | null {
    const pooled = this._textures.get(keyOf(width, height));
    if (!pooled) return null;
    const frame = this._device.getFrameNumber();
    for (let at = 0; at < pooled.length; at++) {
      const texture = pooled[at];
      if (
        texture.__lastFrame < frame &&
        texture.__optimizeForRenderToTexture === optimizeForRenderToTexture &&
        texture.__streamingLevels === streamingLevels
      ) {
        return this._take(pooled, at);
      }
    }
    return null;
  }

  /** Disposes old textures, small ones first, until half of the limit is free. */
  clearUnused(): void {
    const oldest = this._device.getFrameNumber() - this.__unusedTime * this._device.getFrameRate();
    for (const key of [...this._textures.keys()].sort((a, b) => a - b)) {
      const pooled = this._textures.get(key)!;
      let at = 0;
      while (at < pooled.length) {
        if (pooled[at].__lastFrame >= oldest) {
          at++;
          continue;
        }
        this._take(pooled, at).dispose();
        if (this._vramUsed < this.__vramUsedMax / 2) return;
      }
    }
  }

  private _take(pooled: WTexture[], at: number): WTexture {
    const texture = pooled[at];
    const last = pooled.pop()!;
    if (last !== texture) pooled[at] = last;
    this._vramUsed -= bytesOf(texture);
    return texture;
  }
}
