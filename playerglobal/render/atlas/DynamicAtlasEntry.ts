import { frameClock } from "../frameClock";
import type { DynamicAtlasNode } from "./DynamicAtlasNode";

/** A place in an atlas page. It may be taken back: its owner asks `verify` before drawing from it. */
export class DynamicAtlasEntry {
  /** Position of the atlas in its owner's list. */
  _aIndex = -1;
  /** Number of the atlas, unique among all. */
  _aID = -1;
  /** Group and place in it; -1 where places are cut to measure. */
  _groupID = -1;
  _id = -1;
  /** The leaf that holds the entry, where places are cut to measure. */
  _node: DynamicAtlasNode | null = null;
  _dirty = false;
  /** Never taken back for want of use. */
  _undel = false;
  _used = false;
  _posX = 0;
  _posY = 0;
  /** Movie frame of the last use. */
  _frame = -1;
  /** Whose image lies here. */
  _userData: unknown = null;

  init(
    atlasIndex: number,
    atlasID: number,
    groupID: number,
    id: number,
    node: DynamicAtlasNode | null,
    x: number,
    y: number,
  ): this {
    this._aIndex = atlasIndex;
    this._aID = atlasID;
    this._groupID = groupID;
    this._id = id;
    this._node = node;
    this._posX = x;
    this._posY = y;
    this._dirty = false;
    this._frame = -1;
    this.clear();
    return this;
  }

  assign(owner: unknown): void {
    this._userData = owner;
    this._frame = frameClock.frame;
    this._used = true;
  }

  verify(owner: unknown): boolean {
    return this._userData === owner;
  }

  /** Tells that the image was drawn, which keeps the place for a while. */
  refresh(owner: unknown): void {
    if (this._userData === owner) this._frame = frameClock.frame;
  }

  clear(): void {
    this._used = false;
    this._undel = false;
    this._userData = null;
  }
}
