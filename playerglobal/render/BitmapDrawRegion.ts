import type { Rectangle } from "../display/geometry/Rectangle";
import { register } from "../kernel/register";
import type { BitmapData } from "./bitmap/BitmapData";

/** A part of a bitmap that serves as a brush. */
export class BitmapDrawRegion {
  static {
    register(this, "zovir.__native.renderer.webgl::BitmapDrawRegion", { plain: true });
  }

  constructor(
    readonly _bitmapData: BitmapData,
    readonly _region: Rectangle,
  ) {}
}
