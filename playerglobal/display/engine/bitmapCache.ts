/*
 * Renders a display object into a texture of its own, held in `_cache`, and frees that texture
 * again. An update settles size and placement in a details record, obtains a texture of that size,
 * draws the content, then cuts it by scroll rectangle and mask and runs the filters. The steps
 * hand the picture on through `_cache`, which a filter may replace. Cutting and filtering share
 * the scratch rectangle `work` and fill it anew before use.
 */
import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { CacheDisplayObjectDetails } from "../../render/cache/CacheDisplayObjectDetails";
import { debugFlags } from "../../render/debugFlags";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BlendMode } from "../../swf/consts/BlendMode";
import { currentStage } from "../currentStage";
import { Dirty } from "../geometry/changes";
import { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";
import { Margins, scaleFilter } from "./bounds";
import { cacheDetailsOf } from "./cacheDetails";
import { addCachedObject } from "./cachedObjects";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { CACHE_MARK, markCache } from "./debugMarks";
import { drawMask } from "./masks";
import { fillMask } from "./maskTexture";

const identity = new Matrix();
const work = new Rectangle();

/** Draws an object into its own texture, with its mask, its scroll window and its filters. */
export function updateBitmapCache(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  fresh: CacheDisplayObjectDetails | null,
): void {
  internal._cacheCreating = 1;
  try {
    internal._cacheDetails ??= CacheDisplayObjectDetails.__pool.get();
    // Copied, because `cacheDetailsOf` answers one shared record that its next call overwrites.
    const details = internal._cacheDetails.__copyFrom(fresh ?? cacheDetailsOf(internal, ctx));
    if (internal._cache === null) addCachedObject(internal.__external);
    internal._cache = textureFor(internal._cache, details);
    if (details.withDraw) drawInto(internal, ctx, details);
    internal.__mask?.__internal.__setDirty0();
    if (debugFlags.cacheDebug) markCache(CACHE_MARK, internal._cache);
  } finally {
    internal._cacheCreating = 0;
    // While it was drawn, the object's transforms went without its own scrolling.
    if (internal._worldTransformInvalid === 0) internal.__setWorldTransformInvalid();
  }
  // When the drawing throws, this line is not reached and the CACHE bit stays as it was.
  internal._dirty = (internal._dirty | Dirty.LOOK) & ~Dirty.CACHE;
}

function textureFor(
  old: DisplayObjectInternal["_cache"],
  { w, h, withFilters }: CacheDisplayObjectDetails,
): NonNullable<DisplayObjectInternal["_cache"]> {
  if (!withFilters && old?.__compareTextureSize(w, h)) return old.__resize(w, h);
  old?.dispose();
  // Filters give new bitmaps, and their source goes back to the pool.
  if (withFilters) return SystemBitmapData.__popBuffer(w, h, true);
  return new SystemBitmapData(SystemBitmapData.DISPLAY, w, h, true, 0);
}

function drawInto(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  details: CacheDisplayObjectDetails,
): void {
  const { drawMatrix, clipRect, withFilters, withMask, withCrop } = details;
  const cache = internal._cache!;
  cache.__drawWithQuality(internal.__external, drawMatrix, null, 1, clipRect, false, null, false);
  // With masking layer 1 the mask cuts the finished effect; otherwise the filters work on the cut
  // picture, so a shadow follows the masked outline. The crop moves along with the mask, as
  // `cutOut` does both.
  const filtersFirst = withMask && internal.__mask!.__internal.__maskingLayer === 1;
  if (withFilters && filtersFirst) applyFilters(internal, ctx, details);
  if (withMask || withCrop) cutOut(internal, details);
  if (withFilters && !filtersFirst) applyFilters(internal, ctx, details);
}

/** Leaves of the cache what the scroll rectangle and the mask let through. */
function cutOut(internal: DisplayObjectInternal, details: CacheDisplayObjectDetails): void {
  const { w, h, px, py, fractionDX, fractionDY, withCrop, withMask } = details;
  // The texture's origin in world pixels, with the fraction that `alignToPixels` moved it by: 12
  // and 0.25 give 12.25.
  const x = details.tx + fractionDX;
  const y = details.ty + fractionDY;
  if (withCrop) {
    const buffer = SystemBitmapData.__popBuffer(w, h, true);
    const { width, height } = internal._scrollRect!;
    work.__setTo(0, 0, width, height);
    fillMask(buffer, work, details.cacheWorldTransform, x, y);
    multiplyAlpha(internal, buffer);
  }
  if (withMask) {
    const buffer = SystemBitmapData.__popBuffer(w, h, true);
    const mask = internal.__mask!.__internal;
    const ownCache = internal._cacheAsBitmap && mask._cacheAsBitmap && mask.__maskingLayer === 0;
    // `maskBounds` adds px and py to reach world pixels, so they come off again to place the mask:
    // an x of 30 with a px of 10 gives 20.
    drawMask(mask, buffer, x - px, y - py, ownCache);
    multiplyAlpha(internal, buffer);
  }
}

/**
 * The cache's alpha is multiplied by the buffer's: 0.5 and 0.5 leave 0.25, so crop and mask add up
 * when both apply. The buffer is freed here, and the caller must not use it afterwards.
 */
function multiplyAlpha(internal: DisplayObjectInternal, buffer: SystemBitmapData): void {
  internal._cache!.__drawWithQuality(buffer, null, null, BlendMode.ALPHA, null, false, null, false);
  buffer.dispose();
}

/** All that was drawn, not just the part in view: the object may move, and keeps its texture then. */
function placeContent(internal: DisplayObjectInternal, details: CacheDisplayObjectDetails): void {
  const { localRect, cacheWorldTransform, tx, ty, fractionDX, fractionDY } = details;
  localRect.__transform(work, cacheWorldTransform);
  // From world pixels to those of the texture: content at 50 in a texture that begins at 40 starts
  // at 10.
  work.__offset(-tx - fractionDX, -ty - fractionDY);
  if (internal._scrollRect === null) {
    const margins = Rectangle.__pool.get().__identity();
    // The object's own filters are left out, since `applyFilters` widens the rectangle by them one
    // at a time.
    work.__appendRect(internal.__unionFilterBounds(margins, Margins.PARTS));
    Rectangle.__pool.release(margins);
  }
  work.__inflateCeil(0, 0);
}

function applyFilters(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  details: CacheDisplayObjectDetails,
): void {
  const filters = internal.__filtersPure!;
  const stage = currentStage.current;
  const matrix = stage === null ? identity : stage.__internal.__matrix;
  placeContent(internal, details);
  for (let i = 0; i < filters.length; i++) {
    const filter = filters[i];
    const source = internal._cache!;
    filter.__init(ctx);
    scaleFilter(filter, details.cacheWorldTransform);
    const result = filter.__apply(ctx, source, i < filters.length - 1, matrix, work);
    filter.__bounds(work);
    internal._cache = result;
    // A filter may answer its source; freeing it then would free the picture just stored.
    if (result !== source) source.dispose();
  }
}

/**
 * The object stays in the registry of cache holders; a later sweep drops it if it has no other
 * cache.
 */
export function releaseBitmapCache(internal: DisplayObjectInternal): void {
  internal._cache?.dispose();
  internal._cache = null;
  internal._dirty &= ~Dirty.CACHE;
}
