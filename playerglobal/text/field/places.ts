/*
 * Converts between character indexes and points in a field. A point picks a line by its y, then a
 * run within that line by its x, and FontManager finds the character in the run; an index goes the
 * other way, to a rectangle. Both directions read positions set when the lines were measured, so
 * the field must be laid out first.
 */
import { Rectangle } from "../../display/geometry/Rectangle";
import type { int } from "../../kernel/numbers";
import { FontManager } from "../font/FontManager";
import type { CharacterSpan } from "../font/measure";
import type { TextField } from "./TextField";
import type { TextLine } from "./TextLine";

/* Where the characters of a field are, in its own coordinates; and which ones are at a point. */

const span: CharacterSpan = { x: 0, width: 0 };

/** Null for the characters that end lines. */
export function boundsOfCharacter(field: TextField, index: int): Rectangle | null {
  const line = field._lines.find(({ _start, _end }) => _start <= index && index < _end);
  const run = line?._ranges.find(({ _start, _end }) => _start <= index && index < _end);
  // charHBoundaries fills the shared span, so its values have to be used before the next call
  // overwrites them.
  if (!line || !run || !FontManager.charHBoundaries(run, field.__shownText, index, span))
    return null;
  return new Rectangle(
    leftOf(field, line) + run._posX + span.x,
    baselineOf(field, line) - line._ascent,
    span.width,
    line._ascent + line._descent,
  );
}

export function leftOf(field: TextField, line: TextLine): number {
  // Run positions count from this edge, so every x is made relative to it before a run is
  // searched.
  return line._posX - field.__textFieldX;
}

export function baselineOf(field: TextField, line: TextLine): number {
  return line._posY - field.__textFieldY;
}

/** -1 beside the text. */
export function characterAt(field: TextField, x: number, y: number): int {
  const line = field._lines[lineAt(field, x, y)];
  return line === undefined ? -1 : characterInLine(field, line, x);
}

function characterInLine(field: TextField, line: TextLine, x: number): int {
  const left = leftOf(field, line);
  if (x < left) return -1;
  for (const run of line._ranges) {
    const { _format: format, _start: start, _end: end, _posX, _width } = run;
    // Runs go from left to right, so the first one that is not empty and whose right edge reaches
    // x is taken; an x exactly on a border belongs to the earlier run.
    if (start === end || x > left + _posX + _width) continue;
    return FontManager.charIndexAtPoint(format, field.__shownText, x - left - _posX, start, end);
  }
  return -1;
}

/** -1 outside of the field, and below the text. */
export function lineAt(field: TextField, x: number, y: number): int {
  // Written as a negation so that NaN coordinates are refused too.
  if (!(x >= 0 && x <= field._width && y >= 0 && y <= field._height)) return -1;
  return field._lines.findIndex((line) => {
    const baseline = baselineOf(field, line);
    const bottom = baseline + line._descent + line._leading;
    // The leading below a line counts as part of it, and a y on the border of two lines gives the
    // upper one.
    return y >= baseline - line._ascent && y <= bottom;
  });
}

/** The place between two characters that is nearest to a point. */
export function caretAt(field: TextField, x: number, y: number): int {
  return caretInLine(field, nearestLine(field, y), x);
}

export function caretInLine(field: TextField, line: TextLine, x: number): int {
  const { _start: start, _end: end } = line;
  // Without this, a point left of the line would find no character and be taken for one behind its
  // end.
  if (start === end || x <= leftOf(field, line)) return start;
  const found = characterInLine(field, line, x);
  const index = found < 0 ? end - 1 : found;
  const bounds = boundsOfCharacter(field, index);
  if (bounds === null) return 0;
  // The middle of the character decides: at x 10 with width 8, a point at 13 gives index and one
  // at 14 gives index + 1.
  return x < bounds.x + bounds.width / 2 ? index : index + 1;
}

function nearestLine(field: TextField, y: number): TextLine {
  // An x of 0 is inside the field, so only y can make this fail; then the closest baseline wins,
  // the upper one on a tie.
  const at = lineAt(field, 0, y);
  if (at >= 0) return field._lines[at];
  const distance = (line: TextLine): number => Math.abs(baselineOf(field, line) - y);
  return field._lines.reduce((best, line) => (distance(line) < distance(best) ? line : best));
}
