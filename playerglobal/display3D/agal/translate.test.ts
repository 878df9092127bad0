/*
 * Translates small bytecode programs and checks the result both as text and as pixels of a real
 * WebGL device. Programs are put together with assemble, turned into GLSL by translate, and either
 * drawn into a target of 16 by 16 pixels or searched for single phrases. The drawing tests run for
 * both device versions, since the texts differ between them. Devices made on the way are collected
 * in one list, which is emptied after each test.
 */
import { afterEach, expect, test } from "vitest";
import { WContext3DVertexBufferFormat as Format } from "../../gpu/constants";
import { createContext } from "../../gpu/createContext";
import { readTarget } from "../../gpu/testing";
import type { WGLContext3D } from "../../gpu/WGLContext3D";
import { ByteArray } from "../../language/ByteArray";
import {
  ATTRIBUTE,
  assemble,
  CONSTANT,
  none,
  type Operand,
  OUTPUT,
  source,
  TEMPORARY,
  type Token,
  target,
  VARYING,
  XYZW,
} from "./testing";
import { translate } from "./translate";

/**
 * Devices the running test has made. splice(0) empties the list while handing them over, so that
 * none is disposed of a second time after a later test.
 */
const open: WGLContext3D[] = [];
afterEach(() => {
  for (const device of open.splice(0)) device.dispose();
});

function makeDevice(version: number): WGLContext3D {
  const canvas = document.createElement("canvas");
  // The real method is taken before it is replaced, and bound, because it is called later without
  // its canvas.
  const getContext = canvas.getContext.bind(canvas) as (kind: string, more: unknown) => unknown;
  // Refusing "webgl2" makes createContext fall back to WebGL 1, even where the browser has both.
  canvas.getContext = ((kind: string, more: unknown) =>
    kind === "webgl2" && version === 1 ? null : getContext(kind, more)) as typeof canvas.getContext;
  const device = createContext(canvas, { alpha: true, premultipliedAlpha: true }) as WGLContext3D;
  // Without this check a missing fallback would let the test run twice on the same version and
  // still pass.
  expect(device.version).toBe(version);
  device.configureBackBuffer(16, 16);
  device.setRenderToBackBuffer();
  open.push(device);
  return device;
}

/** A triangle over the lower left half, coloured by its corners. */
function draw(device: WGLContext3D, vertex: string, fragment: string): string {
  const program = device.createProgram();
  program.uploadFromGLSL(vertex, fragment);
  const vertices = device.createVertexBuffer(3, 6);
  // Six numbers for each corner: x and y for va0, then red, green, blue and alpha for va1. The
  // formats below therefore start at 0 and at 2.
  const corners = [-1, -1, 1, 0, 0, 1, 1, -1, 0, 1, 0, 1, -1, 1, 0, 0, 1, 1];
  vertices.uploadFromVector(corners, 0, 3);
  const indices = device.createIndexBuffer(3);
  indices.uploadFromVector([0, 1, 2], 0, 3);
  device.clear(0, 0, 0, 1);
  device.setProgram(program);
  device.setVertexBufferAt(0, vertices, 0, Format.FLOAT_2);
  device.setVertexBufferAt(1, vertices, 2, Format.FLOAT_4);
  // The identity matrix in vc0 to vc3, so that the matrix instruction leaves positions as they
  // are. The handwritten vertex shader does without it.
  device.setProgramConstantsFromVector(0, 0, [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1]);
  // This is fc2. It halves red, so a product that was left out would show in the picture.
  device.setProgramConstantsFromVector(1, 2, [0.5, 1, 1, 1]);
  device.drawTriangles(indices);
  return String(readTarget(device, 16, 16));
}

test.each([2, 1])("bytecode draws what the same shaders draw on WebGL %i", (version) => {
  const vertex = translate(
    assemble(
      0,
      [0x18, target(OUTPUT, 0), source(ATTRIBUTE, 0), source(CONSTANT, 0)],
      [0x00, target(VARYING, 0), source(ATTRIBUTE, 1)],
    ),
    version,
  );
  // The first instruction stores v0 * fc2 in ft0. The swizzle of the second is read from its
  // lowest pair: 10, 01, 00, 11 gives z, y, x, w, which is the .bgra of the handwritten shader.
  const fragment = translate(
    assemble(
      1,
      [0x03, target(TEMPORARY, 0), source(VARYING, 0), source(CONSTANT, 2)],
      // Red and blue change places.
      [0x00, target(OUTPUT, 0), source(TEMPORARY, 0, 0b11_00_01_10)],
    ),
    version,
  );
  const device = makeDevice(version);
  const drawn = draw(device, vertex.text, fragment.text);
  const expected = draw(
    device,
    "attribute vec4 va0; attribute vec4 va1; varying vec4 v0; uniform vec4 vcPositionScale;" +
      "void main() { v0 = va1; gl_Position = va0 * vcPositionScale; }",
    "precision highp float; varying vec4 v0; uniform vec4 fc2;" +
      "void main() { gl_FragColor = (v0 * fc2).bgra; }",
  );
  expect(drawn).toBe(expected);
  // Two empty pictures would be equal as well. A target that was only cleared has just the values
  // 0 and 255, so more than ten prove that the triangle was drawn.
  expect(new Set(drawn.split(",")).size).toBeGreaterThan(10);
});

