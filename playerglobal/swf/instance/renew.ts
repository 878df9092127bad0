import type { DisplayObject } from "../../display/DisplayObject";
import { applyBlendMode } from "../../display/engine/blendMode";
import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { setPublicScope } from "../../display/engine/dirty";
import { SpriteInternal } from "../../display/engine/SpriteInternal";
import { Dirty } from "../../display/geometry/changes";
import type { int } from "../../kernel/numbers";
import { symbolFactory } from "../symbolFactory";
import type { FrameObject } from "../timeline/FrameObject";
import { resetFields } from "./programFields";
import type { SymbolObject } from "./SymbolObject";
import type { TimelineClip } from "./withTimeline";

const EVERYTHING = Dirty.LOOK | Dirty.TRANSFORM | Dirty.MOVED | Dirty.CONTENT;

/**
 * Puts an object that was in use before into a timeline. To the program it is a new one: nothing of
 * its former life is left, and its constructor runs.
 */
export function renew(
  object: SymbolObject,
  parent: TimelineClip,
  place: int,
  frameObject: FrameObject,
): void {
  const scope = setPublicScope(0);
  try {
    // What the program did to it after it had left the timeline.
    object.__stopAllMovieClips(true, -1);
    resetFields(object);
    renewInternal(object.__internal);
    object.__renew?.();
  } finally {
    setPublicScope(scope);
  }
  const definition = object.__tag ?? object.__data ?? null;
  symbolFactory.placer?.recreate(object, definition, parent, place, frameObject);
}

/** What programs and timelines set of an internal. Name and filters come with the placement. */
const RENEWED = [
  "__maskingLayer",
  "__maskingLayerDisabled",
  "__blendShader",
  "_cacheAsBitmap",
  "_scrollRect",
  "_scale9Grid",
  "__accessibilityProperties",
  "__stageNotified",
  "__unloaded",
  "__visible",
  "__visibleTagIndex",
  "__edited",
  "__disableDraw",
  "__static",
  "_mouseEnabled",
  "_mouseChildren",
] as const;

type InternalClass = new (external: DisplayObject | null) => DisplayObjectInternal;
/** A new internal of each class, which has the start values. */
const patterns = new Map<unknown, DisplayObjectInternal>();

function patternOf(internal: DisplayObjectInternal): DisplayObjectInternal {
  const Internal = internal.constructor as InternalClass;
  let pattern = patterns.get(Internal);
  if (pattern === undefined) {
    pattern = new Internal(null);
    patterns.set(Internal, pattern);
  }
  return pattern;
}

function renewInternal(internal: DisplayObjectInternal): void {
  internal.__setMask(null);
  applyBlendMode(internal, 1);
  const transform = internal.__createTransform();
  transform._matrix.__identity();
  internal.__applyTransform(0);
  transform._colorTransform.__identity();
  internal.__colorChanged();
  transform._nullMatrix = false;
  if (transform._hasMatrix3D) transform.__makeIt2D();
  const pattern = patternOf(internal);
  for (const key of RENEWED) {
    if (key in pattern) Reflect.set(internal, key, Reflect.get(pattern, key));
  }
  internal.__setNeedCache();
  if (internal instanceof SpriteInternal) {
    internal.__setHitArea(null);
    internal._hitAreaParent?.__internal.__setHitArea(null);
    if (internal._graphics?.__hasCommands()) internal._graphics.__clear();
  }
  internal.__setDirty(EVERYTHING);
}

/** Takes out what the program has put among the children of a clip. */
export function removeProgramChildren(clip: DisplayObject & TimelineClip): void {
  const internal = clip.__internal;
  for (let i = internal._childrenLength - 1; i >= 0; i--) {
    if (internal._children![i]._createdByTimeline === 0) clip.__removeChildAt(i);
  }
}
