import type { Matrix } from "../../display/geometry/Matrix";
import type { int } from "../../kernel/numbers";
import { frameClock } from "../../render/frameClock";
import type { FontGlyph } from "./FontGlyph";
import type { FontGlyphScale } from "./FontGlyphScale";
import type { FontInstance } from "./FontInstance";

/** Frames after which a set that no text was drawn from is given up. */
const KEPT_FRAMES = 60;

/** The pictures of a font's glyphs at one size and turn. */
export class GlyphSet {
  private readonly _pictures = new Map<int, FontGlyphScale>();
  private _frame = frameClock.frame;

  constructor(
    private readonly _font: FontInstance,
    /** From font units to pixels, without translation. */
    readonly matrix: Matrix,
  ) {}

  refresh(): void {
    this._frame = frameClock.frame;
  }

  /** Whether it was refreshed in this frame. */
  isFresh(): boolean {
    return this._frame === frameClock.frame;
  }

  isInUse(): boolean {
    return this._frame + KEPT_FRAMES > frameClock.frame;
  }

  /** The picture for a place between the pixels, in quarters; it may still have to be drawn. */
  pictureOf(glyph: FontGlyph, shiftX: number, shiftY: number): FontGlyphScale {
    const key = (16 * glyph._glyphIndex + 16 * shiftX + 4 * shiftY) | 0;
    let picture = this._pictures.get(key);
    if (picture === undefined) {
      picture = this._font.createScale(glyph, this.matrix, shiftX, shiftY);
      this._pictures.set(key, picture);
    }
    return picture;
  }
}
