import { Dirty, Edited } from "../../display/geometry/changes";
import { GUTTER } from "../font/drawText";
import { FontManager } from "../font/FontManager";
import { LEAST_WRAP_WIDTH } from "./breakLines";
import type { TextField } from "./TextField";
import type { TextLine } from "./TextLine";

/** So much of the field's width is left empty behind the end of a text that is scrolled. */
const SCROLL_SLACK = 0.25;

/** Measures the lines of a field, and gives them their places. */
export function measureLines(field: TextField): void {
  const lines = field._lines;
  let y = 0;
  let widest = 0;
  for (const line of lines) {
    if (!line._isMeasured) measureLine(field, line);
    line._posY = GUTTER + y + line._ascent;
    widest = Math.max(widest, line._width);
    if (line !== lines[lines.length - 1]) y += line._height;
    else if (line._width > 0) y += line._height - line._leading;
  }
  const isEmpty = field._text === "";
  field._textWidth = isEmpty ? 0 : widest;
  field._textHeight = isEmpty ? (field._type === "input" ? lines[0]._height : 0) : y;
  if (field._autoSize && field._autoSize !== "none") fitToText(field);
  for (const line of lines) alignLine(field, line);
  limitScrolling(field);
  field._rect.__setTo(0, 0, field._width, field._height);
}

function measureLine(field: TextField, line: TextLine): void {
  const text = field.__shownText;
  const runs = line._ranges;
  let x = 0;
  let tallest = 0;
  line._isMeasured = true;
  line._ascent = 0;
  line._widthWithoutSpaces = 0;
  for (const run of runs) {
    const { _format: format, _start: start, _end: end } = run;
    run._posX = x;
    run._width = FontManager.textWidth(format, text, start, end);
    x += run._width;
    const lastWord = Math.min(Math.max(line._endWithoutSpaces, start), end);
    line._widthWithoutSpaces +=
      lastWord === end ? run._width : FontManager.textWidth(format, text, start, lastWord);
    tallest = Math.max(tallest, FontManager.textHeight(format));
    line._ascent = Math.max(line._ascent, FontManager.textAscent(format));
  }
  line._width = x;
  line._leading = runs[0]._format._leading || field._defaultTextFormat._leading || 0;
  line._descent = tallest - line._ascent;
  line._height = tallest + line._leading;
}

/** The share of the change in width by which a field that sizes itself moves to the left. */
const SHIFTS: Readonly<Record<string, number>> = { left: 0, center: 0.5, right: 1 };

function fitToText(field: TextField): void {
  const width = field._textWidth + 2 * GUTTER;
  field._height = field._textHeight + 2 * GUTTER;
  if (field._wordWrap && field._width >= LEAST_WRAP_WIDTH) return;
  const shift = (width - field._width) * (SHIFTS[field._autoSize!] ?? 0);
  field._width = width;
  if (shift === 0) return;
  const internal = field.__internal;
  internal.__matrix.tx -= shift;
  internal.__edited |= Edited.MATRIX;
  internal.__setDirty(Dirty.TRANSFORM | Dirty.MOVED);
}

/** Lines that leave no room begin at the left. */
function alignLine(field: TextField, line: TextLine): void {
  const align = line._ranges[0]._format._align ?? field._defaultTextFormat._align;
  const left = GUTTER + line._indent + line._leftMargin;
  const width = line._widthWithoutSpaces;
  line._posX = left;
  if (line._width >= field._width) return;
  if (align === "center") {
    const right = field._width - GUTTER - line._rightMargin;
    line._posX = (left + right - width) / 2;
  } else if (align === "right") {
    line._posX = field._width - 2 * GUTTER - line._rightMargin - width;
  }
}

function limitScrolling(field: TextField): void {
  const lines = field._lines;
  const room = field._height - GUTTER;
  // The last line needs no room for its leading.
  let height = -lines[lines.length - 1]._leading;
  let first = lines.length;
  while (first > 0 && height + lines[first - 1]._height <= room) height += lines[--first]._height;
  // The line after the one that has no room; the last one can always be shown.
  field._maxScrollV = first === 0 ? 1 : Math.min(first + 1, lines.length);
  const slack = field._width * SCROLL_SLACK;
  const hidden = field._textWidth - field._width + 2 * GUTTER + slack;
  field._maxScrollH = Math.max(0, Math.trunc(hidden));
}
