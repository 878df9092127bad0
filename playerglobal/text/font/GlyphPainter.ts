import { ColorTransform } from "../../display/geometry/ColorTransform";
import type { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import type { int, uint } from "../../kernel/numbers";
import { PIECE } from "../../render/pieces";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { Motion } from "../motion";
import type { FontGlyph } from "./FontGlyph";
import { type FontGlyphScale, GLYPH_BORDER } from "./FontGlyphScale";
import type { FontInstance } from "./FontInstance";
import { GlyphPlacer } from "./GlyphPlacer";
import type { GlyphRow } from "./GlyphRow";
import { atlases, isAtHand } from "./glyphImages";

/** With smoothing the edges of a picture reach into its border. */
const SOFT_MARGIN = 1;

const color = new ColorTransform();
const region = new Rectangle();

/**
 * Draws glyphs of one font, size and matrix. Fractions are set as fields: as arguments each of them
 * would take new memory.
 */
export class GlyphPainter {
  /** Has the pen. */
  readonly placer = new GlyphPlacer();
  alpha = 1;
  /** Glyphs are cut at 0 and at this local coordinate; at infinity nowhere. To be set before `begin`. */
  right = Number.POSITIVE_INFINITY;
  private _font!: FontInstance;
  private _ctx!: WebGLContext2D;
  /** Of the factors at hand. */
  private _rgb: uint = 0xffffff;
  /** The same in columns of the device. */
  private _firstColumn = 0;
  private _lastColumn = Number.POSITIVE_INFINITY;

  /** Saves the context's state; `end` restores it. */
  begin(
    ctx: WebGLContext2D,
    font: FontInstance,
    size: number,
    matrix: Matrix,
    soft: boolean,
  ): void {
    this._ctx = ctx;
    this._font = font;
    this.placer.begin(font, size, matrix, soft ? Motion.RESHAPED : Motion.NONE);
    const isCut = this.right !== Number.POSITIVE_INFINITY;
    this._firstColumn = Math.floor(matrix.tx);
    this._lastColumn = isCut ? Math.ceil(matrix.tx + matrix.a * this.right) : this.right;
    ctx.save();
  }

  end(): void {
    this._ctx.restore();
  }

  /** Pictures are white: factors give them the colour. Once between `begin` and `end`. */
  setColor(rgb: uint): void {
    if (color.alphaMultiplier !== this.alpha) color.alphaMultiplier = this.alpha;
    if (rgb !== this._rgb) {
      this._rgb = rgb;
      color.redMultiplier = ((rgb >> 16) & 255) / 255;
      color.greenMultiplier = ((rgb >> 8) & 255) / 255;
      color.blueMultiplier = (rgb & 255) / 255;
    }
    this._ctx.colorTransform(color);
  }

  draw(glyph: FontGlyph): void {
    if (!glyph.isVisible()) return;
    const scale = this.placer.place(glyph);
    if (isAtHand(this._font, glyph, scale)) this._drawScale(scale);
  }

  /** Draws some glyphs of the row that was placed last. */
  drawRow(row: GlyphRow, from: int, to: int): void {
    row.find(this._font);
    const { pages, pieces } = row;
    const { x, y } = this.placer;
    if (this._lastColumn !== Number.POSITIVE_INFINITY) {
      for (let i = from; i < to; i++) this._drawPiece(row, i, x, y);
      return;
    }
    for (let end = from; from < to; from = end) {
      while (end < to && pages[end] === pages[from]) end++;
      const page = atlases[pages[from]]._sysBitmapData;
      this._ctx.drawPieces(page, pieces, from, end, x, y);
    }
  }

  /** Cut, where need be. */
  private _drawPiece(row: GlyphRow, index: int, x: int, y: int): void {
    const picture = row.pictures[index];
    const at = PIECE * index;
    if (picture === null || row.pieces[at + 4] === 0) return;
    this.placer.x = x + row.pieces[at] + picture._pivotX;
    this.placer.y = y + row.pieces[at + 1] + picture._pivotY;
    this._drawScale(picture);
  }

  private _drawScale(scale: FontGlyphScale): void {
    const { x, y, stretched, stretch } = this.placer;
    const entry = scale._aEntry!;
    const margin = stretched ? SOFT_MARGIN : GLYPH_BORDER;
    const left = margin - GLYPH_BORDER - scale._pivotX;
    const top = margin - GLYPH_BORDER - scale._pivotY;
    region.__setTo(
      entry._posX + margin,
      entry._posY + margin,
      scale._width - 2 * margin,
      scale._height - 2 * margin,
    );
    const ctx = this._ctx;
    if (stretched) {
      const { a, b, c, d } = stretch;
      const cut = this._cut(x + a * left, a);
      ctx.setTransform(a, b, c, d, x + a * (left + cut) + c * top, y + b * (left + cut) + d * top);
    } else ctx.setTransform(1, 0, 0, 1, x + left + this._cut(x + left, 1), y + top);
    if (region.width <= 0) return;
    ctx.drawImage(atlases[entry._aIndex]._sysBitmapData, false, stretched, false, region);
  }

  /** Takes off the region what lies beyond the clip; answers how much of it on the left. */
  private _cut(x: number, pixel: number): number {
    if (this._lastColumn === Number.POSITIVE_INFINITY) return 0;
    const cut = Math.max(0, (this._firstColumn - x) / pixel);
    const over = Math.max(0, (x + region.width * pixel - this._lastColumn) / pixel);
    region.x += cut;
    region.width -= cut + over;
    return cut;
  }
}
