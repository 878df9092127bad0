import type { BitmapFilter } from "../../filters/BitmapFilter";
import { contextHook } from "../../render/contextHook";
import { frameClock } from "../../render/frameClock";
import { Dirty, Drawable } from "../geometry/changes";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";

/** Gives an object copies of the filters, unless it has the same already. */
export function setFilters(
  internal: DisplayObjectInternal,
  filters: readonly BitmapFilter[],
  count: number,
): void {
  if (isSameList(internal, filters, count)) return;
  const ctx = contextHook.current?.getCtx(frameClock.stage);
  internal.__filters = [];
  internal.__filtersPure = [];
  internal.__filterHashes = [];
  for (let i = 0; i < count; i++) {
    const copy = filters[i].clone();
    if (copy === null) continue;
    if (ctx) copy.__init(ctx);
    internal.__filters.push(copy);
    internal.__filterHashes.push(copy.__getHash());
    // A filter that changes no pixel is kept for the program, but costs no cache.
    if (!copy.__notImplemented && !copy.__isIdentical()) internal.__filtersPure.push(copy);
  }
  internal.__setNeedCache();
  internal.__setDirty(Dirty.CONTENT);
  // The object may be out of view, and its glow not.
  if (internal.__drawable === Drawable.EVALUATED) internal.__setWorldTransformInvalid();
}

function isSameList(
  internal: DisplayObjectInternal,
  filters: readonly BitmapFilter[],
  count: number,
): boolean {
  const { __filters: known, __filterHashes: hashes } = internal;
  if (known === null || hashes === null) return count === 0;
  if (hashes.length !== count) return false;
  for (let i = 0; i < count; i++) {
    // Different kinds may have equal parameters.
    if (known[i].constructor !== filters[i].constructor) return false;
    if (hashes[i] === null || hashes[i] !== filters[i].__getHash()) return false;
  }
  return true;
}
