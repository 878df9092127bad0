/*
 * Turns the device's calls for targets, state, shader inputs and drawing into WebGL calls. Many
 * setters send their values at once, several of them after asking `__stateCache` whether anything
 * changed. Scissor rectangles and textures are merely noted, and reach GL in the flush steps of
 * `clear` and `drawTriangles`. Changing the target also drops the scissor rectangle and changes
 * the winding, the vertical scale and the depth and stencil tests, so a rectangle has to be set
 * after its target. Subclasses supply sampler handling and blend equations.
 */
import { Error } from "../kernel/errors/Error";
import { IllegalOperationError } from "../kernel/errors/IllegalOperationError";
import { logError } from "../kernel/log";
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { WIndexBuffer3D } from "./buffers/WIndexBuffer3D";
import { WVertexBuffer3D } from "./buffers/WVertexBuffer3D";
import {
  MAX_SAMPLERS,
  WContext3DClearMask,
  WContext3DCompareMode,
  WContext3DStencilAction,
  WContext3DTriangleFace,
  WContext3DVertexBufferFormat,
} from "./constants";
import { contextLostHook } from "./contextLostHook";
import {
  ANISOTROPY,
  BLEND_FACTORS,
  COMPARE_MODES,
  type CodeTable,
  FORMAT_SIZES,
  GL,
  MIN_FILTERS,
  STENCIL_ACTIONS,
  WRAP_MODES,
} from "./glCodes";
import { describeDriver, largestAnisotropy, largestTextureSide, largestViewport } from "./limits";
import { WProgram3D } from "./programs/WProgram3D";
import type { CanvasLayer, DeviceTexture, PixelReceiver } from "./resources";
import { GLState } from "./state/GLState";
import { WCubeTexture } from "./textures/WCubeTexture";
import { WRectangleTexture } from "./textures/WRectangleTexture";
import { WTexture } from "./textures/WTexture";
import { WVideoTexture } from "./textures/WVideoTexture";
import { type DeviceAttributes, type ScissorBox, WContext3D } from "./WContext3D";

/**
 * All 32 bits are set, so each test of a mask bit in `clear` succeeds.
 */
const EVERY_BUFFER = 0xffffffff;

/** Shows a clear inside a scissor only after a second one. */
const FORGETS_CLEARS = "HD Graphics 630";

/** The face that GL culls: it takes our back faces for its front. */
const CULLED_FACES: CodeTable = {
  [WContext3DTriangleFace.BACK]: GL.FRONT,
  [WContext3DTriangleFace.FRONT]: GL.BACK,
  [WContext3DTriangleFace.FRONT_AND_BACK]: GL.FRONT_AND_BACK,
};

/** What WebGL 1 and 2 share; the two differ in samplers and in a few blend equations. */
export abstract class WGLContext3D extends WContext3D {
  /** Compressed texture formats of this GPU, or null. */
  readonly __compressedExtensionS3TC: WEBGL_compressed_texture_s3tc | null;
  readonly __compressedExtensionETC1: WEBGL_compressed_texture_etc1 | null;
  readonly __compressedExtensionPVRTC: WEBGL_compressed_texture_pvrtc | null;
  readonly __compressedExtensionETC: WEBGL_compressed_texture_etc | null;

  /** Textures bind for an upload between its `beginUpload` and `endUpload`. */
  readonly __glState: GLState;

  /**
   * Made at the first texture target and then reused: a new target replaces its attachments.
   */
  private _framebuffer: WebGLFramebuffer | null = null;
  private _depthStencil: WebGLRenderbuffer | null = null;
  /**
   * Whether the framebuffer holds the depth and stencil buffer now, so that it is detached when a
   * later target does without.
   */
  private _depthAttached = false;
  /**
   * The one box that `__scissorRectangle` points to while a rectangle is set. Values are copied
   * into it, so later changes to the caller's rectangle have no effect.
   */
  private readonly _scissor: ScissorBox = { x: 0, y: 0, width: 0, height: 0 };
  /**
   * Kept in a field because `dispose` must pass the same function object to remove the listener.
   */
  private readonly _onContextLost = () => this.__contextLost();

  static {
    register(WGLContext3D, "zovir.__native.renderer3D.webgl::WGLContext3D", { plain: true });
  }

