import { define } from "../../kernel/definitions";
import { Error } from "../../kernel/errors/Error";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import { logError } from "../../kernel/log";
import { register } from "../../kernel/register";
import { MAX_ATTRIBUTES } from "../constants";
import type { WSamplerState } from "../state/WSamplerState";
import type { WGLContext3D } from "../WGLContext3D";
import { WUniform } from "./WUniform";
import { WUniformMap } from "./WUniformMap";

interface Sampler {
  readonly location: WebGLUniformLocation;
  readonly unit: number;
  readonly size: number;
}

const CONSTANT = /^([vf])c(\d+)/;
/** The companion of a sampler reads the same unit. */
const SAMPLER = /(\d)(_alpha)?$/;

/**
 * A linked pair of shaders. The names in their texts tie them to the device: `va0` … are the
 * vertex attributes, `vc` and `fc` with a number the constants from that register on,
 * `vcPositionScale` the device's position scale, and a sampler ends in the digit of its unit.
 */
export class WProgram3D {
  __samplerUsageMask = 0;
  private _program: WebGLProgram | null = null;
  /** While the program has not been looked at since it was started. */
  private _shaders: readonly WebGLShader[] | null = null;
  private _vertexUniforms = new WUniformMap([]);
  private _fragmentUniforms = new WUniformMap([]);
  private _samplers: Sampler[] = [];
  private _samplersBound = false;
  private _positionScale: WebGLUniformLocation | null = null;
  /** As the program was told last. */
  private _positionScaleY = 0;
  private readonly _samplerStates: (WSamplerState | undefined)[] = [];

  static {
    const native = "zovir.__native.renderer3D";
    register(this, `${native}.shaders::WProgram3D`, { plain: true });
    define(`${native}.webgl.shaders::WGLProgram3D`, this);
    define(`${native}.webgl.webgl20.shaders::WGL20Program3D`, this);
    define(`${native}.webgl.webgl10.shaders::WGL10Program3D`, this);
  }

  constructor(private readonly _device: WGLContext3D) {}

  /** Throws when the shaders do not compile or do not fit together. */
  uploadFromGLSL(vertexText: string, fragmentText: string): void {
    this.startGLSL(vertexText, fragmentText);
    this.__finish();
  }

  /** Lets the GPU's driver compile while scripts go on; the first use waits for it, and throws. */
  startGLSL(vertexText: string, fragmentText: string): void {
    this.dispose();
    const gl = this._device.__gl;
    const program = gl.createProgram();
    const vertex = attachShader(gl, program, gl.VERTEX_SHADER, vertexText);
    const fragment = attachShader(gl, program, gl.FRAGMENT_SHADER, fragmentText);
    for (let at = 0; at < MAX_ATTRIBUTES; at++) {
      if (vertexText.includes(` va${at}`)) gl.bindAttribLocation(program, at, `va${at}`);
    }
    gl.linkProgram(program);
    this._program = program;
    this._shaders = [vertex, fragment];
    this._device.__started.add(this);
  }

  __finish(): void {
    const gl = this._device.__gl;
    const program = this._program!;
    const shaders = this._shaders!;
    this._shaders = null;
    this._device.__started.delete(this);
    // A lost context links nothing; the device reports the loss itself.
    if (!gl.getProgramParameter(program, gl.LINK_STATUS) && !gl.isContextLost()) {
      const error = linkError(gl, program, shaders);
      this.dispose();
      throw error;
    }
    this._findUniforms(program);
  }

  /** Makes the program current. */
  apply(): void {
    if (this._shaders) this.__finish();
    this._device.__gl.useProgram(this._program);
    this._vertexUniforms.markAllDirty();
    this._fragmentUniforms.markAllDirty();
    if (!this._samplersBound) this._bindSamplers();
  }

  setPositionScale(y: number): void {
    if (this._positionScaleY === y || !this._positionScale) return;
    this._positionScaleY = y;
    this._device.__gl.uniform4f(this._positionScale, 1, y, 1, 1);
  }

