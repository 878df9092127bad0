/**
 * What a device asks of the resources that its factories make, and what the renderer, the
 * filters and the text engine call on them.
 */
import type { WSamplerState } from "./state/WSamplerState";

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

/** The 2D texture under every bitmap. */
export interface BitmapTexture extends DeviceTexture {
  /** The bitmap that owns the texture. */
  __parent: object | null;
  __transparent: boolean;
  fragmentUploadFromTypedArray(
    data: ArrayBufferView | null,
    x?: number,
    y?: number,
    width?: number,
    height?: number,
    level?: number,
    premultiply?: boolean,
  ): void;
  fragmentUploadFromCPPMemory(
    address: number,
    size: number,
    x?: number,
    y?: number,
    width?: number,
    height?: number,
    level?: number,
    premultiply?: boolean,
  ): void;
  uploadFromElement(element: HTMLCanvasElement): void;
  uploadFromCppMemory(address: number, size: number): void;
}

export interface DeviceProgram {
  /** Bit n: the program reads sampler unit n. */
  readonly __samplerUsageMask: number;
  uploadFromGLSL(vertexText: string, fragmentText: string): void;
  apply(): void;
  setPositionScale(x: number, y: number, z: number, w: number): void;
  markDirty(isVertex: boolean, firstRegister: number, registerCount: number): void;
  flush(): void;
  __getSamplerState(unit: number): WSamplerState | null;
  dispose(): void;
}

export interface DeviceVertexBuffer {
  readonly __id: WebGLBuffer | null;
  /** Bytes per vertex. */
  readonly __stride: number;
  uploadFromTypedArray(data: ArrayBufferView | null): void;
  dispose(): void;
}

export interface DeviceIndexBuffer {
  readonly __id: WebGLBuffer | null;
  readonly __numIndices: number;
  readonly __elementType: number;
  uploadFromTypedArray(data: ArrayBufferView | null): void;
  dispose(): void;
}

/** Keeps released 2D textures for reuse. */
export interface TextureCache {
  vramUsed(): number;
  /** False: refused, the caller still has to dispose the texture. */
  pushTexture(texture: BitmapTexture): boolean;
  popTexture(
    width: number,
    height: number,
    format: number,
    optimizeForRenderToTexture: boolean,
    streamingLevels?: number,
  ): BitmapTexture | null;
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
