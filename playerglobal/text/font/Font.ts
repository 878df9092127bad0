import { AS3Object } from "../../kernel/AS3Object";
import { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { Definition } from "../../swf/symbolFactory";
import { FontManager } from "./FontManager";

const WEB_FONT_PREFIX = "webfont__";

type Test = (font: Font) => boolean;

/** A font, and with its static part the list of all fonts that text can be drawn in. */
export class Font extends AS3Object {
  static readonly sWebFontPrefix = WEB_FONT_PREFIX;
  static sWebFontIndex = 0;
  static readonly sDeviceFonts: Font[] = [];
  static readonly sEmbeddedFonts: Font[] = [];

  /** Of a device font, the family with the words of its style. */
  _fontName!: string | null;
  _fontStyle!: string | null;
  _fontType!: string | null;
  /** The file that brought the font along, and its id there; none for device fonts. */
  _fontHash!: string | null;
  _fontId!: int | null;
  /** By which the font engine knows it. */
  _webFontName!: string | null;

  static {
    const fields = Font.prototype;
    fields._fontName = null;
    fields._fontStyle = null;
    fields._fontType = null;
    fields._fontHash = null;
    fields._fontId = null;
    fields._webFontName = null;
    register(Font, "zovir.text::Font");
  }

  static enumerateFonts(enumerateDeviceFonts = false): Font[] {
    return enumerateDeviceFonts
      ? [...Font.sDeviceFonts, ...Font.sEmbeddedFonts]
      : [...Font.sEmbeddedFonts];
  }

  /** Fonts are registered when their files are loaded. */
  static registerFont(_font: unknown): void {}

  /** Gives up the fonts of a file. */
  static clearMemory(hash: string): void {
    const fonts = Font.sEmbeddedFonts;
    for (let i = fonts.length - 1; i >= 0; i--) {
      if (fonts[i]._fontHash !== hash) continue;
      FontManager.unloadFont(FontManager.getFontID(fonts[i]._webFontName));
      fonts.splice(i, 1);
    }
  }

  get fontName(): string | null {
    return this._fontName;
  }

  get fontStyle(): string | null {
    return this._fontStyle;
  }

  get fontType(): string | null {
    return this._fontType;
  }

  hasGlyphs(_text: string): boolean {
    return true;
  }

  presetTag(_definition: Definition | null): void {}

  constructFromTag(..._definitions: readonly unknown[]): void {}

  __getWebFontName(): string | null {
    return this._webFontName;
  }

  __getHashKey(): string {
    return Font.__getHash(this._fontName!, this._fontId, this._fontHash);
  }

  __setFontStyle(style: string): void {
    this._fontStyle = style;
  }

  __copyFrom(font: Font | null): this {
    if (font === null) return this;
    this._fontName = font._fontName;
    this._fontStyle = font._fontStyle;
    this._fontType = font._fontType;
    this._fontHash = font._fontHash;
    this._fontId = font._fontId;
    this._webFontName = font._webFontName;
    return this;
  }

  /**
   * Enters a font under "type|style::name" or, when it belongs to a file, "type|style::hash|id|name".
   * Answers null when it is there already.
   */
  static __registerTranspiled(key: string): Font | null {
    if (!key) return null;
    const [kind, source = ""] = key.split("::");
    const [type, style = null] = kind.split("|");
    const parts = source.split("|");
    const isInFile = parts.length > 1;
    const font = new Font();
    font._fontType = type;
    font._fontStyle = style;
    font._fontName = isInFile ? parts[2] : parts[0];
    font._fontHash = isInFile ? parts[0] : null;
    font._fontId = isInFile ? int(parts[1]) : null;
    const list = type === "embedded" ? Font.sEmbeddedFonts : Font.sDeviceFonts;
    const { _fontName, _fontId, _fontHash } = font;
    const isKnown: Test = (each) =>
      each._fontName === _fontName && each._fontId === _fontId && each._fontHash === _fontHash;
    if (list.some(isKnown)) return null;
    font._webFontName = WEB_FONT_PREFIX + Font.sWebFontIndex++;
    list.push(font);
    return font;
  }

  static __forget(font: Font): void {
    for (const list of [Font.sDeviceFonts, Font.sEmbeddedFonts]) {
      if (list.includes(font)) list.splice(list.indexOf(font), 1);
    }
  }

  /** A font by its name, and one that belongs to a file also by its id there. */
  static __getHash(name: string, id: int | null = null, hash: string | null = null): string {
    return id !== null && hash !== null ? `${name}|${id}|${hash}` : name;
  }

  static __findEmbeddedFont(
    name: string,
    id: int | null = null,
    hash: string | null = null,
  ): Font | null {
    return id !== null && hash !== null
      ? Font.__findEmbeddedFontByNameIDAndHash(name, id, hash)
      : Font.__findEmbeddedFontByName(name);
  }

  static __findEmbeddedFontByName(name: string): Font | null {
    return embedded((font) => font._fontName === name);
  }

  static __findEmbeddedFontByNameIDAndHash(name: string, id: int, hash: string): Font | null {
    return embedded(
      (font) => font._fontName === name && font._fontId === id && font._fontHash === hash,
    );
  }

  static __findEmbeddedFontByTag(id: int, hash: string): Font | null {
    return embedded((font) => font._fontId === id && font._fontHash === hash);
  }

  static __findDeviceFont(name: string): Font | null {
    return Font.sDeviceFonts.find((font) => font._fontName === name) ?? null;
  }
}

function embedded(test: Test): Font | null {
  return Font.sEmbeddedFonts.find(test) ?? null;
}
