/*
 * Runs kernels through the real GPU path and compares the pixels with values worked out by hand or
 * in script. The kernels come as text, so reading, compiling and drawing are tested together. They
 * serve as filters, as fills and outlines of drawings, and as blend modes; damaged or uncompilable
 * ones must leave the picture alone and log a message.
 */
import { afterEach, expect, test, vi } from "vitest";
import { Matrix } from "../../display/geometry/Matrix";
import { Point } from "../../display/geometry/Point";
import { Shape } from "../../display/Shape";
import { Sprite } from "../../display/Sprite";
import { bareStage, drawFrame } from "../../display/testing";
import { VERSIONS } from "../../gpu/testing";
import { ByteArray } from "../../language/ByteArray";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { openContext, readPicture } from "../../render/testing";
import "../fillSlots";
import { expectPicture, pictureOf, randomBitmap, scaled, sumOf } from "../testing";
import { Shader } from "./Shader";
import { ShaderFilter } from "./ShaderFilter";
import type { ShaderInput } from "./ShaderInput";
import type { ShaderParameter } from "./ShaderParameter";

/**
 * The entry called `constructor` tries to take the name of a member that objects already have.
 */
const HEADER = `<languageVersion : 1.0;>
kernel Mix
< vendor : "Studio"; version : 2; constructor : "harm"; >
`;
/** Shows its image moved, and tinted by the other image. */
const MIX = `${HEADER}{
    parameter float share
    < minValue: 0.0; maxValue: 1.0; defaultValue: 0.25; >;
    parameter float2 shift;
    parameter int steps
    < defaultValue: int(2); >;
    input image4 src;
    input image4 other;
    output pixel4 dst;

    float4 tint(float2 at)
    {
        return sampleNearest(other, at) * share;
    }

    void evaluatePixel()
    {
        float2 at = outCoord();
        int twice = steps * 2;
        dst = sampleLinear(src, at + shift) * (1.0 - share) + tint(at) * float(twice) / 4.0;
    }
}
`;

afterEach(() => {
  vi.restoreAllMocks();
});

/**
 * Goes through a `ByteArray`, because the constructor of `Shader` takes the kernel as bytes.
 */
function shaderOf(text: string): Shader {
  const bytes = new ByteArray();
  bytes.writeUTFBytes(text);
  return new Shader(bytes);
}

test.each(VERSIONS)("a kernel draws from its images and parameters (WebGL %i)", (version) => {
  openContext(version, 32, 32);
  const [source, other] = [randomBitmap(11, 7, 4), randomBitmap(11, 7, 6)];
  const shader = shaderOf(MIX);
  const data = shader.data!;
  expect([data.name, data.vendor, data.version]).toEqual(["Mix", "Studio", "2"]);
  // Names already present on the object are refused, so the kernel's entry must not replace the
  // real constructor.
  expect(data.constructor).not.toBe("harm");
  const share = data.share as ShaderParameter;
  expect([share.minValue, share.maxValue, share.value, share.type]).toEqual([
    [0],
    [1],
    [0.25],
    "float",
  ]);
  // The kernel reads its source at the pixel's place plus this shift, hence `picture(x + 2, y -
  // 1)` in the expected sum.
  (data.shift as ShaderParameter).value = [2, -1];
  (data.other as ShaderInput).input = other;
  const filter = new ShaderFilter(shader);
  const target = new BitmapData(11, 7, true, 0);
  const [picture, tint] = [pictureOf(source), pictureOf(other)];
  // The first value equals the declared default, so the hash must stay; the second must change it.
  // The clone shares the shader and therefore sees the new value. With `steps` at 2, `twice` is 4
  // and the tint's factor 4 / 4 is 1, which leaves exactly `part` as its weight.
  for (const part of [0.25, 0.75]) {
    const before = filter.__getHash();
    share.value = [part];
    expect(filter.clone().__getHash() === before).toBe(part === 0.25);
    target.applyFilter(source, source.rect, new Point(), filter);
    expectPicture(target, (x, y) =>
      sumOf([scaled(picture(x + 2, y - 1), 1 - part), scaled(tint(x, y), part)]),
    );
  }
});