  constructor(
    canvas: HTMLCanvasElement,
    attributes: DeviceAttributes | null,
    readonly __gl: WebGLRenderingContext,
    stage3D: CanvasLayer | null = null,
  ) {
    super(canvas, attributes, stage3D);
    this.__glState = new GLState(__gl);
    canvas.addEventListener("webglcontextlost", this._onContextLost);
    [this.maxBackBufferWidth, this.maxBackBufferHeight] = largestViewport(__gl);
    this.maxTextureWidth = largestTextureSide(__gl);
    this.maxTextureHeight = this.maxTextureWidth;
    // These statics are shared by all devices and hold the limits of the one constructed last.
    WContext3D.sMaxTextureWidth = this.maxTextureWidth;
    WContext3D.sMaxTextureHeight = this.maxTextureHeight;
    this.__maxAnisotropyTexture2D = largestAnisotropy(__gl);
    // A largest anisotropy of 0 stands for no support.
    this.__supportsAnisotropicFiltering = this.__maxAnisotropyTexture2D > 0;
    this.__compressedExtensionS3TC = __gl.getExtension("WEBGL_compressed_texture_s3tc");
    this.__compressedExtensionETC1 = __gl.getExtension("WEBGL_compressed_texture_etc1");
    this.__compressedExtensionPVRTC =
      __gl.getExtension("WEBGL_compressed_texture_pvrtc") ??
      __gl.getExtension("WEBKIT_WEBGL_compressed_texture_pvrtc");
    this.__compressedExtensionETC = __gl.getExtension("WEBGL_compressed_texture_etc");
    const driver = describeDriver(__gl);
    this.__driverInfo = driver.description;
    // Makes `clear` repeat itself under a scissor on this driver.
    this.__workaroundClear = driver.renderer.includes(FORGETS_CLEARS);
  }

  /** Undefined or 0: this GPU has no such equation, and keeps the one it has. */
  protected abstract __getGLBlendEquation(equation: number): number | undefined;
  /** Gives a unit's state to its texture, which is bound. */
  protected abstract __applySampler(unit: number, texture: DeviceTexture): void;

  __hasGLExtension(name: string): boolean {
    // The list is null once the context is lost, and the answer is then false.
    return this.__gl.getSupportedExtensions()?.includes(name) ?? false;
  }

  private __contextLost(): void {
    // Without a hook the loss becomes an exception. The call never returns, so `current` is set on
    // the next line.
    if (!contextLostHook.current) this.__throwWebGLNotAvailable();
    contextLostHook.current(this);
  }

  __throwWebGLNotAvailable(): never {
    throw new Error("The GPU context of the canvas was lost.");
  }

  dispose(): void {
    // Only an unexpected loss is worth telling.
    this.__canvas.removeEventListener("webglcontextlost", this._onContextLost);
    this.__gl.getExtension("WEBGL_lose_context")?.loseContext();
    // With no program left, a later `drawTriangles` returns at once. The textures and dirty bits
    // go too, so nothing is left to bind.
    this.__program = null;
    this.__renderToTexture = null;
    this.__samplerTextures.fill(null);
    this.__samplerDirty = 0;
  }

  // Factories

  /** The format is that of the first upload. */
  createTexture(
    width: number,
    height: number,
    _format: number,
    optimizeForRenderToTexture: boolean,
    streamingLevels = 0,
  ): WTexture {
    return new WTexture(this, width, height, optimizeForRenderToTexture, streamingLevels);
  }

  createCubeTexture(
    size: number,
    format: number,
    optimizeForRenderToTexture: boolean,
    streamingLevels = 0,
  ): WCubeTexture {
    return new WCubeTexture(this, size, format, optimizeForRenderToTexture, streamingLevels);
  }

  createRectangleTexture(
    width: number,
    height: number,
    format: number,
    optimizeForRenderToTexture: boolean,
  ): WRectangleTexture {
    return new WRectangleTexture(this, width, height, format, optimizeForRenderToTexture);
  }

  createVideoTexture(): WVideoTexture {
    return new WVideoTexture(this);
  }

  createProgram(): WProgram3D {
    return new WProgram3D(this);
  }

  createVertexBuffer(vertices: number, valuesPerVertex: number, usage?: number): WVertexBuffer3D {
    return new WVertexBuffer3D(this, vertices, valuesPerVertex, usage);
  }

