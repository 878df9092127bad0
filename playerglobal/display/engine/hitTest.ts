import type { DisplayObject } from "../DisplayObject";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import type { InteractiveObjectInternal } from "./InteractiveObjectInternal";
import { gatherMask, isHeldByMask } from "./masks";
import type { SpriteInternal } from "./SpriteInternal";

/** Receives the objects that were hit, the outermost first. */
export type Hits = DisplayObject[] | null;

/**
 * Whether an object cannot be hit there, whatever it shows. Points are in pixels of the drawing
 * surface; the owner is the object on whose behalf a part is tested.
 */
export function isOutOfReach(
  internal: DisplayObjectInternal,
  x: number,
  y: number,
  owner: DisplayObjectInternal,
): boolean {
  if (!owner.__visible || owner.__maskedObject !== null || owner.__maskingLayer === 1) return true;
  return isCutOut(internal, x, y);
}

/** Whether the object's mask or its scroll rectangle hides what it has there. */
function isCutOut(internal: DisplayObjectInternal, x: number, y: number): boolean {
  const mask = internal.__mask;
  if (mask !== null && !isHeldByMask(internal) && !hitsMask(mask.__internal, x, y)) return true;
  return internal._scrollRect !== null && !internal.__hitTestScrollRect(x, y);
}

/** Whether an object, as a mask, lets the point through. It need not be visible, but its parts must. */
function hitsMask(mask: DisplayObjectInternal, x: number, y: number): boolean {
  if (isCutOut(mask, x, y)) return false;
  return mask.__hitsContent(x, y, true) || gatherMask(mask, () => mask.__hitsMaskParts(x, y));
}

/** For a part of a mask: whether it covers the point. */
export function hitsMaskPart(part: DisplayObjectInternal, x: number, y: number): boolean {
  if (part.__disableDraw !== 0 || isHeldByMask(part)) return false;
  if (isCutOut(part, x, y)) return false;
  return part.__hitsContent(x, y, true) || part.__hitsMaskParts(x, y);
}

export function hitsScrollRect(internal: DisplayObjectInternal, x: number, y: number): boolean {
  const transform = internal.__getRenderTransform();
  return internal._scrollRect!.__contains(
    transform.__transformInverseX(x, y),
    transform.__transformInverseY(x, y),
  );
}

/** For content that fills a rectangle at its origin; of the edges, the right and lower ones count. */
export function hitsArea(
  internal: DisplayObjectInternal,
  x: number,
  y: number,
  width: number,
  height: number,
): boolean {
  const transform = internal.__getRenderTransform();
  const localX = transform.__transformInverseX(x, y);
  const localY = transform.__transformInverseY(x, y);
  return localX > 0 && localX <= width && localY > 0 && localY <= height;
}

export function hitsGraphics(
  internal: DisplayObjectInternal,
  x: number,
  y: number,
  shape: boolean,
): boolean {
  const graphics = internal._graphics;
  if (!graphics?.__hasCommands()) return false;
  return graphics.__hitTest(internal.__external, x, y, shape, internal.__getRenderTransform());
}

export function hitSingle(
  internal: DisplayObjectInternal,
  x: number,
  y: number,
  shape: boolean,
  list: Hits,
  mouse: boolean,
  owner: DisplayObjectInternal,
): boolean {
  if (isOutOfReach(internal, x, y, owner) || !internal.__hitsContent(x, y, shape)) return false;
  if (!mouse) list?.push(owner.__external);
  return true;
}

export function hitContainer(
  internal: DisplayObjectContainerInternal,
  x: number,
  y: number,
  shape: boolean,
  list: Hits,
  mouse: boolean,
  owner: DisplayObjectInternal,
): boolean {
  return (
    !isOutOfReach(internal, x, y, owner) && hitParts(internal, x, y, shape, list, mouse, owner)
  );
}

/** To be called for what is in reach. */
export function hitParts(
  internal: DisplayObjectContainerInternal,
  x: number,
  y: number,
  shape: boolean,
  list: Hits,
  mouse: boolean,
  owner: DisplayObjectInternal,
): boolean {
  if (!mouse) {
    for (let i = internal._childrenLength - 1; i >= 0; i--) {
      const child = internal._children![i];
      child.__hitTest(x, y, shape, list, false, child);
    }
    return false;
  }
  const hits = isClosed(internal) ? null : list;
  if (hits !== null && internal._mouseChildren) return hitChain(internal, x, y, shape, hits, owner);
  if (!hitsAnyChild(internal, x, y, shape)) return false;
  if (internal._mouseEnabled) hits?.push(owner.__external);
  return true;
}

/** Neither the container nor what it holds may appear among the hits. */
function isClosed(internal: DisplayObjectContainerInternal): boolean {
  return !internal._mouseEnabled && !internal._mouseChildren;
}

function hitsAnyChild(
  internal: DisplayObjectContainerInternal,
  x: number,
  y: number,
  shape: boolean,
): boolean {
  for (let i = internal._childrenLength - 1; i >= 0; i--) {
    const child = internal._children![i];
    if (child.__hitTest(x, y, shape, null, true, child)) return true;
  }
  return false;
}

