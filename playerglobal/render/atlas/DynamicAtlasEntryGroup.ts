import { DynamicAtlasEntry } from "./DynamicAtlasEntry";

/** A square of a page, cut into equal square places. */
export class DynamicAtlasEntryGroup {
  readonly _size: number;
  /** Side of a place. */
  readonly _entryWH: number;
  readonly _entries: DynamicAtlasEntry[] = [];
  /** A stack: the place that was given back last is taken first. */
  private readonly _entryFreeIndexes: Int32Array;
  private _entryFreeIndexesSize: number;

  constructor(
    readonly _aIndex: number,
    readonly _aID: number,
    readonly _id: number,
    x: number,
    y: number,
    side: number,
    entriesPerSide: number,
  ) {
    const size = entriesPerSide * entriesPerSide;
    this._size = size;
    this._entryWH = side / entriesPerSide;
    this._entryFreeIndexes = new Int32Array(size);
    this._entryFreeIndexesSize = size;
    for (let i = 0; i < size; i++) {
      const column = i % entriesPerSide;
      const row = (i - column) / entriesPerSide;
      const [left, top] = [x + column * this._entryWH, y + row * this._entryWH];
      this._entries.push(new DynamicAtlasEntry().init(_aIndex, _aID, _id, i, null, left, top));
      this._entryFreeIndexes[i] = size - 1 - i;
    }
  }

  selectTargetAtlasEntry(): DynamicAtlasEntry | null {
    if (this._entryFreeIndexesSize === 0) return null;
    const entry = this._entries[this._entryFreeIndexes[--this._entryFreeIndexesSize]];
    entry._used = true;
    return entry;
  }

  freeAtlasEntry(entry: DynamicAtlasEntry): void {
    if (!entry._used) return;
    entry.clear();
    this._entryFreeIndexes[this._entryFreeIndexesSize++] = entry._id;
  }

  /** Frees what was not used for the given number of frames. */
  cleanup(frame: number, keep: number): void {
    for (const entry of this._entries) {
      if (!entry._undel && entry._frame + keep <= frame) this.freeAtlasEntry(entry);
    }
  }
}
