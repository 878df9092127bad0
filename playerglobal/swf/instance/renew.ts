import type { DisplayObject } from "../../display/DisplayObject";
import { applyBlendMode } from "../../display/engine/blendMode";
import { DisplayObjectContainerInternal } from "../../display/engine/DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { setPublicScope } from "../../display/engine/dirty";
import { InteractiveObjectInternal } from "../../display/engine/InteractiveObjectInternal";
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

/** Name and filters come with the placement. */
function renewTwin(twin: DisplayObjectInternal): void {
  twin.__setMask(null);
  twin.__maskingLayer = 0;
  twin.__maskingLayerDisabled = 0;
  twin.__blendShader = null;
  twin._cacheAsBitmap = false;
  twin._scrollRect = null;
  applyBlendMode(twin, 1);
  const transform = twin.__createTransform();
  transform._matrix.__identity();
  twin.__applyTransform(0);
  transform._colorTransform.__identity();
  twin.__colorChanged();
  transform._nullMatrix = false;
  if (transform._hasMatrix3D) transform.__makeIt2D();
  twin.__accessibilityProperties = null;
  twin.__stageNotified = false;
  twin.__unloaded = false;
  twin.__visible = true;
  twin.__visibleTagIndex = -1;
  twin.__edited = 0;
  twin.__disableDraw = 0;
  twin.__static = 1;
  if (twin instanceof InteractiveObjectInternal) twin._mouseEnabled = true;
  if (twin instanceof DisplayObjectContainerInternal) twin._mouseChildren = true;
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
