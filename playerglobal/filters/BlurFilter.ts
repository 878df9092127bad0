import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { BitmapFilter } from "./BitmapFilter";
import type { WBlurFilter } from "./WBlurFilter";

/** Radii are in pixels of the object; each is the width of the area that a pixel spreads over. */
export class BlurFilter extends BitmapFilter {
  declare __wfilter: WBlurFilter | null;
  blurX: number;
  blurY: number;
  /** One of `BitmapFilterQuality`. */
  quality: int;

  static {
    register(BlurFilter, "zovir.filters::BlurFilter");
  }

  constructor(blurX: number = 4, blurY: number = 4, quality: int = 1) {
    super();
    this.blurX = Number(blurX);
    this.blurY = Number(blurY);
    this.quality = int(quality);
  }

  override clone(): BitmapFilter {
    return new BlurFilter(this.blurX, this.blurY, this.quality);
  }

  override __init(ctx: WebGLContext2D): void {
    this.__wfilter ??= ctx.filterManager().createBlurFilter();
    this.__wfilter.__set(this);
  }

  /** Radii that differ by less than a pixel are drawn alike. */
  override __getHash(): string {
    const { blurX, blurY, quality, __fixedHash } = this;
    return __fixedHash ?? [Math.round(blurX), Math.round(blurY), quality].join();
  }
}
