import type { int } from "../../kernel/numbers";
import { TextFormat } from "../TextFormat";
import type { TextField } from "./TextField";
import { TextRange } from "./TextRange";

/*
 * The ranges that the program has formatted: sorted, apart from each other, and the last one perhaps
 * open. What they leave free has the field's default format.
 */

/** Lays a format over characters; an end of -1 takes in what is added to the text later. */
export function applyFormat(field: TextField, format: TextFormat, begin: int, end: int): void {
  const { length } = field._text;
  // What a program asks for beyond the text would lie across the ranges of later text.
  const to = end < 0 ? length : Math.min(end, length);
  let from = Math.max(begin, 0);
  if (from >= to) return;
  const ranges: TextRange[] = [];
  for (const range of field._customRanges) {
    const stop = range._end < 0 ? Math.max(length, range._start) : range._end;
    if (stop <= from || range._start >= to) {
      if (range._start >= to && from < to) {
        ranges.push(fresh(field, format, from, to));
        from = to;
      }
      ranges.push(range);
      continue;
    }
    const isOpen = range._end < 0;
    if (range._start < from) ranges.push(new TextRange(range._format, range._start, from));
    else if (from < range._start) ranges.push(fresh(field, format, from, range._start));
    const coveredFrom = Math.max(range._start, from);
    const coveredTo = Math.min(stop, to);
    const endsOpen = isOpen && end < 0;
    ranges.push(
      new TextRange(merged(field, range._format, format), coveredFrom, endsOpen ? -1 : coveredTo),
    );
    if (stop > to || (isOpen && !endsOpen)) {
      ranges.push(new TextRange(copied(range._format), to, range._end));
    }
    from = coveredTo;
  }
  if (from < to) ranges.push(fresh(field, format, from, end < 0 ? end : to));
  field._customRanges = ranges;
}

function fresh(field: TextField, format: TextFormat, from: int, to: int): TextRange {
  return new TextRange(merged(field, field._defaultTextFormat, format), from, to);
}

function merged(field: TextField, base: TextFormat, format: TextFormat): TextFormat {
  const result = base.__clone();
  TextFormat.__assign(result, format);
  return result.__validate().__setEmbedFonts(field._embedFonts);
}

function copied(format: TextFormat): TextFormat {
  return format.__clone().__setEmbedFonts(format._embedFonts);
}

/** What the formats of the characters have in common. */
export function commonFormat(field: TextField, begin: int, end: int): TextFormat {
  const { length } = field._text;
  const to = end < 0 ? length : end;
  let from = Math.max(begin, 0);
  let common: TextFormat | null = null;
  const add = (format: TextFormat): void => {
    if (common === null) common = format.__clone();
    else TextFormat.__intersect(common, format);
  };
  for (const { _format, _start, _end } of field._customRanges) {
    const stop = _end < 0 ? length : _end;
    if (stop <= from || _start >= to) continue;
    if (_start > from) add(field._defaultTextFormat);
    add(_format);
    from = stop;
  }
  if (from < to || common === null) add(field._defaultTextFormat);
  return common!;
}

export function formatOfCharacter(field: TextField, index: int): TextFormat {
  const range = field._customRanges.find(
    ({ _start, _end }) => _start <= index && (_end < 0 || index < _end),
  );
  return range?._format ?? field._defaultTextFormat;
}

/** Keeps the ranges with their characters. New text has the format of what it replaces or follows. */
export function shiftRanges(field: TextField, from: int, to: int, length: int): void {
  const growth = length - (to - from);
  for (const range of field._customRanges) {
    const { _start: start, _end: end } = range;
    const isFirst = start === from && (from < to || from === 0);
    if (start >= to && !isFirst) range._start = start + growth;
    else if (start > from) range._start = from + length;
    if (end >= to) range._end = end + growth;
    else if (end > from) range._end = start <= from ? from + length : range._start;
  }
  field._customRanges = field._customRanges.filter(isNotEmpty);
}

/** The formats that characters have of their own. */
export function rangesWithin(field: TextField, from: int, to: int): TextRange[] {
  const ranges = field._customRanges.map(({ _format, _start, _end }) => {
    return new TextRange(_format, Math.max(_start, from), _end < 0 ? to : Math.min(_end, to));
  });
  return ranges.filter(isNotEmpty);
}

/** Gives characters back the formats that they had. */
export function restoreRanges(
  field: TextField,
  from: int,
  to: int,
  ranges: readonly TextRange[],
): void {
  const before = rangesWithin(field, 0, from);
  const behind = field._customRanges.map(({ _format, _start, _end }) => {
    return new TextRange(_format, Math.max(_start, to), _end);
  });
  field._customRanges = [...before, ...ranges, ...behind].filter(isNotEmpty);
}

export function withinText(ranges: readonly TextRange[], length: int): TextRange[] {
  for (const range of ranges) range._end = Math.min(range._end, length);
  return ranges.filter(({ _start, _end }) => _start < _end);
}

function isNotEmpty({ _start, _end }: TextRange): boolean {
  return _end < 0 || _start < _end;
}
