import type { Matrix } from "../../display/geometry/Matrix";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { ElementFormat } from "../engine/ElementFormat";
import type { FontMetrics } from "../engine/FontMetrics";
import type { TextField } from "../field/TextField";
import type { TextLine } from "../field/TextLine";
import type { TextRange } from "../field/TextRange";
import type { TextFormat } from "../TextFormat";
import * as drawing from "./drawText";
import type { Font } from "./Font";
import { FontDeferredParams } from "./FontDeferredParams";
import { FontInstance } from "./FontInstance";
import { disposeAtlases } from "./glyphImages";
import * as measuring from "./measure";

/** By font id. Unloaded fonts leave their place empty, so that no id gets another meaning. */
const fonts: (FontInstance | null)[] = [];

/**
 * Measures and draws text with the loaded fonts. A font is known by its id, -1 standing for none:
 * text without a font takes no room and shows nothing.
 */
export class FontManager {
  static {
    register(FontManager, "zovir.__native.text::FontManager", { plain: true });
  }

  /** Takes the font's file, as bytes or as Base64 text. */
  static loadFont(font: Font, file: Uint8Array | string): void {
    const id = fonts.length;
    fonts.push(null);
    const instance = new FontInstance(font._webFontName!, id);
    instance.load(file);
    fonts[id] = instance;
    const params = FontDeferredParams.pop(font.__getHashKey());
    if (params === null) return;
    font.__setFontStyle(params._style);
    instance.setParams(params._ascent, params._descent);
  }

  static unloadFont(fontID: int): void {
    const font = instanceOf(fontID);
    if (font === null) return;
    font.unload();
    fonts[fontID] = null;
  }

  static getFontID(webFontName: string | null): int {
    return fonts.findIndex((font) => font !== null && font._fontName === webFontName);
  }

  static setFontParams(fontID: int, ascent: int, descent: int): void {
    instanceOf(fontID)?.setParams(ascent, descent);
  }

  /** All pictures of glyphs are made anew: their textures went with the drawing context. */
  static forgetImages(): void {
    disposeAtlases();
    for (const font of fonts) font?.forgetImages();
  }

  // Measures, in pixels.

  static textWidth(format: TextFormat, text: string, start = 0, end = -1): number {
    const font = instanceOf(format.__fontID);
    if (font === null || text === "") return 0;
    const count = (end < 0 ? text.length : end) - start;
    return font.textWidth(format._size!, text, start, end) + format.letterSpacing * count;
  }

  static textHeight(format: TextFormat): number {
    return instanceOf(format.__fontID)?.textHeight(format._size!) ?? 0;
  }

  static textAscent(format: TextFormat): number {
    return instanceOf(format.__fontID)?.textAscent(format._size!) ?? 0;
  }

  static elementFormatAscent(format: ElementFormat): number {
    return instanceOf(format.__fontID)?.textTypoAscent(Math.trunc(format.fontSize)) ?? 0;
  }

  static elementFormatDescent(format: ElementFormat): number {
    return instanceOf(format.__fontID)?.textTypoDescent(Math.trunc(format.fontSize)) ?? 0;
  }

  static getFontMetrics(fontID: int, size: number): FontMetrics | null {
    const font = instanceOf(fontID);
    return font === null ? null : measuring.getFontMetrics(font, size);
  }

  static formatElements(
    format: ElementFormat,
    elements: readonly measuring.MeasuredElement[],
    from: int,
    to: int,
  ): void {
    const font = instanceOf(format.__fontID);
    if (font !== null) measuring.formatElements(font, format.fontSize, elements, from, to);
  }

  static glyphIndex(format: ElementFormat, charCode: int): int {
    return instanceOf(format.__fontID)?.getGlyph(charCode)._glyphIndex ?? 0;
  }

  static isGlyphForCharCode(format: TextFormat, charCode: int): boolean {
    return instanceOf(format.__fontID)?.getGlyph(charCode)._found ?? false;
  }

  /** The place of a character from the start of its run; false when the run does not have it. */
  static charHBoundaries(
    range: TextRange,
    text: string,
    index: int,
    out: measuring.CharacterSpan,
  ): boolean {
    const font = instanceOf(range._format.__fontID);
    return font !== null && measuring.charHBoundaries(font, range, text, index, out);
  }

  /** The character at a distance from the start; behind the last one it is the last. */
  static charIndexAtPoint(format: TextFormat, text: string, x: number, start = 0, end = -1): int {
    const font = instanceOf(format.__fontID);
    if (font === null) return start;
    return measuring.charIndexAtPoint(font, format, text, x, start, end);
  }

  static alignSizeToIntPixels(value: number, step: number): number {
    return measuring.alignSizeToIntPixels(value, step);
  }

  // Drawing. Matrices lead from local coordinates to device pixels; `soft` is for text in motion,
  // and `motion` tells which. What is ordered ahead is made together, the rest when it is drawn.

  static predrawElement(
    format: ElementFormat,
    charCode: int,
    matrix: Matrix,
    x: number,
    y: number,
    motion: number,
  ): void {
    const font = instanceOf(format.__fontID);
    if (font !== null) drawing.predrawElement(font, format, charCode, x, y, matrix, motion);
  }

  static drawElement(
    ctx: WebGLContext2D,
    soft: boolean,
    format: ElementFormat,
    charCode: int,
    x: number,
    y: number,
    matrix: Matrix,
  ): void {
    const font = instanceOf(format.__fontID);
    if (font !== null) drawing.drawElement(font, ctx, soft, format, charCode, x, y, matrix);
  }

  /** For one run of a field's line. */
  static predrawTextRange(
    field: TextField,
    line: TextLine,
    range: TextRange,
    matrix: Matrix,
    motion: number,
  ): void {
    const font = instanceOf(range._format.__fontID);
    if (font !== null) drawing.predrawTextRange(font, field, line, range, matrix, motion);
  }

  static drawTextRange(
    ctx: WebGLContext2D,
    soft: boolean,
    field: TextField,
    line: TextLine,
    range: TextRange,
    matrix: Matrix,
  ): void {
    const font = instanceOf(range._format.__fontID);
    if (font !== null) drawing.drawTextRange(font, ctx, soft, field, line, range, matrix);
  }
}

function instanceOf(fontID: int): FontInstance | null {
  return fonts[fontID] ?? null;
}
