/*
 * Builds font, static text and text field tags from plain descriptions. createFont fills parallel
 * tables, in which one index stands for the same character throughout; createText looks characters
 * up there through glyphOf and lays them out line by line. createEditText works on its own and
 * needs only the id of a font. Static text is positioned in pixels here, while the bounds of both
 * kinds of text are converted to twips.
 */
import { Error } from "../../../kernel/errors/Error";
import type { uint } from "../../../kernel/numbers";
import { SWFGlyphEntry } from "../../data/SWFGlyphEntry";
import { SWFMatrix } from "../../data/SWFMatrix";
import { SWFRectangle } from "../../data/SWFRectangle";
import { HAS_X_OFFSET, HAS_Y_OFFSET, SWFTextRecord } from "../../data/SWFTextRecord";
import { EditText, EditText2, TagDefineEditText } from "../text/TagDefineEditText";
import { TagDefineFont3 } from "../text/TagDefineFont2";
import { TagDefineText2 } from "../text/TagDefineText";
import { toTwips } from "./styles";

/** Units of `TagDefineFont3` in the height of the font. */
const FONT_UNITS = 20480;
/**
 * The SWF format stores the number of glyphs of a text record in one byte.
 */
const MOST_GLYPHS_IN_RECORD = 255;

export interface FontSource {
  readonly characterId: uint;
  /** The name under which the prepared font is registered, to the letter. */
  readonly name: string;
  readonly bold?: boolean;
  readonly italic?: boolean;
  /** Measures are parts of the font's height. */
  readonly ascent: number;
  readonly descent: number;
  /** The characters with their widths. */
  readonly advances: ReadonlyMap<string, number>;
}

/** A font that texts refer to; the outlines are left to the prepared font. */
export function createFont(source: FontSource): TagDefineFont3 {
  const tag = new TagDefineFont3();
  tag.characterId = source.characterId;
  tag.fontName = source.name;
  tag.bold = source.bold ?? false;
  tag.italic = source.italic ?? false;
  tag.hasLayout = true;
  tag.wideCodes = true;
  tag.ascent = Math.round(source.ascent * FONT_UNITS);
  tag.descent = Math.round(source.descent * FONT_UNITS);
  // The code table has to ascend by character code. Sorting before the loop keeps codes, advances
  // and bounds at matching indices. Only the first UTF-16 unit of a key counts, so keys should be
  // one unit long.
  const glyphs = [...source.advances].sort(([a], [b]) => a.charCodeAt(0) - b.charCodeAt(0));
  for (const [character, advance] of glyphs) {
    tag.codeTable.push(character.charCodeAt(0));
    tag.fontAdvanceTable.push(Math.round(advance * FONT_UNITS));
    // The bounds are left empty, but each glyph still needs its entry to keep the tables equally
    // long.
    tag.fontBoundsTable.push(SWFRectangle.create(0, 0, 0, 0));
  }
  return tag;
}

export interface TextSource {
  readonly characterId: uint;
  /**
   * The tag itself rather than its id, because the layout reads its code and advance tables.
   */
  readonly font: TagDefineFont3;
  /** Lines end with "\n". */
  readonly text: string;
  /** In whole pixels. */
  readonly size: uint;
  /** ARGB. */
  readonly color: uint;
  /** Between the baselines of lines, in pixels. */
  readonly lineHeight?: number;
}

