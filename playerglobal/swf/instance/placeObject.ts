import { applyBlendMode } from "../../display/engine/blendMode";
import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { KEEP_MIRRORED } from "../../display/engine/transforms";
import { ColorTransform } from "../../display/geometry/ColorTransform";
import { Dirty, Edited } from "../../display/geometry/changes";
import { Matrix } from "../../display/geometry/Matrix";
import { Place, Place2 } from "../consts/placement";
import { HAS_BLEND_MODE, HAS_FILTER_LIST, type SWFButtonRecord } from "../data/SWFButtonRecord";
import type { ITag } from "../ITag";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";
import type { TagPlaceObject } from "../tags/placing/TagPlaceObject";
import type { FrameObject } from "../timeline/FrameObject";
import { clearNamedChild, setNamedChild } from "./programFields";
import type { SymbolObject } from "./SymbolObject";

/** A program that has changed one of these has taken the object's look over. */
const TAKEN_OVER = Edited.FILTERS | Edited.BLEND | Edited.COLOR | Edited.MATRIX;
const MOVED = Dirty.TRANSFORM | Dirty.MOVED;

const noColor = new ColorTransform();
const noMatrix = new Matrix();
const offsetMatrix = new Matrix();

/**
 * Gives a child of a timeline what the frame says about it. With `reset`, properties that the frame
 * does not speak of go back to their start values; else they stay.
 */
export function placeObject(
  clip: object,
  timeline: SWFTimelineContainer,
  object: SymbolObject,
  next: FrameObject,
  replaced: boolean,
  former: FrameObject | null = null,
): void {
  const tags = timeline._tags;
  const internal = object.__internal;
  const reset = replaced || next.r > 0;
  const renamed = takeName(clip, object, nameIn(tags, object, next, reset));
  let dirty = 0;
  if ((internal.__edited & TAKEN_OVER) === 0) {
    const known = renamed ? null : former;
    dirty = takeVisibility(internal, tags, next, reset || renamed);
    takeFilters(object, tags, next, reset, known);
    dirty |= takeBlendMode(internal, tags, next, reset);
    dirty |= takeColor(internal, tags, next, reset);
    dirty |= takeMatrix(object, tags, next, reset);
  }
  object.__setPlacedRatio?.(ratioIn(tags, next), timeline);
  if (dirty !== 0) object.__setDirty(dirty);
}

/** The tag that set a property last; what a later one has taken back is as the placing tag says. */
function sourceOf(
  tags: readonly ITag[],
  index: number,
  { p }: FrameObject,
  flags: "flags1" | "flags2",
  flag: number,
): TagPlaceObject | null {
  const tag = tags[index < 0 ? p : index] as TagPlaceObject;
  return (tag[flags] & flag) === 0 ? null : tag;
}

function nameIn(
  tags: readonly ITag[],
  object: SymbolObject,
  next: FrameObject,
  reset: boolean,
): string | null {
  const tag = sourceOf(tags, next.n, next, "flags1", Place.NAME);
  if (tag !== null) return tag.instanceName || null;
  return reset ? null : object.__name;
}

/** An object with a new name is another one to the program, whose changes no longer count. */
function takeName(clip: object, object: SymbolObject, name: string | null): boolean {
  const before = object.__name;
  const renamed = name !== before;
  if (renamed) {
    clearNamedChild(clip, before, object);
    object.__name = name;
    object.__internal.__edited = 0;
    object.__internal.__visibleTagIndex = -1;
  }
  if (name !== null) setNamedChild(clip, name, object);
  return renamed;
}

/** What the program has hidden stays so until another tag speaks of the visibility. */
function takeVisibility(
  internal: DisplayObjectInternal,
  tags: readonly ITag[],
  next: FrameObject,
  reset: boolean,
): number {
  const tag = sourceOf(tags, next.v, next, "flags2", Place2.VISIBLE);
  if (tag === null && !reset) return 0;
  const visible = tag === null || tag.visible === 1;
  const index = tag === null ? internal.__visibleTagIndex : next.v < 0 ? next.p : next.v;
  const isKept = (internal.__edited & Edited.VISIBLE) !== 0 && index === internal.__visibleTagIndex;
  internal.__visibleTagIndex = index;
  if (isKept || visible === internal.__visible) return 0;
  internal.__visible = visible;
  internal.__setDisableDraw();
  return Dirty.LOOK;
}

