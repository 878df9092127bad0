import type { BodyShape } from "../bodies";
import type { Character } from "../characters/Character";
import type { Layer, Place } from "../characters/Clip";
import { Shape } from "../characters/Shape";
import {
  angleOf,
  apply,
  chain,
  IDENTITY,
  invert,
  isFlat,
  type Matrix,
  multiply,
  rotation,
  scaling,
  translation,
} from "../matrix";
import { Refusal, refusing } from "../Refusal";
import { readSource } from "../sources";
import { DrawingFile } from "../svg/DrawingFile";
import type { Change, Motion, Pose } from "./Pose";
import { reach } from "./reach";

export interface FigurePart {
  readonly id: string;
  readonly parent: FigurePart | null;
  /** Where it hangs on its parent, or where the drawing puts it. */
  readonly base: Matrix;
  readonly hidden: boolean;
  readonly shape: Shape;
}

interface Rig {
  readonly body?: readonly BodyShape[];
  readonly parts: readonly {
    readonly id: string;
    readonly parent: string | null;
    readonly pivot: readonly [number, number];
    readonly hidden: boolean;
  }[];
  /** Where each part stands on the drawing; all 0 for those that are not shown. */
  readonly poses: Readonly<Record<string, Readonly<Record<string, Matrix>>>>;
}

export interface FigureOptions {
  /**
   * Where hands and feet go, whatever the body does: measured in the figure's space, from where
   * the motion `from` has them. Name all of them in every frame.
   */
  readonly ends?: Motion;
  readonly from?: Motion;
  /** Other characters in place of parts, or names for parts. */
  readonly instead?: Readonly<
    Record<string, { readonly show?: Character; readonly name?: string }>
  >;
  /** Only these parts, in the drawing's order. */
  readonly only?: readonly string[];
}

/**
 * A drawing with movable parts. Those of a figure with a `rig.json` beside it hang on each other and
 * come with ready poses; others stand for themselves.
 */
export class Figure {
  readonly parts: readonly FigurePart[];
  private readonly _byId = new Map<string, FigurePart>();
  private readonly _rig: Rig | null;

  /** The name is the path of the drawing in `drawings/`, without its ending. */
  constructor(readonly name: string) {
    this._rig = readRig(name);
    const file = `drawings/${name}.svg`;
    const drawing = new DrawingFile(file, readSource(file).toString("utf8"));
    const bones = new Map(this._rig?.parts.map((bone) => [bone.id, bone]));
    const build = (id: string): FigurePart => {
      const known = this._byId.get(id);
      if (known) return known;
      const drawn = drawing.parts.find((part) => part.id === id);
      if (drawn === undefined) {
        throw new Refusal(file, `The group "${id}" is missing.`, "The rig needs it.");
      }
      const bone = bones.get(id);
      const part: FigurePart = {
        id,
        parent: bone?.parent ? build(bone.parent) : null,
        base: bone ? translation(...bone.pivot) : drawn.hidden ? IDENTITY : drawn.matrix,
        hidden: bone?.hidden ?? drawn.hidden,
        shape: new Shape(drawn.fills),
      };
      this._byId.set(id, part);
      return part;
    };
    this.parts = drawing.parts.map(({ id }) => build(id));
  }

  /** What it is for the physics, in units of the level. */
  get body(): readonly BodyShape[] {
    return this._rig?.body ?? [];
  }

  part(id: string): FigurePart {
    const part = this._byId.get(id);
    if (part) return part;
    throw this._lacking("part", id, [...this._byId.keys()]);
  }

  /** A ready pose of the rig. */
  pose(name: string): Pose {
    const placed = this._rig?.poses[name];
    if (placed) return this._unfold(placed);
    throw this._lacking("pose", name, Object.keys(this._rig?.poses ?? {}));
  }

  private _lacking(kind: string, name: string, known: readonly string[]): Refusal {
    const advice = `It has ${known.join(", ")}.`;
    return new Refusal(`drawings/${this.name}`, `It has no ${kind} "${name}".`, advice);
  }

  /** A layer for each part, from back to front. */
  layers(motion: Motion = () => ({}), options: FigureOptions = {}): Layer[] {
    const { from = motion, instead = {}, only } = options;
    // A part that has lost its name would go without a word.
    for (const id of [...(only ?? []), ...Object.keys(instead)]) this.part(id);
    const frames = new Map<number, ReadonlyMap<string, Place | null>>();
    const placesAt = (frame: number): ReadonlyMap<string, Place | null> => {
      let places = frames.get(frame);
      if (places === undefined) {
        const ends = options.ends?.(frame) ?? {};
        places = this._places(this._reach(motion(frame), from(frame), ends));
        frames.set(frame, places);
      }
      return places;
    };
    return this.parts
      .filter(
        ({ id, shape }) => (only?.includes(id) ?? true) && (shape.fills.length > 0 || instead[id]),
      )
      .map(({ id, shape }) => ({
        show: instead[id]?.show ?? shape,
        name: instead[id]?.name,
        at: (frame) => placesAt(frame).get(id)!,
      }));
  }

