import type { Matrix } from "../../display/geometry/Matrix";
import type { int } from "../../kernel/numbers";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { ElementFormat } from "../engine/ElementFormat";
import type { TextLine } from "../field/TextLine";
import type { TextRange } from "../field/TextRange";
import type { FontInstance } from "./FontInstance";
import { GlyphPainter } from "./GlyphPainter";
import { GlyphPlacer } from "./GlyphPlacer";
import { predrawGlyph } from "./glyphImages";

/** The empty border inside text fields. */
export const GUTTER = 2;

const SELECTED_TEXT = 0xffffff;
const SELECTED_GROUND = 0;

const placer = new GlyphPlacer();
const painter = new GlyphPainter();

export function predrawElement(
  font: FontInstance,
  { fontSize }: ElementFormat,
  charCode: int,
  x: number,
  y: number,
  matrix: Matrix,
  soft: boolean,
): void {
  const glyph = font.getGlyph(charCode);
  if (!glyph._found || !glyph.isVisible()) return;
  predrawGlyph(font, glyph, placer.begin(font, fontSize, matrix, soft).place(glyph, x, y));
}

export function drawElement(
  font: FontInstance,
  ctx: WebGLContext2D,
  soft: boolean,
  format: ElementFormat,
  charCode: int,
  x: number,
  y: number,
  matrix: Matrix,
): void {
  const glyph = font.getGlyph(charCode);
  if (!glyph._found || !glyph.isVisible()) return;
  painter.begin(ctx, font, format.fontSize, matrix, soft);
  painter.setColor(format.color, format.alpha);
  painter.draw(glyph, x, y);
  painter.end();
}

/** From a drawn character to the next one; what the font lacks takes no room. */
function stepAt(font: FontInstance, range: TextRange, text: string, index: int): number {
  const { _format: format, _end: end } = range;
  if (!font.getGlyph(text.charCodeAt(index))._found) return 0;
  const scale = font.getScale(Math.trunc(format._size!));
  return font.advanceAt(text, index, end) * scale + format.letterSpacing;
}

/** Orders the pictures of a run whose line begins at (x, y). */
export function predrawTextRange(
  font: FontInstance,
  range: TextRange,
  text: string,
  matrix: Matrix,
  x: number,
  y: number,
  soft: boolean,
): void {
  placer.begin(font, range._format._size!, matrix, soft);
  let pen = x + range._posX;
  for (let i = range._start; i < range._end; i++) {
    const glyph = font.getGlyph(text.charCodeAt(i));
    if (glyph._found && glyph.isVisible()) {
      predrawGlyph(font, glyph, placer.place(glyph, pen, y));
    }
    pen += stepAt(font, range, text, i);
  }
}

/** What the parts of a run have in common while it is drawn. */
interface RunView {
  font: FontInstance;
  ctx: WebGLContext2D;
  soft: boolean;
  line: TextLine;
  range: TextRange;
  text: string;
  matrix: Matrix;
  /** The right edge of what may be drawn, in local coordinates; infinite without a clip. */
  right: number;
  y: number;
}
const view = {} as RunView;

export function drawTextRange(
  font: FontInstance,
  ctx: WebGLContext2D,
  soft: boolean,
  line: TextLine,
  range: TextRange,
  text: string,
  matrix: Matrix,
  fieldWidth: number,
  x: number,
  y: number,
  selectionBegin: int,
  selectionEnd: int,
  clip: boolean,
): void {
  view.font = font;
  view.ctx = ctx;
  view.soft = soft;
  view.line = line;
  view.range = range;
  view.text = text;
  view.matrix = matrix;
  // On a turned field the edges are no columns of the device.
  const isUpright = matrix.b === 0 && matrix.c === 0 && matrix.a > 0 && matrix.d > 0;
  view.right = clip && isUpright ? fieldWidth - GUTTER : Number.POSITIVE_INFINITY;
  view.y = y;
  const { _start: start, _end: end } = range;
  const from = Math.min(Math.max(selectionBegin, start), end);
  const to = Math.min(Math.max(selectionEnd, from), end);
  let pen = x + range._posX;
  pen = drawPart(pen, start, from, false);
  pen = drawPart(pen, from, to, true);
  drawPart(pen, to, end, false);
  if (range._format.underline) drawUnderline(x + range._posX);
}

/** Answers where the pen stands after it. */
function drawPart(start: number, from: int, to: int, isSelected: boolean): number {
  if (from === to) return start;
  const { font, ctx, range, text, matrix, right, y } = view;
  const color = range._format._color!;
  if (isSelected) drawGround(start, from, to);
  painter.begin(ctx, font, range._format._size!, matrix, view.soft);
  if (right !== Number.POSITIVE_INFINITY) painter.clip(matrix.tx, matrix.tx + matrix.a * right);
  painter.setColor(isSelected ? SELECTED_TEXT : color, (color >>> 24) / 255);
  let pen = start;
  for (let i = from; i < to; i++) {
    const glyph = font.getGlyph(text.charCodeAt(i));
    if (glyph._found) painter.draw(glyph, pen, y);
    pen += stepAt(font, range, text, i);
  }
  painter.end();
  return pen;
}

/** The field behind selected characters. */
function drawGround(x: number, from: int, to: int): void {
  const { font, ctx, range, text, matrix, line, y } = view;
  let width = 0;
  for (let i = from; i < to; i++) width += stepAt(font, range, text, i);
  ctx.setTransformFromMatrix(matrix);
  const height = line._ascent + line._descent;
  ctx.drawRect(x, y - line._ascent, width, height, SELECTED_GROUND, true);
}

/** One device pixel high. */
function drawUnderline(x: number): void {
  const { font, ctx, range, matrix, y, soft } = view;
  const format = range._format;
  const below = font._underlinePos * font.getScale(Math.trunc(format._size!));
  const pixel = 1 / matrix.__getAbsoluteScaleX();
  ctx.setTransformFromMatrix(matrix);
  ctx.drawRect(x, y + below, range._width, pixel, format.color, soft);
}
