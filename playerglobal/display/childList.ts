import type { DisplayObject } from "./DisplayObject";
import type { DisplayObjectContainer } from "./DisplayObjectContainer";
import type { DisplayObjectContainerInternal } from "./engine/DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./engine/DisplayObjectInternal";
import { Dirty } from "./geometry/changes";

/** Puts a child at a place, taking it from where it was. A wrong place becomes the nearest one. */
export function addChild(
  container: DisplayObjectContainer,
  child: DisplayObject,
  place: number,
  silent: boolean,
  toMaskLayer: boolean,
): DisplayObject {
  const list = container.__internal;
  const internal = child.__internal;
  let index = Math.max(0, Math.min(place, list._childrenLength));
  if (internal.__parent === container) {
    if (moveChild(list, internal, index)) joinMaskLayer(list, internal, toMaskLayer);
    return child;
  }
  const former = internal.__parent;
  const wasOnStage = former !== null && internal._stage !== null;
  if (former !== null) {
    former.__removeChildAt(former.__internal.__indexOf(internal), silent, true);
    // Listeners may have moved the child meanwhile, and are not overruled.
    if (internal.__parent !== null) return child;
    if (isWithin(container, child)) {
      child.__broadcastSetStage(null, list.__stagePart, silent);
      return child;
    }
    index = Math.min(index, list._childrenLength);
  }
  list._children ??= [];
  list._children.splice(index, 0, internal);
  list._childrenLength++;
  internal.__setDirty(Dirty.TRANSFORM);
  child.__broadcastSetParent(container, silent);
  // On the way from one place of the stage to another it hears nothing of the stage.
  const isNew = list._stage !== null && !wasOnStage;
  if (internal.__parent === container && (isNew || internal._stage !== list._stage)) {
    child.__broadcastSetStage(list._stage, list.__stagePart, silent);
  }
  joinMaskLayer(list, internal, toMaskLayer);
  return child;
}

function isWithin(container: DisplayObjectContainer, object: DisplayObject): boolean {
  let at: DisplayObject | null = container;
  while (at !== null && at !== object) at = at.__internal.__parent;
  return at !== null;
}

/** Answers whether anything moved. */
function moveChild(
  list: DisplayObjectContainerInternal,
  child: DisplayObjectInternal,
  place: number,
): boolean {
  const children = list._children!;
  const from = list.__indexOf(child);
  const to = Math.min(place, list._childrenLength - 1);
  if (from === to) return false;
  if (from < to) children.copyWithin(from, from + 1, to + 1);
  else children.copyWithin(to + 1, to, from);
  children[to] = child;
  return true;
}

/** Masks the child by the layer that masks, or is, the object right below it. */
function joinMaskLayer(
  list: DisplayObjectContainerInternal,
  child: DisplayObjectInternal,
  toMaskLayer: boolean,
): void {
  const below = toMaskLayer ? list._children![list.__indexOf(child) - 1] : undefined;
  if (below !== undefined) {
    const layer = below.__maskingLayer === 1 ? below.__external : below.__mask;
    if (layer?.__internal.__maskingLayer === 1) child.__setTimelineMask(layer);
  }
  list.__setDirty(Dirty.CONTENT);
}

/** Takes a child out of the list first, and tells it then. Answers null for a wrong index. */
export function removeChild(
  container: DisplayObjectContainer,
  index: number,
  silent: boolean,
  keepStage: boolean,
): DisplayObject | null {
  const list = container.__internal;
  if (!(index >= 0 && index < list._childrenLength)) return null;
  const [internal] = list._children!.splice(index, 1);
  const child = internal.__external;
  list._childrenLength--;
  child.__broadcastSetParent(null, silent);
  // A listener may have given it a new place.
  if (!keepStage && internal.__parent === null) {
    internal.__setDirty(Dirty.TRANSFORM);
    internal.__disposableParent = container;
    child.__broadcastSetStage(null, list.__stagePart, silent);
    internal.__disposableParent = null;
  }
  list.__setDirty(Dirty.CONTENT);
  return child;
}

export function swapChildren(list: DisplayObjectContainerInternal, a: number, b: number): void {
  const children = list._children!;
  const first = children[a];
  children[a] = children[b];
  children[b] = first;
  list.__setDirty(Dirty.CONTENT);
}
