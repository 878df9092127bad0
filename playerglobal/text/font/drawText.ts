/*
 * Orders and draws glyphs, for single elements and for the runs of a text field. The predraw
 * functions only order the pictures that drawing will need; the draw functions place the glyphs
 * again and paint them. What is costly to find for a run is kept on its TextRange by whichever of
 * the two paths comes first. Placer, painter and view are shared by all calls, so one drawing has
 * to end before the next begins.
 */
import type { Matrix } from "../../display/geometry/Matrix";
import type { int, uint } from "../../kernel/numbers";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { ElementFormat } from "../engine/ElementFormat";
import type { TextField } from "../field/TextField";
import type { TextLine } from "../field/TextLine";
import type { TextRange } from "../field/TextRange";
import type { FontGlyph } from "./FontGlyph";
import type { FontInstance } from "./FontInstance";
import { GlyphPainter } from "./GlyphPainter";
import { GlyphPlacer } from "./GlyphPlacer";
import { GlyphRows } from "./GlyphRow";
import { predrawGlyph } from "./glyphImages";

/** The empty border inside text fields. */
export const GUTTER = 2;

/**
 * It needs no alpha bits, as drawPart takes the alpha of selected letters from the run's own
 * colour.
 */
const SELECTED_TEXT = 0xffffff;
const SELECTED_GROUND = 0;

/**
 * Serves ordering only; the painter moves a placer of its own.
 */
const placer = new GlyphPlacer();
const painter = new GlyphPainter();

export function predrawElement(
  font: FontInstance,
  { fontSize }: ElementFormat,
  charCode: int,
  x: number,
  y: number,
  matrix: Matrix,
  motion: number,
): void {
  const glyph = font.getGlyph(charCode);
  if (!glyph._found || !glyph.isVisible()) return;
  placer.begin(font, fontSize, matrix, motion);
  placer.penX = x;
  placer.penY = y;
  predrawGlyph(font, glyph, placer.place(glyph));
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
  // The painter is shared with drawPart, which may have left the finite edge of a cut field.
  painter.right = Number.POSITIVE_INFINITY;
  painter.begin(ctx, font, format.fontSize, matrix, soft);
  painter.alpha = format.alpha;
  painter.setColor(format.color);
  painter.placer.penX = x;
  painter.placer.penY = y;
  painter.draw(glyph);
  painter.end();
}

/** Finds the glyphs of a run and their places, once for each layout. */
function prepareRun(font: FontInstance, range: TextRange, text: string): void {
  const { _format: format, _start: start, _end: end } = range;
  const scale = font.getScale(Math.trunc(format._size!));
  const glyphs: FontGlyph[] = [];
  // One entry more than there are glyphs: the left of each and, last, the end of the run, which
  // drawGround needs for a selection reaching that far. Steps of 10, 0 and 8 give 0, 10, 10, 18.
  const pens = new Float64Array(end - start + 1);
  for (let i = start; i < end; i++) {
    const glyph = font.getGlyph(text.charCodeAt(i));
    glyphs.push(glyph);
    // What the font lacks takes no room.
    const step = glyph._found ? font.advanceAt(text, i, end) * scale + format.letterSpacing : 0;
    pens[i - start + 1] = pens[i - start] + step;
  }
  // A run whose _glyphs are not null is not prepared again, so the three are set together and stay
  // as they are until _glyphs is null.
  range._glyphs = glyphs;
  range._pens = pens;
  range._rows = new GlyphRows(glyphs, pens);
}

/** Orders the pictures of a run. */
export function predrawTextRange(
  font: FontInstance,
  field: TextField,
  line: TextLine,
  range: TextRange,
  matrix: Matrix,
  motion: number,
): void {
  if (range._glyphs === null) prepareRun(font, range, field.__shownText);
  const glyphs = range._glyphs!;
  const pens = range._pens!;
  // Keep this start equal to view.x and view.y in drawTextRange. Pictures differ by their shift
  // between pixels, so another start could order ones that are not drawn.
  const left = line._posX + range._posX - field.__textFieldX;
  placer.begin(font, range._format._size!, matrix, motion);
  placer.penX = left;
  placer.penY = line._posY - field.__textFieldY;
  const row = placer.placeRow(range._rows!);
  if (row !== null) row.order(font);
  // Glyphs are ordered one by one only if the run got no row.
  for (let i = 0; row === null && i < glyphs.length; i++) {
    if (!glyphs[i].isVisible()) continue;
    placer.penX = left + pens[i];
    predrawGlyph(font, glyphs[i], placer.place(glyphs[i]));
  }
}

