/*
 * Draws textures over a 4 by 4 target and compares the bytes read back, for both WebGL versions
 * where the behaviour could differ. The tests share the variable device: painter or makeDevice has
 * to set it before newTexture is called. Byte counts, shader errors and the mask of cube sides are
 * checked without drawing.
 */
import { describe, expect, test } from "vitest";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import {
  WContext3DTextureFilter as Filter,
  WContext3DMipFilter as Mip,
  WContext3DProgramType as Stage,
  WContext3DWrapMode as Wrap,
} from "../constants";
import type { DeviceTexture } from "../resources";
import { bindQuad, makeDevice, readTarget, VERSIONS } from "../testing";
import type { WContext3D } from "../WContext3D";
import { WTextureBase } from "./WTextureBase";

const VERTEX = `attribute vec2 va0;
attribute vec2 va1;
uniform mat4 vc2;
uniform vec4 vcPositionScale;
varying vec2 vUV;
void main() {
  vUV = va1;
  gl_Position = vc2 * vec4(va0, 0.0, 1.0) * vcPositionScale;
}`;
/**
 * With fc0 at one and fc3 at zero the sampled texel comes out unchanged, so uploads can be
 * compared byte for byte. The sampler sits on unit 1, which is where the painter binds the
 * texture.
 */
const FRAGMENT = `precision mediump float;
uniform vec4 fc0;
uniform vec2 fc3[2];
uniform sampler2D fs1;
varying vec2 vUV;
void main() {
  gl_FragColor = texture2D(fs1, vUV) * fc0 + vec4(fc3[0], fc3[1]);
}`;
const IDENTITY = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1];

let device: WContext3D;

/** Draws textures over the whole target through the constant registers. */
function painter(version: 1 | 2, optimizeUniforms = true) {
  device = makeDevice(version, 4, 4, optimizeUniforms);
  const program = device.createProgram();
  program.uploadFromGLSL(VERTEX, FRAGMENT);
  device.setProgram(program);
  device.setProgramConstantsFromVector(Stage.VERTEX, 2, IDENTITY);
  device.setProgramConstantsFromVector(Stage.FRAGMENT, 0, [1, 1, 1, 1]);
  device.setProgramConstantsFromVector(Stage.FRAGMENT, 3, [0, 0, 0, 0], 2);
  const draw = bindQuad(device);
  return (texture: DeviceTexture, mip: number = Mip.MIPNONE) => {
    device.setSamplerStateAt(1, Wrap.CLAMP, Filter.NEAREST, mip);
    device.setTextureAt(1, texture);
    draw();
    return readTarget(device);
  };
}

/**
 * 7 and 256 share no factor, so the 64 bytes of a 4 by 4 image all differ and a swapped row, texel
 * or channel shows up.
 */
const ramp = (size: number) =>
  Uint8Array.from({ length: 4 * size * size }, (_, i) => (i * 7) % 256);
/**
 * Repeats one colour: two pixels of 9, 8, 7, 255 become eight numbers.
 */
const plain = (pixels: number, ...color: number[]) => Array(pixels).fill(color).flat() as number[];
const newTexture = (width = 4, height = 4) => device.createTexture(width, height, 0, false);

