/*
 * Connects a text field to the display engine: it answers for the field's transforms, bounds and
 * hits, and draws its background, text, caret and border. The lines belong to the field and are
 * laid out on demand, so methods here ask for the layout before they read sizes or lines. In a
 * frame, the predraw step decides whether there is content and requests glyphs for the lines in
 * view; the drawing step then walks the same lines with the same visibility tests. Both start at
 * the field's scroll position, and both depend on the drawable flags that a change to the field
 * resets to 0.
 */
import { addRectangle } from "../../display/engine/bounds";
import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { drawMaskItself } from "../../display/engine/drawMask";
import { type Hits, hitsArea, isOutOfReach } from "../../display/engine/hitTest";
import { InteractiveObjectInternal } from "../../display/engine/InteractiveObjectInternal";
import { finishPredraw, Scope, scopeFlags, updateDrawable } from "../../display/engine/predraw";
import { Dirty, Drawable } from "../../display/geometry/changes";
import type { Matrix } from "../../display/geometry/Matrix";
import type { Rectangle } from "../../display/geometry/Rectangle";
import type { Transform } from "../../display/geometry/Transform";
import type { Stage } from "../../display/Stage";
import { register } from "../../kernel/register";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { FontManager } from "../font/FontManager";
import { GlyphRequests } from "../GlyphRequests";
import { motionOf } from "../motion";
import { baselineOf } from "./places";
import type { TextField } from "./TextField";
import type { TextLine } from "./TextLine";

/** The internal of a text field. */
export class TextFieldInternal extends InteractiveObjectInternal {
  /**
   * Decides whether glyphs must be requested again for a given transform; it is told to forget
   * when the content changes.
   */
  private readonly _requests = new GlyphRequests();

  static {
    register(TextFieldInternal, "zovir.__native.text::TextFieldInternal", { plain: true });
  }

  private get _field(): TextField {
    return this.__external as TextField;
  }

  override __isInteractiveStrict(): boolean {
    return true;
  }

  /**
   * Laying out a field that sizes itself can also move it, so the transform getters below call
   * this before they read anything. Other fields keep their place and are not laid out here.
   */
  override __settle(): void {
    if (this._field._autoSize !== null) this._field.__layOut();
  }

  override __createTransform(): Transform {
    this.__settle();
    return super.__createTransform();
  }

  override __getWorldTransform(): Matrix {
    this.__settle();
    return super.__getWorldTransform();
  }

  override __getRenderTransform(): Matrix {
    this.__settle();
    return super.__getRenderTransform();
  }

  override __getScopeTransform(): Matrix {
    this.__settle();
    return super.__getScopeTransform();
  }

  override __predraw(ctx: WebGLContext2D, flags: number, _maskMode: number): boolean {
    const passed = scopeFlags(this, flags);
    const field = this._field;
    // The layout also writes the shown text, so the test for an empty field below would see the
    // old text without it.
    field.__layOut();
    if ((this._dirty & Dirty.CONTENT) !== 0) this._requests.forget();
    if (field._background || field._border || field.__shownText !== "") {
      // A change to the field clears these flags, so the content is evaluated once and then left
      // alone until the next change.
      if ((this.__drawable & (Drawable.EVALUATED | Drawable.CONTENT)) === 0) {
        updateDrawable(this, ctx, Drawable.CONTENT);
      }
      // The movement flag is masked out first; with any other flag besides DRAWN, no glyphs are
      // requested.
      const isDrawn = (passed & ~Scope.WITHOUT_MOVEMENT) === Scope.DRAWN;
      if (isDrawn && (this.__drawable & Drawable.CONTENT) !== 0) this._requestGlyphs();
    }
    return finishPredraw(this, ctx, passed, this._cacheNeed);
  }

  private _requestGlyphs(): void {
    const transform = this.__getRenderTransform();
    if (!this._requests.areDue(transform)) return;
    const field = this._field;
    const motion = motionOf(this, this._requests.isReshaped);
    // Scroll positions count from 1: at position 3 the loop starts with index 2.
    for (let i = field._scrollV - 1; i < field._lines.length; i++) {
      const line = field._lines[i];
      if (!isShown(field, line, i)) {
        // A line cut by the lower edge is skipped without ending the loop; the first line that
        // starts below the edge ends it.
        if (isBelow(field, line)) break;
        continue;
      }
      const runs = line._ranges;
      for (let j = 0; j < runs.length; j++) {
        FontManager.predrawTextRange(field, line, runs[j], transform, motion);
      }
    }
  }

