/** Brings the kernel language's words into GLSL ES 1.00. An image is always given with its size. */
const WORDS = `${["float", "int", "bool", "pixel"]
  .flatMap((word, kind) =>
    [2, 3, 4].map((size) => `#define ${word}${size} ${["", "i", "b", ""][kind]}vec${size}`),
  )
  .join("\n")}
#define pixel1 float
#define float2x2 mat2
#define float3x3 mat3
#define float4x4 mat4
#define sample sampleLinear
#define fs0 fs0, fc0
#define fs1 fs1, fc1
#define fs2 fs2, fc2
`;

/**
 * Coordinates are pixels; beyond the image there is nothing. `fc0` holds those of the first pixel
 * that is drawn, then the size of the first image, like the registers of the others.
 */
export const filterText = (declarations: string, code: string): string => `uniform vec4 fc0;
uniform vec4 fc1;
uniform vec4 fc2;
${declarations}vec2 outCoord() {
  return gl_FragCoord.xy + fc0.xy;
}
vec4 sampleLinear(sampler2D image, vec4 size, vec2 at) {
  vec2 inside = step(vec2(0.0), at) * step(at, size.zw);
  return texture2D(image, at / size.zw) * inside.x * inside.y;
}
vec4 sampleNearest(sampler2D image, vec4 size, vec2 at) {
  return sampleLinear(image, size, floor(at) + 0.5);
}
${WORDS}${code}
void main() {
  evaluatePixel();
}`;

/**
 * Of both images the kernel sees the one pixel that it is to blend, as if that were opaque; what it
 * makes of them shows as far as the source does.
 */
export const blendText = (declarations: string, code: string): string => `${declarations}
varying vec2 vUV0;
varying vec2 vUV1;
vec2 outCoord() {
  return gl_FragCoord.xy;
}
vec4 sampleLinear(sampler2D image, vec2 pixel, vec2 at) {
  vec4 color = texture2D(image, pixel);
  return vec4(color.rgb / max(color.a, 0.001), 1.0);
}
void showOverTarget() {
  vec4 result = vec4(gl_FragColor.rgb * gl_FragColor.a, gl_FragColor.a);
  gl_FragColor = mix(texture2D(fs1, vUV1), result, texture2D(fs0, vUV0).a);
}
#define sampleNearest sampleLinear
${WORDS}${code}
void main() {
  evaluatePixel(vUV1, vUV0);
  showOverTarget();
}`;