describe.each(VERSIONS)("WebGL %i", (version) => {
  test.each([true, false])("a draw sees what was last uploaded (optimised: %s)", (optimised) => {
    const paint = painter(version, optimised);
    const texture = newTexture();
    texture.uploadFromTypedArray(ramp(4));
    expect(paint(texture)).toEqual([...ramp(4)]);
    const patch = new Uint8Array(plain(2, 255, 0, 0, 255));
    texture.fragmentUploadFromTypedArray(patch, 2, 1, 2, 1);
    const patched = ramp(4);
    // Row 1 of four texels plus column 2 is texel 6, so the patch begins at byte 24.
    patched.set(patch, 4 * (4 + 2));
    expect(paint(texture)).toEqual([...patched]);
    // A zero factor removes the texture from the result and leaves only the sum's second part: 0.2
    // * 255 = 51 and 0.4 * 255 = 102. The four numbers fill both vec2 elements of fc3.
    device.setProgramConstantsFromVector(Stage.FRAGMENT, 0, [0, 0, 0, 0]);
    device.setProgramConstantsFromVector(Stage.FRAGMENT, 3, [1, 0.2, 0.4, 1], 2);
    expect(paint(texture)).toEqual(plain(16, 255, 51, 102, 255));
  });

  test("an upload leaves the textures of the units as they were", () => {
    const paint = painter(version);
    const shown = newTexture();
    shown.uploadFromTypedArray(ramp(4));
    paint(shown);
    newTexture().uploadFromTypedArray(new Uint8Array(64));
    const draw = bindQuad(device);
    // No texture is set again before this draw, so the ramp appears only if the upload to the
    // other texture has left unit 1 as it was.
    draw();
    expect(readTarget(device)).toEqual([...ramp(4)]);
  });

  test("a canvas is taken whole, multiplied by its alpha", () => {
    const paint = painter(version);
    const context = document.createElement("canvas").getContext("2d")!;
    // The size comes before the drawing, because setting it empties the canvas.
    context.canvas.width = context.canvas.height = 4;
    context.fillStyle = "rgba(255, 0, 0, 0.4)";
    context.fillRect(0, 0, 4, 4);
    const texture = newTexture();
    texture.init();
    texture.uploadFromElement(context.canvas);
    // Alpha 0.4 becomes 102, and full red multiplied by it becomes 102 as well.
    expect(paint(texture)).toEqual(plain(16, 102, 0, 0, 102));
  });

  test("a bitmap of another size is cropped or surrounded by transparent pixels", () => {
    const paint = painter(version);
    const texture = newTexture();
    texture.uploadFromTypedArray(ramp(4));
    const pixels = new Uint8Array(plain(10, 9, 8, 7, 255));
    texture.uploadFromBitmapData({ width: 5, height: 2, __getPixels: () => pixels });
    // The fifth column is cut off, which leaves two rows of four texels; the two missing rows are
    // transparent.
    expect(paint(texture)).toEqual([...plain(8, 9, 8, 7, 255), ...plain(8, 0, 0, 0, 0)]);
  });

  test("smaller levels: absent ones never sample black, own ones are kept", () => {
    const paint = painter(version);
    // Texels outnumber the target's pixels by four in each direction: level 2 is drawn.
    const texture = newTexture(16, 16);
    texture.uploadFromTypedArray(new Uint8Array(plain(256, 50, 60, 70, 255)));
    // Only level 0 was uploaded, and the draw still has to find its colour in a smaller level.
    expect(paint(texture, Mip.MIPNEAREST)).toEqual(plain(16, 50, 60, 70, 255));
    const internal = newTexture(16, 16);
    internal.uploadFromTypedArray(new Uint8Array(plain(256, 1, 2, 3, 255)));
    expect(paint(internal, Mip.MIPNEAREST)).toEqual(plain(16, 1, 2, 3, 255));
    // Sides 16, 8, 4, 2 and 1 make the full chain. Each level carries its own number in red, so a
    // 2 shows that level 2 was sampled; levels generated from level 0 would give 0.
    for (let level = 0; level < 5; level++) {
      const side = 16 >> level;
      texture.uploadFromTypedArray(new Uint8Array(plain(side * side, level, 0, 0, 255)), level);
    }
    expect(paint(texture, Mip.MIPNEAREST)).toEqual(plain(16, 2, 0, 0, 255));
  });

  test("bytes count from the first storage to dispose, for 2D textures alone", () => {
    device = makeDevice(version);
    // The counter is static and may still hold textures of earlier tests, so only the difference
    // is measured.
    const before = WTextureBase.__vramUsed;
    const held = () => WTextureBase.__vramUsed - before;
    const textures = [newTexture(), newTexture(), newTexture()];
    expect(held()).toBe(0);
    textures[0].uploadFromTypedArray(null);
    // The storage exists since the upload of null, so this one must not count again.
    textures[0].uploadFromTypedArray(ramp(4));
    textures[1].uploadFromElement(document.createElement("canvas"));
    const others = [
      device.createRectangleTexture(8, 8, 0, false),
      device.createCubeTexture(8, 0, false),
    ];
    // Two textures of 4 * 4 * 4 bytes each. The third has no storage yet, and the rectangle and
    // cube textures stay out of the count.
    expect(held()).toBe(2 * 64);
    // The 2D textures are listed twice to show that a second dispose subtracts nothing.
    for (const texture of [...textures, ...textures, ...others]) texture.dispose();
    expect(held()).toBe(0);
  });

  test("a shader that does not compile says which, and why", () => {
    device = makeDevice(version);
    const program = device.createProgram();
    // Only the texture lookup contains this text, so the shader breaks at one undeclared name.
    const broken = FRAGMENT.replace("vUV)", "missing)");
    expect(() => program.uploadFromGLSL(VERTEX, broken)).toThrow(
      /Error compiling fragment shader: .*missing/s,
    );
    program.uploadFromGLSL(VERTEX, FRAGMENT);
    // Unit 1 alone is sampled, which is bit 1 of the mask, so 2. The same program object can be
    // used after the failed attempt.
    expect(program.__samplerUsageMask).toBe(2);
  });
});

test("a video texture shows the frame of its binding, and the last one while paused", async () => {
  const paint = painter(2);
  const screen = document.createElement("canvas").getContext("2d")!;
  const show = (color: string) => {
    screen.fillStyle = color;
    screen.fillRect(0, 0, 300, 150);
  };
  show("#f00");
  const video = document.createElement("video");
  // Browsers let a muted video play without a user gesture.
  video.muted = true;
  const texture = device.createVideoTexture();
  const ready = new Promise((resolve) => texture.addEventListener("textureReady", resolve));
  // The video has no source yet, so this takes the path that waits for "canplay".
  texture.attachNetStream({ __video: video });
  video.srcObject = screen.canvas.captureStream();
  // A captured canvas delivers a frame only when it is painted, so it is painted again until the
  // video has been read.
  const redraw = setInterval(() => show("#f00"), 20);
  await Promise.all([ready, video.play()]);
  expect([texture.videoWidth, texture.videoHeight]).toEqual([300, 150]);
  // Counts the pixels with strong red. Video colours shift a little in conversion, hence a
  // threshold and not an exact value.
  const reds = () => paint(texture).filter((value, i) => i % 4 === 0 && value > 200).length;
  expect(reds()).toBe(16);
  video.pause();
  clearInterval(redraw);
  // Blue reaches the canvas after the pause; a binding must keep the red picture taken before.
  show("#00f");
  expect(reds()).toBe(16);
  texture.dispose();
});

test("a cube texture refuses a seventh side", () => {
  device = makeDevice(2);
  const cube = device.createCubeTexture(4, 0, false);
  // Sides run from 0 to 5, so 6 is the first one refused.
  expect(() => cube.uploadFromTypedArray(ramp(4), 6)).toThrow(IllegalOperationError);
  cube.uploadFromTypedArray(ramp(4), 5);
  // Side 5 sets bit 5, which is 32; the refused call has left no bit behind.
  expect(cube.__uploadedSides).toBe(32);
});
