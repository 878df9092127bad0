/*
 * Composes GLSL programs that blend a source texture with a texture of the destination, for modes
 * whose formula needs both colours. A request is packed into one integer key, which finds a
 * program compiled earlier or is decoded again to write the text of a new one. The fragment text
 * samples both textures, applies the colour transform to the source and ends in the mode's
 * compositing formula.
 */
import type { WProgram3D } from "../../gpu/programs/WProgram3D";
import type { WContext3D } from "../../gpu/WContext3D";
import { define } from "../../kernel/definitions";
import { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { BlendMode } from "../../swf/consts/BlendMode";
import { constantsText, fillTexel, fragmentText, transformedColor, vertexText } from "./glsl";
import {
  colorKey,
  colorSwitches,
  fillKey,
  fillsByClamp,
  fillsByRepeat,
  WGLShaders,
} from "./WGLShaders";

/** One quad, and the part of the target that it covers. */
export const BLEND_VERTEX = `attribute vec2 va0;
attribute vec2 va1;
uniform mat4 vc0;
uniform mat4 vc4;
uniform mat4 vc8;
uniform vec4 vcPositionScale;
varying vec2 vUV0;
varying vec2 vUV1;
void main() {
  vUV0 = (vc4 * vec4(va1, 0.0, 1.0)).xy;
  vUV1 = (vc8 * vec4(va1, 0.0, 1.0)).xy;
  gl_Position = vc0 * vec4(va0, 0.0, 1.0) * vcPositionScale;
}`;

/**
 * Where the tested colour is at most 0.5, step gives 1 and the doubled product is taken, otherwise
 * the screen-like form. With d tested, d = 0.25 and s = 0.5 give 0.25, while d = 0.75 and s = 0.5
 * give 0.75.
 */
const hardLight = (tested: string): string =>
  `mix(2.0 * (d.rgb + s.rgb - d.rgb * s.rgb) - 1.0, 2.0 * d.rgb * s.rgb, step(${tested}, vec3(0.5)))`;

/** What becomes of the colours s (source) and d (destination) where both cover a pixel fully. */
const BLENDS: ReadonlyMap<number, string> = new Map([
  [BlendMode.MULTIPLY, "d.rgb * s.rgb"],
  [BlendMode.LIGHTEN, "max(d.rgb, s.rgb)"],
  [BlendMode.DARKEN, "min(d.rgb, s.rgb)"],
  [BlendMode.DIFFERENCE, "abs(d.rgb - s.rgb)"],
  [BlendMode.OVERLAY, hardLight("d.rgb")],
  [BlendMode.HARDLIGHT, hardLight("s.rgb")],
]);

/** Programs for the blend modes that fixed factors cannot express: they read the destination. */
export class WGLBlendModeShaders extends WGLShaders {
  /**
   * Inversion is added by hand because it has its own formula in `compositing` and no entry in the
   * table.
   */
  static readonly sBlendModeWithShader: ReadonlySet<number> = new Set([
    ...BLENDS.keys(),
    BlendMode.INVERT,
  ]);

  static {
    register(this, "zovir.__native.renderer.webgl.shaders::WGLBlendModeShaders", { plain: true });
    define("zovir.__native.renderer.webgl.webgl20.shaders::WGL20BlendModeShaders", this);
    define("zovir.__native.renderer.webgl.webgl10.shaders::WGL10BlendModeShaders", this);
  }

  /** The mode itself, or 0 when fixed factors serve it. */
  hasBlendProgram(mode: number): number {
    const known = int(mode);
    return WGLBlendModeShaders.sBlendModeWithShader.has(known) ? known : 0;
  }

  getProgram(
    context: WContext3D,
    mode: number,
    alphaOnly: boolean,
    multiplier: boolean,
    offset: boolean,
    repeat: boolean,
    clamp: boolean,
  ): WProgram3D {
    // The mode sits above bit 16, clear of the colour bits 1, 2 and 4 and the fill bits 8 and 16.
    // Multiplier, offset and repeat together give mode << 16 | 11. Modes without a program become
    // 0 and share one variant, which composites as plain source over destination.
    const key =
      (this.hasBlendProgram(mode) << 16) |
      colorKey(alphaOnly, multiplier, offset) |
      fillKey(repeat, clamp);
    return this.shadersMap.get(key) ?? this._make(context, key);
  }

  private _make(context: WContext3D, key: number): WProgram3D {
    const colors = colorSwitches(key);
    const repeat = fillsByRepeat(key);
    const clamp = fillsByClamp(key);
    const fragment = `uniform sampler2D fs0;
uniform sampler2D fs1;
${constantsText(colors, repeat, clamp)}
varying vec2 vUV0;
varying vec2 vUV1;
void main() {
  vec4 s = ${fillTexel("vUV0", repeat, clamp)};
  vec4 d = texture2D(fs1, vUV1);
  ${compositing(key >> 16, transformedColor(colors, "s", "fc0", "fc1"))}
}`;
    const { version } = context;
    return this.compile(
      context,
      key,
      vertexText(version, BLEND_VERTEX),
      fragmentText(version, fragment),
    );
  }
}

/** The result is multiplied by its alpha, like every target's content. */
function compositing(mode: number, transformed: string): string {
  // A fully transparent source skips the transform, so an offset cannot make it visible.
  const recolor = transformed === "s" ? "" : `if (s.a > 0.0) s = ${transformed};`;
  const alpha = "d.a + s.a * (1.0 - d.a)";
  if (mode === BlendMode.INVERT) {
    // Only the alpha of the source counts here, so nothing is divided by alpha first. An opaque
    // source turns 0.25 into 1 + 0.25 - 0.5 = 0.75, and a transparent one leaves the destination
    // as it was.
    return `${recolor}
  gl_FragColor = vec4(s.a + d.rgb - 2.0 * s.a * d.rgb, ${alpha});`;
  }
  // The formulas expect plain colours, so alpha is divided out, except where it is zero.
  // Multiplying s = 0.5 at alpha 0.5 onto an opaque d = 0.5 gives 0.25 + (0.5 - 0.5 * 0.75) =
  // 0.375.
  return `if (s.a > 0.0) s.rgb /= s.a;
  if (d.a > 0.0) d.rgb /= d.a;
  ${recolor}
  vec3 both = ${BLENDS.get(mode) ?? "s.rgb"};
  gl_FragColor = vec4(
    s.a * s.rgb + d.a * (d.rgb - s.a * (d.rgb + s.rgb - both)),
    ${alpha}
  );`;
}
