import type { BitmapData } from "../../render/bitmap/BitmapData";
import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import { debugFlags } from "../../render/debugFlags";
import { Dirty } from "../geometry/changes";
import { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";
import { Margins } from "./bounds";
import { isDrawableSize } from "./cacheDetails";
import { addCachedObject } from "./cachedObjects";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { DisplayObjectStats } from "./DisplayObjectStats";
import { CACHE_MARK, markCache } from "./debugMarks";
import { findSharedCache, shareCache, unshareCache } from "./sharedCaches";

/**
 * A container that shows what its tag built, has one frame and draws much is drawn from one texture,
 * which all instances of the tag share. It is made at one pixel of the surface per pixel.
 */

/** From so many children and draw calls on, one texture is the faster way. */
const MANY = 10;
const QUALITY = 1;
/** Whatever is larger has much air between its parts, which have textures anyway. */
const MOST_PIXELS = 2 ** 20;

/** Caches are not made inside others, where they would be drawn only once. */
let building = false;

export function hasContentCache(internal: DisplayObjectInternal): boolean {
  return internal._contentCache !== null || internal._contentCacheSuitable !== null;
}

/** Answers whether the container is drawn from a content cache, which then is up to date. */
export function keepContentCache(
  internal: DisplayObjectContainerInternal,
  scope: number,
  maskMode: number,
): boolean {
  if (building || internal._contentCacheCreating === 1) return false;
  const held = internal._contentCache ?? internal._contentCacheSuitable;
  if (
    internal.__staticContent === 1 &&
    maskMode === 0 &&
    internal.__swfTagUID >= 0 &&
    isOneFrame(internal)
  ) {
    // What is not drawn as it is needs no cache, and keeps the one it has.
    if (scope !== 0) return held !== null;
    if (updateContentCache(internal, held)) return true;
  }
  if (hasContentCache(internal)) releaseContentCache(internal);
  return false;
}

function isOneFrame(internal: DisplayObjectInternal): boolean {
  return internal._totalFrames <= 1 && internal.__swfUID >= 0;
}

function updateContentCache(
  internal: DisplayObjectContainerInternal,
  held: CacheDisplayObject | null,
): boolean {
  // As long as the content is static, so is their number.
  if (!internal.__drawsMuch && !drawsMuch(internal)) return false;
  if (isSliced(internal)) return false;
  const world = internal.__getWorldTransform();
  if (held !== null && isSuitable(held, internal, world)) {
    held.__use();
    return true;
  }
  if (isTooLarge(internal, world)) return false;
  const texture = held === null ? null : releaseContentCache(internal, true);
  const other = findSharedCache(internal, (cache) => isSuitable(cache, internal, world));
  if (other === null) buildContentCache(internal, texture);
  else {
    texture?.dispose();
    internal._contentCacheSuitable = other._contentCache ?? other._contentCacheSuitable;
  }
  shareCache(internal);
  addCachedObject(internal.__external);
  (internal._contentCache ?? internal._contentCacheSuitable)!.__use();
  return true;
}

function isSuitable(cache: CacheDisplayObject, internal: DisplayObjectInternal, world: Matrix) {
  return (
    cache.getType() === 0 &&
    cache.getTagRatio() === internal._currentFrame &&
    cache.isCacheValid(world, QUALITY) === 1
  );
}

/** A texture would take much memory, or end before the content does. */
function isTooLarge(internal: DisplayObjectInternal, world: Matrix): boolean {
  const bounds = internal.__getBounds__visible(Rectangle.__pool.get().__identity(), world);
  const { width, height } = bounds;
  Rectangle.__pool.release(bounds);
  if (width * height > MOST_PIXELS) return true;
  return CacheDisplayObject.largestScale(Math.max(width, height)) < QUALITY;
}

function drawsMuch(internal: DisplayObjectContainerInternal): boolean {
  const stats = DisplayObjectStats.__pool.get().init();
  internal.__stats(stats);
  internal.__drawsMuch = stats.__children + stats.__drawCalls >= MANY;
  DisplayObjectStats.__pool.release(stats);
  return internal.__drawsMuch;
}

/** Nine slices scale each in its own way, which one texture cannot. */
function isSliced(internal: DisplayObjectInternal): boolean {
  const owner = internal._scale9Grid === null ? internal.__above : internal;
  if (!owner?._scale9Grid) return false;
  const { _matrix, _matrixOrig } = owner.__createTransform();
  return !(_matrixOrig ?? _matrix).__hasSkew();
}

function buildContentCache(internal: DisplayObjectContainerInternal, old: BitmapData | null): void {
  const world = internal.__getWorldTransform();
  const cache = new CacheDisplayObject(world, QUALITY);
  const matrix = Matrix.__pool.get().__copyFrom(world, 0);
  const bounds = internal.__getBounds__visible(Rectangle.__pool.get().__identity(), matrix);
  const withDraw = isDrawableSize(bounds.width, bounds.height);
  growByMargins(internal, bounds);
  matrix.__translate(-bounds.x, -bounds.y);
  internal._contentCacheCreating = 1;
  building = true;
  try {
    const texture = textureFor(old, bounds.width, bounds.height);
    if (withDraw) {
      texture.__drawWithQuality(internal.__external, matrix, null, 1, null, false, null, false);
    }
    if (debugFlags.cacheDebug) markCache(CACHE_MARK, texture);
    const fill = cache.createFill();
    fill.setCache(texture, matrix);
    fill.getCacheTransform().__translate(bounds.x, bounds.y);
  } finally {
    building = false;
    internal._contentCacheCreating = 0;
    if (internal._worldTransformInvalid === 0) internal.__setWorldTransformInvalid();
  }
  cache.setTagRatio(internal._currentFrame);
  internal._contentCache = cache;
  internal._dirty = (internal._dirty | Dirty.LOOK) & ~Dirty.CACHE;
  Matrix.__pool.release(matrix);
  Rectangle.__pool.release(bounds);
}

/** Filters of the children draw beyond their bounds; the outermost pixel stays empty. */
function growByMargins(internal: DisplayObjectInternal, bounds: Rectangle): void {
  const margins = internal.__unionFilterBounds(Rectangle.__pool.get().__identity(), Margins.PARTS);
  if (!margins.__isIdentical()) bounds.__appendRect(margins).__inflateCeil(1, 1);
  bounds.__inflateCeil(1, 1);
  Rectangle.__pool.release(margins);
}

function textureFor(old: BitmapData | null, width: number, height: number): BitmapData {
  if (old?.__compareTextureSize(width, height)) return old.__resize(width, height);
  old?.dispose();
  return new SystemBitmapData(SystemBitmapData.DISPLAY, width, height, true, 0);
}

/**
 * Another instance that can use the cache becomes its owner. Otherwise it ends here, and with `keep`
 * its texture is answered for the next one.
 */
export function releaseContentCache(
  internal: DisplayObjectInternal,
  keep = false,
): BitmapData | null {
  const cache = internal._contentCache;
  unshareCache(internal);
  internal._contentCache = null;
  internal._contentCacheSuitable = null;
  if (cache === null) return null;
  const heir = findSharedCache(internal, (other) => other === cache);
  if (heir !== null) {
    heir._contentCache = cache;
    heir._contentCacheSuitable = null;
    return null;
  }
  const textures = cache.dispose(keep);
  return textures?.[0] ?? null;
}
