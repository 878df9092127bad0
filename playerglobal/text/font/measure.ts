import { Rectangle } from "../../display/geometry/Rectangle";
import type { int } from "../../kernel/numbers";
import { FontMetrics } from "../engine/FontMetrics";
import type { TextRange } from "../field/TextRange";
import type { TextFormat } from "../TextFormat";
import type { FontGlyph } from "./FontGlyph";
import type { FontInstance } from "./FontInstance";

/** Where a character lies in its run. */
export interface CharacterSpan {
  x: number;
  width: number;
}

/** One character of a text that is set line by line. */
export interface MeasuredElement {
  readonly _charCode: int;
  _width: number;
  _ascent: number;
  _descent: number;
  _kernAdvance: number;
}

/** From a character to the next one, at the whole size in which it is drawn. */
function stepAt(
  font: FontInstance,
  format: TextFormat,
  text: string,
  index: int,
  end: int,
): number {
  const scale = font.getScale(Math.trunc(format._size!));
  return font.advanceAt(text, index, end) * scale + format.letterSpacing;
}

/** Fills the record when the character lies in the run. */
export function charHBoundaries(
  font: FontInstance,
  { _format: format, _start: start, _end: end }: TextRange,
  text: string,
  index: int,
  out: CharacterSpan,
): boolean {
  if (index < start || index >= end) return false;
  out.x = 0;
  for (let i = start; i < index; i++) out.x += stepAt(font, format, text, i, end);
  const advance = font.getGlyph(text.charCodeAt(index))._advanceWidth;
  out.width = advance * font.getScale(Math.trunc(format._size!));
  return true;
}

/** The character at a distance from the first one; behind the last one it is the last. */
export function charIndexAtPoint(
  font: FontInstance,
  format: TextFormat,
  text: string,
  x: number,
  start: int,
  end: int,
): int {
  const stop = end < 0 ? text.length : end;
  const scale = font.getScale(Math.trunc(format._size!));
  let pen = 0;
  for (let i = start; i < stop; i++) {
    const glyph = font.getGlyph(text.charCodeAt(i));
    const left = pen + glyph._leftSideBearing * scale;
    if (x < left) return Math.max(i - 1, start);
    if (x <= left + glyph._advanceWidth * scale) return i;
    pen += stepAt(font, format, text, i, stop);
  }
  return Math.max(stop - 1, start);
}

const FIRST_MARK = 0x300;
const LAST_MARK = 0x36f;

/** Marks stand over the letter before them, which kerns with the letter after them. */
export function formatElements(
  font: FontInstance,
  fontSize: number,
  elements: readonly MeasuredElement[],
  from: int,
  to: int,
): void {
  const size = Math.trunc(fontSize);
  const scale = font.getScale(size);
  const pixel = font.pixelSizeInPoints(size);
  let letter: MeasuredElement | null = null;
  let letterGlyph: FontGlyph | null = null;
  for (let i = from; i < to; i++) {
    const element = elements[i];
    const { _charCode: code } = element;
    const glyph = font.getGlyph(code);
    if (code < FIRST_MARK || code > LAST_MARK) {
      if (letter !== null) {
        letter._kernAdvance = font.getKernAdvance(letterGlyph!, glyph) * scale;
      }
      letter = element;
      letterGlyph = glyph;
    }
    element._width = Math.round(alignSizeToIntPixels(glyph._advanceWidth, pixel)) * scale;
    element._ascent = font.textTypoAscent(size);
    element._descent = font.textTypoDescent(size);
  }
}

/** The nearest multiple of the step; from the middle between two on, the upper one. */
export function alignSizeToIntPixels(value: number, step: number): number {
  const rest = value % step;
  return rest < step / 2 ? value - rest : value - rest + step;
}

/** Offsets and scales of raised and lowered text are parts of the size, all else is in pixels. */
export function getFontMetrics(font: FontInstance, size: number): FontMetrics {
  const ascent = font.textTypoAscent(size);
  const side = ascent + font.textTypoDescent(size);
  const scale = font.getScale(size);
  const units = font._unitsPerEm;
  return new FontMetrics(
    new Rectangle(0, -ascent, side, side),
    -font._yStrikeoutPosition * scale,
    font._yStrikeoutSize * scale,
    font._underlinePosYMin * scale,
    (font._underlinePosYMax - font._underlinePosYMin) * scale,
    font._ySubscriptYOffset / units,
    font._ySubscriptYSize / units,
    -font._ySuperscriptYOffset / units,
    font._ySuperscriptYSize / units,
    font._typoLineGap * scale,
  );
}
