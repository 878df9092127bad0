import { addChild, removeChild } from "../../display/childList";
import type { DisplayObject } from "../../display/DisplayObject";
import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { Dirty } from "../../display/geometry/changes";
import type { int } from "../../kernel/numbers";
import type { ITag } from "../ITag";
import type { TagStartSound } from "../tags/sounds/soundControl";
import { TagDefineSound } from "../tags/sounds/TagDefineSound";
import type { Frame } from "../timeline/Frame";
import type { FrameObject } from "../timeline/FrameObject";
import { placeObject } from "./placeObject";
import { clearNamedChild, setNamedChild } from "./programFields";
import { renew } from "./renew";
import type { SymbolObject } from "./SymbolObject";
import type { TimelinePlayer, TimelineRecord } from "./TimelinePlayer";
import type { TimelineClip } from "./withTimeline";

/**
 * Makes a clip show a frame: what left the frame goes to the pool, what stays is placed where it has
 * changed, and the rest comes from the pool or is made. Then the sounds of the frame start.
 */
export function showFrame(
  player: TimelinePlayer,
  clip: TimelineClip,
  frame: Frame,
  isBackwards: boolean,
): void {
  const objects = frame.getObjectsSortedByDepth();
  if (objects !== player.shownObjects || player.isDisturbed) {
    player.shownObjects = objects;
    player.isDisturbed = false;
    removeMissing(player, clip, objects);
    placeObjects(player, clip, objects, isBackwards);
  }
  if (frame.sounds !== null) startSounds(player, clip, frame.sounds);
}

/** Both lists are in order of depth, so one walk through them is enough. */
function removeMissing(
  player: TimelinePlayer,
  clip: TimelineClip,
  objects: readonly FrameObject[],
): void {
  const { placed } = player;
  let at = 0;
  let kept = 0;
  for (let i = 0; i < placed.length; i++) {
    const { depth, characterId } = placed[i].frameObject;
    while (at < objects.length && objects[at].depth < depth) at++;
    const stays =
      at < objects.length && objects[at].depth === depth && objects[at].characterId === characterId;
    if (stays) placed[kept++] = placed[i];
    else retire(player, clip, placed[i]);
  }
  if (kept < placed.length) placed.length = kept;
}

/** Before a clip starts anew: what the program has taken out stays the program's. */
export function retireAbsent(player: TimelinePlayer, clip: TimelineClip): void {
  player.placed = player.placed.filter((record) => {
    const isThere = record.object.__internal.__parent === clip;
    if (!isThere) retire(player, clip, record);
    return isThere;
  });
}

/** An object that the program has taken elsewhere is the program's. */
function retire(player: TimelinePlayer, clip: TimelineClip, record: TimelineRecord): void {
  const { object } = record;
  const internal = object.__internal;
  endMaskingLayer(internal);
  internal.__setTimelineMask(null);
  if (internal.__parent === clip) {
    removeChild(clip, clip.__internal.__indexOf(internal), false, false);
    // A listener may have given it a new place.
    if (internal.__parent === null) {
      object.__stopAllMovieClips(true, -1);
      poolOf(player, record.frameObject.characterId).push(record);
    }
  }
  clearNamedChild(clip, object.__name, object);
}

function poolOf(player: TimelinePlayer, characterId: number): TimelineRecord[] {
  let pool = player.pool.get(characterId);
  if (pool === undefined) {
    pool = [];
    player.pool.set(characterId, pool);
  }
  return pool;
}

/** Best is an object that the same tag has placed before. */
function takePooled(
  player: TimelinePlayer,
  { characterId, p }: FrameObject,
): TimelineRecord | null {
  const pool = player.pool.get(characterId);
  if (pool === undefined) return null;
  let found = -1;
  for (let i = pool.length - 1; i >= 0; i--) {
    if (pool[i].object.__internal.__parent !== null) {
      pool.splice(i, 1);
      if (found > i) found--;
    } else if (found < 0 || pool[i].frameObject.p === p) found = i;
  }
  return found < 0 ? null : pool.splice(found, 1)[0];
}

