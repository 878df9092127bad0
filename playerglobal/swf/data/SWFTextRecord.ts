/*
 * Reads and writes runs of text, where a record in the file holds little more than what changed
 * since the one before. `parse` first copies the fields of `previous` and then overwrites those
 * whose flag is set, so a parsed record is complete by itself; `publish` compares with `previous`
 * to find the flags. Both need the direct predecessor in file order. The glyph and advance widths
 * come from the caller and are handed on to the glyph entries.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { ColorUtils } from "../utils/ColorUtils";
import type { SWFGlyphEntry } from "./SWFGlyphEntry";

const HAS_FONT = 8;
const HAS_COLOR = 4;
export const HAS_Y_OFFSET = 2;
export const HAS_X_OFFSET = 1;

/** A run of glyphs in one font and colour. What the file leaves out is as in the record before. */
export class SWFTextRecord {
  /** Always 1; a zero in its place ends the list. */
  type: uint = 1;
  /** The first byte as it was read, with the flags of the fields that follow. */
  styles: uint = 0;
  fontId: uint = 0;
  /** Black until a record has a colour. */
  textColor: uint = 0xff000000;
  /** In whole pixels. */
  textHeight: uint = 0;
  xOffset = 0;
  yOffset = 0;
  glyphEntries: SWFGlyphEntry[] = [];
  level: uint = 1;

  static {
    register(this, "zovir.__native.format.swf.data::SWFTextRecord", { plain: true });
  }

  constructor(
    data: SWFData | null = null,
    glyphBits = 0,
    advanceBits = 0,
    previous: SWFTextRecord | null = null,
    level = 1,
  ) {
    this.level = level;
    if (data !== null) this.parse(data, glyphBits, advanceBits, previous, level);
  }

  parse(
    data: SWFData,
    glyphBits: number,
    advanceBits: number,
    previous: SWFTextRecord | null = null,
    level = 1,
  ): void {
    this.level = level;
    this.styles = data.readUI8();
    // The top bit of the byte: 0x8F gives 1 and sets all four flags, 0x00 gives 0.
    this.type = this.styles >> 7;
    // Has to come before the fields are read, or it would overwrite them with the older values.
    if (previous !== null) this._inherit(previous);
    if (this.styles & HAS_FONT) this.fontId = data.readUI16();
    if (this.styles & HAS_COLOR) this.textColor = level < 2 ? data.readRGB() : data.readRGBA();
    if (this.styles & HAS_X_OFFSET) this.xOffset = data.readSI16() / 20;
    if (this.styles & HAS_Y_OFFSET) this.yOffset = data.readSI16() / 20;
    // The font flag covers two fields that are not neighbours: the height stands behind the
    // offsets. It loses its fraction, so 250 twips become 12, while an offset of 250 becomes 12.5.
    if (this.styles & HAS_FONT) this.textHeight = Math.trunc(data.readUI16() / 20);
    for (let left = data.readUI8(); left > 0; left--) {
      this.glyphEntries.push(data.readGLYPHENTRY(glyphBits, advanceBits));
    }
  }

  /**
   * Writes only the fields that differ from the record before. An offset with its flag is always
   * written: without one the text goes on where the record before ended.
   */
  publish(
    data: SWFData,
    glyphBits: number,
    advanceBits: number,
    previous: SWFTextRecord | null = null,
    level = 1,
  ): void {
    const flags = this._changesSince(previous);
    data.writeUI8((this.type << 7) | flags);
    if (flags & HAS_FONT) data.writeUI16(this.fontId);
    if (flags & HAS_COLOR) {
      if (level < 2) data.writeRGB(this.textColor);
      else data.writeRGBA(this.textColor);
    }
    // Dividing by 20 can leave a fraction that is not exact in binary; rounding brings back the
    // whole number of twips.
    if (flags & HAS_X_OFFSET) data.writeSI16(Math.round(this.xOffset * 20));
    if (flags & HAS_Y_OFFSET) data.writeSI16(Math.round(this.yOffset * 20));
    if (flags & HAS_FONT) data.writeUI16(this.textHeight * 20);
    data.writeCount(8, this.glyphEntries.length);
    for (const entry of this.glyphEntries) data.writeGLYPHENTRY(entry, glyphBits, advanceBits);
  }

  clone(): SWFTextRecord {
    const copy = Object.assign(new SWFTextRecord(), this);
    // The list needs its own copy, since `Object.assign` copies just the reference.
    copy.glyphEntries = this.glyphEntries.map((entry) => entry.clone());
    return copy;
  }

  toString(indent = 0): string {
    // Shows what the record itself brought, by the flags as read; inherited values are left out.
    const { styles } = this;
    const parts = [`Glyphs: ${this.glyphEntries.length}`];
    if (styles & HAS_FONT) parts.push(`FontID: ${this.fontId}`, `Height: ${this.textHeight}`);
    if (styles & HAS_COLOR) parts.push(`Color: ${this._colorText()}`);
    if (styles & HAS_X_OFFSET) parts.push(`XOffset: ${this.xOffset}`);
    if (styles & HAS_Y_OFFSET) parts.push(`YOffset: ${this.yOffset}`);
    const start = `\n${" ".repeat(indent + 2)}`;
    const entries = this.glyphEntries.map((entry, index) => `${start}[${index}] ${entry}`);
    return parts.join(", ") + entries.join("");
  }

  private _inherit(previous: SWFTextRecord): void {
    this.fontId = previous.fontId;
    this.textColor = previous.textColor;
    this.textHeight = previous.textHeight;
    this.xOffset = previous.xOffset;
    this.yOffset = previous.yOffset;
  }

  private _changesSince(previous: SWFTextRecord | null): number {
    // With no record before, nothing can be inherited, so all four flags are set.
    if (previous === null) return HAS_FONT | HAS_COLOR | HAS_X_OFFSET | HAS_Y_OFFSET;
    const sameFont = previous.fontId === this.fontId && previous.textHeight === this.textHeight;
    // An equal offset is written only if its flag was set in `styles`. With X at 10 in both
    // records and all else equal, `styles` 1 gives 1 and `styles` 0 gives 0. Font and height share
    // a flag, so a change in either writes both.
    return (
      (sameFont ? 0 : HAS_FONT) |
      (previous.textColor === this.textColor ? 0 : HAS_COLOR) |
      (previous.xOffset === this.xOffset ? this.styles & HAS_X_OFFSET : HAS_X_OFFSET) |
      (previous.yOffset === this.yOffset ? this.styles & HAS_Y_OFFSET : HAS_Y_OFFSET)
    );
  }

  private _colorText(): string {
    const { textColor } = this;
    return this.level < 2 ? ColorUtils.rgbToString(textColor) : ColorUtils.rgbaToString(textColor);
  }
}
