import { define } from "../../kernel/definitions";
import { register } from "../../kernel/register";
import { GL } from "../glCodes";
import type { ConstantStore } from "../WContext3D";

type Context = WebGL2RenderingContext;

interface Kind {
  /** Constant registers that one element covers. */
  readonly registers: number;
  /** Floats that one element takes. */
  readonly floats: number;
  readonly send: (gl: Context, at: WebGLUniformLocation, data: Float32Array, n: number) => void;
}

const kind = (registers: number, floats: number, send: Kind["send"]): Kind => ({
  registers,
  floats,
  send,
});

/** A context of WebGL 1 ignores the last two arguments. */
const VEC4 = kind(1, 4, (gl, at, data, n) => gl.uniform4fv(at, data, 0, n));
const KINDS: ReadonlyMap<number, Kind> = new Map([
  [GL.FLOAT, kind(1, 1, (gl, at, data, n) => gl.uniform1fv(at, data, 0, n))],
  [GL.FLOAT_VEC2, kind(1, 2, (gl, at, data, n) => gl.uniform2fv(at, data, 0, n))],
  [GL.FLOAT_VEC3, kind(1, 3, (gl, at, data, n) => gl.uniform3fv(at, data, 0, n))],
  [GL.FLOAT_VEC4, VEC4],
  [GL.FLOAT_MAT2, kind(2, 4, (gl, at, data, n) => gl.uniformMatrix2fv(at, false, data, 0, n))],
  [GL.FLOAT_MAT3, kind(3, 9, (gl, at, data, n) => gl.uniformMatrix3fv(at, false, data, 0, n))],
  [GL.FLOAT_MAT4, kind(4, 16, (gl, at, data, n) => gl.uniformMatrix4fv(at, false, data, 0, n))],
]);

/** A uniform that shows constant registers of the device. */
export class WUniform {
  /** To be sent before the next draw. */
  isDirty = true;
  readonly regCount: number;
  private readonly _kind: Kind;
  private readonly _length: number;
  /** The uniform's own part of a plain store; blocks of an optimised one change. */
  private readonly _view: Float32Array | null;

  static {
    register(this, "zovir.__native.renderer3D.shaders::WUniform", { plain: true });
    define("zovir.__native.renderer3D.webgl.shaders::WGLUniform", this);
  }

  constructor(
    private readonly _gl: WebGLRenderingContext | WebGL2RenderingContext,
    readonly location: WebGLUniformLocation,
    { type, size }: WebGLActiveInfo,
    private readonly _store: ConstantStore,
    readonly regIndex: number,
  ) {
    this._kind = KINDS.get(type) ?? VEC4;
    this.regCount = this._kind.registers * size;
    this._length = this._kind.floats * size;
    const first = 4 * regIndex;
    this._view =
      _store instanceof Float32Array ? _store.subarray(first, first + this._length) : null;
  }

  /** Sends the registers; those that nobody has written yet stay as they are on the GPU. */
  flush(): void {
    const data = this._view ?? this._block();
    if (data === undefined) return;
    this._kind.send(this._gl as Context, this.location, data, Math.min(this._length, data.length));
  }

  private _block(): Float32Array | undefined {
    const block = (this._store as (Float32Array | undefined)[])[4 * this.regIndex];
    // WebGL 1 cannot send a part of an array, and refuses more than the uniform takes.
    const tooLong = block !== undefined && block.length > this._length;
    return tooLong && !("bindSampler" in this._gl) ? block.subarray(0, this._length) : block;
  }
}
