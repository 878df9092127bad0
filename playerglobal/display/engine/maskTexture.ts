import type { BitmapData } from "../../render/bitmap/BitmapData";
import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { Matrix } from "../geometry/Matrix";
import type { Rectangle } from "../geometry/Rectangle";

const SIDE = 16;

let texture: SystemBitmapData | null = null;
const matrix = new Matrix();

/** Draws a solid rectangle of a space into a mask whose upper left corner lies at (x, y). */
export function fillMask(
  target: BitmapData,
  rectangle: Rectangle,
  transform: Matrix,
  x: number,
  y: number,
): void {
  if (texture === null || texture._ctx !== target._ctx) {
    texture = new SystemBitmapData(SystemBitmapData.DISPLAY, SIDE, SIDE, true, 0xff000000);
  }
  matrix
    .__setTo(rectangle.width / SIDE, 0, 0, rectangle.height / SIDE, rectangle.x, rectangle.y)
    .__concat(transform)
    .__translate(-x, -y);
  target.__drawWithQuality(texture, matrix, null, 1, null, false, null, false);
}
