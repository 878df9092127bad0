import { Keyboard } from "../../events/input/Keyboard";
import type { int } from "../../kernel/numbers";
import { GUTTER } from "../font/drawText";
import { FontManager } from "../font/FontManager";
import type { TextField } from "./TextField";
import { TextLine } from "./TextLine";
import { TextRange } from "./TextRange";

const { CR, LF, SPACE, TAB } = Keyboard;
/** Of longer words it is enough to know that their beginning has no room. */
const LONG_WORD = 200;
const BLANKS: ReadonlySet<int> = new Set([CR, LF, SPACE, TAB]);

/** Narrower fields do not wrap. */
export const LEAST_WRAP_WIDTH = 2 * GUTTER;

/** Cuts the text of a field into lines, and these into runs of one format. */
export function breakLines(field: TextField): TextLine[] {
  const { __edited: edited, _lines: lines, __shownText: text } = field;
  if (edited === null) return new LineBreaker(field, 0, true, null).run();
  // The word before the change may now have room on the line before.
  let word = edited.from;
  while (word > 0 && !BLANKS.has(text.charCodeAt(word - 1))) word--;
  const lineOf = (at: int): int => lines.findLastIndex(({ _start }) => _start <= at);
  // A word that takes several lines fills all but its last one, whatever follows.
  let first = Math.max(lineOf(word), lineOf(edited.from) - 1);
  if (!lines[first]._paragraph) first--;
  const rest = new FormerLines(lines, edited.to, edited.growth);
  const { _start, _paragraph } = lines[first];
  const changed = new LineBreaker(field, _start, _paragraph, rest).run();
  return [...lines.slice(0, first), ...changed, ...rest.take()];
}

/** Lines behind a change: from where a new line begins as one of them did, all are as before. */
class FormerLines {
  private _next: int;
  private _isMet = false;

  constructor(
    private readonly _lines: readonly TextLine[],
    changedTo: int,
    private readonly _growth: int,
  ) {
    const next = _lines.findIndex(({ _start }) => _start >= changedTo);
    this._next = next < 0 ? _lines.length : next;
  }

  meets(start: int, isParagraph: boolean): boolean {
    const former = start - this._growth;
    while (this._next < this._lines.length && this._lines[this._next]._start < former) this._next++;
    const line = this._lines[this._next];
    this._isMet = line?._start === former && line._paragraph === isParagraph;
    return this._isMet;
  }

  take(): TextLine[] {
    const rest = this._isMet ? this._lines.slice(this._next) : [];
    for (const line of rest) line.shift(this._growth);
    return rest;
  }
}

class LineBreaker {
  private readonly _text: string;
  private readonly _lines: TextLine[] = [];
  private _line!: TextLine;
  /** Room used on the line. */
  private _lineWidth = 0;
  /** The range of the program that the walk stands in or before. */
  private _range: TextRange | null = null;
  private _rangeIndex = 0;
  private _inRange = false;
  private readonly _wraps: boolean;

  /** Lines made before the former ones were met; -1 until then. */
  private _count = -1;

  /** Begins with a line that is known to begin there, and ends where it meets the former ones. */
  constructor(
    private readonly _field: TextField,
    private readonly _from: int,
    private readonly _beginsParagraph: boolean,
    private readonly _former: FormerLines | null,
  ) {
    this._text = _field.__shownText;
    this._wraps = _field._wordWrap && _field._width >= LEAST_WRAP_WIDTH;
  }

  run(): TextLine[] {
    const text = this._text;
    const from = this._from;
    const end = text.length;
    this._line = new TextLine(from, this._beginsParagraph);
    this._lines.push(this._line);
    let start = this._nextRange();
    while (this._range !== null && this._range._end >= 0 && this._range._end <= from) {
      start = this._nextRange();
    }
    this._inRange = this._range !== null && start <= from;
    this._openRun(from);
    /** Where the blanks before the next word begin, and the word itself; -1 outside of words. */
    let blanks = from;
    let word = -1;
    for (let at = from; at < end && this._count < 0; at++) {
      const code = text.charCodeAt(at);
      if (this._entersFormat(at) || this._line._ranges.length === 0) this._openRun(at);
      const isBreak = code === CR || code === LF;
      if (!isBreak && code !== SPACE && code !== TAB) {
        if (word < 0) word = at;
        continue;
      }
      if (word >= 0) this._placeWord(blanks, word, at);
      if (word >= 0) blanks = at;
      word = -1;
      if (!isBreak) continue;
      this._closeLine(at);
      this._openLine(at + 1, true);
      blanks = at + 1;
    }
    if (this._count >= 0) return this._lines.slice(0, this._count);
    if (this._line._ranges.length === 0) this._openRun(end);
    if (word >= 0) this._placeWord(blanks, word, end);
    this._closeLine(end);
    return this._count < 0 ? this._lines : this._lines.slice(0, this._count);
  }

