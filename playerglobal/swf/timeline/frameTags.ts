/*
 * Turns the tags of a timeline into frames. Placements and removals change the container's current
 * frame; a ShowFrame tag stores that frame and goes on with a clone, so the display list carries
 * over. A label has to be added before the ShowFrame of its frame, since that is where labels are
 * attached.
 */
import type { int, uint } from "../../kernel/numbers";
import { TagType } from "../consts/TagType";
import { FrameLabel } from "../FrameLabel";
import type { ITag } from "../ITag";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";
import type { TagRemoveObject } from "../tags/placing/displayList";
import type { TagPlaceObject } from "../tags/placing/TagPlaceObject";

/** The fourth kind of placement changes no frame. */
export function processDisplayListTag(to: SWFTimelineContainer, tag: ITag, index: int): void {
  switch (tag.type) {
    case TagType.ShowFrame:
      showFrame(to, index);
      break;
    case TagType.PlaceObject:
    case TagType.PlaceObject2:
    case TagType.PlaceObject3:
      placeObject(to, index, tag as TagPlaceObject);
      break;
    case TagType.RemoveObject:
    case TagType.RemoveObject2:
      removeObject(to, tag as TagRemoveObject);
  }
}

export function placeObject(to: SWFTimelineContainer, index: int, tag: TagPlaceObject): void {
  const object = to.currentFrame.placeObject(index, tag);
  // Players keep an object that leaves and returns within one frame, and reset it by this mark.
  if (object && to.removedObjects.get(tag.depth) === object.characterId) object.r = 1;
}

export function removeObject(to: SWFTimelineContainer, { depth }: TagRemoveObject): void {
  const object = to.currentFrame.removeObject(depth);
  // Remembered for placeObject, which compares it with the character placed next on this depth.
  if (object) to.removedObjects.set(depth, object.characterId);
}

function showFrame(to: SWFTimelineContainer, index: int): void {
  const frame = to.currentFrame;
  const labels = to.frameLabels.get(frame.frameNumber);
  if (labels) {
    frame.currentFrameLabel = labels;
    frame.currentLabel = labels;
  }
  // The range of tags includes the ShowFrame itself, so the next frame starts one after it.
  frame.tagIndexEnd = index;
  const next = frame.clone();
  // The new length is the next frame's number from 0: storing the first frame gives 1.
  next.frameNumber = to._frames.push(frame);
  next.tagIndexStart = index + 1;
  // A label stays in force until a frame brings its own.
  next.currentLabel = frame.currentLabel;
  to.currentFrame = next;
  // The mark is only for a return within one frame, so nothing may be left over for the next.
  if (to.removedObjects.size > 0) to.removedObjects.clear();
}

/** A label that comes again leads to its last frame. */
export function addLabel(to: SWFTimelineContainer, name: string): void {
  const number: uint = to.currentFrame.frameNumber;
  const labels = to.frameLabels.get(number);
  if (labels) labels.push(name);
  else to.frameLabels.set(number, [name]);
  // Frame numbers count from 0 and these from 1: a label on frame 3 is kept as 4.
  to.frameIndexes.set(name, number + 1);
}

export function listLabels(indexes: ReadonlyMap<string, uint>): FrameLabel[] {
  const labels = Array.from(indexes, ([name, frame]) => new FrameLabel(name, frame));
  // The sort is stable, so labels of one frame stay in the map's order.
  return labels.sort((a, b) => a.frame - b.frame);
}
