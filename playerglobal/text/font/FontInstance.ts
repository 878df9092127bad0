/*
 * Keeps a font file in the native heap together with the native font that reads it, and answers
 * measures, kerning and pictures of glyphs from them. `load` has to come first, since looking up
 * new glyphs and drawing use the native font without asking whether it is there. Measures are
 * summed in font units from cached glyphs and brought to pixels at the end. A picture is found
 * through the set for its matrix, measured by `createScale`, and drawn later into a buffer of the
 * size that `bufferSizeOf` tells.
 */
import { Matrix } from "../../display/geometry/Matrix";
import { decodeBase64Into, decodedSize } from "../../kernel/base64";
import { Error } from "../../kernel/errors/Error";
import { trace } from "../../kernel/log";
import { ASM } from "../../kernel/native/ASM";
import { ASMMemOwner } from "../../kernel/native/ASMMemOwner";
import type { NativeFont } from "../../kernel/native/contract";
import { ModuleCPP } from "../../kernel/native/ModuleCPP";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { FontGlyph } from "./FontGlyph";
import { FontGlyphScale, GLYPH_BORDER } from "./FontGlyphScale";
import { GlyphSet } from "./GlyphSet";
import { finenessOf, shrink } from "./subpixels";

const SPACE = 32;
/** Those that fonts may lack: the tab and the space without a break. */
const OTHER_SPACES: ReadonlySet<int> = new Set([9, 160]);
/** So many sizes are kept before the unused ones go. */
const KEPT_SETS = 16;

/** A loaded font. Its measures are in font units, `_unitsPerEm` of them to the size of the text. */
export class FontInstance {
  /**
   * Null before a successful `load` and after `unload`.
   */
  _cppFont: NativeFont | null = null;
  /** Address of the font file in the native heap. */
  _cppFontRef = 0;
  _unitsPerEm = 1;
  _usWinAscent = 0;
  _usWinDescent = 0;
  _advanceWidthMax = 0;
  _typoAscent = 0;
  /** Positive below the baseline, like the underline's places. */
  _typoDescent = 0;
  _typoLineGap = 0;
  _underlinePos = 0;
  _underlinePosYMin = 0;
  _underlinePosYMax = 0;
  _ySubscriptYSize = 0;
  _ySubscriptYOffset = 0;
  _ySuperscriptYSize = 0;
  _ySuperscriptYOffset = 0;
  _yStrikeoutSize = 0;
  _yStrikeoutPosition = 0;
  /**
   * By character code. Characters that the font lacks are kept too, so that they are not asked for
   * again.
   */
  private readonly _glyphs = new Map<int, FontGlyph>();
  private _sets: GlyphSet[] = [];

  static {
    register(FontInstance, "zovir.__native.text::FontInstance", { plain: true });
  }

  constructor(
    readonly _fontName: string,
    readonly _fontID: int,
  ) {}

  /** Takes the bytes of a TrueType file, or the same as Base64 text. */
  load(file: Uint8Array | string): void {
    const font = new ModuleCPP.CPPFont(this._fontID);
    this._cppFontRef = storeFile(file);
    trace(`[font] load ${this._fontName} with id ${this._fontID}`);
    if (!font.load(this._cppFontRef)) {
      // The address is cleared along with the memory, or a later `unload` would free it a second
      // time.
      ASM.freeBuffer(this._cppFontRef);
      this._cppFontRef = 0;
      throw new Error(`The file of ${this._fontName} is no TrueType font.`);
    }
    this._cppFont = font;
    this._readMetrics(font);
  }

  private _readMetrics(font: NativeFont): void {
    this._unitsPerEm = font.unitsPerEm;
    this._usWinAscent = font.usWinAscent;
    this._usWinDescent = font.usWinDescent;
    this._advanceWidthMax = font.advanceWidthMax;
    this._typoAscent = font.typoAscent;
    // The sign is turned: a native -200 is kept as 200.
    this._typoDescent = -font.typoDescent;
    this._typoLineGap = font.typoLineGap;
    this._ySubscriptYSize = font.ySubscriptYSize;
    this._ySubscriptYOffset = font.ySubscriptYOffset;
    this._ySuperscriptYSize = font.ySuperscriptYSize;
    this._ySuperscriptYOffset = font.ySuperscriptYOffset;
    this._yStrikeoutSize = font.yStrikeoutSize;
    this._yStrikeoutPosition = font.yStrikeoutPosition;
    const { underlinePos, underlineThickness, underlinePosYMin, underlinePosYMax } = font;
    // Without a thickness the native bounds are taken as they are, with the line in their middle.
    // Otherwise the signs turn: position -100 and thickness 50 give bounds of 50 and 100 and a
    // middle of 75.
    if (underlineThickness === 0) {
      this._underlinePos = (underlinePosYMin + underlinePosYMax) / 2;
      this._underlinePosYMin = underlinePosYMin;
      this._underlinePosYMax = underlinePosYMax;
    } else {
      this._underlinePos = -underlinePos - Math.trunc(underlineThickness / 2);
      this._underlinePosYMin = -underlinePos - underlineThickness;
      this._underlinePosYMax = -underlinePos;
    }
  }

