import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { CacheDisplayObjectDetails } from "../../render/cache/CacheDisplayObjectDetails";
import { debugFlags } from "../../render/debugFlags";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BlendMode } from "../../swf/consts/BlendMode";
import { currentStage } from "../currentStage";
import { Dirty } from "../geometry/changes";
import { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";
import { scaleFilter } from "./bounds";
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
  twin: DisplayObjectInternal,
  ctx: WebGLContext2D,
  fresh: CacheDisplayObjectDetails | null,
): void {
  twin._cacheCreating = 1;
  try {
    twin._cacheDetails ??= CacheDisplayObjectDetails.__pool.get();
    const details = twin._cacheDetails.__copyFrom(fresh ?? cacheDetailsOf(twin, ctx));
    if (twin._cache === null) addCachedObject(twin.__external);
    twin._cache = textureFor(twin._cache, details);
    if (details.withDraw) drawInto(twin, ctx, details);
    twin.__mask?.__internal.__setDirty0();
    if (debugFlags.cacheDebug) markCache(CACHE_MARK, twin._cache);
  } finally {
    twin._cacheCreating = 0;
    // While it was drawn, the object's transforms went without its own scrolling.
    if (twin._worldTransformInvalid === 0) twin.__setWorldTransformInvalid();
  }
  twin._dirty = (twin._dirty | Dirty.LOOK) & ~Dirty.CACHE;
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
  twin: DisplayObjectInternal,
  ctx: WebGLContext2D,
  details: CacheDisplayObjectDetails,
): void {
  const { drawMatrix, clipRect, withFilters, withMask, withCrop } = details;
  const cache = twin._cache!;
  cache.__drawWithQuality(twin.__external, drawMatrix, null, 1, clipRect, false, null, false);
  const filtersFirst = withMask && twin.__mask!.__internal.__maskingLayer === 1;
  if (withFilters && filtersFirst) applyFilters(twin, ctx, details);
  if (withMask || withCrop) cutOut(twin, details);
  if (withFilters && !filtersFirst) applyFilters(twin, ctx, details);
}

/** Leaves of the cache what the scroll rectangle and the mask let through. */
function cutOut(twin: DisplayObjectInternal, details: CacheDisplayObjectDetails): void {
  const { w, h, px, py, fractionDX, fractionDY, withCrop, withMask } = details;
  const x = details.tx + fractionDX;
  const y = details.ty + fractionDY;
  if (withCrop) {
    const buffer = SystemBitmapData.__popBuffer(w, h, true);
    const { width, height } = twin._scrollRect!;
    work.__setTo(0, 0, width, height);
    fillMask(buffer, work, details.cacheWorldTransform, x, y);
    multiplyAlpha(twin, buffer);
  }
  if (withMask) {
    const buffer = SystemBitmapData.__popBuffer(w, h, true);
    const mask = twin.__mask!.__internal;
    const ownCache = twin._cacheAsBitmap && mask._cacheAsBitmap && mask.__maskingLayer === 0;
    drawMask(mask, buffer, x - px, y - py, ownCache);
    multiplyAlpha(twin, buffer);
  }
}

function multiplyAlpha(twin: DisplayObjectInternal, buffer: SystemBitmapData): void {
  twin._cache!.__drawWithQuality(buffer, null, null, BlendMode.ALPHA, null, false, null, false);
  buffer.dispose();
}

function applyFilters(
  twin: DisplayObjectInternal,
  ctx: WebGLContext2D,
  details: CacheDisplayObjectDetails,
): void {
  const { necessaryRect, cacheTransform, globalRect, fractionDX, fractionDY } = details;
  const filters = twin.__filtersPure!;
  const stage = currentStage.current;
  const matrix = stage === null ? identity : stage.__internal.__matrix;
  work
    .__copyFrom(necessaryRect)
    .__offset(
      globalRect.x + fractionDX - cacheTransform.tx,
      globalRect.y + fractionDY - cacheTransform.ty,
    );
  for (let i = 0; i < filters.length; i++) {
    const filter = filters[i];
    const source = twin._cache!;
    filter.__init(ctx);
    scaleFilter(filter, details.cacheWorldTransform);
    const result = filter.__apply(ctx, source, i < filters.length - 1, matrix, work);
    filter.__bounds(work);
    twin._cache = result;
    if (result !== source) source.dispose();
  }
}

export function releaseBitmapCache(twin: DisplayObjectInternal): void {
  twin._cache?.dispose();
  twin._cache = null;
  twin._dirty &= ~Dirty.CACHE;
}
