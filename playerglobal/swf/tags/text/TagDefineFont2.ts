/*
 * Reads and writes fonts that carry their name, character codes, outlines and, optionally,
 * measures. parse takes the codes and measures at once but keeps the outlines as raw bytes, which
 * glyphShapeTable turns into shapes when first asked. writeContent puts those bytes back untouched
 * if nobody asked, and otherwise builds a new table of offsets from the shapes. The tables run in
 * parallel: entry i of the codes, outlines, advances and bounds belongs to glyph i.
 */
import type { int, uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import { SWFKerningRecord } from "../../data/SWFKerningRecord";
import type { SWFRectangle } from "../../data/SWFRectangle";
import { SWFShape } from "../../data/SWFShape";
import { SWFData } from "../../SWFData";
import { registerTag } from "../../TagBase";
import { readFontName, writeFontName } from "./fontNames";
import { publishGlyphs, TagDefineFont } from "./TagDefineFont";

const FontFlag = {
  BOLD: 0x01,
  ITALIC: 0x02,
  WIDE_CODES: 0x04,
  WIDE_OFFSETS: 0x08,
  ANSI: 0x10,
  SMALL_TEXT: 0x20,
  SHIFT_JIS: 0x40,
  HAS_LAYOUT: 0x80,
} as const;

/**
 * The greatest offset that fits into the 16 bits of a short entry.
 */
const LARGEST_SHORT_OFFSET = 0xffff;

/** A font with its name, its characters and their measures. */
export class TagDefineFont2 extends TagDefineFont {
  static override readonly TYPE: uint = TagType.DefineFont2;

  hasLayout = false;
  shiftJIS = false;
  smallText = false;
  ansi = false;
  wideOffsets = false;
  wideCodes = false;
  italic = false;
  bold = false;
  languageCode: uint = 0;
  /** As stored: some tools leave a zero character at its end. */
  fontName = "";
  ascent: uint = 0;
  descent: uint = 0;
  leading: int = 0;
  /** The character of each glyph. */
  protected _codeTable: uint[] = [];
  /** In the units of the outlines, by glyph. */
  protected _fontAdvanceTable: int[] = [];
  protected _fontBoundsTable: SWFRectangle[] = [];
  protected _fontKerningTable: SWFKerningRecord[] = [];
  /** The table of offsets with the outlines, as they stand in the file until they are asked for. */
  private _outlines: SWFData | null = null;

  static {
    registerTag(TagDefineFont2, "DefineFont2", 3, { level: 2 });
  }

  /**
   * The tag's own array, not a copy. Ask for glyphShapeTable before changing its length, since the
   * stored outlines are read and written by the number of codes they came with.
   */
  get codeTable(): uint[] {
    return this._codeTable;
  }

  get fontAdvanceTable(): int[] {
    return this._fontAdvanceTable;
  }

  get fontBoundsTable(): SWFRectangle[] {
    return this._fontBoundsTable;
  }

  get fontKerningTable(): SWFKerningRecord[] {
    return this._fontKerningTable;
  }

  override get glyphShapeTable(): SWFShape[] {
    // Without characters the bytes are kept, since they can still hold the offset to the codes,
    // which writeContent has to put back.
    if (this._outlines !== null && this._codeTable.length > 0) this._readOutlines(this._outlines);
    return this._glyphShapeTable;
  }

  override parse(data: SWFData, length: uint, _version: uint, _async = false): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    // Must come before the tables, as the flags set the width of offsets and codes.
    this._setFlags(data.readUI8());
    this.languageCode = data.readUI8();
    this.fontName = readFontName(data);
    const count = data.readUI16();
    // Fonts of the device have no glyphs, and their tags may end here.
    if (data.position >= end) return;
    const start = data.position;
    data.skipBytes(count * this._offsetSize());
    // After one offset for each glyph comes another that leads to the codes; all count from the
    // start of the table. With 3 glyphs and short offsets the table takes 4 * 2 = 8 bytes; if the
    // outlines take 60, the last entry is 68 and the codes begin at start + 68.
    const codes = start + this._readOffset(data);
    // Begins at the table, not at the first outline, so that the stored offsets serve as positions
    // in the window.
    this._outlines = data.window(start, codes);
    data.position = codes;
    for (let i = 0; i < count; i++) {
      this._codeTable.push(this.wideCodes ? data.readUI16() : data.readUI8());
    }
    if (this.hasLayout) this._readLayout(data, count);
  }

  protected override writeContent(content: SWFData, _version: uint): void {
    const count = this._codeTable.length;
    // Made first: long outlines change the flags.
    const outlines = this._outlines ?? this._publishOutlines();
    content.writeUI16(this.characterId);
    content.writeUI8(this._flags());
    content.writeUI8(this.languageCode);
    writeFontName(content, this.fontName);
    content.writeUI16(count);
    if (outlines) content.writeBytes(outlines);
    for (const code of this._codeTable) {
      if (this.wideCodes) content.writeUI16(code);
      else content.writeUI8(code);
    }
    if (this.hasLayout) this._writeLayout(content);
  }

  protected override describe(indent: uint, _flags: uint): string {
    return [
      `ID: ${this.characterId}`,
      `FontName: ${this.fontName}`,
      `Italic: ${this.italic}`,
      `Bold: ${this.bold}`,
      `Glyphs: ${this.glyphShapeTable.length}${this.toStringCommon(indent)}`,
    ].join(", ");
  }

  /**
   * Adds the measures below the glyphs. Since the inherited part asks for glyphShapeTable,
   * printing a font also makes its outlines be read.
   */
  protected override toStringCommon(indent: uint): string {
    const start = `\n${" ".repeat(indent + 2)}`;
    const { ascent, descent, leading } = this;
    const layout = `${start}Ascent: ${ascent}, Descent: ${descent}, Leading: ${leading}`;
    return super.toStringCommon(indent) + (this.hasLayout ? layout : "");
  }

  /**
   * The eight flags cover the whole byte, so _flags gives back what was read here: 0x85 sets
   * hasLayout, wideCodes and bold, and becomes 0x85 again.
   */
  private _setFlags(flags: uint): void {
    this.hasLayout = (flags & FontFlag.HAS_LAYOUT) !== 0;
    this.shiftJIS = (flags & FontFlag.SHIFT_JIS) !== 0;
    this.smallText = (flags & FontFlag.SMALL_TEXT) !== 0;
    this.ansi = (flags & FontFlag.ANSI) !== 0;
    this.wideOffsets = (flags & FontFlag.WIDE_OFFSETS) !== 0;
    this.wideCodes = (flags & FontFlag.WIDE_CODES) !== 0;
    this.italic = (flags & FontFlag.ITALIC) !== 0;
    this.bold = (flags & FontFlag.BOLD) !== 0;
  }

  private _flags(): uint {
    return (
      (this.hasLayout ? FontFlag.HAS_LAYOUT : 0) |
      (this.shiftJIS ? FontFlag.SHIFT_JIS : 0) |
      (this.smallText ? FontFlag.SMALL_TEXT : 0) |
      (this.ansi ? FontFlag.ANSI : 0) |
      (this.wideOffsets ? FontFlag.WIDE_OFFSETS : 0) |
      (this.wideCodes ? FontFlag.WIDE_CODES : 0) |
      (this.italic ? FontFlag.ITALIC : 0) |
      (this.bold ? FontFlag.BOLD : 0)
    );
  }

  private _offsetSize(): number {
    return this.wideOffsets ? 4 : 2;
  }

  private _readOffset(data: SWFData): uint {
    return this.wideOffsets ? data.readUI32() : data.readUI16();
  }

  /** Every character needs an outline, were it an empty one. */
  private _publishOutlines(): SWFData | null {
    // A font with neither characters nor layout ends after its count, where parse stops too. With
    // a layout even an empty table needs its one entry, because parse reads it before the
    // measures.
    if (this._codeTable.length === 0 && !this.hasLayout) return null;
    const shapes = this._codeTable.map((_, i) => this._glyphShapeTable[i] ?? new SWFShape());
    const { offsets, outlines } = publishGlyphs(shapes);
    // One more than the glyphs, for the offset of the codes.
    const entries = shapes.length + 1;
    // The sum is the last and greatest offset if entries are short. With 100 glyphs the table
    // takes 202 bytes, so outlines of 65333 bytes still fit and 65334 do not. The flag is only
    // ever raised here, never cleared.
    if (2 * entries + outlines.length > LARGEST_SHORT_OFFSET) this.wideOffsets = true;
    const data = new SWFData();
    for (const offset of [...offsets, outlines.length]) {
      // Moves an offset within the outlines to one from the start of the table. Two outlines of 10
      // and 15 bytes with short entries give 6, 16 and, for the codes, 31.
      const fromTable = entries * this._offsetSize() + offset;
      if (this.wideOffsets) data.writeUI32(fromTable);
      else data.writeUI16(fromTable);
    }
    data.writeBytes(outlines);
    return data;
  }

  private _readOutlines(data: SWFData): void {
    const glyphs = this._codeTable.map((_, index) => {
      // Goes to the entry of the glyph first, then to where that entry points.
      data.position = index * this._offsetSize();
      data.position = this._readOffset(data);
      return new SWFShape(data, 1, this.unitDivisor);
    });
    this._glyphShapeTable = glyphs;
    // Dropped only once all shapes are made: if one of them throws, the bytes remain for another
    // try. From here on writeContent builds the outlines anew.
    this._outlines = null;
  }

  private _readLayout(data: SWFData, count: uint): void {
    this.ascent = data.readUI16();
    this.descent = data.readUI16();
    this.leading = data.readSI16();
    // The tables lie one after the other, not mixed by glyph. They are appended to, so parse
    // expects a new tag.
    for (let i = 0; i < count; i++) this._fontAdvanceTable.push(data.readSI16());
    for (let i = 0; i < count; i++) this._fontBoundsTable.push(data.readRECT());
    for (let left = data.readUI16(); left > 0; left--) {
      this._fontKerningTable.push(new SWFKerningRecord(data, this.wideCodes));
    }
  }

  private _writeLayout(content: SWFData): void {
    content.writeUI16(this.ascent);
    content.writeUI16(this.descent);
    content.writeSI16(this.leading);
    // No count is written for advances and bounds: readers go by the number of glyphs, so both
    // must be as long as _codeTable. Only the kerning records have their own count.
    for (const advance of this._fontAdvanceTable) content.writeSI16(advance);
    for (const bounds of this._fontBoundsTable) content.writeRECT(bounds);
    content.writeUI16(this._fontKerningTable.length);
    for (const record of this._fontKerningTable) record.publish(content, this.wideCodes);
  }
}

/** Its outlines are twenty times finer. */
export class TagDefineFont3 extends TagDefineFont2 {
  static override readonly TYPE: uint = TagType.DefineFont3;

  static {
    registerTag(TagDefineFont3, "DefineFont3", 8, { level: 2 });
  }

  /**
   * Reaches the shapes through _readOutlines. The advances, ascent, descent and leading are not
   * divided and stay in the units of the file.
   */
  protected override get unitDivisor(): number {
    return 20;
  }
}