  createIndexBuffer(indices: number, usage?: number): WIndexBuffer3D {
    return new WIndexBuffer3D(this, indices, usage);
  }

  // Targets

  setRenderToBackBuffer(): void {
    // Until `__backBufferInited` is set, the whole setup runs even if no texture was the target,
    // because winding, scale and viewport still need their first values.
    if (this.__backBufferInited && !this.__renderToTexture) return;
    this.__gl.bindFramebuffer(GL.FRAMEBUFFER, null);
    this.__renderToTexture = null;
    this.__rttDepthAndStencil = false;
    this.__updateBackbufferViewport();
    // Comes after `__renderToTexture` is cleared, since the depth and stencil update reads that
    // field to choose between the two kinds of target.
    this._targetChanged(GL.CCW, 1);
    this.__backBufferInited = true;
  }

  setRenderToTexture(texture: DeviceTexture, enableDepthAndStencil = false): void {
    // A change of the depth flag alone is enough to set up the same texture again.
    if (this.__renderToTexture === texture && this.__rttDepthAndStencil === enableDepthAndStencil) {
      return;
    }
    // Cube textures have a `__size` for both sides. For others it is falsy, and width and height
    // count. A side of 0 is refused before any GL state changes.
    const width = texture.__size || texture.__width;
    const height = texture.__size || texture.__height;
    if (!width || !height) throw new Error("Invalid texture");
    texture.init();
    const gl = this.__gl;
    this._framebuffer ??= gl.createFramebuffer();
    gl.bindFramebuffer(GL.FRAMEBUFFER, this._framebuffer);
    // Cube textures are drawn into their last face.
    const face = texture.__size ? GL.TEXTURE_CUBE_MAP_NEGATIVE_Z : GL.TEXTURE_2D;
    gl.framebufferTexture2D(GL.FRAMEBUFFER, GL.COLOR_ATTACHMENT0, face, texture.__textureID, 0);
    this._attachDepthAndStencil(enableDepthAndStencil, width, height);
    // Asking for the status can make the CPU wait for the GPU, so it is done just when error
    // checking is on.
    if (this.enableErrorChecking) this._checkFramebuffer(width, height);
    // The target and its flag must be stored before the next two calls: `setViewport` takes the
    // sign of y from the target, and `_targetChanged` derives the depth and stencil tests from
    // both.
    this.__renderToTexture = texture;
    this.__rttDepthAndStencil = enableDepthAndStencil;
    this.setViewport(0, 0, width, height);
    // Texture targets are drawn with y scaled by -1. Mirroring reverses the order of a triangle's
    // corners, so the front face changes from CCW to CW with it.
    this._targetChanged(GL.CW, -1);
  }

  /**
   * Resets what depends on the kind of target. The scale is just stored here, and `drawTriangles`
   * hands it to the program. The old scissor rectangle was measured in the old target, so it is
   * dropped.
   */
  private _targetChanged(frontFace: number, scaleY: 1 | -1): void {
    this.__glState.frontFace(frontFace);
    this.__positionScaleY = scaleY;
    this.__scissorRectangle = null;
    this.__updateDepthAndStencilState();
  }

  /** The buffer of an earlier target has another size, with which nothing could be drawn. */
  private _attachDepthAndStencil(on: boolean, width: number, height: number): void {
    // Nothing is wanted and nothing is attached, so GL need not be called.
    if (!on && !this._depthAttached) return;
    this._depthAttached = on;
    const gl = this.__gl;
    if (on) {
      this._depthStencil ??= gl.createRenderbuffer();
      gl.bindRenderbuffer(GL.RENDERBUFFER, this._depthStencil);
      // Allocates storage anew for each target that wants depth, in that target's size. Depth and
      // stencil values of an earlier target do not survive this.
      gl.renderbufferStorage(GL.RENDERBUFFER, GL.DEPTH_STENCIL, width, height);
    }
    // Attaching null detaches the buffer, while the renderbuffer itself is kept for later targets.
    const buffer = on ? this._depthStencil : null;
    const { FRAMEBUFFER, DEPTH_STENCIL_ATTACHMENT, RENDERBUFFER } = GL;
    gl.framebufferRenderbuffer(FRAMEBUFFER, DEPTH_STENCIL_ATTACHMENT, RENDERBUFFER, buffer);
  }