/** What the parts of a run have in common while it is drawn. */
class RunView {
  font!: FontInstance;
  ctx!: WebGLContext2D;
  soft = false;
  line!: TextLine;
  range!: TextRange;
  matrix!: Matrix;
  /** The right edge of what may be drawn, in local coordinates; infinite where nothing is cut. */
  right = 0;
  /** Where the run begins. */
  x = 0;
  /**
   * The baseline: a selection's ground begins one ascent above it.
   */
  y = 0;
}
/**
 * Filled by drawTextRange for each run; the functions below rely on that and take only what
 * differs between parts.
 */
const view = new RunView();

export function drawTextRange(
  font: FontInstance,
  ctx: WebGLContext2D,
  soft: boolean,
  field: TextField,
  line: TextLine,
  range: TextRange,
  matrix: Matrix,
): void {
  if (range._glyphs === null) prepareRun(font, range, field.__shownText);
  view.font = font;
  view.ctx = ctx;
  view.soft = soft;
  view.line = line;
  view.range = range;
  view.matrix = matrix;
  // Letters may reach out of their room, so only text that has none left, or was moved, is cut. On a
  // turned field the edges are no columns of the device.
  const isCut =
    (field._textWidth + 2 * GUTTER > field._width || field._scrollH > 0) &&
    matrix.b === 0 &&
    matrix.c === 0 &&
    matrix.a > 0 &&
    matrix.d > 0;
  // In an unscrolled field 100 wide, a text width of 96 still fits, as 96 + 4 is not above 100;
  // one of 97 is cut at 98.
  view.right = isCut ? field._width - GUTTER : Number.POSITIVE_INFINITY;
  view.x = line._posX + range._posX - field.__textFieldX;
  view.y = line._posY - field.__textFieldY;
  const { _start: start, _end: end } = range;
  // Both ends are clamped into the run and counted from its start. For a run 10 to 20 and a
  // selection 5 to 14 they are 0 and 4; for a selection 30 to 40 both are 10, which leaves one
  // plain part.
  const from = Math.min(Math.max(field._selectionBeginIndex, start), end) - start;
  const to = Math.min(Math.max(field._selectionEndIndex, start + from), end) - start;
  drawPart(0, from, false);
  drawPart(from, to, true);
  drawPart(to, end - start, false);
  if (range._format.underline) drawUnderline();
}

/** Draws some of the run's glyphs, counted from its start. */
function drawPart(from: int, to: int, isSelected: boolean): void {
  if (from === to) return;
  const { font, ctx, range, matrix, right, x } = view;
  const glyphs = range._glyphs!;
  const pens = range._pens!;
  const color = range._format._color!;
  // Has to come before the letters, or it would cover them.
  if (isSelected) drawGround(from, to);
  painter.right = right;
  painter.begin(ctx, font, range._format._size!, matrix, view.soft);
  // The top byte is the alpha: 0x80 gives 128 / 255, about a half.
  painter.alpha = (color >>> 24) / 255;
  painter.setColor(isSelected ? SELECTED_TEXT : color);
  const { placer: pen } = painter;
  pen.penX = x;
  pen.penY = view.y;
  const row = pen.placeRow(range._rows!);
  // The row is placed from the start of the run, not of the part, so letters do not move when a
  // selection splits the run.
  if (row !== null) painter.drawRow(row, from, to);
  for (let i = from; row === null && i < to; i++) {
    pen.penX = x + pens[i];
    painter.draw(glyphs[i]);
  }
  painter.end();
}

/** The field behind selected characters. */
function drawGround(from: int, to: int): void {
  const { range, line, x, y } = view;
  const pens = range._pens!;
  // Taken from the line, so that runs of different sizes get grounds of equal height.
  const height = line._ascent + line._descent;
  drawBar(x + pens[from], x + pens[to], y - line._ascent, height, SELECTED_GROUND, true);
}

/** One device pixel high. */
function drawUnderline(): void {
  const { font, range, matrix, x, y, soft } = view;
  const format = range._format;
  const below = font._underlinePos * font.getScale(Math.trunc(format._size!));
  // In local units: at a scale of 2 it is 0.5.
  const pixel = 1 / matrix.__getAbsoluteScaleX();
  drawBar(x, x + range._width, y + below, pixel, format.color, soft);
}

/** Cut where the glyphs are. */
function drawBar(
  left: number,
  right: number,
  top: number,
  height: number,
  color: uint,
  soft: boolean,
): void {
  const { ctx, matrix, right: edge } = view;
  // A finite edge also means a cut at 0 on the left: with an edge of 98, a bar from -10 to 120
  // shrinks to 0 to 98, and one from 100 on is dropped.
  const from = edge === Number.POSITIVE_INFINITY ? left : Math.max(left, 0);
  const to = Math.min(right, edge);
  if (from >= to) return;
  ctx.setTransformFromMatrix(matrix);
  ctx.drawRect(from, top, to - from, height, color, soft);
}
