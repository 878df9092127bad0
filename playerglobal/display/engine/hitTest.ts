import type { DisplayObject } from "../DisplayObject";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import type { InteractiveObjectInternal } from "./InteractiveObjectInternal";
import type { SpriteInternal } from "./SpriteInternal";

/** Receives the objects that were hit, the outermost first. */
export type Hits = DisplayObject[] | null;

/**
 * Whether an object cannot be hit there, whatever it shows. Points are in pixels of the drawing
 * surface; the owner is the object on whose behalf a part is tested.
 */
export function isOutOfReach(
  twin: DisplayObjectInternal,
  x: number,
  y: number,
  owner: DisplayObjectInternal,
): boolean {
  if (!owner.__visible || owner.__maskedObject !== null || owner.__maskingLayer === 1) return true;
  if (twin.__mask !== null && !twin.__mask.__internal.__hitTestMask(x, y)) return true;
  return twin._scrollRect !== null && !twin.__hitTestScrollRect(x, y);
}

export function hitsScrollRect(twin: DisplayObjectInternal, x: number, y: number): boolean {
  const transform = twin.__getRenderTransform();
  return twin._scrollRect!.__contains(
    transform.__transformInverseX(x, y),
    transform.__transformInverseY(x, y),
  );
}

/** For content that fills a rectangle at its origin; of the edges, the right and lower ones count. */
export function hitsContent(
  twin: DisplayObjectInternal,
  x: number,
  y: number,
  width: number,
  height: number,
): boolean {
  const transform = twin.__getRenderTransform();
  const localX = transform.__transformInverseX(x, y);
  const localY = transform.__transformInverseY(x, y);
  return localX > 0 && localX <= width && localY > 0 && localY <= height;
}

export function hitsGraphics(
  twin: DisplayObjectInternal,
  x: number,
  y: number,
  shape: boolean,
): boolean {
  const graphics = twin._graphics;
  if (!graphics?.__hasCommands()) return false;
  return graphics.__hitTest(twin.__external, x, y, shape, twin.__getRenderTransform());
}

export function hitShape(
  twin: DisplayObjectInternal,
  x: number,
  y: number,
  shape: boolean,
  list: Hits,
  mouse: boolean,
  owner: DisplayObjectInternal,
): boolean {
  if (isOutOfReach(twin, x, y, owner) || !hitsGraphics(twin, x, y, shape)) return false;
  if (!mouse) list?.push(owner.__external);
  return true;
}

export function hitContainer(
  twin: DisplayObjectContainerInternal,
  x: number,
  y: number,
  shape: boolean,
  list: Hits,
  mouse: boolean,
  owner: DisplayObjectInternal,
): boolean {
  if (isOutOfReach(twin, x, y, owner)) return false;
  if (!mouse) {
    for (let i = twin._childrenLength - 1; i >= 0; i--) {
      const child = twin._children![i];
      child.__hitTest(x, y, shape, list, false, child);
    }
    return false;
  }
  const hits = isClosed(twin) ? null : list;
  if (hits !== null && twin._mouseChildren) return hitChain(twin, x, y, shape, hits, owner);
  if (!hitsAnyChild(twin, x, y, shape)) return false;
  if (twin._mouseEnabled) hits?.push(owner.__external);
  return true;
}

/** Neither the container nor what it holds may appear among the hits. */
function isClosed(twin: DisplayObjectContainerInternal): boolean {
  return !twin._mouseEnabled && !twin._mouseChildren;
}

function hitsAnyChild(
  twin: DisplayObjectContainerInternal,
  x: number,
  y: number,
  shape: boolean,
): boolean {
  for (let i = twin._childrenLength - 1; i >= 0; i--) {
    const child = twin._children![i];
    if (child.__hitTest(x, y, shape, null, true, child)) return true;
  }
  return false;
}

/** Enters the containers down to the deepest interactive object that was hit. */
function hitChain(
  twin: DisplayObjectContainerInternal,
  x: number,
  y: number,
  shape: boolean,
  list: DisplayObject[],
  owner: DisplayObjectInternal,
): boolean {
  const start = list.length;
  let hit = false;
  for (let i = twin._childrenLength - 1; i >= 0; i--) {
    const child = twin._children![i];
    const interactive = child.__isInteractive();
    if (!interactive && (hit || !twin._mouseEnabled)) continue;
    if (!child.__hitTest(x, y, shape, list, true, child)) continue;
    hit = true;
    if (interactive && list.length > start) break;
  }
  if (hit && twin._mouseEnabled) list.splice(start, 0, owner.__external);
  return hit;
}

export function hitSprite(
  twin: SpriteInternal,
  x: number,
  y: number,
  shape: boolean,
  list: Hits,
  mouse: boolean,
  owner: DisplayObjectInternal,
): boolean {
  const hits = mouse && isClosed(twin) ? null : list;
  if (!isOutOfReach(twin, x, y, owner)) {
    if (hitsSpriteChildren(twin, x, y, shape, hits, mouse, owner)) return mouse;
    if (twin._hitArea === null && hitsGraphics(twin, x, y, shape)) {
      if (!mouse || twin._mouseEnabled) hits?.push(owner.__external);
      return true;
    }
  }
  return hitsHitArea(twin, x, y, shape, hits, owner);
}

/** With a hit area, only children that take input themselves may be hit beside it. */
function hitsSpriteChildren(
  twin: SpriteInternal,
  x: number,
  y: number,
  shape: boolean,
  list: Hits,
  mouse: boolean,
  owner: DisplayObjectInternal,
): boolean {
  const start = list === null ? 0 : list.length;
  const hit = hitContainer(twin, x, y, shape, list, mouse, owner);
  if (!hit || !mouse || list === null || twin._hitArea === null) return hit;
  let end = list.length;
  while (end > start) {
    const entry = list[end - 1].__internal;
    if (entry !== twin && entry.__isInteractiveStrict()) {
      if (entry.__hasHitArea()) end = list.length;
      break;
    }
    end--;
  }
  list.length = end;
  return end > start;
}

function hitsHitArea(
  twin: SpriteInternal,
  x: number,
  y: number,
  shape: boolean,
  list: Hits,
  owner: DisplayObjectInternal,
): boolean {
  const area = twin._hitArea?.__internal as SpriteInternal | undefined;
  if (area === undefined) return false;
  const { _mouseEnabled, __visible } = area;
  if (_mouseEnabled && __visible && !isUnder(area, twin)) return false;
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
  twin: DisplayObjectInternal,
  x: number,
  y: number,
  shape: boolean,
): boolean {
  const { __visible, __maskedObject, __maskingLayer } = twin;
  if (shape && __maskedObject !== null) return false;
  twin.__visible = true;
  twin.__maskedObject = null;
  twin.__maskingLayer = 0;
  try {
    return twin.__hitTest(x, y, shape, null, true, twin);
  } finally {
    twin.__visible = __visible;
    twin.__maskedObject = __maskedObject;
    twin.__maskingLayer = __maskingLayer;
  }
}

export function hitInteractiveAlone(
  twin: InteractiveObjectInternal,
  x: number,
  y: number,
  shape: boolean,
): boolean {
  const { _mouseEnabled } = twin;
  twin._mouseEnabled = true;
  try {
    return hitTestAlone(twin, x, y, shape);
  } finally {
    twin._mouseEnabled = _mouseEnabled;
  }
}
