import type { BitmapData } from "../../render/bitmap/BitmapData";
import { takeMaskAlong } from "../../render/bitmap/drawnSpaces";
import { noteChange } from "../../render/pictureChanges";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BlendMode } from "../../swf/consts/BlendMode";
import type { DisplayObject } from "../DisplayObject";
import { Dirty } from "../geometry/changes";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { markContent } from "./dirty";

/**
 * Two kinds of masks exist side by side. One set by program code masks exactly one object; a layer
 * of a timeline masks all that the timeline places above it, up to a depth. The first takes
 * precedence.
 */

/** Tells shapes that they are drawn as a mask: opaque, whatever their fills. */
const AS_MASK = 1;
/** What a mask reports besides moving; movement is seen by comparing its place with the cache's. */
const CHANGED = Dirty.LOOK | Dirty.CONTENT;

export function setMask(internal: DisplayObjectInternal, wanted: DisplayObject | null): void {
  const mask = hidesNothing(wanted, internal) ? null : wanted;
  if (internal.__maskingLayer === 1) disableMaskingLayer(internal);
  if (internal.__maskedObject !== null) setMask(internal.__maskedObject.__internal, null);
  if (mask === internal.__mask) return;
  const old = internal.__mask?.__internal;
  if (old?.__maskingLayer === 1) removeMaskedObject(old, internal.__external);
  else if (old !== undefined) setMaskedObject(old, null);
  internal.__mask = mask;
  internal.__setMaskToChildren(mask);
  if (mask !== null) takeMask(mask.__internal, internal.__external);
  maskChanged(internal);
}

/** All that can be seen of an object lies within itself and on the stage, which is never hidden. */
function hidesNothing(mask: DisplayObject | null, masked: DisplayObjectInternal): boolean {
  return mask !== null && (mask === masked.__external || mask.__internal._stage === mask);
}

function takeMask(mask: DisplayObjectInternal, masked: DisplayObject): void {
  if (mask.__maskingLayer === 1) disableMaskingLayer(mask);
  if (mask.__maskedObject !== null) setMask(mask.__maskedObject.__internal, null);
  setMaskedObject(mask, masked);
}

/** Masks an object by a layer of its timeline, or by none. */
export function setTimelineMask(internal: DisplayObjectInternal, mask: DisplayObject | null): void {
  if (mask === internal.__mask || mask?.__internal.__maskingLayerDisabled === 1) return;
  const old = internal.__mask?.__internal;
  if (old !== undefined && old.__maskingLayer === 0) return;
  if (old !== undefined) removeMaskedObject(old, internal.__external);
  internal.__mask = mask;
  internal.__setMaskToChildren(mask);
  if (mask !== null) addMaskedObject(mask.__internal, internal.__external);
  maskChanged(internal);
}

function maskChanged(internal: DisplayObjectInternal): void {
  internal.__setNeedCache();
  internal.__setDirty(Dirty.CONTENT);
}

function setMaskedObject(mask: DisplayObjectInternal, masked: DisplayObject | null): void {
  mask.__maskedObject = masked;
  setDisableDraw(mask);
  mask.__setDirty(Dirty.LOOK);
}

function addMaskedObject(layer: DisplayObjectInternal, masked: DisplayObject): void {
  layer.__maskedObjectList ??= [];
  layer.__maskedObjectList[layer.__maskedObjectListLength++] = masked;
}

function removeMaskedObject(layer: DisplayObjectInternal, masked: DisplayObject): void {
  layer.__maskedObjectList ??= [];
  const index = layer.__maskedObjectList.indexOf(masked);
  if (index >= 0) {
    layer.__maskedObjectList.splice(index, 1);
    layer.__maskedObjectListLength--;
  }
  layer.__setDirty(Dirty.CONTENT);
}

/** What the layer masked is free again; the timeline does not make it a layer anew. */
function disableMaskingLayer(layer: DisplayObjectInternal): void {
  emptyMaskingLayer(layer);
  layer.__maskingLayer = 0;
  layer.__maskingLayerDisabled = 1;
  setDisableDraw(layer);
  layer.__setNeedCache();
}

