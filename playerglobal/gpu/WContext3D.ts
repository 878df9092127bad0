import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import type { WIndexBuffer3D } from "./buffers/WIndexBuffer3D";
import type { WVertexBuffer3D } from "./buffers/WVertexBuffer3D";
import {
  MAX_ATTRIBUTES,
  MAX_PROGRAM_REGISTERS,
  MAX_SAMPLERS,
  WContext3DBlendEquation,
  WContext3DCompareMode,
  WContext3DProgramType,
} from "./constants";
import type { WProgram3D } from "./programs/WProgram3D";
import type { CanvasLayer, DeviceTexture, PixelReceiver } from "./resources";
import { WContext3DStateCache } from "./state/WContext3DStateCache";
import { WSamplerState } from "./state/WSamplerState";
import type { WCubeTexture } from "./textures/WCubeTexture";
import type { WRectangleTexture } from "./textures/WRectangleTexture";
import type { WTexture } from "./textures/WTexture";
import { WTextureCache } from "./textures/WTextureCache";
import type { WVideoTexture } from "./textures/WVideoTexture";

export interface DeviceAttributes extends WebGLContextAttributes {
  /** Keeps each upload of constants as one array, which its uniform then sends as it is. */
  optimizeUniforms?: boolean;
}

/**
 * Four floats a register. Plain: one array, register r at 4r. Optimised: the entry at 4r holds
 * the whole block that was last uploaded with r as its first register.
 */
export type ConstantStore = Float32Array | (Float32Array | undefined)[];

export interface ScissorBox {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** In the order of the matrix's own raw data: four columns. */
export interface MatrixSource {
  readonly rawData: ArrayLike<number>;
}

const TRANSPOSED = [0, 4, 8, 12, 1, 5, 9, 13, 2, 6, 10, 14, 3, 7, 11, 15] as const;

/**
 * The GPU device of one canvas. Everything the runtime draws goes through one of these;
 * `createContext` makes them.
 */
export abstract class WContext3D {
  static readonly MAX_PROGRAM_REGISTERS = MAX_PROGRAM_REGISTERS;
  static readonly MAX_SAMPLERS = MAX_SAMPLERS;
  static readonly MAX_ATTRIBUTES = MAX_ATTRIBUTES;

  /** Limits of the device made last, for code that has no device at hand. */
  static sMaxTextureWidth = 0;
  static sMaxTextureHeight = 0;

  /** The GL version: 2 or 1. */
  version = 0;
  maxBackBufferWidth = 0;
  maxBackBufferHeight = 0;
  maxTextureWidth = 0;
  maxTextureHeight = 0;
  enableErrorChecking = false;

  /** The stage's movie frame number and rate, written by its drawing context each frame. */
  __frameNumber = Number.NaN;
  __frameRate = 60;

  __driverInfo = "";
  __stateCache = new WContext3DStateCache();
  readonly __textureCache = new WTextureCache(this);
  /** Programs that nobody has looked at since the driver was told to compile them. */
  readonly __started = new Set<WProgram3D>();

  /** Bit n: unit n is bound again before the next draw. */
  __samplerDirty = 0;
  readonly __samplerTextures = new Array<DeviceTexture | null>(MAX_SAMPLERS).fill(null);
  readonly __samplerStates = Array.from({ length: MAX_SAMPLERS }, () => new WSamplerState());

  __stencilCompareMode: number = WContext3DCompareMode.ALWAYS;
  __stencilRef = 0;
  __stencilReadMask = 255;
  __rttDepthAndStencil = false;
  __scissorRectangle: ScissorBox | null = null;
  __scissorTestEnabled = false;

  __backBufferWidth = 0;
  __backBufferHeight = 0;
  __backBufferAntiAlias = 0;
  __backBufferEnableDepthAndStencil = true;
  __backBufferWantsBestResolution = false;
  __backBufferInited = false;

  __renderToTexture: DeviceTexture | null = null;
  __program: WProgram3D | null = null;

  __vertexConstants: ConstantStore;
  __fragmentConstants: ConstantStore;
  readonly __optimizeUniforms: boolean;
  /** By length. */
  __poolFloat32Array: (Float32Array[] | undefined)[] = [];

  /** Programs multiply positions by it: texture targets are drawn upside down. */
  __positionScaleY: 1 | -1 = 1;

  __supportsAnisotropicFiltering = false;
  __maxAnisotropyTexture2D = 0;
  __workaroundClear = false;

  static {
    register(WContext3D, "zovir.__native.renderer3D::WContext3D", { plain: true });
  }

