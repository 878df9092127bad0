/** What a device needs of the things it is given: only these members of them. */

/** Anything that can be bound to a sampler unit. */
export interface DeviceTexture {
  readonly __textureTarget: number;
  readonly __textureID: WebGLTexture | null;
  /** 0 for cube and video textures. */
  readonly __width: number;
  readonly __height: number;
  /** Edge of a cube texture. */
  readonly __size?: number;
  /** Smaller levels can be generated: 2D and cube textures. */
  readonly __canMipmap: boolean;
  /** WebGL 1 keeps sampler state in the texture. Key of the state written last; starts as -1. */
  __samplerKey: number;
  /** The smaller levels exist; starts false. */
  __mipmapsMade: boolean;
  /** Allocates the storage, once. */
  init(): void;
  /** The texture to bind for drawing; notes the use, and takes a playing video's frame. */
  getGLTexture(): WebGLTexture | null;
  dispose(): void;
}

/** A bitmap that takes the pixels of the current target. */
export interface PixelReceiver {
  readonly width: number;
  readonly height: number;
  __allocPixels(): Uint8Array;
  __fromPixels(pixels: Uint8Array, width: number, height: number, flip: boolean): unknown;
  __updatePixelsPostProcessing(
    pixels: Uint8Array,
    width: number,
    height: number,
    flip: boolean,
  ): void;
}

/** A layer whose own canvas the device draws into. */
export interface CanvasLayer {
  __updateTransform(): void;
}
