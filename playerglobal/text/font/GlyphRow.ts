import type { Matrix } from "../../display/geometry/Matrix";
import type { int } from "../../kernel/numbers";
import { frameClock } from "../../render/frameClock";
import { PIECE } from "../../render/pieces";
import type { FontGlyph } from "./FontGlyph";
import { type FontGlyphScale, GLYPH_BORDER } from "./FontGlyphScale";
import type { FontInstance } from "./FontInstance";
import type { GlyphSet } from "./GlyphSet";
import { isAtHand, predrawGlyph } from "./glyphImages";

/** Pictures keep their places for much longer than this after they were last used. */
const FRAMES_BETWEEN_LOOKS = 16;
const NEVER = -1000;

/**
 * The glyphs of a run, placed once and for all. Where their pictures lie is looked up again only after
 * some frames, so that moving text costs no more than its quads.
 */
export class GlyphRow {
  /** The page on which each picture lies. */
  readonly pages: int[];
  private _foundInFrame = NEVER;

  constructor(
    private readonly _glyphs: readonly FontGlyph[],
    /** Null for blanks. */
    readonly pictures: readonly (FontGlyphScale | null)[],
    /** As the drawing context takes them, from the row's place. What has no picture is empty. */
    readonly pieces: int[],
  ) {
    this.pages = new Array<int>(pictures.length).fill(0);
  }

  private get _isFound(): boolean {
    return frameClock.frame - this._foundInFrame < FRAMES_BETWEEN_LOOKS;
  }

  /** Orders the pictures. */
  order(font: FontInstance): void {
    if (this._isFound) return;
    for (let i = 0; i < this._glyphs.length; i++) {
      const picture = this.pictures[i];
      if (picture !== null) predrawGlyph(font, this._glyphs[i], picture);
    }
  }

  /** To be called before drawing. */
  find(font: FontInstance): void {
    if (this._isFound) return;
    const { _glyphs: glyphs, pictures, pieces, pages } = this;
    this._foundInFrame = frameClock.frame;
    for (let i = 0; i < glyphs.length; i++) {
      const picture = pictures[i];
      if (picture === null) continue;
      const at = PIECE * i;
      if (!isAtHand(font, glyphs[i], picture)) {
        pieces[at + 4] = 0;
        this._foundInFrame = NEVER;
        continue;
      }
      const entry = picture._aEntry!;
      pages[i] = entry._aIndex;
      pieces[at + 2] = entry._posX + GLYPH_BORDER;
      pieces[at + 3] = entry._posY + GLYPH_BORDER;
      pieces[at + 4] = picture._width - 2 * GLYPH_BORDER;
      pieces[at + 5] = picture._height - 2 * GLYPH_BORDER;
    }
  }
}

/** Rows begin at quarters of a pixel, the finest places that glyphs have. */
export const QUARTERS = 4;

/**
 * The rows of a run. Text that only moves is shifted as a whole: there is one row for each place
 * between the pixels that the run comes to, and it stays until size or turn change.
 */
export class GlyphRows {
  private _rows: (GlyphRow | undefined)[] = [];
  private _pictures: GlyphSet | null = null;
  private _a = 0;
  private _b = 0;
  private _partsX = 0;
  private _partsY = 0;

  constructor(
    private readonly _glyphs: readonly FontGlyph[],
    /** Where the pen stands for each glyph, in local coordinates from the run's start. */
    private readonly _pens: Float64Array,
  ) {}

  /** The row that begins so many quarters of a pixel off. Glyphs stand at parts of a pixel each. */
  get(
    pictures: GlyphSet,
    matrix: Matrix,
    partsX: int,
    partsY: int,
    quartersX: int,
    quartersY: int,
  ): GlyphRow {
    if (
      pictures !== this._pictures ||
      matrix.a !== this._a ||
      matrix.b !== this._b ||
      partsX !== this._partsX ||
      partsY !== this._partsY
    ) {
      this._rows = [];
      this._pictures = pictures;
      this._a = matrix.a;
      this._b = matrix.b;
      this._partsX = partsX;
      this._partsY = partsY;
    }
    const index = QUARTERS * quartersX + quartersY;
    this._rows[index] ??= this._place(pictures, quartersX / QUARTERS, quartersY / QUARTERS);
    return this._rows[index];
  }

  private _place(set: GlyphSet, shiftX: number, shiftY: number): GlyphRow {
    const { _glyphs: glyphs, _pens: pens, _partsX: partsX, _partsY: partsY } = this;
    const pieces = new Array<int>(PIECE * glyphs.length).fill(0);
    const pictures = glyphs.map((glyph, i) => {
      if (!glyph.isVisible()) return null;
      const x = Math.round((shiftX + this._a * pens[i]) * partsX) / partsX;
      const y = Math.round((shiftY + this._b * pens[i]) * partsY) / partsY;
      const left = Math.floor(x);
      const top = Math.floor(y);
      const picture = set.pictureOf(glyph, x - left, y - top);
      pieces[PIECE * i] = (left - picture._pivotX) | 0;
      pieces[PIECE * i + 1] = (top - picture._pivotY) | 0;
      return picture;
    });
    return new GlyphRow(glyphs, pictures, pieces);
  }
}