  private _checkFramebuffer(width: number, height: number): void {
    const status = this.__gl.checkFramebufferStatus(GL.FRAMEBUFFER);
    // An incomplete framebuffer is logged and not thrown, so the target change still goes through.
    if (status === GL.FRAMEBUFFER_COMPLETE) return;
    logError(
      `Error: WContext3D.setRenderToTexture status:${status} width:${width} height:${height}`,
    );
  }

  setViewport(x: number, y: number, width: number, height: number): void {
    // On a texture target y is negated, so 20 becomes -20. On the back buffer it is passed on as
    // it is.
    const originY = this.__renderToTexture ? int(-y) : y;
    if (this.__stateCache.updateViewport(x, originY, width, height)) {
      this.__glState.viewport(x, originY, width, height);
    }
  }

  setScissorRectangle(rectangle: ScissorBox | null): void {
    // Stores the rectangle without touching GL. The next `clear` or `drawTriangles` applies it,
    // and null switches the test off there.
    this.__scissorRectangle = rectangle ? this._scissor : null;
    if (rectangle) {
      this._scissor.x = rectangle.x;
      this._scissor.y = rectangle.y;
      this._scissor.width = rectangle.width;
      this._scissor.height = rectangle.height;
    }
  }

  /**
   * Before whatever it limits, and not earlier: most new targets get a rectangle before that. GL
   * measures from the bottom of the target.
   */
  private __flushScissorRectangle(): void {
    const box = this.__scissorRectangle;
    // `clear` reads this flag afterwards to decide on its second clear.
    this.__scissorTestEnabled = box !== null;
    this.__glState.toggle(GL.SCISSOR_TEST, box !== null);
    if (!box) return;
    const target = this.__renderToTexture;
    const height = target ? target.__size || target.__height : this.backBufferHeight;
    // A box at y 50 with height 100 in a target 600 high starts at GL row 600 - 50 - 100 = 450.
    this.__glState.scissor(box.x, height - box.y - box.height, box.width, box.height);
  }

  /** The browser shows the canvas when the frame's callback returns. A flush before costs 0.1 ms. */
  present(): void {}

  // State

  clear(
    red = 0,
    green = 0,
    blue = 0,
    alpha = 1,
    depth = 1,
    stencil = 0,
    mask = EVERY_BUFFER,
  ): void {
    const gl = this.__gl;
    // GL clears inside the scissor box, so a pending rectangle has to be applied first.
    this.__flushScissorRectangle();
    let buffers = 0;
    // Buffers outside the mask keep both their content and their clear value. With none chosen,
    // `buffers` stays 0 and nothing is cleared.
    if (mask & WContext3DClearMask.COLOR) {
      buffers |= GL.COLOR_BUFFER_BIT;
      this.__glState.clearColor(red, green, blue, alpha);
    }
    if (mask & WContext3DClearMask.DEPTH) {
      buffers |= GL.DEPTH_BUFFER_BIT;
      // The mask holds for clears too.
      this.__glState.depthMask(true);
      gl.clearDepth(depth);
    }
    if (mask & WContext3DClearMask.STENCIL) {
      buffers |= GL.STENCIL_BUFFER_BIT;
      gl.clearStencil(stencil);
    }
    gl.clear(buffers);
    if (this.__workaroundClear && this.__scissorTestEnabled) gl.clear(buffers);
  }

  setColorMask(red: boolean, green: boolean, blue: boolean, alpha: boolean): void {
    this.__gl.colorMask(red, green, blue, alpha);
  }

  setDepthTest(depthMask: boolean, passCompareMode: number): void {
    const cache = this.__stateCache;
    const enabled = this.__backBufferEnableDepthAndStencil;
    if (cache.updateDepthTestEnabled(enabled)) this.__glState.toggle(GL.DEPTH_TEST, enabled);
    if (cache.updateDepthTestMask(depthMask)) this.__glState.depthMask(depthMask);
    // An unknown compare mode throws in `glValue`, unlike in the stencil methods, which fall back
    // to a default.
    if (cache.updateDepthCompareMode(passCompareMode)) {
      this.__glState.depthFunction(glValue(COMPARE_MODES, passCompareMode));
    }
  }

