import { Rectangle } from "../display/geometry/Rectangle";
import { WContext3DProgramType } from "../gpu/constants";
import type { BitmapData } from "../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { BlendMode } from "../swf/consts/BlendMode";
import { SHADOW_TEXT } from "./programTexts";
import { registerFilter } from "./WBitmapFilter";
import { type BlurParameters, Pass, WBlurFilter } from "./WBlurFilter";

export interface ShadowParameters extends BlurParameters {
  readonly distance: number;
  readonly angle: number;
  readonly color: number;
  readonly alpha: number;
  readonly strength: number;
  readonly inner: boolean;
  readonly knockout: boolean;
  readonly hideObject: boolean;
}

const SWITCHES_REGISTER = 32;
const COLOR_REGISTER = 33;
const DEGREE = Math.PI / 180;
/** In pixels. Farther away nothing can be seen, however large the screen. */
const FARTHEST = 1e6;
/** In pixels. Nearer shadows cost too little to ask about them. */
const NEAR = 128;

const SHADOW_ALONE = -1;
/** How the object comes onto its shadow, by the flags inner (4), knockout (2) and hidden (1). */
const COMPOSITIONS = [
  BlendMode.NORMAL_1,
  SHADOW_ALONE,
  BlendMode.ERASE,
  BlendMode.ERASE,
  BlendMode.INTERSECT_INTERCHANGE,
  BlendMode.ALPHA,
  BlendMode.ALPHA,
  BlendMode.ALPHA,
] as const;

/** Blurs the object's alpha in one colour, moved, and draws the object with it. */
export class WDropShadowFilter extends WBlurFilter {
  /** 0xRRGGBB; higher bits do not count. */
  color = 0;
  alpha = 1;
  strength = 1;
  inner = false;
  knockout = false;
  hideObject = false;
  /** Off: the shadow keeps the object's colours. */
  __replaceColor = true;
  /** For filters that compose several shadows themselves. */
  __shadowOnly = false;
  /** Nothing of the shadow is in view: bitmaps need not reach as far as that. */
  private _isLost = false;
  private readonly _switches = new Float32Array(4);
  private readonly _color = new Float32Array(4);
  protected override readonly _programText = SHADOW_TEXT;

  static {
    registerFilter(this, "DropShadowFilter");
  }

  override __set(parameters: ShadowParameters): void {
    super.__set(parameters);
    this.color = parameters.color;
    this.alpha = parameters.alpha;
    this.strength = parameters.strength;
    this.inner = parameters.inner;
    this.knockout = parameters.knockout;
    this.hideObject = parameters.hideObject;
    this.__setOffset(parameters.distance, parameters.angle);
  }

  /** Angles in degrees, from the right over the bottom. */
  __setOffset(distance: number, angle: number): void {
    const length = Math.min(Math.max(distance, -FARTHEST), FARTHEST);
    this.__offsetX = Math.cos(angle * DEGREE) * length || 0;
    this.__offsetY = Math.sin(angle * DEGREE) * length || 0;
  }

  override __reachesFar(): boolean {
    const x = Math.abs(this.__offsetX * this.__scaleX);
    const y = Math.abs(this.__offsetY * this.__scaleY);
    return this._isLost || Math.max(x, y) > NEAR;
  }

  override __lookFor(object: Rectangle, view: Rectangle): boolean {
    const wasLost = this._isLost;
    const shadow = super.__bounds(Rectangle.__pool.get().__copyFrom(object));
    shadow.__offset(this.__offsetX * this.__scaleX, this.__offsetY * this.__scaleY);
    this._isLost = !shadow.__intersects(view);
    Rectangle.__pool.release(shadow);
    return this._isLost !== wasLost;
  }

  /** An inner shadow stays within the object. */
  override __bounds(rect: Rectangle): Rectangle {
    if (this.inner || this._isLost) return rect;
    const shadow = super.__bounds(Rectangle.__pool.get().__copyFrom(rect));
    return this._uniteWithMoved(rect, shadow);
  }

  /**
   * The picture is blurred while it is moved, with all its margins: so they need room for the soft
   * edge also on the side that the shadow moves away from.
   */
  override __boundsDraw(rect: Rectangle): Rectangle {
    super.__bounds(rect);
    if (this.inner || this._isLost) return rect;
    return this._uniteWithMoved(rect, Rectangle.__pool.get().__copyFrom(rect));
  }

  /** Releases the shadow's rectangle, which is given as it lies before the shadow is moved. */
  private _uniteWithMoved(rect: Rectangle, shadow: Rectangle): Rectangle {
    shadow.__offset(this.__offsetX * this.__scaleX, this.__offsetY * this.__scaleY);
    rect.__unionInPlace(shadow);
    Rectangle.__pool.release(shadow);
    return rect;
  }

  override __apply(ctx: WebGLContext2D, source: BitmapData, notLast: boolean): BitmapData {
    const shadow = super.__apply(ctx, source, notLast);
    const { inner, knockout, hideObject } = this;
    const blend = COMPOSITIONS[(inner ? 4 : 0) | (knockout ? 2 : 0) | (hideObject ? 1 : 0)];
    if (this.__shadowOnly || blend === SHADOW_ALONE) return shadow;
    ctx.saveAndReset().clipRectSeparate(0, 0, source.__usedWidth, source.__usedHeight);
    ctx.blendMode(blend);
    ctx.setRenderToBitmapData(shadow).drawImage(source, false, false, false, null);
    ctx.restore();
    return shadow;
  }

  protected override _surround(ctx: WebGLContext2D): void {
    if (!this.inner) return;
    // The passes replace the fill where there is a picture.
    ctx.blendMode(BlendMode.DISABLED);
    const alpha = this._isOnePass() ? Math.min(this.strength, 1) * this.alpha : 1;
    const byte = Math.round(255 * Math.min(Math.max(alpha, 0), 1));
    ctx.fill(((byte << 24) | (this.color & 0xffffff)) >>> 0);
  }

  /** The first pass inverts alpha for an inner shadow; the last one applies strength and alpha. */
  override __setup(ctx: WebGLContext2D, source: BitmapData, pass: number): boolean {
    super.__setup(ctx, source, pass);
    const isOnePass = this._isOnePass();
    const isFirst = isOnePass || pass === Pass.ACROSS;
    const isLast = isOnePass || pass === Pass.DOWN;
    const { _switches: switches, _color: color } = this;
    switches[0] = this.__replaceColor ? 1 : 0;
    switches[1] = isFirst && this.inner ? 1 : 0;
    switches[2] = isLast ? this.alpha : 1;
    color[0] = ((this.color >> 16) & 255) / 255;
    color[1] = ((this.color >> 8) & 255) / 255;
    color[2] = (this.color & 255) / 255;
    color[3] = isLast ? this.strength : 1;
    const { FRAGMENT } = WContext3DProgramType;
    ctx.setProgramConstantsFromVector(FRAGMENT, SWITCHES_REGISTER, switches, 1);
    ctx.setProgramConstantsFromVector(FRAGMENT, COLOR_REGISTER, color, 1);
    return true;
  }
}
