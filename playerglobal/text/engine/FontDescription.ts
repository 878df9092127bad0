/*
 * Keeps the name, style and lookup mode by which a font is found, until it is locked. Setters pass
 * their value through _unlocked, which hands it back or throws, so a refused change leaves the old
 * value in place. The lock cannot be opened again; clone gives a description that can be changed.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/** Names a font. Once a format uses it, it cannot be changed any more. */
export class FontDescription extends AS3Object {
  /** The font's id in the file that brings it along, and that file's hash. */
  _characterId: uint | null = null;
  /**
   * Both stay null until __setCharacterId is called, and they go into the lookup of embedded fonts
   * next to the name.
   */
  _hash: string | null = null;
  private _locked = false;
  private _fontName = "_serif";
  private _fontWeight = "normal";
  private _fontPosture = "normal";
  /**
   * With this value the lookup goes straight to the device fonts.
   */
  private _fontLookup = "device";
  /**
   * This and the hinting are only stored and handed to clones; the choice of the font does not use
   * them.
   */
  private _renderingMode = "cff";
  private _cffHinting = "horizontalStem";

  static {
    register(FontDescription, "zovir.text.engine::FontDescription");
  }

  static isFontCompatible(_fontName: string, _fontWeight: string, _fontPosture: string): boolean {
    return false;
  }

  static isDeviceFontCompatible(
    _fontName: string,
    _fontWeight: string,
    _fontPosture: string,
  ): boolean {
    return false;
  }

  constructor(
    fontName = "_serif",
    fontWeight = "normal",
    fontPosture = "normal",
    fontLookup = "device",
    renderingMode = "cff",
    cffHinting = "horizontalStem",
  ) {
    super();
    // Goes through the setters, which is possible because a new description is not locked yet.
    this.fontName = fontName;
    this.fontWeight = fontWeight;
    this.fontPosture = fontPosture;
    this.fontLookup = fontLookup;
    this.renderingMode = renderingMode;
    this.cffHinting = cffHinting;
  }

  get fontName(): string {
    return this._fontName;
  }
  set fontName(value: string) {
    this._fontName = this._unlocked(value);
  }

  get fontWeight(): string {
    return this._fontWeight;
  }
  set fontWeight(value: string) {
    this._fontWeight = this._unlocked(value);
  }

  get fontPosture(): string {
    return this._fontPosture;
  }
  set fontPosture(value: string) {
    this._fontPosture = this._unlocked(value);
  }

  get fontLookup(): string {
    return this._fontLookup;
  }
  set fontLookup(value: string) {
    this._fontLookup = this._unlocked(value);
  }

  get renderingMode(): string {
    return this._renderingMode;
  }
  set renderingMode(value: string) {
    this._renderingMode = this._unlocked(value);
  }

  get cffHinting(): string {
    return this._cffHinting;
  }
  set cffHinting(value: string) {
    this._cffHinting = this._unlocked(value);
  }

  get locked(): boolean {
    return this._locked;
  }
  set locked(value: boolean) {
    // Setting the value it already has does nothing, so locking twice is fine. Going from true to
    // false runs into _unlocked and throws.
    if (value !== this._locked) this._locked = this._unlocked(value);
  }

  clone(): FontDescription {
    // The lock is not copied.
    return new FontDescription(
      this._fontName,
      this._fontWeight,
      this._fontPosture,
      this._fontLookup,
      this._renderingMode,
      this._cffHinting,
    );
  }

  /** Comes before a format takes the description, which looks its font up then. */
  __setCharacterId(characterId: uint, hash: string | null): void {
    // The lock is not checked, so a late call does not throw, but a format that already holds the
    // description keeps the font it found.
    this._characterId = characterId;
    this._hash = hash;
  }

  private _unlocked<T>(value: T): T {
    // Returning the value lets a setter check and assign in one line; the throw comes before the
    // assignment.
    if (!this._locked) return value;
    const message = "The FontDescription object is locked and cannot be modified.";
    throw new IllegalOperationError(message, 2185);
  }
}