const DECLARED = `${HEADER}{ input image4 src; output pixel4 dst; `;
const EMPTY = "shader data is empty";
const BINARY = "shader data in '.pbj' format, '.pbk' is expected!";
const METADATA = "shader has incorrect metadata";
const FORMAT = "shader has incorrect format";
// The cases fail at successive checks. In `1.0>;` the entry has no semicolon inside its block and
// is dropped. The header cut at 60 characters ends within the second block, which then has no
// closing bracket. Two spaces after `input` yield four words instead of three. In the last case
// the range is never closed, so the search for its end lands before its start.
test.each([
  ["", EMPTY],
  ["\xa5\x01", BINARY],
  [MIX.replace("1.0;>", "1.1;>"), METADATA],
  [MIX.replace("1.0;>", "1.0>;"), METADATA],
  [MIX.replace("kernel", "program"), METADATA],
  [HEADER.slice(0, 60), METADATA],
  [MIX.replace("input image4 src", "input  image4 src"), FORMAT],
  [MIX.replace("output", "result"), FORMAT],
  [`${HEADER}{ parameter float a < defaultValue: 1.0; output pixel4 dst;`, FORMAT],
])("a damaged kernel is refused with a message, and changes nothing (%#)", (text, message) => {
  openContext(2, 32, 32);
  const log = vi.spyOn(console, "log").mockImplementation(() => {});
  const bytes = new ByteArray();
  // Written byte by byte, because UTF-8 would turn the character `\xa5` into two bytes and the
  // mark 0xa501 of the binary format would be lost.
  for (const character of text) bytes.writeByte(character.charCodeAt(0));
  const filter = new ShaderFilter(new Shader(bytes));
  expect(log.mock.calls).toEqual([[message]]);
  const bitmap = randomBitmap(5, 5, 2);
  const before = pictureOf(bitmap);
  // Source and target are the same bitmap, so any drawing by the refused kernel would show.
  bitmap.applyFilter(bitmap, bitmap.rect, new Point(), filter);
  expectPicture(bitmap, before);
});

test("a kernel that the GPU refuses is reported once, and changes nothing", () => {
  openContext(2, 32, 32);
  const report = vi.spyOn(console, "error").mockImplementation(() => {});
  // The reader does not look into the code, so the unknown name `nothing` is found only when the
  // GLSL is compiled.
  const shader = shaderOf(`${DECLARED}void evaluatePixel() { dst = nothing; } }\n`);
  const bitmap = randomBitmap(5, 5, 2);
  const before = pictureOf(bitmap);
  for (let i = 0; i < 2; i++) {
    // Each round has a new filter but the same shader: the second one must stay silent because the
    // shared data is no longer ready.
    bitmap.applyFilter(bitmap, bitmap.rect, new Point(), new ShaderFilter(shader));
    expectPicture(bitmap, before);
  }
  // Only lines about compiling are counted, as other errors may be logged along with them.
  expect(
    report.mock.calls.filter(([line]) => String(line).includes("Error compiling")),
  ).toHaveLength(1);
});

/** Colours tell the place and a parameter. */
const PLACE = `${HEADER}{
    parameter float blue < defaultValue: 0.5; >;
    output pixel4 dst;
    void evaluatePixel() { dst = pixel4(outCoord() / 64.0, blue, 1.0); }
}
`;