  constructor(
    readonly __canvas: HTMLCanvasElement,
    attributes: DeviceAttributes | null,
    readonly __stage3D: CanvasLayer | null = null,
  ) {
    this.__optimizeUniforms = attributes?.optimizeUniforms === true;
    this.__vertexConstants = this._newStore();
    this.__fragmentConstants = this._newStore();
  }

  // Factories. The caller owns the result and disposes it.

  abstract createTexture(
    width: number,
    height: number,
    format: number,
    optimizeForRenderToTexture: boolean,
    streamingLevels?: number,
  ): WTexture;
  abstract createCubeTexture(
    size: number,
    format: number,
    optimizeForRenderToTexture: boolean,
    streamingLevels?: number,
  ): WCubeTexture;
  abstract createRectangleTexture(
    width: number,
    height: number,
    format: number,
    optimizeForRenderToTexture: boolean,
  ): WRectangleTexture;
  abstract createVideoTexture(): WVideoTexture;
  abstract createProgram(): WProgram3D;
  /** Spares one that was started the wait of its first use, which is for all that was drawn before. */
  finishProgram(): void {
    const [program] = this.__started;
    program?.__finish();
  }
  abstract createVertexBuffer(
    vertices: number,
    valuesPerVertex: number,
    usage?: number,
  ): WVertexBuffer3D;
  abstract createIndexBuffer(indices: number, usage?: number): WIndexBuffer3D;

  // Targets. A switch drops the scissor.

  abstract setRenderToBackBuffer(): void;
  abstract setRenderToTexture(texture: DeviceTexture, enableDepthAndStencil?: boolean): void;
  abstract setViewport(x: number, y: number, width: number, height: number): void;
  /**
   * The rectangle is copied; null turns clipping off. It counts from the target's last row: textures
   * are drawn upside down, so for them the caller mirrors it.
   */
  abstract setScissorRectangle(rectangle: ScissorBox | null): void;
  abstract present(): void;

  // State.

  abstract clear(
    red?: number,
    green?: number,
    blue?: number,
    alpha?: number,
    depth?: number,
    stencil?: number,
    mask?: number,
  ): void;
  abstract setColorMask(red: boolean, green: boolean, blue: boolean, alpha: boolean): void;
  abstract setDepthTest(depthMask: boolean, passCompareMode: number): void;
  abstract setCulling(triangleFace: number): void;
  abstract setStencilActions(
    triangleFace?: number,
    compareMode?: number,
    bothPass?: number,
    stencilFail?: number,
    depthFail?: number,
  ): void;
  abstract setStencilReferenceValue(reference: number, readMask?: number, writeMask?: number): void;
  /** An absent colour factor (null or 0) turns blending off; absent alpha parts follow the colour. */
  abstract setBlendFactorsSeparate(
    source: number | null,
    destination: number | null,
    equation: number | null,
    sourceAlpha: number | null,
    destinationAlpha: number | null,
    equationAlpha: number | null,
  ): void;

  setBlendFactors(
    source: number | null,
    destination: number | null,
    equation: number = WContext3DBlendEquation.ADD,
  ): void {
    this.setBlendFactorsSeparate(source, destination, equation, 0, 0, 0);
  }

  // Inputs of the shaders.

  abstract setProgram(program: WProgram3D): void;
  /** `offset` counts 32-bit values within a vertex. */
  abstract setVertexBufferAt(
    index: number,
    buffer: WVertexBuffer3D | null,
    offset?: number,
    format?: number,
  ): void;
  /** Answers whether the unit's texture changed. */
  abstract setTextureAt(unit: number, texture: DeviceTexture | null): boolean;
  /** Takes effect with the next `setTextureAt` or `setProgram` that concerns the unit. */
  abstract setSamplerStateAt(unit: number, wrap: number, filter: number, mipFilter: number): void;

  // Drawing and reading.

  /** `first` is a byte offset into the indices; -1 triangles means all of them. */
  abstract drawTriangles(indices: WIndexBuffer3D, first?: number, triangles?: number): void;
  /** Copies a part of the target, which must be a texture, to the same place in another. */
  abstract copyTarget(
    texture: DeviceTexture,
    x: number,
    y: number,
    width: number,
    height: number,
  ): void;
  abstract drawToBitmapData(bitmap: PixelReceiver | null): void;
  abstract drawToBitmapDataPostProcessing(bitmap: PixelReceiver | null): void;
  abstract finish(): void;
  abstract __hasGLExtension(name: string): boolean;
  /** Releases what the device owns and gives the canvas's GPU context back. */
  abstract dispose(): void;

