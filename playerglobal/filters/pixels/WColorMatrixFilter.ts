/*
 * Draws a picture with each pixel's channels mixed by a matrix of four rows of five numbers.
 * `__setup` copies the matrix into shader registers at each call, so a changed matrix applies at
 * the next drawing. The program divides colour by alpha first, mixes, limits, and multiplies by
 * the new alpha last.
 */
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { registerFilter, WBitmapFilter } from "../WBitmapFilter";

/** Factors from here on count as 0. */
const TOO_LARGE = 64;

const TEXT = `uniform sampler2D fs0;
uniform vec4 fc0[5];
varying vec2 vUV;
void main() {
  vec4 color = texture2D(fs0, vUV);
  if (color.a > 0.0) color.rgb /= color.a;
  color = vec4(dot(color, fc0[0]), dot(color, fc0[1]), dot(color, fc0[2]), dot(color, fc0[3]));
  color = clamp(color + fc0[4], 0.0, 1.0);
  gl_FragColor = vec4(color.rgb * color.a, color.a);
}`;

export class WColorMatrixFilter extends WBitmapFilter {
  matrix: readonly number[] = [];
  /** A register for each row, and one for what is added. */
  private readonly _constants = new Float32Array(20);

  static {
    registerFilter(this, "ColorMatrixFilter");
  }

  override __setup(ctx: WebGLContext2D, _source: BitmapData): boolean {
    const { matrix, _constants: constants } = this;
    for (let row = 0; row < 4; row++) {
      for (let i = 0; i < 4; i++) {
        const factor = matrix[5 * row + i];
        // The fifth number of each row is split off: `matrix[7]`, in row 1, goes to
        // `constants[6]`.
        constants[4 * row + i] = factor >= TOO_LARGE ? 0 : factor;
      }
      constants[16 + row] = matrix[5 * row + 4] / 255;
    }
    return this._use(ctx, TEXT, constants);
  }
}
