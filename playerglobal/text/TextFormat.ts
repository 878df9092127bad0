/*
 * Holds what is said about the look of text, merges such statements, and turns them into CSS fonts
 * and font ids. Null means that nothing is said: __assign copies what the source states,
 * __intersect drops what the two state differently, and __copyFrom ends in __validate, which fills
 * the gaps from DEFAULTS so that __getCss has a size to write. The font's name and id are looked
 * up on demand and cached. Code that changes the font, bold, italic or the embed flag must
 * therefore call _forgetFont, or the old font stays in use.
 */
import { AS3Object } from "../kernel/AS3Object";
import { type int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { as } from "../kernel/typeTests";
import { CSSColor } from "../kernel/utils/CSSColor";
import { Capabilities } from "../services/Capabilities";
import { findDeviceFace, REGULAR, styleWords } from "./font/deviceFonts";
import { Font } from "./font/Font";
import { FontManager } from "./font/FontManager";

/**
 * The alpha byte at 255 with no colour bits: by itself opaque black, and joined with an RGB value
 * its ARGB form.
 */
const OPAQUE = 0xff000000;

/** What formats take over from each other. The other fields stay with their format. */
interface Style {
  _font: string | Font | null;
  /** In pixels. */
  _size: number | null;
  /** ARGB. */
  _color: uint | null;
  _bold: boolean | null;
  _italic: boolean | null;
  _underline: boolean | null;
  _url: string | null;
  _target: string | null;
  _align: string | null;
  _leftMargin: number | null;
  _rightMargin: number | null;
  _indent: number | null;
  _leading: number | null;
  _letterSpacing: number | null;
}

/**
 * The merging methods run over this list. The type check only proves that each name belongs to
 * Style, not that the list is complete, so a new field of Style has to be added here by hand or it
 * is never copied.
 */
const FIELDS = [
  "_font",
  "_size",
  "_color",
  "_bold",
  "_italic",
  "_underline",
  "_url",
  "_target",
  "_align",
  "_leftMargin",
  "_rightMargin",
  "_indent",
  "_leading",
  "_letterSpacing",
] as const satisfies readonly (keyof Style)[];

/**
 * Here the compiler does insist on every field of Style. The system font is read once, when the
 * module loads.
 */
const DEFAULTS: Style = {
  _font: Capabilities.systemFontFamily,
  _size: 12,
  _color: OPAQUE,
  _bold: false,
  _italic: false,
  _underline: false,
  _url: "",
  _target: "",
  _align: "left",
  _leftMargin: 0,
  _rightMargin: 0,
  _indent: 0,
  _leading: 0,
  _letterSpacing: 0,
};

export type NumberKey =
  | "size"
  | "leftMargin"
  | "rightMargin"
  | "blockIndent"
  | "indent"
  | "leading"
  | "letterSpacing"
  | "kerning";

/** Format of characters and paragraphs. A field that is null says nothing about its property. */
export class TextFormat extends AS3Object implements Style {
  /**
   * Replaces the real size in __getCss(true), so formats that differ in size alone give the same
   * string.
   */
  static readonly MEASURE_FONT_SIZE = 16;
  static readonly MEASURE_CHAR = "A";

  _font: string | Font | null;
  _size: number | null;
  /**
   * Stays null until a colour is given; the getter then reads 0, which looks the same as black.
   */
  _color: uint | null = null;
  _bold: boolean | null;
  _italic: boolean | null;
  _underline: boolean | null;
  _url: string | null;
  _target: string | null;
  _align: string | null;
  _leftMargin: number | null;
  _rightMargin: number | null;
  _indent: number | null;
  _leading: number | null;
  /**
   * Starts at 0 and not at null, so a new format does state a letter spacing, and __assign hands
   * it on.
   */
  _letterSpacing: number | null = 0;

  _blockIndent: number | null = null;
  _bullet: boolean | null = null;
  _kerning: number | null = null;
  _display: string | null = null;
  _tabStops: unknown[] | null = null;

  /** Device fonts do not count. */
  _embedFonts = false;
  /** What follows from the fields above, once it was asked for. */
  private _cssFontName: string | null = null;
  /**
   * Tells "looked up and not found" from "not looked up yet", as the name is null in both cases.
   */
  private _cssNotFound = false;
  private _fontID: int = -1;

  static {
    register(TextFormat, "zovir.text::TextFormat");
  }

  constructor(
    font: string | Font | null = null,
    size: number | null = null,
    color: uint | null = null,
    bold: boolean | null = null,
    italic: boolean | null = null,
    underline: boolean | null = null,
    url: string | null = null,
    target: string | null = null,
    align: string | null = null,
    leftMargin: number | null = null,
    rightMargin: number | null = null,
    indent: number | null = null,
    leading: number | null = null,
  ) {
    super();
    this._font = font;
    this._size = size;
    // The setter would turn null into opaque black, so it is skipped to keep the colour unstated.
    if (color !== null) this.color = color;
    this._bold = bold;
    this._italic = italic;
    this._underline = underline;
    this._url = as(url, String);
    this._target = as(target, String);
    this._align = as(align, String);
    this._leftMargin = leftMargin;
    this._rightMargin = rightMargin;
    this._indent = indent;
    this._leading = leading;
  }

  get font(): string | null {
    // The field may hold a Font object instead of a name; the program sees the name of either.
    return typeof this._font === "string" ? this._font : (this._font?._fontName ?? null);
  }
  set font(value: string | null) {
    this._font = as(value, String);
    this._forgetFont();
  }

  get size(): number | null {
    return this._size;
  }
  /**
   * No _forgetFont here: the choice of the font does not depend on the size.
   */
  set size(value: number | null) {
    this._size = value;
  }

  get color(): uint {
    return (this._color ?? 0) & 0xffffff;
  }
  set color(value: uint | null) {
    // The OR gives a signed number, negative because of the top bit, and uint makes it unsigned
    // again: 0x203060 is stored as 0xff203060. Null is stored as opaque black, so this setter
    // cannot take a colour back.
    this._color = uint(OPAQUE | (value ?? 0));
  }

  get bold(): boolean | null {
    return this._bold;
  }
  set bold(value: boolean | null) {
    this._bold = value;
    // Bold and italic choose the face of a device font, so the cached name may no longer fit.
    this._forgetFont();
  }

  get italic(): boolean | null {
    return this._italic;
  }
  set italic(value: boolean | null) {
    this._italic = value;
    this._forgetFont();
  }

  get underline(): boolean | null {
    return this._underline;
  }
  set underline(value: boolean | null) {
    this._underline = value;
  }

  get url(): string | null {
    return this._url;
  }
  set url(value: string | null) {
    this._url = as(value, String);
  }

  get target(): string | null {
    return this._target;
  }
  set target(value: string | null) {
    this._target = as(value, String);
  }

  get align(): string | null {
    return this._align;
  }
  set align(value: string | null) {
    this._align = as(value, String);
  }

  get leftMargin(): number {
    // Reads 0 for an unstated margin, while indent and leading pass their null on.
    return this._leftMargin ?? 0;
  }
  set leftMargin(value: number | null) {
    this._leftMargin = value;
  }

  get rightMargin(): number {
    return this._rightMargin ?? 0;
  }
  set rightMargin(value: number | null) {
    this._rightMargin = value;
  }

  get indent(): number | null {
    return this._indent;
  }
  set indent(value: number | null) {
    this._indent = value;
  }

  get leading(): number | null {
    return this._leading;
  }
  set leading(value: number | null) {
    this._leading = value;
  }

  get letterSpacing(): number {
    return this._letterSpacing ?? 0;
  }
  set letterSpacing(value: number | null) {
    this._letterSpacing = value;
  }

  get blockIndent(): number | null {
    return this._blockIndent;
  }
  set blockIndent(value: number | null) {
    this._blockIndent = value;
  }

  get bullet(): boolean | null {
    return this._bullet;
  }
  set bullet(value: boolean | null) {
    this._bullet = value;
  }

  get kerning(): number {
    return this._kerning ?? 0;
  }
  set kerning(value: number | null) {
    this._kerning = value;
  }

  get display(): string | null {
    return this._display;
  }
  set display(value: string | null) {
    this._display = as(value, String);
  }

  get tabStops(): unknown[] | null {
    return this._tabStops;
  }
  set tabStops(value: unknown[] | null) {
    // The array itself is kept, not a copy; what is no array becomes null.
    this._tabStops = Array.isArray(value) ? value : null;
  }

  /** For what markup and styles say: what is no number says nothing. */
  __setNumber(key: NumberKey, value: number): void {
    // The write goes through the public setter of that name.
    if (!Number.isNaN(value)) this[key] = value;
  }

  __setEmbedFonts(flag: boolean): this {
    // Without a change the cached font stays, which saves a new lookup.
    if (this._embedFonts === flag) return this;
    this._embedFonts = flag;
    this._forgetFont();
    return this;
  }

  __getCss(fixedSize = false): string {
    // Builds, for bold at size 12, "bold 12px " and the font's name. A size or name that is null
    // would be written out as the word "null", so the size should have been through __validate.
    const style = (this._bold ? "bold " : "") + (this._italic ? "italic " : "");
    const size = fixedSize ? TextFormat.MEASURE_FONT_SIZE : this._size;
    return `${style}${size}px ${this.__getCssFontName()}`;
  }

  __getCssColor(): string {
    return CSSColor.hexToString(this.color);
  }

  __getHash(): string {
    // Covers the embed flag, style, size, font and colour. Formats that differ only in underline,
    // alignment, margins or spacing get the same hash.
    return this._embedFonts + this.__getCss() + this.__getCssColor();
  }

  /** The name under which the font engine has the font; null without a font. */
  __getCssFontName(): string | null {
    if (this._cssFontName !== null || this._cssNotFound) return this._cssFontName;
    this._cssFontName = this._findFont()?._webFontName ?? null;
    this._cssNotFound = this._cssFontName === null;
    return this._cssFontName;
  }

  private _findFont(): Font | null {
    const { _font: font } = this;
    if (!this._embedFonts) {
      // A Font object counts only by its name here. With neither bold nor italic the style words
      // are empty and REGULAR steps in.
      return findDeviceFace(this.font, styleWords(!!this._bold, !!this._italic) || REGULAR);
    }
    // For embedded fonts bold and italic play no part in the choice.
    if (font instanceof Font) return font;
    return font ? Font.__findEmbeddedFont(font) : null;
  }

  /** -1 without a font. */
  get __fontID(): int {
    // Only an id from 0 up is kept; after -1 the font manager is asked again on the next call.
    if (this._fontID < 0) this._fontID = FontManager.getFontID(this.__getCssFontName());
    return this._fontID;
  }

  /** Takes over what the source says, or forgets everything; gaps are filled with the defaults. */
  __copyFrom(source: TextFormat | null): this {
    if (source === null) for (const field of FIELDS) this._take(field, null);
    else TextFormat.__assign(this, source);
    return this.__validate();
  }

  __validate(): this {
    // Only nulls are replaced, so false, 0 and empty strings count as stated.
    for (const field of FIELDS) if (this[field] === null) this._take(field, DEFAULTS[field]);
    // Sizes below 1 and those that are no number become 1: 0, -5 and NaN all give 1, while 12
    // stays 12.
    this._size = Math.max(Number(this._size) || 0, 1);
    this._forgetFont();
    return this;
  }

  __clone(): TextFormat {
    const copy = new TextFormat();
    // Only the fields in FIELDS go over; the embed flag, bullet, tab stops and the like start
    // afresh in the copy. Its font caches are still empty, so nothing has to be forgotten.
    for (const field of FIELDS) copy._take(field, this[field]);
    return copy;
  }

  private _take<K extends keyof Style>(field: K, value: Style[K]): void {
    // Writes past the setters, so null stays null and a colour keeps its alpha byte. The font
    // caches are not reset; that is left to the caller.
    (this as Style)[field] = value;
  }

  /** To be called after fields were written directly. */
  _forgetFont(): void {
    this._cssFontName = null;
    this._cssNotFound = false;
    this._fontID = -1;
  }

  /** The target takes over what the source says. */
  static __assign(target: TextFormat, source: TextFormat): void {
    for (const field of FIELDS) if (source[field] !== null) target._take(field, source[field]);
    target._forgetFont();
  }

  /** The target forgets what the source says otherwise. */
  static __intersect(target: TextFormat, source: TextFormat): void {
    // With bold true and size 12 in the target, and bold false and size 12 in the source, bold
    // becomes null and the size stays. A null in the source changes nothing. Run over several
    // formats, this leaves what none of them contradicts.
    for (const field of FIELDS) {
      const other = source[field];
      if (other !== null && other !== target[field]) target._take(field, null);
    }
    target._forgetFont();
  }
}
