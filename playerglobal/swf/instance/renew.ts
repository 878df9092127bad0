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
    renewTwin(object.__internal);
    object.__renew?.();
  } finally {
    setPublicScope(scope);
  }
  const definition = object.__tag ?? object.__data ?? null;
  symbolFactory.placer?.recreate(object, definition, parent, place, frameObject);
}

/** What programs and timelines set of an engine half. Name and filters come with the placement. */
const RENEWED = [
  "__maskingLayer",
  "__maskingLayerDisabled",
  "__blendShader",
  "_cacheAsBitmap",
  "_scrollRect",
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

type TwinClass = new (external: DisplayObject | null) => DisplayObjectInternal;
/** A new engine half of each class, which has the start values. */
const patterns = new Map<unknown, DisplayObjectInternal>();

function patternOf(twin: DisplayObjectInternal): DisplayObjectInternal {
  const Twin = twin.constructor as TwinClass;
  let pattern = patterns.get(Twin);
  if (pattern === undefined) {
    pattern = new Twin(null);
    patterns.set(Twin, pattern);
  }
  return pattern;
}

function renewTwin(twin: DisplayObjectInternal): void {
  twin.__setMask(null);
  applyBlendMode(twin, 1);
  const transform = twin.__createTransform();
  transform._matrix.__identity();
  twin.__applyTransform(0);
  transform._colorTransform.__identity();
  twin.__colorChanged();
  transform._nullMatrix = false;
  if (transform._hasMatrix3D) transform.__makeIt2D();
  const pattern = patternOf(twin);
  for (const key of RENEWED) {
    if (key in pattern) Reflect.set(twin, key, Reflect.get(pattern, key));
  }
  if (twin instanceof SpriteInternal) {
    twin.__setHitArea(null);
    twin._hitAreaParent?.__internal.__setHitArea(null);
    if (twin._graphics?.__hasCommands()) twin._graphics.__clear();
  }
  twin.__setDirty(EVERYTHING);
}

/** Takes out what the program has put among the children of a clip. */
export function removeProgramChildren(clip: DisplayObject & TimelineClip): void {
  const twin = clip.__internal;
  for (let i = twin._childrenLength - 1; i >= 0; i--) {
    if (twin._children![i]._createdByTimeline === 0) clip.__removeChildAt(i);
  }
}
