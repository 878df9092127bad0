import type { Matrix } from "../../display/geometry/Matrix";
import { register } from "../../kernel/register";
import type { DynamicAtlasEntry } from "../../render/atlas/DynamicAtlasEntry";

/** Empty pixels around the picture of a glyph, so that smoothing finds no neighbour. */
export const GLYPH_BORDER = 2;

/** The picture of a glyph under one matrix, for one place between the pixels. */
export class FontGlyphScale {
  static readonly _STATE_NEW = 1;
  static readonly _STATE_IN_RENDER_QUEUE = 2;
  static readonly _STATE_IN_ATLAS = 3;

  _state: number = FontGlyphScale._STATE_NEW;
  /** Where the picture lies; another one may have taken the place since. */
  _aEntry: DynamicAtlasEntry | null = null;

  static {
    register(FontGlyphScale, "zovir.__native.text::FontGlyphScale", { plain: true });
  }

  constructor(
    /** From font units to pixels, without translation. */
    readonly _matrix: Matrix,
    /** How far the glyph stands to the right and below a pixel's edge, in pixels. */
    readonly _shiftX: number,
    readonly _shiftY: number,
    /** With the border. */
    readonly _width: number,
    readonly _height: number,
    /** The pen's place in the picture, counted from the border's inner corner. */
    readonly _pivotX: number,
    readonly _pivotY: number,
  ) {}

  /** Whether it can be drawn as it is. */
  isReady(): boolean {
    return this._state === FontGlyphScale._STATE_IN_ATLAS && this._aEntry!.verify(this);
  }
}
