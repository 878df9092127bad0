/*
 * Keeps the settings for a piece of text and resolves its font description to a font id. The
 * constructor sends each value through its setter, so the conversions there apply from the start.
 * Setting the description looks up the font, stores its id and locks the description;
 * getFontMetrics later combines that id with the current size. Each setter first calls
 * __checkLocked, which throws once the format is locked, and a locked format can only be read or
 * cloned.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import { type int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { findDeviceFace, REGULAR, styleWords } from "../font/deviceFonts";
import { Font } from "../font/Font";
import { FontManager } from "../font/FontManager";
import { FontLookup, FontPosture, FontWeight } from "./constants";
import { FontDescription } from "./FontDescription";
import type { FontMetrics } from "./FontMetrics";

/** How a piece of text is drawn: font, size, colour and alpha. All else is kept for the program. */
export class ElementFormat extends AS3Object {
  /**
   * Follows from the description and is written only by its setter, so the two always belong
   * together.
   */
  private _fontID: int = -1;
  /**
   * Goes from false to true only.
   */
  private _locked = false;
  /**
   * Has no initial value, but the constructor sets it through the setter, which never stores null.
   */
  private _fontDescription!: FontDescription;
  private _fontSize = 12;
  private _color: uint = 0;
  private _alpha = 1;
  private _textRotation = "auto";
  private _dominantBaseline = "roman";
  private _alignmentBaseline = "useDominantBaseline";
  private _baselineShift = 0;
  private _kerning = "on";
  private _trackingRight = 0;
  private _trackingLeft = 0;
  private _locale = "en";
  private _breakOpportunity = "auto";
  private _digitCase = "default";
  private _digitWidth = "default";
  private _ligatureLevel = "common";
  private _typographicCase = "default";

  static {
    register(ElementFormat, "zovir.text.engine::ElementFormat");
  }

  constructor(
    fontDescription: FontDescription | null = null,
    fontSize = 12,
    color: uint = 0,
    alpha = 1,
    textRotation = "auto",
    dominantBaseline = "roman",
    alignmentBaseline = "useDominantBaseline",
    baselineShift = 0,
    kerning = "on",
    trackingRight = 0,
    trackingLeft = 0,
    locale = "en",
    breakOpportunity = "auto",
    digitCase = "default",
    digitWidth = "default",
    ligatureLevel = "common",
    typographicCase = "default",
  ) {
    super();
    // The setters are used so that null becomes a default description and the font is looked up.
    // The lock is still open at this point.
    this.fontDescription = fontDescription;
    this.fontSize = fontSize;
    this.color = color;
    this.alpha = alpha;
    this.textRotation = textRotation;
    this.dominantBaseline = dominantBaseline;
    this.alignmentBaseline = alignmentBaseline;
    this.baselineShift = baselineShift;
    this.kerning = kerning;
    this.trackingRight = trackingRight;
    this.trackingLeft = trackingLeft;
    this.locale = locale;
    this.breakOpportunity = breakOpportunity;
    this.digitCase = digitCase;
    this.digitWidth = digitWidth;
    this.ligatureLevel = ligatureLevel;
    this.typographicCase = typographicCase;
  }

  get fontDescription(): FontDescription {
    return this._fontDescription;
  }
  /** The font is looked up now: one that is loaded later does not count. Null is the default one. */
  set fontDescription(value: FontDescription | null) {
    // Comes first, so a locked format keeps its old description and the new one is not locked in
    // vain.
    this.__checkLocked();
    this._fontDescription = value ?? new FontDescription();
    // Must follow the assignment, because __getCssFontName reads the stored description.
    this._fontID = FontManager.getFontID(this.__getCssFontName());
    // A change to the description after this would not reach the stored id, so it is locked. One
    // description may serve several formats: locking it again with the same value does not throw.
    this._fontDescription.locked = true;
  }

  get fontSize(): number {
    return this._fontSize;
  }
  set fontSize(value: number) {
    this.__checkLocked();
    // Text such as "14" becomes a number. The range is not checked, and what cannot be converted
    // ends up as NaN.
    this._fontSize = Number(value);
  }

  get color(): uint {
    return this._color;
  }
  set color(value: uint) {
    this.__checkLocked();
    // Holds the colour only; transparency is kept apart in alpha.
    this._color = uint(value);
  }

  get alpha(): number {
    return this._alpha;
  }
  set alpha(value: number) {
    this.__checkLocked();
    this._alpha = Number(value);
  }

  get textRotation(): string {
    return this._textRotation;
  }
  set textRotation(value: string) {
    this.__checkLocked();
    // Stored as given: no check against a list of known values, as with the other string settings.
    this._textRotation = value;
  }

