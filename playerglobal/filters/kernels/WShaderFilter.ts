/*
 * Runs a kernel on the GPU, either as a filter over a source bitmap or to fill a target bitmap.
 * Both ways go through `__setup`, which compiles the kernel if it is new and then loads
 * parameters, image sizes and textures. `fill` sets the coordinates of the first pixel before
 * that, because `__setup` uploads them.
 */
import { WContext3DProgramType } from "../../gpu/constants";
import type { WProgram3D } from "../../gpu/programs/WProgram3D";
import { logError } from "../../kernel/log";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { QUAD_VERTEX } from "../../render/programs/WGLSingleShaders";
import { WebGLContext2D } from "../../render/WebGLContext2D";
import { BlendMode } from "../../swf/consts/BlendMode";
import { put, registerFilter, WBitmapFilter } from "../WBitmapFilter";
import type { Shader } from "./Shader";
import type { ShaderData } from "./ShaderData";
import type { ShaderInput } from "./ShaderInput";

export const imageOf = ({ input }: ShaderInput): BitmapData | null =>
  input instanceof BitmapData ? input : null;

const { FRAGMENT } = WContext3DProgramType;
/**
 * Scratch space for one register, filled anew before each upload.
 */
const vector = new Float32Array(4);

export class WShaderFilter extends WBitmapFilter {
  shader: Shader | null = null;
  /** Kernels choose for themselves how they read. */
  override __smoothing = true;
  /** Coordinates of the first pixel. */
  private _left = 0;
  private _top = 0;
  private _kernel: ShaderData | null = null;
  private _kernelProgram: WProgram3D | null = null;

  static {
    registerFilter(this, "ShaderFilter");
  }

  override __setup(ctx: WebGLContext2D, source: BitmapData): boolean {
    const data = this.shader?.data;
    if (!data?.__ready || !this._prepare(ctx, data)) return false;
    ctx.setProgram(this._kernelProgram);
    for (const { value, __registerIndex } of data._params) {
      put(vector, 0, value[0] ?? 0, value[1] ?? 0, value[2], value[3]);
      ctx.setProgramConstantsFromVector(FRAGMENT, __registerIndex, vector, 1);
    }
    // The source stands in for the first image, whatever that input holds. Two more follow at
    // most, as the program text knows only `fc0` to `fc2` for sizes; parameters start at register
    // 3.
    const images = [source, ...data._inputs.slice(1, 3).map(imageOf)];
    images.forEach((image, i) => {
      const texture = image?.__getTexture();
      if (!texture) return;
      // The kernel's text adds the first pair to the pixel's place and divides by the second pair
      // to reach texture coordinates.
      put(vector, 0, this._left, this._top, texture.__width, texture.__height);
      ctx.setProgramConstantsFromVector(FRAGMENT, i, vector, 1);
    });
    ctx.setSampler1BitmapData(images[1] ?? null);
    ctx.setSampler2BitmapData(images[2] ?? null);
    return true;
  }

  /** Draws every pixel of the bitmap; the upper left one has those coordinates. */
  fill(ctx: WebGLContext2D, target: BitmapData, left: number, top: number): void {
    const image = this.shader?.data?._inputs[0];
    // Without a first image a white one is drawn, so that there is still a quad for the kernel to
    // run on.
    const source =
      (image && imageOf(image)) ?? WebGLContext2D.simpleWhiteBitmapDrawRegion()._bitmapData;
    this._left = left;
    this._top = top;
    ctx.saveAndReset().setRenderToBitmapData(target);
    if (this.__setup(ctx, source)) {
      // Stretches the quad of the source over the whole target: a source 16 wide and a target 64
      // wide give a factor of 4.
      ctx.scale(target.width / source.__usedWidth, target.height / source.__usedHeight);
      ctx.blendMode(BlendMode.DISABLED);
      ctx.drawImage(source, false, true, true, null);
    }
    ctx.restore();
    target.__contentDrawn();
  }

  /** A kernel that the GPU refuses must not stop the frame: it is reported, and not run again. */
  private _prepare(ctx: WebGLContext2D, data: ShaderData): boolean {
    // Building the text also gives the parameters their registers, so `__setup` must call this
    // before it uploads any values.
    if (this._kernel === data) return true;
    const text = data.__fragmentShaderGLSL();
    const program = WBitmapFilter.__compileProgram(ctx.context(), QUAD_VERTEX, text, 1);
    try {
      ctx.__render2D.__setProgram(program);
    } catch (error) {
      logError(error);
      data.__ready = false;
      return false;
    }
    // Remembered only after success; after a failure `__ready` is off and `__setup` stops before
    // it gets here.
    this._kernel = data;
    this._kernelProgram = program;
    return true;
  }
}
