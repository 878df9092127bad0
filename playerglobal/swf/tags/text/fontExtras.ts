import type { uint } from "../../../kernel/numbers";
import { CSMTableHint } from "../../consts/media";
import { TagType } from "../../consts/TagType";
import type { SWFZoneRecord } from "../../data/SWFZoneRecord";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";

export class TagDefineFontName extends TagBase {
  static readonly TYPE: uint = TagType.DefineFontName;

  fontId: uint = 0;
  fontName: string | null = null;
  fontCopyright: string | null = null;

  static {
    registerTag(TagDefineFontName, "DefineFontName", 9);
  }

  override parse(data: SWFData): void {
    this.fontId = data.readUI16();
    this.fontName = data.readString();
    this.fontCopyright = data.readString();
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.fontId);
    content.writeString(this.fontName ?? "");
    content.writeString(this.fontCopyright ?? "");
  }

  protected override describe(): string {
    const { fontId, fontName, fontCopyright } = this;
    return `FontID: ${fontId}, Name: ${fontName}, Copyright: ${fontCopyright}`;
  }
}

/** Where the strokes of each glyph lie. */
export class TagDefineFontAlignZones extends TagBase {
  static readonly TYPE: uint = TagType.DefineFontAlignZones;

  fontId: uint = 0;
  csmTableHint: uint = 0;
  protected _zoneTable: SWFZoneRecord[] = [];

  static {
    registerTag(TagDefineFontAlignZones, "DefineFontAlignZones", 8);
  }

  get zoneTable(): SWFZoneRecord[] {
    return this._zoneTable;
  }

  override parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.fontId = data.readUI16();
    // The hint sits in the top two bits: a byte of 128 gives 2. The lower six bits are dropped
    // here and written as zero, so the hint has to stay within 0 to 3.
    this.csmTableHint = data.readUI8() >> 6;
    // Zone records have no count in front; they run to the end of the tag, which is why the length
    // is needed. They are appended to the table.
    while (data.position < end) this._zoneTable.push(data.readZONERECORD());
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.fontId);
    content.writeUI8(this.csmTableHint << 6);
    for (const record of this._zoneTable) content.writeZONERECORD(record);
  }

  protected override describe(indent: uint): string {
    const start = `\n${" ".repeat(indent + 2)}`;
    const hint = CSMTableHint.toString(this.csmTableHint);
    const lines = this._zoneTable.map((zone, i) => `${start}[${i}] ${zone.toString(indent + 2)}`);
    const head = `FontID: ${this.fontId}, CSMTableHint: ${hint}, Records: ${lines.length}`;
    // Joined with nothing between them, since each line already begins with its own line break.
    return head + lines.join("");
  }
}

/** How the edges of a text are to be smoothed. */
export class TagCSMTextSettings extends TagBase {
  static readonly TYPE: uint = TagType.CSMTextSettings;

  textId: uint = 0;
  useZovirType: uint = 0;
  gridFit: uint = 0;
  /**
   * NaN shows that no value has been read or set yet, which 0 could not tell apart from a real
   * setting.
   */
  thickness = Number.NaN;
  sharpness = Number.NaN;

  static {
    registerTag(TagCSMTextSettings, "CSMTextSettings", 8);
  }

  override parse(data: SWFData): void {
    this.textId = data.readUI16();
    const flags = data.readUI8();
    this.useZovirType = flags >> 6;
    // The type takes bits 6 and 7, the grid fit bits 3 to 5. A byte of 80 gives type 1 (80 >> 6)
    // and grid fit 2 (10 & 7).
    this.gridFit = (flags >> 3) & 7;
    this.thickness = data.readFLOAT();
    this.sharpness = data.readFLOAT();
    // The last byte is passed over, and writeContent puts a zero in its place.
    data.skipBytes(1);
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.textId);
    content.writeUI8(((this.useZovirType & 3) << 6) | ((this.gridFit & 7) << 3));
    content.writeFLOAT(this.thickness);
    content.writeFLOAT(this.sharpness);
    content.writeUI8(0);
  }

  protected override describe(): string {
    return [
      `TextID: ${this.textId}`,
      `UseZovirType: ${this.useZovirType}`,
      `GridFit: ${this.gridFit}`,
      `Thickness: ${this.thickness}`,
      `Sharpness: ${this.sharpness}`,
    ].join(", ");
  }
}
