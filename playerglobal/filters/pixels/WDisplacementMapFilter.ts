import type { Matrix } from "../../display/geometry/Matrix";
import type { Rectangle } from "../../display/geometry/Rectangle";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { put, putColor, registerFilter, WBitmapFilter } from "../WBitmapFilter";
import type { DisplacementMapFilter } from "./DisplacementMapFilter";

/** By mode. Where the picture ends, smoothing would mix in what lies beyond: hence the margin. */
const MODES: Readonly<Record<string, string>> = {
  clamp: "vec4 color = texel(clamp(at, margin, size - margin));",
  color: "vec4 color = mix(fc0[5], texel(at), isIn(at, size));",
  ignore: "vec4 color = texel(place + shift * isIn(at, size));",
  wrap: `at += size * step(at, vec2(0.0));
  vec4 color = texel(at - size * step(size, at));`,
};

/**
 * `fc0` leads from the picture to the map, then holds the sizes of both, half a pixel of the
 * picture and its place in the bitmap, which may have room around it; the shares that the map's
 * channels have in the two directions, the outer colour, and half a pixel of the map.
 */
const displacementText = (mode: string): string => `uniform sampler2D fs0;
uniform sampler2D fs1;
uniform vec4 fc0[7];
varying vec2 vUV;
float isIn(vec2 at, vec2 size) {
  vec2 inside = step(vec2(0.0), at) * step(at, size);
  return inside.x * inside.y;
}
vec4 texel(vec2 at) {
  return texture2D(fs0, at + fc0[2].zw);
}
void main() {
  vec2 size = fc0[1].xy;
  vec2 margin = fc0[2].xy;
  vec2 place = vUV - fc0[2].zw;
  vec2 onMap = (place - fc0[0].xy) * fc0[0].zw;
  vec2 mapMargin = fc0[6].xy;
  vec4 level = texture2D(fs1, clamp(onMap, mapMargin, fc0[1].zw - mapMargin));
  level.rgb -= 0.5;
  vec2 shift = vec2(dot(level, fc0[3]), dot(level, fc0[4])) * isIn(onMap, fc0[1].zw);
  vec2 at = place + shift;
  ${mode}
  gl_FragColor = color * isIn(place, size);
}`;
/** Made on first use. */
const texts: Record<string, string> = {};

/** Position of a channel, by its number; alpha stands in for sums of several. */
const positionOf = (channel: number): number => [3, 0, 1, 3, 2][channel] ?? 3;

export class WDisplacementMapFilter extends WBitmapFilter {
  parameters!: DisplacementMapFilter;
  override __smoothing = true;
  private readonly _constants = new Float32Array(28);

  static {
    registerFilter(this, "DisplacementMapFilter");
  }

  override __setup(
    ctx: WebGLContext2D,
    source: BitmapData,
    _pass: number,
    matrix: Matrix | null,
    rect: Rectangle | null,
  ): boolean {
    const { _constants: constants, parameters } = this;
    const { mapBitmap: map, mapPoint, componentX, componentY } = parameters;
    const mapTexture = map?.__getTexture();
    // The program may have disposed of its map.
    if (!map || !mapTexture) return false;
    const scaleX = matrix ? matrix.a + matrix.c : 1;
    const scaleY = matrix ? matrix.b + matrix.d : 1;
    const { __width: width, __height: height } = source.__getTexture()!;
    const { __width: mapWidth, __height: mapHeight } = mapTexture;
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
      (rect?.width ?? source.__usedWidth) / width,
      (rect?.height ?? source.__usedHeight) / height,
      map.__usedWidth / mapWidth,
      map.__usedHeight / mapHeight,
    );
    put(constants, 2, 0.5 / width, 0.5 / height, (rect?.x ?? 0) / width, (rect?.y ?? 0) / height);
    constants.fill(0, 12, 20);
    if (componentX) constants[12 + positionOf(componentX)] = (parameters.scaleX * scaleX) / width;
    if (componentY) constants[16 + positionOf(componentY)] = (parameters.scaleY * scaleY) / height;
    putColor(constants, 5, parameters.color, parameters.alpha);
    put(constants, 6, 0.5 / mapWidth, 0.5 / mapHeight);
    ctx.setSampler1BitmapData(map);
    const mode = MODES[parameters.mode ?? ""] ?? MODES.wrap;
    texts[mode] ??= displacementText(mode);
    return this._use(ctx, texts[mode], constants);
  }
}
