import type { WContext3D } from "../gpu/WContext3D";
import { QUAD_VERTEX } from "../render/programs/WGLSingleShaders";
import { MOST_PAIRS } from "./blurSteps";
import { WBitmapFilter } from "./WBitmapFilter";

/**
 * `fc64` holds the step from one sample to the next and the number of pairs, then the weight of the
 * middle and the falloff. One loop serves all radii: drivers are slow with long programs.
 */
const BLURRED = `vec4 color = texture2D(fs0, vUV) * fc64[1].x;
  for (int i = 1; i <= ${MOST_PAIRS}; i++) {
    float at = float(i);
    if (at > fc64[0].z) break;
    vec2 shift = fc64[0].xy * at;
    color += (texture2D(fs0, vUV - shift) + texture2D(fs0, vUV + shift)) * (fc64[1].x - fc64[1].y * at);
  }`;

export const BLUR_TEXT = `uniform sampler2D fs0;
uniform vec4 fc64[2];
varying vec2 vUV;
void main() {
  ${BLURRED}
  gl_FragColor = color;
}`;

/**
 * `fc32` holds whether the colour is replaced, whether alpha is inverted, and a factor for alpha;
 * `fc33` the colour and the strength.
 */
export const SHADOW_TEXT = `uniform sampler2D fs0;
uniform vec3 fc32;
uniform vec4 fc33;
uniform vec4 fc64[2];
varying vec2 vUV;
void main() {
  ${BLURRED}
  color.a = abs(fc32.y - color.a);
  color.rgb = mix(color.rgb / max(color.a, 0.001), fc33.rgb, fc32.x);
  color.a = min(color.a * fc33.a, 1.0) * fc32.z;
  gl_FragColor = vec4(color.rgb * color.a, color.a);
}`;

/** Lets the GPU's driver compile the programs of blurs and shadows while nothing is drawn yet. */
export function compileAhead(device: WContext3D): void {
  for (const text of [BLUR_TEXT, SHADOW_TEXT]) {
    WBitmapFilter.__compileProgram(device, QUAD_VERTEX, text);
  }
}
