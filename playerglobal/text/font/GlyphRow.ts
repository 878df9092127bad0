import type { Matrix } from "../../display/geometry/Matrix";
import type { int } from "../../kernel/numbers";
import type { FontGlyph } from "./FontGlyph";
import type { FontGlyphScale } from "./FontGlyphScale";
import type { GlyphSet } from "./GlyphSet";

/** The glyphs of a run, placed once and for all. */
export interface GlyphRow {
  /** Null for blanks. */
  readonly pictures: readonly (FontGlyphScale | null)[];
  /** Where each stands, in whole pixels from the row's place. */
  readonly left: Int32Array;
  readonly top: Int32Array;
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
    const left = new Int32Array(glyphs.length);
    const top = new Int32Array(glyphs.length);
    const pictures = glyphs.map((glyph, i) => {
      if (!glyph.isVisible()) return null;
      const x = Math.round((shiftX + this._a * pens[i]) * partsX) / partsX;
      const y = Math.round((shiftY + this._b * pens[i]) * partsY) / partsY;
      left[i] = Math.floor(x);
      top[i] = Math.floor(y);
      return set.pictureOf(glyph, x - left[i], y - top[i]);
    });
    return { pictures, left, top };
  }
}
