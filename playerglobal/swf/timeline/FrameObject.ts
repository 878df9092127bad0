import type { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { Place, Place2 } from "../consts/placement";
import type { TagPlaceObject } from "../tags/placing/TagPlaceObject";

/** Stands in every field that no tag has set. */
const UNSET = -1;

/** Fields in which a listing tells where a property was set last. */
const LISTED = [
  ["n", "Name"],
  ["m", "Matrix"],
  ["c", "ColorTransform"],
  ["f", "FilterList"],
  ["r", "Ratio"],
  ["v", "Visible"],
  ["b", "BlendMode"],
] as const;

/**
 * What stands at one depth of a frame. It holds no values but, for each property, the index of the
 * tag that set it last, and -1 for a property that none has set. Frames share it until a tag
 * changes it, so two frames that hold the same record show the same there.
 */
export class FrameObject {
  depth: uint = 0;
  /** Masks the depths above its own up to this one. */
  clipDepth: int = UNSET;
  characterId: uint = 0;
  className: string | null = null;
  layer: int = UNSET;
  /** The tag that placed the character. */
  p: int = UNSET;
  /** Name. */
  n: int = UNSET;
  /** Matrix. */
  m: int = UNSET;
  /** Colour transform. */
  c: int = UNSET;
  /** Filters. */
  f: int = UNSET;
  /** Ratio; 1 also marks a character that was removed and placed again within one frame. */
  r: int = UNSET;
  /** Visibility. */
  v: int = UNSET;
  /** Blend mode. */
  b: int = UNSET;
  /** 1 when the character was placed or replaced in the frame that owns the table. */
  k: 0 | 1 = 0;

  static {
    register(FrameObject, "zovir.__native.format.swf.timeline::FrameObject", { plain: true });
  }

  constructor(index: int = UNSET, tag: TagPlaceObject | null = null) {
    if (index < 0 || tag === null) return;
    this.depth = tag.depth;
    if (tag.flags1 & Place.CHARACTER) this.characterId = tag.characterId;
    this.p = index;
    this.update(index, tag);
  }

  /** Takes over what the tag sets, and keeps the rest. */
  update(index: int, { flags1, flags2, clipDepth, className }: TagPlaceObject): void {
    if (flags1 & Place.NAME) this.n = index;
    if (flags1 & Place.MATRIX) this.m = index;
    if (flags1 & Place.COLOR_TRANSFORM) this.c = index;
    if (flags1 & Place.RATIO) this.r = index;
    if (flags1 & Place.CLIP_DEPTH) this.clipDepth = clipDepth;
    if (flags2 === 0) return;
    if (flags2 & Place2.FILTERS) this.f = index;
    if (flags2 & Place2.VISIBLE) this.v = index;
    if (flags2 & Place2.BLEND_MODE) this.b = index;
    if (flags2 & Place2.CLASS_NAME) this.className = className;
  }

  /** Forgets what the tag does not set. */
  set(index: int, tag: TagPlaceObject): void {
    this.n = UNSET;
    this.m = UNSET;
    this.c = UNSET;
    this.f = UNSET;
    this.r = UNSET;
    this.v = UNSET;
    this.b = UNSET;
    this.clipDepth = UNSET;
    this.className = null;
    this.update(index, tag);
  }

  /** Without the marks of its frame. */
  clone(): FrameObject {
    const copy = new FrameObject();
    copy.depth = this.depth;
    copy.clipDepth = this.clipDepth;
    copy.characterId = this.characterId;
    copy.className = this.className;
    copy.p = this.p;
    copy.n = this.n;
    copy.m = this.m;
    copy.c = this.c;
    copy.f = this.f;
    copy.r = this.r;
    copy.v = this.v;
    copy.b = this.b;
    return copy;
  }

  toString(indent: uint = 0): string {
    let text = `\n${" ".repeat(indent + 2)}Depth: ${this.depth}`;
    if (this.layer !== UNSET) text += ` (Layer ${this.layer})`;
    text += `, CharacterId: ${this.characterId}, `;
    if (this.className !== null) text += `ClassName: ${this.className}, `;
    text += `PlacedAt: ${this.p}`;
    for (const [field, name] of LISTED) {
      if (this[field] !== UNSET) text += `, LastModified${name}At: ${this[field]}`;
    }
    return this.k === 1 ? `${text}, IsKeyframe` : text;
  }
}
