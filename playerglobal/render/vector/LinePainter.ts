import type { Rectangle } from "../../display/geometry/Rectangle";
import { CSSColor } from "../../kernel/utils/CSSColor";
import type { CommandList } from "./CommandList";
import { Command } from "./commands";
import { bitmapPaint, lineGradientPaint } from "./paints";

/** Entries of a pending segment: the position of its command, and where the pen stood. */
const ENTRY = 3;

/**
 * Lines are painted over the fill in which they were drawn, and so are collected until it ends. Each
 * segment is a line of its own, with a cap at both ends and without joints.
 */
export class LinePainter {
  private _list!: CommandList;
  private _bounds!: Rectangle;
  private _scaleX = 1;
  private _scaleY = 1;
  private readonly _pending: number[] = [];
  private _size = 0;
  /** Segments are collected while a line style holds. */
  active = false;
  private _pathOpen = false;
  /** Of a bitmap as paint. */
  private _smooth = false;

  begin(list: CommandList, bounds: Rectangle, scaleX: number, scaleY: number): void {
    this._list = list;
    this._bounds = bounds;
    this._scaleX = scaleX;
    this._scaleY = scaleY;
    this._size = 0;
    this.active = false;
    this._smooth = false;
  }

  /** Takes the command at that position of the list: a style, or a segment from the pen on. */
  add(at: number, penX: number, penY: number): void {
    const { _pending, _size } = this;
    _pending[_size] = at;
    _pending[_size + 1] = penX;
    _pending[_size + 2] = penY;
    this._size = _size + ENTRY;
  }

  addStyle(command: number, at: number): void {
    if (command === Command.LINE_STYLE) {
      this.active = !Number.isNaN(this._list.commands[at + 1] as number);
    }
    this.add(at, 0, 0);
  }

  /** Leaves the canvas with a new, empty path. */
  paint(ctx: CanvasRenderingContext2D): void {
    if (this._size === 0) return;
    const { _pending } = this;
    this._pathOpen = false;
    ctx.beginPath();
    for (let i = 0; i < this._size; i += ENTRY) {
      const at = _pending[i];
      const command = this._list.commands[at] as number;
      if (command <= Command.LINE_BITMAP_STYLE) this._setStyle(ctx, command, at + 1);
      else {
        ctx.moveTo(_pending[i + 1], _pending[i + 2]);
        addSegment(ctx, command, this._list.commands as number[], at + 1);
        this._pathOpen = true;
      }
    }
    this._stroke(ctx);
    this._size = 0;
  }

  private _stroke(ctx: CanvasRenderingContext2D): void {
    if (!this._pathOpen) return;
    this._pathOpen = false;
    ctx.imageSmoothingEnabled = this._smooth;
    ctx.stroke();
    ctx.beginPath();
  }

  private _setStyle(ctx: CanvasRenderingContext2D, command: number, at: number): void {
    this._stroke(ctx);
    const { commands } = this._list;
    if (command === Command.LINE_STYLE) this._setLine(ctx, at);
    else if (command === Command.LINE_GRADIENT_STYLE) {
      ctx.strokeStyle = lineGradientPaint(ctx, commands, at, this._bounds);
    } else {
      ctx.strokeStyle = bitmapPaint(ctx, this._list, at);
      this._smooth = commands[at + 3] as boolean;
    }
  }

  private _setLine(ctx: CanvasRenderingContext2D, at: number): void {
    const { commands } = this._list;
    const thickness = commands[at] as number;
    if (Number.isNaN(thickness)) return;
    const caps = (commands[at + 5] as string | null)?.toLowerCase();
    ctx.lineWidth = this._widthOf(thickness);
    ctx.lineCap = caps === "none" ? "butt" : caps === "square" ? "square" : "round";
    ctx.strokeStyle = CSSColor.hexToString(commands[at + 1] as number, commands[at + 2] as number);
    this._smooth = false;
  }

  /** Lines are at least one pixel wide. */
  private _widthOf(thickness: number): number {
    const { _scaleX, _scaleY } = this;
    if (thickness * _scaleX < 1) return _scaleX === 0 ? 1 : 1 / _scaleX;
    if (thickness * _scaleY < 1) return _scaleY === 0 ? 1 : 1 / _scaleY;
    return thickness;
  }
}

/** Adds a line or curve, whose arguments start at that position, to the path of the canvas. */
export function addSegment(
  ctx: CanvasRenderingContext2D,
  command: number,
  values: readonly number[],
  at: number,
): void {
  if (command === Command.LINE_TO) ctx.lineTo(values[at], values[at + 1]);
  else if (command === Command.CURVE_TO) {
    ctx.quadraticCurveTo(values[at], values[at + 1], values[at + 2], values[at + 3]);
  } else {
    ctx.bezierCurveTo(
      values[at],
      values[at + 1],
      values[at + 2],
      values[at + 3],
      values[at + 4],
      values[at + 5],
    );
  }
}
