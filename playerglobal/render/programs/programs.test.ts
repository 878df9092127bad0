/*
 * Draws small images through the shader families on a real drawing context and compares the pixels
 * with expected values. Blend modes are measured against the 2D canvas, colour transforms against
 * the same arithmetic in plain numbers, and fills and smoothing against rows worked out by hand. A
 * test first sets the shared device, then binds its textures, then draws into a 4 by 4 target and
 * reads it back. The last test checks only mode names, numbers and which modes need a program.
 */
import { describe, expect, test } from "vitest";
import {
  WContext3DTextureFilter as Filter,
  WContext3DVertexBufferFormat as Format,
  WContext3DMipFilter as Mip,
  WContext3DProgramType as Stage,
  WContext3DWrapMode as Wrap,
} from "../../gpu/constants";
import type { WProgram3D } from "../../gpu/programs/WProgram3D";
import { makeDevice, readTarget, VERSIONS } from "../../gpu/testing";
import type { WContext3D } from "../../gpu/WContext3D";
import { BlendMode } from "../../swf/consts/BlendMode";
import { WGLBatchingShaders } from "./WGLBatchingShaders";
import { WGLBlendModeShaders } from "./WGLBlendModeShaders";
import { WGLSingleShaders } from "./WGLSingleShaders";

/**
 * Red, green and blue run from 0 to 255, alpha from 0 to 1.
 */
type Color = readonly [number, number, number, number];
const IDENTITY = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1];
/**
 * Chosen so that results leave the range on both sides: green 200 / 255 * 1.5 exceeds 1, and green
 * 0 with the offset -0.1 falls below 0. Both must be clamped.
 */
const MULTIPLIER = [0.5, 1.5, 1, 0.8];
const OFFSET = [0.2, -0.1, 0.4, 0.2];
/** Not multiplied by their alphas, which 8 bits hold exactly. */
const SOURCES: readonly Color[] = [
  [255, 0, 85, 1],
  [40, 200, 130, 0.6],
  [170, 90, 255, 0.2],
  [255, 255, 255, 0],
];
/**
 * Opaque, half covered and empty backgrounds, since the blend formulas treat the alpha of the
 * destination separately.
 */
const DESTINATIONS: readonly Color[] = [
  [0, 0, 0, 1],
  [120, 250, 60, 1],
  [200, 30, 140, 0.4],
  [0, 0, 0, 0],
];

/**
 * The helpers below read this, so a test must assign it before it makes a texture or draws.
 */
let device: WContext3D;

/**
 * Alpha joins the 0 to 255 scale here: [40, 200, 130, 0.6] becomes [24, 120, 78, 153].
 */
const premultiplied = ([r, g, b, a]: Color) => [r * a, g * a, b * a, 255 * a].map(Math.round);

/**
 * Takes four bytes for a pixel and expects a square image: 64 numbers make a side of 4.
 */
function texture(pixels: readonly number[]) {
  const side = Math.sqrt(pixels.length / 4);
  const made = device.createTexture(side, side, 0, false);
  made.uploadFromTypedArray(new Uint8Array(pixels));
  return made;
}
/**
 * Sources change along x and destinations along y, so the 16 pixels of the target pair every
 * source with every destination.
 */
const columns = () => texture([0, 1, 2, 3].flatMap(() => SOURCES.flatMap(premultiplied)));
const rows = () =>
  texture(DESTINATIONS.flatMap((color) => [0, 1, 2, 3].flatMap(() => premultiplied(color))));

function sample(unit: number, shown: ReturnType<typeof texture>, filter: number = Filter.NEAREST) {
  device.setSamplerStateAt(unit, Wrap.CLAMP, filter, Mip.MIPNONE);
  device.setTextureAt(unit, shown);
}

