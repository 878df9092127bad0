/*
 * Checks the font class against the browser's own text drawing, with one fixture font loaded into
 * both. The setup starts the module, copies the file into its heap and opens the font there; the
 * tests then share that font. Advances, kerning and a rendered glyph are compared with a canvas,
 * and the metrics with fixed numbers. The last test opens damaged copies of the same file and
 * checks that the heap ends as full as it began.
 */
import { beforeAll, expect, test } from "vitest";
import { ASM } from "./ASM";
import { ASMMemOwner } from "./ASMMemOwner";
import type { NativeFont, NativeModule } from "./contract";
import { startNative } from "./startNative";

const TEXT = "AVATo, Wumbas gyP_LTY";

let module: NativeModule;
let file: Uint8Array;
let address: number;
let font: NativeFont;

function put(bytes: Uint8Array): number {
  const at = ASM.getBuffer(bytes.length, ASMMemOwner.OWNER_FONT);
  // The view is read after the allocation, which may have grown the heap and replaced it.
  module.HEAPU8.set(bytes, at);
  return at;
}

beforeAll(async () => {
  module = await startNative();
  const response = await fetch("/playerglobal/kernel/native/fixtures/font.ttf");
  file = new Uint8Array(await response.arrayBuffer());
  const face = new FontFace("fixture", file.slice().buffer);
  document.fonts.add(await face.load());
  // This block is not freed after loading, because the shared font needs its bytes for as long as
  // it is open.
  address = put(file);
  font = new module.CPPFont(0);
  expect(font.load(address)).toBe(true);
});

function browserContext(size: number): CanvasRenderingContext2D {
  const context = new OffscreenCanvas(size * 2, size * 2).getContext("2d")!;
  context.font = `${size}px fixture`;
  context.textRendering = "geometricPrecision";
  return context as unknown as CanvasRenderingContext2D;
}

test("advances and kerning are the browser's", () => {
  // With the font size equal to the units per em, one canvas pixel is one font unit, so widths
  // compare without scaling.
  const context = browserContext(font.unitsPerEm);
  for (const text of [TEXT, "AV", "To", "LTY", "W"]) {
    let width = 0;
    for (let i = 0; i < text.length; i++) {
      const glyph = font.getGlyph(text.charCodeAt(i));
      expect(glyph.found).toBe(true);
      width += glyph.advanceWidth;
      // The last character has no successor to kern with.
      if (i + 1 === text.length) continue;
      width += font.kernAdvance(glyph.index, font.getGlyph(text.charCodeAt(i + 1)).index);
    }
    // Precision 0 allows a difference of less than half a font unit.
    expect(width).toBeCloseTo(context.measureText(text).width, 0);
  }
});

test("tells the metrics with the signs that the text engine counts on", () => {
  expect(font).toMatchObject({
    unitsPerEm: 2048,
    usWinAscent: 1901,
    usWinDescent: 483,
    typoAscent: 1556,
    typoDescent: -492,
    underlineThickness: 90,
    yStrikeoutPosition: 530,
  });
  expect(font.underlinePos).toBeLessThan(0);
  expect(font.getGlyph(0x4e00)).toMatchObject({ found: false, index: 0, advanceWidth: 0 });
});

test.each([
  ["upright", 1, 0, 0, 1],
  ["turned and skewed", 0.8, 0.5, -0.3, 0.9],
])("draws a glyph as the browser fills its outline: %s", (_, a, b, c, d) => {
  const size = 300;
  const { index } = font.getGlyph("g".charCodeAt(0));
  const scale = size / font.unitsPerEm;
  const matrix = [a * scale, b * scale, c * scale, d * scale] as const;
  const box = font.getGlyphScaleMatrix(index, ...matrix);
  // Two pixels are added on each side, to match the border of 2 passed to the renderer.
  const width = box.x2 - box.x1 + 4;
  const height = box.y2 - box.y1 + 4;
  const buffer = ASM.getBuffer(width * height * 4, ASMMemOwner.OWNER_FONT);
  const pixels = font.renderGlyphMatrix(buffer, index, ...matrix, width, height, 2);
  const drawn = module.HEAPU8.slice(pixels, pixels + width * height * 4);
  ASM.freeBuffer(buffer);

  const context = browserContext(size);
  // Puts the box's corner at (2, 2), as the renderer does: with x1 = -3 the pen moves to 5, and
  // pixel -3 lands on 2.
  context.setTransform(a, b, c, d, 2 - box.x1, 2 - box.y1);
  context.fillText("g", 0, 0);
  const filled = context.getImageData(0, 0, width, height).data;
  let difference = 0;
  let ink = 0;
  // Compares alpha bytes alone, since the module draws in white and the canvas fills in black.
  for (let i = 3; i < drawn.length; i += 4) {
    difference += Math.abs(drawn[i] - filled[i]);
    ink += filled[i];
  }
  expect(difference / ink).toBeLessThan(0.005);
  const inBorder = (x: number, y: number) => x < 2 || y < 2 || x >= width - 2 || y >= height - 2;
  let stray = 0;
  for (let i = 0; i < width * height; i++) {
    if (inBorder(i % width, Math.floor(i / width))) stray += drawn[i * 4 + 3];
  }
  // Ink in the border would mean that the computed box is too small for the glyph.
  expect(stray).toBe(0);
});

test("damaged fonts are refused or drawn, and leave nothing behind", () => {
  const before = module.heapUsageSize();
  for (let i = 0; i < 400; i++) {
    // Each fourth copy is cut short, from empty at 0 to half the file at 200. The others keep
    // their length and get one to three flipped bits.
    const bytes = file.slice(0, i % 4 === 0 ? (i * file.length) / 400 : file.length);
    for (let flips = i % 4; flips > 0; flips--)
      bytes[(i * 7919 * flips) % bytes.length] ^= 1 << (i & 7);
    const at = put(bytes);
    const damaged = new module.CPPFont(1);
    if (damaged.load(at)) {
      const { index } = damaged.getGlyph(103);
      damaged.getGlyphScaleMatrix(index, 0.1, 0, 0, 0.1);
      const pixels = ASM.getBuffer(100 * 100 * 4, ASMMemOwner.OWNER_FONT);
      damaged.renderGlyphMatrix(pixels, index, 0.1, 0, 0, 0.1, 100, 100, 2);
      ASM.freeBuffer(pixels);
    }
    // The font is closed before its bytes are freed.
    damaged.delete();
    ASM.freeBuffer(at);
  }
  expect(module.heapUsageSize()).toBe(before);
});
