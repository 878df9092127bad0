import type { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";

/** Instances that hold a content cache, by the file and the tag that they were built from. */
const instances = new Map<number, DisplayObjectInternal[]>();

/** Tags are numbered with 16 bits. */
const TAGS = 0x10000;

function keyOf(internal: DisplayObjectInternal): number {
  return internal.__swfUID * TAGS + internal.__swfTagUID;
}

export function shareCache(internal: DisplayObjectInternal): void {
  const list = instances.get(keyOf(internal));
  if (list === undefined) instances.set(keyOf(internal), [internal]);
  else if (!list.includes(internal)) list.push(internal);
}

export function unshareCache(internal: DisplayObjectInternal): void {
  const list = instances.get(keyOf(internal));
  const index = list === undefined ? -1 : list.indexOf(internal);
  if (index < 0) return;
  list!.splice(index, 1);
  if (list!.length === 0) instances.delete(keyOf(internal));
}

/** Another instance of the same tag whose cache fits. */
export function findSharedCache(
  internal: DisplayObjectInternal,
  fits: (cache: CacheDisplayObject) => boolean,
): DisplayObjectInternal | null {
  const list = instances.get(keyOf(internal));
  if (list === undefined) return null;
  for (const other of list) {
    const cache = other._contentCache ?? other._contentCacheSuitable;
    if (other !== internal && cache !== null && fits(cache)) return other;
  }
  return null;
}