function placeObjects(
  player: TimelinePlayer,
  clip: TimelineClip,
  objects: readonly FrameObject[],
  isBackwards: boolean,
): void {
  const { placed, nextPlaced } = player;
  let at = 0;
  let place = afterProgramPlaces(player, 0);
  let mask: SymbolObject | null = null;
  let maskDepth = 0;
  for (let i = 0; i < objects.length; i++) {
    const frameObject = objects[i];
    const isPlaced = at < placed.length && placed[at].frameObject.depth === frameObject.depth;
    const record = placeOne(
      player,
      clip,
      isPlaced ? placed[at++] : null,
      frameObject,
      place,
      isBackwards,
    );
    if (record === null) continue;
    // The content of the file was released by something that a constructor did.
    if (player.container === null) return;
    nextPlaced.push(record);
    const { object } = record;
    const internal = object.__internal;
    if (maskDepth < frameObject.depth) mask = null;
    internal.__setTimelineMask(mask);
    if (frameObject.clipDepth > 0) {
      beginMaskingLayer(internal);
      mask = object;
      maskDepth = frameObject.clipDepth;
      player.isDisturbed = true;
    } else endMaskingLayer(internal);
    if (internal.__parent === clip) place = afterProgramPlaces(player, place + 1);
  }
  placed.length = 0;
  player.placed = nextPlaced;
  player.nextPlaced = placed;
}

/** Null for characters that cannot be shown. */
function placeOne(
  player: TimelinePlayer,
  clip: TimelineClip,
  kept: TimelineRecord | null,
  frameObject: FrameObject,
  place: int,
  isBackwards: boolean,
): TimelineRecord | null {
  if (kept !== null && isUsable(kept.object.__internal, clip, isBackwards)) {
    const former = kept.frameObject;
    kept.frameObject = frameObject;
    if (kept.object.__internal.__unloaded) renew(kept.object, clip, place, frameObject);
    else keep(player, clip, kept.object, place, former, frameObject, isBackwards);
    return kept;
  }
  const pooled = takePooled(player, frameObject);
  if (pooled !== null) {
    pooled.frameObject = frameObject;
    renew(pooled.object, clip, place, frameObject);
    return pooled;
  }
  if (isInsideOf(clip, frameObject.characterId)) return null;
  const { characterId } = frameObject;
  const object = player.container!.newDisplayObject(characterId, clip, place, frameObject);
  return object && { object, frameObject };
}

/** What the program has taken elsewhere is followed there only while the timeline goes on. */
function isUsable(
  internal: DisplayObjectInternal,
  clip: DisplayObject,
  isBackwards: boolean,
): boolean {
  const { __parent } = internal;
  return __parent === null || __parent === clip || !(isBackwards || internal.__unloaded);
}

/** A damaged file may have a clip in itself, which would never end. */
function isInsideOf(clip: TimelineClip, characterId: number): boolean {
  const { __swfUID } = clip.__internal;
  for (let at: DisplayObject | null = clip; at !== null; at = at.__internal.__parent) {
    const internal = at.__internal;
    if (internal.__swfTagUID === characterId && internal.__swfUID === __swfUID) return true;
  }
  return false;
}

function keep(
  player: TimelinePlayer,
  clip: TimelineClip,
  object: SymbolObject,
  place: int,
  former: FrameObject,
  next: FrameObject,
  isBackwards: boolean,
): void {
  if (next !== former) {
    const isReplaced = isBackwards || next.p !== former.p;
    placeObject(clip, player.container!, object, next, isReplaced, former);
  } else if (object.__name !== null) {
    // Another child of the same name may have had the field.
    setNamedChild(clip, object.__name, object);
  }
  const { __parent } = object.__internal;
  if (__parent !== null && __parent !== clip) return;
  if (clip.__internal._children?.[place] === object.__internal) return;
  addChild(clip, object, place, false, false);
}

/** The next place that no child holds which the program added. */
function afterProgramPlaces({ programPlaces }: TimelinePlayer, place: int): int {
  let next = place;
  for (let i = 0; i < programPlaces.length; i++) if (programPlaces[i] === next) next++;
  return next;
}

function beginMaskingLayer(internal: DisplayObjectInternal): void {
  if (internal.__maskingLayer === 1 || internal.__maskingLayerDisabled === 1) return;
  setMaskingLayer(internal, 1);
}

function endMaskingLayer(internal: DisplayObjectInternal): void {
  if (internal.__maskingLayer === 0) return;
  internal.__setEmptyMaskingLayer();
  setMaskingLayer(internal, 0);
}

/** A layer is not seen itself. */
function setMaskingLayer(internal: DisplayObjectInternal, isLayer: number): void {
  internal.__maskingLayer = isLayer;
  internal.__setDisableDraw();
  internal.__setNeedCache();
  internal.__setDirty(Dirty.LOOK);
}

function startSounds(player: TimelinePlayer, clip: TimelineClip, sounds: readonly ITag[]): void {
  for (let i = 0; i < sounds.length; i++) {
    const { soundId, soundInfo } = sounds[i] as TagStartSound;
    const sound = player.container?.getDefinitionTag(soundId);
    if (sound instanceof TagDefineSound) clip.__getSoundEngine()?.process(sound, soundInfo);
  }
}
