/*
 * Makes small SWF files for tests and hands them back as parsed files. Tags built by `place`,
 * `remove` and `sprite` go into `library`, which adds the symbol table, publishes everything to
 * bytes and reads those bytes into a second `SWF`. A test therefore works with what survived both
 * writing and reading, not with the tag objects it made. The only state kept between calls is a
 * counter that sets the libraries apart.
 */
import type { DisplayObject } from "../../display/DisplayObject";
import { register } from "../../kernel/register";
import { ByteArray } from "../../language/ByteArray";
import { Place } from "../consts/placement";
import { SWFMatrix } from "../data/SWFMatrix";
import { SWFSymbol } from "../data/SWFSymbol";
import type { ITag } from "../ITag";
import { SWF } from "../SWF";
import { TagSymbolClass } from "../tags/file/linkage";
import { TagEnd, TagRemoveObject2, TagShowFrame } from "../tags/placing/displayList";
import "../tags/SWFTagFactory";
import { TagPlaceObject3 } from "../tags/placing/TagPlaceObject3";
import { TagDefineSprite } from "../tags/TagDefineSprite";
import "./symbols";

/* Libraries for tests, written and read again. */

type Placement = Partial<
  Pick<
    TagPlaceObject3,
    | "characterId"
    | "instanceName"
    | "ratio"
    | "clipDepth"
    | "visible"
    | "blendMode"
    | "colorTransform"
  >
> & { readonly x?: number; readonly moves?: boolean };

/**
 * Pairs each optional field with the flag word and the bit that announce it, so that `place` can
 * derive the flags from the fields.
 */
const FLAGS = [
  ["characterId", "flags1", Place.CHARACTER],
  ["instanceName", "flags1", Place.NAME],
  ["ratio", "flags1", Place.RATIO],
  ["clipDepth", "flags1", Place.CLIP_DEPTH],
  ["colorTransform", "flags1", Place.COLOR_TRANSFORM],
  ["visible", "flags2", 0x20],
  ["blendMode", "flags2", 0x02],
] as const;

/** The tag says just what is given. */
export function place(depth: number, { x, moves, ...given }: Placement): TagPlaceObject3 {
  const tag = Object.assign(new TagPlaceObject3(), { depth }, given);
  // Only `undefined` counts as not given: `ratio: 0` or `visible: 0` still sets its bit.
  for (const [field, flags, bit] of FLAGS) if (given[field] !== undefined) tag[flags] |= bit;
  if (moves) tag.flags1 |= Place.MOVE;
  if (x !== undefined) {
    tag.flags1 |= Place.MATRIX;
    tag.matrix = new SWFMatrix();
    tag.matrix.tx = x;
  }
  return tag;
}

export function remove(depth: number): TagRemoveObject2 {
  return Object.assign(new TagRemoveObject2(), { depth });
}

export function sprite(characterId: number, ...frames: readonly (readonly ITag[])[]): ITag {
  const tag = Object.assign(new TagDefineSprite(), { characterId });
  // The show tag closes the frame, so an empty array is a frame too: `sprite(1, [], [])` has two.
  for (const frame of frames) tag._tags.push(...frame, new TagShowFrame());
  tag._tags.push(new TagEnd());
  return tag;
}

let libraries = 0;

/** Characters are linked by the names given with their ids. */
export function library(tags: readonly ITag[], names: Readonly<Record<string, number>> = {}): SWF {
  const swf = new SWF();
  const symbols = new TagSymbolClass();
  symbols.symbols = Object.entries(names).map(([name, id]) => SWFSymbol.create(id, name));
  swf.compressed = false;
  swf._tags.push(...tags, symbols, new TagShowFrame(), new TagEnd());
  const bytes = new ByteArray();
  swf.publish(bytes);
  // The number goes up with each call, so two libraries differ in this argument even when their
  // bytes are equal.
  const read = new SWF(bytes, `__${String(++libraries).padStart(32, "0")}`);
  read.register();
  return read;
}

/** A class by which the programs of tests stand for a symbol. */
export function symbolClass<C extends new (...args: never[]) => DisplayObject>(
  name: string,
  cls: C,
): C {
  register(cls, name);
  return cls;
}