/** Text that stays as it is. The first line's baseline starts at the origin. */
export function createText(source: TextSource): TagDefineText2 {
  const { font, size, lineHeight = size * 1.2 } = source;
  const tag = new TagDefineText2();
  tag.characterId = source.characterId;
  tag.textMatrix = new SWFMatrix();
  const lines = source.text.split("\n");
  let width = 0;
  // An empty line yields no record, yet its index still moves the following lines down.
  for (const [i, line] of lines.entries()) {
    const glyphs = Array.from(line, (character) => glyphOf(character, font, size));
    let x = 0;
    while (glyphs.length > 0) {
      const record = new SWFTextRecord(null, 0, 0, null, tag.level);
      record.styles = HAS_X_OFFSET | HAS_Y_OFFSET;
      record.fontId = font.characterId;
      record.textColor = source.color;
      record.textHeight = size;
      record.xOffset = x;
      record.yOffset = i * lineHeight;
      // splice takes the glyphs out of the list, which ends the loop. A line of 300 glyphs becomes
      // records of 255 and 45, the second starting at the x where the first ended.
      record.glyphEntries = glyphs.splice(0, MOST_GLYPHS_IN_RECORD);
      tag.records.push(record);
      for (const { advance } of record.glyphEntries) x += advance;
    }
    width = Math.max(width, x);
  }
  // y grows downwards, so the ascent lies above the baseline as a negative value: 0.9 at size 20
  // gives -18 pixels, or -360 twips.
  const top = (-font.ascent / FONT_UNITS) * size;
  const bottom = (font.descent / FONT_UNITS) * size + (lines.length - 1) * lineHeight;
  tag.textBounds = SWFRectangle.create(0, toTwips(top), toTwips(width), toTwips(bottom));
  return tag;
}

function glyphOf(character: string, font: TagDefineFont3, size: number): SWFGlyphEntry {
  const index = font.codeTable.indexOf(character.charCodeAt(0));
  // One missing character makes the whole text fail. This includes a "\r" left over from "\r\n",
  // since the lines are split at "\n" alone.
  if (index < 0) throw new Error(`The font ${font.fontName} lacks the character "${character}".`);
  const entry = new SWFGlyphEntry();
  entry.index = index;
  // Rounded to whole twips but kept in pixels, so that the summed offsets do not drift from the
  // stored advances. With 6820 units at size 12, 3.996 pixels become 80 twips, hence 4.
  entry.advance = toTwips((font.fontAdvanceTable[index] / FONT_UNITS) * size) / 20;
  return entry;
}

export interface EditTextSource {
  readonly characterId: uint;
  /** In pixels, as are all measures here. */
  readonly width: number;
  readonly height: number;
  readonly fontId: uint;
  readonly size: uint;
  /** ARGB. */
  readonly color: uint;
  readonly text?: string;
  readonly align?: "left" | "right" | "center" | "justify";
  readonly leading?: number;
  readonly multiline?: boolean;
  readonly wordWrap?: boolean;
  readonly selectable?: boolean;
  /** The user can type into it. */
  readonly editable?: boolean;
  readonly maxLength?: uint;
}

/**
 * The position is the code that the format stores: left 0, right 1, center 2, justify 3. The order
 * must not change.
 */
const ALIGNMENTS = ["left", "right", "center", "justify"];

/** A text field; a label unless it is told otherwise. */
export function createEditText(source: EditTextSource): TagDefineEditText {
  const tag = new TagDefineEditText();
  tag.characterId = source.characterId;
  tag.bounds = SWFRectangle.create(0, 0, toTwips(source.width), toTwips(source.height));
  // An empty text counts as no text, whereas a maxLength of 0 still sets its flag, as only
  // undefined means absent.
  tag.flags1 =
    EditText.HAS_FONT |
    EditText.HAS_TEXT_COLOR |
    (source.text ? EditText.HAS_TEXT : 0) |
    (source.maxLength === undefined ? 0 : EditText.HAS_MAX_LENGTH) |
    (source.editable ? 0 : EditText.READ_ONLY) |
    (source.multiline ? EditText.MULTILINE : 0) |
    (source.wordWrap ? EditText.WORD_WRAP : 0);
  // Layout is always flagged, as align and leading are always set below. An editable field stays
  // selectable even if `selectable` is false.
  tag.flags2 =
    EditText2.HAS_LAYOUT |
    EditText2.USE_OUTLINES |
    (source.selectable || source.editable ? 0 : EditText2.NO_SELECT);
  tag.fontId = source.fontId;
  tag.fontHeight = toTwips(source.size);
  tag.textColor = source.color;
  tag.maxLength = source.maxLength ?? 0;
  tag.align = ALIGNMENTS.indexOf(source.align ?? "left");
  tag.leading = toTwips(source.leading ?? 0);
  tag.initialText = source.text ?? null;
  return tag;
}
