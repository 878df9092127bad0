import type { Rectangle } from "../../display/geometry/Rectangle";
import { GUTTER } from "../font/drawText";
import { baselineOf, boundsOfCharacter, leftOf } from "./places";
import type { TextField } from "./TextField";

/** Brings the caret's place up to date, in the field's coordinates. */
export function placeCaret(field: TextField): Rectangle {
  const index = Math.min(field._caretIndex, field._text.length) - 1;
  const caret = field._caretRect;
  const before = index < 0 ? null : boundsOfCharacter(field, index);
  if (before === null) {
    // At the start of the text, or behind the end of a line.
    const line = field._lines[index < 0 ? 0 : field.getLineIndexOfChar(index) + 1];
    const top = baselineOf(field, line) - line._ascent;
    caret.__setTo(leftOf(field, line), top, 1, line._ascent + line._descent);
  } else caret.__setTo(before.x + before.width, before.y, 1, before.height);
  caret.height = Math.min(caret.height, field._height - GUTTER);
  return caret;
}