/** The object stays a layer. */
export function emptyMaskingLayer(layer: DisplayObjectInternal): void {
  const masked = layer.__maskedObjectList ?? [];
  const count = layer.__maskedObjectListLength;
  layer.__maskedObjectList = null;
  layer.__maskedObjectListLength = 0;
  for (let i = 0; i < count; i++) {
    const internal = masked[i].__internal;
    if (internal.__mask !== layer.__external) continue;
    internal.__mask = null;
    internal.__setMaskToChildren(null);
    maskChanged(internal);
  }
}

/** Up to this alpha an object counts as invisible. */
const INVISIBLE_ALPHA = 0.01;

/** Masks are drawn only where they mask; the last look at a hidden object tells its parent. */
export function setDisableDraw(internal: DisplayObjectInternal): void {
  noteChange();
  internal.__plainImage = null;
  const alpha = internal.__transform?._colorTransform.alphaMultiplier ?? 1;
  const shown =
    internal.__visible &&
    alpha > INVISIBLE_ALPHA &&
    internal.__maskedObject === null &&
    internal.__maskingLayer === 0;
  if (shown) internal.__disableDraw = 0;
  else if (internal.__disableDraw === 0) internal.__disableDraw = 2;
}

/** Whether the walk that is under way gathers the shape of a mask. */
export function isGatheringMask(): boolean {
  return underWay.length > 0;
}

/** Coverage alone counts for a layer of a timeline, so that a cache of its look would be idle. */
export function needsCache(internal: DisplayObjectInternal): boolean {
  return (
    (internal._cacheAsBitmap && internal.__maskingLayer === 0) ||
    (internal.__filtersPure !== null && internal.__filtersPure.length > 0) ||
    internal.__mask !== null ||
    (internal._blendModeLayer === 1 && internal._blendModeLayerNeed === 1) ||
    // A kernel blends the object as one picture.
    (internal._blendMode === BlendMode.SHADER && internal.__blendShader !== null)
  );
}

/** Masks whose shapes are being gathered, the innermost last. */
const underWay: DisplayObjectInternal[] = [];

/** A mask can hold what it masks, which then is no part of its shape. */
export function isHeldByMask({ __mask }: DisplayObjectInternal): boolean {
  return __mask !== null && underWay.includes(__mask.__internal);
}

/** Does what asks a mask for its shape. */
export function gatherMask<T>(mask: DisplayObjectInternal, work: () => T): T {
  underWay.push(mask);
  try {
    return work();
  } finally {
    underWay.pop();
  }
}

/** Prepares an object to be drawn as a mask; answers whether what it masks must be drawn anew. */
export function predrawMask(
  mask: DisplayObjectInternal,
  ctx: WebGLContext2D,
  flags: number,
): boolean {
  takeMaskAlong(mask);
  // Nobody tells it that the stage was scaled.
  if (mask.__above === null) mask.__setWorldTransformInvalid();
  // A mask can have one of its own.
  const own = mask.__mask?.__internal;
  if (own && !underWay.includes(own) && predrawMask(own, ctx, flags)) markContent(mask);
  gatherMask(mask, () => mask.__predraw(ctx, flags, AS_MASK));
  return (mask._dirty & CHANGED) !== 0;
}

/** Draws the place that a mask covers, as `__drawAsMask` does. */
export function drawMask(
  mask: DisplayObjectInternal,
  target: BitmapData,
  x: number,
  y: number,
  fromCache: boolean,
): void {
  gatherMask(mask, () => mask.__drawAsMask(target, x, y, fromCache));
}

/** On the stage counts also what only masks something there. */
export function isAtStage(internal: DisplayObjectInternal): boolean {
  if (internal._stage !== null) return true;
  const isMask = internal.__maskedObject !== null || internal.__maskingLayer === 1;
  const mask = isMask ? internal : (internal.__maskInherited?.__internal ?? null);
  if (mask === null) return false;
  if (mask.__maskedObject !== null) return mask.__maskedObject.__internal._stage !== null;
  for (let i = 0; i < mask.__maskedObjectListLength; i++) {
    if (mask.__maskedObjectList![i].__internal._stage !== null) return true;
  }
  return false;
}
