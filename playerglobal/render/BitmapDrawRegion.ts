import type { Rectangle } from "../display/geometry/Rectangle";
import type { BitmapData } from "./BitmapData";

/** A part of a bitmap that serves as a brush. */
export class BitmapDrawRegion {
  constructor(
    readonly _bitmapData: BitmapData,
    readonly _region: Rectangle,
  ) {}
}
