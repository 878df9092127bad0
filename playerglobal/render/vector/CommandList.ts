import type { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import type { Graphics, ShapeSource } from "../../display/graphics/Graphics";
import { Bounds, UNSET } from "../../kernel/utils/Bounds";
import type { BitmapData } from "../bitmap/BitmapData";
import type { CacheDisplayObject } from "../cache/CacheDisplayObject";
import { ARGUMENTS_LENGTH, Command } from "./commands";
import { cubicExtremes, quadraticExtreme, turningValues } from "./curves";
import type { FillBoxes } from "./FillBoxes";

export type GradientArguments = readonly [
  type: string,
  colors: readonly number[] | null,
  alphas: readonly number[],
  ratios: readonly number[],
  matrix: Matrix | null,
  spreadMethod: string,
  interpolationMethod: string,
  focalPointRatio: number,
];

let lastRevision = 0;

/**
 * What a `Graphics` has recorded, with its bounds. Drawings that show the same share one list: the
 * instances of a shape, for example, until one of them is drawn on.
 */
export class CommandList {
  readonly commands: unknown[] = [];
  /** Entries in use; those behind it are stale. */
  length = 0;
  readonly bounds = new Bounds();

  readonly bitmaps: BitmapData[] = [];
  private readonly _bitmapVersions: number[] = [];

  /** The shape that the list was read from; null after any change. */
  tag: ShapeSource | null = null;
  tagRatio = 0;
  /** A shape that is read on first need. */
  pendingTag: ShapeSource | null = null;

  /** Another number after each change, also of a bitmap used here; no two lists have the same. */
  revision = ++lastRevision;
  /** Pictures made of this list, for whoever shows it. */
  readonly caches: CacheDisplayObject[] = [];
  fillBoxes: FillBoxes | null = null;
  /** How far curves may reach beyond the bounds, which round their turning points. */
  overshoot = 0;

  private _penX = 0;
  private _penY = 0;
  private _penInBounds = false;
  /** Half of a line's width lies outside its points. */
  private _strokeMargin = 0;

  /** Only the owner writes here. */
  constructor(readonly owner: Graphics | null) {}

  changed(): void {
    this.revision = ++lastRevision;
  }

  clear(): void {
    this.length = 0;
    this.commands.length = 0;
    this.bitmaps.length = 0;
    this._bitmapVersions.length = 0;
    this.bounds.setToSentinels();
    this.overshoot = 0;
    this._penX = 0;
    this._penY = 0;
    this._penInBounds = false;
    this._strokeMargin = 0;
    this.forgetTag();
  }

  forgetTag(): void {
    this.tag = null;
    this.tagRatio = 0;
    this.pendingTag = null;
  }

  copyFrom(source: CommandList): this {
    this.clear();
    for (let i = 0; i < source.length; i++) this.commands[i] = source.commands[i];
    this.length = source.length;
    this.bitmaps.push(...source.bitmaps);
    this._bitmapVersions.push(...source._bitmapVersions);
    this.bounds.__copyFrom(source.bounds);
    this.overshoot = source.overshoot;
    this._penX = source._penX;
    this._penY = source._penY;
    this._penInBounds = source._penInBounds;
    this._strokeMargin = source._strokeMargin;
    return this;
  }

  /** Unites the bounds, under the matrix, into the rectangle. */
  addBoundsTo(result: Rectangle, matrix: Matrix | null): void {
    const { xMin, yMin, xMax, yMax } = this.bounds;
    if (xMin === UNSET) return;
    box.__setTo(xMin, yMin, xMax - xMin, yMax - yMin);
    if (matrix !== null) box.__transform(box, matrix);
    result.__expand(box.x, box.y, box.width, box.height);
  }

  // Writing.

  fill(color: number, alpha: number): void {
    this._write(Command.BEGIN_FILL, color, alpha);
  }

  gradient(command: number, gradient: GradientArguments): void {
    this._write(command, ...gradient);
  }

  bitmap(
    command: number,
    bitmap: BitmapData,
    matrix: Matrix | null,
    repeat: boolean,
    smooth: boolean,
  ): void {
    if (!this.bitmaps.includes(bitmap)) {
      this._bitmapVersions.push(bitmap._version);
      this.bitmaps.push(bitmap);
    }
    this._write(command, bitmap, matrix, repeat, smooth);
  }

  endFill(): void {
    this._write(Command.END_FILL);
  }

  lineStyle(
    thickness: number,
    color: number,
    alpha: number,
    pixelHinting: boolean,
    scaleMode: string,
    caps: string | null,
    joints: string | null,
    miterLimit: number,
  ): void {
    this._write(
      Command.LINE_STYLE,
      thickness,
      color,
      alpha,
      pixelHinting,
      scaleMode,
      caps,
      joints,
      miterLimit,
    );
    // The corner of a square cap lies farther out than its sides.
    const reach = caps === "square" ? Math.SQRT1_2 : 0.5;
    this._strokeMargin = Number.isNaN(thickness) ? 0 : thickness * reach;
    // The next segment starts with a cap of the new width.
    if (this._strokeMargin > 0) this._penInBounds = false;
  }

  // Points that lie nowhere are left out, as those of a bar that is 1/0 pixels long.

  moveTo(x: number, y: number): void {
    if (!Number.isFinite(x + y)) return;
    this._writePoint(Command.MOVE_TO, x, y);
    this._penX = x;
    this._penY = y;
    this._penInBounds = false;
  }

  lineTo(x: number, y: number): void {
    if (!Number.isFinite(x + y)) return;
    this._writePoint(Command.LINE_TO, x, y);
    this._advance(x, y);
  }

  curveTo(controlX: number, controlY: number, x: number, y: number): void {
    if (!Number.isFinite(controlX + controlY + x + y)) return;
    this._write(Command.CURVE_TO, controlX, controlY, x, y);
    const { _penX, _penY } = this;
    if (controlX < _penX || controlX > x) this._widenX(quadraticExtreme(_penX, controlX, x));
    if (controlY < _penY || controlY > y) this._widenY(quadraticExtreme(_penY, controlY, y));
    this._advance(x, y);
  }

  cubicCurveTo(x1: number, y1: number, x2: number, y2: number, x: number, y: number): void {
    if (!Number.isFinite(x1 + y1 + x2 + y2 + x + y)) return;
    this._write(Command.CUBIC_CURVE_TO, x1, y1, x2, y2, x, y);
    const { _penX, _penY, bounds } = this;
    if (Math.min(x1, x2) < _penX || Math.max(x1, x2) > x) {
      for (let i = cubicExtremes(_penX, x1, x2, x) - 1; i >= 0; i--) {
        this._widenX(Math.round(turningValues[i]));
        this._noteOvershoot(turningValues[i], bounds.xMin, bounds.xMax);
      }
    }
    if (Math.min(y1, y2) < _penY || Math.max(y1, y2) > y) {
      for (let i = cubicExtremes(_penY, y1, y2, y) - 1; i >= 0; i--) {
        this._widenY(Math.round(turningValues[i]));
        this._noteOvershoot(turningValues[i], bounds.yMin, bounds.yMax);
      }
    }
    this._advance(x, y);
  }

  /** A quarter of an ellipse: a cubic curve that turns nowhere between its ends. */
  arcTo(x1: number, y1: number, x2: number, y2: number, x: number, y: number): void {
    if (!Number.isFinite(x1 + y1 + x2 + y2 + x + y)) return;
    this._write(Command.CUBIC_CURVE_TO, x1, y1, x2, y2, x, y);
    this._advance(x, y);
  }

  private _write(command: number, ...values: readonly unknown[]): void {
    const { commands } = this;
    let at = this.length;
    commands[at++] = command;
    for (let i = 0; i < values.length; i++) commands[at++] = values[i];
    this.length = at;
  }

  private _writePoint(command: number, x: number, y: number): void {
    const { commands, length } = this;
    commands[length] = command;
    commands[length + 1] = x;
    commands[length + 2] = y;
    this.length = length + 3;
  }

  /** Ends a segment, and with it takes in its start. */
  private _advance(x: number, y: number): void {
    if (!this._penInBounds) {
      this._widenX(this._penX);
      this._widenY(this._penY);
      this._penInBounds = true;
    }
    this._penX = x;
    this._penY = y;
    this._widenX(x);
    this._widenY(y);
  }

  private _widenX(x: number): void {
    this.bounds.extendByX(x - this._strokeMargin);
    this.bounds.extendByX(x + this._strokeMargin);
  }

  private _widenY(y: number): void {
    this.bounds.extendByY(y - this._strokeMargin);
    this.bounds.extendByY(y + this._strokeMargin);
  }

  private _noteOvershoot(value: number, min: number, max: number): void {
    const beyond = Math.max(min - value, value - max) + this._strokeMargin;
    this.overshoot = Math.max(this.overshoot, beyond);
  }

  // Bitmaps.

  /** Called with a bitmap whose present content is being painted. */
  updateBitmapVersion(bitmap: BitmapData): BitmapData {
    const at = this.bitmaps.indexOf(bitmap);
    if (at >= 0) this._bitmapVersions[at] = bitmap._version;
    return bitmap;
  }

  /** Counts a new picture in a bitmap as a change of the list. */
  checkBitmaps(): void {
    const { bitmaps, _bitmapVersions } = this;
    for (let i = 0; i < bitmaps.length; i++) {
      bitmaps[i].__cover(this.bounds);
      if (bitmaps[i]._version === _bitmapVersions[i]) continue;
      _bitmapVersions[i] = bitmaps[i]._version;
      this.changed();
    }
  }

  // Reading.

  /** Position of the command after the one at this position. */
  next(at: number): number {
    return at + 1 + ARGUMENTS_LENGTH[this.commands[at] as number];
  }
}

const box = new Rectangle();

/** Of drawings on which nothing was recorded. */
export const NOTHING = new CommandList(null);
