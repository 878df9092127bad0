/*
 * Composes GLSL programs that show one texture on one quad, with an optional colour transform and
 * fill. The switches become an integer key, under which a finished program is found or a new one
 * is stored, so a combination is compiled once for an instance. Matrices, colours and fill limits
 * come from uniforms, which must be set before drawing.
 */
import type { WProgram3D } from "../../gpu/programs/WProgram3D";
import type { WContext3D } from "../../gpu/WContext3D";
import { define } from "../../kernel/definitions";
import { register } from "../../kernel/register";
import { colorStep, constantsText, fillTexel, fragmentText, vertexText } from "./glsl";
import {
  colorKey,
  colorSwitches,
  fillKey,
  fillsByClamp,
  fillsByRepeat,
  WGLShaders,
} from "./WGLShaders";

/** One quad: its place in the target, and the part of the texture that it shows. */
export const QUAD_VERTEX = `attribute vec2 va0;
attribute vec2 va1;
uniform mat4 vc0;
uniform mat4 vc4;
uniform vec4 vcPositionScale;
varying vec2 vUV;
void main() {
  vUV = (vc4 * vec4(va1, 0.0, 1.0)).xy;
  gl_Position = vc0 * vec4(va0, 0.0, 1.0) * vcPositionScale;
}`;

/** Programs that draw one quad from a bitmap's own texture, tiled or edge-extended if asked. */
export class WGLSingleShaders extends WGLShaders {
  static {
    register(this, "zovir.__native.renderer.webgl.shaders::WGLSingleShaders", { plain: true });
    define("zovir.__native.renderer.webgl.webgl20.shaders::WGL20SingleShaders", this);
    define("zovir.__native.renderer.webgl.webgl10.shaders::WGL10SingleShaders", this);
  }

  getProgram(
    context: WContext3D,
    alphaOnly: boolean,
    multiplier: boolean,
    offset: boolean,
    repeat: boolean,
    clamp: boolean,
  ): WProgram3D {
    // Colour bits take 1, 2 and 4, the fill 8 or 16: an offset with an extended edge gives 17.
    // Asking for both fills gives the same key as repeat alone.
    const key = colorKey(alphaOnly, multiplier, offset) | fillKey(repeat, clamp);
    return this.shadersMap.get(key) ?? this._make(context, key);
  }

  /**
   * The switches are read back from the key alone, so equal keys cannot stand for different texts.
   */
  private _make(context: WContext3D, key: number): WProgram3D {
    const colors = colorSwitches(key);
    const repeat = fillsByRepeat(key);
    const clamp = fillsByClamp(key);
    // Declarations and statements are built from the same switches: a uniform that a step reads
    // must also be declared by `constantsText`.
    const fragment = `uniform sampler2D fs0;
${constantsText(colors, repeat, clamp)}
varying vec2 vUV;
void main() {
  vec4 texel = ${fillTexel("vUV", repeat, clamp)};
  ${colorStep(colors, "fc0", "fc1")}
  gl_FragColor = texel;
}`;
    const { version } = context;
    return this.compile(
      context,
      key,
      vertexText(version, QUAD_VERTEX),
      fragmentText(version, fragment),
    );
  }
}
