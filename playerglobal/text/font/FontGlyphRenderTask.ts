/*
 * Holds what it takes to draw one picture: font, glyph and measured picture. `set` fills all
 * three, undefined until then, and answers the task itself, so one can be filled again.
 */
import { register } from "../../kernel/register";
import type { FontGlyph } from "./FontGlyph";
import type { FontGlyphScale } from "./FontGlyphScale";
import type { FontInstance } from "./FontInstance";

export class FontGlyphRenderTask {
  _fontInstance!: FontInstance;
  _fontGlyph!: FontGlyph;
  _fontGlyphScale!: FontGlyphScale;

  static {
    register(FontGlyphRenderTask, "zovir.__native.text::FontGlyphRenderTask", { plain: true });
  }

  set(font: FontInstance, glyph: FontGlyph, scale: FontGlyphScale): this {
    this._fontInstance = font;
    this._fontGlyph = glyph;
    this._fontGlyphScale = scale;
    return this;
  }
}
