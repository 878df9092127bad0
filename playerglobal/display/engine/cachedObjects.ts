import { frameClock } from "../../render/frameClock";
import { registeredSWFs } from "../../swf/usage";
import type { DisplayObject } from "../DisplayObject";
import { continueDrawingAhead } from "../graphics/drawingAhead";
import { disposeOfRested } from "../graphics/restingRasters";
import { SlotRegistry } from "../SlotRegistry";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { findSharedCache } from "./sharedCaches";

/** A video, as far as the sweep needs to know it. */
export interface VideoObject extends DisplayObject {
  readonly __netStream: { readonly _disposed?: boolean } | null;
}

export const cachedObjects = new SlotRegistry<DisplayObject>();
export const videoObjects = new SlotRegistry<VideoObject>();

/** Whoever holds a cache is looked at now and then, until its last cache is gone. */
export function addCachedObject(object: DisplayObject): void {
  cachedObjects.add(object);
}

/** Holders of caches that have left the stage since the last frame. */
const leavers = new Set<DisplayObject>();

/** To be called when an object leaves the stage: what it had may not fit when it comes back. */
export function noteLeaving(object: DisplayObject): void {
  if (cachedObjects.has(object)) leavers.add(object);
}

export function addVideoObject(video: VideoObject): void {
  videoObjects.add(video);
}

/** A second. */
const LOOKS = 4;
let lookedAt = 0;
/** Longest and shortest life, in seconds, of an unused cache on the stage. */
const LONGEST = 10;
const SHORTEST = 2;

/** Once a frame: frees caches that nobody has drawn for a while, and what came from files that are gone. */
export function sweepCaches(): void {
  continueDrawingAhead();
  videoObjects.sweep(keepsVideo);
  for (const object of leavers) if (!keepsCaches(object)) cachedObjects.remove(object);
  leavers.clear();
  const { frame, frameRate } = frameClock;
  if (frame >= lookedAt && frame < lookedAt + frameRate / LOOKS) return;
  lookedAt = frame;
  cachedObjects.sweep(keepsCaches);
  disposeOfRested();
}

function keepsVideo(video: VideoObject): boolean {
  releaseUnloaded(video);
  return video.__netStream !== null && video.__netStream._disposed !== true;
}

function releaseUnloaded(object: DisplayObject): void {
  const uid = object.__internal.__swfUID;
  if (uid >= 0 && !registeredSWFs.has(uid)) object.__stopAllMovieClips(true, uid);
}

function keepsCaches(object: DisplayObject): boolean {
  releaseUnloaded(object);
  const internal = object.__internal;
  const atStage = internal.__isObjectAtStage();
  const oldest = frameClock.frame - lifetimeOf(internal, atStage);
  return (
    // Each of them must be looked at, whatever the others answer.
    Number(keepsBitmapCache(internal, oldest)) +
      Number(keepsContentCache(internal, oldest, atStage)) +
      Number(keepsGraphicsCache(internal, oldest, atStage)) >
    0
  );
}

/** In frames: a loop of all timelines above the object, which may show it again. */
function lifetimeOf(internal: DisplayObjectInternal, atStage: boolean): number {
  const { frameRate } = frameClock;
  const loop = Math.min(internal._concatenatedTotalFrames, LONGEST * frameRate);
  return atStage ? Math.max(loop, SHORTEST * frameRate) : loop;
}

function keepsBitmapCache(internal: DisplayObjectInternal, oldest: number): boolean {
  if (internal._cache === null) return false;
  if (internal._cache._usedInFrame > oldest) return true;
  internal.__disposeCache();
  return false;
}

function keepsContentCache(
  internal: DisplayObjectInternal,
  oldest: number,
  atStage: boolean,
): boolean {
  const cache = internal._contentCache ?? internal._contentCacheSuitable;
  if (cache === null) return false;
  const isShared = () => findSharedCache(internal, (one) => one === cache) !== null;
  if (cache._usedInFrame > oldest && (atStage || !isShared())) return true;
  internal.__disposeContentCache();
  return false;
}

function keepsGraphicsCache(
  internal: DisplayObjectInternal,
  oldest: number,
  atStage: boolean,
): boolean {
  const graphics = internal._graphics;
  const cache = graphics === null ? null : (graphics._cache ?? graphics._suitableCache);
  if (graphics === null || cache === null) return false;
  // Who made it must not wait for the others: they may show it for ever, and it holds all above it.
  const isShared = cache._users > 1;
  if (cache._usedInFrame > oldest && (atStage || !isShared)) return true;
  // The next level shows the same friends as the last one.
  graphics.__disposeCache(false, true);
  return false;
}
