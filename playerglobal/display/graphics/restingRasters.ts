import type { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import { frameClock } from "../../render/frameClock";
import type { CommandList } from "../../render/vector/CommandList";

/**
 * Rasters that no drawing shows just now. Legs that swing are shown in the same few ways over and over:
 * at the next step the raster is there again.
 */
const resting = new Map<CacheDisplayObject, CommandList>();

/** Seconds after which a raster that nobody took is disposed of. */
const REST = 5;
/** In pixels. Small rasters lie in the atlas; others would keep textures of their own. */
const LARGEST = 256;

/** Answers whether the raster, which has no user any more, is kept. */
export function layToRest(cache: CacheDisplayObject, list: CommandList): boolean {
  const raster = cache.getSize() === 1 ? cache.getPartAt(0).getCache() : null;
  if (raster === null || cache._revision !== list.revision) return false;
  if (Math.max(raster._width, raster._height) > LARGEST) return false;
  resting.set(cache, list);
  return true;
}

export function wake(cache: CacheDisplayObject): void {
  resting.delete(cache);
}

export function disposeOfRested(): void {
  const oldest = frameClock.frame - REST * frameClock.frameRate;
  for (const [cache, { caches }] of resting) {
    if (cache._usedInFrame >= oldest) continue;
    resting.delete(cache);
    caches.splice(caches.indexOf(cache), 1);
    cache.dispose(false);
  }
}
