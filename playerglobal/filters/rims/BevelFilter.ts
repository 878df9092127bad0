/*
 * Describes a bevel by building on the drop shadow: the highlight takes the place of the shadow's
 * colour, and a second colour and alpha are kept for the opposite edge. `valuesOf` feeds both
 * `clone` and `__getHash`, so its order must match the constructor's, and a new property has to be
 * added there to be copied and noticed.
 */
import { type int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { as } from "../../kernel/typeTests";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { BitmapFilter } from "../BitmapFilter";
import { BitmapFilterType } from "../constants";
import { DropShadowFilter } from "../DropShadowFilter";

/** In the order of the constructor. */
const valuesOf = (filter: BevelFilter) =>
  [
    filter.distance,
    filter.angle,
    filter.highlightColor,
    filter.highlightAlpha,
    filter.shadowColor,
    filter.shadowAlpha,
    filter.blurX,
    filter.blurY,
    filter.strength,
    filter.quality,
    filter.type,
    filter.knockout,
    filter.hideObject,
  ] as const;

/** Raises the object: one edge in the light, the opposite one in shadow. */
export class BevelFilter extends DropShadowFilter {
  highlightColor: uint;
  highlightAlpha: number;
  shadowColor: uint;
  shadowAlpha: number;
  /** One of `BitmapFilterType`. */
  type: string | null;

  static {
    register(BevelFilter, "zovir.filters::BevelFilter");
  }

  constructor(
    distance: number = 4,
    angle: number = 45,
    highlightColor: uint = 0xffffff,
    highlightAlpha: number = 1,
    shadowColor: uint = 0,
    shadowAlpha: number = 1,
    blurX: number = 4,
    blurY: number = 4,
    strength: number = 1,
    quality: int = 1,
    type: string | null = BitmapFilterType.INNER,
    knockout: boolean = false,
    hideObject: boolean = false,
  ) {
    // Only the inner type sets the parent's flag; the others, null included, pass false.
    const inner = type === BitmapFilterType.INNER;
    super(
      distance,
      angle,
      highlightColor,
      highlightAlpha,
      blurX,
      blurY,
      strength,
      quality,
      inner,
      knockout,
      hideObject,
    );
    // Read back from the parent, so these hold the values as it stored them.
    this.highlightColor = this.color;
    this.highlightAlpha = this.alpha;
    this.shadowColor = uint(shadowColor);
    this.shadowAlpha = Number(shadowAlpha);
    this.type = as(type, String);
  }

  override clone(): BitmapFilter {
    return new BevelFilter(...valuesOf(this));
  }

  override __init(ctx: WebGLContext2D): void {
    this.__wfilter ??= ctx.filterManager().createBevelFilter();
    // Runs at each call, not just when the counterpart is made, to hand over properties changed
    // since.
    this.__wfilter.__set(this);
  }

  override __getHash(): string {
    // A fixed hash takes precedence, and later changes then don't alter the result.
    return this.__fixedHash ?? valuesOf(this).join();
  }
}