  markDirty(isVertex: boolean, firstRegister: number, registerCount: number): void {
    const uniforms = isVertex ? this._vertexUniforms : this._fragmentUniforms;
    uniforms.markDirty(firstRegister, registerCount);
  }

  flush(): void {
    this._vertexUniforms.flush();
    this._fragmentUniforms.flush();
  }

  /** A disposed program may be uploaded again. */
  dispose(): void {
    this._device.__gl.deleteProgram(this._program);
    this._program = null;
    this._shaders = null;
    this._device.__started.delete(this);
  }

  /** How the program itself wants a unit sampled, if it says so. */
  __getSamplerState(unit: number): WSamplerState | null {
    return this._samplerStates[unit] ?? null;
  }

  __setSamplerState(unit: number, state: WSamplerState): void {
    this._samplerStates[unit] = state;
  }

  private _findUniforms(program: WebGLProgram): void {
    const gl = this._device.__gl;
    const vertex: WUniform[] = [];
    const fragment: WUniform[] = [];
    this._samplers = [];
    this._samplersBound = false;
    this._positionScale = null;
    this._positionScaleY = 0;
    this.__samplerUsageMask = 0;
    const count: number = gl.getProgramParameter(program, gl.ACTIVE_UNIFORMS) ?? 0;
    for (let index = 0; index < count; index++) {
      const info = gl.getActiveUniform(program, index)!;
      const location = gl.getUniformLocation(program, info.name)!;
      const name = info.name.replace(/\[.*/, "");
      const constant = CONSTANT.exec(name);
      if (name === "vcPositionScale") {
        this._positionScale = location;
      } else if (constant) {
        const isVertex = constant[1] === "v";
        const store = isVertex ? this._device.__vertexConstants : this._device.__fragmentConstants;
        const uniform = new WUniform(gl, location, info, store, Number(constant[2]));
        (isVertex ? vertex : fragment).push(uniform);
      } else if (info.type === gl.SAMPLER_2D || info.type === gl.SAMPLER_CUBE) {
        this._addSampler(name, location, info.size);
      }
    }
    this._vertexUniforms = new WUniformMap(vertex);
    this._fragmentUniforms = new WUniformMap(fragment);
  }

  private _addSampler(name: string, location: WebGLUniformLocation, size: number): void {
    const match = SAMPLER.exec(name);
    if (!match) return;
    const unit = Number(match[1]);
    this._samplers.push({ location, unit, size });
    if (match[2] === undefined) this.__samplerUsageMask |= ((1 << size) - 1) << unit;
  }

  /** A program keeps its samplers' units, so once after linking is enough. */
  private _bindSamplers(): void {
    for (const { location, unit, size } of this._samplers) {
      if (size > 1) throw new IllegalOperationError("!!! TODO: uniform location on webgl");
      this._device.__gl.uniform1i(location, unit);
    }
    this._samplersBound = true;
  }
}

type GL = WGLContext3D["__gl"];

/** The program keeps the shader alive, which goes with it. */
function attachShader(gl: GL, program: WebGLProgram, type: number, text: string): WebGLShader {
  const shader = gl.createShader(type)!;
  gl.shaderSource(shader, text);
  gl.compileShader(shader);
  gl.attachShader(program, shader);
  gl.deleteShader(shader);
  return shader;
}

function linkError(gl: GL, program: WebGLProgram, shaders: readonly WebGLShader[]): Error {
  for (const [index, stage] of ["vertex", "fragment"].entries()) {
    const shader = shaders[index];
    if (gl.getShaderParameter(shader, gl.COMPILE_STATUS)) continue;
    return failure(stage, `Error compiling ${stage} shader: `, gl.getShaderInfoLog(shader));
  }
  return failure("program", "Error linking program: ", gl.getProgramInfoLog(program));
}

function failure(subject: string, message: string, log: string | null): Error {
  if (log) logError(`${subject}: ${log}`);
  return new Error(message + (log ?? ""));
}
