import { Bounds } from "../../kernel/utils/Bounds";
import type { CommandList } from "./CommandList";
import { ARGUMENTS_LENGTH, Command, INVISIBLE_ALPHA, largestAlpha } from "./commands";
import { cubicExtremes, quadraticExtreme, turningValues } from "./curves";

/** In pixels: up to this distance on either side, two edges count as one. */
const DISTANCE = 0.095;
/** In pixels: smaller fills are not stretched, which would show. */
const SMALLEST = 8;
const MOST_FILLS = 512;
/** In pixels: so much the drawing may grow or shrink before its fills are joined anew. */
const TOLERANCE = 4.8;

const LEFT = 0;
const TOP = 1;
const RIGHT = 2;
const BOTTOM = 3;
const SIDES = 4;

/**
 * The boxes around the fills of a drawing, in the order of painting, and how far each side is from
 * the earlier fill that it touches. Lists hold four values a fill: left, top, right, bottom.
 */
export class FillBoxes {
  readonly revision: number;
  readonly boxes: number[] = [];
  readonly strengths: number[] = [];
  /** No number where a side touches nothing. */
  readonly stretches: number[] = [];
  private _joined = false;
  /** Of the drawing when its fills were last joined, in pixels. */
  private _width = Number.NaN;
  private _height = Number.NaN;
  private readonly _drawing: Bounds;

  constructor(list: CommandList, asMask: boolean) {
    this.revision = list.revision;
    this._drawing = list.bounds.clone();
    new BoxFinder(this, asMask).play(list);
  }

  add(box: Bounds, strength: number): void {
    this.boxes.push(box.xMin, box.yMin, box.xMax, box.yMax);
    this.strengths.push(strength);
  }

  /** Finds what touches at this scale; answers whether anything does. */
  join(scaleX: number, scaleY: number): boolean {
    if (this.strengths.length < 2 || this.strengths.length > MOST_FILLS) return false;
    const width = this._drawing.width * scaleX;
    const height = this._drawing.height * scaleY;
    const same =
      Math.abs(width - this._width) < TOLERANCE && Math.abs(height - this._height) < TOLERANCE;
    if (same) return this._joined;
    this._width = width;
    this._height = height;
    this._joined = this._joinAll(scaleX, scaleY);
    return this._joined;
  }

  private _joinAll(scaleX: number, scaleY: number): boolean {
    const { boxes, stretches } = this;
    const distanceX = DISTANCE / scaleX;
    const distanceY = DISTANCE / scaleY;
    let joined = false;
    for (let at = 0; at < boxes.length; at += SIDES) {
      for (let side = LEFT; side <= BOTTOM; side++) stretches[at + side] = Number.NaN;
      const width = boxes[at + RIGHT] - boxes[at];
      const height = boxes[at + BOTTOM] - boxes[at + TOP];
      if (width <= distanceX || height <= distanceY) continue;
      if (width >= SMALLEST / scaleX) {
        joined = this._joinSide(at, LEFT, distanceX, distanceY) || joined;
        joined = this._joinSide(at, RIGHT, distanceX, distanceY) || joined;
      }
      if (height >= SMALLEST / scaleY) {
        joined = this._joinSide(at, TOP, distanceY, distanceX) || joined;
        joined = this._joinSide(at, BOTTOM, distanceY, distanceX) || joined;
      }
    }
    return joined;
  }

  /** Looks for the first earlier fill whose opposite side lies there, along some of the length. */
  private _joinSide(at: number, side: number, across: number, along: number): boolean {
    const { boxes, stretches } = this;
    const opposite = (side + 2) % SIDES;
    const start = side % 2 === 0 ? TOP : LEFT;
    const edge = boxes[at + side];
    for (let other = 0; other < at; other += SIDES) {
      const gap = boxes[other + opposite] - edge;
      if (!(Math.abs(gap) < 2 * across)) continue;
      const from = Math.max(boxes[at + start], boxes[other + start]);
      const to = Math.min(boxes[at + start + 2], boxes[other + start + 2]);
      if (from - along >= to + along || this._isThin(other, across, along, side)) continue;
      stretches[at + side] = side < RIGHT ? -gap : gap;
      return true;
    }
    return false;
  }

  private _isThin(at: number, across: number, along: number, side: number): boolean {
    const { boxes } = this;
    const width = boxes[at + RIGHT] - boxes[at];
    const height = boxes[at + BOTTOM] - boxes[at + TOP];
    return side % 2 === 0 ? width <= across || height <= along : width <= along || height <= across;
  }
}

/** Walks through a drawing as the painter does, and measures what it fills. */
class BoxFinder {
  private readonly _box = new Bounds();
  private _strength = 0;
  private _penX = 0;
  private _penY = 0;

  constructor(
    private readonly _result: FillBoxes,
    private readonly _asMask: boolean,
  ) {}

  play(list: CommandList): void {
    const commands = list.commands as number[];
    for (let at = 0; at < list.length; at += 1 + ARGUMENTS_LENGTH[commands[at]]) {
      const command = commands[at];
      if (command === Command.MOVE_TO) {
        this._penX = commands[at + 1];
        this._penY = commands[at + 2];
      } else if (command === Command.END_FILL) this._endFill();
      else if (command > Command.MOVE_TO) this._addSegment(command, commands, at + 1);
      else if (command < Command.LINE_STYLE) {
        this._endFill();
        this._strength = this._asMask ? 1 : strengthOf(command, list.commands, at + 1);
      }
    }
    this._endFill();
  }

  /** Every fill that the painter begins has its box, so that their numbers agree. */
  private _endFill(): void {
    if (this._strength >= INVISIBLE_ALPHA) this._result.add(this._box, this._strength);
    this._strength = 0;
    this._box.setToSentinels();
  }

  private _addSegment(command: number, values: readonly number[], at: number): void {
    const { _box, _penX, _penY } = this;
    const end = at + ARGUMENTS_LENGTH[command] - 2;
    const x = values[end];
    const y = values[end + 1];
    _box.extendByPoint(_penX, _penY);
    _box.extendByPoint(x, y);
    if (command === Command.CURVE_TO) {
      _box.extendByX(quadraticExtreme(_penX, values[at], x));
      _box.extendByY(quadraticExtreme(_penY, values[at + 1], y));
    } else if (command === Command.CUBIC_CURVE_TO) {
      const ofX = cubicExtremes(_penX, values[at], values[at + 2], x);
      for (let i = 0; i < ofX; i++) _box.extendByX(turningValues[i]);
      const ofY = cubicExtremes(_penY, values[at + 1], values[at + 3], y);
      for (let i = 0; i < ofY; i++) _box.extendByY(turningValues[i]);
    }
    this._penX = x;
    this._penY = y;
  }
}

/** How opaque a fill is; too pale ones are not painted. */
function strengthOf(command: number, commands: readonly unknown[], at: number): number {
  if (command === Command.BEGIN_BITMAP_FILL) return 1;
  if (command === Command.BEGIN_FILL) return commands[at + 1] as number;
  return largestAlpha(commands[at + 2] as number[]);
}
