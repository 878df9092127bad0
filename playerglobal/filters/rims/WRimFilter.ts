import type { ColorTransform } from "../../display/geometry/ColorTransform";
import type { Rectangle } from "../../display/geometry/Rectangle";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BlendMode } from "../../swf/consts/BlendMode";
import { BitmapFilterType } from "../constants";
import { WBitmapFilter } from "../WBitmapFilter";
import { type ShadowParameters, WDropShadowFilter } from "../WDropShadowFilter";

interface RimParameters extends ShadowParameters {
  /** One of `BitmapFilterType`; with any other there is nothing to see. */
  readonly type: string | null;
}

const { NORMAL_1, ALPHA, ERASE, INTERSECT_INTERCHANGE } = BlendMode;
const { INNER, OUTER, FULL } = BitmapFilterType;

/** Combines an object with a soft rim around its edge: outside of it, inside, or on both sides. */
export abstract class WRimFilter extends WDropShadowFilter {
  type: string | null = INNER;
  /** The rim lies on two opposite sides of the object. */
  protected _isTwofold = false;
  override __shadowOnly = true;

  override __set(parameters: RimParameters): void {
    super.__set(parameters);
    this.type = parameters.type;
  }

  override __bounds(rect: Rectangle): Rectangle {
    return this._growTwice(rect, super.__bounds);
  }
  override __boundsDraw(rect: Rectangle): Rectangle {
    return this._growTwice(rect, super.__boundsDraw);
  }
  private _growTwice(rect: Rectangle, grow: (rect: Rectangle) => Rectangle): Rectangle {
    grow.call(this, rect);
    if (!this._isTwofold) return rect;
    this._turn();
    grow.call(this, rect);
    this._turn();
    return rect;
  }
  private _turn(): void {
    this.__offsetX *= -1;
    this.__offsetY *= -1;
  }

  override __apply(ctx: WebGLContext2D, source: BitmapData, notLast: boolean): BitmapData {
    const { type, knockout } = this;
    const output = this._emptyLike(source, notLast);
    if (type !== INNER && type !== OUTER && type !== FULL) return output;
    const rim = this._drawRim(ctx, source);
    if (type !== INNER) {
      this._draw(ctx, rim, output, NORMAL_1);
      this._draw(ctx, source, output, knockout ? ERASE : NORMAL_1);
    }
    if (type !== OUTER) {
      this._draw(ctx, source, rim, knockout ? ALPHA : INTERSECT_INTERCHANGE);
      this._draw(ctx, rim, output, NORMAL_1);
    }
    rim.dispose();
    output.__contentDrawn();
    return output;
  }

  /** The rim alone, in a scratch buffer. */
  protected abstract _drawRim(ctx: WebGLContext2D, source: BitmapData): BitmapData;

  protected _emptyLike(source: BitmapData, scratch = true): BitmapData {
    return WBitmapFilter.__popBuffer(source.__usedWidth, source.__usedHeight, true, scratch);
  }

  /** Draws one bitmap into another, moved by a multiple of the filter's distance. */
  protected _draw(
    ctx: WebGLContext2D,
    source: BitmapData,
    target: BitmapData,
    blend: number,
    steps = 0,
    color: ColorTransform | null = null,
  ): void {
    ctx.saveAndReset().clipRectSeparate(0, 0, source.__usedWidth, source.__usedHeight);
    ctx.translate(steps * this.__offsetX * this.__scaleX, steps * this.__offsetY * this.__scaleY);
    ctx.blendMode(blend);
    if (color) ctx.setColorTransform(color);
    ctx.setRenderToBitmapData(target).drawImage(source, false, steps !== 0, false, null);
    ctx.restore();
  }

  /** The object's shadow, where the filter throws it. */
  protected _drawShadow(ctx: WebGLContext2D, source: BitmapData): BitmapData {
    return super.__apply(ctx, source, true);
  }

  /** Blurs and strengthens a picture where it lies, and disposes of it. */
  protected _soften(ctx: WebGLContext2D, picture: BitmapData): BitmapData {
    const { __offsetX, __offsetY } = this;
    this.__offsetX = 0;
    this.__offsetY = 0;
    const soft = this._drawShadow(ctx, picture);
    this.__offsetX = __offsetX;
    this.__offsetY = __offsetY;
    picture.dispose();
    return soft;
  }
}