// The fill is a four-sided shape with a slanted right edge, and the line above it is 6 thick
// around y = -25. Both take their colour from the kernel, so each pixel tells which kernel
// coordinate it was given.
test.each(VERSIONS)("kernels fill and outline drawings (WebGL %i)", (version) => {
  const ctx = openContext(version, 64, 64);
  const stage = bareStage();
  const shader = shaderOf(PLACE);
  const shape = Object.assign(new Shape(), { x: 30, y: 30 });
  const { graphics } = shape;
  // The kernel's place 20, 20 lies on the drawing's place 0, 0.
  const matrix = new Matrix(0.5, 0, 0, 0.5, -10, -10);
  graphics.beginShaderFill(shader, matrix);
  graphics.moveTo(-20, -20);
  for (const [x, y] of [
    [10, -20],
    [20, 20],
    [-20, 20],
  ])
    graphics.lineTo(x, y);
  graphics.endFill();
  graphics.lineStyle(6);
  graphics.lineShaderStyle(shader, matrix);
  graphics.moveTo(-27, -25);
  graphics.lineTo(25, -25);
  stage.addChild(shape);
  const shownAt = (x: number, y: number): number[] => {
    const { data } = readPicture(ctx, 64, 64);
    // The shape stands at 30, 30 on the stage, so its own coordinates are moved by that much
    // before the pixel is looked up.
    return Array.from(data.slice(4 * (64 * (y + 30) + x + 30)).slice(0, 4));
  };
  const near = (x: number, y: number, blue: number) => {
    // The matrix halves, so one pixel covers two kernel units, and the pixel's middle adds 1. At x
    // = 0 the kernel gets 21, and 21 / 64 of 255 is about 84, which is 4 * 21. Places with
    // negative results are expected to be clamped to 0.
    const wanted = [4 * (20 + 2 * x + 1), 4 * (20 + 2 * y + 1), blue, 255];
    const off = shownAt(x, y).map((value, i) =>
      Math.abs(value - Math.min(Math.max(wanted[i], 0), 255)),
    );
    return Math.max(...off);
  };
  drawFrame(stage, ctx);
  const places = [
    [-18, -18],
    [0, 0],
    [12, 10],
    [-9, 15],
    [-20, -25],
    [10, -25],
  ];
  for (const [x, y] of places) expect(near(x, y, 128), `${x}, ${y}`).toBeLessThan(6);
  // At y = -10 the right edge lies at x = 12.5, so x = 18 is outside and must show the same
  // background as a far corner.
  expect(shownAt(18, -10)).toEqual(shownAt(30, 30));
  drawFrame(stage, ctx);
  // An unchanged stage is not drawn again, but a new parameter value alone, set without touching
  // the graphics, must bring a new frame.
  expect(drawFrame(stage, ctx)).toBe(false);
  (shader.data!.blue as ShaderParameter).value = [1];
  expect(drawFrame(stage, ctx)).toBe(true);
  expect(near(0, 0, 255)).toBeLessThan(6);
  for (const blue of [0, 1]) {
    // Many frames without change come first, so that a change is still noticed after the picture
    // has been at rest. The loop ends with blue at 1, which the copy below must show as 255.
    for (let i = 0; i < 20; i++) stage._picture.show();
    (shader.data!.blue as ShaderParameter).value = [blue];
    expect(stage._picture.show(), "after a long rest").toBe(true);
  }

  const copy = new Shape();
  copy.graphics.drawGraphicsData(graphics.readGraphicsData());
  // The original goes away first, so that the pixels can only come from the copy.
  stage.removeChild(shape);
  stage.addChild(Object.assign(copy, { x: 30, y: 30 }));
  drawFrame(stage, ctx);
  for (const [x, y] of places) expect(near(x, y, 255), `${x}, ${y}`).toBeLessThan(6);
});

const blendKernel = (code: string): string =>
  `${HEADER}{ output pixel4 result; void evaluatePixel() { ${code} } }\n`;

test.each(VERSIONS)("a kernel blends an object as one picture (WebGL %i)", (version) => {
  const ctx = openContext(version, 64, 64);
  const stage = bareStage();
  const ground = new Shape();
  ground.graphics.beginFill(0xffc080);
  ground.graphics.drawRect(0, 0, 64, 64);
  const object = new Sprite();
  // The circles overlap between x = 10 and x = 20, with the grey one on top.
  for (const [x, color] of [
    [10, 0x4080ff],
    [20, 0x808080],
  ]) {
    const part = new Shape();
    part.graphics.beginFill(color);
    part.graphics.drawCircle(x, 20, 10);
    object.addChild(part);
  }
  stage.addChild(ground);
  stage.addChild(object);
  const report = vi.spyOn(console, "error").mockImplementation(() => {});
  const colorsWith = (code: string) => {
    object.blendShader = shaderOf(blendKernel(code));
    object.blendMode = "shader";
    drawFrame(stage, ctx);
    const { data } = readPicture(ctx, 64, 64);
    // Row 20 runs through both centres. Columns 2 and 7 lie in the blue circle alone, 15 in the
    // overlap and 25 in the grey one.
    return [2, 7, 15, 25].map((x) => Array.from(data.slice(4 * (20 * 64 + x)).slice(0, 3)));
  };
  const at = "outCoord()";
  const multiplied = colorsWith(`result = sampleNearest(src, ${at}) * sampleNearest(dst, ${at});`);
  // Blue 64, 128, 255 times the ground 255, 192, 128, divided by 255, gives 64, 96, 128. Column 15
  // equals column 25 because the object is put together before it is blended; circles blended one
  // by one would give 32, 48, 64 there.
  expect(multiplied).toEqual([
    [64, 96, 128],
    [64, 96, 128],
    [128, 96, 64],
    [128, 96, 64],
  ]);
  // Without a usable program the object is drawn as usual, so column 7 shows its plain colour
  // 0x4080ff.
  expect(colorsWith("result = nothing;")[1]).toEqual([64, 128, 255]);
  expect(report).toHaveBeenCalled();
});
