/*
 * Runs WebGL 1 and WebGL 2 devices in a browser and judges them by the pixels, GL calls and errors
 * they produce. A Painter holds a program, a square and its indices, and turns each draw into
 * constants, sampler state, texture and draw call. drawScene uses it to pass through blend and
 * scissor states, and the target is then read back for comparison. Devices from makeDevice collect
 * in a shared list that is emptied after each test, when the global hook and the cache switch are
 * reset too.
 */
import { afterEach, describe, expect, it, vi } from "vitest";
import type { WIndexBuffer3D } from "./buffers/WIndexBuffer3D";
import {
  WContext3DCompareMode as Compare,
  WContext3DBlendEquation as Equation,
  WContext3DBlendFactor as Factor,
  WContext3DTextureFilter as Filter,
  WContext3DVertexBufferFormat as Format,
  WContext3DMipFilter as Mip,
  WContext3DProgramType as Stage,
  WContext3DTextureFormat,
  WContext3DWrapMode as Wrap,
} from "./constants";
import { contextLostHook } from "./contextLostHook";
import { createContext } from "./createContext";
import { WContext3DStateCache } from "./state/WContext3DStateCache";
import { readTarget } from "./testing";
import type { WTexture } from "./textures/WTexture";
import { WTextureBase } from "./textures/WTextureBase";
import type { WGLContext3D } from "./WGLContext3D";

const SIDE = 64;
const { BGRA } = WContext3DTextureFormat;
/**
 * WProgram3D ties these names to the device: it looks for va0 with a space before it, vc0 and fc0
 * begin at register 0, and the last digit of fs0 is the texture unit.
 */
const VERTEX = `
attribute vec2 va0; attribute vec2 va1;
uniform mat4 vc0; uniform vec4 vcPositionScale;
varying vec2 uv;
void main() { uv = va1; gl_Position = vc0 * vec4(va0, 0.0, 1.0) * vcPositionScale; }`;
const FRAGMENT = `
precision mediump float;
uniform sampler2D fs0; uniform vec4 fc0;
varying vec2 uv;
void main() { gl_FragColor = texture2D(fs0, uv) * fc0; }`;

const open: WGLContext3D[] = [];
afterEach(() => {
  for (const device of open.splice(0)) device.dispose();
  contextLostHook.current = null;
  WContext3DStateCache.disableCache = true;
});

function makeDevice(version: number): WGLContext3D {
  const canvas = document.createElement("canvas");
  if (version === 1) {
    // Bound before it is replaced, because the new getContext still calls it for other kinds.
    // Refusing webgl2 sends createContext on to WebGL 1.
    const getContext = canvas.getContext.bind(canvas) as (kind: string, more: unknown) => unknown;
    canvas.getContext = ((kind: string, more: unknown) =>
      kind === "webgl2" ? null : getContext(kind, more)) as typeof canvas.getContext;
  }
  const attributes = { alpha: true, premultipliedAlpha: true, optimizeUniforms: true };
  const device = createContext(canvas, attributes) as WGLContext3D;
  expect(device.version).toBe(version);
  device.configureBackBuffer(SIDE, SIDE);
  device.setRenderToBackBuffer();
  open.push(device);
  return device;
}

/** A unit square that draws textures; positions run from the top left of the target, 0 to 1. */
class Painter {
  readonly indices: WIndexBuffer3D;
  private readonly _matrix = new Float32Array(16);
  private readonly _colour = new Float32Array(4);
  private readonly _vertices;
  private readonly _program;

  constructor(readonly device: WGLContext3D) {
    this._program = device.createProgram();
    this._program.uploadFromGLSL(VERTEX, FRAGMENT);
    this._vertices = device.createVertexBuffer(4, 4);
    // Each vertex is x, y, u, v with u = x and v = y, so the texture's first row lands at the top.
    this._vertices.uploadFromTypedArray(
      new Float32Array([0, 0, 0, 0, 1, 0, 1, 0, 1, 1, 1, 1, 0, 1, 0, 1]),
    );
    this.indices = device.createIndexBuffer(6);
    this.indices.uploadFromTypedArray(new Uint16Array([0, 2, 1, 0, 3, 2]));
    device.setProgram(this._program);
    device.setVertexBufferAt(0, this._vertices, 0, Format.FLOAT_2);
    device.setVertexBufferAt(1, this._vertices, 2, Format.FLOAT_2);
  }

