import type { BitmapData } from "../render/bitmap/BitmapData";
import type { PerlinNoiseSettings } from "../render/filterHook";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { put, registerFilter, WBitmapFilter } from "./WBitmapFilter";

const MOST_OCTAVES = 50;
const SEEDS = 1000000;
/** Registers before those of the offsets. */
const OFFSETS = 4;

/**
 * Every octave is a grid of random values, blended between the grid's points, half as large as the
 * one before and fainter. `fc0` holds the size of the first grid; then, for each channel, which of
 * the layers it shows, followed by the sine of a layer's seed, for which GPUs are too inexact.
 */
const perlinText = (
  octaves: number,
  layers: number,
): string => `uniform vec4 fc0[${OFFSETS + octaves}];
float point(vec2 at, float seed) {
  return fract(sin(dot(at * seed, vec2(12.9898, 78.233))) * 43758.5453123);
}
float grid(vec2 at, float seed) {
  vec2 cell = floor(at);
  vec2 share = smoothstep(0.0, 1.0, at - cell);
  vec2 next = vec2(1.0, 0.0);
  return mix(
    mix(point(cell, seed), point(cell + next, seed), share.x),
    mix(point(cell + next.yx, seed), point(cell + next.xx, seed), share.x),
    share.y
  );
}
float clouds(float seed) {
  vec2 size = fc0[0].xy;
  float strength = 1.0;
  float sum = 0.0;
  float most = 0.0;
  for (int i = 0; i < ${octaves}; i++) {
    sum += strength * grid((gl_FragCoord.xy + fc0[${OFFSETS} + i].xy) / size, seed);
    most += strength;
    strength *= 0.6;
    size /= 2.0;
  }
  return sum / most;
}
void main() {
  vec3 layers = vec3(0.0);
  ${["x", "y", "z"]
    .slice(0, layers)
    .map((layer, i) => `layers.${layer} = clouds(fc0[${i + 1}].w);`)
    .join("\n  ")}
  gl_FragColor = vec4(dot(layers, fc0[1].xyz), dot(layers, fc0[2].xyz), dot(layers, fc0[3].xyz), 1.0);
}`;

export class WPerlinNoiseFilter extends WBitmapFilter {
  settings!: PerlinNoiseSettings;
  private _constants = new Float32Array(0);
  private _fragment = "";
  private _octaves = 0;
  private _layers = 0;

  static {
    registerFilter(this, "PerlinNoiseFilter");
  }

  override __setup(ctx: WebGLContext2D, _source: BitmapData): boolean {
    const { baseX, baseY, numOctaves, randomSeed, channelOptions, grayScale, offsets } =
      this.settings;
    const octaves = Math.min(Math.max(numOctaves, 1), MOST_OCTAVES);
    if (octaves !== this._octaves) this._constants = new Float32Array(4 * (OFFSETS + octaves));
    const constants = this._constants;
    put(constants, 0, baseX, baseY);
    let layers = 0;
    for (let channel = 0; channel < 3; channel++) {
      put(constants, 1 + channel, 0, 0, 0, Math.sin((randomSeed % SEEDS) + channel));
      if (grayScale) constants[4 + 4 * channel] = 1;
      else if ((channelOptions >> channel) & 1) constants[4 + 4 * channel + layers++] = 1;
    }
    if (grayScale) layers = 1;
    for (let i = 0; i < octaves; i++) {
      put(constants, OFFSETS + i, offsets?.[i]?.x ?? 0, offsets?.[i]?.y ?? 0);
    }
    if (octaves !== this._octaves || layers !== this._layers) {
      this._octaves = octaves;
      this._layers = layers;
      this._fragment = perlinText(octaves, layers);
    }
    return this._use(ctx, this._fragment, constants);
  }
}
