/*
 * Filters the calls to one WebGL context by comparing each request with a record of the last one
 * and passing on what differs. The records start at GL's own defaults, or at values that no valid
 * request equals, so an instance has to begin with a context nobody has changed yet. A call that
 * goes straight to the context can leave a record stale and a later, needed change unsent.
 * Textures and samplers are recorded per unit; `activeUnit` decides which unit `bindTexture` and
 * the upload pair work on.
 */
import { MAX_SAMPLERS } from "../constants";
import { GL } from "../glCodes";

/**
 * What a GL context was told last, so that only changes are sent. All state of a device goes
 * through here. Textures that upload borrow the active unit between `beginUpload` and `endUpload`.
 */
export class GLState {
  private readonly _switches = new Map<number, boolean>();
  private readonly _flatTextures = new Array<WebGLTexture | null>(MAX_SAMPLERS).fill(null);
  private readonly _cubeTextures = new Array<WebGLTexture | null>(MAX_SAMPLERS).fill(null);
  private readonly _samplers = new Array<WebGLSampler | null>(MAX_SAMPLERS).fill(null);
  private readonly _viewport = new Float64Array(4).fill(-1);
  private readonly _scissor = new Float64Array(4).fill(-1);
  /**
   * Doubles hold a JavaScript number exactly. In a Float32Array 0.1 would come back rounded and
   * differ from the same request each time.
   */
  private readonly _clearColor = new Float64Array(4);
  private readonly _blendFactors = new Int32Array([GL.ONE, GL.ZERO, GL.ONE, GL.ZERO]);
  private readonly _blendEquations = new Int32Array([GL.FUNC_ADD, GL.FUNC_ADD]);
  /** Of vertices and of indices. */
  private _vertices: WebGLBuffer | null = null;
  private _indices: WebGLBuffer | null = null;
  private _unit = 0;
  /**
   * One bit per vertex attribute, set while its array is enabled; GL starts with all of them off.
   */
  private _attributes = 0;
  private _depthMask = true;
  private _depthFunction: number = GL.LESS;
  private _cullFace: number = GL.BACK;
  private _frontFace: number = GL.CCW;

  constructor(private readonly _gl: WebGLRenderingContext) {}

  toggle(capability: number, on: boolean): void {
    // A capability not toggled before reads as undefined, which equals neither true nor false, so
    // its first request goes through even if it repeats GL's default.
    if (this._switches.get(capability) === on) return;
    this._switches.set(capability, on);
    if (on) this._gl.enable(capability);
    else this._gl.disable(capability);
  }

  viewport(x: number, y: number, width: number, height: number): void {
    if (replace(this._viewport, x, y, width, height)) this._gl.viewport(x, y, width, height);
  }

  scissor(x: number, y: number, width: number, height: number): void {
    if (replace(this._scissor, x, y, width, height)) this._gl.scissor(x, y, width, height);
  }

  clearColor(red: number, green: number, blue: number, alpha: number): void {
    if (replace(this._clearColor, red, green, blue, alpha)) {
      this._gl.clearColor(red, green, blue, alpha);
    }
  }

  blendFactors(source: number, destination: number, sourceAlpha: number, destAlpha: number): void {
    if (replace(this._blendFactors, source, destination, sourceAlpha, destAlpha)) {
      this._gl.blendFuncSeparate(source, destination, sourceAlpha, destAlpha);
    }
  }

  blendEquations(colour: number, alpha: number): void {
    const held = this._blendEquations;
    if (held[0] === colour && held[1] === alpha) return;
    held[0] = colour;
    held[1] = alpha;
    this._gl.blendEquationSeparate(colour, alpha);
  }

  depthMask(on: boolean): void {
    if (this._depthMask === on) return;
    this._depthMask = on;
    this._gl.depthMask(on);
  }

  depthFunction(comparison: number): void {
    if (this._depthFunction === comparison) return;
    this._depthFunction = comparison;
    this._gl.depthFunc(comparison);
  }

