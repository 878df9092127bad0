import { ColorTransform } from "../../display/geometry/ColorTransform";
import type { Rectangle } from "../../display/geometry/Rectangle";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BlendMode } from "../../swf/consts/BlendMode";
import { BitmapFilterType } from "../constants";
import { registerFilter } from "../WBitmapFilter";
import type { BevelFilter } from "./BevelFilter";
import { WRimFilter } from "./WRimFilter";

/** The rim lies in shadow on the side that the angle points to, and in the light on the other. */
export class WBevelFilter extends WRimFilter {
  private readonly _shadow = new ColorTransform();
  private readonly _highlight = new ColorTransform();
  protected override _isTwofold = true;
  override __replaceColor = false;

  static {
    registerFilter(this, "BevelFilter");
  }

  override __set(parameters: BevelFilter): void {
    super.__set(parameters);
    // Two colours describe the light, each with its alpha; the rim itself is drawn as it is.
    this.alpha = 1;
    this.inner = false;
    this._shadow.color = parameters.shadowColor;
    this._shadow.alphaMultiplier = parameters.shadowAlpha;
    this._highlight.color = parameters.highlightColor;
    this._highlight.alphaMultiplier = parameters.highlightAlpha;
  }

  override __bounds(rect: Rectangle): Rectangle {
    return this.type === BitmapFilterType.INNER ? rect : super.__bounds(rect);
  }

  protected override _drawRim(ctx: WebGLContext2D, source: BitmapData): BitmapData {
    const { NORMAL_1, ERASE, INTERSECT } = BlendMode;
    const rim = this._emptyLike(source);
    this._draw(ctx, source, rim, NORMAL_1, 1, this._shadow);
    this._draw(ctx, source, rim, NORMAL_1, -1, this._highlight);
    const overlap = this._emptyLike(source);
    this._draw(ctx, source, overlap, NORMAL_1, 1);
    this._draw(ctx, source, overlap, INTERSECT, -1);
    this._draw(ctx, overlap, rim, ERASE);
    overlap.dispose();
    return this._soften(ctx, rim);
  }
}