  protected override __updateDepthAndStencilState(): void {
    // Both tests follow the current target: the flag given to `setRenderToTexture` for a texture,
    // the device's own setting for the back buffer.
    const on = this.__renderToTexture
      ? this.__rttDepthAndStencil
      : this.__backBufferEnableDepthAndStencil;
    this.__glState.toggle(GL.DEPTH_TEST, on);
    this.__glState.toggle(GL.STENCIL_TEST, on);
  }

  setCulling(triangleFace: number): void {
    if (!this.__stateCache.updateCullingMode(triangleFace)) return;
    const none = triangleFace === WContext3DTriangleFace.NONE;
    // NONE has no entry in the table and would throw in `glValue`, so it just switches culling
    // off.
    if (!none) this.__glState.cullFace(glValue(CULLED_FACES, triangleFace));
    this.__glState.toggle(GL.CULL_FACE, !none);
  }

  /** The actions hold for both faces. */
  setStencilActions(
    _triangleFace: number = WContext3DTriangleFace.FRONT_AND_BACK,
    compareMode: number = WContext3DCompareMode.ALWAYS,
    bothPass: number = WContext3DStencilAction.KEEP,
    stencilFail: number = WContext3DStencilAction.KEEP,
    depthFail: number = WContext3DStencilAction.KEEP,
  ): void {
    // Remembered because GL takes comparison, reference and read mask in one call, while
    // `setStencilReferenceValue` brings the other two. Either method resends all three.
    this.__stencilCompareMode = compareMode;
    // GL wants the stencil failure first, then the depth failure, then the pass, which is not the
    // order of the parameters. An unknown action counts as KEEP.
    this.__gl.stencilOp(
      STENCIL_ACTIONS[stencilFail] ?? GL.KEEP,
      STENCIL_ACTIONS[depthFail] ?? GL.KEEP,
      STENCIL_ACTIONS[bothPass] ?? GL.KEEP,
    );
    this._sendStencilFunction();
  }

  setStencilReferenceValue(reference: number, readMask = 255, writeMask = 255): void {
    this.__stencilRef = int(reference);
    this.__stencilReadMask = int(readMask);
    this._sendStencilFunction();
    this.__gl.stencilMask(writeMask);
  }

  private _sendStencilFunction(): void {
    // An unknown compare mode becomes EQUAL instead of throwing.
    const comparison = COMPARE_MODES[this.__stencilCompareMode] ?? GL.EQUAL;
    this.__gl.stencilFunc(comparison, this.__stencilRef, this.__stencilReadMask);
  }

  setBlendFactorsSeparate(
    source: number | null,
    destination: number | null,
    equation: number | null,
    sourceAlpha: number | null,
    destinationAlpha: number | null,
    equationAlpha: number | null,
  ): void {
    const cache = this.__stateCache;
    let changed = cache.updateBlendSrcFactor(source);
    // The cache call stands before `|| changed` so that it always runs. The other way round, the
    // first change would short-circuit the rest, and their new values would not reach the cache.
    changed = cache.updateBlendDestFactor(destination) || changed;
    changed = cache.updateBlendEquation(equation) || changed;
    changed = cache.updateBlendSrcFactorAlpha(sourceAlpha) || changed;
    changed = cache.updateBlendDestFactorAlpha(destinationAlpha) || changed;
    changed = cache.updateBlendEquationAlpha(equationAlpha) || changed;
    if (changed) this.__updateBlendFactors();
  }

  private __updateBlendFactors(): void {
    const cache = this.__stateCache;
    const state = this.__glState;
    // A null or 0 factor for source or destination means no blending. Equations and factors in GL
    // stay as they are.
    if (!cache._srcBlendFactor || !cache._destBlendFactor) {
      state.toggle(GL.BLEND, false);
      return;
    }
    const equation = cache._equation ? this.__getGLBlendEquation(cache._equation) : undefined;
    const equationAlpha = cache._equationAlpha
      ? this.__getGLBlendEquation(cache._equationAlpha)
      : undefined;
    // Without a usable colour equation GL keeps both of its equations, even if the alpha one is
    // known. Without a usable alpha equation the colour one serves for both.
    if (equation) state.blendEquations(equation, equationAlpha || equation);
    const source = glValue(BLEND_FACTORS, cache._srcBlendFactor);
    const destination = glValue(BLEND_FACTORS, cache._destBlendFactor);
    // Alpha factors count as a pair: if either is missing, the colour factors serve for alpha too.
    if (cache._srcBlendFactorAlpha && cache._destBlendFactorAlpha) {
      const sourceAlpha = glValue(BLEND_FACTORS, cache._srcBlendFactorAlpha);
      const destinationAlpha = glValue(BLEND_FACTORS, cache._destBlendFactorAlpha);
      state.blendFactors(source, destination, sourceAlpha, destinationAlpha);
    } else state.blendFactors(source, destination, source, destination);
    state.toggle(GL.BLEND, true);
  }

