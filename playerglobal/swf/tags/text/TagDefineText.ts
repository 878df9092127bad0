/*
 * Reads, writes, copies and lists blocks of static text. A block is an id, bounds, a matrix and a
 * run of text records, whose glyph entries are packed in two bit widths that stand once ahead of
 * all records. Each record is read and written with the one before it at hand, so their order
 * matters. TagDefineText2 inherits all of this and differs in its type, its registered level and
 * the indent of its listing.
 */
import type { uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import type { SWFMatrix } from "../../data/SWFMatrix";
import type { SWFRectangle } from "../../data/SWFRectangle";
import type { SWFTextRecord } from "../../data/SWFTextRecord";
import { IDefinitionTag } from "../../ITag";
import type { SWFData } from "../../SWFData";
import { listText } from "../../Tag";
import { registerTag, TagBase } from "../../TagBase";

const TWIPS = 20;

/** Text that stays as it is, as glyphs at their places. */
export class TagDefineText extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineText;

  characterId: uint = 0;
  /**
   * Bounds and matrix are unset until parse or clone fills them, so a tag made by hand needs both
   * before it is cloned or written.
   */
  textBounds!: SWFRectangle;
  textMatrix!: SWFMatrix;
  records: SWFTextRecord[] = [];

  static {
    registerTag(TagDefineText, "DefineText", 1, { implements: IDefinitionTag });
  }

  override parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.textBounds = data.readRECT();
    this.textMatrix = data.readMATRIX();
    const glyphBits = data.readUI8();
    const advanceBits = data.readUI8();
    let previous: SWFTextRecord | null = null;
    for (;;) {
      previous = data.readTEXTRECORD(glyphBits, advanceBits, previous, this.level);
      // The records have no count; a null from the reader marks the end of the list.
      if (previous === null) return;
      this.records.push(previous);
    }
  }

  clone(): this {
    // Built through the constructor of the object itself, so a TagDefineText2 gives a
    // TagDefineText2. Subclasses must therefore stay constructible without arguments.
    const copy = new (this.constructor as new () => this)();
    copy.characterId = this.characterId;
    copy.textBounds = this.textBounds.clone();
    copy.textMatrix = this.textMatrix.clone();
    copy.records = this.records.map((record) => record.clone());
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    const glyphs = this.records.flatMap(({ glyphEntries }) => glyphEntries);
    // Advances are measured in twentieths, the unit of the file: 1.25 becomes 25. Rounding keeps
    // them whole numbers.
    const advances = glyphs.map(({ advance }) => Math.round(advance * TWIPS));
    const indexes = glyphs.map(({ index }) => index);
    // The widths must hold the largest value of the whole tag, so the glyphs of all records are
    // gathered before anything is written.
    const glyphBits = content.calculateMaxBits(false, indexes);
    const advanceBits = content.calculateMaxBits(true, advances);
    content.writeUI16(this.characterId);
    content.writeRECT(this.textBounds);
    content.writeMATRIX(this.textMatrix);
    content.writeUI8(glyphBits);
    content.writeUI8(advanceBits);
    let previous: SWFTextRecord | null = null;
    for (const record of this.records) {
      content.writeTEXTRECORD(record, glyphBits, advanceBits, previous, this.level);
      previous = record;
    }
    // The zero byte ends the list of records, which is what lets parse stop.
    content.writeUI8(0);
  }

  protected override describe(indent: uint): string {
    const head = `ID: ${this.characterId}, Bounds: ${this.textBounds}, Matrix: ${this.textMatrix}`;
    const records = this.records.map((record) => record.toString(this._recordIndent(indent)));
    return head + listText("TextRecords", records, indent);
  }

  protected _recordIndent(indent: uint): uint {
    return indent + 4;
  }
}

/** Text with transparent colours. */
export class TagDefineText2 extends TagDefineText {
  static override readonly TYPE: uint = TagType.DefineText2;

  static {
    registerTag(TagDefineText2, "DefineText2", 3, { level: 2 });
  }

  protected override _recordIndent(_indent: uint): uint {
    // With an indent of 2 the parent class lists its records at 6, this one at 0.
    return 0;
  }
}
