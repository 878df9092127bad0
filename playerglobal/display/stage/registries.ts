import { giveScratch, takeScratch } from "../../events/EventDispatcher";
import type { NetworkObject } from "../../events/stageHook";
import { frameClock } from "../../render/frameClock";
import { swfRegistry } from "../../swf/registry";
import type { SWF } from "../../swf/SWF";
import type { SWFTimelineContainer } from "../../swf/SWFTimelineContainer";
import { symbolFactory } from "../../swf/symbolFactory";
import { registeredSWFs, swfUsage } from "../../swf/usage";
import type { DisplayObject } from "../DisplayObject";
import { SlotRegistry } from "../SlotRegistry";

/** A clip whose timeline the stage drives. */
export interface TimelineObject extends DisplayObject {
  /** `advance`: a new movie frame begins. */
  __enterFrame(advance: boolean): void;
  /** 0 for the housekeeping between frames, else the end of a movie frame. */
  __exitFrame(step: number): void;
  readonly _data?: { readonly rootTimelineContainer: SWFTimelineContainer } | null;
}

export const timelineObjects = new SlotRegistry<TimelineObject>();
export const networkObjects = new SlotRegistry<NetworkObject>();
/** Unloaded files, which stay as long as an object uses them. */
export const releasedSWFs = new SlotRegistry<SWF>();
/** The files whose images are given back when nobody has asked for them lately. */
const containers: (SWFTimelineContainer | null)[] = [];
let containerCount = 0;

const SECONDS_OF_IDLE_IMAGES = 3;

symbolFactory.revive = (hash) => {
  const swf = findReleasedSWF(hash);
  if (swf !== null) releasedSWFs.remove(swf);
  return swf;
};

function findReleasedSWF(hash: string): SWF | null {
  return releasedSWFs.items.find((swf) => swf.getHash() === hash) ?? null;
}

export function enterTimelines(): void {
  visitTimelines(enterTimeline, 0);
}

export function exitTimelines(step: number): void {
  visitTimelines(exitTimeline, step);
}

/** Gives up unloaded files that are no longer in use, and stops the clips that came from them. */
export function tidyTimelines(): void {
  releasedSWFs.sweep(keepsSWF);
  updateTimelineContainers();
  visitTimelines(tidyTimeline, 0);
}

/** Clips that come or go meanwhile change nothing: the list is copied first. */
function visitTimelines(visit: (clip: TimelineObject, step: number) => void, step: number): void {
  const { items } = timelineObjects;
  const count = items.length;
  const clips = takeScratch<TimelineObject>();
  for (let i = 0; i < count; i++) clips[i] = items[i];
  for (let i = 0; i < count; i++) {
    const clip = clips[i]!;
    clips[i] = null;
    visit(clip, step);
  }
  giveScratch(clips);
}

function enterTimeline(clip: TimelineObject): void {
  clip.__enterFrame(true);
}

function exitTimeline(clip: TimelineObject, step: number): void {
  clip.__exitFrame(step);
}

function tidyTimeline(clip: TimelineObject): void {
  const uid = clip.__internal.__swfUID;
  if (uid >= 0 && !registeredSWFs.has(uid)) {
    clip.__stopAllMovieClips(true, uid);
    return;
  }
  const container = clip._data?.rootTimelineContainer;
  if (container) addTimelineContainer(container);
  clip.__exitFrame(0);
}

function keepsSWF(swf: SWF): boolean {
  if (swf.uid !== undefined && swf.uid >= 0 && (swfUsage.get(swf.uid) ?? 0) > 0) return true;
  swf.unregister();
  return false;
}

function addTimelineContainer(container: SWFTimelineContainer): void {
  for (let i = 0; i < containerCount; i++) if (containers[i] === container) return;
  containers[containerCount++] = container;
}

/** Called in every frame, so the list keeps its memory. */
function updateTimelineContainers(): void {
  const before = containerCount;
  containerCount = 0;
  swfRegistry.iterate(addTimelineContainer);
  for (let i = containerCount; i < before; i++) containers[i] = null;
}

/** Releases decoded images that no frame has asked for in a while. */
export function releaseIdleImages(): void {
  const idle = SECONDS_OF_IDLE_IMAGES * frameClock.frameRate;
  for (let i = 0; i < containerCount; i++) containers[i]?.__gc(frameClock.frame, idle);
}

export function serveNetwork(): void {
  const { items } = networkObjects;
  // From the last one on, so that an object may take itself off.
  for (let i = items.length - 1; i >= 0; i--) items[i]?.__onNetworkPhase();
}
