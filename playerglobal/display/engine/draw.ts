import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { Drawable } from "../geometry/changes";
import { Rectangle } from "../geometry/Rectangle";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { clearDirty, isDirty } from "./dirty";
import { scrolledX, scrolledY } from "./transforms";

/**
 * The walk that draws. Every object knows its whole way to the target, so whatever draws sets the
 * context's transform first, and nobody restores it; only colours and blend modes go down the tree.
 */

/** An object that moves is drawn smoothly, along with all that is below it. */
export function isSmooth(internal: DisplayObjectInternal, smooth: boolean): boolean {
  return smooth || (internal._cacheCreating === 0 && internal.__matrixAnim > 1);
}

export function drawGraphics(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  smooth: boolean,
): void {
  const graphics = internal._graphics;
  if (graphics === null) return;
  if ((internal.__drawable & Drawable.GRAPHICS) !== 0 && graphics.__hasCommands()) {
    ctx.drawGraphics(internal, graphics, smooth);
  }
  graphics._dirty = false;
}

export function drawChildren(
  internal: DisplayObjectContainerInternal,
  ctx: WebGLContext2D,
  smooth: boolean,
): void {
  const above = internal.__getRenderTransform();
  for (let i = 0; i < internal._childrenLength; i++) {
    const child = internal._children![i];
    const image = child.__plainImage;
    if (image !== null && ctx.continueBatch(image, child.__matrix, above)) {
      child._dirty = 0;
      continue;
    }
    // Nobody has looked at it more closely yet.
    if (image !== null) child.__predraw(ctx, 0, 0);
    drawPart(internal, child, ctx, smooth);
  }
}

/** Draws a child or a state with its own look. */
export function drawPart(
  owner: DisplayObjectInternal,
  part: DisplayObjectInternal,
  ctx: WebGLContext2D,
  smooth: boolean,
): void {
  if (part.__disableDraw !== 0 || owner.__excludes(part)) return;
  if (part.__drawable !== Drawable.EVALUATED) {
    const hasLook = part.__hasLook;
    if (hasLook) {
      ctx.save();
      applyLook(part, ctx);
    }
    part.__draw(ctx, smooth);
    if (hasLook) ctx.restore();
  }
  part.__setDirty0();
}

/** Modes up to this one are drawn without a blend mode of the context. */
const PLAIN_BLEND = 2;

/** Most objects have no colour or blend mode of their own: one mark spares looking at each frame. */
export function updateLook(internal: DisplayObjectInternal): void {
  const color = internal.__transform?._colorTransform;
  internal.__hasLook =
    internal._blendMode > PLAIN_BLEND ||
    (color !== undefined && (color.__getIsMultiplier() || color.__getIsOffset()));
}

function applyLook(internal: DisplayObjectInternal, ctx: WebGLContext2D): void {
  if (internal.__transform !== null) ctx.colorTransform(internal.__transform._colorTransform);
  if (internal._blendMode <= PLAIN_BLEND) return;
  ctx.blendMode(internal._blendMode);
  if (internal.__blendShader !== null) ctx.setProgram(internal.__blendShader.__blendProgram(ctx));
}

/** Where the corner of the bitmap cache lies on the target. */
export function cacheX(internal: DisplayObjectInternal): number {
  const { cacheTransform } = internal._cacheDetails!;
  return internal.__getWorldTransform().tx - scrolledX(internal) + cacheTransform.tx;
}
export function cacheY(internal: DisplayObjectInternal): number {
  const { cacheTransform } = internal._cacheDetails!;
  return internal.__getWorldTransform().ty - scrolledY(internal) + cacheTransform.ty;
}

/** Puts the bitmap cache where the content would be; its scale is that of the target. */
export function drawBitmapCache(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  smooth: boolean,
): void {
  ctx.setTransform(1, 0, 0, 1, cacheX(internal), cacheY(internal));
  ctx.drawImage(internal._cache!, false, smooth, false, null);
}

const window = new Rectangle();

/** Draws the content where the scroll rectangle shows it. */
export function drawClipped(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  smooth: boolean,
): void {
  internal
    .__getRenderTransform()
    .__transformRectangleInPlace(window.__copyFrom(internal._scrollRect!));
  window.__intersectInPlace(ctx.contextScope);
  if (!ctx.__clipRect.isEmpty()) window.__intersectInPlace(ctx.__clipRect);
  // An empty clip would be none.
  if (window.isEmpty()) return;
  ctx.save().clipRect(window);
  internal.__drawContent(ctx, smooth);
  ctx.restore();
}

/** Draws a container that never changes from one texture. */
export function drawContentCache(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  smooth: boolean,
): void {
  const cache = internal._contentCache ?? internal._contentCacheSuitable;
  cache?.draw(internal, ctx, internal.__getRenderTransform(), smooth);
}

/** Clears the marks of all that a container has drawn, also of what came from its cache. */
export function clearContainer(internal: DisplayObjectContainerInternal): void {
  clearDirty(internal);
  if (internal._graphics !== null) internal._graphics._dirty = false;
  for (let i = 0; i < internal._childrenLength; i++) clearPart(internal, internal._children![i]);
}

export function clearPart(owner: DisplayObjectInternal, part: DisplayObjectInternal): void {
  if (!isDirty(part) || part.__disableDraw === 1 || owner.__excludes(part)) return;
  part.__setDirty0();
  // Where all of the container is hidden, nobody has drawn the part, and so nobody its mask.
  part.__mask?.__internal.__setDirty0();
}
