/*
 * Draws a picture in which each pixel is a weighted sum of its neighbours. The size of the matrix
 * and two switches are written into the shader's text, while weights, divisor, colour and areas
 * travel as constants. `__setup` therefore makes a new text only when the size or a switch
 * changes, but fills the constants each time. `parameters` must be set before `__bounds` or
 * `__setup` runs, as both read the matrix size from it.
 */
import type { Matrix } from "../../display/geometry/Matrix";
import type { Rectangle } from "../../display/geometry/Rectangle";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { put, putColor, registerFilter, WBitmapFilter } from "../WBitmapFilter";
import type { ConvolutionFilter } from "./ConvolutionFilter";

/** Registers before those of the weights, which lie four in each, every row in registers of its own. */
const WEIGHTS = 4;
const registersOf = (matrixX: number): number => Math.ceil(matrixX / 4);

/** How many pixels the matrix reaches to the left or up; to the other side it may be one more. */
const reach = (size: number): number => Math.max(Math.ceil(size / 2) - 1, 0);

/**
 * `fc0` holds the size of a pixel, the divisor and what is added; then come the area of the picture,
 * the colour around it, and the area that the matrix carries it to.
 */
function convolutionText({ matrixX, matrixY, clamp, preserveAlpha }: ConvolutionFilter): string {
  const columns = registersOf(matrixX);
  // The bounds are literals because GLSL ES 1.00 may demand constant loops, and `x - x / 4 * 4` is
  // the remainder, for which it has no integer operator.
  const sum = `for (int y = 0; y < ${matrixY}; y++) {
    for (int x = 0; x < ${matrixX}; x++) {
      vec2 shift = vec2(x - ${reach(matrixX)}, y - ${reach(matrixY)});
      sum += texel(vUV + fc0[0].xy * shift) * fc0[${WEIGHTS} + ${columns} * y + x / 4][x - x / 4 * 4];
    }
  }`;
  // Clamping stops half a pixel inside the edge, at the centres of the outermost pixels, so that
  // nothing beyond is mixed in. With an empty matrix, the sum is the pixel itself, still divided
  // and biased.
  return `uniform sampler2D fs0;
uniform vec4 fc0[${WEIGHTS + columns * matrixY}];
varying vec2 vUV;
float isIn(vec4 area, vec2 at) {
  vec2 inside = step(area.xy, at) * step(at, area.zw);
  return inside.x * inside.y;
}
vec4 texel(vec2 at) {
  ${clamp ? "at = clamp(at, fc0[1].xy + fc0[0].xy / 2.0, fc0[1].zw - fc0[0].xy / 2.0);" : ""}
  vec4 color = texture2D(fs0, at);
  ${preserveAlpha ? "if (color.a > 0.0) color.rgb /= color.a;" : ""}
  ${
    clamp
      ? ""
      : `vec4 edge = fc0[2];
  ${preserveAlpha ? "" : "edge.rgb *= edge.a;"}
  color = mix(edge, color, isIn(fc0[1], at));`
  }
  return color;
}
void main() {
  vec4 sum = vec4(0.0);
  ${matrixX * matrixY > 0 ? sum : "sum = texel(vUV);"}
  sum = clamp(sum / fc0[0].z + fc0[0].w, 0.0, 1.0);
  ${preserveAlpha ? "sum.a = texel(vUV).a;\n  sum.rgb *= sum.a;" : ""}
  gl_FragColor = sum * isIn(fc0[3], vUV);
}`;
}

export class WConvolutionFilter extends WBitmapFilter {
  parameters!: ConvolutionFilter;
  private _shape = "";
  private _fragment = "";
  private _constants = new Float32Array(0);

  static {
    registerFilter(this, "ConvolutionFilter");
  }

  override __bounds(rect: Rectangle): Rectangle {
    return rect.__inflate(reach(this.parameters.matrixX), reach(this.parameters.matrixY));
  }

  override __setup(
    ctx: WebGLContext2D,
    source: BitmapData,
    _pass: number,
    _matrix: Matrix | null,
    rect: Rectangle | null,
  ): boolean {
    const { parameters } = this;
    const { matrixX, matrixY, clamp, preserveAlpha } = parameters;
    const shape = `${matrixX},${matrixY},${clamp},${preserveAlpha}`;
    // The array's length hangs on the size too, so both are renewed together; the shader's
    // register count must match it.
    if (shape !== this._shape) {
      this._shape = shape;
      this._fragment = convolutionText(parameters);
      this._constants = new Float32Array(4 * (WEIGHTS + registersOf(matrixX) * matrixY));
    }
    const constants = this._constants;
    const { __width: width, __height: height } = source.__getTexture()!;
    // Without a rectangle, the used part of the bitmap counts, which can be smaller than its
    // texture.
    const left = rect?.x ?? 0;
    const top = rect?.y ?? 0;
    const right = left + (rect?.width ?? source.__usedWidth);
    const bottom = top + (rect?.height ?? source.__usedHeight);
    const x = reach(matrixX);
    const y = reach(matrixY);
    put(constants, 0, 1 / width, 1 / height, parameters.divisor, parameters.bias / 255);
    put(constants, 1, left / width, top / height, right / width, bottom / height);
    putColor(constants, 2, parameters.color, parameters.alpha);
    put(
      constants,
      3,
      (left - x) / width,
      (top - y) / height,
      (right + x) / width,
      (bottom + y) / height,
    );
    const row = 4 * registersOf(matrixX);
    // For a matrix 5 wide, a row takes 8 numbers. Weight 7 lands at 16 + 8 + 2 = 26, the third
    // place of register 6, where the shader looks for x = 2, y = 1. Absent weights are written as
    // 0, which also clears those of an earlier drawing.
    for (let i = 0; i < matrixX * matrixY; i++) {
      const at = 4 * WEIGHTS + row * Math.floor(i / matrixX) + (i % matrixX);
      constants[at] = parameters.matrix?.[i] ?? 0;
    }
    return this._use(ctx, this._fragment, constants);
  }
}
