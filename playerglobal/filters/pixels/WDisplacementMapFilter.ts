import type { Matrix } from "../../display/geometry/Matrix";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { put, putColor, registerFilter, WBitmapFilter } from "../WBitmapFilter";
import type { DisplacementMapFilter } from "./DisplacementMapFilter";

/** By mode. Where the picture ends, smoothing would mix in what lies beyond: hence the margin. */
const MODES: Readonly<Record<string, string>> = {
  clamp: "gl_FragColor = texture2D(fs0, clamp(at, margin, size - margin));",
  color: "gl_FragColor = mix(fc0[5], texture2D(fs0, at), isIn(at, size));",
  ignore: "gl_FragColor = texture2D(fs0, vUV + shift * isIn(at, size));",
  wrap: `at += size * step(at, vec2(0.0));
  gl_FragColor = texture2D(fs0, at - size * step(size, at));`,
};

/**
 * `fc0` leads from the picture to the map, then holds the sizes of both, half a pixel of the
 * picture, the shares that the map's channels have in the two directions, and the outer colour.
 */
const displacementText = (mode: string): string => `uniform sampler2D fs0;
uniform sampler2D fs1;
uniform vec4 fc0[6];
varying vec2 vUV;
float isIn(vec2 at, vec2 size) {
  vec2 inside = step(vec2(0.0), at) * step(at, size);
  return inside.x * inside.y;
}
void main() {
  vec2 size = fc0[1].xy;
  vec2 margin = fc0[2].xy;
  vec2 onMap = (vUV - fc0[0].xy) * fc0[0].zw;
  vec4 level = texture2D(fs1, onMap) - vec4(0.5, 0.5, 0.5, 0.0);
  vec2 shift = vec2(dot(level, fc0[3]), dot(level, fc0[4])) * isIn(onMap, fc0[1].zw);
  vec2 at = vUV + shift;
  ${mode}
}`;
/** Made on first use. */
const texts: Record<string, string> = {};

/** Position of a channel, by its number; alpha stands in for sums of several. */
const positionOf = (channel: number): number => [3, 0, 1, 3, 2][channel] ?? 3;

export class WDisplacementMapFilter extends WBitmapFilter {
  parameters!: DisplacementMapFilter;
  override __smoothing = true;
  private readonly _constants = new Float32Array(24);

  static {
    registerFilter(this, "DisplacementMapFilter");
  }

  override __setup(
    ctx: WebGLContext2D,
    source: BitmapData,
    _pass: number,
    matrix: Matrix | null,
  ): boolean {
    const { _constants: constants, parameters } = this;
    const { mapBitmap: map, mapPoint, componentX, componentY } = parameters;
    if (map === null) return false;
    const scaleX = matrix ? matrix.a + matrix.c : 1;
    const scaleY = matrix ? matrix.b + matrix.d : 1;
    const { __width: width, __height: height } = source.__getTexture()!;
    const { __width: mapWidth, __height: mapHeight } = map.__getTexture()!;
    put(
      constants,
      0,
      (mapPoint.x * scaleX) / width,
      (mapPoint.y * scaleY) / height,
      width / (mapWidth * scaleX),
      height / (mapHeight * scaleY),
    );
    put(
      constants,
      1,
      source.__usedWidth / width,
      source.__usedHeight / height,
      map.__usedWidth / mapWidth,
      map.__usedHeight / mapHeight,
    );
    put(constants, 2, 0.5 / width, 0.5 / height);
    constants.fill(0, 12, 20);
    if (componentX) constants[12 + positionOf(componentX)] = (parameters.scaleX * scaleX) / width;
    if (componentY) constants[16 + positionOf(componentY)] = (parameters.scaleY * scaleY) / height;
    putColor(constants, 5, parameters.color, parameters.alpha);
    ctx.setSampler1BitmapData(map);
    const mode = MODES[parameters.mode ?? ""] ?? MODES.wrap;
    texts[mode] ??= displacementText(mode);
    return this._use(ctx, texts[mode], constants);
  }
}
