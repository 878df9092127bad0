import { giveScratch, takeScratch } from "../../events/EventDispatcher";
import { countSWFUse } from "../../swf/usage";
import type { DisplayObjectContainer } from "../DisplayObjectContainer";
import { Dirty } from "../geometry/changes";
import type { Stage } from "../Stage";
import { noteLeaving } from "./cachedObjects";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { treeEvents } from "./treeEvents";

/** Hangs an object under a parent, or under none, and tells those who listen. */
export function attachToParent(
  internal: DisplayObjectInternal,
  parent: DisplayObjectContainer | null,
  silent: boolean,
): void {
  const left = parent === null ? internal.__parent : null;
  internal.__setDirty(Dirty.PARENT);
  internal.__parent = parent;
  internal.__renderParent = parent;
  internal.__parentInternal = parent?.__internal ?? null;
  internal.__stageParent = null;
  if (silent) return;
  if (parent !== null) {
    internal.__external.__dispatch(treeEvents.added);
    treeEvents.added.__identity();
    return;
  }
  // The event still travels through those whom the object leaves.
  const before = internal.__disposableParent;
  internal.__disposableParent = left;
  internal.__external.__dispatch(treeEvents.removed);
  treeEvents.removed.__identity();
  internal.__disposableParent = before;
}

/** Puts an object and all below it on a stage, or takes them off. */
export function attachToStage(
  internal: DisplayObjectInternal,
  stage: Stage | null,
  isPart: boolean,
  silent: boolean,
): void {
  const before = internal._stage;
  const changed = stage !== before || isPart !== internal.__stagePart;
  const isFirst = !internal.__stageNotified && stage !== null;
  if (changed) internal.__setStage(stage, isPart);
  if (changed && stage === null) noteLeaving(internal.__external);
  if ((changed || isFirst) && !silent) {
    announceStage(internal, stage, before);
    // A listener has moved the object: those below it were told of the latest state then.
    if (internal._stage !== stage) return;
  }
  internal.__setStageChildren(stage, isPart, silent);
}

function announceStage(
  internal: DisplayObjectInternal,
  stage: Stage | null,
  before: Stage | null,
): void {
  internal.__stageNotified = true;
  if (stage !== null) {
    internal.__external.__restoreTimeline();
    internal.__external.__dispatch(treeEvents.addedToStage);
    treeEvents.addedToStage.__identity();
    return;
  }
  internal.__disposableStage = before;
  internal.__external.__dispatch(treeEvents.removedFromStage);
  treeEvents.removedFromStage.__identity();
  internal.__disposableStage = null;
}

/** Listeners may change the list meanwhile: who comes in hears of the stage by that. */
export function attachChildrenToStage(
  internal: DisplayObjectContainerInternal,
  stage: Stage | null,
  isPart: boolean,
  silent: boolean,
): void {
  const count = internal._childrenLength;
  const children = takeScratch<DisplayObjectInternal>();
  for (let i = 0; i < count; i++) children[i] = internal._children![i];
  for (let i = 0; i < count; i++) {
    const child = children[i]!;
    children[i] = null;
    if (internal._stage !== stage || child.__parentInternal !== internal) continue;
    child.__external.__broadcastSetStage(stage, isPart, silent);
  }
  giveScratch(children);
}

/** Ends sounds and listeners; of an object from the given file, all that came from there. */
export function stopObject(internal: DisplayObjectInternal, unload: boolean, swfUID: number): void {
  if (unload) {
    internal.__unloaded = true;
    internal._soundEngine?.stopAll();
    internal._soundEngine = null;
    internal.__external.__dropListeners(null);
  }
  if (swfUID < 0 || swfUID !== internal.__swfUID) return;
  internal.__disposed = true;
  internal.__disposeCache();
  internal.__disposeContentCache();
  internal._graphics?.__disposeCache(false);
  internal._graphics?.__clear();
  internal._graphics = null;
  internal.__swfUID = -1;
  internal.__swfTagUID = -1;
  internal.__updateReferenceCount();
}

/** Each object counts once, for the file that it is of now. */
export function countFile(internal: DisplayObjectInternal): void {
  if (internal.__swfUID === internal.__swfUIDUsed) return;
  if (internal.__swfUIDUsed >= 0) countSWFUse(internal.__swfUIDUsed, -1);
  if (internal.__swfUID >= 0) countSWFUse(internal.__swfUID, 1);
  internal.__swfUIDUsed = internal.__swfUID;
}
