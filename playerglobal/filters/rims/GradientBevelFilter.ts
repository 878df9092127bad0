import { register } from "../../kernel/register";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { BitmapFilter } from "../BitmapFilter";
import { GradientGlowFilter, gradientValuesOf } from "./GradientGlowFilter";

/** Raises the object: the middle of the gradient lies on its face, either end along an edge. */
export class GradientBevelFilter extends GradientGlowFilter {
  static {
    register(GradientBevelFilter, "zovir.filters::GradientBevelFilter");
  }

  override clone(): BitmapFilter {
    return new GradientBevelFilter(...gradientValuesOf(this));
  }

  override __init(ctx: WebGLContext2D): void {
    this.__wfilter ??= ctx.filterManager().createGradientBevelFilter();
    this.__wfilter.__set(this);
  }
}
