import { CacheDisplayObjectDetails } from "../../render/cache/CacheDisplayObjectDetails";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { Rectangle } from "../geometry/Rectangle";
import { Margins } from "./bounds";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { scrolledX, scrolledY } from "./transforms";

/** Smaller things, in pixels of the drawing surface, are not drawn into caches. */
const MIN_SIZE = 0.05;

const details = new CacheDisplayObjectDetails();
const content = new Rectangle();
const clip = new Rectangle();
const part = new Rectangle();
const margins = new Rectangle();

export function isDrawableSize(width: number, height: number): boolean {
  return width >= MIN_SIZE && height >= MIN_SIZE;
}

/**
 * Computes how the bitmap cache of an object must look now. All calls answer the same record.
 *
 * Places are in world pixels: those of the drawing surface, less the scrolling above the object.
 */
export function cacheDetailsOf(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
): CacheDisplayObjectDetails {
  const world = internal.__getWorldTransform();
  details.px = scrolledX(internal);
  details.py = scrolledY(internal);
  details.cacheWorldTransform.__copyFrom(world);
  details.condition__worldTransform.__copyFrom(world);
  details.condition__contextScope.__copyFrom(ctx.contextScope);
  details.contextScope.__copyFrom(ctx.contextScope).__offset(details.px, details.py);
  details.drawMatrix.__copyFrom(world, 0);
  details.cacheTransform.__identity();
  details.withAnim = internal.__matrixAnimChildren > 1;
  details.withScopeCrop = false;
  details.equals__bigTextureEntries = 0;
  measureContent(internal);
  details.withDraw = isDrawableSize(details.globalRect.width, details.globalRect.height);
  details.withMask = internal.__mask !== null;
  details.flen = internal.__filtersPure === null ? 0 : internal.__filtersPure.length;
  details.withFilters = details.flen > 0;
  addMargins(internal);
  placeTexture(internal);
  if (details.withDraw) cropTexture(internal);
  if (!details.withDraw) {
    details.withCrop = false;
    details.withMask = false;
    details.withFilters = false;
  }
  alignToPixels(internal);
  return details;
}

/** What is visible in the object's space, seen through its scroll rectangle; and its world size. */
function measureContent(internal: DisplayObjectInternal): void {
  const { localRect, globalRect, visibleRect, cacheWorldTransform: world } = details;
  internal.__getBounds__visible(localRect.__identity(), null);
  const window = internal._scrollRect;
  details.withCrop = window !== null && !window.__containsRect(localRect);
  if (window !== null) {
    const width = Math.min(window.width, localRect.x + localRect.width - window.x);
    const height = Math.min(window.height, localRect.y + localRect.height - window.y);
    localRect.__setTo(0, 0, Math.max(width, 0), Math.max(height, 0));
  }
  localRect.__transform(globalRect, details.drawMatrix);
  localRect.__transform(visibleRect, world);
}

function addMargins(internal: DisplayObjectInternal): void {
  const { diffRect, globalRect } = details;
  const flags = internal._scrollRect === null ? Margins.OWN | Margins.PARTS : Margins.OWN;
  internal.__unionFilterBounds(margins.__identity(), flags);
  diffRect.__identity();
  // Filters find out from an empty pixel that nothing lies beyond the edges.
  if (margins.__isIdentical() && !details.withFilters) return;
  diffRect.__copyFrom(globalRect);
  globalRect.__appendRect(margins).__inflateCeil(1, 1);
  diffRect.__difference(globalRect);
}

function placeTexture(internal: DisplayObjectInternal): void {
  const { drawMatrix, cacheTransform, globalRect, cacheWorldTransform: world } = details;
  const window = internal._scrollRect;
  if (window !== null) drawMatrix.__translateTransformed(-window.x, -window.y);
  drawMatrix.__translate(-globalRect.x, -globalRect.y);
  cacheTransform.__translate(globalRect.x, globalRect.y);
  details.tx = world.tx + globalRect.x;
  details.ty = world.ty + globalRect.y;
  details.clipRect.__setTo(0, 0, globalRect.width, globalRect.height);
  setNecessary();
}

/** The part in view. It is kept relative to the whole content, so that records can be compared. */
function setNecessary(): void {
  const { necessaryRect, visibleRect, contextScope, tx, ty } = details;
  necessaryRect.__copyFrom(visibleRect).__intersectInPlace(contextScope);
  if (!necessaryRect.__isIdentical()) necessaryRect.__offset(-tx, -ty);
}

/** Leaves out what the scroll rectangle, the mask or the distance from the visible area hides. */
function cropTexture(internal: DisplayObjectInternal): void {
  const { clipRect, visibleRect, diffRect, drawMatrix, cacheTransform } = details;
  const { cacheWorldTransform: world, localRect, tx, ty } = details;
  localRect.__transform(content, world);
  clip.__copyFrom(content);
  if (details.withCrop) {
    part.__setTo(0, 0, internal._scrollRect!.width, internal._scrollRect!.height);
    clip.__intersectInPlace(world.__transformRectangleInPlace(part));
  }
  if (details.withMask) clip.__intersectInPlace(maskBounds(internal));
  const scope = details.__getScopeRect(part);
  details.withScopeCrop = details.__isNeedScopeCrop(scope, clip);
  if (details.withScopeCrop) clip.__intersectInPlace(scope);
  const cropped = details.withCrop || details.withMask || details.withScopeCrop;
  visibleRect.__intersectInPlace(clip).__offset(-tx, -ty);
  if (!cropped) return;
  clipRect.__copyFrom(clip).__offset(-tx, -ty).__appendRect(diffRect);
  drawMatrix.__translate(-clipRect.x, -clipRect.y);
  cacheTransform.__translate(clipRect.x, clipRect.y);
  details.tx += clipRect.x;
  details.ty += clipRect.y;
  clipRect.x = 0;
  clipRect.y = 0;
  details.withDraw = isDrawableSize(clip.width, clip.height);
}

/** With the room that the mask's filters need: they may soften its edges. */
function maskBounds(internal: DisplayObjectInternal): Rectangle {
  const mask = internal.__mask!.__internal;
  mask.__getBounds__visible(part.__identity(), mask.__getRenderTransform());
  part.__appendRect(mask.__unionFilterBounds(margins.__identity(), Margins.OWN | Margins.PARTS));
  return part.__offset(details.px, details.py);
}

/** Moves the texture to whole pixels of the stage and its content by as much the other way. */
function alignToPixels(internal: DisplayObjectInternal): void {
  const { drawMatrix, cacheTransform, clipRect } = details;
  const dx = fractionOf(drawMatrix.tx - internal._stageTransform.tx);
  const dy = fractionOf(drawMatrix.ty - internal._stageTransform.ty);
  drawMatrix.__translate(-dx, -dy);
  cacheTransform.__translate(dx, dy);
  details.fractionDX = dx;
  details.fractionDY = dy;
  details.w = sideFor(clipRect.width - dx);
  details.h = sideFor(clipRect.height - dy);
  clipRect.__setTo(0, 0, details.w, details.h);
}

/** A scroll rectangle may have a side that is no number. */
function sideFor(length: number): number {
  return Math.max(Math.ceil(length), 1) || 1;
}

/** Between -0.5 and 0.5. */
function fractionOf(value: number): number {
  const fraction = value - Math.trunc(value);
  if (fraction > 0.5) return fraction - 1;
  return fraction < -0.5 ? fraction + 1 : fraction;
}
