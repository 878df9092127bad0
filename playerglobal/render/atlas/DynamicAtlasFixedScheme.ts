import { register } from "../../kernel/register";
import { frameClock } from "../frameClock";
import { DynamicAtlas } from "./DynamicAtlas";
import type { DynamicAtlasEntry } from "./DynamicAtlasEntry";
import { DynamicAtlasEntryGroup } from "./DynamicAtlasEntryGroup";

/** Frames for which an unused place is kept when its size runs short. */
const KEPT_FRAMES = 60;

/**
 * A page cut into a grid of groups, each of places of one size; the sizes fall from the first group
 * to the last. Good for many images of few sizes, such as glyphs.
 */
export class DynamicAtlasFixedScheme extends DynamicAtlas {
  private readonly _entryGroups: DynamicAtlasEntryGroup[] = [];

  static {
    const name = "zovir.__native.atlas.fixed_scheme::DynamicAtlasFixedScheme";
    register(DynamicAtlasFixedScheme, name, { plain: true });
  }

  /** `scheme` has the places per side of each of the groups, row by row. */
  constructor(index: number, side: number, groupsPerSide: number, scheme: readonly number[]) {
    super(index, side, 0);
    const groupSide = side / groupsPerSide;
    for (let id = 0; id < groupsPerSide * groupsPerSide; id++) {
      const column = id % groupsPerSide;
      const [x, y] = [column * groupSide, ((id - column) / groupsPerSide) * groupSide];
      const group = new DynamicAtlasEntryGroup(index, this._id, id, x, y, groupSide, scheme[id]);
      this._entryGroups.push(group);
      this._maxFragmentWH = Math.max(this._maxFragmentWH, group._entryWH);
    }
  }

  selectPos(
    width: number,
    height: number,
    owner: unknown,
    previous: DynamicAtlasEntry | null,
  ): DynamicAtlasEntry | null {
    const side = Math.max(width, height);
    if (side > this._maxFragmentWH) return null;
    const entry = this._reuse(side, owner, previous) ?? this._find(side);
    if (entry !== null) this.assignPos(owner, entry);
    return entry;
  }

  private _reuse(
    side: number,
    owner: unknown,
    previous: DynamicAtlasEntry | null,
  ): DynamicAtlasEntry | null {
    if (previous === null || !this._holds(owner, previous)) return null;
    const group = this._entryGroups[previous._groupID];
    if (group._entryWH >= side) return previous;
    group.freeAtlasEntry(previous);
    return null;
  }

  /** Only places of the smallest size that fits are taken: the larger ones stay for larger images. */
  private _find(side: number): DynamicAtlasEntry | null {
    let fitting = 0;
    for (let i = this._entryGroups.length - 1; i >= 0; i--) {
      const group = this._entryGroups[i];
      if (group._entryWH < side) continue;
      if (fitting === 0) fitting = group._entryWH;
      if (group._entryWH > fitting) return null;
      const entry = group.selectTargetAtlasEntry() ?? selectAfterCleanup(group);
      if (entry !== null) return entry;
    }
    return null;
  }

  freePos(owner: unknown, entry: DynamicAtlasEntry): void {
    if (this._holds(owner, entry)) this._entryGroups[entry._groupID].freeAtlasEntry(entry);
  }
}

function selectAfterCleanup(group: DynamicAtlasEntryGroup): DynamicAtlasEntry | null {
  group.cleanup(frameClock.frame, KEPT_FRAMES);
  return group.selectTargetAtlasEntry();
}
