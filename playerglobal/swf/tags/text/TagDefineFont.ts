import { Error } from "../../../kernel/errors/Error";
import type { uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import type { SWFShape } from "../../data/SWFShape";
import type { IShapeExporter } from "../../exporters/IShapeExporter";
import { IDefinitionTag } from "../../ITag";
import { SWFData } from "../../SWFData";
import { registerTag } from "../../TagBase";
import { DeferredTag } from "../DeferredTag";

/**
 * A font as outlines. Text is never drawn from them: font tags tell which prepared font belongs to a
 * text, and which character each of its glyphs is.
 */
export class TagDefineFont extends DeferredTag {
  static readonly TYPE: uint = TagType.DefineFont;

  protected _glyphShapeTable: SWFShape[] = [];

  static {
    registerTag(TagDefineFont, "DefineFont", 1, { implements: IDefinitionTag });
  }

  /** Outlines by glyph; those of a font of this first kind are not read from files. */
  get glyphShapeTable(): SWFShape[] {
    return this._glyphShapeTable;
  }

  /** Sends the outline of a glyph to the exporter. */
  exportFont(exporter: IShapeExporter, glyphIndex: uint): void {
    const glyph = this.glyphShapeTable[glyphIndex];
    if (glyph === undefined) throw new Error(`The font has no outline of glyph ${glyphIndex}.`);
    glyph.exportShape(exporter);
    glyph.clearPaths();
  }

  /** Units of the outlines in a pixel, with the font at its nominal size. */
  protected get unitDivisor(): number {
    return 1;
  }

  protected override _isRead(): boolean {
    return this._glyphShapeTable.length > 0;
  }

  protected override _writeRest(content: SWFData): void {
    const { offsets, outlines } = publishGlyphs(this._glyphShapeTable);
    for (const offset of offsets) content.writeUI16(2 * offsets.length + offset);
    content.writeBytes(outlines);
  }

  protected override describe(indent: uint, _flags: uint): string {
    const count = this.glyphShapeTable.length;
    return `ID: ${this.characterId}, Glyphs: ${count}${this.toStringCommon(indent)}`;
  }

  protected toStringCommon(indent: uint): string {
    const start = `\n${" ".repeat(indent + 2)}`;
    const lines = this.glyphShapeTable.map(
      (glyph, index) => `${start}[${index}] GlyphShapes:${glyph.toString(indent + 4)}`,
    );
    return lines.join("");
  }
}

/** The outlines one after the other, and where each of them begins. */
export function publishGlyphs(glyphs: readonly SWFShape[]): {
  offsets: uint[];
  outlines: SWFData;
} {
  const outlines = new SWFData();
  const offsets = glyphs.map((glyph) => {
    const offset = outlines.length;
    outlines.writeSHAPE(glyph);
    return offset;
  });
  return { offsets, outlines };
}
