/*
 * Keeps a kernel, read from bytes into a `ShaderData`, and compiles it for blending on demand. The
 * bytes are parsed as soon as they are set, while the GPU program waits for the first call with a
 * context. Whether the kernel can run is told by the `__ready` flag of the data, which the filters
 * read too.
 */
import type { WProgram3D } from "../../gpu/programs/WProgram3D";
import { AS3Object } from "../../kernel/AS3Object";
import { logError } from "../../kernel/log";
import { register } from "../../kernel/register";
import { as, strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { fragmentText } from "../../render/programs/glsl";
import { BLEND_VERTEX } from "../../render/programs/WGLBlendModeShaders";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { ShaderData } from "./ShaderData";

/** A program for single pixels, given as text: to filter, to fill or to blend with. */
export class Shader extends AS3Object {
  private _data: ShaderData | null = null;
  private _precisionHint: string | null = null;
  private _blendProgram: WProgram3D | null = null;

  static {
    register(this, "zovir.display::Shader");
  }

  constructor(code: ByteArray | null = null) {
    super();
    if (code !== null) this.byteCode = code;
  }

  /** The text of the kernel. */
  set byteCode(code: ByteArray | null) {
    this._data = new ShaderData(strict(code, ByteArray));
  }
  get data(): ShaderData | null {
    return this._data;
  }
  set data(value: ShaderData | null) {
    this._data = strict(value, ShaderData);
  }
  /** Has no effect. */
  get precisionHint(): string | null {
    return this._precisionHint;
  }
  set precisionHint(value: string | null) {
    this._precisionHint = as(value, String);
  }

  /** Null without a kernel that the GPU takes. */
  __blendProgram(ctx: WebGLContext2D): WProgram3D | null {
    // Once compiled, the same program is answered at each call. Empty or damaged kernel data
    // leaves `__ready` off, so the answer is then null.
    if (this._blendProgram !== null || !this._data?.__ready) return this._blendProgram;
    const program = ctx.context().createProgram();
    try {
      const fragment = fragmentText(1, this._data.__fragmentBlendShaderGLSL());
      program.uploadFromGLSL(BLEND_VERTEX, fragment);
      // Kept only after the upload went through, so a program that failed to compile is not handed
      // out.
      this._blendProgram = program;
    } catch (error) {
      logError(error);
      // Turning this off stops a new attempt, and a new report, at each frame; filters that share
      // the data skip the kernel as well.
      this._data.__ready = false;
    }
    return this._blendProgram;
  }
}
