/*
 * Draws the kinds of content that a mask can have into one target bitmap. Each function turns
 * places on the surface into places in the bitmap by taking away (x, y), then hands the drawing to
 * the target. A container passes the same target and corner on to its children through
 * __drawAsMask. The matrix, the colour transform and the rectangle are shared between calls, so a
 * function must set what it uses before it draws.
 */
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import { ColorTransform } from "../geometry/ColorTransform";
import { Drawable } from "../geometry/changes";
import { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { cacheX, cacheY } from "./draw";
import { isHeldByMask } from "./masks";
import { fillMask } from "./maskTexture";

/*
 * Masks are drawn into a bitmap whose upper left corner lies at (x, y) of the surface.
 */

const matrix = new Matrix();
const alpha = new ColorTransform();
const bounds = new Rectangle();

/** Where a mask has a bitmap cache, its alpha counts. */
export function drawMaskCache(
  mask: DisplayObjectInternal,
  target: BitmapData,
  x: number,
  y: number,
): void {
  if (mask._cache === null) return;
  // The cache is only moved, not scaled or turned: with cacheX 50 and x 40 it lands 10 pixels from
  // the left edge.
  matrix.__setTo(1, 0, 0, 1, cacheX(mask) - x, cacheY(mask) - y);
  const color = mask.__createTransform()._colorTransform;
  // Of the mask's colour transform only the alpha is passed on, and null stands for an alpha that
  // changes nothing.
  const faded = color.alphaMultiplier !== 1 || color.alphaOffset !== 0;
  alpha.alphaMultiplier = color.alphaMultiplier;
  alpha.alphaOffset = color.alphaOffset;
  target.__drawWithQuality(mask._cache, matrix, faded ? alpha : null, 1, null, false, null, false);
}

/** For texts: the object draws itself, with its own look. */
export function drawMaskItself(
  mask: DisplayObjectInternal,
  target: BitmapData,
  x: number,
  y: number,
): void {
  matrix.__copyFrom(mask.__getRenderTransform()).__translate(-x, -y);
  target.__drawWithQuality(mask.__external, matrix, null, 1, null, false, null, false);
}

/** For bitmaps and videos: the whole rectangle masks, not its alpha. */
export function drawMaskBounds(
  mask: DisplayObjectInternal,
  target: BitmapData,
  x: number,
  y: number,
): void {
  mask.__getBounds__visible(bounds.__identity(), null);
  fillMask(target, bounds, mask.__getRenderTransform(), x, y);
}

/**
 * Draws from a cache that must exist by now: without commands, or with neither cache set, the
 * graphics add nothing to the mask.
 */
export function drawMaskGraphics(
  mask: DisplayObjectInternal,
  target: BitmapData,
  x: number,
  y: number,
): void {
  const graphics = mask._graphics;
  if (!graphics?.__hasCommands()) return;
  const cache: CacheDisplayObject | null = graphics._cache ?? graphics._suitableCache;
  if (cache === null) return;
  matrix.__copyFrom(mask.__getRenderTransform()).__translate(-x, -y);
  target.__drawCacheDisplayObject(mask.__external, cache, matrix);
}

export function drawMaskChildren(
  mask: DisplayObjectContainerInternal,
  target: BitmapData,
  x: number,
  y: number,
): void {
  for (let i = 0; i < mask._childrenLength; i++) {
    const child = mask._children![i];
    if (child.__disableDraw !== 0 || isHeldByMask(child)) continue;
    if (child.__drawable !== Drawable.EVALUATED) child.__drawAsMask(target, x, y, false);
    // Reached also for a child left undrawn because it is EVALUATED, but not for those skipped
    // above.
    child.__setDirty0();
  }
}
