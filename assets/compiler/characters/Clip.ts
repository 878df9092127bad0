/*
 * Turns layers, which can be asked for their place in any frame, into the tags of a sprite's
 * timeline. The characters that the clip shows or plays are defined first, then each layer gets a
 * depth and a slot. The slots are stepped through the frames in order and answer only the
 * differences from the frame before. Masks are checked as soon as a clip is made, so a wrong one
 * fails before anything is written.
 */
import { Place as Flag } from "../../../playerglobal/swf/consts/placement";
import { SWFColorTransformWithAlpha } from "../../../playerglobal/swf/data/SWFColorTransformWithAlpha";
import { SWFMatrix } from "../../../playerglobal/swf/data/SWFMatrix";
import { SWFRectangle } from "../../../playerglobal/swf/data/SWFRectangle";
import type { ITag } from "../../../playerglobal/swf/ITag";
import { toTwips } from "../../../playerglobal/swf/tags/create/styles";
import { TagEnd, TagRemoveObject2, TagShowFrame } from "../../../playerglobal/swf/tags/displayList";
import { TagStartSound } from "../../../playerglobal/swf/tags/soundControl";
import { TagDefineScalingGrid } from "../../../playerglobal/swf/tags/TagDefineScalingGrid";
import { TagDefineSprite } from "../../../playerglobal/swf/tags/TagDefineSprite";
import { TagPlaceObject2 } from "../../../playerglobal/swf/tags/TagPlaceObject2";
import { TagFrameLabel } from "../../../playerglobal/swf/tags/timeline";
import type { LibraryWriter } from "../LibraryWriter";
import type { Matrix } from "../matrix";
import { Refusal } from "../Refusal";
import type { Character } from "./Character";
import { runtimeMatrix } from "./Shape";

export interface Place {
  readonly matrix: Matrix;
  /**
   * Counts as 1 when left out; values outside 0 to 1 are clamped when written.
   */
  readonly alpha?: number;
}

export interface Layer {
  readonly show: Character;
  /** Under this name programs find it. */
  readonly name?: string;
  /** Null where it is not there. Frames count from 1. */
  readonly at: (frame: number) => Place | null;
  /** It is not shown, but shows of so many layers above it what lies within it. */
  readonly masks?: number;
}

export interface ClipSource {
  readonly frames?: number;
  /**
   * From name to frame, counted from 1. Several names may share a frame.
   */
  readonly labels?: Readonly<Record<string, number>>;
  /** From back to front. */
  readonly layers: readonly Layer[];
  /** The part that stretches when the clip is scaled; its corners keep their size. */
  readonly grid?: {
    readonly x: number;
    readonly y: number;
    readonly width: number;
    readonly height: number;
  };
  /** Started when a frame is shown. */
  readonly sounds?: Readonly<Record<number, Character>>;
}

/** A timeline: layers that come, move and go from frame to frame. */
export class Clip implements Character {
  readonly frames: number;

  constructor(readonly source: ClipSource) {
    this.frames = source.frames ?? 1;
    refuseNestedMasks(source.layers);
  }

  get labels(): readonly string[] {
    return Object.keys(this.source.labels ?? {});
  }

  /** What stands under the name in some frame. */
  child(name: string): Character | undefined {
    // If several layers have the name, the backmost one answers.
    return this.source.layers.find((layer) => layer.name === name)?.show;
  }

  define(library: LibraryWriter): number {
    const { layers, grid } = this.source;
    // This may define whole clips within clips. It comes before the sprite takes its id and is
    // added, so whatever the sprite refers to stands earlier in the file.
    const characters = layers.map(({ show }) => library.idOf(show));
    const sounds = Object.entries(this.source.sounds ?? {}).map(
      ([frame, sound]) => [Number(frame), library.idOf(sound)] as const,
    );
    const sprite = new TagDefineSprite();
    sprite.characterId = library.nextId();
    sprite.frameCount = this.frames;
    // Depths count from 1 in the order of the layers, so later layers lie in front. Slots remember
    // the last frame and are therefore made anew for each definition.
    const slots = layers.map((layer, i) => new Slot(layer, i + 1, characters[i]));
    // All that belongs to a frame has to stand before its TagShowFrame, which closes it.
    for (let frame = 1; frame <= this.frames; frame++) {
      sprite._tags.push(...this._labelsOf(frame));
      for (const [at, id] of sounds) if (at === frame) sprite._tags.push(startSound(id));
      for (const slot of slots) sprite._tags.push(...slot.step(frame));
      sprite._tags.push(new TagShowFrame());
    }
    sprite._tags.push(new TagEnd());
    library.add(sprite);
    if (grid) {
      const scaling = new TagDefineScalingGrid();
      scaling.characterId = sprite.characterId;
      const [left, top] = [toTwips(grid.x), toTwips(grid.y)];
      // The far edges are rounded from their own positions, not from a rounded width, so the error
      // does not add up.
      const [right, bottom] = [toTwips(grid.x + grid.width), toTwips(grid.y + grid.height)];
      scaling.splitter = SWFRectangle.create(left, top, right, bottom);
      library.add(scaling);
    }
    return sprite.characterId;
  }

