/*
 * Holds the settings of a shadow coloured by a gradient and leaves the drawing to a WebGL filter
 * from the context's manager. `clone` and the hash read the same list of values, so that list must
 * keep the constructor's order and name every setting.
 */
import type { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { as, strict } from "../../kernel/typeTests";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { BitmapFilter } from "../BitmapFilter";
import { BitmapFilterType } from "../constants";
import { DropShadowFilter } from "../DropShadowFilter";

/** In the order of the constructor. */
export const gradientValuesOf = (filter: GradientGlowFilter) =>
  [
    filter.distance,
    filter.angle,
    filter.colors,
    filter.alphas,
    filter.ratios,
    filter.blurX,
    filter.blurY,
    filter.strength,
    filter.quality,
    filter.type,
    filter.knockout,
  ] as const;

/** A shadow in the colours of a gradient. The three lists are the caller's own. */
export class GradientGlowFilter extends DropShadowFilter {
  colors: uint[];
  alphas: number[];
  /** Where the shadow has each colour: 0 at its faintest, 255 where it is full. */
  ratios: number[];
  /** One of `BitmapFilterType`. */
  type: string | null;

  static {
    register(GradientGlowFilter, "zovir.filters::GradientGlowFilter");
  }

  constructor(
    distance: number = 4,
    angle: number = 45,
    colors: uint[] | null = null,
    alphas: number[] | null = null,
    ratios: number[] | null = null,
    blurX: number = 4,
    blurY: number = 4,
    strength: number = 1,
    quality: int = 1,
    type: string | null = BitmapFilterType.INNER,
    knockout: boolean = false,
  ) {
    // White at full alpha: the gradient is looked up by the shadow's alpha alone, and a shadow
    // whose lists differ in length stays white.
    super(distance, angle, 0xffffff, 1, blurX, blurY, strength, quality, false, knockout, true);
    // Null becomes an empty list; without colours the rim is drawn empty.
    this.colors = strict(colors, Array) ?? [];
    this.alphas = strict(alphas, Array) ?? [];
    this.ratios = strict(ratios, Array) ?? [];
    this.type = as(type, String);
  }

  override clone(): BitmapFilter {
    return new GradientGlowFilter(...gradientValuesOf(this));
  }

  override __init(ctx: WebGLContext2D): void {
    // Made once and kept, but given the settings on each call, as they may have changed.
    this.__wfilter ??= ctx.filterManager().createGradientGlowFilter();
    this.__wfilter.__set(this);
  }

  override __getHash(): string {
    // Joining flattens the lists too, so a colour changed in place gives another hash, unless a
    // fixed one is held.
    return this.__fixedHash ?? gradientValuesOf(this).join();
  }
}
