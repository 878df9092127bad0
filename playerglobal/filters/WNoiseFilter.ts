import type { BitmapData } from "../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import type { NoiseFilter } from "./NoiseFilter";
import { put, registerFilter, WBitmapFilter } from "./WBitmapFilter";

/** Multiples of it, without their whole parts, are far apart for neighbouring seeds. */
const GOLDEN_RATIO = (1 + Math.sqrt(5)) / 2;

/**
 * `fc0` holds the seed, the lowest value, the number of values, and whether all colours are alike;
 * `fc0[1]` the channels. Sines would be simpler, but GPUs do not agree on them.
 */
const TEXT = `uniform vec4 fc0[2];
void main() {
  vec4 mixed = fract(vec4(gl_FragCoord.xy, fc0[0].x, gl_FragCoord.x) * vec4(0.1031, 0.103, 0.0973, 0.1099));
  mixed += dot(mixed, mixed.wzxy + 33.33);
  vec4 color = fract((mixed.xxyz + mixed.yzzw) * mixed.zywx);
  if (fc0[0].w > 0.0) color.gb = color.rr;
  color = floor(fc0[0].y + color * fc0[0].z) / 255.0;
  color = mix(vec4(0.0, 0.0, 0.0, 1.0), color, fc0[1]);
  gl_FragColor = vec4(color.rgb * color.a, color.a);
}`;

export class WNoiseFilter extends WBitmapFilter {
  parameters!: NoiseFilter;
  private readonly _constants = new Float32Array(8);

  static {
    registerFilter(this, "NoiseFilter");
  }

  override __setup(ctx: WebGLContext2D, _source: BitmapData): boolean {
    const { randomSeed, low, high, channelOptions, grayScale, transparent } = this.parameters;
    const channels = grayScale ? channelOptions | 7 : channelOptions;
    const seed = 1000 * ((randomSeed * GOLDEN_RATIO) % 1);
    put(this._constants, 0, seed, low, high - low + 1, grayScale ? 1 : 0);
    put(
      this._constants,
      1,
      channels & 1,
      (channels >> 1) & 1,
      (channels >> 2) & 1,
      transparent ? (channels >> 3) & 1 : 0,
    );
    return this._use(ctx, TEXT, this._constants);
  }
}
