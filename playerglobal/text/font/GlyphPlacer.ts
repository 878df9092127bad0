import { Matrix } from "../../display/geometry/Matrix";
import type { int } from "../../kernel/numbers";
import { Motion } from "../motion";
import type { FontGlyph } from "./FontGlyph";
import type { FontGlyphScale } from "./FontGlyphScale";
import type { FontInstance } from "./FontInstance";
import { type GlyphRow, type GlyphRows, QUARTERS } from "./GlyphRow";
import type { GlyphSet } from "./GlyphSet";

/** Pictures are made for sizes in these parts of a pixel; nearer ones are shared. */
const STEPS_PER_PIXEL = 4;

/** The larger a text, the less it shows that its glyphs stand a part of a pixel off. */
const FINE_SIZE = 32;
const MEDIUM_SIZE = 128;

/** Larger text, in pixels, is drawn from pictures of this size. */
const LARGEST = 512;
const SMALLEST = 8;

/**
 * Decides which picture shows a glyph, and where. Glyphs are drawn as they are at exactly their size
 * and turn, pixel on pixel, and stand at halves or quarters of a pixel by having a picture for each
 * of these places. While size or turn change, new pictures for every frame would cost too much: then
 * one of a few fixed sizes is moved, turned and scaled.
 */
export class GlyphPlacer {
  /** Where the pen stands, in local coordinates. To be set: as arguments fractions take memory. */
  penX = 0;
  penY = 0;
  /** The same in device pixels; a whole pixel unless stretched, the picture knows the rest. */
  x = 0;
  y = 0;
  /** The pictures must be brought to size by the matrix, and smoothed. */
  stretched = false;
  /** From the pixels of such a picture to device pixels, without translation. */
  readonly stretch = new Matrix();

  private _matrix!: Matrix;
  /** What the pictures were chosen for: most texts of a frame are alike. */
  private _font: FontInstance | null = null;
  private _size = 0;
  private _motion = 0;
  private readonly _shape = new Matrix();
  private _pictures!: GlyphSet;
  /** From font units to device pixels. */
  private readonly _exact = new Matrix();
  private readonly _coarse = new Matrix();
  private _partsX = 1;
  private _partsY = 1;

  /**
   * Prepares for glyphs of one size under one matrix, from local coordinates to device pixels. Text
   * that changes its shape gets exact pictures only if there are some.
   */
  begin(font: FontInstance, size: number, matrix: Matrix, motion: number): void {
    this._matrix = matrix;
    const isKnown =
      font === this._font &&
      size === this._size &&
      motion === this._motion &&
      matrix.__equals(this._shape, false) &&
      this._pictures.isFresh();
    if (isKnown) return;
    this._font = font;
    this._size = size;
    this._motion = motion;
    this._shape.__copyFrom(matrix, 0);
    this._choosePictures(font, Math.trunc(size), matrix, motion);
  }

  private _choosePictures(font: FontInstance, em: int, matrix: Matrix, motion: number): void {
    const units = font._unitsPerEm;
    const exact = this._exact;
    exact.a = rounded(matrix.a * em) / units;
    exact.b = rounded(matrix.b * em) / units;
    exact.c = rounded(matrix.c * em) / units;
    exact.d = rounded(matrix.d * em) / units;
    const { a, b, c, d } = exact;
    const pixels = units * Math.sqrt(Math.max(a * a + b * b, c * c + d * d));
    const pictures = pixels > LARGEST ? null : font.glyphSet(exact, motion !== Motion.RESHAPED);
    this.stretched = pictures === null;
    this._pictures = pictures ?? this._coarseSet(font, pixels);
    const parts = pixels <= FINE_SIZE ? 4 : pixels <= MEDIUM_SIZE ? 2 : 1;
    // Lines of text along an edge of the screen rest on whole pixels, which keeps them sharp.
    this._partsX = motion === Motion.NONE && a === 0 && d === 0 ? 1 : parts;
    this._partsY = motion === Motion.NONE && b === 0 && c === 0 ? 1 : parts;
  }

  /** Sizes grow by the root of 2, so that a picture is never drawn much smaller than it is. */
  private _coarseSet(font: FontInstance, pixels: number): GlyphSet {
    const fitting = 2 ** (Math.ceil(2 * Math.log2(Math.max(pixels, SMALLEST))) / 2);
    const scale = Math.min(fitting, LARGEST) / font._unitsPerEm;
    const { a, b, c, d } = this._exact;
    this._coarse.__setTo(scale, 0, 0, scale, 0, 0);
    this.stretch.__setTo(a / scale, b / scale, c / scale, d / scale, 0, 0);
    return font.glyphSet(this._coarse, true)!;
  }

  /** The row of a run that starts at the pen. Null when stretched: then each glyph is placed. */
  placeRow(rows: GlyphRows): GlyphRow | null {
    if (this.stretched) return null;
    const { a, b, c, d, tx, ty } = this._matrix;
    const { penX, penY, _partsX: partsX, _partsY: partsY } = this;
    // Across the line all glyphs stand alike, and are rounded only once.
    const stepsX = a === 0 ? partsX : QUARTERS;
    const stepsY = b === 0 ? partsY : QUARTERS;
    const nearX = Math.round((a * penX + c * penY + tx) * stepsX) / stepsX;
    const nearY = Math.round((b * penX + d * penY + ty) * stepsY) / stepsY;
    this.x = Math.floor(nearX);
    this.y = Math.floor(nearY);
    const quartersX = QUARTERS * (nearX - this.x);
    const quartersY = QUARTERS * (nearY - this.y);
    return rows.get(this._pictures, this._matrix, partsX, partsY, quartersX, quartersY);
  }

  /** The picture for a glyph at the pen; it may still have to be drawn. */
  place(glyph: FontGlyph): FontGlyphScale {
    const { a, b, c, d, tx, ty } = this._matrix;
    const x = a * this.penX + c * this.penY + tx;
    const y = b * this.penX + d * this.penY + ty;
    if (this.stretched) {
      this.x = x;
      this.y = y;
      return this._pictures.pictureOf(glyph, 0, 0);
    }
    const nearX = Math.round(x * this._partsX) / this._partsX;
    const nearY = Math.round(y * this._partsY) / this._partsY;
    this.x = Math.floor(nearX);
    this.y = Math.floor(nearY);
    return this._pictures.pictureOf(glyph, nearX - this.x, nearY - this.y);
  }
}

function rounded(pixels: number): number {
  return Math.round(pixels * STEPS_PER_PIXEL) / STEPS_PER_PIXEL;
}
