/*
 * Holds the definition of a text field and converts it from and to its record. Two flag bytes near
 * the front decide which of the optional fields follow, so parse and writeContent test the same
 * bits in the same order. The flags are not worked out from the fields: whoever sets a field must
 * also set its bit, or the value is not written. A copy made by clone can be changed without
 * touching the original's bounds.
 */
import type { int, uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import type { SWFRectangle } from "../../data/SWFRectangle";
import { IDefinitionTag } from "../../ITag";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";

/** Bits of `flags1`. */
export const EditText = {
  HAS_FONT: 0x01,
  HAS_MAX_LENGTH: 0x02,
  HAS_TEXT_COLOR: 0x04,
  READ_ONLY: 0x08,
  PASSWORD: 0x10,
  MULTILINE: 0x20,
  WORD_WRAP: 0x40,
  HAS_TEXT: 0x80,
} as const;

/** Bits of `flags2`. */
export const EditText2 = {
  USE_OUTLINES: 0x01,
  HTML: 0x02,
  WAS_STATIC: 0x04,
  BORDER: 0x08,
  NO_SELECT: 0x10,
  HAS_LAYOUT: 0x20,
  AUTO_SIZE: 0x40,
  HAS_FONT_CLASS: 0x80,
} as const;

/** A text field. Which of its fields hold something, the flags tell. */
export class TagDefineEditText extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineEditText;

  characterId: uint = 0;
  /**
   * Has no initial value: parse or the maker of the tag must set it before clone or writeContent
   * is called, as both use it unchecked.
   */
  bounds!: SWFRectangle;
  flags1: uint = 0;
  flags2: uint = 0;
  fontId: uint = 0;
  fontClass: string | null = null;
  /** This and the fields from the margins on are in twips. */
  fontHeight: uint = 0;
  /** ARGB. */
  textColor: uint = 0;
  maxLength: uint = 0;
  /** 0 left, 1 right, 2 centred, 3 justified. */
  align: uint = 0;
  leftMargin: uint = 0;
  rightMargin: uint = 0;
  indent: int = 0;
  leading: int = 0;
  variableName: string | null = null;
  initialText: string | null = null;
  /** The font made of `fontClass`, which the first field of the tag leaves here for the others. */
  fontClassIns: object | null = null;

  static {
    registerTag(TagDefineEditText, "DefineEditText", 4, { implements: IDefinitionTag });
  }

  /**
   * With flags1 = 0x85 and flags2 = 0, for example, the bits 0x01, 0x04 and 0x80 are set. After
   * the flags come the font id, the height, the colour, the variable name and the text; maxLength
   * and the layout keep their zeros.
   */
  override parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.bounds = data.readRECT();
    this.flags1 = data.readUI8();
    this.flags2 = data.readUI8();
    if (this.flags1 & EditText.HAS_FONT) this.fontId = data.readUI16();
    if (this.flags2 & EditText2.HAS_FONT_CLASS) this.fontClass = data.readString();
    if (this._hasFontHeight()) this.fontHeight = data.readUI16();
    if (this.flags1 & EditText.HAS_TEXT_COLOR) this.textColor = data.readRGBA();
    if (this.flags1 & EditText.HAS_MAX_LENGTH) this.maxLength = data.readUI16();
    if (this.flags2 & EditText2.HAS_LAYOUT) {
      this.align = data.readUI8();
      this.leftMargin = data.readUI16();
      this.rightMargin = data.readUI16();
      this.indent = data.readSI16();
      this.leading = data.readSI16();
    }
    // Has no flag: the string is in the record even when the field has no variable, and is then
    // empty.
    this.variableName = data.readString();
    if (this.flags1 & EditText.HAS_TEXT) this.initialText = data.readString();
  }

  clone(): TagDefineEditText {
    // Object.assign copies references, so the lines below replace what the two tags must not
    // share: the bounds get an object of their own, and the copy starts without a root and without
    // a font instance.
    const copy = Object.assign(new TagDefineEditText(), this);
    copy.bounds = this.bounds.clone();
    copy.root = null;
    copy.fontClassIns = null;
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.characterId);
    content.writeRECT(this.bounds);
    content.writeUI8(this.flags1);
    content.writeUI8(this.flags2);
    if (this.flags1 & EditText.HAS_FONT) content.writeUI16(this.fontId);
    // The flag promises a string, so an empty one stands in for null; leaving it out would shift
    // the fields after it.
    if (this.flags2 & EditText2.HAS_FONT_CLASS) content.writeString(this.fontClass ?? "");
    if (this._hasFontHeight()) content.writeUI16(this.fontHeight);
    if (this.flags1 & EditText.HAS_TEXT_COLOR) content.writeRGBA(this.textColor);
    if (this.flags1 & EditText.HAS_MAX_LENGTH) content.writeUI16(this.maxLength);
    if (this.flags2 & EditText2.HAS_LAYOUT) {
      content.writeUI8(this.align);
      content.writeUI16(this.leftMargin);
      content.writeUI16(this.rightMargin);
      content.writeSI16(this.indent);
      content.writeSI16(this.leading);
    }
    content.writeString(this.variableName ?? "");
    if (this.flags1 & EditText.HAS_TEXT) content.writeString(this.initialText ?? "");
  }

  protected override describe(): string {
    // Gives 0 when the flag is missing, so a text set without its flag is not shown. An empty text
    // is left out by the test below.
    const text = this.flags1 & EditText.HAS_TEXT && this.initialText;
    const parts = [`ID: ${this.characterId}`];
    if (text) parts.push(`Text: ${text}`);
    if (this.variableName) parts.push(`VariableName: ${this.variableName}`);
    return [...parts, `Bounds: ${this.bounds}`].join(", ");
  }

  /**
   * The height belongs to either way of naming a font and is stored once, even if both bits are
   * set.
   */
  private _hasFontHeight(): boolean {
    return (
      (this.flags1 & EditText.HAS_FONT) !== 0 || (this.flags2 & EditText2.HAS_FONT_CLASS) !== 0
    );
  }
}
