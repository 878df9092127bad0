import type { BitmapData } from "../../render/bitmap/BitmapData";
import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import { CacheDisplayObject9Grid } from "../../render/cache/CacheDisplayObject9Grid";
import { debugFlags } from "../../render/debugFlags";
import type { CommandList } from "../../render/vector/CommandList";
import { rasterise } from "../../render/vector/rasterise";
import { ShapeCoverage } from "../../render/vector/ShapeCoverage";
import { SimpleGraphics } from "../../render/vector/SimpleGraphics";
import { addCachedObject } from "../engine/cachedObjects";
import type { DisplayObjectInternal } from "../engine/DisplayObjectInternal";
import { GRAPHICS_MARK, markCache } from "../engine/debugMarks";
import { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";
import type { Graphics } from "./Graphics";
import { layToRest, wake } from "./restingRasters";

/**
 * The pictures that drawings are shown from: quads and lines where the drawing is simple enough,
 * else a raster for about the scale at which it is shown. All drawings of one list share them.
 */

/** In pixels; a line may be flat in one direction. */
const SMALLEST = 0.05;
const PLAIN = 0;
const SLICED = 1;

const matrix = new Matrix();
const bounds = new Rectangle();

export function requestCache(
  graphics: Graphics,
  owner: DisplayObjectInternal,
  world: Matrix,
  maskMode: number | null,
): CacheDisplayObject | null {
  graphics.__consumePendingTag();
  const list = graphics.__list;
  list.checkBitmaps();
  list.addBoundsTo(bounds.__identity(), matrix.__copyFrom(world, 0));
  if (!(bounds.width >= SMALLEST || bounds.height >= SMALLEST)) {
    graphics.__disposeCache(false);
    return null;
  }
  if (maskMode !== null && maskMode !== graphics._maskMode) {
    graphics._maskMode = maskMode;
    graphics._dirty = true;
  }
  const gridOwner = gridOwnerOf(owner);
  const type = gridOwner === null ? PLAIN : SLICED;
  const quality = qualityOf(list, world, gridOwner);
  const held = graphics._cache ?? graphics._suitableCache;
  // Who only asks what it covers does not have it drawn anew.
  const mayStay = !graphics._isForMotion || maskMode === null || isMoving(owner);
  if (held !== null && mayStay && serves(held, graphics, world, quality, type)) return held.__use();
  const cache =
    findShared(graphics, owner, world, quality, type) ?? build(graphics, world, quality, type);
  if (!cache._simplified) addCachedObject(owner.__external);
  return cache.__use();
}

/** For the bounds under the world transform; whatever the scale, the raster fits into a texture. */
function qualityOf(
  list: CommandList,
  world: Matrix,
  gridOwner: DisplayObjectInternal | null,
): number {
  const { width, height } = bounds;
  const quality = CacheDisplayObject.calcQualityScale(width, height);
  if (gridOwner === null) {
    const side = Math.max(width, height) + 2 * overshootOf(list, world);
    return Math.min(quality, CacheDisplayObject.largestScale(side));
  }
  const side = Math.max(list.bounds.width, list.bounds.height);
  return Math.min(quality * stretchOf(world, gridOwner), CacheDisplayObject.largestScale(side));
}

/** The object, or the one above it, whose borders keep their size when it is scaled. */
function gridOwnerOf(owner: DisplayObjectInternal): DisplayObjectInternal | null {
  const above = owner._scale9Grid === null ? owner.__above : owner;
  if (!above?._scale9Grid) return null;
  return ownMatrix(above).__hasSkew() ? null : above;
}

function ownMatrix(internal: DisplayObjectInternal): Matrix {
  const { _matrix, _matrixOrig } = internal.__createTransform();
  return _matrixOrig ?? _matrix;
}

/** How much larger the object is shown than its own scale makes it. */
function stretchOf(world: Matrix, gridOwner: DisplayObjectInternal): number {
  const own = ownMatrix(gridOwner);
  return Math.max(
    world.__getAbsoluteScaleX() / (own.__getAbsoluteScaleX() || 1),
    world.__getAbsoluteScaleY() / (own.__getAbsoluteScaleY() || 1),
  );
}

/** On the target that it is drawn into; then it is drawn smoothly. */
function isMoving(owner: DisplayObjectInternal): boolean {
  for (let at: DisplayObjectInternal | null = owner; at !== null; at = at.__above) {
    if (at._cacheCreating === 1 || at._contentCacheCreating === 1) return false;
    if (at.__matrixAnim > 1) return true;
  }
  return false;
}

function serves(
  cache: CacheDisplayObject,
  graphics: Graphics,
  world: Matrix,
  quality: number,
  type: number,
): boolean {
  return (
    cache._revision === graphics.__list.revision &&
    cache._maskMode === graphics._maskMode &&
    cache.getType() === type &&
    !(cache._simplified && graphics._renderingMode === "quality") &&
    cache.isCacheValid(world, quality) === 1
  );
}

function findShared(
  graphics: Graphics,
  owner: DisplayObjectInternal,
  world: Matrix,
  quality: number,
  type: number,
): CacheDisplayObject | null {
  const held = graphics._cache ?? graphics._suitableCache;
  let found: CacheDisplayObject | null = null;
  let isForMotion = false;
  for (const cache of graphics.__list.caches) {
    if (!serves(cache, graphics, world, quality, type) || cache.isCoarse(world, quality)) continue;
    // One that nobody else shows was made for another pose: at rest it would look soft for ever.
    const isFree = cache._users === (cache === held ? 1 : 0);
    isForMotion = isFree && !cache.isMadeFor(world);
    if (isForMotion && !isMoving(owner)) continue;
    found = cache;
    if (!isForMotion) break;
  }
  if (found === null) return null;
  giveUpCache(graphics, false, true);
  graphics._suitableCache = found;
  graphics._isForMotion = isForMotion;
  found._users++;
  wake(found);
  return found;
}

function build(
  graphics: Graphics,
  world: Matrix,
  quality: number,
  type: number,
): CacheDisplayObject {
  const old = giveUpCache(graphics, true, true);
  const simple =
    type === PLAIN && graphics._renderingMode !== "quality" ? simplify(graphics) : null;
  const cache = simple ?? makeRaster(graphics, world, quality, type, old);
  if (old !== null) for (const texture of old) texture.dispose();
  cache._revision = graphics.__list.revision;
  cache._maskMode = graphics._maskMode;
  cache._users = 1;
  cache.setTagRatio(graphics.__list.tagRatio);
  graphics.__list.caches.push(cache);
  graphics._cache = cache;
  return cache;
}

function simplify(graphics: Graphics): CacheDisplayObject | null {
  const cache = new CacheDisplayObject(null, 1);
  cache._simplified = true;
  if (SimpleGraphics.simplifyGraphics(graphics.__list, cache, graphics._maskMode)) return cache;
  cache.dispose(false);
  return null;
}

/** Takes a texture that fits out of the list of old ones. */
function makeRaster(
  graphics: Graphics,
  world: Matrix,
  quality: number,
  type: number,
  old: BitmapData[] | null,
): CacheDisplayObject {
  const list = graphics.__list;
  const sliced = type === SLICED;
  const cache = sliced
    ? new CacheDisplayObject9Grid(quality)
    : new CacheDisplayObject(world, quality);
  // Belongs to the coverage below.
  const toTexture = new Matrix();
  if (!sliced) toTexture.__copyFrom(world, 0);
  toTexture.__scale(quality, quality);
  list.addBoundsTo(bounds.__identity(), toTexture);
  if (!sliced) growBounds(list, toTexture);
  toTexture.__translate(-bounds.x, -bounds.y);
  const width = Math.max(Math.ceil(bounds.width), 1);
  const height = Math.max(Math.ceil(bounds.height), 1);
  const texture = textureFor(old, width, height);
  rasterise(texture, list, toTexture, graphics._maskMode, true);
  if (debugFlags.graphicsDebug) markCache(GRAPHICS_MARK, texture);
  const part = cache.createFill();
  part.setCache(texture, toTexture);
  part
    .getCacheTransform()
    .__translate(bounds.x, bounds.y)
    .__scale(1 / quality, 1 / quality);
  part.coverage = new ShapeCoverage(list, toTexture, graphics._maskMode, width, height);
  return cache;
}

/** Leaves room for soft edges. */
function growBounds(list: CommandList, toTexture: Matrix): void {
  const overshoot = overshootOf(list, toTexture);
  bounds.__inflateCeil(1 + overshoot, 1 + overshoot);
}

/** How far thin lines, which are widened, and rounded curves reach beyond the bounds. */
function overshootOf(list: CommandList, matrix: Matrix): number {
  return list.overshoot * Math.max(matrix.__getAbsoluteScaleX(), matrix.__getAbsoluteScaleY());
}

function textureFor(old: BitmapData[] | null, width: number, height: number): BitmapData {
  const index = old === null ? -1 : old.findIndex((one) => one.__compareTextureSize(width, height));
  if (index >= 0) return old!.splice(index, 1)[0].__resize(width, height);
  return new SystemBitmapData(SystemBitmapData.VECTOR, width, height, true, 0);
}

/** The last drawing that shows a picture disposes of it, unless it may rest for a later use. */
export function giveUpCache(
  graphics: Graphics,
  collect: boolean,
  mayRest = false,
): BitmapData[] | null {
  const cache = graphics._cache ?? graphics._suitableCache;
  if (cache === null) return null;
  graphics._cache = null;
  graphics._suitableCache = null;
  graphics._isForMotion = false;
  if (--cache._users > 0) return null;
  if (mayRest && layToRest(cache, graphics.__list)) return null;
  const { caches } = graphics.__list;
  caches.splice(caches.indexOf(cache), 1);
  return cache.dispose(collect);
}

/** Outside the bounds nothing is hit; with `shape` only what is painted. */
export function hitsGraphicsAt(
  graphics: Graphics,
  owner: DisplayObjectInternal,
  x: number,
  y: number,
  shape: boolean,
  transform: Matrix,
): boolean {
  const localX = transform.__transformInverseX(x, y);
  const localY = transform.__transformInverseY(x, y);
  graphics.__getBounds(bounds.__identity());
  if (!bounds.__contains(localX, localY)) return false;
  if (!shape) return true;
  const cache = requestCache(graphics, owner, transform, null);
  return cache?.hitTest(x, y, transform) ?? false;
}