  draw(
    texture: WTexture,
    x: number,
    y: number,
    size: number,
    alpha = 1,
    filter = 0,
    mip = 0,
  ): void {
    const { device, _matrix: m, _colour: colour } = this;
    // The matrix is stored column by column and maps 0 to 1 onto clip space, where y points up.
    // With x 0.25 and size 0.5 the left edge is 2 * 0.25 - 1 = -0.5 and the right edge 2 * 0.5 -
    // 0.5 = 0.5.
    m[0] = 2 * size;
    m[5] = -2 * size;
    m[10] = 1;
    m[12] = 2 * x - 1;
    m[13] = 1 - 2 * y;
    m[15] = 1;
    // Colours are premultiplied, so alpha scales all four channels.
    colour.fill(alpha);
    device.setProgramConstantsFromFloat32Array(Stage.VERTEX, 0, m);
    device.setProgramConstantsFromFloat32Array(Stage.FRAGMENT, 0, colour);
    device.setSamplerStateAt(0, Wrap.CLAMP, filter, mip);
    device.setTextureAt(0, texture);
    device.drawTriangles(this.indices);
  }

  dispose(): void {
    this._program.dispose();
    this._vertices.dispose();
    this.indices.dispose();
  }
}

const read = (device: WGLContext3D) => readTarget(device, SIDE, SIDE);
const pixel = (rows: number[], x: number, y: number) =>
  rows.slice(4 * (y * SIDE + x), 4 * (y * SIDE + x) + 4);

function differingPixels(a: number[], b: number[]): string[] {
  const places: string[] = [];
  for (let at = 0; at < a.length; at += 4) {
    const same = [0, 1, 2, 3].every((channel) => a[at + channel] === b[at + channel]);
    if (!same)
      places.push(
        `${(at / 4) % SIDE},${Math.floor(at / 4 / SIDE)}: ${a.slice(at, at + 4)} / ${b.slice(at, at + 4)}`,
      );
  }
  return places.slice(0, 5);
}

/** Red, green, blue and half-transparent white. */
function fourColours(device: WGLContext3D): WTexture {
  const texture = device.createTexture(2, 2, BGRA, false);
  // Four bytes a texel, red first, whatever the format is called. The last texel is premultiplied,
  // so white at half alpha is 128 throughout.
  texture.fragmentUploadFromTypedArray(
    new Uint8Array([255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 128, 128, 128, 128]),
  );
  return texture;
}

function drawScene(painter: Painter, texture: WTexture): void {
  const { device } = painter;
  const { ONE, ZERO, ONE_MINUS_SOURCE_ALPHA, ONE_MINUS_DESTINATION_COLOR } = Factor;
  device.setDepthTest(false, Compare.ALWAYS);
  device.clear(0.2, 0.4, 0.6, 1);
  device.setBlendFactors(ONE, ONE_MINUS_SOURCE_ALPHA);
  painter.draw(texture, 0, 0, 0.5);
  painter.draw(texture, 0.25, 0.25, 0.5, 0.5, Filter.LINEAR);
  // Texture targets lie upside down.
  const top = device.getRenderToTexture() ? SIDE - 4 - 12 : 4;
  // A box 12 high that starts 4 below the top begins at 64 - 4 - 12 = 48 when rows count from the
  // other end, so both kinds of target clip the same part of the picture.
  device.setScissorRectangle({ x: 40, y: top, width: 20, height: 12 });
  // Colour becomes source * (1 - destination) + destination: a full channel over 0.4 gives 0.6 +
  // 0.4 = 1 and cannot pass it. Alpha is blended in the ordinary way.
  device.setBlendFactorsSeparate(
    ONE_MINUS_DESTINATION_COLOR,
    ONE,
    Equation.ADD,
    ONE,
    ONE_MINUS_SOURCE_ALPHA,
    Equation.ADD,
  );
  painter.draw(texture, 0.5, 0, 0.5);
  device.setScissorRectangle(null);
  device.setBlendFactorsSeparate(ONE, ONE, Equation.REVERSE_SUBTRACT, ONE, ONE, Equation.ADD);
  painter.draw(texture, 0.5, 0.5, 0.25);
  // GL ignores the factors for MAX: the red texel over the background of 51, 102, 153 gives 255,
  // 102, 153.
  device.setBlendFactors(ONE, ONE, Equation.MAX);
  painter.draw(texture, 0, 0.75, 0.25);
  device.setBlendFactorsSeparate(null, null, null, null, null, null);
  painter.draw(texture, 0.75, 0.75, 0.25);
  device.setBlendFactors(ONE, ZERO);
}

