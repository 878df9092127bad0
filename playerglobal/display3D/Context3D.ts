/*
 * Offers programs a set of drawing calls and passes them on to a GPU device, after bringing the
 * arguments into the form the device takes. Texts become native codes through the enumerations,
 * counts and indices mostly go through int or uint, and wrapped buffers, textures and programs are
 * opened to their native objects. All this happens before the device is called, so an argument
 * refused here leaves its state alone. The drawing state is kept by the device; this class holds
 * only the reference to it.
 */
import type { Matrix3D } from "../display/geometry/Matrix3D";
import type { Rectangle } from "../display/geometry/Rectangle";
import { createContext } from "../gpu/createContext";
import type { CanvasLayer } from "../gpu/resources";
import type { DeviceAttributes, WContext3D } from "../gpu/WContext3D";
import { AS3Object } from "../kernel/AS3Object";
import { int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "../language/ByteArray";
import { Endian } from "../language/Endian";
import type { Vector$Number } from "../language/vector/typedVectors";
import { BitmapData } from "../render/bitmap/BitmapData";
import { IndexBuffer3D, Program3D, VertexBuffer3D } from "./buffers";
import {
  Context3DBlendEquation as BlendEquation,
  Context3DBlendFactor as BlendFactor,
  Context3DBufferUsage as BufferUsage,
  Context3DCompareMode as CompareMode,
  Context3DMipFilter as MipFilter,
  Context3DProgramType as ProgramType,
  Context3DStencilAction as StencilAction,
  Context3DTextureFilter as TextureFilter,
  Context3DTextureFormat as TextureFormat,
  Context3DTriangleFace as TriangleFace,
  Context3DVertexBufferFormat as VertexFormat,
  Context3DWrapMode as WrapMode,
} from "./enumerations";
import { CubeTexture, RectangleTexture, Texture, TextureBase, VideoTexture } from "./textures";

/**
 * Callers count in indices, the device wants a byte offset: index 6 begins at byte 12.
 */
const BYTES_PER_INDEX = 2;
/**
 * One constant register holds four floats, its components x to w.
 */
const FLOATS_PER_REGISTER = 4;

/** What a program draws with on a layer of its own. Wrong texts are refused before anything changes. */
export class Context3D extends AS3Object {
  /**
   * Set once by the constructor and kept after dispose. A new canvas needs a new Context3D, which
   * is how Stage3D replaces one.
   */
  private readonly _device: WContext3D;

  static {
    register(Context3D, "zovir.display3D::Context3D");
  }

  /**
   * The layer is handed on so that the device can tell it about a new canvas size; Stage3D passes
   * itself.
   */
  constructor(canvas: HTMLCanvasElement, attributes: DeviceAttributes, layer: CanvasLayer) {
    super();
    this._device = createContext(canvas, attributes, layer);
  }

  get driverInfo(): string {
    return this._device.__driverInfo;
  }
  get backBufferWidth(): int {
    return this._device.backBufferWidth;
  }
  get backBufferHeight(): int {
    return this._device.backBufferHeight;
  }
  get enableErrorChecking(): boolean {
    return this._device.enableErrorChecking;
  }
  set enableErrorChecking(value: boolean) {
    // Callers may pass values of other types, so flags are turned into true booleans here and in
    // the methods below: 0 and null count as false.
    this._device.enableErrorChecking = Boolean(value);
  }

  configureBackBuffer(
    width: int,
    height: int,
    antiAlias: int = 0,
    enableDepthAndStencil = true,
    wantsBestResolution = false,
  ): void {
    const device = this._device;
    device.configureBackBuffer(
      width,
      height,
      antiAlias,
      Boolean(enableDepthAndStencil),
      Boolean(wantsBestResolution),
    );
    // If a texture was the target before, drawing goes to the back buffer again after this call.
    device.setRenderToBackBuffer();
  }

  dispose(): void {
    this._device.dispose();
  }

  createVertexBuffer(vertices: int, data32PerVertex: int, usage = "staticDraw"): VertexBuffer3D {
    // The text is translated on a line of its own before the device is asked, so a wrong one
    // throws before a native buffer has been made.
    const code = BufferUsage.toNative(usage);
    return new VertexBuffer3D(
      this._device.createVertexBuffer(int(vertices), int(data32PerVertex), code),
    );
  }

  createIndexBuffer(indices: int, usage = "staticDraw"): IndexBuffer3D {
    const code = BufferUsage.toNative(usage);
    return new IndexBuffer3D(this._device.createIndexBuffer(int(indices), code));
  }

  createProgram(): Program3D {
    return new Program3D(this._device.createProgram(), this._device.version);
  }

  createTexture(
    width: int,
    height: int,
    format: string,
    optimizeForRenderToTexture: boolean,
    streamingLevels: int = 0,
  ): Texture {
    // As with the buffers, the format is settled first, so that a refused text leaves no texture
    // behind on the device.
    const code = TextureFormat.toNative(format);
    const isTarget = Boolean(optimizeForRenderToTexture);
    return new Texture(
      this._device.createTexture(int(width), int(height), code, isTarget, int(streamingLevels)),
    );
  }

  createCubeTexture(
    size: int,
    format: string,
    optimizeForRenderToTexture: boolean,
    streamingLevels: int = 0,
  ): CubeTexture {
    const code = TextureFormat.toNative(format);
    const isTarget = Boolean(optimizeForRenderToTexture);
    return new CubeTexture(
      this._device.createCubeTexture(int(size), code, isTarget, int(streamingLevels)),
    );
  }

  /**
   * Unlike the other two sizes of texture call, this one has no streaming levels to pass.
   */
  createRectangleTexture(
    width: int,
    height: int,
    format: string,
    optimizeForRenderToTexture: boolean,
  ): RectangleTexture {
    const code = TextureFormat.toNative(format);
    const isTarget = Boolean(optimizeForRenderToTexture);
    return new RectangleTexture(
      this._device.createRectangleTexture(int(width), int(height), code, isTarget),
    );
  }

  createVideoTexture(): VideoTexture {
    return new VideoTexture(this._device.createVideoTexture());
  }

  clear(red = 0, green = 0, blue = 0, alpha = 1, depth = 1, stencil: uint = 0, mask?: uint): void {
    // Colours and depth go on as given. A mask that was left out arrives as undefined, which
    // leaves the choice to the device.
    this._device.clear(red, green, blue, alpha, depth, uint(stencil), mask);
  }

  present(): void {
    this._device.present();
  }

  /** Draws all triangles from the first index on, unless their number is given. */
  drawTriangles(indices: IndexBuffer3D, firstIndex: int = 0, triangles: int = -1): void {
    // strict refuses an object of another class, and null fails at the latest when __native is
    // read. Either way nothing has been drawn.
    const { __native: buffer } = strict(indices, IndexBuffer3D)!;
    const first = int(firstIndex);
    // Indices left over at the end are dropped: with 12 indices and a start at 4, 8 remain, which
    // make 2 triangles and not 3.
    const rest = Math.floor((buffer.__numIndices - first) / 3);
    // Only a negative number asks for the rest; 0 is passed on as 0. A start at index 4 becomes
    // byte 8.
    this._device.drawTriangles(
      buffer,
      BYTES_PER_INDEX * first,
      triangles < 0 ? rest : int(triangles),
    );
  }

  drawToBitmapData(destination: BitmapData): void {
    this._device.drawToBitmapData(strict(destination, BitmapData));
  }

  setRenderToBackBuffer(): void {
    this._device.setRenderToBackBuffer();
  }

  setRenderToTexture(texture: TextureBase, enableDepthAndStencil = false): void {
    const { __native: target } = strict(texture, TextureBase)!;
    // Both setRenderToBackBuffer and configureBackBuffer lead drawing back from the texture.
    this._device.setRenderToTexture(target, Boolean(enableDepthAndStencil));
  }

  setScissorRectangle(rectangle: Rectangle | null): void {
    this._device.setScissorRectangle(rectangle);
  }

  setColorMask(red: boolean, green: boolean, blue: boolean, alpha: boolean): void {
    this._device.setColorMask(Boolean(red), Boolean(green), Boolean(blue), Boolean(alpha));
  }

  setCulling(triangleFaceToCull: string): void {
    this._device.setCulling(TriangleFace.toNative(triangleFaceToCull));
  }

  setDepthTest(depthMask: boolean, passCompareMode: string): void {
    this._device.setDepthTest(Boolean(depthMask), CompareMode.toNative(passCompareMode));
  }

  setBlendFactors(sourceFactor: string, destinationFactor: string): void {
    // The source is translated first, so if both texts are wrong, its error is the one thrown. The
    // device sets both factors in one call or neither.
    const source = BlendFactor.toNative(sourceFactor);
    this._device.setBlendFactors(source, BlendFactor.toNative(destinationFactor));
  }

  setBlendFactorsSeparate(
    sourceFactor: string,
    destinationFactor: string,
    equation: string,
    sourceFactorAlpha: string,
    destinationFactorAlpha: string,
    equationAlpha: string,
  ): void {
    // All six texts are translated as arguments, before the call itself. A wrong equation for
    // alpha therefore leaves the colour factors unchanged too.
    this._device.setBlendFactorsSeparate(
      BlendFactor.toNative(sourceFactor),
      BlendFactor.toNative(destinationFactor),
      BlendEquation.toNative(equation),
      BlendFactor.toNative(sourceFactorAlpha),
      BlendFactor.toNative(destinationFactorAlpha),
      BlendEquation.toNative(equationAlpha),
    );
  }

  /**
   * The defaults let the stencil test pass for both faces and keep what is stored, so a call
   * without arguments takes the stencil out of play.
   */
  setStencilActions(
    triangleFace = "frontAndBack",
    compareMode = "always",
    actionOnBothPass = "keep",
    actionOnStencilFail = "keep",
    actionOnDepthFail = "keep",
  ): void {
    this._device.setStencilActions(
      TriangleFace.toNative(triangleFace),
      CompareMode.toNative(compareMode),
      StencilAction.toNative(actionOnBothPass),
      StencilAction.toNative(actionOnStencilFail),
      StencilAction.toNative(actionOnDepthFail),
    );
  }

  /**
   * Both masks default to 255, the lowest eight bits, so reading and writing touch that whole byte
   * unless told otherwise.
   */
  setStencilReferenceValue(value: uint, readMask: uint = 255, writeMask: uint = 255): void {
    this._device.setStencilReferenceValue(uint(value), uint(readMask), uint(writeMask));
  }

  setProgram(program: Program3D): void {
    // There is no way to pass null here, as there is in setTextureAt: reading __native would
    // throw, and the program set before stays.
    this._device.setProgram(strict(program, Program3D)!.__native);
  }

  setProgramConstantsFromVector(
    programType: string,
    firstRegister: int,
    data: Vector$Number,
    numRegisters: int = -1,
  ): void {
    const type = ProgramType.toNative(programType);
    // A count of -1 goes on to the device as it is; unlike in drawTriangles, it is not worked out
    // here.
    this._device.setProgramConstantsFromVector(type, int(firstRegister), data, int(numRegisters));
  }

  setProgramConstantsFromMatrix(
    programType: string,
    firstRegister: int,
    matrix: Matrix3D,
    transposedMatrix = false,
  ): void {
    const type = ProgramType.toNative(programType);
    const isTransposed = Boolean(transposedMatrix);
    this._device.setProgramConstantsFromMatrix(type, int(firstRegister), matrix, isTransposed);
  }

  /** The floats stand there as programs for the GPU want them: lowest byte first. */
  setProgramConstantsFromByteArray(
    programType: string,
    firstRegister: int,
    numRegisters: int,
    data: ByteArray,
    byteArrayOffset: uint,
  ): void {
    // Translated before the byte array is touched, so a wrong text throws while position and byte
    // order are still the caller's.
    const type = ProgramType.toNative(programType);
    const bytes = strict(data, ByteArray)!;
    // The array belongs to the caller, who may be in the middle of reading it. Both settings are
    // kept here and put back in the finally block, even if a read runs past the end.
    const { position, endian } = bytes;
    bytes.endian = Endian.LITTLE_ENDIAN;
    bytes.position = uint(byteArrayOffset);
    try {
      // Two registers take 8 floats, that is 32 bytes from the offset on.
      const length = FLOATS_PER_REGISTER * int(numRegisters);
      // Everything is read before the device is called, so data that is too short throws without
      // setting some of the registers. The reads run in order, each moving the position by 4
      // bytes.
      const values = Array.from({ length }, () => bytes.readFloat());
      // The array holds just the registers asked for, so no count is passed.
      this._device.setProgramConstantsFromVector(type, int(firstRegister), values);
    } finally {
      bytes.position = position;
      bytes.endian = endian;
    }
  }

  setSamplerStateAt(sampler: int, wrap: string, filter: string, mipfilter: string): void {
    this._device.setSamplerStateAt(
      int(sampler),
      WrapMode.toNative(wrap),
      TextureFilter.toNative(filter),
      MipFilter.toNative(mipfilter),
    );
  }

  setTextureAt(sampler: int, texture: TextureBase | null): void {
    // null is allowed and reaches the device as null. Without the last part, the optional access
    // would hand over undefined instead.
    this._device.setTextureAt(int(sampler), strict(texture, TextureBase)?.__native ?? null);
  }

  setVertexBufferAt(
    index: int,
    buffer: VertexBuffer3D | null,
    bufferOffset: int = 0,
    format = "float4",
  ): void {
    // The format is checked even when the buffer is null; its default lets callers clear a slot
    // with the index and null alone.
    const code = VertexFormat.toNative(format);
    const native = strict(buffer, VertexBuffer3D)?.__native ?? null;
    this._device.setVertexBufferAt(int(index), native, int(bufferOffset), code);
  }
}