  get backBufferWidth(): number {
    return this.__backBufferWidth;
  }

  get backBufferHeight(): number {
    return this.__backBufferHeight;
  }

  getRenderToTexture(): DeviceTexture | null {
    return this.__renderToTexture;
  }

  getFrameNumber(): number {
    return this.__frameNumber;
  }

  getFrameRate(): number {
    return this.__frameRate;
  }

  popTextureFromCache(
    width: number,
    height: number,
    format: number,
    optimizeForRenderToTexture: boolean,
    streamingLevels = 0,
  ): WTexture | null {
    return this.__textureCache.popTexture(
      width,
      height,
      format,
      optimizeForRenderToTexture,
      streamingLevels,
    );
  }

  configureBackBuffer(
    width: number,
    height: number,
    antiAlias = 0,
    enableDepthAndStencil = true,
    wantsBestResolution = false,
  ): void {
    this.__backBufferWidth = int(width);
    this.__backBufferHeight = int(height);
    this.__backBufferAntiAlias = int(antiAlias);
    this.__backBufferEnableDepthAndStencil = enableDepthAndStencil;
    this.__backBufferWantsBestResolution = wantsBestResolution;
    this.__updateBackbufferViewport();
    this.__updateDepthAndStencilState();
  }

  /** Switches both tests by the current target. */
  protected abstract __updateDepthAndStencilState(): void;

  __updateBackbufferViewport(): void {
    const { __canvas: canvas, __backBufferWidth: width, __backBufferHeight: height } = this;
    // Setting a canvas's size empties it, even when the size stays the same.
    if (canvas.width !== width || canvas.height !== height) {
      canvas.width = width;
      canvas.height = height;
      this.__stage3D?.__updateTransform();
    }
    if (!this.__renderToTexture && width > 0 && height > 0) this.setViewport(0, 0, width, height);
  }

  setProgramConstantsFromVector(
    programType: number,
    firstRegister: number,
    data: ArrayLike<number>,
    numRegisters = -1,
  ): void {
    if (numRegisters === 0) return;
    const count = numRegisters === -1 ? data.length >> 2 : numRegisters;
    const isVertex = programType === WContext3DProgramType.VERTEX;
    const length = this.__optimizeUniforms ? data.length : Math.min(4 * count, data.length);
    this._constants(isVertex, firstRegister, length, data);
    this.__program?.markDirty(isVertex, firstRegister, count);
  }

  setProgramConstantsFromFloat32Array(
    programType: number,
    firstRegister: number,
    data: Float32Array,
    numRegisters = -1,
  ): void {
    this.setProgramConstantsFromVector(programType, firstRegister, data, numRegisters);
  }

  setProgramConstantsFromMatrix(
    programType: number,
    firstRegister: number,
    matrix: MatrixSource,
    transposed = false,
  ): void {
    const isVertex = programType === WContext3DProgramType.VERTEX;
    const raw = matrix.rawData;
    this._constants(isVertex, firstRegister, 16, raw, transposed);
    this.__program?.markDirty(isVertex, firstRegister, 4);
  }

  private _constants(
    isVertex: boolean,
    firstRegister: number,
    length: number,
    data: ArrayLike<number>,
    transposed = false,
  ): void {
    const store = isVertex ? this.__vertexConstants : this.__fragmentConstants;
    const at = 4 * firstRegister;
    const plain = store instanceof Float32Array;
    const values = plain ? store : this._block(store, at, length);
    const from = plain ? at : 0;
    if (transposed) for (let i = 0; i < length; i++) values[from + i] = data[TRANSPOSED[i]];
    else for (let i = 0; i < length; i++) values[from + i] = data[i];
  }

  /** The array kept at that element; an array of another length goes back to the pool. */
  private _block(store: (Float32Array | undefined)[], at: number, length: number): Float32Array {
    const held = store[at];
    if (held?.length === length) return held;
    this.__releaseFloat32ArrayToPool(held);
    const block = this.__getFloat32ArrayFromPool(length);
    store[at] = block;
    return block;
  }

  __getFloat32ArrayFromPool(length: number): Float32Array {
    return this.__poolFloat32Array[length]?.pop() ?? new Float32Array(length);
  }

  __releaseFloat32ArrayToPool(array: Float32Array | null | undefined): void {
    if (!array) return;
    const free = this.__poolFloat32Array[array.length];
    if (free) free.push(array);
    else this.__poolFloat32Array[array.length] = [array];
  }

  private _newStore(): ConstantStore {
    return this.__optimizeUniforms ? [] : new Float32Array(4 * MAX_PROGRAM_REGISTERS);
  }
}