describe("GPU devices", () => {
  it("draw the same scene on both versions, in a window and a texture, with their cache on or off", () => {
    const pictures: number[][] = [];
    for (const [version, isCached] of [
      [2, false],
      [1, false],
      [2, true],
      [1, true],
    ] as const) {
      WContext3DStateCache.disableCache = !isCached;
      const before = WTextureBase.__vramUsed;
      const device = makeDevice(version);
      const painter = new Painter(device);
      const colours = fourColours(device);
      drawScene(painter, colours);
      pictures.push(read(device));
      const target = device.createTexture(SIDE, SIDE, BGRA, false);
      device.setRenderToTexture(target, true);
      drawScene(painter, colours);
      pictures.push(read(device));
      expect(device.__gl.getError()).toBe(0);
      device.setRenderToBackBuffer();
      for (const made of [painter, colours, target]) made.dispose();
      expect(WTextureBase.__vramUsed).toBe(before);
    }
    const [first, ...others] = pictures;
    // The first square spans pixels 0 to 32, 16 to a texel, so x = 2 falls in red and x = 30 in
    // green. Pixel 62,2 lies beyond the scissor box, which ends at x = 60, and keeps the clear
    // colour: 0.2 * 255 = 51.
    expect(pixel(first, 2, 2)).toEqual([255, 0, 0, 255]);
    expect(pixel(first, 30, 2)).toEqual([0, 255, 0, 255]);
    expect(pixel(first, 62, 2)).toEqual([51, 102, 153, 255]);
    expect(pixel(first, 62, 62)).toEqual([128, 128, 128, 128]);
    expect(others.map((other) => differingPixels(first, other))).toEqual(others.map(() => []));
  });

  it.each([1, 2])(
    "WebGL %i: a depth buffer of an earlier target does not spoil the next",
    (version) => {
      const device = makeDevice(version);
      const small = device.createTexture(16, 16, BGRA, false);
      device.setRenderToTexture(small, true);
      device.setRenderToTexture(device.createTexture(SIDE, SIDE, BGRA, false));
      device.clear(1, 0, 0, 1);
      // This pixel lies outside the 16 by 16 of the first target. A depth buffer of that size, if
      // still attached, would cut drawing off there or make the framebuffer incomplete.
      expect(pixel(read(device), 40, 40)).toEqual([255, 0, 0, 255]);
    },
  );

  it.each([1, 2])("WebGL %i: every texture of a unit can be sampled with mip levels", (version) => {
    const device = makeDevice(version);
    const painter = new Painter(device);
    for (const [filter, mip] of [
      [Filter.LINEAR, Mip.MIPLINEAR],
      [Filter.ANISOTROPIC4X, Mip.MIPNONE],
    ]) {
      // The second texture meets an unchanged sampler state on the same unit, yet needs its own
      // filters set: WebGL 1 keeps them in the texture.
      for (let i = 0; i < 2; i++) {
        device.clear(0, 0, 0, 0);
        painter.draw(fourColours(device), 0, 0, 1, 1, filter, mip);
        expect(pixel(read(device), 2, 2)).toEqual([255, 0, 0, 255]);
      }
    }
  });

  it.each([1, 2])(
    "WebGL %i: sends nothing but constants and draws while the state stays",
    (version) => {
      const device = makeDevice(version);
      const painter = new Painter(device);
      const texture = fourColours(device);
      const frame = () => {
        device.setRenderToBackBuffer();
        device.setBlendFactors(Factor.ONE, Factor.ONE_MINUS_SOURCE_ALPHA);
        device.setScissorRectangle({ x: 0, y: 0, width: 9, height: 9 });
        painter.draw(texture, 0, 0, 0.5);
      };
      frame();
      const calls = new Set<string>();
      for (const name in device.__gl) {
        const key = name as "flush";
        if (typeof device.__gl[key] !== "function") continue;
        // GL methods need their context as this, so the original is bound before the counting
        // function hides it.
        const original = device.__gl[key].bind(device.__gl);
        device.__gl[key] = (...values: []) => {
          calls.add(name);
          return original(...values);
        };
      }
      frame();
      expect([...calls].sort()).toEqual(["drawElements", "uniform4fv", "uniformMatrix4fv"]);
    },
  );

  it("tells when the browser takes the context, not when the device gives it back", async () => {
    const told = vi.fn();
    contextLostHook.current = told;
    const given = makeDevice(2);
    const taken = makeDevice(2);
    // The device stays in the open list, so afterEach disposes it a second time.
    given.dispose();
    taken.__gl.getExtension("WEBGL_lose_context")?.loseContext();
    await vi.waitFor(() => expect(told).toHaveBeenCalled());
    expect(told.mock.calls).toEqual([[taken]]);
  });

  it("refuses codes and units that do not exist", () => {
    const device = makeDevice(1);
    // Units run from 0 to MAX_SAMPLERS - 1 = 7, so 8 is the first one refused.
    expect(() => device.setSamplerStateAt(8, 0, 0, 0)).toThrow("sampler out of range");
    expect(() => device.setSamplerStateAt(0, 9, 0, 0)).toThrow("wrap bad enum");
    expect(() => device.setCulling(9)).toThrow();
    expect(() => device.setBlendFactors(99, 1)).toThrow();
  });
});
