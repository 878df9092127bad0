import { Dirty } from "../../display/geometry/changes";
import { Rectangle } from "../../display/geometry/Rectangle";
import { InteractiveObject } from "../../display/InteractiveObject";
import { Event } from "../../events/Event";
import { KeyboardEvent } from "../../events/input/KeyboardEvent";
import type { MouseEvent } from "../../events/input/MouseEvent";
import { TextEvent } from "../../events/TextEvent";
import { declaredFields } from "../../kernel/defaults";
import { TypeError } from "../../kernel/errors/topLevel";
import { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { as, strict } from "../../kernel/typeTests";
import { Font } from "../font/Font";
import { HTMLParser } from "../html/HTMLParser";
import { wrapText, writeHTML } from "../html/writeHTML";
import { StyleSheet } from "../StyleSheet";
import { TextFormat } from "../TextFormat";
import { blink, placeCaret, scrollToCaret, stopBlinking } from "./caret";
import { admit, commands, onKeyDown, onTextInput } from "./editing";
import { Edit, type EditedSpan, type EditHistory, replaceText } from "./edits";
import { applyFormat, commonFormat, formatOfCharacter, withinText } from "./formatRanges";
import { boundsOfCharacter, characterAt, lineAt } from "./places";
import { onPointerEvent } from "./pointerInText";
import { compileRestriction } from "./restrict";
import { TextFieldInternal } from "./TextFieldInternal";
import { TextFormatManager } from "./TextFormatManager";
import type { TextLine } from "./TextLine";
import type { TextRange } from "./TextRange";

const OPAQUE = 0xff000000;

/** Says nothing about any property. */
const blank = new TextFormat();
blank._letterSpacing = null;

/**
 * Shows text. The field has a width and height of its own, inside which the text is set; it is laid
 * out when something asks for the result, at most once between two changes.
 */
export class TextField extends InteractiveObject {
  declare __internal: TextFieldInternal;
  _text!: string;
  /** The text as it is drawn: a password's is all asterisks. */
  __shownText!: string;
  _htmlText!: string | null;
  _styleSheet!: StyleSheet | null;
  _defaultTextFormat!: TextFormat;
  _customRanges!: TextRange[];

  _lines!: TextLine[];
  _formatted!: boolean;
  /** What of the text has changed since the lines were laid out, when nothing else has. */
  __edited!: EditedSpan | null;
  __edits!: EditHistory | null;
  _rect!: Rectangle;
  _textWidth!: number;
  _textHeight!: number;

  _width!: number;
  _height!: number;
  _autoSize!: string | null;
  _wordWrap!: boolean;
  _multiline!: boolean;
  /** "input" for fields that can be edited. */
  _type!: string | null;
  _embedFonts!: boolean;
  _condenseWhite!: boolean;
  _displayAsPassword!: boolean;
  _maxChars!: int;
  _restrict!: string | null;
  /** Finds the characters that must not be typed. */
  _restrictReg!: RegExp | null;

  _border!: boolean;
  _borderColor!: uint;
  _background!: boolean;
  _backgroundColor!: uint;

  /** Pixels to the left of the field. */
  _scrollH!: int;
  /** The first line shown, counted from 1. */
  _scrollV!: int;
  _maxScrollH!: int;
  _maxScrollV!: int;
  _mouseWheelEnabled!: boolean;

  _selectable!: boolean;
  _selectionBeginIndex!: int;
  _selectionEndIndex!: int;
  _caretIndex!: int;
  _caretRect!: Rectangle;
  /** Whether the blinking caret is to be seen now. */
  _caretDraw!: boolean;
  /** The pointer is selecting. */
  _isSelection!: boolean;
  /** 0 as elsewhere, 1 for text, 2 for links. */
  _cursorType!: int;

  static {
    const fields: { [field in keyof TextField]: TextField[field] | null } = TextField.prototype;
    fields._text = "";
    fields.__shownText = "";
    fields._htmlText = null;
    fields._styleSheet = null;
    fields._defaultTextFormat = null;
    fields._customRanges = null;
    fields._lines = null;
    fields._formatted = false;
    fields.__edited = null;
    fields.__edits = null;
    fields._rect = null;
    fields._textWidth = 0;
    fields._textHeight = 0;
    fields._width = 100;
    fields._height = 100;
    fields._autoSize = null;
    fields._wordWrap = false;
    fields._multiline = false;
    fields._type = null;
    fields._embedFonts = false;
    fields._condenseWhite = false;
    fields._displayAsPassword = false;
    fields._maxChars = 0;
    fields._restrict = null;
    fields._restrictReg = null;
    fields._border = false;
    fields._borderColor = 0;
    fields._background = false;
    fields._backgroundColor = 0xffffff;
    fields._scrollH = 0;
    fields._scrollV = 1;
    fields._maxScrollH = 0;
    fields._maxScrollV = 1;
    fields._mouseWheelEnabled = true;
    fields._selectable = true;
    fields._selectionBeginIndex = 0;
    fields._selectionEndIndex = 0;
    fields._caretIndex = 0;
    fields._caretRect = null;
    fields._caretDraw = false;
    fields._isSelection = false;
    fields._cursorType = 0;
    register(TextField, "zovir.text::TextField");
  }

  // The text.

  get text(): string {
    return this._text;
  }
  /** Null empties the field. */
  set text(value: string | null) {
    this.__setText(value == null ? null : String(value), 0);
  }

  /** The markup that was set last, while text and formats are those of the markup; else its own is made. */
  get htmlText(): string {
    return this._htmlText ?? writeHTML(this);
  }
  set htmlText(value: string | null) {
    this.__setHTMLText(value == null ? "" : String(value));
  }

  get length(): int {
    return this._text.length;
  }

  /** Added text has the default format, or that of the last range when this is open. */
  appendText(newText: string): void {
    this._text += String(newText);
    this._htmlText = null;
    this.__needFormat();
  }

  // Settings that change the lines. Fields that size themselves may also move.

  override get x(): number {
    if (this._autoSize !== null) this.__layOut();
    return super.x;
  }
  override set x(value: number) {
    if (this._autoSize !== null) this.__layOut();
    super.x = value;
  }

  override get width(): number {
    if (this._autoSize !== null) this.__layOut();
    return this._width;
  }
  override set width(value: number) {
    this._width = Math.max(Number(value) || 0, 0);
    this.__needFormat();
  }

  override get height(): number {
    if (this._autoSize !== null) this.__layOut();
    return this._height;
  }
  override set height(value: number) {
    this._height = Math.max(Number(value) || 0, 0);
    this.__needFormat();
  }

  get autoSize(): string {
    return this._autoSize ?? "none";
  }
  set autoSize(value: string) {
    const mode = as(value, String);
    this._autoSize = mode === "none" ? null : mode;
    this.__needFormat();
  }

  get wordWrap(): boolean {
    return this._wordWrap;
  }
  set wordWrap(value: boolean) {
    this._wordWrap = Boolean(value);
    this.__needFormat();
  }

  get multiline(): boolean {
    return this._multiline;
  }
  set multiline(value: boolean) {
    this._multiline = Boolean(value);
  }

  get type(): string {
    return this._type ?? "dynamic";
  }
  set type(value: string) {
    this.__setType(as(value, String));
  }

  get displayAsPassword(): boolean {
    return this._displayAsPassword;
  }
  set displayAsPassword(value: boolean) {
    this._displayAsPassword = Boolean(value);
    this.__needFormat();
  }

  get embedFonts(): boolean {
    return this._embedFonts;
  }
  set embedFonts(value: boolean) {
    this._embedFonts = Boolean(value);
    this._defaultTextFormat.__setEmbedFonts(this._embedFonts);
    for (const { _format } of this._customRanges) _format.__setEmbedFonts(this._embedFonts);
    this.__needFormat();
  }

  /** For markup that is set from now on. */
  get condenseWhite(): boolean {
    return this._condenseWhite;
  }
  set condenseWhite(value: boolean) {
    this._condenseWhite = Boolean(value);
  }

  /** For markup, also for what is there. */
  get styleSheet(): StyleSheet | null {
    return this._styleSheet;
  }
  set styleSheet(value: StyleSheet | null) {
    this._styleSheet = strict(value, StyleSheet);
    if (this._htmlText !== null) this.__parseHTMLText();
  }

  /** For typed text. */
  get maxChars(): int {
    return this._maxChars;
  }
  set maxChars(value: int) {
    this._maxChars = int(value);
  }

  get restrict(): string | null {
    return this._restrict;
  }
  set restrict(value: string | null) {
    this._restrict = as(value, String);
    this._restrictReg = this._restrict === null ? null : compileRestriction(this._restrict);
  }

  get textWidth(): number {
    this.__layOut();
    return this._textWidth;
  }

  get textHeight(): number {
    this.__layOut();
    return this._textHeight;
  }

  // Formats.

  /** A copy: changes take effect when it is set again. Text that is there keeps its format. */
  get defaultTextFormat(): TextFormat {
    return this._defaultTextFormat.__clone();
  }
  set defaultTextFormat(value: TextFormat) {
    const format = strict(value, TextFormat);
    if (format === null) return;
    applyFormat(this, blank, 0, this._text.length);
    this.__setDefaultTextFormat(format);
  }

  get textColor(): uint {
    return this._defaultTextFormat.color;
  }
  set textColor(value: uint) {
    const color = uint(OPAQUE | value);
    this._defaultTextFormat._color = color;
    for (const { _format } of this._customRanges) _format._color = color;
    this.__contentIsUpdated();
  }

  /** What the characters have in common; all else is null. */
  getTextFormat(beginIndex = -1, endIndex = -1): TextFormat {
    return this._text === ""
      ? new TextFormat()
      : commonFormat(this, int(beginIndex), int(endIndex));
  }

  /** Without an end the format is that of text added later, too. */
  setTextFormat(format: TextFormat, beginIndex = -1, endIndex = -1): void {
    const given = strict(format, TextFormat);
    if (given === null) throw new TypeError("Parameter format must be non-null.", 2007);
    applyFormat(this, given, int(beginIndex), int(endIndex));
    this._htmlText = null;
    this.__needFormat();
  }

  // Look.

  get border(): boolean {
    return this._border;
  }
  set border(value: boolean) {
    this._border = Boolean(value);
    this.__contentIsUpdated();
  }

  get borderColor(): uint {
    return this._borderColor;
  }
  set borderColor(value: uint) {
    this._borderColor = uint(value);
    this.__contentIsUpdated();
  }

  get background(): boolean {
    return this._background;
  }
  set background(value: boolean) {
    this._background = Boolean(value);
    this.__contentIsUpdated();
  }

  get backgroundColor(): uint {
    return this._backgroundColor;
  }
  set backgroundColor(value: uint) {
    this._backgroundColor = uint(value);
    this.__contentIsUpdated();
  }

  // Scrolling and selection.

  get scrollH(): int {
    return this._scrollH;
  }
  set scrollH(value: int) {
    this.__scrollH(int(value));
  }

  get scrollV(): int {
    return this._scrollV;
  }
  set scrollV(value: int) {
    this.__scrollV(int(value));
  }

  get maxScrollH(): int {
    this.__layOut();
    return this._maxScrollH;
  }

  get maxScrollV(): int {
    this.__layOut();
    return this._maxScrollV;
  }

  get mouseWheelEnabled(): boolean {
    return this._mouseWheelEnabled;
  }
  set mouseWheelEnabled(value: boolean) {
    this._mouseWheelEnabled = Boolean(value);
  }

  get selectable(): boolean {
    return this._selectable;
  }
  set selectable(value: boolean) {
    this._selectable = Boolean(value);
    if (!this._selectable) this._cursorType = 0;
    this.__contentIsUpdated();
  }

  get caretIndex(): int {
    return this._caretIndex;
  }

  get selectionBeginIndex(): int {
    return this._selectionBeginIndex;
  }

  get selectionEndIndex(): int {
    return this._selectionEndIndex;
  }

  get selectedText(): string {
    return this._text.slice(this._selectionBeginIndex, this._selectionEndIndex);
  }

  setSelection(beginIndex: int, endIndex: int): void {
    const begin = int(beginIndex);
    const end = int(endIndex);
    this.__changeSelection(Math.min(begin, end), Math.max(begin, end));
    this._caretIndex = this._within(begin);
  }

  // Places of characters, in the field's coordinates.

  getCharBoundaries(charIndex: int): Rectangle | null {
    this.__layOut();
    return boundsOfCharacter(this, int(charIndex));
  }

  getCharIndexAtPoint(x: number, y: number): int {
    this.__layOut();
    return characterAt(this, Number(x), Number(y));
  }

  getLineIndexAtPoint(x: number, y: number): int {
    this.__layOut();
    return lineAt(this, Number(x), Number(y));
  }

  /** The character that ends a line counts to it. */
  getLineIndexOfChar(charIndex: int): int {
    this.__layOut();
    const index = int(charIndex);
    if (index < 0 || index >= this._text.length) return -1;
    return this._lines.findLastIndex(({ _start }) => _start <= index);
  }

  override toString(): string {
    return "[object TextField]";
  }

  // For the engine.

  /** A timeline fills the field before its constructor runs. */
  override __attachInternal(): void {
    super.__attachInternal();
    const self = this as { [field in keyof TextField]: TextField[field] | null };
    self._defaultTextFormat ??= new TextFormat().__validate();
    self._customRanges ??= [];
    self._lines ??= [];
    self._rect ??= new Rectangle();
    self._caretRect ??= new Rectangle();
  }

  override __createInternal(): TextFieldInternal {
    return new TextFieldInternal(this);
  }

  /** Text and settings as in a new field. */
  __reset(): void {
    for (const field of OWN_FIELDS)
      Reflect.set(this, field, Reflect.get(TextField.prototype, field));
    this.__attachInternal();
    this.__needFormat();
  }

  /** Ranges of the text before do not outlive it, unless the player changes only a part. */
  __setText(text: string | null, edit: int): void {
    const next = text ?? "";
    if (edit !== Edit.PROGRAM) {
      const edited = this.__edited;
      this._text = next;
      this._htmlText = null;
      this.__needFormat();
      this.__edited = edited;
      if (edit === Edit.TYPED) this.__dispatch(new Event(Event.CHANGE, true));
      return;
    }
    if (next === this._text && this._customRanges.length === 0) return;
    this.__edits = null;
    this._text = next;
    this._htmlText = null;
    this._customRanges = [];
    // Programs put right what is typed: the player goes on where he was.
    this._caretIndex = this._within(this._caretIndex);
    this.__changeSelection(this._caretIndex, this._caretIndex);
    this._scrollH = 0;
    this._scrollV = 1;
    this.__needFormat();
  }

  __setHTMLText(html: string): void {
    this._htmlText = html;
    this.__parseHTMLText();
  }

  __parseHTMLText(useColors = true): void {
    const html = this._htmlText;
    if (!html) {
      this.__setText("", 0);
      return;
    }
    const base = this._defaultTextFormat;
    const ranges: TextRange[] = [];
    const { _styleSheet, _multiline, _condenseWhite } = this;
    const text = HTMLParser.parse(
      html,
      _styleSheet,
      base,
      ranges,
      _multiline,
      _condenseWhite,
      useColors,
    );
    this.__setText(text.replace(/[\r\n]+$/, ""), 0);
    this._htmlText = html;
    this._customRanges = withinText(ranges, this._text.length);
    for (const { _format } of ranges) {
      const { _font: name } = _format;
      if (base._font instanceof Font && typeof name === "string") {
        const { _fontId, _fontHash } = base._font;
        _format._font = Font.__findEmbeddedFont(name, _fontId, _fontHash) ?? name;
      }
      _format.__validate().__setEmbedFonts(this._embedFonts);
    }
    this.__needFormat();
  }

  /** A text in the format in which the field's own begins. */
  __createHTMLText(text: string): string {
    return wrapText(this._customRanges[0]?._format ?? this._defaultTextFormat, text);
  }

  /** "input" makes the field an editable one. */
  __setType(type: string | null): void {
    this._type = type === "input" ? type : null;
    this.__needFormat();
  }

  __setDefaultTextFormat(format: TextFormat): void {
    this._defaultTextFormat.__copyFrom(format).__setEmbedFonts(this._embedFonts);
    this.__needFormat();
  }

  /** The lines are out of date. */
  __needFormat(): void {
    this._formatted = false;
    this.__edited = null;
    this.__contentIsUpdated();
  }

  /** The lines stay, but must be drawn anew. */
  __contentIsUpdated(): void {
    const internal = this.__internal;
    internal.__drawable = 0;
    internal.__setDirty(Dirty.CONTENT);
  }

  __layOut(): void {
    if (!this._formatted) this.__format();
  }

  __format(): void {
    this.__shownText = this._displayAsPassword ? this._text.replace(/[^\r\n]/g, "*") : this._text;
    // Bounds and transforms that the layout changes ask for no other layout.
    this._formatted = true;
    TextFormatManager.format(this);
    this.__edited = null;
    TextFormatManager.updateMetrics(this);
    this._scrollH = Math.min(this._scrollH, this._maxScrollH);
    this._scrollV = Math.min(this._scrollV, this._maxScrollV);
    if (this._type === "input") placeCaret(this);
  }

  /** How far the text is scrolled to the left. */
  get __textFieldX(): number {
    return this._scrollH;
  }

  /** How far it is scrolled up. */
  get __textFieldY(): number {
    return this._scrollV <= 1 ? 0 : this._lines[this._scrollV - 1]._top - this._lines[0]._top;
  }

  __scrollH(pixels: int): void {
    this.__layOut();
    this._scrollH = Math.min(Math.max(pixels, 0), this._maxScrollH);
    placeCaret(this);
    this.__contentIsUpdated();
  }

  __scrollV(line: int): void {
    this.__layOut();
    this._scrollV = Math.min(Math.max(line, 1), this._maxScrollV);
    placeCaret(this);
    this.__contentIsUpdated();
  }

  __changeSelection(begin: int, end: int): void {
    const from = this._within(begin);
    const to = this._within(end);
    if (from === this._selectionBeginIndex && to === this._selectionEndIndex) return;
    this._selectionBeginIndex = from;
    this._selectionEndIndex = to;
    this.__contentIsUpdated();
  }

  __changeCarretIndex(index: int): void {
    this._caretIndex = this._within(index);
    this.__changeSelection(this._caretIndex, this._caretIndex);
    scrollToCaret(this, this._caretIndex);
    if (this._caretDraw || this.stage?.focus === this) this.__caretRestartBlinking();
  }

  /** Without a selection the text goes in at the caret. */
  __replaceSelectedText(text: string): void {
    const { _selectionBeginIndex: begin, _selectionEndIndex: end, _caretIndex: caret } = this;
    if (begin === end && text === "") return;
    if (begin === end) replaceText(this, caret, caret, text);
    else replaceText(this, begin, end, text);
  }

  /** Shows what is being composed, in place of what was shown of it before. */
  __compose(text: string): void {
    const { _selectionBeginIndex: begin, _selectionEndIndex: end, _caretIndex: caret } = this;
    const from = begin === end ? caret : begin;
    const to = begin === end ? caret : end;
    const shown = admit(this, text);
    replaceText(this, from, to, shown, Edit.COMPOSED);
    this.setSelection(from, from + shown.length);
  }

  __caretRestartBlinking(): void {
    if (this._type === "input") blink(this);
  }

  __updateCaretPos(): void {
    this.__layOut();
    placeCaret(this);
  }

  /** The field left the stage, or lost the focus. */
  __stopTextInput(): void {
    stopBlinking(this);
    this._caretDraw = false;
    this.__contentIsUpdated();
  }

  override __isKeyboardRequired(): boolean {
    return this._type === "input" || super.__isKeyboardRequired();
  }

  /** What was selected is let go with the focus. */
  override __focusChanged(focused: boolean): void {
    if (focused) {
      this.__caretRestartBlinking();
      return;
    }
    this.__changeSelection(this._caretIndex, this._caretIndex);
    this.__stopTextInput();
  }

  __getTextFormatOfChar(index: int): TextFormat {
    return formatOfCharacter(this, index);
  }

  override __dispatchMouse(event: Event): boolean {
    onPointerEvent(this, event as MouseEvent);
    return super.__dispatchMouse(event);
  }

  /** Keys and text change the field before its listeners hear of them; commands are for it alone. */
  override __dispatchInteractive(event: Event): boolean {
    const command = commands.get(event._type);
    if (command !== undefined) {
      command(this, (event._base as ClipboardEvent | null)?.clipboardData ?? null);
      return true;
    }
    if (this._type === "input") {
      if (event._type === KeyboardEvent.KEY_DOWN) onKeyDown(this, event as KeyboardEvent);
      else if (event._type === TextEvent.TEXT_INPUT) onTextInput(this, (event as TextEvent)._text);
    }
    return super.__dispatchInteractive(event);
  }

  private _within(index: int): int {
    return Math.min(Math.max(index, 0), this._text.length);
  }
}

const OWN_FIELDS = declaredFields(TextField.prototype).slice(
  declaredFields(InteractiveObject.prototype).length,
);