/** A quad over the target; the right half may ask for smoothing, as quads of a batch do. */
function draw(program: WProgram3D, sourceMatrix = IDENTITY, smoothRightHalf = false): number[] {
  // Twelve floats for a vertex: position at 0, texture coordinates at 2, multiplier at 4, offset
  // at 8. Clip space points up and the image down, hence 1 - 2 * y: the corner (0.5, 0) lands at
  // (0, 1).
  const corner = (x: number, y: number) => [2 * x - 1, 1 - 2 * y, x, y, ...MULTIPLIER, ...OFFSET];
  const half = (x: number) =>
    [corner(x, 0), corner(x + 0.5, 0), corner(x + 0.5, 1), corner(x, 1)].flat();
  const values = new Float32Array([...half(0), ...half(0.5)]);
  // Vertices 4 to 7 form the right half, and 12 * vertex + 2 is their u. It is 0.5 or 1 there, so
  // the sign is not lost on a zero.
  if (smoothRightHalf) for (let vertex = 4; vertex < 8; vertex++) values[12 * vertex + 2] *= -1;
  const vertices = device.createVertexBuffer(8, 12);
  vertices.uploadFromTypedArray(values);
  const indices = device.createIndexBuffer(12);
  indices.uploadFromTypedArray(new Uint16Array([0, 2, 1, 0, 3, 2, 4, 6, 5, 4, 7, 6]));
  const { FLOAT_2, FLOAT_4 } = Format;
  for (const [index, offset, format] of [
    [0, 0, FLOAT_2],
    [1, 2, FLOAT_2],
    [2, 4, FLOAT_4],
    [3, 8, FLOAT_4],
  ]) {
    device.setVertexBufferAt(index, vertices, offset, format);
  }
  device.setProgram(program);
  device.setRenderToTexture(device.createTexture(4, 4, 0, true));
  // A matrix fills four registers, hence the steps of 4. The constants are set whichever program
  // is drawn, as the families read different ones of them; batches take their colours from the
  // vertices instead.
  device.setProgramConstantsFromVector(Stage.VERTEX, 0, IDENTITY);
  device.setProgramConstantsFromVector(Stage.VERTEX, 4, sourceMatrix);
  device.setProgramConstantsFromVector(Stage.VERTEX, 8, IDENTITY);
  device.setProgramConstantsFromVector(Stage.FRAGMENT, 0, MULTIPLIER);
  device.setProgramConstantsFromVector(Stage.FRAGMENT, 1, OFFSET);
  device.setProgramConstantsFromVector(Stage.FRAGMENT, 2, IDENTITY);
  // Fills stay between 0.125 and 0.875 of the image.
  device.setProgramConstantsFromVector(Stage.FRAGMENT, 6, [0.125, 0.125, 0, 0]);
  device.drawTriangles(indices);
  return readTarget(device);
}

/**
 * Two steps of 255 are allowed, for rounding in 8-bit textures and targets. The message prints
 * both lists, since the largest difference alone does not tell which pixel is off.
 */
function expectClose(found: readonly number[], wanted: readonly number[]): void {
  const worst = Math.max(...found.map((value, i) => Math.abs(value - wanted[i])));
  expect(worst, `${found}\n${wanted}`).toBeLessThanOrEqual(2);
}

