import type { Rectangle } from "../../display/geometry/Rectangle";
import { Keyboard } from "../../events/input/Keyboard";
import type { int } from "../../kernel/numbers";
import { GUTTER } from "../font/drawText";
import { baselineOf, boundsOfCharacter, leftOf } from "./places";
import type { TextField } from "./TextField";

const BLINK_TIME = 500;
/** So much of the field's width is shown beyond the caret when the text moves under it. */
const SLACK = 0.25;

/** The line in which a caret stands: behind a blank at which a line wraps it stays on that. */
export function lineOfCaret(field: TextField, index: int): int {
  if (index === 0) return 0;
  const before = Math.min(index, field._text.length) - 1;
  const code = field._text.charCodeAt(before);
  const isBreak = code === Keyboard.LF || code === Keyboard.CR;
  const line = field.getLineIndexOfChar(before) + (isBreak ? 1 : 0);
  return Math.min(Math.max(line, 0), field._lines.length - 1);
}

/** Nothing but blanks behind the last word of a line may stand beyond the edge. */
function hasRoom({ _wordWrap, _textWidth, _width }: TextField): boolean {
  return _wordWrap || _textWidth <= _width - 2 * GUTTER;
}

/** Writes where a caret stands, in the field's coordinates; without an index, the field's own. */
export function placeCaret(field: TextField, index = field._caretIndex): Rectangle {
  const caret = field._caretRect;
  const before =
    index === 0 ? null : boundsOfCharacter(field, Math.min(index, field._text.length) - 1);
  if (before === null) {
    const line = field._lines[lineOfCaret(field, index)];
    const top = baselineOf(field, line) - line._ascent;
    caret.__setTo(leftOf(field, line), top, 1, line._ascent + line._descent);
  } else caret.__setTo(before.x + before.width, before.y, 1, before.height);
  caret.height = Math.min(caret.height, field._height - GUTTER);
  if (hasRoom(field)) caret.x = Math.min(caret.x, field._width - GUTTER);
  return caret;
}

/** Scrolls the text so that a place in it is seen. */
export function scrollToCaret(field: TextField, index: int): void {
  field.__layOut();
  const line = lineOfCaret(field, index);
  if (line + 1 < field._scrollV) field.__scrollV(line + 1);
  const { _lines: lines, _scrollV: first } = field;
  let caret = placeCaret(field, index);
  const hidden = caret.y + caret.height - (field._height - GUTTER);
  if (hidden > 0) {
    const top = lines[first - 1]._top + hidden;
    const next = lines.findIndex((each, i) => i === line || each._top >= top);
    field.__scrollV(next + 1);
    caret = placeCaret(field, index);
  }
  const { _scrollH: scroll, _width: width } = field;
  if (hasRoom(field)) field.__scrollH(0);
  else if (caret.x > width - GUTTER) {
    field.__scrollH(Math.ceil(scroll + caret.x - width + GUTTER + width * SLACK));
  } else if (caret.x < 0) field.__scrollH(Math.floor(scroll + caret.x - GUTTER));
  placeCaret(field);
}

/** Only one field has the focus, and so a caret. */
let owner: TextField | null = null;
let timer = 0;

export function blink(field: TextField): void {
  clearInterval(timer);
  owner = field;
  field._caretDraw = true;
  field.__contentIsUpdated();
  timer = window.setInterval(() => {
    field._caretDraw = !field._caretDraw;
    field.__contentIsUpdated();
  }, BLINK_TIME);
}

/** The caret may have gone to another field already. */
export function stopBlinking(field: TextField): void {
  if (owner !== field) return;
  clearInterval(timer);
  owner = null;
}