  /**
   * The native font goes before the file it was loaded from. Both fields are cleared, so a second
   * call does nothing.
   */
  unload(): void {
    this._cppFont?.delete();
    this._cppFont = null;
    if (this._cppFontRef === 0) return;
    trace(`[font] unload ${this._fontName} with id ${this._fontID}`);
    ASM.freeBuffer(this._cppFontRef);
    this._cppFontRef = 0;
  }

  /** Replaces what the font file says about the height of lines. */
  setParams(ascent: number, descent: number): void {
    // To be called after `load`, which overwrites both values. The typographic ascent and descent
    // stay as they are.
    this._usWinAscent = ascent;
    this._usWinDescent = descent;
  }

  /** Pixels of a font unit. */
  getScale(size: number): number {
    return size / this._unitsPerEm;
  }

  /** Font units of a pixel. */
  pixelSizeInPoints(size: number): number {
    return this._unitsPerEm / size;
  }

  /**
   * A negative `end` means the end of the text. The last character does not kern with what follows
   * `end`, so the widths of two parts may not add up to the whole. 1500 units at size 20, with
   * 1000 units to the size, make 30 pixels. Letter spacing is left to the caller.
   */
  textWidth(size: number, text: string, start = 0, end = -1): number {
    const stop = end < 0 ? text.length : end;
    let units = 0;
    for (let i = start; i < stop; i++) units += this.advanceAt(text, i, stop);
    return units * this.getScale(size);
  }

  textHeight(size: number): number {
    return (this._usWinAscent + this._usWinDescent) * this.getScale(size);
  }

  textAscent(size: number): number {
    return this._usWinAscent * this.getScale(size);
  }

  textDescent(size: number): number {
    return this._usWinDescent * this.getScale(size);
  }

  textTypoAscent(size: number): number {
    return this._typoAscent * this.getScale(size);
  }

  textTypoDescent(size: number): number {
    return this._typoDescent * this.getScale(size);
  }

  /** From a character to the next one, which kerns with it unless it lies at the end or behind. */
  advanceAt(text: string, index: int, end: int): number {
    const glyph = this.getGlyph(text.charCodeAt(index));
    if (index + 1 >= end) return glyph._advanceWidth;
    return (
      glyph._advanceWidth + this.getKernAdvance(glyph, this.getGlyph(text.charCodeAt(index + 1)))
    );
  }

  /**
   * In font units, kept at the left glyph under the index of the right one. Zero is kept as well,
   * hence the test for undefined.
   */
  getKernAdvance(glyph: FontGlyph, next: FontGlyph): number {
    if (!glyph._found || !next._found) return 0;
    let kerning = glyph._kerning.get(next._glyphIndex);
    if (kerning === undefined) {
      kerning = this._cppFont?.kernAdvance(glyph._glyphIndex, next._glyphIndex) ?? 0;
      glyph._kerning.set(next._glyphIndex, kerning);
    }
    return kerning;
  }

  /**
   * A missing tab or unbreakable space is replaced by the space, which is not among those
   * replaced, so the call repeats only once. Other missing characters come back with `_found`
   * false.
   */
  getGlyph(charCode: int): FontGlyph {
    const glyph = this._glyphs.get(charCode) ?? this.loadGlyph(charCode);
    return glyph._found || !OTHER_SPACES.has(charCode) ? glyph : this.getGlyph(SPACE);
  }

  loadGlyph(charCode: int): FontGlyph {
    const record = this._cppFont!.getGlyph(charCode);
    const widest = this._advanceWidthMax;
    // No glyph advances further than the font's widest, if that is known: 3000 becomes 2400 where
    // the widest is 2400.
    const advance = widest > 0 ? Math.min(record.advanceWidth, widest) : record.advanceWidth;
    const glyph = new FontGlyph(charCode, record, advance);
    this._glyphs.set(charCode, glyph);
    return glyph;
  }

  /** The pictures under a matrix, from font units to pixels. Null when there are none to be made. */
  glyphSet(matrix: Matrix, mayBeNew: boolean): GlyphSet | null {
    const sets = this._sets;
    for (let i = 0; i < sets.length; i++) {
      if (!sets[i].matrix.__equals(matrix, false)) continue;
      sets[i].refresh();
      return sets[i];
    }
    if (!mayBeNew) return null;
    // Sets in use stay, so there may be more than `KEPT_SETS`. This runs before the new set is
    // added, which therefore cannot be dropped at once.
    if (sets.length >= KEPT_SETS) this._sets = sets.filter((each) => each.isInUse());
    const { a, b, c, d } = matrix;
    // A copy, because `GlyphPlacer` passes a matrix that it later overwrites; the set would then
    // be found under the wrong one.
    const added = new GlyphSet(this, new Matrix(a, b, c, d));
    this._sets.push(added);
    return added;
  }