  private _labelsOf(frame: number): ITag[] {
    const labels = Object.entries(this.source.labels ?? {});
    return labels
      .filter(([, at]) => at === frame)
      .map(([name]) => Object.assign(new TagFrameLabel(), { frameName: name }));
  }
}

/** One depth of the timeline; tells from frame to frame only what changes. */
class Slot {
  /**
   * The place in the frame before, already rounded; null while the layer is not there.
   */
  private _last: Place | null = null;

  constructor(
    private readonly _layer: Layer,
    private readonly _depth: number,
    private readonly _characterId: number,
  ) {}

  /**
   * Needs every frame in turn, from 1 on. A layer that stays away or stands still yields nothing,
   * one that goes yields a removal, and one that returns is placed like a new one.
   */
  step(frame: number): ITag[] {
    const place = rounded(this._layer.at(frame));
    const last = this._last;
    this._last = place;
    if (place === null) return last === null ? [] : [this._remove()];
    const moved = last === null || place.matrix.some((value, i) => value !== last.matrix[i]);
    // A new object starts with alpha 1, so only another value has to be written. Going back from
    // 0.5 to 1 counts as a change and is written too.
    const faded = place.alpha !== (last?.alpha ?? 1);
    if (!(moved || faded)) return [];
    return [this._place(place, last === null, moved, faded)];
  }

  private _remove(): ITag {
    return Object.assign(new TagRemoveObject2(), { depth: this._depth });
  }

  private _place(place: Place, isNew: boolean, moved: boolean, faded: boolean): ITag {
    const { name, masks } = this._layer;
    const tag = new TagPlaceObject2();
    tag.depth = this._depth;
    // A new object names its character; a later tag changes the one that already stands at this
    // depth. This sets the flags afresh, so it has to come before the others are added.
    tag.flags1 = isNew ? Flag.CHARACTER : Flag.MOVE;
    if (isNew) tag.characterId = this._characterId;
    if (moved) {
      tag.flags1 |= Flag.MATRIX;
      tag.matrix = new SWFMatrix().__copyFrom(runtimeMatrix(place.matrix));
    }
    if (faded) {
      tag.flags1 |= Flag.COLOR_TRANSFORM;
      tag.colorTransform = new SWFColorTransformWithAlpha();
      tag.colorTransform.hasMultTerms = true;
      tag.colorTransform.alphaMultiplier = place.alpha!;
    }
    // Name and clip depth stay with the object while it is there, so they are written only when it
    // is placed, and again when it returns.
    if (isNew && name !== undefined) {
      tag.flags1 |= Flag.NAME;
      tag.instanceName = name;
    }
    if (isNew && masks !== undefined) {
      tag.flags1 |= Flag.CLIP_DEPTH;
      // The last depth that is masked: a mask at depth 1 over two layers gives 3.
      tag.clipDepth = this._depth + masks;
    }
    return tag;
  }
}

/** As exact as the file, so that what does not visibly move is not written. */
function rounded(place: Place | null): Place | null {
  if (place === null) return null;
  const { matrix, alpha = 1 } = place;
  const [a, b, c, d, x, y] = matrix.map((value, i) => {
    // The first four values go in steps of 1/16384, the position in steps of 1/20: an x of 1.03
    // becomes 1.05.
    const steps = i < 4 ? 0x4000 : 20;
    return Math.round(value * steps) / steps;
  });
  return {
    matrix: [a, b, c, d, x, y],
    alpha: Math.round(Math.min(1, Math.max(0, alpha)) * 256) / 256,
  };
}

function startSound(id: number): ITag {
  return Object.assign(new TagStartSound(), { soundId: id });
}

/** The player forgets the outer mask where an inner one begins. */
function refuseNestedMasks(layers: readonly Layer[]): void {
  // The index of the last masked layer; -1 lets a mask stand at the very bottom. A mask at index 0
  // over two layers sets it to 2, so the next mask may stand at index 3 at the earliest.
  let end = -1;
  layers.forEach(({ name, masks }, i) => {
    if (masks === undefined) return;
    if (i <= end) {
      const advice = "Put the inner one into a clip of its own.";
      throw new Refusal(
        `Layer ${name ?? i + 1}`,
        "A mask lies within another mask's layers.",
        advice,
      );
    }
    end = i + masks;
  });
}
