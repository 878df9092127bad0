/*
 * Replays a command list on a canvas in one pass. `paint` first resets the state that the helpers
 * share, then `_play` walks the list: fills collect a canvas path, line styles and segments go to
 * `LinePainter`, and `_endFill` puts both on the canvas, lines last. Path points are added under
 * the shape's transform and only the paint is placed afterwards, so transform, path and fill must
 * follow in that order. Pen and fill position carry over from one command to the next.
 */
import type { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { CSSColor } from "../../kernel/utils/CSSColor";
import type { CommandList } from "./CommandList";
import { ARGUMENTS_LENGTH, Command, INVISIBLE_ALPHA, largestAlpha } from "./commands";
import { addSegment, LinePainter } from "./LinePainter";
import { PixelGluing } from "./PixelGluing";
import { bitmapPaint, gradientMatrix, gradientPaint } from "./paints";

/**
 * Zero would not do, since a fill may begin at the very start of the list.
 */
const NONE = -1;

/**
 * Paints recorded drawings on a canvas: the exact way to draw them, and the slow one. One drawing is
 * painted at a time; nothing called from here may paint another. The canvas keeps the state in which
 * the last line or fill left it.
 */
export class ShapePainter {
  private _ctx!: CanvasRenderingContext2D;
  private _list!: CommandList;
  private _matrix: Matrix | null = null;
  private _asMask = false;
  private _gluing: PixelGluing | null = null;
  private readonly _lines = new LinePainter();
  /** In the shape's space. */
  private readonly _bounds = new Rectangle();
  /** Position of the command that began the current fill. */
  private _fill = NONE;
  private _fillAlpha = 1;
  /**
   * Set by the first segment of a fill, so that a fill with nothing but moves is not painted.
   */
  private _pathOpen = false;
  private _penX = 0;
  private _penY = 0;

  paint(
    ctx: CanvasRenderingContext2D,
    list: CommandList,
    matrix: Matrix | null,
    asMask: boolean,
    glued: boolean,
  ): void {
    const scaleX = matrix === null ? 1 : matrix.__getAbsoluteScaleX();
    const scaleY = matrix === null ? 1 : matrix.__getAbsoluteScaleY();
    this._ctx = ctx;
    this._list = list;
    this._matrix = matrix;
    this._asMask = asMask;
    this._gluing = glued ? PixelGluing.of(list, scaleX, scaleY, asMask) : null;
    this._fill = NONE;
    this._pathOpen = false;
    this._penX = 0;
    this._penY = 0;
    list.addBoundsTo(this._bounds.__identity(), null);
    this._lines.begin(list, this._bounds, scaleX, scaleY);
    this._setPlainTransform();
    this._play();
    // A list may stop without END_FILL; what is still pending is painted here.
    this._endFill();
  }

  private _play(): void {
    const { length } = this._list;
    const commands = this._list.commands as number[];
    for (let at = 0; at < length; at += 1 + ARGUMENTS_LENGTH[commands[at]]) {
      const command = commands[at];
      // The order of these tests relies on the numbers of the codes: END_FILL is 10 and must be
      // caught before everything above MOVE_TO, which is 6, is taken for a segment. Below
      // LINE_STYLE, 3, are the fills; 3 to 5 remain for the line styles.
      if (command === Command.MOVE_TO) this._moveTo(commands[at + 1], commands[at + 2]);
      else if (command === Command.END_FILL) this._endFill();
      else if (command > Command.MOVE_TO) this._addSegment(command, at);
      else if (command < Command.LINE_STYLE) this._beginFill(command, at);
      else if (!this._asMask) this._lines.addStyle(command, at);
    }
  }

  private _moveTo(x: number, y: number): void {
    if (this._fill !== NONE) this._ctx.moveTo(x, y);
    this._penX = x;
    this._penY = y;
  }

  private _addSegment(command: number, at: number): void {
    const commands = this._list.commands as number[];
    if (this._lines.active) this._lines.add(at, this._penX, this._penY);
    if (this._fill !== NONE) {
      addSegment(this._ctx, command, commands, at + 1);
      this._pathOpen = true;
    }
    // The last two arguments are the end point: a CURVE_TO at 20 has four, so `end` is 24 and the
    // pen comes from 23 and 24.
    const end = at + ARGUMENTS_LENGTH[command];
    this._penX = commands[end - 1];
    this._penY = commands[end];
  }

  private _beginFill(command: number, at: number): void {
    this._endFill();
    // With an invisible paint `_fill` stays `NONE`: segments then move the pen and feed the lines
    // but build no path, and no stretch is used up, as gluing counts only painted fills.
    if (!this._setPaint(command, at + 1)) return;
    this._fill = at;
    // Must precede the path, because the canvas transforms points as they are added.
    this._gluing?.stretchNext(this._ctx);
    this._ctx.beginPath();
    this._ctx.moveTo(this._penX, this._penY);
  }

  /** Answers whether anything of the fill will be seen. */
  private _setPaint(command: number, at: number): boolean {
    const { _ctx, _list } = this;
    const { commands } = _list;
    this._fillAlpha = 1;
    if (this._asMask) _ctx.fillStyle = "black";
    else if (command === Command.BEGIN_BITMAP_FILL) _ctx.fillStyle = bitmapPaint(_ctx, _list, at);
    else if (command === Command.BEGIN_GRADIENT_FILL) {
      if (largestAlpha(commands[at + 2] as number[]) < INVISIBLE_ALPHA) return false;
      _ctx.fillStyle = gradientPaint(_ctx, commands, at);
    } else {
      const alpha = commands[at + 1] as number;
      if (alpha < INVISIBLE_ALPHA) return false;
      _ctx.fillStyle = CSSColor.hexToString(commands[at] as number);
      // The canvas ignores a `globalAlpha` above 1, hence the cap.
      this._fillAlpha = Math.min(alpha, 1);
    }
    return true;
  }

  /** Paints what the current fill encloses, then the lines that were drawn meanwhile. */
  private _endFill(): void {
    const { _ctx, _fill } = this;
    if (_fill !== NONE && this._pathOpen) {
      if (!this._asMask) this._enterPaintSpace(this._list.commands[_fill] as number, _fill + 1);
      _ctx.globalAlpha = this._fillAlpha;
      _ctx.fill("evenodd");
      _ctx.globalAlpha = 1;
    }
    // Takes back the stretch and the paint's matrix, even when no segment came, so that the lines
    // are painted in the shape's plain space.
    if (_fill !== NONE) this._setPlainTransform();
    this._fill = NONE;
    this._pathOpen = false;
    this._lines.paint(_ctx);
  }

  /** The path keeps its place; only the paint follows. */
  private _enterPaintSpace(command: number, at: number): void {
    const { _ctx } = this;
    const { commands } = this._list;
    if (command === Command.BEGIN_GRADIENT_FILL) {
      transform(_ctx, gradientMatrix(commands, at, this._bounds));
    } else if (command === Command.BEGIN_BITMAP_FILL) {
      const matrix = commands[at + 1] as Matrix | null;
      if (matrix !== null) transform(_ctx, matrix);
      _ctx.imageSmoothingEnabled = commands[at + 3] as boolean;
    }
  }

  private _setPlainTransform(): void {
    const { _ctx, _matrix: m } = this;
    if (m === null) _ctx.setTransform(1, 0, 0, 1, 0, 0);
    else _ctx.setTransform(m.a, m.b, m.c, m.d, m.tx, m.ty);
  }
}

function transform(ctx: CanvasRenderingContext2D, m: Matrix): void {
  ctx.transform(m.a, m.b, m.c, m.d, m.tx, m.ty);
}