/** Enters the containers down to the deepest interactive object that was hit. */
function hitChain(
  internal: DisplayObjectContainerInternal,
  x: number,
  y: number,
  shape: boolean,
  list: DisplayObject[],
  owner: DisplayObjectInternal,
): boolean {
  const start = list.length;
  let hit = false;
  for (let i = internal._childrenLength - 1; i >= 0; i--) {
    const child = internal._children![i];
    const interactive = child.__isInteractive();
    if (!interactive && (hit || !internal._mouseEnabled)) continue;
    if (!child.__hitTest(x, y, shape, list, true, child)) continue;
    hit = true;
    if (interactive && list.length > start) break;
  }
  if (hit && internal._mouseEnabled) list.splice(start, 0, owner.__external);
  return hit;
}

export function hitSprite(
  internal: SpriteInternal,
  x: number,
  y: number,
  shape: boolean,
  list: Hits,
  mouse: boolean,
  owner: DisplayObjectInternal,
): boolean {
  const hits = mouse && isClosed(internal) ? null : list;
  if (!isOutOfReach(internal, x, y, owner)) {
    if (hitsSpriteChildren(internal, x, y, shape, hits, mouse, owner)) return mouse;
    if (internal._hitArea === null && hitsGraphics(internal, x, y, shape)) {
      if (!mouse || internal._mouseEnabled) hits?.push(owner.__external);
      return true;
    }
  }
  return hitsHitArea(internal, x, y, shape, hits, owner);
}

/** With a hit area, only children that take input themselves may be hit beside it. */
function hitsSpriteChildren(
  internal: SpriteInternal,
  x: number,
  y: number,
  shape: boolean,
  list: Hits,
  mouse: boolean,
  owner: DisplayObjectInternal,
): boolean {
  const start = list === null ? 0 : list.length;
  const hit = hitParts(internal, x, y, shape, list, mouse, owner);
  if (!hit || !mouse || list === null || internal._hitArea === null) return hit;
  let end = list.length;
  while (end > start) {
    const entry = list[end - 1].__internal;
    if (entry !== internal && entry.__isInteractiveStrict()) {
      if (entry.__hasHitArea()) end = list.length;
      break;
    }
    end--;
  }
  list.length = end;
  return end > start;
}

function hitsHitArea(
  internal: SpriteInternal,
  x: number,
  y: number,
  shape: boolean,
  list: Hits,
  owner: DisplayObjectInternal,
): boolean {
  const area = internal._hitArea?.__internal as SpriteInternal | undefined;
  if (area === undefined) return false;
  const { _mouseEnabled, __visible } = area;
  if (_mouseEnabled && __visible && !isUnder(area, internal)) return false;
  area._mouseEnabled = true;
  area.__visible = true;
  const hit = area.__hitTest(x, y, shape, null, true, owner);
  area._mouseEnabled = _mouseEnabled;
  area.__visible = __visible;
  if (hit) list?.push(owner.__external);
  return hit;
}

/** The nearest container that holds both objects, neither being the other's ancestor. */
export function findCommonParent(
  a: DisplayObjectInternal,
  b: DisplayObjectInternal,
): DisplayObjectContainerInternal | null {
  const branch = branchBeside(a, b);
  return branch === null ? null : branch.__parentInternal;
}

/** Whether an object is drawn before another. */
function isUnder(object: DisplayObjectInternal, target: DisplayObjectInternal): boolean {
  const own = branchBeside(object, target);
  const other = branchBeside(target, object);
  if (own === null || other === null) return false;
  const container = own.__parentInternal!;
  return container.__indexOf(own) < container.__indexOf(other);
}

/** The object or its ancestor that hangs directly below the nearest common container. */
function branchBeside(
  object: DisplayObjectInternal,
  other: DisplayObjectInternal,
): DisplayObjectInternal | null {
  let branch = object;
  while (branch.__parentInternal !== null) {
    if (holds(branch.__parentInternal, other)) {
      return holds(branch, other) || branch.__parentInternal === other ? null : branch;
    }
    branch = branch.__parentInternal;
  }
  return null;
}

/** An object holds itself. */
function holds(container: DisplayObjectInternal, object: DisplayObjectInternal): boolean {
  for (let at: DisplayObjectInternal | null = object; at !== null; at = at.__parentInternal) {
    if (at === container) return true;
  }
  return false;
}

/**
 * Tests one object as if it were visible, enabled and no mask: what the program asks for is the
 * place that it covers. Drawn pixels of a mask are never hit.
 */
export function hitTestAlone(
  internal: DisplayObjectInternal,
  x: number,
  y: number,
  shape: boolean,
): boolean {
  const { __visible, __maskedObject, __maskingLayer } = internal;
  if (shape && __maskedObject !== null) return false;
  internal.__visible = true;
  internal.__maskedObject = null;
  internal.__maskingLayer = 0;
  try {
    return internal.__hitTest(x, y, shape, null, true, internal);
  } finally {
    internal.__visible = __visible;
    internal.__maskedObject = __maskedObject;
    internal.__maskingLayer = __maskingLayer;
  }
}

export function hitInteractiveAlone(
  internal: InteractiveObjectInternal,
  x: number,
  y: number,
  shape: boolean,
): boolean {
  const { _mouseEnabled } = internal;
  internal._mouseEnabled = true;
  try {
    return hitTestAlone(internal, x, y, shape);
  } finally {
    internal._mouseEnabled = _mouseEnabled;
  }
}
