import type { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { ITag } from "../ITag";
import type { TagPlaceObject } from "../tags/placing/TagPlaceObject";
import { FrameObject } from "./FrameObject";

/**
 * One frame of a timeline, with all that stands in it. Frames that change nothing share one table of
 * objects; the first change copies the table, but not the objects in it.
 */
export class Frame {
  static readonly sHelperEmptyObjects: readonly FrameObject[] = [];

  /** Counts from 0. */
  frameNumber: uint;
  tagIndexStart: uint;
  /** The tag that ends the frame. */
  tagIndexEnd: uint = 0;
  /** Labels of the last frame that has any, up to this one. */
  currentLabel: readonly string[] | null = null;
  /** Labels of this very frame. */
  currentFrameLabel: readonly string[] | null = null;
  /** Characters that are defined within the frame. */
  characters: uint[] | null = null;
  /** Sounds that start with the frame: by character, and by class name. */
  sounds: ITag[] | null = null;
  soundClasses: ITag[] | null = null;
  /** Lowest depth first. */
  private _objects: FrameObject[] | null = null;
  private _isShared = false;

  static {
    register(Frame, "zovir.__native.format.swf.timeline::Frame", { plain: true });
  }

  constructor(frameNumber: uint = 0, tagIndexStart: uint = 0) {
    this.frameNumber = frameNumber;
    this.tagIndexStart = tagIndexStart;
  }

  /** By depth; made for the caller. */
  getObjects(): Map<uint, FrameObject> | null {
    return this._objects && new Map(this._objects.map((object) => [object.depth, object]));
  }

  /** Two frames that answer the same list show the same. */
  getObjectsSortedByDepth(): readonly FrameObject[] {
    return this._objects ?? Frame.sHelperEmptyObjects;
  }

  /** Null when the tag would change an object where there is none. */
  placeObject(index: int, tag: TagPlaceObject): FrameObject | null {
    const at = this._indexOf(tag.depth);
    const old = this._objects?.[at];
    if (old?.depth !== tag.depth) {
      if (tag.characterId === 0) return null;
      const object = new FrameObject(index, tag);
      object.k = 1;
      this.__beforeWrite().splice(at, 0, object);
      return object;
    }
    const object = old.clone();
    this.__beforeWrite()[at] = object;
    change(object, index, tag);
    return object;
  }

  /** Answers what stood there. */
  removeObject(depth: uint): FrameObject | null {
    const at = this._indexOf(depth);
    const object = this._objects?.[at];
    if (object?.depth !== depth) return null;
    this.__beforeWrite().splice(at, 1);
    return object;
  }

  /** Shares the objects. */
  clone(): Frame {
    const frame = new Frame();
    frame._objects = this._objects;
    frame._isShared = this._objects !== null;
    return frame;
  }

  /** The frame's own table. The marks of the frame that it was copied from do not go with it. */
  __beforeWrite(): FrameObject[] {
    if (this._isShared) this._objects = this._objects!.map(unmarked);
    this._isShared = false;
    this._objects ??= [];
    return this._objects;
  }

  toString(indent: uint = 0): string {
    const length = this.tagIndexEnd - this.tagIndexStart + 1;
    let text = `${" ".repeat(indent)}[${this.frameNumber}] Start: ${this.tagIndexStart}`;
    text += `, Length: ${length}`;
    if (this.currentLabel) text += `, currentLabel: ${this.currentLabel}`;
    if (this.currentFrameLabel) text += `, currentFrameLabel: ${this.currentFrameLabel}`;
    if (this.characters) {
      text += `\n${" ".repeat(indent + 2)}Defined CharacterIDs: ${this.characters.join(", ")}`;
    }
    for (const object of this.getObjectsSortedByDepth()) text += object.toString(indent);
    return text;
  }

  /** Where the depth is, or would be. */
  private _indexOf(depth: uint): int {
    const objects = this._objects;
    if (objects === null) return 0;
    let low = 0;
    let high = objects.length;
    while (low < high) {
      const middle = (low + high) >>> 1;
      if (objects[middle].depth < depth) low = middle + 1;
      else high = middle;
    }
    return low;
  }
}

function unmarked(object: FrameObject): FrameObject {
  return object.k === 1 ? object.clone() : object;
}

function change(object: FrameObject, index: int, tag: TagPlaceObject): void {
  const moves = (tag.flags1 & 1) !== 0;
  const { characterId } = tag;
  if (characterId !== 0) object.k = 1;
  const isSame = characterId === object.characterId;
  if (characterId !== 0 && !isSame) {
    object.p = index;
    object.characterId = characterId;
  }
  if (moves || isSame) object.update(index, tag);
  else object.set(index, tag);
}