  /** Answers the start of the next range that holds characters. */
  private _nextRange(): int {
    const ranges = this._field._customRanges;
    do this._range = ranges[this._rangeIndex++] ?? null;
    while (this._range !== null && this._range._end === this._range._start);
    return this._range === null ? -1 : this._range._start;
  }

  /** Whether another format begins at the character. */
  private _entersFormat(at: int): boolean {
    if (this._range === null) return false;
    if (this._inRange) {
      if (at !== this._range._end) return false;
      this._inRange = this._nextRange() === at;
      return true;
    }
    this._inRange = at === this._range._start;
    return this._inRange;
  }

  private _openRun(at: int): void {
    const runs = this._line._ranges;
    if (runs.length > 0) runs[runs.length - 1]._end = at;
    const format = this._inRange ? this._range!._format : this._field._defaultTextFormat;
    runs.push(new TextRange(format, at, -1));
    this._setMargins();
  }

  private _setMargins(): void {
    const line = this._line;
    const base = this._field._defaultTextFormat;
    const first = line._ranges[0]._format;
    const last = line._ranges[line._ranges.length - 1]._format;
    line._indent = line._paragraph ? first._indent || base._indent || 0 : 0;
    line._leftMargin = first._leftMargin || base._leftMargin || 0;
    line._rightMargin = last._rightMargin || base._rightMargin || 0;
  }

  private _openLine(at: int, isParagraph: boolean): void {
    if (this._count < 0 && this._former?.meets(at, isParagraph)) this._count = this._lines.length;
    this._line = new TextLine(at, isParagraph);
    this._lines.push(this._line);
    this._lineWidth = 0;
  }

  private _closeLine(at: int): void {
    const line = this._line;
    line._end = at;
    line._ranges[line._ranges.length - 1]._end = at;
  }

  private _room(): number {
    const { _indent, _leftMargin, _rightMargin } = this._line;
    return this._field._width - _indent - _leftMargin - _rightMargin - 2 * GUTTER;
  }

  /** Puts a word on the line, or as much of it as has room, with the blanks before it. */
  private _placeWord(blanks: int, start: int, end: int): void {
    if (!this._wraps) {
      this._line._endWithoutSpaces = end;
      return;
    }
    let from = start;
    let total = this._widthOf(blanks, start) + this._widthOfWord(start, end);
    while (this._lineWidth + total > this._room()) {
      let blanksFrom = blanks;
      if (from === this._line._start) {
        const cut = this._lastFitting(from, end);
        // A single character stays, though there is no room for it.
        if (cut >= end) break;
        from = cut;
        blanksFrom = cut;
      }
      this._line._endWithoutSpaces = Math.max(blanksFrom, this._line._start);
      this._wrapAt(from);
      total = this._widthOfWord(from, end);
    }
    this._lineWidth += total;
    this._line._endWithoutSpaces = end;
  }

  /** Behind the last character of a word that has room on its own line; one always has. */
  private _lastFitting(start: int, end: int): int {
    let cut = start + 1;
    while (cut < end && this._widthOf(start, cut + 1) <= this._room()) cut++;
    return cut;
  }

  private _widthOfWord(start: int, end: int): number {
    if (end - start > LONG_WORD) {
      const width = this._widthOf(start, start + LONG_WORD);
      if (width > this._room()) return width;
    }
    return this._widthOf(start, end);
  }

  /** Of characters on the current line, each piece measured in its own format. */
  private _widthOf(start: int, end: int): number {
    let width = 0;
    for (const { _format: format, _start, _end } of this._line._ranges) {
      const from = Math.max(_start, start);
      const to = _end < 0 ? end : Math.min(_end, end);
      if (from < to) width += FontManager.textWidth(format, this._text, from, to);
    }
    return width;
  }

  /** Moves the rest of the line, from a character on, to a new one. */
  private _wrapAt(at: int): void {
    const runs = this._line._ranges;
    const split = runs.findIndex(({ _end }) => _end < 0 || _end > at);
    const moved = runs.splice(split);
    if (moved[0]._start < at) {
      runs.push(new TextRange(moved[0]._format, moved[0]._start, at));
      moved[0]._start = at;
    }
    this._closeLine(at);
    this._openLine(at, false);
    this._line._ranges = moved;
    this._setMargins();
  }
}
