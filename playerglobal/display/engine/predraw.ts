import type { BitmapFilter } from "../../filters/BitmapFilter";
import type { CacheDisplayObjectDetails } from "../../render/cache/CacheDisplayObjectDetails";
import { frameClock } from "../../render/frameClock";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { DisplayObject } from "../DisplayObject";
import { Dirty, Drawable } from "../geometry/changes";
import { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";
import type { Graphics } from "../graphics/Graphics";
import { releaseBitmapCache, updateBitmapCache } from "./bitmapCache";
import { addFilterMargins, scaleFilter } from "./bounds";
import { cacheDetailsOf } from "./cacheDetails";
import { hasContentCache, keepContentCache } from "./contentCache";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { isDirty, markContent } from "./dirty";
import { isGatheringMask, isHeldByMask, predrawMask } from "./masks";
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

/**
 * Whether the target's clip cuts what the scroll rectangle hides: an upright object needs no texture
 * for that, which for a whole level would be one of the size of the screen, drawn in every frame.
 */
export function isClipped(internal: DisplayObjectInternal): boolean {
  if (!internal._isOnlyScrolled || isGatheringMask()) return false;
  if (internal._cacheCreating === 1 || internal._contentCacheCreating === 1) return false;
  const { b, c } = internal.__getWorldTransform();
  return b === 0 && c === 0;
}

/** The flags with which an object and what is below it are prepared. */
export function scopeFlags(internal: DisplayObjectInternal, flags: number): number {
  // Movement was counted by the walk that found the cache to be out of date.
  if (internal._cacheCreating === 1 || internal._contentCacheCreating === 1) {
    return flags | Scope.WITHOUT_MOVEMENT;
  }
  const depth = flags & ~Scope.WITHOUT_MOVEMENT;
  if (depth >= Scope.CACHED) return Scope.INSIDE_CACHED | (flags & Scope.WITHOUT_MOVEMENT);
  return internal._cacheNeed && !isClipped(internal) ? flags | Scope.CACHED : flags;
}

/** Sets the bit when the graphics, or the other content, reach into the visible area. */
export function updateDrawable(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  bit: number,
): void {
  if (internal.__disposed) return;
  if (isInScope(internal, ctx.contextScope, bit)) internal.__drawable |= bit;
}

function isInScope(internal: DisplayObjectInternal, scope: Rectangle, bit: number): boolean {
  const transform = internal.__getScopeTransform();
  const { tx, ty } = transform;
  if (bit === Drawable.CONTENT && tx > 0 && ty > 0 && tx < scope.width && ty < scope.height) {
    return true;
  }
  const bounds = Rectangle.__pool.get().__identity();
  if (bit === Drawable.GRAPHICS) internal._graphics!.__getBounds(bounds, transform);
  else internal.__getBounds__visible(bounds, transform);
  const result = bounds.__intersects(scope) || isFilteredIntoScope(internal, scope, bounds);
  Rectangle.__pool.release(bounds);
  return result;
}

/** A glow can still be in view when the object that it surrounds, or a part of that, is not. */
function isFilteredIntoScope(
  internal: DisplayObjectInternal,
  scope: Rectangle,
  bounds: Rectangle,
): boolean {
  if (bounds.isEmpty()) return false;
  let at: DisplayObjectInternal | null = internal;
  for (; at !== null; at = at.__parentInternal) {
    if (at.__filtersPure === null || at.__filtersPure.length === 0) continue;
    const margins = addFilterMargins(at, Rectangle.__pool.get().__identity());
    bounds.__appendRect(margins);
    Rectangle.__pool.release(margins);
  }
  return bounds.__intersects(scope);
}

/** Ends the preparation of an object: its cache, its marks, and whether it must be drawn anew. */
export function finishPredraw(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  flags: number,
  cached: boolean,
): boolean {
  const scope = flags & ~Scope.WITHOUT_MOVEMENT;
  if (cached && !isClipped(internal)) predrawCache(internal, ctx, scope);
  else if (scope < Scope.INSIDE_CACHED && internal._cache !== null) {
    // While it is being made, its content may get a texture of its own.
    if (internal._cacheCreating === 0) releaseBitmapCache(internal);
  }
  internal.__drawable |= Drawable.EVALUATED;
  // What has just left the view must be wiped off the screen.
  return isDirty(internal) && (internal.__drawable > Drawable.EVALUATED || internal.__shown);
}

/** So many frames a shape's cache may go without a sign of use; unused ones live longer than this. */
const FRAMES_WITHOUT_REQUEST = 16;

export function predrawGraphics(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  flags: number,
  maskMode: number,
): void {
  const graphics = internal._graphics;
  if (graphics === null) return;
  const changed = graphics._dirty || (graphics._bitmapsLength > 0 && graphics.__validateBitmaps());
  if (!changed && !graphics.__hasCommands()) return;
  if (changed || (internal.__drawable & (Drawable.EVALUATED | Drawable.GRAPHICS)) === 0) {
    updateDrawable(internal, ctx, Drawable.GRAPHICS);
  }
  if (
    (flags & ~Scope.WITHOUT_MOVEMENT) === Scope.DRAWN &&
    (internal.__drawable & Drawable.GRAPHICS) !== 0 &&
    (changed || !isCacheAtHand(internal, graphics, maskMode))
  ) {
    internal.__graphicsRequested = frameClock.frame;
    const wasForMotion = graphics._isForMotion;
    graphics.__getCache(internal, internal.__getWorldTransform(), maskMode);
    if (wasForMotion && !graphics._isForMotion) markContent(internal);
  }
  if (changed) internal.__setDirty(Dirty.CONTENT);
}

/** A shape at rest needs no check of its cache in every frame. */
function isCacheAtHand(
  internal: DisplayObjectInternal,
  graphics: Graphics,
  maskMode: number,
): boolean {
  return (
    graphics.__hasCache() &&
    !graphics._isForMotion &&
    graphics._maskMode === maskMode &&
    frameClock.frame - internal.__graphicsRequested < FRAMES_WITHOUT_REQUEST
  );
}

function predrawCache(internal: DisplayObjectInternal, ctx: WebGLContext2D, scope: number): void {
  if (internal._cacheCreating === 1) return;
  if (isCacheOutdated(internal)) internal._dirty |= Dirty.CACHE;
  if (internal.__mask !== null && hasMaskMoved(internal, internal.__mask.__internal)) {
    // Where an object above has a cache too, that one shows it.
    internal._dirty |= scope >= Scope.INSIDE_CACHED ? Dirty.CACHE | Dirty.LOOK : Dirty.CACHE;
  }
  if (scope >= Scope.INSIDE_CACHED || internal.__drawable <= 1) return;
  const details = internal._cacheDetails;
  let fresh: CacheDisplayObjectDetails | null = null;
  if (
    (internal._dirty & Dirty.CACHE) === 0 &&
    details?.__isConditionsChanged(ctx.contextScope, internal.__getWorldTransform())
  ) {
    fresh = cacheDetailsOf(internal, ctx);
    if (!details.__equals(fresh)) internal._dirty |= Dirty.CACHE;
  }
  if (internal._cache === null || (internal._dirty & Dirty.CACHE) !== 0) {
    const { __drawable } = internal;
    updateBitmapCache(internal, ctx, fresh);
    internal.__drawable = __drawable;
  }
  internal._cache?.__use();
}

function isCacheOutdated(internal: DisplayObjectInternal): boolean {
  if ((internal._dirty & Dirty.CONTENT) !== 0) return true;
  const details = internal._cacheDetails;
  if (details === null) return false;
  // Drawn smoothly while its parts moved, it is made sharp when they rest.
  if (details.withAnim && internal.__matrixAnimChildren < 2) return true;
  return !details.cacheWorldTransform.__equals(internal.__getWorldTransform(), false);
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
function hasMaskMoved(internal: DisplayObjectInternal, mask: DisplayObjectInternal): boolean {
  const own = internal.__getWorldTransform();
  beside
    .__copyFrom(mask.__getRenderTransform())
    .__translate(scrolledX(internal) - own.tx, scrolledY(internal) - own.ty);
  const before = internal._cacheMaskTransform;
  if (before !== null && isSamePlace(before, beside)) return false;
  internal._cacheMaskTransform ??= new Matrix();
  internal._cacheMaskTransform.__copyFrom(beside);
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
  internal: DisplayObjectContainerInternal,
  ctx: WebGLContext2D,
  flags: number,
  maskMode: number,
): boolean {
  if (internal._blendModeLayer === 1) setLayerNeed(internal, hasPartThatCuts(internal));
  const passed = scopeFlags(internal, flags);
  const wasOnePicture = hasContentCache(internal);
  if (keepContentCache(internal, passed & ~Scope.WITHOUT_MOVEMENT, maskMode)) {
    if ((internal.__drawable & (Drawable.EVALUATED | Drawable.CONTENT)) === 0) {
      updateDrawable(internal, ctx, Drawable.CONTENT);
    }
    return finishPredraw(internal, ctx, passed, internal._cacheNeed);
  }
  // Its parts do not know that they were shown by it.
  if (wasOnePicture && !hasContentCache(internal)) markContent(internal);
  let mask: DisplayObject | null = null;
  let maskChanged = false;
  for (let i = internal._childrenLength - 1; i >= 0; i--) {
    const child = internal._children![i];
    if (passed === Scope.DRAWN && predrawPlain(internal, child)) continue;
    if (isLeftOut(internal, child)) continue;
    if (child.__mask !== null) {
      // Neighbours often share a mask, which then is looked at once.
      if (child.__mask !== mask) {
        mask = child.__mask;
        maskChanged = predrawMask(mask.__internal, ctx, passed);
      }
      if (maskChanged) markContent(child);
    }
    predrawPart(internal, child, ctx, passed, maskMode);
  }
  predrawGraphics(internal, ctx, passed, maskMode);
  const cached = internal._cacheNeed && internal._contentCacheCreating === 0;
  return finishPredraw(internal, ctx, passed, cached);
}

/** Prepares the state that a button or a morph shape shows. */
export function predrawState(
  internal: DisplayObjectInternal,
  state: DisplayObjectInternal | null,
  ctx: WebGLContext2D,
  flags: number,
  maskMode: number,
): boolean {
  if (internal._blendModeLayer === 1) setLayerNeed(internal, state !== null && cutsLayer(state));
  const passed = scopeFlags(internal, flags);
  if (state !== null && !isLeftOut(internal, state)) {
    if (state.__mask !== null && predrawMask(state.__mask.__internal, ctx, passed)) {
      markContent(state);
    }
    predrawPart(internal, state, ctx, passed, maskMode);
  }
  return finishPredraw(internal, ctx, passed, internal._cacheNeed);
}

function isLeftOut(owner: DisplayObjectInternal, part: DisplayObjectInternal): boolean {
  if (part.__disableDraw === 1 || isHeldByMask(part)) return true;
  if (!owner.__excludes(part)) return false;
  // Its blend mode has just made it invisible: it must be wiped off the screen.
  if (part.__shown) markContent(owner);
  part.__shown = false;
  return true;
}

/** Answers false for what must be looked at more closely; what is plain was in view the last time. */
function predrawPlain(owner: DisplayObjectInternal, part: DisplayObjectInternal): boolean {
  const image = part.__plainImage;
  if (image === null || image._version !== part.__shownVersion) return false;
  image.__getTexture();
  countMovement(owner, part);
  if (part._dirty !== 0) markContent(owner);
  owner.__drawable |= Drawable.CONTENT;
  return true;
}

function predrawPart(
  owner: DisplayObjectInternal,
  part: DisplayObjectInternal,
  ctx: WebGLContext2D,
  flags: number,
  maskMode: number,
): void {
  if ((flags & Scope.WITHOUT_MOVEMENT) === 0) {
    countMovement(owner, part);
    part.__lookForShadows(ctx);
  }
  if (part.__predraw(ctx, flags, maskMode)) markContent(owner);
  if (part.__disableDraw === 2) {
    part.__disableDraw = 1;
    // Its own marks may have ended when it was drawn as a mask.
    markContent(owner);
  }
  if (part.__drawable <= Drawable.EVALUATED) return;
  owner.__drawable |= Drawable.CONTENT | (part.__drawable & Drawable.SHADER_BLEND);
  if (part._blendModeWithShader) owner.__drawable |= Drawable.SHADER_BLEND;
}

/** The texture of an object reaches as far as its shadow, unless that is thrown out of view. */
export function lookForShadows(
  internal: DisplayObjectInternal,
  filters: readonly BitmapFilter[],
  ctx: WebGLContext2D,
): void {
  const world = internal.__getWorldTransform();
  let bounds: Rectangle | null = null;
  for (let i = 0; i < filters.length; i++) {
    scaleFilter(filters[i], world);
    if (!filters[i].__reachesFar()) continue;
    bounds ??= internal.__getBounds__visible(
      Rectangle.__pool.get().__identity(),
      internal.__getScopeTransform(),
    );
    if (filters[i].__lookFor(bounds, ctx.contextScope)) markContent(internal);
  }
  if (bounds !== null) Rectangle.__pool.release(bounds);
}

/** An object that moves in every frame stays at 2; one at rest goes down to 0. */
function countMovement(owner: DisplayObjectInternal, part: DisplayObjectInternal): void {
  if ((part._dirty & Dirty.MOVED) !== 0) part.__matrixAnim = Math.min(part.__matrixAnim + 2, 3);
  if (part.__matrixAnim > 0) part.__matrixAnim--;
  if (part.__matrixAnimChildren > 0) part.__matrixAnimChildren--;
  const most = Math.max(part.__matrixAnim, part.__matrixAnimChildren);
  if (most > owner.__matrixAnimChildren) owner.__matrixAnimChildren = most;
}

/** The blend modes "alpha" and "erase" change what a layer has drawn so far. */
function cutsLayer(part: DisplayObjectInternal): boolean {
  return part._blendModeRequiresLayer === 1 && part.__disableDraw === 0 && !isHeldByMask(part);
}

function hasPartThatCuts(internal: DisplayObjectContainerInternal): boolean {
  for (let i = 0; i < internal._childrenLength; i++) {
    if (cutsLayer(internal._children![i])) return true;
  }
  return false;
}

/** To be called before anything is prepared: what needs a texture of its own is prepared for that. */
function setLayerNeed(internal: DisplayObjectInternal, isNeeded: boolean): void {
  const need = Number(isNeeded);
  if (internal._blendModeLayerNeed === need) return;
  internal._blendModeLayerNeed = need;
  internal.__setNeedCache();
}