  // Inputs of the shaders

  setProgram(program: WProgram3D): void {
    if (!program) throw new IllegalOperationError();
    // Setting the current program again stops here, so sampler states changed since by
    // `setSamplerStateAt` are kept.
    if (!this.__stateCache.updateProgram3D(program)) return;
    program.apply();
    this.__program = program;
    // The new program may read the same textures with other sampler states, so the units it uses
    // are bound again at the next draw.
    this.__samplerDirty |= program.__samplerUsageMask;
    for (let unit = 0; unit < MAX_SAMPLERS; unit++) {
      // Overwrites the states of all units, so `setSamplerStateAt` has to come after `setProgram`
      // to have an effect.
      this.__samplerStates[unit].copyFrom(program.__getSamplerState(unit));
    }
  }

  setVertexBufferAt(
    index: number,
    buffer: WVertexBuffer3D | null,
    offset = 0,
    format: number = WContext3DVertexBufferFormat.FLOAT_4,
  ): void {
    // A null buffer switches the attribute's array off, and the rest is skipped.
    this.__glState.attributeArray(index, buffer !== null);
    if (!buffer) return;
    // `vertexAttribPointer` records the buffer bound at that moment, so the bind must come first.
    this.__glState.bindBuffer(GL.ARRAY_BUFFER, buffer.__id);
    const size = glValue(FORMAT_SIZES, format);
    const bytes = format === WContext3DVertexBufferFormat.BYTES_4;
    const type = bytes ? GL.UNSIGNED_BYTE : GL.FLOAT;
    // Bytes are normalized, so the shader reads 255 as 1.0. The offset counts 32-bit values: 3
    // becomes byte 12.
    this.__gl.vertexAttribPointer(index, size, type, bytes, buffer.__stride, 4 * offset);
  }

  setSamplerStateAt(unit: number, wrap: number, filter: number, mipFilter: number): void {
    // Everything is checked before anything is stored, so a bad argument leaves the state as it
    // was.
    if (!(unit in this.__samplerStates)) throw new Error("sampler out of range");
    if (!(wrap in WRAP_MODES)) throw new Error("wrap bad enum");
    if (!(filter in ANISOTROPY)) throw new Error("filter bad enum");
    if (!(mipFilter in MIN_FILTERS)) throw new Error("mipfiter bad enum");
    // Storing does not mark the unit. The state is used at the next draw that finds the unit
    // dirty, and `setTextureAt` and `setProgram` do the marking.
    const state = this.__samplerStates[unit];
    state.wrapMode = wrap;
    state.filter = filter;
    state.mipFilter = mipFilter;
  }

  setTextureAt(unit: number, texture: DeviceTexture | null): boolean {
    const changed = this.__samplerTextures[unit] !== texture;
    this.__samplerTextures[unit] = texture;
    // The same texture may come with another sampler state, or as a video with another frame.
    if (changed || texture) this.__samplerDirty |= 1 << unit;
    return changed;
  }

  /** For the `dispose` of textures: takes the texture off its units and deletes its GL object. */
  __deleteTexture(texture: DeviceTexture): void {
    const units = this.__samplerTextures;
    for (let unit = 0; unit < units.length; unit++) {
      // Going through `setTextureAt` marks the unit, so the next draw binds null there. One
      // texture may sit on several units, so the loop goes on after a match.
      if (units[unit] === texture) this.setTextureAt(unit, null);
    }
    this.__glState.deleteTexture(texture.__textureID);
  }

