/*
 * Turns a text tag into a list of placed glyphs that the static text shows. constructFromTag binds
 * the object to its file, and glyphsOf then walks the tag's records with a pen, looking up each
 * record's font in that file. Every glyph carries its format, character code and position, and the
 * plain text is put together from the same codes. When the object leaves the file, glyphs and
 * bounds are dropped.
 */
import { register } from "../../kernel/register";
import { FontLookup, FontPosture, FontWeight } from "../../text/engine/constants";
import { ElementFormat } from "../../text/engine/ElementFormat";
import { FontDescription } from "../../text/engine/FontDescription";
import { StaticText } from "../../text/StaticText";
import { StaticTextGlyph } from "../../text/StaticTextInternal";
import { HAS_X_OFFSET, HAS_Y_OFFSET, type SWFTextRecord } from "../data/SWFTextRecord";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";
import type { Definition } from "../symbolFactory";
import { TagDefineFont2 } from "../tags/text/TagDefineFont2";
import { TagDefineText } from "../tags/text/TagDefineText";
import { bindToFile, leaveFile } from "./definitions";
import type { SymbolObject } from "./SymbolObject";

/** A text of a SWF file whose glyphs have their places. */
export class StaticTextSymbol extends StaticText implements SymbolObject {
  __tag!: TagDefineText | null;
  __data!: SWFTimelineContainer | null;

  static {
    const fields = StaticTextSymbol.prototype;
    fields.__tag = null;
    fields.__data = null;
    register(StaticTextSymbol, "zovir.__native.format.swf.instance::StaticText");
  }

  constructor(...definitions: readonly unknown[]) {
    super();
    this.constructFromTag(...definitions);
  }

  override __isFromFile(): boolean {
    return true;
  }

  presetTag(definition: Definition | null): void {
    if (definition instanceof TagDefineText) this.__tag = definition;
  }

  constructFromTag(...definitions: readonly unknown[]): void {
    if (this.__data !== null) return;
    const tag = definitions.find((each) => each instanceof TagDefineText) ?? this.__tag;
    if (tag === null) return;
    bindToFile(this, tag);
    const internal = this.__internal;
    // Fonts are found through the file, so a tag without a root yields no glyphs and an empty
    // text.
    const glyphs = tag.root === null ? [] : glyphsOf(tag, tag.root);
    internal.__glyphs = glyphs;
    internal.__text = String.fromCharCode(...glyphs.map(({ charCode }) => charCode));
    internal.__bounds = tag.textBounds;
  }

  override __stopAllMovieClips(unload: boolean, swfUID: number): void {
    if (leaveFile(this, swfUID)) {
      this.__internal.__glyphs = [];
      this.__internal.__bounds = null;
    }
    super.__stopAllMovieClips(unload, swfUID);
  }
}

/** Of the text's matrix only the translation counts. What a record leaves out goes on from before. */
function glyphsOf(
  { records, textMatrix, level }: TagDefineText,
  file: SWFTimelineContainer,
): StaticTextGlyph[] {
  const glyphs: StaticTextGlyph[] = [];
  const pen = { x: textMatrix.tx, y: textMatrix.ty };
  for (const record of records) {
    // Offsets count from the text's origin, not from the pen. With tx 100 and xOffset 40 the
    // record starts at 140, wherever the last one ended; after an advance of 12 its second glyph
    // stands at 152.
    if (record.styles & HAS_X_OFFSET) pen.x = textMatrix.tx + record.xOffset;
    if (record.styles & HAS_Y_OFFSET) pen.y = textMatrix.ty + record.yOffset;
    const font = file.getDefinitionTag(record.fontId);
    // The record's glyphs are left out and their advances do not move the pen, but its offsets
    // above have already done so for the records that follow.
    if (!(font instanceof TagDefineFont2)) continue;
    const format = formatOf(record, font, file.getHash(), level);
    for (const { index, advance } of record.glyphEntries) {
      // The index is a place in the font, not a character; codeTable gives the character code that
      // __text is made of.
      glyphs.push(new StaticTextGlyph(format, font.codeTable[index], pen.x, pen.y));
      pen.x += advance;
    }
  }
  return glyphs;
}

/** One for all glyphs of a record, so that their font is looked up once. */
function formatOf(
  { textHeight, textColor }: SWFTextRecord,
  { fontName, characterId }: TagDefineFont2,
  hash: string | null,
  level: number,
): ElementFormat {
  const description = new FontDescription(
    fontName,
    FontWeight.NORMAL,
    FontPosture.NORMAL,
    FontLookup.EMBEDDED_CFF,
  );
  description.__setCharacterId(characterId, hash);
  // Below level 2 the colour counts as opaque. Otherwise its top byte is the alpha: 0x80ff0000
  // gives 128 / 255, about 0.5, with 0xff0000 as the colour. The unsigned shift keeps values from
  // 0x80 up from turning negative.
  const alpha = level < 2 ? 1 : (textColor >>> 24) / 255;
  return new ElementFormat(description, textHeight, textColor & 0xffffff, alpha);
}
