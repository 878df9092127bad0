import { registerFilter } from "./WBitmapFilter";
import { WDropShadowFilter } from "./WDropShadowFilter";

/** A shadow that always lies right behind its object. */
export class WGlowFilter extends WDropShadowFilter {
  static {
    registerFilter(this, "GlowFilter");
  }

  override __setOffset(_distance: number, _angle: number): void {}
}