  cullFace(face: number): void {
    if (this._cullFace === face) return;
    this._cullFace = face;
    this._gl.cullFace(face);
  }

  frontFace(winding: number): void {
    if (this._frontFace === winding) return;
    this._frontFace = winding;
    this._gl.frontFace(winding);
  }

  attributeArray(index: number, on: boolean): void {
    const bit = 1 << index;
    // Index 2 gives bit 4: with `_attributes` at 5 it counts as on, and switching it off flips the
    // record to 1.
    if (((this._attributes & bit) !== 0) === on) return;
    this._attributes ^= bit;
    if (on) this._gl.enableVertexAttribArray(index);
    else this._gl.disableVertexAttribArray(index);
  }

  bindBuffer(target: number, buffer: WebGLBuffer | null): void {
    // Any target but ELEMENT_ARRAY_BUFFER is recorded as the vertex buffer, so ARRAY_BUFFER is the
    // only other one that fits here.
    const isIndices = target === GL.ELEMENT_ARRAY_BUFFER;
    if ((isIndices ? this._indices : this._vertices) === buffer) return;
    if (isIndices) this._indices = buffer;
    else this._vertices = buffer;
    this._gl.bindBuffer(target, buffer);
  }

  /** GL unbinds a deleted buffer. */
  deleteBuffer(buffer: WebGLBuffer | null): void {
    if (this._vertices === buffer) this._vertices = null;
    if (this._indices === buffer) this._indices = null;
    this._gl.deleteBuffer(buffer);
  }

  activeUnit(unit: number): void {
    if (this._unit === unit) return;
    this._unit = unit;
    this._gl.activeTexture(GL.TEXTURE0 + unit);
  }

  /** Binds on the active unit. */
  bindTexture(target: number, texture: WebGLTexture | null): void {
    const bound = this._bound(target);
    if (bound[this._unit] === texture) return;
    bound[this._unit] = texture;
    this._gl.bindTexture(target, texture);
  }

  /** WebGL 2 only. */
  bindSampler(unit: number, sampler: WebGLSampler): void {
    if (this._samplers[unit] === sampler) return;
    this._samplers[unit] = sampler;
    (this._gl as WebGL2RenderingContext).bindSampler(unit, sampler);
  }

  /**
   * Goes past the record, which keeps naming the drawing texture for `endUpload`. Until that call,
   * made with the same target, the active unit must not change, or the old texture is restored on
   * the wrong unit.
   */
  beginUpload(target: number, texture: WebGLTexture | null): void {
    this._gl.bindTexture(target, texture);
  }

  /** Binds again what was bound for drawing, without asking GL for it. */
  endUpload(target: number): void {
    this._gl.bindTexture(target, this._bound(target)[this._unit]);
  }

  /** GL unbinds a deleted texture from every unit; binding it again would be an error. */
  deleteTexture(texture: WebGLTexture | null): void {
    for (let unit = 0; unit < MAX_SAMPLERS; unit++) {
      if (this._flatTextures[unit] === texture) this._flatTextures[unit] = null;
      if (this._cubeTextures[unit] === texture) this._cubeTextures[unit] = null;
    }
    this._gl.deleteTexture(texture);
  }

  private _bound(target: number): (WebGLTexture | null)[] {
    return target === GL.TEXTURE_CUBE_MAP ? this._cubeTextures : this._flatTextures;
  }
}

/**
 * Stores four values and answers whether any of them differed, that is, whether GL must be told.
 * After (0, 0, 4, 4), a request for (0, 0, 8, 4) stores 8 and gives true; the same again gives
 * false.
 */
function replace(
  held: Int32Array | Float64Array,
  a: number,
  b: number,
  c: number,
  d: number,
): boolean {
  if (held[0] === a && held[1] === b && held[2] === c && held[3] === d) return false;
  held[0] = a;
  held[1] = b;
  held[2] = c;
  held[3] = d;
  return true;
}