  private __flushSamplerState(): void {
    // Ends as soon as no bit is left. With units 0 and 2 dirty the mask is 5: unit 0 leaves 4,
    // unit 1 is skipped, unit 2 leaves 0.
    for (let unit = 0; this.__samplerDirty !== 0; unit++) {
      const bit = 1 << unit;
      if ((this.__samplerDirty & bit) === 0) continue;
      this.__samplerDirty &= ~bit;
      this._bindUnit(unit, this.__samplerTextures[unit]);
    }
  }

  private _bindUnit(unit: number, texture: DeviceTexture | null): void {
    // GL binds textures to the active unit, so it has to be selected before either bind below.
    if (this.__stateCache.updateActiveTextureSample(unit)) this.__glState.activeUnit(unit);
    if (!texture) {
      this.__glState.bindTexture(GL.TEXTURE_2D, null);
      return;
    }
    this.__glState.bindTexture(texture.__textureTarget, texture.getGLTexture());
    // Must follow the bind, because under WebGL 1 the sampler state is written into whichever
    // texture is bound.
    this.__applySampler(unit, texture);
  }

  // Drawing and reading

  drawTriangles(indices: WIndexBuffer3D, first = 0, triangles = -1): void {
    // Without a program the draw is silently dropped, and pending state waits for the next one.
    if (!this.__program) return;
    this.__flushScissorRectangle();
    this.__flushSamplerState();
    // The scale goes in before `flush`, so that this draw gets the sign that fits the current
    // target.
    this.__program.setPositionScale(this.__positionScaleY);
    this.__program.flush();
    // The default of -1 draws the whole index buffer; 2 triangles take 6 indices.
    const count = triangles === -1 ? indices.__numIndices : 3 * triangles;
    this.__glState.bindBuffer(GL.ELEMENT_ARRAY_BUFFER, indices.__id);
    // GL reads `first` as a byte offset. With indices of 16 bits, starting at index 6 means
    // passing 12.
    this.__gl.drawElements(GL.TRIANGLES, count, indices.__elementType, first);
  }

  copyTarget(texture: DeviceTexture, x: number, y: number, width: number, height: number): void {
    const { TEXTURE_2D } = GL;
    texture.init();
    this.__glState.beginUpload(TEXTURE_2D, texture.__textureID);
    // Copies from the current target into level 0, with the same x and y in both. Rows count from
    // GL's origin, the bottom of the back buffer.
    this.__gl.copyTexSubImage2D(TEXTURE_2D, 0, x, y, x, y, width, height);
    this.__glState.endUpload(TEXTURE_2D);
  }

  drawToBitmapData(bitmap: PixelReceiver | null): void {
    if (!bitmap) return;
    const pixels = this._readPixels(bitmap);
    // The last argument is true for the back buffer and tells the bitmap that the rows come bottom
    // up.
    bitmap.__fromPixels(pixels, bitmap.width, bitmap.height, !this.__renderToTexture);
  }

  drawToBitmapDataPostProcessing(bitmap: PixelReceiver | null): void {
    if (!bitmap) return;
    const pixels = this._readPixels(bitmap);
    bitmap.__updatePixelsPostProcessing(
      pixels,
      bitmap.width,
      bitmap.height,
      !this.__renderToTexture,
    );
  }

  /** The top left of the target; the back buffer's rows come bottom up. */
  private _readPixels(bitmap: PixelReceiver): Uint8Array {
    const { width, height } = bitmap;
    // In a back buffer 600 high, the top 200 rows begin at GL row 400. A texture target was drawn
    // mirrored, so its top is row 0.
    const row = this.__renderToTexture ? 0 : this.backBufferHeight - height;
    const pixels = bitmap.__allocPixels();
    // RGBA bytes take 4 for each pixel, so a bitmap of 10 by 10 needs an array of at least 400.
    this.__gl.readPixels(0, row, width, height, GL.RGBA, GL.UNSIGNED_BYTE, pixels);
    return pixels;
  }

  finish(): void {
    this.__gl.finish();
  }
}

/**
 * Looks up the GL value of a code and throws for an unknown one. The test is for undefined because
 * 0 is a valid GL value, that of `GL.ZERO`.
 */
function glValue(table: CodeTable, code: number): number {
  const value = table[code];
  if (value === undefined) throw new IllegalOperationError();
  return value;
}