  /** Measures the picture of a glyph, which itself is drawn later. */
  createScale(glyph: FontGlyph, matrix: Matrix, shiftX: number, shiftY: number): FontGlyphScale {
    const { a, b, c, d } = matrix;
    const columns = finenessOf(shiftX);
    const rows = finenessOf(shiftY);
    const box = this._cppFont!.getGlyphScaleMatrix(
      glyph._glyphIndex,
      a * columns,
      b * rows,
      c * columns,
      d * rows,
    );
    // Edges are rounded outwards to whole pixels after the shift. With 4 columns, a box from -3 to
    // 21 and a shift of 0.25, the edges -0.5 and 5.5 become -1 and 6: the width is 7 plus 4 for
    // the border, the pivot 1.
    const left = Math.floor(box.x1 / columns + shiftX);
    const top = Math.floor(box.y1 / rows + shiftY);
    return new FontGlyphScale(
      matrix,
      shiftX,
      shiftY,
      Math.ceil(box.x2 / columns + shiftX) - left + 2 * GLYPH_BORDER,
      Math.ceil(box.y2 / rows + shiftY) - top + 2 * GLYPH_BORDER,
      -left,
      -top,
    );
  }

  /** All pictures will be made anew. */
  forgetImages(): void {
    // Glyphs and their kerning stay, as they do not depend on pictures.
    this._sets = [];
  }

  /** Bytes of the heap that drawing the picture takes. */
  bufferSizeOf(scale: FontGlyphScale): number {
    const pixels = scale._width * scale._height;
    const fineness = finenessOf(scale._shiftX) * finenessOf(scale._shiftY);
    // Four bytes a pixel. Between the pixels the buffer holds the enlarged drawing and then the
    // result: 110 pixels at a fineness of 4 take 4 * 110 * 5 = 2200 bytes. The enlarged box always
    // fits its share, since `createScale` rounds outwards and adds the border.
    return 4 * (fineness === 1 ? pixels : pixels * (fineness + 1));
  }

  /** Answers where the pixels begin. */
  renderGlyphToCppBuffer(buffer: number, glyph: FontGlyph, scale: FontGlyphScale): number {
    const { _width: width, _height: height, _shiftX: shiftX, _shiftY: shiftY } = scale;
    const { a, b, c, d } = scale._matrix;
    const font = this._cppFont!;
    const index = glyph._glyphIndex;
    const columns = finenessOf(shiftX);
    const rows = finenessOf(shiftY);
    if (columns * rows === 1) {
      return font.renderGlyphMatrix(buffer, index, a, b, c, d, width, height, GLYPH_BORDER);
    }
    // Between the pixels: drawn larger, then each pixel gathers its parts.
    const [fineA, fineB, fineC, fineD] = [a * columns, b * rows, c * columns, d * rows];
    // Has to be the same enlarged matrix that `createScale` measured, or pivot and size would not
    // fit the drawing.
    const box = font.getGlyphScaleMatrix(index, fineA, fineB, fineC, fineD);
    const fineWidth = box.x2 - box.x1;
    const fineHeight = box.y2 - box.y1;
    font.renderGlyphMatrix(buffer, index, fineA, fineB, fineC, fineD, fineWidth, fineHeight, 0);
    // How far the enlarged drawing lies inside the result, in fine columns. In the example of
    // `createScale` this is -3 + (0.25 + 1 + 2) * 4 = 10, which is 2.5 pixels. The border comes in
    // here, as the enlarged drawing has none.
    const left = box.x1 + (shiftX + scale._pivotX + GLYPH_BORDER) * columns;
    const top = box.y1 + (shiftY + scale._pivotY + GLYPH_BORDER) * rows;
    const fine = {
      address: buffer,
      width: fineWidth,
      height: fineHeight,
      left,
      top,
      columns,
      rows,
    };
    // The result follows the enlarged drawing in the same buffer, so pixels must be read from the
    // answered address, not from `buffer`.
    const target = buffer + 4 * fineWidth * fineHeight;
    shrink(fine, target, width, height);
    return target;
  }
}

/**
 * The memory belongs to the caller: `load` frees it when the file is refused, `unload` otherwise.
 */
function storeFile(file: Uint8Array | string): number {
  const size = typeof file === "string" ? Math.trunc(decodedSize(file)) : file.length;
  // Reserved before `HEAPU8` is read, because a heap that grows may get a new view.
  const address = ASM.getBuffer(size, ASMMemOwner.OWNER_FONT);
  if (typeof file === "string") decodeBase64Into(file, ModuleCPP.HEAPU8, address, size);
  else ModuleCPP.HEAPU8.set(file, address);
  return address;
}
