/*
 * Holds a glyph's index and its advance, which files store as bit fields whose widths the caller
 * supplies.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";

/** One glyph of a text record. */
export class SWFGlyphEntry {
  index: uint = 0;
  /** In pixels. */
  advance = Number.NaN;

  static {
    register(this, "zovir.__native.format.swf.data::SWFGlyphEntry", { plain: true });
  }

  constructor(data: SWFData | null = null, glyphBits = 0, advanceBits = 0) {
    if (data !== null) this.parse(data, glyphBits, advanceBits);
  }

  /**
   * The widths are not kept, so publish must be given widths that fit the values.
   */
  parse(data: SWFData, glyphBits: number, advanceBits: number): void {
    this.index = data.readUB(glyphBits);
    // A stored 250 becomes 12.5 pixels.
    this.advance = data.readSB(advanceBits) / 20;
  }

  publish(data: SWFData, glyphBits: number, advanceBits: number): void {
    data.writeUB(glyphBits, this.index);
    // Rounding gives the bit field a whole number: 12.52 pixels is 250.4 twentieths, written as
    // 250.
    data.writeSB(advanceBits, Math.round(this.advance * 20));
  }

  clone(): SWFGlyphEntry {
    const copy = new SWFGlyphEntry();
    copy.index = this.index;
    copy.advance = this.advance;
    return copy;
  }

  toString(): string {
    return `[SWFGlyphEntry] Index: ${this.index}, Advance: ${this.advance}`;
  }
}
