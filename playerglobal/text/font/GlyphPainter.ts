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
import { atlases, predrawGlyph, renderGlyphs } from "./glyphImages";

/** With smoothing the edges of a picture reach into its border. */
const SOFT_MARGIN = 1;

const color = new ColorTransform();
const region = new Rectangle();

/** What is drawn at once of a row. */
const MOST_PIECES = 256;
const pieces = new Float32Array(PIECE * MOST_PIECES);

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
    if (this._isAtHand(glyph, scale)) this._drawScale(scale);
  }

  /** Draws some glyphs of the row that was placed last. */
  drawRow(row: GlyphRow, glyphs: readonly FontGlyph[], from: int, to: int): void {
    const { placer } = this;
    const { x, y } = placer;
    const isCut = this._lastColumn !== Number.POSITIVE_INFINITY;
    let page = -1;
    let count = 0;
    for (let i = from; i < to; i++) {
      const scale = row.pictures[i];
      if (scale === null || !this._isAtHand(glyphs[i], scale)) continue;
      if (isCut) {
        placer.x = x + row.left[i];
        placer.y = y + row.top[i];
        this._drawScale(scale);
        continue;
      }
      const entry = scale._aEntry!;
      if (entry._aIndex !== page || count === MOST_PIECES) {
        if (count > 0) this._drawPieces(page, count);
        page = entry._aIndex;
        count = 0;
      }
      const at = PIECE * count++;
      pieces[at] = x + row.left[i] - scale._pivotX;
      pieces[at + 1] = y + row.top[i] - scale._pivotY;
      pieces[at + 2] = entry._posX + GLYPH_BORDER;
      pieces[at + 3] = entry._posY + GLYPH_BORDER;
      pieces[at + 4] = scale._width - 2 * GLYPH_BORDER;
      pieces[at + 5] = scale._height - 2 * GLYPH_BORDER;
    }
    if (count > 0) this._drawPieces(page, count);
  }

  private _drawPieces(page: int, count: int): void {
    this._ctx.drawPieces(atlases[page]._sysBitmapData, pieces, count);
  }

  /** Makes the picture if nobody has ordered it; without one nothing can be drawn. */
  private _isAtHand(glyph: FontGlyph, scale: FontGlyphScale): boolean {
    if (!scale.isReady()) {
      predrawGlyph(this._font, glyph, scale);
      renderGlyphs();
      if (!scale.isReady()) return false;
    }
    scale._aEntry!.refresh(scale);
    return true;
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