describe.each(VERSIONS)("WebGL %i", (version) => {
  test.each([
    [BlendMode.MULTIPLY, "multiply"],
    [BlendMode.LIGHTEN, "lighten"],
    [BlendMode.DARKEN, "darken"],
    [BlendMode.DIFFERENCE, "difference"],
    [BlendMode.OVERLAY, "overlay"],
    [BlendMode.HARDLIGHT, "hard-light"],
    [BlendMode.INVERT, "difference"],
  ] as const)("blend mode %i equals the canvas's %s", (mode, operation) => {
    device = makeDevice(version);
    sample(0, columns());
    sample(1, rows());
    const shaders = new WGLBlendModeShaders();
    const found = draw(shaders.getProgram(device, mode, false, false, false, false, false));

    const canvas = document.createElement("canvas").getContext("2d")!;
    const fill = ([r, g, b, a]: Color, x: number, y: number, width: number, height: number) => {
      canvas.fillStyle = `rgba(${r}, ${g}, ${b}, ${a})`;
      canvas.fillRect(x, y, width, height);
    };
    // The backgrounds go onto an empty canvas with its default operation; the tested one may be
    // set only afterwards.
    DESTINATIONS.forEach((color, y) => void fill(color, 0, y, 4, 1));
    canvas.globalCompositeOperation = operation;
    SOURCES.forEach(([r, g, b, a], x) => {
      // Inverting is the difference to white, as far as the source covers.
      fill(mode === BlendMode.INVERT ? [255, 255, 255, a] : [r, g, b, a], x, 0, 1, 4);
    });
    const wanted = canvas.getImageData(0, 0, 4, 4).data;
    // The canvas returns colours not multiplied by alpha, while the target holds them multiplied.
    // For any channel, i | 3 is the index of its pixel's alpha: 5 leads to 7.
    expectClose(
      found,
      Array.from(wanted, (value, i) =>
        i % 4 < 3 ? Math.round((value * wanted[i | 3]) / 255) : value,
      ),
    );
  });

  test.each([
    [false, false, false],
    [true, true, true],
    [false, true, false],
    [false, false, true],
    [false, true, true],
  ])("colour transform: alpha only %s, multiplier %s, offset %s", (...switches) => {
    device = makeDevice(version);
    sample(0, columns());
    const [alphaOnly, multiplier, offset] = switches;
    const clamp = (value: number) => Math.min(Math.max(value, 0), 1);
    // Follows the shader's order: transform the plain colour, clamp, then multiply by the new
    // alpha. With both switches, red 40 at alpha 0.6 becomes 0.278 at alpha 0.68, which is about
    // 48. Transparent sources stay empty despite the offset.
    const transformed = SOURCES.flatMap((color) => {
      if (color[3] === 0) return [0, 0, 0, 0];
      const [r, g, b, a] = color.map((value, i) => {
        const part = i < 3 ? value / 255 : value;
        if (alphaOnly) return i < 3 ? part : part * MULTIPLIER[3];
        return clamp(part * (multiplier ? MULTIPLIER[i] : 1) + (offset ? OFFSET[i] : 0));
      });
      return [r * a, g * a, b * a, a].map((value) => 255 * value);
    });
    const wanted = [0, 1, 2, 3].flatMap(() => transformed);
    const single = new WGLSingleShaders();
    expectClose(draw(single.getProgram(device, ...switches, false, false)), wanted);
    // One expectation serves both families, although one reads the transform from uniforms and the
    // other from vertex attributes.
    const batching = new WGLBatchingShaders();
    expectClose(draw(batching.getProgram(device, ...switches)), wanted);
  });

  test("tiled fills repeat the image, extended ones its edges", () => {
    device = makeDevice(version);
    sample(0, texture([0, 255, 0, 255].flatMap((value) => [value, value, value, 255])));
    // Shows the part from -0.5 to 1.5 of the image's width.
    const wide = [2, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -0.5, 0, 0, 1];
    // Pixel centres at 0.125, 0.375, 0.625 and 0.875 read u = -0.25, 0.25, 0.75 and 1.25 through
    // this matrix.
    const shaders = new WGLSingleShaders();
    const firstRow = (repeat: boolean, clamp: boolean) => {
      const program = shaders.getProgram(device, false, false, false, repeat, clamp);
      const pixels = draw(program, wide);
      return [0, 1, 2, 3].map((x) => pixels[4 * x]);
    };
    // Repeating wraps these to 0.75, 0.25, 0.75, 0.25, so the white right texel comes first.
    // Extending limits them to 0.125, 0.25, 0.75, 0.875, which gives two black pixels, then two
    // white ones.
    expect(firstRow(true, false)).toEqual([255, 0, 255, 0]);
    expect(firstRow(false, true)).toEqual([0, 0, 255, 255]);
  });

  test("a variant is compiled once", () => {
    device = makeDevice(version);
    const shaders = new WGLBatchingShaders();
    const first = shaders.getProgram(device, false, true, false);
    // Identity is compared, not equality: the second request must return the stored object, while
    // adding the offset changes the key from 2 to 3.
    expect(shaders.getProgram(device, false, true, false)).toBe(first);
    expect(shaders.getProgram(device, false, true, true)).not.toBe(first);
  });
});

// Runs on version 2 alone, because `getProgram` ignores the request for mixed smoothing on version
// 1.
test("one WebGL 2 batch holds smoothed and unsmoothed quads", () => {
  device = makeDevice(2);
  const image = texture([0, 255, 0, 255].flatMap((value) => [value, value, value, 255]));
  sample(0, image, Filter.NEAREST);
  sample(1, image, Filter.LINEAR);
  const program = new WGLBatchingShaders().getProgram(device, false, false, false, true);
  const pixels = draw(program, IDENTITY, true);
  // The left half reads the nearest texel, black twice. In the right half, u = 0.625 lies three
  // quarters of the way between the texel centres 0.25 and 0.75, so 0.75 * 255 gives 191; u =
  // 0.875 is past the last centre and stays 255.
  expect([0, 1, 2, 3].map((x) => pixels[4 * x])).toEqual([0, 0, 191, 255]);
});

test("blend modes by name and number", () => {
  device = makeDevice(2);
  const names = [0, 1, 20, 21, 22].map((mode) => BlendMode.toString(mode));
  expect(names).toEqual(["normal", "normal", "unknown", "xor", "unknown"]);
  // The name "constructor" must find nothing, as it would find an inherited member in a lookup on
  // a plain object.
  const numbers = ["normal", "alphaRgb", "constructor"].map((name) => BlendMode.AMF.get(name));
  expect(numbers).toEqual([1, 18, undefined]);
  const { SCREEN, MULTIPLY } = BlendMode;
  const shaders = new WGLBlendModeShaders();
  // Screen yields 0 because it has no shader formula here, while multiply returns its own number.
  expect([SCREEN, MULTIPLY].map((mode) => shaders.hasBlendProgram(mode))).toEqual([0, MULTIPLY]);
});
