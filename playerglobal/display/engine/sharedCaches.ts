import type { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";

/** Instances that hold a content cache, by the file and the tag that they were built from. */
const instances = new Map<number, DisplayObjectInternal[]>();

/** Tags are numbered with 16 bits. */
const TAGS = 0x10000;

function keyOf(twin: DisplayObjectInternal): number {
  return twin.__swfUID * TAGS + twin.__swfTagUID;
}

export function shareCache(twin: DisplayObjectInternal): void {
  const list = instances.get(keyOf(twin));
  if (list === undefined) instances.set(keyOf(twin), [twin]);
  else if (!list.includes(twin)) list.push(twin);
}

export function unshareCache(twin: DisplayObjectInternal): void {
  const list = instances.get(keyOf(twin));
  const index = list === undefined ? -1 : list.indexOf(twin);
  if (index < 0) return;
  list!.splice(index, 1);
  if (list!.length === 0) instances.delete(keyOf(twin));
}

/** Another instance of the same tag whose cache fits. */
export function findSharedCache(
  twin: DisplayObjectInternal,
  fits: (cache: CacheDisplayObject) => boolean,
): DisplayObjectInternal | null {
  const list = instances.get(keyOf(twin));
  if (list === undefined) return null;
  for (const other of list) {
    const cache = other._contentCache ?? other._contentCacheSuitable;
    if (other !== twin && cache !== null && fits(cache)) return other;
  }
  return null;
}
