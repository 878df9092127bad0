import type { Matrix } from "../display/geometry/Matrix";
import type { Rectangle } from "../display/geometry/Rectangle";
import { missing } from "../kernel/missing";
import type { BitmapData } from "../render/BitmapData";
import type { WebGLContext2D } from "../render/WebGLContext2D";

/** Draws what a public filter describes. */
export class WBitmapFilter {
  __replaceContent = false;
  __notImplemented = false;

  /** The rectangle that the output covers, grown in place from the input's. */
  __bounds(rect: Rectangle): Rectangle {
    return rect;
  }
  __boundsDraw(rect: Rectangle): Rectangle {
    return this.__bounds(rect);
  }
  __isIdentical(): boolean {
    return false;
  }
  __apply(
    _ctx: WebGLContext2D,
    _source: BitmapData,
    _notLast: boolean,
    _matrix: Matrix | null,
    _rect: Rectangle | null,
  ): BitmapData {
    return missing("WBitmapFilter.__apply");
  }
}
