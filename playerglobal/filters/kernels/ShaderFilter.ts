/*
 * Describes a filter by its shader and leaves the drawing to a `WShaderFilter`, which `__init`
 * makes from the context and keeps. The hash tells whether a result drawn earlier still fits, so
 * it must cover whatever the kernel reads.
 */
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BitmapFilter } from "../BitmapFilter";
import { Shader } from "./Shader";
import { imageOf, type WShaderFilter } from "./WShaderFilter";

/** Runs a kernel over the picture, which is its first image. */
export class ShaderFilter extends BitmapFilter {
  declare __wfilter: WShaderFilter | null;
  /** Shared with copies. */
  shader: Shader | null;
  /** These four have no effect. */
  bottomExtension: int = 0;
  leftExtension: int = 0;
  rightExtension: int = 0;
  topExtension: int = 0;

  static {
    register(ShaderFilter, "zovir.filters::ShaderFilter");
  }

  constructor(shader: Shader | null = null) {
    super();
    this.shader = strict(shader, Shader);
  }

  override clone(): BitmapFilter {
    return new ShaderFilter(this.shader);
  }

  override __init(ctx: WebGLContext2D): void {
    // The GPU side is made once, but the shader is handed over each time, since the public field
    // may have changed.
    this.__wfilter ??= ctx.filterManager().createShaderFilter();
    this.__wfilter.shader = this.shader;
  }

  override __getHash(): string {
    const data = this.shader?.data;
    if (!data?.__ready) return "";
    const images = data._inputs.map(imageOf);
    // Values and image versions are written out because parameters and bitmaps can change in place
    // while the shader stays the same object.
    return (
      this.__fixedHash ??
      [
        this.bottomExtension,
        this.leftExtension,
        this.rightExtension,
        this.topExtension,
        ...data._params.map((parameter) => parameter.value),
        ...images.map((image) => `${image?._uid}/${image?._version}`),
        data.__text,
      ].join()
    );
  }
}
