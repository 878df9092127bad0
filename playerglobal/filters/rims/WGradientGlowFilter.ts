import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { put, putColor, registerFilter } from "../WBitmapFilter";
import type { GradientGlowFilter } from "./GradientGlowFilter";
import { WRimFilter } from "./WRimFilter";

/** Which ratios a gradient is read over, from no shadow to a full one. */
export const Span = { ALL: 0, LOWER: 1, UPPER: 2 } as const;
const MIDDLE = 127;

/** A colour and its place for each step; where two spans meet, the later one counts. */
const gradientText = (steps: number): string => `uniform sampler2D fs0;
uniform vec4 fc0[${2 * steps}];
varying vec2 vUV;
void main() {
  float a = texture2D(fs0, vUV).a;
  vec4 color = vec4(0.0);
  for (int i = 0; i < ${2 * steps - 2}; i += 2) {
    float from = fc0[i + 1].x;
    float to = fc0[i + 3].x;
    if (from <= a && a <= to) color = mix(fc0[i], fc0[i + 2], (a - from) / (to - from));
  }
  if (fc0[${2 * steps - 1}].x <= a) color = fc0[${2 * steps - 2}];
  gl_FragColor = vec4(color.rgb * color.a, color.a);
}`;
const texts: string[] = [];

/** Colours the object's shadow by a gradient, from where it is faint to where it is full. */
export class WGradientGlowFilter extends WRimFilter {
  private _gradient!: GradientGlowFilter;
  private _steps = new Float32Array(0);

  static {
    registerFilter(this, "GradientGlowFilter");
  }

  override __set(parameters: GradientGlowFilter): void {
    super.__set(parameters);
    this._gradient = parameters;
  }

  protected override _drawRim(ctx: WebGLContext2D, source: BitmapData): BitmapData {
    return this._colorShadow(ctx, this._drawShadow(ctx, source), Span.ALL);
  }

  /** Puts the gradient in the place of a shadow, of which it disposes. */
  protected _colorShadow(ctx: WebGLContext2D, shadow: BitmapData, span: number): BitmapData {
    const { colors, alphas, ratios } = this._gradient;
    const { length } = colors;
    // Without a gradient the shadow stays as it is.
    if (length > 1 && (alphas.length !== length || ratios.length !== length)) return shadow;
    const glow = this._emptyLike(shadow);
    if (length > 1) {
      this._setSteps(span);
      texts[length] ??= gradientText(length);
      ctx.saveAndReset().clipRectSeparate(0, 0, shadow.__usedWidth, shadow.__usedHeight);
      this._use(ctx, texts[length], this._steps);
      ctx.setRenderToBitmapData(glow).drawImage(shadow, false, false, true, null);
      ctx.restore();
    }
    shadow.dispose();
    return glow;
  }

  private _setSteps(span: number): void {
    const { colors, alphas, ratios } = this._gradient;
    const { length } = colors;
    if (this._steps.length !== 8 * length) this._steps = new Float32Array(8 * length);
    for (let i = 0; i < length; i++) {
      const at = 2 * (span === Span.LOWER ? length - 1 - i : i);
      putColor(this._steps, at, colors[i], alphas[i]);
      put(this._steps, at + 1, placeOf(ratios[i], span), 0);
    }
  }
}

function placeOf(ratio: number, span: number): number {
  if (span === Span.ALL) return ratio / 255;
  return (2 * (span === Span.LOWER ? MIDDLE - ratio : ratio - MIDDLE)) / 255;
}
