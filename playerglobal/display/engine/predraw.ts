import type { CacheDisplayObjectDetails } from "../../render/cache/CacheDisplayObjectDetails";
import { frameClock } from "../../render/frameClock";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { DisplayObject } from "../DisplayObject";
import { Dirty, Drawable } from "../geometry/changes";
import { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";
import type { Graphics } from "../graphics/Graphics";
import { releaseBitmapCache, updateBitmapCache } from "./bitmapCache";
import { cacheDetailsOf } from "./cacheDetails";
import { keepContentCache } from "./contentCache";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { isDirty } from "./dirty";
import { isHeldByMask, predrawMask } from "./masks";
import { scrolledX, scrolledY } from "./transforms";

/**
 * The walk before drawing: it brings caches up to date, finds out what lies in view and whether
 * anything visible has changed.
 *
 * Its flags say how much of a subtree will be drawn as it is: with 0 all of it; with 1 the object
 * itself will come from its bitmap cache, with 2 it is a part of such an object. Only what is drawn
 * gets caches of its own.
 */
export const Scope = { DRAWN: 0, CACHED: 1, INSIDE_CACHED: 2, WITHOUT_MOVEMENT: 4 } as const;

/** The flags with which an object and what is below it are prepared. */
export function scopeFlags(twin: DisplayObjectInternal, flags: number): number {
  // Movement was counted by the walk that found the cache to be out of date.
  if (twin._cacheCreating === 1 || twin._contentCacheCreating === 1) {
    return flags | Scope.WITHOUT_MOVEMENT;
  }
  const depth = flags & ~Scope.WITHOUT_MOVEMENT;
  if (depth >= Scope.CACHED) return Scope.INSIDE_CACHED | (flags & Scope.WITHOUT_MOVEMENT);
  return twin._cacheNeed ? flags | Scope.CACHED : flags;
}

/** Sets the bit when the graphics, or the other content, reach into the visible area. */
export function updateDrawable(
  twin: DisplayObjectInternal,
  ctx: WebGLContext2D,
  bit: number,
): void {
  if (twin.__disposed) return;
  if (isInScope(twin, ctx.contextScope, bit)) twin.__drawable |= bit;
}

function isInScope(twin: DisplayObjectInternal, scope: Rectangle, bit: number): boolean {
  const transform = twin.__getScopeTransform();
  const { tx, ty } = transform;
  if (bit === Drawable.CONTENT && tx > 0 && ty > 0 && tx < scope.width && ty < scope.height) {
    return true;
  }
  const bounds = Rectangle.__pool.get().__identity();
  if (bit === Drawable.GRAPHICS) twin._graphics!.__getBounds(bounds, transform);
  else twin.__getBounds__visible(bounds, transform);
  const result = bounds.__intersects(scope);
  Rectangle.__pool.release(bounds);
  return result;
}

/** Ends the preparation of an object: its cache, its marks, and whether it must be drawn anew. */
export function finishPredraw(
  twin: DisplayObjectInternal,
  ctx: WebGLContext2D,
  flags: number,
  cached: boolean,
): boolean {
  const scope = flags & ~Scope.WITHOUT_MOVEMENT;
  if (cached) predrawCache(twin, ctx, scope);
  else if (twin._cache !== null && scope < Scope.INSIDE_CACHED) releaseBitmapCache(twin);
  twin.__drawable |= Drawable.EVALUATED;
  // What has just left the view must be wiped off the screen.
  return isDirty(twin) && (twin.__drawable > Drawable.EVALUATED || twin.__shown);
}

/** So many frames a shape's cache may go without a sign of use; unused ones live longer than this. */
const FRAMES_WITHOUT_REQUEST = 16;

export function predrawGraphics(
  twin: DisplayObjectInternal,
  ctx: WebGLContext2D,
  flags: number,
  maskMode: number,
): void {
  const graphics = twin._graphics;
  if (graphics === null) return;
  const changed = graphics._dirty || (graphics._bitmapsLength > 0 && graphics.__validateBitmaps());
  if (!changed && !graphics.__hasCommands()) return;
  if (changed || (twin.__drawable & (Drawable.EVALUATED | Drawable.GRAPHICS)) === 0) {
    updateDrawable(twin, ctx, Drawable.GRAPHICS);
  }
  if (
    (flags & ~Scope.WITHOUT_MOVEMENT) === Scope.DRAWN &&
    (twin.__drawable & Drawable.GRAPHICS) !== 0 &&
    (changed || !isCacheAtHand(twin, graphics, maskMode))
  ) {
    twin.__graphicsRequested = frameClock.frame;
    graphics.__getCache(twin, twin.__getWorldTransform(), maskMode);
  }
  if (changed) twin.__setDirty(Dirty.CONTENT);
}

/** A shape at rest needs no check of its cache in every frame. */
function isCacheAtHand(twin: DisplayObjectInternal, graphics: Graphics, maskMode: number): boolean {
  return (
    graphics.__hasCache() &&
    graphics._maskMode === maskMode &&
    frameClock.frame - twin.__graphicsRequested < FRAMES_WITHOUT_REQUEST
  );
}

function predrawCache(twin: DisplayObjectInternal, ctx: WebGLContext2D, scope: number): void {
  if (twin._cacheCreating === 1) return;
  if (isCacheOutdated(twin)) twin._dirty |= Dirty.CACHE;
  if (twin.__mask !== null && hasMaskMoved(twin, twin.__mask.__internal)) {
    // Where an object above has a cache too, that one shows it.
    twin._dirty |= scope >= Scope.INSIDE_CACHED ? Dirty.CACHE | Dirty.LOOK : Dirty.CACHE;
  }
  if (scope >= Scope.INSIDE_CACHED || twin.__drawable <= 1) return;
  const details = twin._cacheDetails;
  let fresh: CacheDisplayObjectDetails | null = null;
  if (
    (twin._dirty & Dirty.CACHE) === 0 &&
    details?.__isConditionsChanged(ctx.contextScope, twin.__getWorldTransform())
  ) {
    fresh = cacheDetailsOf(twin, ctx);
    if (!details.__equals(fresh)) twin._dirty |= Dirty.CACHE;
  }
  if (twin._cache === null || (twin._dirty & Dirty.CACHE) !== 0) {
    const { __drawable } = twin;
    updateBitmapCache(twin, ctx, fresh);
    twin.__drawable = __drawable;
  }
  twin._cache?.__use();
}

function isCacheOutdated(twin: DisplayObjectInternal): boolean {
  if ((twin._dirty & Dirty.CONTENT) !== 0) return true;
  const details = twin._cacheDetails;
  if (details === null) return false;
  // Drawn smoothly while its parts moved, it is made sharp when they rest.
  if (details.withAnim && twin.__matrixAnimChildren < 2) return true;
  return !details.cacheWorldTransform.__equals(twin.__getWorldTransform(), false);
}

/** Half the unit in which objects are placed. */
const SAME_PLACE = 1 / 40;
/** Transforms that went through another space and back differ in their last digits. */
const SAME_SCALE = 1e-5;

const beside = new Matrix();

/**
 * Whether a mask moved beside what it masks since this was last asked; one that moves along leaves
 * the cache as it is.
 */
function hasMaskMoved(twin: DisplayObjectInternal, mask: DisplayObjectInternal): boolean {
  const own = twin.__getWorldTransform();
  beside
    .__copyFrom(mask.__getRenderTransform())
    .__translate(scrolledX(twin) - own.tx, scrolledY(twin) - own.ty);
  const before = twin._cacheMaskTransform;
  if (before !== null && isSamePlace(before, beside)) return false;
  twin._cacheMaskTransform ??= new Matrix();
  twin._cacheMaskTransform.__copyFrom(beside);
  return true;
}

function isSamePlace(one: Matrix, other: Matrix): boolean {
  return (
    Math.abs(one.a - other.a) < SAME_SCALE &&
    Math.abs(one.b - other.b) < SAME_SCALE &&
    Math.abs(one.c - other.c) < SAME_SCALE &&
    Math.abs(one.d - other.d) < SAME_SCALE &&
    Math.abs(one.tx - other.tx) <= SAME_PLACE &&
    Math.abs(one.ty - other.ty) <= SAME_PLACE
  );
}

export function predrawContainer(
  twin: DisplayObjectContainerInternal,
  ctx: WebGLContext2D,
  flags: number,
  maskMode: number,
): boolean {
  const passed = scopeFlags(twin, flags);
  if (keepContentCache(twin, passed & ~Scope.WITHOUT_MOVEMENT, maskMode)) {
    if ((twin.__drawable & (Drawable.EVALUATED | Drawable.CONTENT)) === 0) {
      updateDrawable(twin, ctx, Drawable.CONTENT);
    }
    return finishPredraw(twin, ctx, passed, twin._cacheNeed);
  }
  let needsLayer = 0;
  let mask: DisplayObject | null = null;
  let maskChanged = false;
  for (let i = twin._childrenLength - 1; i >= 0; i--) {
    const child = twin._children![i];
    if (child.__disableDraw === 1 || twin.__excludes(child) || isHeldByMask(child)) continue;
    if (child._blendModeRequiresLayer === 1 && child.__disableDraw === 0) needsLayer = 1;
    if (child.__mask !== null) {
      // Neighbours often share a mask, which then is looked at once.
      if (child.__mask !== mask) {
        mask = child.__mask;
        maskChanged = predrawMask(mask.__internal, ctx, passed);
      }
      if (maskChanged) markContent(child);
    }
    predrawPart(twin, child, ctx, passed, maskMode);
  }
  setLayerNeed(twin, needsLayer);
  predrawGraphics(twin, ctx, passed, maskMode);
  const cached = twin._cacheNeed && twin._contentCacheCreating === 0;
  return finishPredraw(twin, ctx, passed, cached);
}

/** Prepares the state that a button or a morph shape shows. */
export function predrawState(
  twin: DisplayObjectInternal,
  state: DisplayObjectInternal | null,
  ctx: WebGLContext2D,
  flags: number,
  maskMode: number,
): boolean {
  const passed = scopeFlags(twin, flags);
  let needsLayer = 0;
  if (
    state !== null &&
    state.__disableDraw !== 1 &&
    !twin.__excludes(state) &&
    !isHeldByMask(state)
  ) {
    if (state._blendModeRequiresLayer === 1 && state.__disableDraw === 0) needsLayer = 1;
    if (state.__mask !== null && predrawMask(state.__mask.__internal, ctx, passed)) {
      markContent(state);
    }
    predrawPart(twin, state, ctx, passed, maskMode);
  }
  setLayerNeed(twin, needsLayer);
  return finishPredraw(twin, ctx, passed, twin._cacheNeed);
}

function predrawPart(
  owner: DisplayObjectInternal,
  part: DisplayObjectInternal,
  ctx: WebGLContext2D,
  flags: number,
  maskMode: number,
): void {
  if ((flags & Scope.WITHOUT_MOVEMENT) === 0) countMovement(owner, part);
  if (part.__predraw(ctx, flags, maskMode)) markContent(owner);
  if (part.__disableDraw === 2) part.__disableDraw = 1;
  if (part.__drawable <= Drawable.EVALUATED) return;
  owner.__drawable |= Drawable.CONTENT | (part.__drawable & Drawable.SHADER_BLEND);
  if (part._blendModeWithShader) owner.__drawable |= Drawable.SHADER_BLEND;
}

function markContent(twin: DisplayObjectInternal): void {
  if ((twin._dirty & Dirty.CONTENT) === 0) twin.__setDirty(Dirty.CONTENT);
}

/** An object that moves in every frame stays at 2; one at rest goes down to 0. */
function countMovement(owner: DisplayObjectInternal, part: DisplayObjectInternal): void {
  if ((part._dirty & Dirty.MOVED) !== 0) part.__matrixAnim = Math.min(part.__matrixAnim + 2, 3);
  if (part.__matrixAnim > 0) part.__matrixAnim--;
  if (part.__matrixAnimChildren > 0) part.__matrixAnimChildren--;
  const most = Math.max(part.__matrixAnim, part.__matrixAnimChildren);
  if (most > owner.__matrixAnimChildren) owner.__matrixAnimChildren = most;
}

function setLayerNeed(twin: DisplayObjectInternal, need: number): void {
  if (twin._blendModeLayer !== 1 || twin._blendModeLayerNeed === need) return;
  twin._blendModeLayerNeed = need;
  twin.__setNeedCache();
}
