import { register } from "../../kernel/register";
import { SystemBitmapData } from "../bitmap/SystemBitmapData";
import type { DynamicAtlasEntry } from "./DynamicAtlasEntry";

/**
 * A texture page whose area is given to many small images, so that they are drawn in one
 * batch. It manages places only; whoever asks for one copies the pixels.
 */
export abstract class DynamicAtlas {
  static _lastID = 0;

  readonly _index: number;
  readonly _id: number;
  /** Width of the page, and its height unless that has grown. */
  _wh: number;
  _height: number;
  /** Larger images are refused at once. */
  _maxFragmentWH: number;
  _sysBitmapData!: SystemBitmapData;

  static {
    register(DynamicAtlas, "zovir.__native.atlas::DynamicAtlas", { plain: true });
  }

  constructor(index: number, side: number, maxFragment: number) {
    this._index = index;
    this._id = ++DynamicAtlas._lastID;
    this._wh = side;
    this._height = side;
    this._maxFragmentWH = maxFragment;
    this.initBitmapData();
  }

  /** Runs inside the constructor. */
  initBitmapData(): void {
    const { DISPLAY } = SystemBitmapData;
    this._sysBitmapData = new SystemBitmapData(DISPLAY, this._wh, this._height, true, 0);
  }

  /** A place for the owner's image, the former one when that still fits; null when there is none. */
  abstract selectPos(
    width: number,
    height: number,
    owner: unknown,
    previous: DynamicAtlasEntry | null,
  ): DynamicAtlasEntry | null;

  assignPos(owner: unknown, entry: DynamicAtlasEntry): void {
    entry.assign(owner);
  }

  /** Gives a place back, if it is still the owner's. */
  abstract freePos(owner: unknown, entry: DynamicAtlasEntry): void;

  /** Whether the entry is a place of this page and still the owner's. */
  protected _holds(owner: unknown, entry: DynamicAtlasEntry): boolean {
    return entry._aID === this._id && entry._used && entry.verify(owner);
  }

  dispose(): void {
    this._sysBitmapData.dispose();
  }
}
