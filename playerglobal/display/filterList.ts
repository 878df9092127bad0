import type { BitmapFilter } from "../filters/BitmapFilter";
import { contextHook } from "../render/contextHook";
import { frameClock } from "../render/frameClock";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { Dirty } from "./geometry/changes";

/** Gives an object copies of the filters, unless it has the same already. */
export function setFilters(
  twin: DisplayObjectInternal,
  filters: readonly BitmapFilter[],
  count: number,
): void {
  if (isSameList(twin, filters, count)) return;
  const ctx = contextHook.current?.getCtx(frameClock.stage);
  twin.__filters = [];
  twin.__filtersPure = [];
  twin.__filterHashes = [];
  for (let i = 0; i < count; i++) {
    const copy = filters[i].clone();
    if (copy === null) continue;
    if (ctx) copy.__init(ctx);
    twin.__filters.push(copy);
    twin.__filterHashes.push(copy.__getHash());
    // A filter that changes no pixel is kept for the program, but costs no cache.
    if (!copy.__notImplemented && !copy.__isIdentical()) twin.__filtersPure.push(copy);
  }
  twin.__setNeedCache();
  twin.__setDirty(Dirty.CONTENT);
}

function isSameList(
  twin: DisplayObjectInternal,
  filters: readonly BitmapFilter[],
  count: number,
): boolean {
  const hashes = twin.__filterHashes;
  if (hashes === null) return count === 0;
  if (hashes.length !== count) return false;
  return hashes.every((hash, i) => hash !== null && hash === filters[i].__getHash());
}
