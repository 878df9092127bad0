import { countSWFUse } from "../../swf/usage";
import type { DisplayObjectContainer } from "../DisplayObjectContainer";
import { Dirty } from "../geometry/changes";
import type { Stage } from "../Stage";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { treeEvents } from "./treeEvents";

/** Hangs an object under a parent, or under none, and tells those who listen. */
export function attachToParent(
  twin: DisplayObjectInternal,
  parent: DisplayObjectContainer | null,
  silent: boolean,
): void {
  const left = parent === null ? twin.__parent : null;
  twin.__setDirty(Dirty.PARENT);
  twin.__parent = parent;
  twin.__renderParent = parent;
  twin.__parentInternal = parent?.__internal ?? null;
  twin.__stageParent = null;
  if (silent) return;
  if (parent !== null) {
    twin.__external.__dispatch(treeEvents.added);
    treeEvents.added.__identity();
    return;
  }
  // The event still travels through those whom the object leaves.
  const before = twin.__disposableParent;
  twin.__disposableParent = left;
  twin.__external.__dispatch(treeEvents.removed);
  treeEvents.removed.__identity();
  twin.__disposableParent = before;
}

/** Puts an object and all below it on a stage, or takes them off. */
export function attachToStage(
  twin: DisplayObjectInternal,
  stage: Stage | null,
  internal: boolean,
  silent: boolean,
): void {
  const before = twin._stage;
  const changed = stage !== before || internal !== twin.__stageInternal;
  const isFirst = !twin.__stageNotified && stage !== null;
  if (changed) twin.__setStage(stage, internal);
  if ((changed || isFirst) && !silent) {
    announceStage(twin, stage, before);
    // A listener has moved the object: those below it were told of the latest state then.
    if (twin._stage !== stage) return;
  }
  twin.__setStageChildren(stage, internal, silent);
}

function announceStage(
  twin: DisplayObjectInternal,
  stage: Stage | null,
  before: Stage | null,
): void {
  twin.__stageNotified = true;
  if (stage !== null) {
    twin.__external.__restoreTimeline();
    twin.__external.__dispatch(treeEvents.addedToStage);
    treeEvents.addedToStage.__identity();
    return;
  }
  twin.__disposableStage = before;
  twin.__external.__dispatch(treeEvents.removedFromStage);
  treeEvents.removedFromStage.__identity();
  twin.__disposableStage = null;
}

/** Listeners may change the list meanwhile; telling a child twice does nothing. */
export function attachChildrenToStage(
  twin: DisplayObjectContainerInternal,
  stage: Stage | null,
  internal: boolean,
  silent: boolean,
): void {
  for (let i = 0; i < twin._childrenLength && twin._stage === stage; ) {
    const child = twin._children![i];
    child.__external.__broadcastSetStage(stage, internal, silent);
    if (twin._children![i] === child) i++;
  }
}

/** Ends sounds and listeners; of an object from the given file, all that came from there. */
export function stopObject(twin: DisplayObjectInternal, unload: boolean, swfUID: number): void {
  if (unload) {
    twin.__unloaded = true;
    twin._soundEngine?.stopAll();
    twin._soundEngine = null;
    twin.__external.__dropListeners(null);
  }
  if (swfUID < 0 || swfUID !== twin.__swfUID) return;
  twin.__disposed = true;
  twin.__disposeCache();
  twin.__disposeContentCache();
  twin._graphics?.__disposeCache(false);
  twin._graphics?.__clear();
  twin._graphics = null;
  twin.__swfUID = -1;
  twin.__swfTagUID = -1;
  twin.__updateReferenceCount();
}

/** Each object counts once, for the file that it is of now. */
export function countFile(twin: DisplayObjectInternal): void {
  if (twin.__swfUID === twin.__swfUIDUsed) return;
  if (twin.__swfUIDUsed >= 0) countSWFUse(twin.__swfUIDUsed, -1);
  if (twin.__swfUID >= 0) countSWFUse(twin.__swfUID, 1);
  twin.__swfUIDUsed = twin.__swfUID;
}
