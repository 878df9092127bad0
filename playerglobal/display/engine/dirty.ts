import { noteChange } from "../../render/pictureChanges";
import { Dirty } from "../geometry/changes";
import { Rectangle } from "../geometry/Rectangle";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";

/** 1 while program code may run, 0 while the runtime draws or builds the content of a tag. */
let publicScope = 1;

export function setPublicScope(value: number): number {
  const before = publicScope;
  publicScope = value;
  return before;
}

export function setDirty(internal: DisplayObjectInternal, bits: number): void {
  noteChange();
  internal._dirty |= bits;
  if ((bits & Dirty.TRANSFORM) !== 0 && internal._worldTransformInvalid === 0) {
    internal.__setWorldTransformInvalid();
  }
  if (publicScope === 0) return;
  const content = (bits & Dirty.CONTENT) !== 0;
  if (content || internal.__static === 1) endStaticState(internal, content);
}

/** For what runs every frame: a mark that is there already is no new change. */
export function markContent(internal: DisplayObjectInternal): void {
  if ((internal._dirty & Dirty.CONTENT) === 0) internal.__setDirty(Dirty.CONTENT);
}

/**
 * To be called when program code gets hold of an object's graphics or bitmap: it can change them at
 * any time from then on, and the object hears of that only when it is drawn.
 */
export function exposeContent(internal: DisplayObjectInternal): void {
  if (publicScope === 1) endStaticState(internal, true);
}

/** Ancestors whose content is static form an unbroken chain, so the first other one ends the walk. */
function endStaticState(internal: DisplayObjectInternal, content: boolean): void {
  internal.__static = 0;
  if (content) endStaticContent(internal);
  let at = internal.__above;
  while (at !== null && at.__staticContent === 1) {
    at.__static = 0;
    endStaticContent(at);
    at = at.__above;
  }
}

/** Bounds are remembered only while the content is static. */
function endStaticContent(internal: DisplayObjectInternal): void {
  if (internal.__staticContent === 0) return;
  internal.__staticContent = 0;
  if (internal.__staticBounds !== null) Rectangle.__pool.release(internal.__staticBounds);
  if (internal.__staticBoundsVisible !== null)
    Rectangle.__pool.release(internal.__staticBoundsVisible);
  internal.__staticBounds = null;
  internal.__staticBoundsVisible = null;
}

/** The mark of an outdated cache stays until the cache is made anew. */
export function clearDirty(internal: DisplayObjectInternal): void {
  internal._dirty &= Dirty.CACHE;
  internal.__shown = internal.__drawable > 1;
}

export function isDirty(internal: DisplayObjectInternal): boolean {
  return (internal._dirty & ~Dirty.CACHE) !== 0;
}
