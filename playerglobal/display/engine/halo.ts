import type { BitmapFilter } from "../../filters/BitmapFilter";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { frameClock } from "../../render/frameClock";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { Dirty } from "../geometry/changes";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { isGatheringMask } from "./masks";

/**
 * Filters take long, and what moves its parts would be filtered in every frame. Of a glow or a shadow
 * alone nobody sees that it is a frame late: so while such an object changes all the time, only what lies
 * behind it is cached, filtered in every second frame, and the object itself is drawn over that.
 */

/** Changes in so many frames running begin it, and as many frames without one end it. */
const RUNNING = 4;
const FRAMES_BETWEEN = 2;

/** Decides whether the cache shall hold all of an object or its halo, before that is prepared. */
export function hasHalo(internal: DisplayObjectInternal): boolean {
  const isChanging = internal.__changes >= (internal._isHalo ? 1 : RUNNING);
  const isHalo = isChanging && canHaveHalo(internal);
  if (isHalo !== internal._isHalo) {
    internal._isHalo = isHalo;
    internal._dirty |= Dirty.CACHE;
    internal.__filteredInFrame = 0;
  }
  return isHalo;
}

/** Only where the picture is the same when both are drawn one after the other. */
function canHaveHalo(internal: DisplayObjectInternal): boolean {
  const { __filtersPure: filters } = internal;
  if (filters === null || !filters.every((filter) => filter.__liesBehind())) return false;
  if (internal._cacheAsBitmap || internal.__mask !== null || internal._scrollRect !== null)
    return false;
  if (isGatheringMask() || internal.__maskedObject !== null) return false;
  if (internal._blendModeLayerNeed === 1) return false;
  let at: DisplayObjectInternal | null = internal;
  while (at !== null && !at.__hasLook) at = at.__above;
  return at === null;
}

/** Whether the old halo does for this frame. To be asked in each, since it counts the changes. */
export function isHaloGoodEnough(internal: DisplayObjectInternal, isOutdated: boolean): boolean {
  const { frame } = frameClock;
  if (frame !== internal.__lookedAtInFrame) {
    internal.__lookedAtInFrame = frame;
    const changes = internal.__changes + (isOutdated ? 1 : -1);
    internal.__changes = Math.min(Math.max(changes, 0), RUNNING);
  }
  if (!internal._isHalo || internal._cache === null || !isOutdated) return false;
  if (frame - internal.__filteredInFrame >= FRAMES_BETWEEN) return false;
  const { cacheWorldTransform } = internal._cacheDetails!;
  return cacheWorldTransform.__equals(internal.__getWorldTransform(), false);
}

/** Leaves in the cache what the filters draw behind the content that it holds. */
export function applyHalo(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  prepare: (filter: BitmapFilter) => void,
): void {
  const filters = internal.__filtersPure!;
  internal.__filteredInFrame = frameClock.frame;
  let source = internal._cache!;
  let halo: BitmapData | null = null;
  for (let i = 0; i < filters.length; i++) {
    prepare(filters[i]);
    const isLast = i === filters.length - 1;
    const behind = filters[i].__applyAlone(ctx, source, !isLast);
    if (halo !== null) draw(halo, behind);
    if (!isLast) {
      // The next filter takes the object together with what lies behind it.
      const joined = SystemBitmapData.__popBuffer(source.__usedWidth, source.__usedHeight, true);
      draw(behind, joined);
      draw(source, joined);
      source.dispose();
      source = joined;
    }
    halo?.dispose();
    halo = behind;
  }
  source.dispose();
  internal._cache = halo;
}

function draw(source: BitmapData, target: BitmapData): void {
  target.__drawWithQuality(source, null, null, 1, null, false, null, false);
}
