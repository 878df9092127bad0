import type { WProgram3D } from "../../gpu/programs/WProgram3D";
import type { WContext3D } from "../../gpu/WContext3D";
import { define } from "../../kernel/definitions";
import { register } from "../../kernel/register";
import { type ColorSwitches, colorStep, fragmentText, vertexText } from "./glsl";
import { colorKey, colorSwitches, WGLShaders } from "./WGLShaders";

const SMOOTHING_MIX = 8;

/**
 * Programs that draw many quads of one atlas page, each vertex with its own colour transform. A
 * negative u, of which the amount counts, asks for the smoothing sampler.
 */
export class WGLBatchingShaders extends WGLShaders {
  static {
    register(this, "zovir.__native.renderer.webgl.shaders::WGLBatchingShaders", { plain: true });
    define("zovir.__native.renderer.webgl.webgl20.shaders::WGL20BatchingShaders", this);
    define("zovir.__native.renderer.webgl.webgl10.shaders::WGL10BatchingShaders", this);
  }

  /** Only WebGL 2 can sample one page both smoothed and unsmoothed. */
  getProgram(
    context: WContext3D,
    alphaOnly: boolean,
    multiplier: boolean,
    offset: boolean,
    smoothingMix = false,
  ): WProgram3D {
    const mix = smoothingMix && context.version === 2;
    const key = colorKey(alphaOnly, multiplier, offset) | (mix ? SMOOTHING_MIX : 0);
    return this.shadersMap.get(key) ?? this._make(context, key);
  }

  private _make(context: WContext3D, key: number): WProgram3D {
    const colors = colorSwitches(key);
    const mix = (key & SMOOTHING_MIX) !== 0;
    return this.compile(
      context,
      key,
      vertexText(context.version, vertexBody(colors, mix)),
      fragmentText(context.version, fragmentBody(colors, mix)),
    );
  }
}

/** Values that travel from the vertices to the fragments, as far as a variant reads them. */
function varyings(colors: ColorSwitches, mix: boolean): string {
  return [
    "varying vec2 vUV;",
    colors.alphaOnly || colors.multiplier ? "varying vec4 vColMult;" : "",
    colors.offset ? "varying vec4 vColOffset;" : "",
    mix ? "varying float vSamplIndex;" : "",
  ].join("\n");
}

function vertexBody(colors: ColorSwitches, mix: boolean): string {
  return `attribute vec2 va0;
attribute vec2 va1;
attribute vec4 va2;
attribute vec4 va3;
uniform vec4 vcPositionScale;
${varyings(colors, mix)}
void main() {
  vUV = vec2(abs(va1.x), va1.y);
  ${colors.alphaOnly || colors.multiplier ? "vColMult = va2;" : ""}
  ${colors.offset ? "vColOffset = va3;" : ""}
  ${mix ? "vSamplIndex = va1.x < 0.0 ? 1.0 : 0.0;" : ""}
  gl_Position = vec4(va0, 0.0, 1.0) * vcPositionScale;
}`;
}

function fragmentBody(colors: ColorSwitches, mix: boolean): string {
  return `uniform sampler2D fs0;
${mix ? "uniform sampler2D fs1;" : ""}
${varyings(colors, mix)}
void main() {
  vec4 texel = ${mix ? "vSamplIndex > 0.5 ? texture2D(fs1, vUV) : " : ""}texture2D(fs0, vUV);
  ${colorStep(colors, "vColMult", "vColOffset")}
  gl_FragColor = texel;
}`;
}
