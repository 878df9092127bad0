import type { WContext3D } from "../gpu/WContext3D";
import { QUAD_VERTEX } from "../render/programs/WGLSingleShaders";
import { type BlurSnippet, LOW_BLURS, SMOOTH_BLURS } from "./blurSnippets";
import { WBitmapFilter } from "./WBitmapFilter";

/** `fc64` is the step from the middle of the blur to its edge. */
const blurred = ({ code }: BlurSnippet): string => `vec4 color = vec4(0.0);
  ${code.replaceAll("STEP", "fc64")}`;

export const blurText = (snippet: BlurSnippet): string => `uniform sampler2D fs0;
uniform vec2 fc64;
varying vec2 vUV;
void main() {
  ${blurred(snippet)}
  gl_FragColor = color;
}`;

/**
 * `fc32` holds whether the colour is replaced, whether the strength counts and whether alpha is
 * inverted, then a factor for alpha; `fc33` the colour and the strength.
 */
export const shadowText = (snippet: BlurSnippet): string => `uniform sampler2D fs0;
uniform vec4 fc32;
uniform vec4 fc33;
uniform vec2 fc64;
varying vec2 vUV;
void main() {
  ${blurred(snippet)}
  if (fc32.z > 0.0) color.a = 1.0 - color.a;
  if (fc32.x > 0.0) color.rgb = fc33.rgb;
  else if (color.a > 0.0) color.rgb /= color.a;
  if (fc32.y > 0.0) color.a = min(color.a * fc33.a, 1.0);
  color.a *= fc32.w;
  gl_FragColor = vec4(color.rgb * color.a, color.a);
}`;

/** Lets the GPU's driver compile all blurs and shadows while nothing is drawn yet. */
export function compileAhead(device: WContext3D): void {
  for (const text of [shadowText, blurText]) {
    for (const snippet of [...LOW_BLURS, ...SMOOTH_BLURS]) {
      WBitmapFilter.__compileProgram(device, QUAD_VERTEX, text(snippet));
    }
  }
}
