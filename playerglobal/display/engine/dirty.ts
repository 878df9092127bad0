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

export function setDirty(twin: DisplayObjectInternal, bits: number): void {
  twin._dirty |= bits;
  if ((bits & Dirty.TRANSFORM) !== 0 && twin._worldTransformInvalid === 0) {
    twin.__setWorldTransformInvalid();
  }
  if (publicScope === 0) return;
  const content = (bits & Dirty.CONTENT) !== 0;
  if (content || twin.__static === 1) endStaticState(twin, content);
}

/** Ancestors whose content is static form an unbroken chain, so the first other one ends the walk. */
function endStaticState(twin: DisplayObjectInternal, content: boolean): void {
  twin.__static = 0;
  if (content) endStaticContent(twin);
  let at = twin.__above;
  while (at !== null && at.__staticContent === 1) {
    at.__static = 0;
    endStaticContent(at);
    at = at.__above;
  }
}

/** Bounds are remembered only while the content is static. */
function endStaticContent(twin: DisplayObjectInternal): void {
  if (twin.__staticContent === 0) return;
  twin.__staticContent = 0;
  if (twin.__staticBounds !== null) Rectangle.__pool.release(twin.__staticBounds);
  if (twin.__staticBoundsVisible !== null) Rectangle.__pool.release(twin.__staticBoundsVisible);
  twin.__staticBounds = null;
  twin.__staticBoundsVisible = null;
}

/** The mark of an outdated cache stays until the cache is made anew. */
export function clearDirty(twin: DisplayObjectInternal): void {
  twin._dirty &= Dirty.CACHE;
  twin.__shown = twin.__drawable > 1;
}

export function isDirty(twin: DisplayObjectInternal): boolean {
  return (twin._dirty & ~Dirty.CACHE) !== 0;
}
