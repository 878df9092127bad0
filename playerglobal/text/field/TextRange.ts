import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { FontGlyph } from "../font/FontGlyph";
import type { GlyphRows } from "../font/GlyphRow";
import type { TextFormat } from "../TextFormat";

/** Characters with one format: a run of a line, or what the program has formatted. */
export class TextRange {
  /** From the line's left edge. */
  _posX = 0;
  _width = 0;
  _height = 0;
  /** Of a run that was drawn: its glyphs, and where the pen stands for each, from the run's start. */
  _glyphs: readonly FontGlyph[] | null = null;
  _pens: Float64Array | null = null;
  _rows: GlyphRows | null = null;

  static {
    register(TextRange, "zovir.__native.text::TextRange", { plain: true });
  }

  constructor(
    public _format: TextFormat,
    public _start: int,
    /** Behind the last character; -1 up to the end of the text, whatever is added to it. */
    public _end: int,
  ) {}
}
