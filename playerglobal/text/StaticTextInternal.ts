/*
 * Shows text whose glyphs already have their places. Before a frame is drawn, __predraw() requests
 * the glyphs from FontManager for the current render transform; __drawContent() then draws the
 * same glyphs with that object's transform. GlyphRequests holds back repeated requests while the
 * text rests. Hits and bounds go by the text's rectangle instead of its glyphs.
 */
import { addRectangle } from "../display/engine/bounds";
import { DisplayObjectInternal } from "../display/engine/DisplayObjectInternal";
import { drawMaskItself } from "../display/engine/drawMask";
import { finishPredraw, Scope, scopeFlags, updateDrawable } from "../display/engine/predraw";
import { Drawable } from "../display/geometry/changes";
import type { Matrix } from "../display/geometry/Matrix";
import type { Rectangle } from "../display/geometry/Rectangle";
import type { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import type { BitmapData } from "../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import type { ElementFormat } from "./engine/ElementFormat";
import { FontManager } from "./font/FontManager";
import { GlyphRequests } from "./GlyphRequests";
import { motionOf } from "./motion";

/** A character at its place, in the text's coordinates. */
export class StaticTextGlyph {
  static {
    register(StaticTextGlyph, "StaticText.as$51::StaticTextGlyph", { plain: true });
  }

  constructor(
    readonly elementFormat: ElementFormat,
    readonly charCode: int,
    readonly x: number,
    readonly y: number,
  ) {}
}

/** The internal of a static text. */
export class StaticTextInternal extends DisplayObjectInternal {
  __text: string | null = null;
  __glyphs: readonly StaticTextGlyph[] = [];
  /** Of the text, whatever its glyphs cover. */
  __bounds: Rectangle | null = null;
  private readonly _requests = new GlyphRequests();

  static {
    const name = "zovir.__native.format.swf.instance::StaticTextInternal";
    register(StaticTextInternal, name, { plain: true });
  }

  override __predraw(ctx: WebGLContext2D, flags: number, _maskMode: number): boolean {
    const passed = scopeFlags(this, flags);
    if (this.__glyphs.length > 0) {
      // Content is evaluated only when neither flag is set; once either is there, the earlier
      // answer stands.
      if ((this.__drawable & (Drawable.EVALUATED | Drawable.CONTENT)) === 0) {
        updateDrawable(this, ctx, Drawable.CONTENT);
      }
      // WITHOUT_MOVEMENT is ignored, but any other flag beside DRAWN means that no glyphs are
      // requested.
      const isDrawn = (passed & ~Scope.WITHOUT_MOVEMENT) === Scope.DRAWN;
      const transform = this.__getRenderTransform();
      // areDue() has to be asked last, as it notes a request whenever it returns true. Asked
      // earlier, it could note one that is never made, and text at rest would then wait up to 30
      // frames for the next.
      if (
        isDrawn &&
        (this.__drawable & Drawable.CONTENT) !== 0 &&
        this._requests.areDue(transform)
      ) {
        // isReshaped is up to date only after areDue() has returned true.
        const motion = motionOf(this, this._requests.isReshaped);
        const glyphs = this.__glyphs;
        for (let i = 0; i < glyphs.length; i++) {
          const { elementFormat, charCode, x, y } = glyphs[i];
          FontManager.predrawElement(elementFormat, charCode, transform, x, y, motion);
        }
      }
    }
    // Reached without glyphs too, so an empty text also finishes its preparation.
    return finishPredraw(this, ctx, passed, this._cacheNeed);
  }

  override __drawContent(ctx: WebGLContext2D, soft: boolean): void {
    if ((this.__drawable & Drawable.CONTENT) === 0) return;
    const transform = this.__getRenderTransform();
    const glyphs = this.__glyphs;
    for (let i = 0; i < glyphs.length; i++) {
      const { elementFormat, charCode, x, y } = glyphs[i];
      FontManager.drawElement(ctx, soft, elementFormat, charCode, x, y, transform);
    }
  }

  override __hitsContent(x: number, y: number): boolean {
    const transform = this.__getRenderTransform();
    // The point is taken back through the render transform, since __bounds is in the text's own
    // coordinates. Gaps between glyphs count as hits; without bounds nothing does.
    const localX = transform.__transformInverseX(x, y);
    const localY = transform.__transformInverseY(x, y);
    return this.__bounds?.__contains(localX, localY) ?? false;
  }

  override __getBounds(result: Rectangle, matrix: Matrix | null): Rectangle {
    // Without bounds the text adds nothing, and the result is returned as it came.
    return this.__bounds === null ? result : addRectangle(this.__bounds, result, matrix);
  }

  override __drawMaskContent(target: BitmapData, x: number, y: number): void {
    drawMaskItself(this, target, x, y);
  }
}
