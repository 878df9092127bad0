import { BitmapData } from "../../render/bitmap/BitmapData";
import { ColorTransform } from "../geometry/ColorTransform";
import { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";

interface Mark {
  readonly tint: ColorTransform;
  readonly corner: number;
}

/** Marks the caches of effects and clipping. */
export const CACHE_MARK: Mark = {
  tint: new ColorTransform(1, 1, 1, 0.25, 0, 0, 255),
  corner: 0xffff0000,
};
/** Marks the rasters of vector drawings. */
export const GRAPHICS_MARK: Mark = {
  tint: new ColorTransform(1, 1, 1, 0.3, 0, 255),
  corner: 0xffffff00,
};

const CORNER_SIZE = 5;

let black: BitmapData | null = null;
const matrix = new Matrix();
const corner = new Rectangle();

/** Tints a cache and its corners, so that it can be told from what is drawn directly. */
export function markCache(mark: Mark, bitmap: BitmapData): void {
  const { _width: width, _height: height } = bitmap;
  if (black === null || black._ctx !== bitmap._ctx) black = new BitmapData(1, 1, true, 0xff000000);
  matrix.__setTo(width, 0, 0, height, 0, 0);
  bitmap.__drawWithQuality(black, matrix, mark.tint, 1, null, false, null, false);
  bitmap.fillRect(corner.__setTo(0, 0, CORNER_SIZE, CORNER_SIZE), mark.corner);
  corner.__setTo(width - CORNER_SIZE, height - CORNER_SIZE, CORNER_SIZE, CORNER_SIZE);
  bitmap.fillRect(corner, mark.corner);
}
