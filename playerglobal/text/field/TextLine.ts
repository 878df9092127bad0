import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { TextRange } from "./TextRange";

/** A line of a text field. The characters that end lines belong to none. */
export class TextLine {
  _end: int;
  /** Behind the last word. */
  _endWithoutSpaces: int;
  /** Left edge and baseline, in the field's coordinates before scrolling. */
  _posX = 0;
  _posY = 0;
  _leftMargin = 0;
  _rightMargin = 0;
  _indent = 0;
  _width = 0;
  _widthWithoutSpaces = 0;
  /** With the leading. */
  _height = 0;
  _ascent = 0;
  _descent = 0;
  _leading = 0;
  _ranges: TextRange[] = [];
  _isMeasured = false;

  static {
    register(TextLine, "zovir.__native.text::TextLine", { plain: true });
  }

  constructor(
    public _start: int,
    /** Wrapped lines go on with a paragraph. */
    readonly _paragraph: boolean,
  ) {
    this._end = _start;
    this._endWithoutSpaces = _start;
  }

  getLength(): int {
    return this._end - this._start;
  }

  getText(text: string): string {
    return text.slice(this._start, this._end);
  }

  /** Text was added or taken away before the line. */
  shift(growth: int): void {
    for (const part of [this, ...this._ranges]) {
      part._start += growth;
      part._end += growth;
    }
    this._endWithoutSpaces += growth;
  }

  /** Upper edge, in the baseline's coordinates. */
  get _top(): number {
    return this._posY - this._ascent;
  }
}
