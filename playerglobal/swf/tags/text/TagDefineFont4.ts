/*
 * Carries a font whose outlines come as the bytes of a font file, which are passed on without
 * being looked into. parse reads the id, the flags and the name, and takes what is left of the
 * record as the font; writeContent puts them back in that order. hasFontData decides whether the
 * bytes are written, so it has to be set along with them.
 */
import type { uint } from "../../../kernel/numbers";
import { ByteArray } from "../../../language/ByteArray";
import { TagType } from "../../consts/TagType";
import { IDefinitionTag } from "../../ITag";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { copyBytes, takeBytes } from "../byteViews";

const BOLD = 1;
const ITALIC = 2;
const HAS_FONT_DATA = 4;

/** A font as a font file. */
export class TagDefineFont4 extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineFont4;

  characterId: uint = 0;
  hasFontData = false;
  italic = false;
  bold = false;
  fontName: string | null = null;
  protected _fontData = new ByteArray();

  static {
    registerTag(TagDefineFont4, "DefineFont4", 10, { implements: IDefinitionTag });
  }

  get fontData(): ByteArray {
    return this._fontData;
  }

  override parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    const flags = data.readUI8();
    this.hasFontData = (flags & HAS_FONT_DATA) !== 0;
    this.italic = (flags & ITALIC) !== 0;
    this.bold = (flags & BOLD) !== 0;
    this.fontName = data.readString();
    // The flag alone is not enough: if the record ends after the name, the font data stays empty.
    if (this.hasFontData && data.position < end) this._fontData = takeBytes(data, end);
  }

  /**
   * Copies field by field into a new tag, so a field added to the class has to be added here too.
   * The font data gets its own bytes.
   */
  clone(): TagDefineFont4 {
    const copy = new TagDefineFont4();
    copy.characterId = this.characterId;
    copy.hasFontData = this.hasFontData;
    copy.italic = this.italic;
    copy.bold = this.bold;
    copy.fontName = this.fontName;
    copy._fontData = copyBytes(this._fontData);
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.characterId);
    // Only the three known bits are written; others that were read come out as zero.
    content.writeUI8(
      (this.hasFontData ? HAS_FONT_DATA : 0) | (this.italic ? ITALIC : 0) | (this.bold ? BOLD : 0),
    );
    content.writeString(this.fontName ?? "");
    if (this.hasFontData) content.writeBytes(this._fontData);
  }

  protected override describe(): string {
    return [
      `ID: ${this.characterId}`,
      `FontName: ${this.fontName}`,
      `HasFontData: ${this.hasFontData}`,
      `Italic: ${this.italic}`,
      `Bold: ${this.bold}`,
    ].join(", ");
  }
}