/** Each with one component, two and all. */
const withMasks = (opcodes: readonly number[]): Token[] =>
  opcodes.flatMap((opcode) =>
    [1, 6, 15].map(
      (mask): Token => [
        opcode,
        target(TEMPORARY, 1, mask),
        source(TEMPORARY, 0),
        source(CONSTANT, 3, 0),
      ],
    ),
  );

test.each([2, 1])("all instructions compile, and indexed constants too, on WebGL %i", (version) => {
  const device = makeDevice(version);
  // The codes 0 to 0x16, then the comparisons and the sign. Matrices, branches and the slopes,
  // which belong to fragment programs, are added separately below.
  const plain = [...Array(0x17).keys(), 0x29, 0x2a, 0x2b, 0x2c, 0x2d];
  // Here the register number 1 names the register that holds the index, va1, while 2 is the fixed
  // offset. Bit 31 of the second word marks the operand as indexed.
  const indexed: Operand = [(1 | (2 << 16) | (XYZW << 24)) >>> 0, (CONSTANT | (1 << 31)) >>> 0];
  const vertex = translate(
    assemble(
      0,
      ...withMasks(plain),
      [0x1c, 0, source(TEMPORARY, 0), source(TEMPORARY, 1)],
      [0x19, target(TEMPORARY, 1, 7), source(ATTRIBUTE, 0), indexed],
      [0x21, 0, none, none],
      [0x00, target(OUTPUT, 0), source(TEMPORARY, 1)],
    ),
    version,
  );
  // The bias byte 0xf8 is -8 as a signed number and counts eighths, hence the -1.000 expected
  // below. The second word holds wrap 1 from bit 20, mip filter 2 from bit 24 and filter 1 from
  // bit 28.
  const sampler: Operand = [2 | (0xf8 << 16), (5 | (1 << 20) | (2 << 24) | (1 << 28)) >>> 0];
  // Bit 12 makes it a cube map, which is read with three components instead of two.
  const cube: Operand = [3, (5 | (1 << 12)) >>> 0];
  const fragment = translate(
    assemble(
      1,
      ...withMasks([0x1a, 0x1b]),
      [0x28, target(TEMPORARY, 0), source(CONSTANT, 0), cube],
      [0x28, target(OUTPUT, 0), source(CONSTANT, 0), sampler],
    ),
    version,
  );
  device.createProgram().uploadFromGLSL(vertex.text, fragment.text);
  // The matrix has three rows, and its last is two registers behind the offset: 2 + 2 = 4.
  expect(vertex.text).toContain("vc0[int(va1.x) + 4]");
  expect(fragment.text).toContain("texture2D(sampler2, fc0.xy, -1.000)");
  expect(fragment.samplerStates[2]).toMatchObject({
    filter: 1,
    mipFilter: 2,
    wrapMode: 1,
    ignoreSampler: false,
  });
});

test.each([2, 1])("slopes and signs are those of the picture on WebGL %i", (version) => {
  const vertex = assemble(
    0,
    [0x00, target(OUTPUT, 0), source(ATTRIBUTE, 0)],
    [0x00, target(VARYING, 0), source(ATTRIBUTE, 0)],
  );
  // Across the target of 16 pixels the position grows from -1 to 1: by an eighth for each.
  const fragment = assemble(
    1,
    [0x1a, target(TEMPORARY, 0, 1), source(VARYING, 0)],
    [0x1b, target(TEMPORARY, 0, 2), source(VARYING, 0)],
    [0x2b, target(TEMPORARY, 0, 4), source(VARYING, 0, 0)],
    [0x00, target(TEMPORARY, 0, 8), source(CONSTANT, 2, 0xff)],
    [0x00, target(OUTPUT, 0), source(TEMPORARY, 0)],
  );
  const device = makeDevice(version);
  const texts = [vertex, fragment].map((bytes) => translate(bytes, version).text);
  const pixels = draw(device, texts[0], texts[1]).split(",").map(Number);
  // Four bytes for each pixel, row after row: at(2, 12) starts at 4 * (16 * 12 + 2) = 776.
  const at = (x: number, y: number): number[] =>
    pixels.slice(4 * (16 * y + x), 4 * (16 * y + x) + 4);
  // A slope of an eighth is 0.125 * 255 = 31.875, stored as 32. Column 2 lies at x = -0.6875,
  // whose sign -1 is cut to 0 in the target; column 10 lies at 0.3125 and gives 255. Both points
  // are inside the triangle.
  expect([at(2, 12), at(10, 14)]).toEqual([
    [32, 32, 0, 255],
    [32, 32, 255, 255],
  ]);
});

test("damaged programs are refused", () => {
  const cut = assemble(0, [0, target(OUTPUT, 0), source(ATTRIBUTE, 0)]);
  // One byte of the last word remains, so reading that word runs past the end.
  cut.length -= 3;
  expect(() => translate(cut, 2)).toThrow(expect.objectContaining({ name: "EOFError" }));
  expect(() => translate(new ByteArray(), 2)).toThrow();
  const strange = assemble(0, [0, target(9, 0), source(ATTRIBUTE, 0)]);
  expect(() => translate(strange, 2)).toThrow("Invalid data!");
  // The registers are valid here, so that only the opcode can be the reason for the refusal.
  const unknown = assemble(0, [0x7f, target(OUTPUT, 0), source(ATTRIBUTE, 0)]);
  expect(() => translate(unknown, 2)).toThrow("There is no shader instruction 0x7f.");
});
