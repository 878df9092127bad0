import { register } from "../../kernel/register";
import type { FontGlyph } from "./FontGlyph";
import { FontGlyphRenderTask } from "./FontGlyphRenderTask";
import type { FontGlyphScale } from "./FontGlyphScale";
import type { FontInstance } from "./FontInstance";

/** Pictures to be made. The last one asked for is made first; task objects are used again. */
export class FontGlyphRenderQueue {
  readonly _queue: FontGlyphRenderTask[] = [];
  _queueLength = 0;

  static {
    register(FontGlyphRenderQueue, "zovir.__native.text::FontGlyphRenderQueue", { plain: true });
  }

  pushTask(font: FontInstance, glyph: FontGlyph, scale: FontGlyphScale): void {
    const at = this._queueLength++;
    this._queue[at] ??= new FontGlyphRenderTask();
    this._queue[at].set(font, glyph, scale);
  }

  popTask(): FontGlyphRenderTask | null {
    return this._queueLength === 0 ? null : this._queue[--this._queueLength];
  }
}
