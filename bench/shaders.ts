import { Point } from "../playerglobal/display/geometry/Point";
import { BlurFilter } from "../playerglobal/filters/BlurFilter";
import { DropShadowFilter } from "../playerglobal/filters/DropShadowFilter";
import "../playerglobal/filters/fillSlots";
import type { BitmapFilter } from "../playerglobal/filters/BitmapFilter";
import { ColorMatrixFilter } from "../playerglobal/filters/pixels/ColorMatrixFilter";
import { ConvolutionFilter } from "../playerglobal/filters/pixels/ConvolutionFilter";
import { DisplacementMapFilter } from "../playerglobal/filters/pixels/DisplacementMapFilter";
import { GradientGlowFilter } from "../playerglobal/filters/rims/GradientGlowFilter";
import { WProgram3D } from "../playerglobal/gpu/programs/WProgram3D";
import { BitmapData } from "../playerglobal/render/bitmap/BitmapData";
import { openContext } from "../playerglobal/render/testing";

/**
 * How long the driver takes for the program of each filter, and then for the first draw with it. Each is
 * compiled several times, always a little different, since drivers remember what they have compiled; the
 * shortest time counts. Where the processor draws, the first draw takes long with any program: the one
 * that paints a single colour tells how long.
 */

const SAMPLES = 7;
const SIDE = 16;

const convolution = (side: number): ConvolutionFilter =>
  new ConvolutionFilter(side, side, Array(side * side).fill(1), side * side);
const map = (): BitmapData => new BitmapData(SIDE, SIDE, true, 0xff808080);

const CASES: Readonly<Record<string, (target: BitmapData) => BitmapFilter | undefined>> = {
  blur: () => new BlurFilter(),
  "shadow, glow and rims": () => new DropShadowFilter(),
  "colour matrix": () => new ColorMatrixFilter(),
  "convolution, 3 x 3": () => convolution(3),
  "convolution, 15 x 15": () => convolution(15),
  displacement: () => new DisplacementMapFilter(map(), new Point(), 1, 2, 4, 4),
  "gradient of 4 colours": () =>
    new GradientGlowFilter(4, 45, [0, 255, 65280, 16711680], [1, 1, 1, 1], [0, 80, 160, 255]),
  noise: (target) => void target.noise(1),
  "clouds of 6 octaves": (target) => void target.perlinNoise(8, 8, 6, 1, false, false),
};

type Texts = readonly [vertex: string, fragment: string];

/** The programs that are started while the filter is used. */
function programsOf(use: (target: BitmapData) => BitmapFilter | undefined): Texts[] {
  const found: Texts[] = [];
  const { startGLSL } = WProgram3D.prototype;
  WProgram3D.prototype.startGLSL = function (vertex, fragment) {
    found.push([vertex, fragment]);
    startGLSL.call(this, vertex, fragment);
  };
  const target = new BitmapData(SIDE, SIDE, true, 0xffff0000);
  const filter = use(target);
  if (filter) target.applyFilter(target, target.rect, new Point(), filter);
  target.getPixel(0, 0);
  WProgram3D.prototype.startGLSL = startGLSL;
  return found;
}

let made = 0;

function compile(gl: WebGLRenderingContext, texts: Texts): [link: number, draw: number] {
  const name = `vUV${++made}`;
  const start = performance.now();
  const program = gl.createProgram();
  for (const [i, type] of [gl.VERTEX_SHADER, gl.FRAGMENT_SHADER].entries()) {
    const shader = gl.createShader(type)!;
    const text = texts[i].replaceAll("vUV", name);
    gl.shaderSource(shader, text);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
  }
  gl.linkProgram(program);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) throw gl.getProgramInfoLog(program);
  const linked = performance.now();
  gl.useProgram(program);
  gl.drawArrays(gl.TRIANGLES, 0, 3);
  gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(4));
  const drawn = performance.now();
  gl.deleteProgram(program);
  return [linked - start, drawn - linked];
}

const COLOR: Texts = [
  "attribute vec2 vUV; void main() { gl_Position = vec4(vUV, 0.0, 1.0); }",
  "void main() { gl_FragColor = vec4(1.0); }",
];

function report(name: string, texts: Texts): void {
  const times = Array.from({ length: SAMPLES }, () => compile(gl, texts));
  const [link, draw] = [0, 1].map((i) => Math.min(...times.map((time) => time[i])));
  console.log(`${name}: ${link.toFixed(1)} ms, first draw ${draw.toFixed(1)} ms`);
}

openContext(2, SIDE, SIDE);
const gl = document.createElement("canvas").getContext("webgl2")!;

report("a single colour", COLOR);
// What all filters share is compiled before they are looked at.
programsOf(() => convolution(0));
for (const [name, use] of Object.entries(CASES)) {
  for (const texts of programsOf(use)) report(name, texts);
}
