/*
 * Turns keys, typed text and the page's commands into caret moves, selections and edits of a
 * field. A key either moves an index, which becomes the caret or the moving end of a selection, or
 * it changes text. Typed and pasted text and the Enter key share one path: the program is told
 * first, then the text is filtered, and what remains replaces the selection. The caret and
 * selection indices live on the field, and the caret is the fixed end while a selection grows.
 */
import { ClipboardFormats } from "../../display/constants";
import { pageClipboard } from "../../display/pageClipboard";
import { Event } from "../../events/Event";
import { Keyboard } from "../../events/input/Keyboard";
import type { KeyboardEvent } from "../../events/input/KeyboardEvent";
import { TextEvent } from "../../events/TextEvent";
import type { int } from "../../kernel/numbers";
import { System } from "../../services/System";
import { FontManager } from "../font/FontManager";
import { lineOfCaret, placeCaret, scrollToCaret } from "./caret";
import { replaceText, undo } from "./edits";
import { caretInLine } from "./places";
import { applyRestriction } from "./restrict";
import type { TextField } from "./TextField";

const LINE_BREAKS = /[\r\n]/g;
/**
 * Both parts may be empty, so there is always a match. Before a caret at the end of "one two  " it
 * takes "two  ", 5 characters.
 */
const WORD_BEFORE = /[\p{L}\p{N}_]*[^\p{L}\p{N}_]*$/u;
/**
 * Takes the blanks behind a word too: from the start of "two, three" it goes 5 characters, to the
 * next word.
 */
const WORD_AFTER = /^[\p{L}\p{N}_]*[^\p{L}\p{N}_]*/u;
/** Words are looked for no further than this. */
const LONGEST_WORD = 500;

type Move = (field: TextField, from: int, byWord: boolean) => int;

/**
 * A key without an entry gives undefined, by which onKeyDown knows that it is no movement. Home
 * and End go to the ends of the whole text, not of the line.
 */
const moves: Readonly<Record<number, Move>> = {
  [Keyboard.LEFT]: (field, from, byWord) => from - lengthBefore(field._text, from, byWord),
  [Keyboard.RIGHT]: (field, from, byWord) => from + lengthAfter(field._text, from, byWord),
  [Keyboard.UP]: (field, from) => moveByLine(field, from, -1),
  [Keyboard.DOWN]: (field, from) => moveByLine(field, from, 1),
  [Keyboard.HOME]: () => 0,
  [Keyboard.END]: (field) => field._text.length,
};

/** Characters outside of the first plane take two places, between which no caret stands. */
function lengthBefore(text: string, at: int, byWord: boolean): int {
  const before = text.slice(Math.max(at - LONGEST_WORD, 0), at);
  // The u flag lets the dot take a surrogate pair whole, giving 2, and the s flag lets it take a
  // line break. At the start of the text nothing matches and the length is 0, so the caret stays.
  return byWord ? WORD_BEFORE.exec(before)![0].length : (/.$/su.exec(before)?.[0].length ?? 0);
}

function lengthAfter(text: string, at: int, byWord: boolean): int {
  const after = text.slice(at, at + LONGEST_WORD);
  return byWord ? WORD_AFTER.exec(after)![0].length : (/^./su.exec(after)?.[0].length ?? 0);
}

/**
 * Lays out first, since the lines are read directly. Above the first line the caret goes to the
 * start of the text, below the last one to its end.
 */
function moveByLine(field: TextField, from: int, step: int): int {
  field.__layOut();
  const line = field._lines[lineOfCaret(field, from) + step];
  if (line === undefined) return step < 0 ? 0 : field._text.length;
  // placeCaret overwrites the field's caret rectangle with the place of this index, which need not
  // be the caret's own.
  return caretInLine(field, line, placeCaret(field, from).x);
}

/** A selection reaches from the caret to its other end, which moves. */
function otherEnd(field: TextField): int {
  const { _selectionBeginIndex: begin, _selectionEndIndex: end, _caretIndex: caret } = field;
  if (begin === end) return caret;
  return caret === begin ? end : begin;
}

export function selectTo(field: TextField, index: int): void {
  const { _caretIndex: caret } = field;
  // The field gets the ends in order, while the caret stays put: with the caret at 5 and the index
  // 2 the selection is 2 to 5.
  field.__changeSelection(Math.min(caret, index), Math.max(caret, index));
  scrollToCaret(field, index);
}