  override __drawContent(ctx: WebGLContext2D, soft: boolean): void {
    if ((this.__drawable & Drawable.CONTENT) === 0) return;
    const field = this._field;
    field.__layOut();
    const transform = this.__getRenderTransform();
    const { _width: width, _height: height } = field;
    ctx.setTransformFromMatrix(transform);
    if (field._background) ctx.drawRect(0, 0, width, height, field._backgroundColor, soft);
    for (let i = field._scrollV - 1; i < field._lines.length; i++) {
      const line = field._lines[i];
      if (!isShown(field, line, i)) {
        if (isBelow(field, line)) break;
        continue;
      }
      const runs = line._ranges;
      for (let j = 0; j < runs.length; j++) {
        FontManager.drawTextRange(ctx, soft, field, line, runs[j], transform);
      }
    }
    const hasCaret = this._isCaretShown();
    if (!hasCaret && !field._border) return;
    // One screen pixel in the field's units: at a scale of 2 this is 0.5, so caret and border stay
    // thin when the field is enlarged.
    const pixelX = 1 / transform.__getAbsoluteScaleX();
    const pixelY = 1 / transform.__getAbsoluteScaleY();
    // Caret and border are given in the field's own coordinates, so its transform is set again
    // after the text has been drawn.
    ctx.setTransformFromMatrix(transform);
    if (hasCaret) {
      const { x, y, height: caretHeight } = field._caretRect;
      ctx.drawRect(x, y, pixelX, caretHeight, field._defaultTextFormat.color, soft);
    }
    if (!field._border) return;
    ctx.drawFrame(0, 0, width, height, field._borderColor, pixelX, pixelY, soft);
  }

  /**
   * The caret needs an editable field with the keyboard focus, the visible phase of the blinking,
   * and an empty selection.
   */
  private _isCaretShown(): boolean {
    const field = this._field;
    const isEdited = field._type === "input" && field._caretDraw && this.__isKeyboardFocused();
    if (!isEdited || field._selectionBeginIndex !== field._selectionEndIndex) return false;
    // The caret scrolls away with its line.
    const { x, y, height } = field._caretRect;
    return x >= 0 && x <= field._width && y >= 0 && y + height <= field._height;
  }

  override __setStageChildren(stage: Stage | null, _isPart: boolean, _silent: boolean): void {
    // Without this, the caret of an editable field would go on blinking after the field has left
    // the stage.
    if (stage === null && this._field._type === "input") this._field.__stopTextInput();
  }

  override __hitTest(
    x: number,
    y: number,
    _shape: boolean,
    list: Hits,
    mouse: boolean,
    owner: DisplayObjectInternal,
  ): boolean {
    if (mouse && !this._mouseEnabled) return false;
    if (isOutOfReach(this, x, y, owner) || !this.__hitsContent(x, y)) return false;
    // The owner is recorded, not this field. Without a list the result alone counts.
    list?.push(owner.__external);
    return true;
  }

  override __hitsContent(x: number, y: number): boolean {
    const field = this._field;
    // The field's whole width and height count, even where there are no letters, and a field that
    // sizes itself knows them only after the layout.
    field.__layOut();
    return hitsArea(this, x, y, field._width, field._height);
  }

  override __getBounds(result: Rectangle, matrix: Matrix | null): Rectangle {
    const field = this._field;
    field.__layOut();
    return addRectangle(field._rect, result, matrix);
  }

  /** Letters mask, if their font belongs to the program; those of the device let nothing through. */
  override __drawMaskContent(target: BitmapData, x: number, y: number): void {
    if (this._field._embedFonts) drawMaskItself(this, target, x, y);
  }
}

/** No line is cut by the field's edge, but the first one is always there. */
function isShown(field: TextField, line: TextLine, index: number): boolean {
  // Even in a field lower than one line, something is drawn.
  if (index === field._scrollV - 1) return true;
  const baseline = baselineOf(field, line);
  // With a height of 40, an ascent of 12 and a descent of 4, a baseline at 36 reaches exactly 40
  // and is shown; at 37 the line would end at 41 and is left out.
  return baseline - line._ascent >= 0 && baseline + line._descent <= field._height;
}

/**
 * Tests the top of the line, so a line that is merely cut by the edge is not below yet.
 */
function isBelow(field: TextField, line: TextLine): boolean {
  return baselineOf(field, line) - line._ascent > field._height;
}
