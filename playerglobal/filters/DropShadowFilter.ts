import { type int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import type { BitmapFilter } from "./BitmapFilter";
import { BlurFilter } from "./BlurFilter";
import type { WDropShadowFilter } from "./WDropShadowFilter";

/** In the order of the constructor. */
const valuesOf = (filter: DropShadowFilter) =>
  [
    filter.distance,
    filter.angle,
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

export class DropShadowFilter extends BlurFilter {
  declare __wfilter: WDropShadowFilter | null;
  distance: number;
  /** In degrees: 0 throws the shadow to the right, 90 down. */
  angle: number;
  color: uint;
  alpha: number;
  strength: number;
  /** The shadow falls into the object, as if that were a hole. */
  inner: boolean;
  /** Cuts the object out of the picture. */
  knockout: boolean;
  /** Shows the shadow alone, also where the object would cover it. */
  hideObject: boolean;

  static {
    register(DropShadowFilter, "zovir.filters::DropShadowFilter");
  }

  constructor(
    distance: number = 4,
    angle: number = 45,
    color: uint = 0,
    alpha: number = 1,
    blurX: number = 4,
    blurY: number = 4,
    strength: number = 1,
    quality: int = 1,
    inner: boolean = false,
    knockout: boolean = false,
    hideObject: boolean = false,
  ) {
    super(blurX, blurY, quality);
    this.distance = Number(distance);
    this.angle = Number(angle);
    this.color = uint(color);
    this.alpha = Number(alpha);
    this.strength = Number(strength);
    this.inner = Boolean(inner);
    this.knockout = Boolean(knockout);
    this.hideObject = Boolean(hideObject);
  }

  override clone(): BitmapFilter {
    return new DropShadowFilter(...valuesOf(this));
  }

  override __init(ctx: WebGLContext2D): void {
    this.__wfilter ??= ctx.filterManager().createDropShadowFilter();
    this.__wfilter.__set(this);
  }

  override __getHash(): string {
    return this.__fixedHash ?? valuesOf(this).join();
  }
}
