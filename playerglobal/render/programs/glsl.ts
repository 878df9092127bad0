/** Which parts of a colour transform a program applies; alpha alone excludes the other two. */
export interface ColorSwitches {
  readonly alphaOnly: boolean;
  readonly multiplier: boolean;
  readonly offset: boolean;
}

/** The texts are written in GLSL ES 1.00; these lines let a WebGL 2 device read them as 3.00. */
const VERTEX_HEAD = `#version 300 es
#define attribute in
#define varying out
`;
const FRAGMENT_HEAD = `#version 300 es
precision highp float;
#define varying in
#define texture2D texture
#define gl_FragColor fragColor
out vec4 fragColor;
`;

export function vertexText(version: number, text: string): string {
  return version === 2 ? VERTEX_HEAD + text : text;
}

export function fragmentText(version: number, text: string): string {
  return (version === 2 ? FRAGMENT_HEAD : "precision highp float;\n") + text;
}

/** Declares what `fillTexel` and the colour step read from the constant registers. */
export function constantsText(colors: ColorSwitches, repeat: boolean, clamp: boolean): string {
  return [
    colors.alphaOnly || colors.multiplier ? "uniform vec4 fc0;" : "",
    colors.offset ? "uniform vec4 fc1;" : "",
    repeat || clamp ? "uniform mat4 fc2;" : "",
    repeat || clamp ? "uniform vec2 fc6;" : "",
  ].join("\n");
}

/**
 * The texel of an image, of its endless repetition, or of the image with its edges extended. Fills
 * keep off the image's very edge, where smoothing would mix in what lies beside it in the texture.
 */
export function fillTexel(uv: string, repeat: boolean, clamp: boolean): string {
  if (!repeat && !clamp) return `texture2D(fs0, ${uv})`;
  const inImage = repeat ? `fract(${uv})` : uv;
  return `texture2D(fs0, (fc2 * vec4(clamp(${inImage}, fc6, 1.0 - fc6), 0.0, 1.0)).xy)`;
}

/** The transformed colour, clamped; the colour itself without a switch. */
export function transformedColor(
  colors: ColorSwitches,
  color: string,
  multiplier: string,
  offset: string,
): string {
  if (colors.alphaOnly) {
    return `clamp(vec4(${color}.rgb, ${color}.a * ${multiplier}.a), 0.0, 1.0)`;
  }
  if (!colors.multiplier && !colors.offset) return color;
  const scaled = colors.multiplier ? `${color} * ${multiplier}` : color;
  return `clamp(${scaled}${colors.offset ? ` + ${offset}` : ""}, 0.0, 1.0)`;
}

/**
 * Statements that put the transformed colour in place of `texel`, a colour multiplied by its
 * alpha. Fully transparent texels stay so, whatever the offsets.
 */
export function colorStep(colors: ColorSwitches, multiplier: string, offset: string): string {
  const transformed = transformedColor(colors, "texel", multiplier, offset);
  if (transformed === "texel") return "";
  return `if (texel.a > 0.0) {
    texel.rgb /= texel.a;
    texel = ${transformed};
    texel.rgb *= texel.a;
  }`;
}
