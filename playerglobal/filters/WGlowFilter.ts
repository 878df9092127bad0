import { registerFilter } from "./WBitmapFilter";
import { WDropShadowFilter } from "./WDropShadowFilter";

/** A shadow that always lies right behind its object. */
export class WGlowFilter extends WDropShadowFilter {
  static {
    registerFilter(this, "GlowFilter");
  }

  /** It is as bright as it likes: of another pose it would look like arms of its own. */
  override __mayLag(): boolean {
    return false;
  }

  override __setOffset(_distance: number, _angle: number): void {}
}
