/*
 * Reads markup in one pass and yields plain text plus ranges that tell which format holds where.
 * parse first turns line breaks into a form the parser knows, then _run walks the tags, adding the
 * text between them under the formats of all elements open at that point. Opening tags push an
 * element with its own format onto _open, and closing tags take it off and may add a line break.
 * Text and ranges grow together, so the order of these steps fixes the positions in the ranges.
 */
import { logError } from "../../kernel/log";
import { register } from "../../kernel/register";
import { Capabilities } from "../../services/Capabilities";
import { TextRange } from "../field/TextRange";
import type { StyleSheet } from "../StyleSheet";
import { type NumberKey, TextFormat } from "../TextFormat";
import { decodeEntities } from "./entities";

/** A comment, or a tag: its slash, its name and its attributes. Any other "<" is text. */
const TAG = /<!--.*?(?:-->|$)|<(\/?)([a-z_][\w:-]*)((?:"[^"]*"|'[^']*'|[^"'<>])*)>/gis;
/**
 * The value must be quoted and not empty; otherwise there is no match and the attribute counts as
 * absent.
 */
const ATTRIBUTE = /([\w-]+)\s*=\s*(?:"([^"]+)"|'([^']+)')/g;
const BREAK = /<s?br\s*\/?>/gi;
/** Stands for a line break, which ends a paragraph as the tag does. */
const PARAGRAPH = "_p_";

const BULLET = "      \u2022     ";
/** Tags without an end. */
const VOID_TAGS = new Set(["img", "br", "sbr", "hr"]);
const KNOWN_TAGS = new Set("a b br font img i li p span textformat".split(" ").concat(PARAGRAPH));

type Read = (format: TextFormat, value: string, outer: TextFormat) => void;

/**
 * A leading sign makes the size relative to the text around the tag: "+2" within size 20 gives 22,
 * while "2" gives 2.
 */
const readSize: Read = (format, value, outer) => {
  const size = Number.parseInt(value, 10);
  format.__setNumber("size", /^[+-]/.test(value) ? (outer.size ?? 0) + size : size);
};
const number =
  (key: NumberKey): Read =>
  (format, value) =>
    format.__setNumber(key, Number.parseInt(value, 10));
const align: Record<string, Read> = {
  align(format, value) {
    format.align = value.toLowerCase();
  },
};

/** By tag: what it says by itself, and the attributes that it has. */
const tags: Readonly<Record<string, { set?: Partial<TextFormat>; read?: Record<string, Read> }>> = {
  __proto__: null as never,
  a: {
    read: {
      href(format, value) {
        format.url = value;
      },
    },
  },
  p: { read: align },
  [PARAGRAPH]: { read: align },
  b: { set: { bold: true } },
  u: { set: { underline: true } },
  i: { set: { italic: true } },
  em: { set: { italic: true } },
  font: {
    read: {
      face(format, value) {
        format.font = value;
      },
      color(format, value) {
        // Colours by name are ignored, so "red" leaves the colour unset; a "#" without hex digits
        // after it gives 0.
        if (value.startsWith("#")) format.color = Number.parseInt(value.slice(1), 16) || 0;
      },
      size: readSize,
      letterspacing: number("letterSpacing"),
    },
  },
  textformat: {
    read: {
      blockindent: number("blockIndent"),
      indent: number("indent"),
      leading: number("leading"),
      leftmargin: number("leftMargin"),
      rightmargin: number("rightMargin"),
      letterspacing: number("letterSpacing"),
      tabstops(format, value) {
        const stops = value.split(" ").map((stop) => Number.parseInt(stop, 10));
        // Words among the stops are dropped: "10 x 20" gives 10 and 20.
        format.tabStops = stops.filter((stop) => !Number.isNaN(stop));
      },
    },
  },
};

/** An element that is open, with what it says about the text in it. */
interface OpenElement {
  readonly name: string;
  readonly format: TextFormat;
}

/** Turns the markup of text fields into text and ranges with formats. Nothing in it is an error. */
export class HTMLParser {
  private _text = "";
  /**
   * Outermost first, which lets inner formats override outer ones in _current.
   */
  private readonly _open: OpenElement[] = [];
  /**
   * False right after a closing tag has added a line break, so that a bullet does not add a second
   * one.
   */
  private _endsWithText = true;

  static {
    register(HTMLParser, "zovir.__native.format.html::HTMLParser", { plain: true });
  }