  /** Where each part's pivot stands and how it is turned, without the scale of its drawing. */
  frames(pose: Pose): Map<FigurePart, Matrix> {
    const frames = new Map<FigurePart, Matrix>();
    const frameOf = (part: FigurePart): Matrix => {
      const known = frames.get(part);
      if (known) return known;
      const { x = 0, y = 0, turn = 0 } = pose[part.id] ?? {};
      const above = part.parent ? frameOf(part.parent) : IDENTITY;
      const base = hung(part, pose);
      const frame = chain(above, translation(x, y), base, rotation(turn));
      frames.set(part, frame);
      return frame;
    };
    this.parts.forEach(frameOf);
    return frames;
  }

  private _reach(pose: Pose, from: Pose, ends: Pose): Pose {
    const start = this.frames(from);
    return Object.entries(ends).reduce((reached, [id, { x = 0, y = 0, turn = 0 }]) => {
      const end = this.part(id);
      const target = chain(translation(x, y), start.get(end)!, rotation(turn));
      return reach(this, reached, end, target);
    }, pose);
  }

  private _places(pose: Pose): Map<string, Place | null> {
    const unknown = Object.keys(pose).find((id) => !this._byId.has(id));
    if (unknown) this.part(unknown);
    const frames = this.frames(pose);
    return new Map(
      this.parts.map((part) => {
        if (!isShown(part, pose)) return [part.id, null];
        const { scaleX = 1, scaleY = 1, alpha } = pose[part.id] ?? {};
        const matrix = multiply(frames.get(part)!, scaling(scaleX, scaleY));
        return [part.id, { matrix, alpha }];
      }),
    );
  }

  /** Finds the changes that lead to places on the drawing. */
  private _unfold(placed: Readonly<Record<string, Matrix>>): Pose {
    const pose: Record<string, Change> = {};
    const frames = new Map<FigurePart, Matrix>();
    const unfold = (part: FigurePart): Matrix => {
      const known = frames.get(part);
      if (known) return known;
      const above = part.parent ? unfold(part.parent) : IDENTITY;
      const matrix = placed[part.id];
      const shown = !isFlat(matrix);
      const [a, b, c, d, left, top] = matrix;
      const scaleX = shown ? Math.hypot(a, b) : 1;
      const scaleY = shown ? (a * d - b * c) / scaleX : 1;
      const angle = shown ? angleOf(matrix) : angleOf(above);
      const [x, y] = apply(invert(above), left, top);
      const [, , , , baseX, baseY] = hung(part, pose);
      pose[part.id] = {
        x: x - baseX,
        y: y - baseY,
        turn: angle - angleOf(above),
        scaleX,
        scaleY,
        shown,
      };
      const frame = multiply(translation(left, top), rotation(angle));
      frames.set(part, frame);
      return frame;
    };
    for (const part of this.parts) unfold(part);
    return pose;
  }
}

/** A part hangs further out when the drawing of the part above it is stretched. */
export function hung({ parent, base }: FigurePart, pose: Pose): Matrix {
  if (parent === null) return base;
  const { scaleX = 1, scaleY = 1 } = pose[parent.id] ?? {};
  return [base[0], base[1], base[2], base[3], base[4] * scaleX, base[5] * scaleY];
}

/** A face goes with its eyes, but an arm stays when the body is hidden. */
function isShown(part: FigurePart, pose: Pose): boolean {
  if (!(pose[part.id]?.shown ?? !part.hidden)) return false;
  const { parent } = part;
  return parent === null || parent.parent === null || isShown(parent, pose);
}

function readRig(name: string): Rig | null {
  const slash = name.lastIndexOf("/");
  const path = `drawings/${name.slice(0, slash + 1)}rig.json`;
  let text: string;
  try {
    text = readSource(path).toString("utf8");
  } catch {
    return null;
  }
  const rigs = refusing(path, "Check its commas and brackets.", () => JSON.parse(text));
  // The figures stand under a heading of their kind.
  const figure = name.slice(slash + 1);
  const kinds = Object.values(rigs as Record<string, Record<string, Rig>>);
  return kinds.find((kind) => kind[figure]?.parts !== undefined)?.[figure] ?? null;
}
