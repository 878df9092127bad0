import { EventDispatcher } from "../events/EventDispatcher";
import { register } from "../kernel/register";
import { parseCSS } from "../kernel/utils/css";
import { type NumberKey, TextFormat } from "./TextFormat";

type Style = Record<string, unknown>;

const pixels = (value: unknown): number =>
  Number.parseInt(typeof value === "string" ? value.replace(/px$/, "") : String(value), 10);

/** How a property of a style becomes one of a format. What it does not know it leaves alone. */
type Reader = (format: TextFormat, value: unknown) => void;
const inPixels =
  (key: NumberKey): Reader =>
  (format, value) =>
    format.__setNumber(key, pixels(value));
const readers: Readonly<Record<string, Reader>> = {
  textAlign(format, value) {
    format.align = String(value);
  },
  fontSize(format, value) {
    const size = pixels(value);
    if (size > 0) format.size = size;
  },
  textDecoration(format, value) {
    if (value === "none" || value === "underline") format.underline = value === "underline";
  },
  marginLeft: inPixels("leftMargin"),
  marginRight: inPixels("rightMargin"),
  leading: inPixels("leading"),
  kerning(format, value) {
    const flag = ["false", "true"].indexOf(String(value));
    format.__setNumber("kerning", flag < 0 ? pixels(value) : flag);
  },
  letterSpacing(format, value) {
    format.__setNumber("letterSpacing", Number.parseFloat(String(value)));
  },
  fontFamily(format, value) {
    format.font = String(value);
  },
  display(format, value) {
    format.display = String(value);
  },
  fontWeight(format, value) {
    if (value === "bold" || value === "normal") format.bold = value === "bold";
  },
  fontStyle(format, value) {
    if (value === "italic" || value === "normal") format.italic = value === "italic";
  },
  textIndent: inPixels("indent"),
  color(format, value) {
    const digits = String(value).replace("#", "");
    format.color = Number(digits.startsWith("0x") ? digits : `0x${digits}`) || 0;
  },
};

/** Styles for the markup of text fields, by the names of its tags. */
export class StyleSheet extends EventDispatcher {
  _css!: Map<string, Style | null>;
  _styles!: Map<string, TextFormat | null>;

  static {
    register(StyleSheet, "zovir.text::StyleSheet");
  }

  constructor() {
    super();
    this.clear();
  }

  /** Names made of digits are numbers. */
  get styleNames(): (string | number)[] {
    return Array.from(this._css.keys(), (name) => (/^\d+$/.test(name) ? Number(name) : name));
  }

  /** A copy; null when there is none. */
  getStyle(styleName: string): Style | null {
    const style = this._css.get(String(styleName).toLowerCase());
    return style ? { ...style } : null;
  }

  /** Null takes the style away. */
  setStyle(styleName: string, styleObject: Style | null): void {
    const name = String(styleName).toLowerCase();
    if (styleObject === null) {
      this._css.delete(name);
      this._styles.delete(name);
      return;
    }
    const style = typeof styleObject === "object" ? { ...styleObject } : null;
    this._css.set(name, style);
    this._styles.set(name, this.transform(style));
  }

  clear(): void {
    this._css = new Map();
    this._styles = new Map();
  }

  /** Says nothing about the letter spacing but that it is 0, unless the style has one. */
  transform(style: Style | null): TextFormat | null {
    if (!style) return null;
    const format = new TextFormat();
    for (const [key, read] of Object.entries(readers)) {
      const value =
        style[key] ?? style[key.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)];
      if (value !== undefined && value !== null) read(format, value);
    }
    return format;
  }

  /** Rules that hold for some media only, and fonts, are passed over. */
  parseCSS(cssText: string): void {
    for (const { selector, type, rules } of parseCSS(String(cssText))) {
      if (!rules || type) continue;
      const style: Style = Object.create(null);
      for (const { key, value } of rules) if (key) style[key] = value.replace(/^"|"$/g, "");
      this.setStyle(selector, style);
    }
  }

  __getTextFormat(name: string): TextFormat | null {
    return this._styles.get(name.toLowerCase()) ?? null;
  }
}