  /** Answers the text, and fills the list of ranges. */
  static parse(
    html: string,
    styleSheet: StyleSheet | null,
    base: TextFormat,
    ranges: TextRange[],
    multiline: boolean,
    condenseWhite: boolean,
    useColors = true,
  ): string {
    // The order matters: condensing removes the line breaks of the source before BREAK tags become
    // new ones, so "<br>" survives it. Each break left over then becomes an empty PARAGRAPH
    // element.
    const source = (condenseWhite ? html.replace(/[\r\n]/g, "") : html)
      .replace(BREAK, multiline ? "\n" : "")
      .replace(/[\r\n]/g, `<${PARAGRAPH}></${PARAGRAPH}>`);
    // The list belongs to the caller, so it is emptied in place and not replaced.
    ranges.length = 0;
    const parser = new HTMLParser(styleSheet, base, ranges, multiline, useColors);
    return parser._run(source);
  }

  private constructor(
    private readonly _styleSheet: StyleSheet | null,
    private readonly _base: TextFormat,
    private readonly _ranges: TextRange[],
    private readonly _multiline: boolean,
    private readonly _useColors: boolean,
  ) {}

  private _run(source: string): string {
    let end = 0;
    for (const tag of source.matchAll(TAG)) {
      this._addText(source.slice(end, tag.index));
      end = tag.index + tag[0].length;
      const [, slash, name, attributes] = tag;
      // A comment matches without a name; its text is skipped because end has already moved past
      // it.
      if (name === undefined) continue;
      if (slash === "") this._openTag(name.toLowerCase(), attributes);
      else this._closeTag(name.toLowerCase());
    }
    this._addText(source.slice(end));
    // Callers get at least one range: empty markup gives an empty one from 0 to 0 that still
    // carries the base format.
    if (this._ranges.length === 0) this._ranges.push(new TextRange(this._current(), 0, 0));
    return this._text;
  }

  /** What the open elements say together: an element may end before those inside of it. */
  private _current(): TextFormat {
    // Works on a copy, so neither the base nor a range made earlier changes with it.
    const format = this._base.__clone();
    for (const element of this._open) TextFormat.__assign(format, element.format);
    return format;
  }

  private _addText(markup: string): void {
    // Between adjacent tags there is no text, and _endsWithText must keep what the last tag set.
    if (markup === "") return;
    this._add(decodeEntities(markup), this._current());
    this._endsWithText = true;
  }

  private _add(text: string, format: TextFormat): void {
    const start = this._text.length;
    this._text += text;
    this._ranges.push(new TextRange(format, start, this._text.length));
  }

  private _openTag(name: string, attributes: string): void {
    const format = new TextFormat();
    format.letterSpacing = null;
    const { set, read } = tags[name] ?? {};
    Object.assign(format, set);
    if (read !== undefined && attributes !== "") {
      // Taken before this element is pushed, so a relative size builds on the surrounding text.
      const outer = this._current();
      for (const [, key, inDouble, inSingle] of attributes.matchAll(ATTRIBUTE)) {
        const attribute = key.toLowerCase();
        if (attribute === "color" && !this._useColors) continue;
        if (Object.hasOwn(read, attribute)) {
          read[attribute](format, decodeEntities(inDouble ?? inSingle), outer);
        }
      }
    }
    // The style sheet is applied after the attributes and so has the last word on what it sets.
    const style = this._styleSheet?.__getTextFormat(name === PARAGRAPH ? "p" : name);
    if (style) TextFormat.__assign(format, style);
    // The bullet comes before the push, so it takes the surrounding format and not that of the
    // "li" itself.
    if (name === "li" && this._multiline) this._addBullet();
    // Void tags have no end that would remove them, so they would otherwise stay open to the end
    // of the text.
    if (!VOID_TAGS.has(name)) this._open.push({ name, format });
  }

  private _addBullet(): void {
    if (this._ranges.length > 0 && this._endsWithText) this._text += "\n";
    const format = this._current();
    format.font = Capabilities.systemFontFamily;
    this._add(BULLET, format);
    this._endsWithText = true;
  }

  private _closeTag(name: string): void {
    // Searches from the inside out and need not hit the innermost element: in "<b>a<i>b</b>c</i>"
    // the "b" closes while the "i" stays open for "c".
    const index = this._open.findLastIndex((element) => element.name === name);
    if (index < 0) {
      logError(`Invalid HTML, unexpected closing tag ignored: ${name}`);
      return;
    }
    const format = this._current();
    // A "p" breaks the line only in a multiline field that already has a range. PARAGRAPH breaks
    // it in any field, which is how breaks of the source survive in a field of one line.
    const isParagraph = name === "p" && this._multiline && this._ranges.length > 0;
    if (isParagraph || name === PARAGRAPH) this._add("\n", format);
    else if ((name === "li" && this._multiline) || this._isStyledBlock(name)) this._text += "\n";
    else {
      this._open.splice(index, 1);
      return;
    }
    this._endsWithText = false;
    this._open.splice(index, 1);
  }

  /** Tags of the program's own, which its style sheet knows, stand in lines of their own. */
  private _isStyledBlock(name: string): boolean {
    return !KNOWN_TAGS.has(name) && !!this._styleSheet?.__getTextFormat(name);
  }
}
