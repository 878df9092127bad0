import type { Matrix } from "../../display/geometry/Matrix";
import type { GlyphRecord } from "../../kernel/native/contract";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { FontGlyphScale } from "./FontGlyphScale";

/** One character of one font. Measures are in font units. */
export class FontGlyph {
  readonly _found: boolean;
  readonly _glyphIndex: int;
  readonly _leftSideBearing: number;
  readonly _ascent: number;
  readonly _descent: number;
  /** Its pictures, in the order in which they were asked for. */
  _scales: FontGlyphScale[] = [];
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

  findScale(matrix: Matrix, shiftX: number, shiftY: number): FontGlyphScale | null {
    const scales = this._scales;
    for (let i = 0; i < scales.length; i++) {
      const scale = scales[i];
      if (scale._shiftX !== shiftX || scale._shiftY !== shiftY) continue;
      if (scale._matrix.__equals(matrix, false)) return scale;
    }
    return null;
  }

  /** Whether there is any picture under the matrix. */
  isReady(matrix: Matrix): boolean {
    const scales = this._scales;
    for (let i = 0; i < scales.length; i++) {
      const scale = scales[i];
      if (scale._matrix.__equals(matrix, false) && scale.isReady()) return true;
    }
    return false;
  }
}
