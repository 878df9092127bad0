/*
 * Describes a glow as a drop shadow whose distance is zero, so nearly all behaviour is inherited.
 * `valuesOf` feeds both the copy and the hash, and `__init` passes the present values to a runtime
 * filter that is made once.
 */
import type { int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import type { BitmapFilter } from "./BitmapFilter";
import { DropShadowFilter } from "./DropShadowFilter";

/** In the order of the constructor. */
const valuesOf = (filter: GlowFilter) =>
  [
    filter.color,
    filter.alpha,
    filter.blurX,
    filter.blurY,
    filter.strength,
    filter.quality,
    filter.inner,
    filter.knockout,
    filter.hideObject,
  ] as const;

/** A shadow without distance; that and the angle have no effect. */
export class GlowFilter extends DropShadowFilter {
  static {
    register(GlowFilter, "zovir.filters::GlowFilter");
  }

  constructor(
    color: uint = 0xff0000,
    alpha: number = 1,
    blurX: number = 6,
    blurY: number = 6,
    strength: number = 2,
    quality: int = 1,
    inner: boolean = false,
    knockout: boolean = false,
    hideObject: boolean = false,
  ) {
    super(0, 0, color, alpha, blurX, blurY, strength, quality, inner, knockout, hideObject);
  }

  override clone(): BitmapFilter {
    // The spread relies on `valuesOf` matching the constructor's order; a new parameter belongs at
    // the same place in both.
    return new GlowFilter(...valuesOf(this));
  }

  override __init(ctx: WebGLContext2D): void {
    this.__wfilter ??= ctx.filterManager().createGlowFilter();
    this.__wfilter.__set(this);
  }

  override __getHash(): string {
    // The defaults give "16711680,1,6,6,2,1,false,false,false". Distance and angle are left out,
    // so glows differing only there hash alike.
    return this.__fixedHash ?? valuesOf(this).join();
  }
}
