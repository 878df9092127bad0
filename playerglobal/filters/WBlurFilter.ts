/*
 * Turns radii and a quality into one or two draws with a sampling program. `__set` stores the
 * parameters, `__apply` picks the number of passes, and `__setup` loads the constants for each
 * pass just before its draw. `__bounds` takes its margins from the same step tables that the
 * passes use. Subclasses can change the program text, the offset and the surroundings while
 * keeping this sequence.
 */
import type { Rectangle } from "../display/geometry/Rectangle";
import { WContext3DProgramType } from "../gpu/constants";
import type { BitmapData } from "../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { type BlurSteps, LOW_BLURS, SMOOTH_BLURS, stepsFor } from "./blurSteps";
import { BitmapFilterQuality } from "./constants";
import { BLUR_TEXT } from "./programTexts";
import { registerFilter, WBitmapFilter } from "./WBitmapFilter";

export interface BlurParameters {
  readonly blurX: number;
  readonly blurY: number;
  readonly quality: number;
}

/** The two passes of a blur. */
export const Pass = { ACROSS: 0, DOWN: 1 } as const;

/**
 * Two registers are written from here on, 64 and 65, clear of 32 and 33, which the drop shadow
 * sets for the same draw.
 */
const SAMPLES_REGISTER = 64;
/** As programs give it. Beyond that there would be nothing but one even colour, at a high price. */
const LARGEST_RADIUS = 255;
/**
 * `blur || 0` turns NaN into 0, which `Math.max` would let through. So -3 and NaN give 0, and 300
 * gives 255.
 */
const radiusOf = (blur: number): number => Math.min(Math.max(blur || 0, 0), LARGEST_RADIUS);

/** Blurs across, then down. All filters with a soft edge build on it. */
export class WBlurFilter extends WBitmapFilter {
  blurX = 4;
  blurY = 4;
  quality: number = BitmapFilterQuality.LOW;
  /** By which the blurred picture is moved. */
  __offsetX = 0;
  __offsetY = 0;
  /**
   * Reused by all passes, so that drawing allocates nothing here. Entries 3, 6 and 7 are never
   * written and stay 0.
   */
  private readonly _samples = new Float32Array(8);
  protected readonly _programText: string = BLUR_TEXT;

  static {
    registerFilter(this, "BlurFilter");
  }

  __set({ blurX, blurY, quality }: BlurParameters): void {
    this.blurX = blurX;
    this.blurY = blurY;
    this.quality = quality;
  }

  /**
   * The limit applies before the scale: a blur of 300 at scale 2 gives 510, not 255.
   */
  protected get _radiusX(): number {
    return radiusOf(this.blurX) * this.__scaleX;
  }
  protected get _radiusY(): number {
    return radiusOf(this.blurY) * this.__scaleY;
  }
  /**
   * A radius of up to one pixel counts as no blur on that axis, which saves a pass and the scratch
   * bitmap.
   */
  protected _isOnePass(): boolean {
    return this._radiusX <= 1 || this._radiusY <= 1;
  }
  private _table(): readonly BlurSteps[] {
    return this.quality < BitmapFilterQuality.MEDIUM ? LOW_BLURS : SMOOTH_BLURS;
  }

  /**
   * Changes the given rectangle itself, so callers that still need the old one must pass a copy.
   * The radii are already scaled, so the margins are in bitmap pixels.
   */
  override __bounds(rect: Rectangle): Rectangle {
    const { _radiusX: x, _radiusY: y } = this;
    if (x <= 1 && y <= 1) return rect;
    const table = this._table();
    return rect.__inflate(x * stepsFor(table, x).border, y * stepsFor(table, y).border);
  }

  override __apply(ctx: WebGLContext2D, source: BitmapData, notLast: boolean): BitmapData {
    ctx.saveAndReset();
    const output = this._isOnePass()
      ? this._drawOnePass(ctx, source, notLast)
      : this._drawTwoPasses(ctx, source, notLast);
    ctx.restore();
    output.__contentDrawn();
    return output;
  }

  private _drawOnePass(ctx: WebGLContext2D, source: BitmapData, notLast: boolean): BitmapData {
    const output = this._popBuffer(source, notLast);
    ctx.setRenderToBitmapData(output);
    ctx.clipRectSeparate(0, 0, source.__usedWidth, source.__usedHeight);
    this._surround(ctx);
    // With both radii at 1 or less this still draws once, downwards, since the output must be
    // filled and perhaps moved.
    this._drawMoved(ctx, source, this._radiusX > 1 ? Pass.ACROSS : Pass.DOWN);
    return output;
  }

  private _drawTwoPasses(ctx: WebGLContext2D, source: BitmapData, notLast: boolean): BitmapData {
    const between = this._popBuffer(source, true);
    ctx.setRenderToBitmapData(between);
    // Without a clip, since the second pass reads beyond the part in use.
    this._surround(ctx);
    ctx.clipRectSeparate(0, 0, source.__usedWidth, source.__usedHeight);
    this._drawMoved(ctx, source, Pass.ACROSS);
    // The picture in `between` has already been moved. Keeping the translation would move it
    // twice, by 20 pixels for an offset of 10.
    ctx.resetTransform();
    // Taken only now: it is emptied at once, and targets are slow to change.
    const output = this._popBuffer(source, notLast);
    ctx.setRenderToBitmapData(output);
    this._drawPass(ctx, between, Pass.DOWN);
    // Only after the second pass has read it: the pool may hand the bitmap out again from here on.
    between.dispose();
    return output;
  }

  private _popBuffer(source: BitmapData, scratch: boolean): BitmapData {
    const { _transparent } = source;
    return WBitmapFilter.__popBuffer(
      source.__usedWidth,
      source.__usedHeight,
      _transparent,
      scratch,
    );
  }

  /** Fills the target of the first pass with what that makes of empty surroundings. */
  protected _surround(_ctx: WebGLContext2D): void {}

  private _drawMoved(ctx: WebGLContext2D, source: BitmapData, pass: number): void {
    ctx.translate(this.__offsetX * this.__scaleX, this.__offsetY * this.__scaleY);
    this._drawPass(ctx, source, pass);
  }

  private _drawPass(ctx: WebGLContext2D, source: BitmapData, pass: number): void {
    const custom = this.__setup(ctx, source, pass);
    ctx.drawImage(source, false, true, custom, null);
  }

  override __setup(ctx: WebGLContext2D, source: BitmapData, pass: number): boolean {
    // The size of the texture, not of the part in use, because sample steps are in texture
    // coordinates. The source must have a texture by now.
    const { __width: width, __height: height } = source.__getTexture()!;
    const radius = Math.round(pass === Pass.ACROSS ? this._radiusX : this._radiusY);
    const { pairs, distance, weight, falloff } = stepsFor(this._table(), radius);
    const step = radius * distance;
    const { _samples: samples } = this;
    // Only the axis of the pass gets a step. For a step of 4 pixels in a texture 64 wide, that is
    // 4 / 64 = 0.0625 across and 0 down.
    samples[0] = pass === Pass.ACROSS ? step / width : 0;
    samples[1] = pass === Pass.DOWN ? step / height : 0;
    samples[2] = pairs;
    samples[4] = weight;
    samples[5] = falloff;
    this._use(ctx, this._programText);
    ctx.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, SAMPLES_REGISTER, samples, 2);
    return true;
  }
}
