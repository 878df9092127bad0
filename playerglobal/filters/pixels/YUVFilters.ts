/*
 * Turns decoded video frames into RGB on the GPU. Two programs share one conversion and differ in
 * what they do with alpha. The public filters make their drawing counterpart in `__init`, and
 * `__setup` then passes the call on to it, so `__init` has to come first.
 */
import type { Matrix } from "../../display/geometry/Matrix";
import type { Rectangle } from "../../display/geometry/Rectangle";
import { register } from "../../kernel/register";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BitmapFilter } from "../BitmapFilter";
import { registerFilter, WBitmapFilter } from "../WBitmapFilter";

/** Frames hold brightness, the differences of blue and red from it, and alpha. */
const frameText = (color: string): string => `uniform sampler2D fs0;
varying vec2 vUV;
void main() {
  vec4 frame = texture2D(fs0, vUV) - vec4(0.0625, 0.5, 0.5, 0.0);
  vec3 color = 1.164 * frame.x
    + vec3(1.596 * frame.z, -0.813 * frame.z - 0.391 * frame.y, 2.018 * frame.y);
  gl_FragColor = clamp(${color}, 0.0, 1.0);
}`;
/**
 * Brightness 235 gives (235 / 255 - 0.0625) * 1.164, about 1; with both differences near 0.5, that
 * is white.
 */
const OPAQUE = frameText("vec4(color, 1.0)");
/**
 * Colours are stored multiplied by alpha, so none may exceed it: at alpha 0.5, a channel of 0.8
 * becomes 0.5.
 */
const TRANSPARENT = frameText("vec4(min(color, frame.a), frame.a)");

export class WYUVToRGBFilter extends WBitmapFilter {
  static {
    registerFilter(this, "YUVToRGBFilter");
  }
  override __setup(ctx: WebGLContext2D, _frame: BitmapData): boolean {
    return this._use(ctx, OPAQUE);
  }
}

export class WYUVYToRGBAFilter extends WBitmapFilter {
  static {
    registerFilter(this, "YUVYToRGBAFilter");
  }
  override __setup(ctx: WebGLContext2D, _frame: BitmapData): boolean {
    return this._use(ctx, TRANSPARENT);
  }
}

/** Lets a video decoder draw its frames in their colours, by a program that `__setup` chooses. */
export class YUVToRGBFilter extends BitmapFilter {
  static {
    register(this, "zovir.__native.filters.extensions::YUVToRGBFilter");
  }
  override __init(ctx: WebGLContext2D): void {
    this.__wfilter ??= ctx.filterManager().createYUVToRGBFilter();
  }
  __setup(
    ctx: WebGLContext2D,
    frame: BitmapData,
    pass: number,
    matrix: Matrix | null,
    rect: Rectangle | null,
  ): boolean {
    // Fails if `__init` has not run, since `__wfilter` is still empty then.
    return this.__wfilter!.__setup(ctx, frame, pass, matrix, rect);
  }
}

/** For frames with alpha. */
export class YUVYToRGBAFilter extends YUVToRGBFilter {
  static {
    register(this, "zovir.__native.filters.extensions::YUVYToRGBAFilter");
  }
  override __init(ctx: WebGLContext2D): void {
    // Only the counterpart differs; the inherited `__setup` reaches the other program through it.
    this.__wfilter ??= ctx.filterManager().createYUVYToRGBAFilter();
  }
}
