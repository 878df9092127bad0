import type { GlyphRecord } from "../../kernel/native/contract";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/** One character of one font. Measures are in font units. */
export class FontGlyph {
  readonly _found: boolean;
  readonly _glyphIndex: int;
  readonly _leftSideBearing: number;
  readonly _ascent: number;
  readonly _descent: number;
  /** Kerning with the glyphs that have followed it so far, by their index. */
  readonly _kerning = new Map<int, number>();

  static {
    register(FontGlyph, "zovir.__native.text::FontGlyph", { plain: true });
  }

  constructor(
    readonly _charCode: int,
    record: GlyphRecord,
    readonly _advanceWidth: number,
  ) {
    this._found = record.found;
    this._glyphIndex = record.index;
    this._leftSideBearing = record.leftSideBearing;
    this._ascent = -record.y1;
    this._descent = record.y2;
  }

  /** Blanks take room and show nothing. */
  isVisible(): boolean {
    return this._ascent + this._descent !== 0;
  }
}
