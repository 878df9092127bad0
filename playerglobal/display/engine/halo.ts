import type { BitmapFilter } from "../../filters/BitmapFilter";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { frameClock } from "../../render/frameClock";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { currentStage } from "../currentStage";
import { Dirty } from "../geometry/changes";
import { Matrix } from "../geometry/Matrix";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { isGatheringMask } from "./masks";

/**
 * Filters take long, and what moves its parts would be filtered in every frame. So while an object with a
 * glow or a shadow changes all the time, only what lies behind it is cached, and the object itself is drawn
 * over that. It is filtered anew when its outline has changed, or arms would leave their shadow behind.
 * Who stands and breathes can wait for that, so that friends cost little more than one filter in a frame.
 */

/** Changes in so many frames running begin it, and as many frames without one end it. */
const RUNNING = 4;
/** Something can change that its outline doesn't tell. */
const MOST_FRAMES = 6;
/** In pixels of the page, by which a part may have moved. */
const SAME_PLACE = 1;

/** Decides whether the cache shall hold all of an object or its halo, before that is prepared. */
export function hasHalo(internal: DisplayObjectInternal): boolean {
  const isChanging = internal.__changes >= (internal._isHalo ? 1 : RUNNING);
  const isHalo = isChanging && canHaveHalo(internal);
  if (isHalo !== internal._isHalo) {
    internal._isHalo = isHalo;
    internal._dirty |= Dirty.CACHE;
    internal.__outline = null;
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
  if (frame - internal.__filteredInFrame >= MOST_FRAMES) return false;
  const { cacheWorldTransform } = internal._cacheDetails!;
  const world = internal.__getWorldTransform();
  return cacheWorldTransform.__equals(world, false) && fitsOutline(internal, world);
}

const outline: number[] = [];
const unplaced = new Matrix();

function fitsOutline(internal: DisplayObjectInternal, world: Matrix): boolean {
  const { __outline: filtered } = internal;
  const allowed = SAME_PLACE * (currentStage.current?.__internal.__matrix.a ?? 1);
  if (filtered === null) return false;
  const edges = outlineOf(internal, world);
  return (
    edges.length === filtered.length &&
    edges.every((edge, i) => Math.abs(edge - filtered[i]) <= allowed)
  );
}

/** Wherever the object itself is. The answer holds until the next one. */
function outlineOf(internal: DisplayObjectInternal, world: Matrix): readonly number[] {
  outline.length = 0;
  internal.__addOutline(outline, unplaced.__copyFrom(world, 0));
  return outline;
}

/** Leaves in the cache what the filters draw behind the content that it holds. */
export function applyHalo(
  internal: DisplayObjectInternal,
  ctx: WebGLContext2D,
  prepare: (filter: BitmapFilter) => void,
): void {
  const filters = internal.__filtersPure!;
  internal.__filteredInFrame = frameClock.frame;
  internal.__outline = [...outlineOf(internal, internal.__getWorldTransform())];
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
