import type { Point } from "../../display/geometry/Point";
import type { Rectangle } from "../../display/geometry/Rectangle";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import type { Vector$any } from "../../language/vector/Vector";

/** What a cursor needs of a bitmap. */
export interface CursorFrame {
  readonly rect: Rectangle;
  encode(rect: Rectangle, compressor: object): ByteArray | null;
}

/** The page shows the first frame only, at the browser's own hot spot. */
export class MouseCursorData {
  data: Vector$any<CursorFrame> | null = null;
  frameRate: int = 0;
  hotSpot: Point | null = null;
  /** The first frame as a PNG file; set when the cursor is registered. */
  base64: string | null = null;

  static {
    register(MouseCursorData, "zovir.ui::MouseCursorData");
  }
}
