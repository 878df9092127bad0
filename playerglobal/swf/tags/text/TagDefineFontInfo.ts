/*
 * Reads, writes and lists the tags that hold a font's name, its style flags and the character code
 * of each glyph. TagDefineFontInfo does the work in one fixed order: font id, name, flag byte,
 * language, codes. Its language steps do nothing, and TagDefineFontInfo2 fills them in by
 * overriding three hooks, so both kinds share one parse, one writeContent and one describe. The
 * wide flag sets the size of a code, so it has to be known before the first code is read.
 */
import type { uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { readFontName, writeFontName } from "./fontNames";

/**
 * One bit per property of the flag byte: a value of 5 means italic with wide codes (4 + 1). The
 * bits 64 and 128 are not kept, so they come out as zero when the tag is written.
 */
const InfoFlag = {
  WIDE_CODES: 1,
  BOLD: 2,
  ITALIC: 4,
  ANSI: 8,
  SHIFT_JIS: 16,
  SMALL_TEXT: 32,
} as const;

/** Name and characters of a font of the first kind. */
export class TagDefineFontInfo extends TagBase {
  static readonly TYPE: uint = TagType.DefineFontInfo;

  fontId: uint = 0;
  fontName = "";
  smallText = false;
  shiftJIS = false;
  ansi = false;
  italic = false;
  bold = false;
  wideCodes = false;
  langCode: uint = 0;
  /** How many bytes the language takes in the record. */
  protected langCodeLength: uint = 0;
  protected _codeTable: uint[] = [];

  static {
    registerTag(TagDefineFontInfo, "DefineFontInfo", 1);
  }

  /** The character of each glyph. */
  get codeTable(): uint[] {
    return this._codeTable;
  }

  override parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.fontId = data.readUI16();
    this.fontName = readFontName(data);
    const flags = data.readUI8();
    this.smallText = (flags & InfoFlag.SMALL_TEXT) !== 0;
    this.shiftJIS = (flags & InfoFlag.SHIFT_JIS) !== 0;
    this.ansi = (flags & InfoFlag.ANSI) !== 0;
    this.italic = (flags & InfoFlag.ITALIC) !== 0;
    this.bold = (flags & InfoFlag.BOLD) !== 0;
    this.wideCodes = (flags & InfoFlag.WIDE_CODES) !== 0;
    this.parseLangCode(data);
    const size = this.wideCodes ? 2 : 1;
    // The codes have no count of their own and fill the rest of the record. With wide codes and 5
    // bytes left, two codes are read and the odd byte stays unread. Codes are appended, so parse
    // expects a fresh tag.
    while (data.position + size <= end) {
      this._codeTable.push(this.wideCodes ? data.readUI16() : data.readUI8());
    }
  }

  protected parseLangCode(_data: SWFData): void {}

  protected publishLangCode(_content: SWFData): void {}

  protected _languageText(): string {
    return "";
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.fontId);
    writeFontName(content, this.fontName);
    content.writeUI8(
      (this.smallText ? InfoFlag.SMALL_TEXT : 0) |
        (this.shiftJIS ? InfoFlag.SHIFT_JIS : 0) |
        (this.ansi ? InfoFlag.ANSI : 0) |
        (this.italic ? InfoFlag.ITALIC : 0) |
        (this.bold ? InfoFlag.BOLD : 0) |
        (this.wideCodes ? InfoFlag.WIDE_CODES : 0),
    );
    this.publishLangCode(content);
    for (const code of this._codeTable) {
      if (this.wideCodes) content.writeUI16(code);
      else content.writeUI8(code);
    }
  }

  protected override describe(): string {
    return [
      `FontID: ${this.fontId}`,
      `FontName: ${this.fontName}`,
      `Italic: ${this.italic}`,
      `Bold: ${this.bold}${this._languageText()}`,
      `Codes: ${this._codeTable.length}`,
    ].join(", ");
  }
}

export class TagDefineFontInfo2 extends TagDefineFontInfo {
  static override readonly TYPE: uint = TagType.DefineFontInfo2;

  static {
    registerTag(TagDefineFontInfo2, "DefineFontInfo2", 6, { level: 2 });
  }

  protected override parseLangCode(data: SWFData): void {
    this.langCode = data.readUI8();
    this.langCodeLength = 1;
  }

  protected override publishLangCode(content: SWFData): void {
    content.writeUI8(this.langCode);
  }

  protected override _languageText(): string {
    // Starts with a comma because describe() puts it straight behind the Bold entry.
    return `, LanguageCode: ${this.langCode}`;
  }
}