  get dominantBaseline(): string {
    return this._dominantBaseline;
  }
  set dominantBaseline(value: string) {
    this.__checkLocked();
    this._dominantBaseline = value;
  }

  get alignmentBaseline(): string {
    return this._alignmentBaseline;
  }
  set alignmentBaseline(value: string) {
    this.__checkLocked();
    this._alignmentBaseline = value;
  }

  get baselineShift(): number {
    return this._baselineShift;
  }
  set baselineShift(value: number) {
    this.__checkLocked();
    this._baselineShift = Number(value);
  }

  get kerning(): string {
    return this._kerning;
  }
  set kerning(value: string) {
    this.__checkLocked();
    this._kerning = value;
  }

  get trackingRight(): number {
    return this._trackingRight;
  }
  set trackingRight(value: number) {
    this.__checkLocked();
    this._trackingRight = Number(value);
  }

  get trackingLeft(): number {
    return this._trackingLeft;
  }
  set trackingLeft(value: number) {
    this.__checkLocked();
    this._trackingLeft = Number(value);
  }

  get locale(): string {
    return this._locale;
  }
  set locale(value: string) {
    this.__checkLocked();
    this._locale = value;
  }

  get breakOpportunity(): string {
    return this._breakOpportunity;
  }
  set breakOpportunity(value: string) {
    this.__checkLocked();
    this._breakOpportunity = value;
  }

  get digitCase(): string {
    return this._digitCase;
  }
  set digitCase(value: string) {
    this.__checkLocked();
    this._digitCase = value;
  }

  get digitWidth(): string {
    return this._digitWidth;
  }
  set digitWidth(value: string) {
    this.__checkLocked();
    this._digitWidth = value;
  }

  get ligatureLevel(): string {
    return this._ligatureLevel;
  }
  set ligatureLevel(value: string) {
    this.__checkLocked();
    this._ligatureLevel = value;
  }

  get typographicCase(): string {
    return this._typographicCase;
  }
  set typographicCase(value: string) {
    this.__checkLocked();
    this._typographicCase = value;
  }

  get locked(): boolean {
    return this._locked;
  }
  set locked(value: boolean) {
    // The lock guards itself: on a locked format even setting false throws, and so does setting
    // true again. The way to a format that can be changed is clone.
    this.__checkLocked();
    this._locked = Boolean(value);
  }

  getFontMetrics(): FontMetrics | null {
    // Uses the font found when the description was set, but the size of the moment, so a change of
    // size needs no new lookup. Without a font the id passed on is -1, and callers have to expect
    // null.
    return FontManager.getFontMetrics(this._fontID, this._fontSize);
  }

  clone(): ElementFormat {
    // The copy starts unlocked, even if this format is locked. It gets a description of its own
    // and looks its font up anew, so it may find one that was loaded in the meantime. The
    // arguments go by position and many are strings, so the compiler would not notice two of them
    // swapped.
    return new ElementFormat(
      this._fontDescription.clone(),
      this._fontSize,
      this._color,
      this._alpha,
      this._textRotation,
      this._dominantBaseline,
      this._alignmentBaseline,
      this._baselineShift,
      this._kerning,
      this._trackingRight,
      this._trackingLeft,
      this._locale,
      this._breakOpportunity,
      this._digitCase,
      this._digitWidth,
      this._ligatureLevel,
      this._typographicCase,
    );
  }

  /** -1 without a font. */
  get __fontID(): int {
    return this._fontID;
  }

  /**
   * Tries the embedded fonts first if the description asks for them, and falls back on a device
   * font of the same name. The result is null if neither is found.
   */
  __getCssFontName(): string | null {
    const { fontName, fontWeight, fontPosture, fontLookup, _characterId, _hash } =
      this._fontDescription;
    if (fontLookup === FontLookup.EMBEDDED_CFF) {
      // Weight and posture are not passed on here; they matter only for device fonts.
      const font = Font.__findEmbeddedFont(fontName, _characterId, _hash);
      if (font !== null) return font._webFontName;
    }
    // Normal weight with normal posture asks for the regular face by its own word. Bold with
    // normal posture asks for styleWords(true, false).
    const isPlain = fontWeight === FontWeight.NORMAL && fontPosture === FontPosture.NORMAL;
    const words = styleWords(fontWeight === FontWeight.BOLD, fontPosture === FontPosture.ITALIC);
    return findDeviceFace(fontName, isPlain ? REGULAR : words)?._webFontName ?? null;
  }

  __checkLocked(): boolean {
    // Returns false or throws, never true, so callers need not look at the result.
    if (!this._locked) return false;
    const message = "The ElementFormat object is locked and cannot be modified.";
    throw new IllegalOperationError(message, 2184);
  }
}