function takeFilters(
  object: SymbolObject,
  tags: readonly ITag[],
  next: FrameObject,
  reset: boolean,
  former: FrameObject | null,
): void {
  const tag = sourceOf(tags, next.f, next, "flags2", Place2.FILTERS);
  if (tag !== null) {
    if (former?.f !== next.f) object.__setSWFFilters(tag.filterList);
  } else if (reset && object.__internal.__filters !== null) object.__setSWFFilters(null);
}

function takeBlendMode(
  internal: DisplayObjectInternal,
  tags: readonly ITag[],
  next: FrameObject,
  reset: boolean,
): number {
  const tag = sourceOf(tags, next.b, next, "flags2", Place2.BLEND_MODE);
  return tag === null && !reset ? 0 : changeBlendMode(internal, tag === null ? 1 : tag.blendMode);
}

function changeBlendMode(internal: DisplayObjectInternal, mode: number): number {
  if ((mode || 1) === internal._blendMode) return 0;
  applyBlendMode(internal, mode);
  return Dirty.CONTENT;
}

function takeColor(
  internal: DisplayObjectInternal,
  tags: readonly ITag[],
  next: FrameObject,
  reset: boolean,
): number {
  const color =
    sourceOf(tags, next.c, next, "flags1", Place.COLOR_TRANSFORM)?.colorTransform ?? null;
  return color === null && !reset ? 0 : changeColor(internal, color ?? noColor);
}

function changeColor(internal: DisplayObjectInternal, color: ColorTransform): number {
  const own = internal.__createTransform()._colorTransform;
  if (own.__equals(color)) return 0;
  own.__copyFrom(color);
  internal.__colorChanged();
  return Dirty.LOOK;
}

function takeMatrix(
  object: SymbolObject,
  tags: readonly ITag[],
  next: FrameObject,
  reset: boolean,
): number {
  const matrix = sourceOf(tags, next.m, next, "flags1", Place.MATRIX)?.matrix ?? null;
  return matrix === null && !reset ? 0 : changeMatrix(object, matrix ?? noMatrix);
}

function changeMatrix(object: SymbolObject, placed: Matrix): number {
  const internal = object.__internal;
  const own = internal.__matrix;
  const origin = object.__placementOrigin;
  const matrix = origin
    ? offsetMatrix.__setTo(1, 0, 0, 1, origin.x, origin.y).__concat(placed)
    : placed;
  if (own.__equals(matrix, true)) return 0;
  const isJustMoved = own.__equals(matrix, false);
  own.__copyFrom(matrix);
  if (isJustMoved) return MOVED;
  internal.__applyTransform(KEEP_MIRRORED);
  return MOVED | Dirty.CONTENT;
}

/**
 * The index of the ratio also marks objects that left and came back within one frame; it then lies
 * before the tag that placed them, and that one counts.
 */
function ratioIn(tags: readonly ITag[], { r, p }: FrameObject): number {
  const tag = tags[r >= p ? r : p] as TagPlaceObject;
  return (tag.flags1 & Place.RATIO) === 0 ? 0 : tag.ratio;
}

/** The same for a part of a button, which has no name and never changes. */
export function placeButtonPart(object: SymbolObject, record: SWFButtonRecord): void {
  const internal = object.__internal;
  let dirty = 0;
  if ((record.flags & HAS_FILTER_LIST) !== 0) object.__setSWFFilters(record.filterList);
  if ((record.flags & HAS_BLEND_MODE) !== 0 && record.blendMode > 1) {
    dirty |= changeBlendMode(internal, record.blendMode);
  }
  if (record.colorTransform !== null) dirty |= changeColor(internal, record.colorTransform);
  dirty |= changeMatrix(object, record.placeMatrix);
  if (dirty !== 0) object.__setDirty(dirty);
}
