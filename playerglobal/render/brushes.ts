import { Rectangle } from "../display/geometry/Rectangle";
import { BitmapDrawRegion } from "./BitmapDrawRegion";
import { BitmapData } from "./bitmap/BitmapData";
import type { WebGLContext2D } from "./WebGLContext2D";

const WHITE_SIDE = 16;
const DISC_RADIUS = 14;
/** Transparent pixels around the disc, for its soft edge. */
const DISC_MARGIN = 2;

/** What rectangles and lines are drawn with: one pixel, far from the edges of its bitmap. */
export function makeWhiteRegion(ctx: WebGLContext2D): BitmapDrawRegion {
  const bitmap = new BitmapData(WHITE_SIDE, WHITE_SIDE);
  const middle = WHITE_SIDE / 2;
  return inAtlas(ctx, new BitmapDrawRegion(bitmap, new Rectangle(middle, middle, 1, 1)));
}

export function makeDiscRegion(ctx: WebGLContext2D): BitmapDrawRegion {
  const side = 2 * (DISC_RADIUS + DISC_MARGIN);
  const bitmap = new BitmapData(side, side, true, 0);
  const pixels = bitmap.__beginModifyPixels();
  for (let at = 0; at < side * side; at++) {
    const x = (at % side) + 0.5 - side / 2;
    const y = Math.floor(at / side) + 0.5 - side / 2;
    const covered = Math.min(Math.max(DISC_RADIUS + 0.5 - Math.hypot(x, y), 0), 1);
    pixels.fill(Math.round(255 * covered), 4 * at, 4 * at + 4);
  }
  bitmap.__endModifyPixels();
  const region = new Rectangle(DISC_MARGIN, DISC_MARGIN, 2 * DISC_RADIUS, 2 * DISC_RADIUS);
  return inAtlas(ctx, new BitmapDrawRegion(bitmap, region));
}

/** Kept there for good, so that plain shapes never end a batch. */
function inAtlas(ctx: WebGLContext2D, brush: BitmapDrawRegion): BitmapDrawRegion {
  ctx.addImageToAtlas(brush._bitmapData, true);
  return brush;
}
