/*
 * Draws either side of the rim by itself: cuts out an edge, softens it, colours it by half of the
 * gradient, and then joins the two.
 */
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BlendMode } from "../../swf/consts/BlendMode";
import { registerFilter } from "../WBitmapFilter";
import { Span, WGradientGlowFilter } from "./WGradientGlowFilter";

/** The rim on the side that the angle points to has the gradient's lower half, the other its upper. */
export class WGradientBevelFilter extends WGradientGlowFilter {
  protected override _isTwofold = true;

  static {
    registerFilter(this, "GradientBevelFilter");
  }

  protected override _drawRim(ctx: WebGLContext2D, source: BitmapData): BitmapData {
    const lower = this._drawHalf(ctx, source, 1, Span.LOWER);
    const upper = this._drawHalf(ctx, source, -1, Span.UPPER);
    // `lower` is also the target and goes to the caller, so only `upper` is released here.
    this._draw(ctx, upper, lower, BlendMode.XOR);
    upper.dispose();
    return lower;
  }

  private _drawHalf(
    ctx: WebGLContext2D,
    source: BitmapData,
    side: number,
    span: number,
  ): BitmapData {
    const edge = this._emptyLike(source);
    this._draw(ctx, source, edge, BlendMode.NORMAL_1, side);
    // Takes away what the copy moved the opposite way covers, which leaves one side of the object.
    this._draw(ctx, source, edge, BlendMode.ERASE, -side);
    return this._colorShadow(ctx, this._soften(ctx, edge), span);
  }
}