export function onKeyDown(field: TextField, event: KeyboardEvent): void {
  const { _keyCode: key, _ctrlKey, _altKey } = event;
  const { _selectionBeginIndex: begin, _selectionEndIndex: end } = field;
  const byWord = _ctrlKey || _altKey;
  const move = moves[key];
  if (move !== undefined) {
    // Without Shift, a selection collapses: Left goes to its beginning and Right to its end, with
    // no further step, while other moves start from its moving end.
    if (event._shiftKey && field._selectable) selectTo(field, move(field, otherEnd(field), byWord));
    else if (begin === end) field.__changeCarretIndex(move(field, field._caretIndex, byWord));
    else if (key === Keyboard.LEFT) field.__changeCarretIndex(begin);
    else if (key === Keyboard.RIGHT) field.__changeCarretIndex(end);
    else field.__changeCarretIndex(move(field, otherEnd(field), byWord));
  } else if (key === Keyboard.BACKSPACE || key === Keyboard.DELETE) {
    if (begin === end) erase(field, key === Keyboard.BACKSPACE, byWord);
    else field.__replaceSelectedText("");
  } else if (key === Keyboard.ENTER && field._multiline) onTextInput(field, "\n");
}

function erase(field: TextField, isBefore: boolean, byWord: boolean): void {
  const { _text: text, _caretIndex: caret } = field;
  const from = isBefore ? caret - lengthBefore(text, caret, byWord) : caret;
  const to = isBefore ? caret : caret + lengthAfter(text, caret, byWord);
  // An empty edit would still enter the history and discard what can be redone.
  if (from < to) replaceText(field, from, to, "");
}

/** Takes text as typed: the program may refuse it. */
export function onTextInput(field: TextField, text: string): void {
  const event = new TextEvent(TextEvent.TEXT_INPUT, false, false, text);
  field.__dispatch(event);
  // Filtering comes after the listeners have run, so it reckons with the selection as they leave
  // it.
  if (!event.isDefaultPrevented()) field.__replaceSelectedText(admit(field, text));
}

/** What of a text may stand in the field, in place of what is selected. */
export function admit(field: TextField, text: string): string {
  const { _restrictReg, _maxChars, _selectionBeginIndex: begin, _selectionEndIndex: end } = field;
  // Breaks are unified before the restriction sees them: "a\r\nb" becomes "a\nb", or "ab" in a
  // field of one line. The length limit comes last, so refused characters use up no room.
  let admitted = field._multiline ? text.replace(/\r\n?/g, "\n") : text.replace(LINE_BREAKS, "");
  if (_restrictReg !== null) admitted = applyRestriction(admitted, _restrictReg);
  admitted = dropUnknown(field, admitted);
  if (_maxChars <= 0) return admitted;
  // Selected text makes room, as it is replaced: with a limit of 10, 9 characters and 3 of them
  // selected, 4 fit. A text already over its limit gives 0.
  const room = Math.max(_maxChars - field._text.length + end - begin, 0);
  // The cut may fall inside a surrogate pair; its first half alone is dropped.
  return admitted.slice(0, room).replace(/[\ud800-\udbff]$/, "");
}

/** Characters that the font lacks would be there without being seen; a password shows none anyway. */
function dropUnknown(field: TextField, text: string): string {
  if (field._displayAsPassword) return text;
  // The character before the selection decides the font, or the first one when nothing stands
  // before it.
  const format = field.__getTextFormatOfChar(Math.max(field._selectionBeginIndex - 1, 0));
  if (format.__fontID < 0) return text;
  return text.replace(/[^\s]/g, (char) =>
    FontManager.isGlyphForCharCode(format, char.charCodeAt(0)) ? char : "",
  );
}

/** Commands that programs have no events for. */
export const UNDO = "undo";
export const REDO = "redo";

type Command = (field: TextField, data: DataTransfer | null) => void;

/** What the page's menu and its keys ask for. A password does not leave its field. */
export const commands: ReadonlyMap<string, Command> = new Map<string, Command>([
  [Event.COPY, copy],
  [
    Event.CUT,
    (field, data) => {
      // When copy refuses, for a password or an empty selection, nothing is deleted. Text that is
      // not input is copied but stays.
      if (copy(field, data) && field._type === "input") field.__replaceSelectedText("");
    },
  ],
  [
    Event.PASTE,
    (field, data) => {
      // Without data from a page event, the text comes from the clipboard that copy fills below.
      const text = data
        ? data.getData("text/plain")
        : pageClipboard.get(ClipboardFormats.TEXT_FORMAT);
      if (text && field._type === "input") onTextInput(field, String(text));
    },
  ],
  [
    Event.SELECT_ALL,
    (field) => {
      if (field._selectable) field.setSelection(0, field._text.length);
    },
  ],
  [Event.CLEAR, () => {}],
  [UNDO, (field) => undo(field)],
  [REDO, (field) => undo(field, true)],
]);

/**
 * Answers whether anything was copied, on which cutting depends.
 */
function copy(field: TextField, data: DataTransfer | null): boolean {
  const { selectedText: text } = field;
  if (text === "" || field._displayAsPassword) return false;
  pageClipboard.set(ClipboardFormats.TEXT_FORMAT, text);
  if (data === null) System.setClipboard(text);
  else data.setData("text/plain", text);
  return true;
}
