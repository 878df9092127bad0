/*
 * Draws a small scene and reads the printed report back from the console. The detailed form is
 * checked by single lines, the short one by its order and its sum, and the walk from the stage
 * against the counter of texture memory.
 */
import { afterEach, expect, test, vi } from "vitest";
import { BlurFilter } from "../../filters/BlurFilter";
import "../../filters/fillSlots";
import { WTextureBase } from "../../gpu/textures/WTextureBase";
import { startNative } from "../../kernel/native/startNative";
import { openNewContext } from "../../render/testing";
import { cachedObjects } from "../engine/cachedObjects";
import { Rectangle } from "../geometry/Rectangle";
import { debugMenu } from "../menu/ContextMenu";
import { Shape } from "../Shape";
import { Sprite } from "../Sprite";
import { bareStage, drawFrame } from "../testing";
import "./debugItems";
import { MemoryManager } from "./MemoryManager";

afterEach(() => vi.restoreAllMocks());

/**
 * The circle touches both axes, so a size of 20 fills the square from 0 to 40.
 */
function box(size: number): Shape {
  const shape = new Shape();
  shape.graphics.beginFill(0x102030);
  shape.graphics.drawCircle(size, size, size);
  return shape;
}

/** Lines that are written meanwhile. */
function linesOf(write: () => void): string[] {
  const log = vi.spyOn(console, "log").mockImplementation(() => {});
  write();
  const lines = log.mock.calls.map(([line]) => String(line));
  log.mockRestore();
  return lines;
}

/**
 * The blank before the kind matters: without it RAM would be found inside VRAM. A line that lacks
 * the kind counts as 0.
 */
const megabytes = (line: string, kind: string): number =>
  Number(new RegExp(` ${kind}: ([\\d.]+) MB`).exec(line)?.[1] ?? 0);

test("the report tells what each part of the runtime holds, and adds it up", async () => {
  await startNative();
  // Other tests on the same page have left theirs.
  cachedObjects.sweep(() => false);
  const ctx = openNewContext(2, 256, 128);
  const stage = bareStage();
  const filtered = box(20);
  filtered.filters = [new BlurFilter()];
  // Counts for its filters alone.
  filtered.scrollRect = new Rectangle(0, 0, 30, 30);
  stage.addChild(filtered);
  stage.addChild(new Sprite()).addChild(box(30));
  for (let i = 0; i < 3; i++) drawFrame(stage, ctx);

  const detailed = linesOf(() => MemoryManager.print(true));
  // 4 * 256 * 128 bytes are 0.125 MB. The first shape has filters, a scroll rectangle and a
  // drawing, yet appears only under filters, so the second shape alone makes the graphics count 1.
  expect(detailed).toEqual(
    expect.arrayContaining([
      "\t\tscreen canvas: 256x128 VRAM: 0.125 MB",
      "\t\tback buffer: 0x0 VRAM: 0.000 MB (for blending with custom shaders)",
      expect.stringMatching(/^\t\tfilters cache: VRAM: 0\.0\d\d MB, RAM: 0\.000 MB \(cnt: 1\)$/),
      "\t\tscrollRect cache: VRAM: 0.000 MB, RAM: 0.000 MB (cnt: 0)",
      expect.stringMatching(/^\t\tgraphics cache: VRAM: 0\.0[1-9]\d MB.*\(cnt: 1\)$/),
    ]),
  );

  const item = debugMenu.items!(true).find(({ caption }) => caption.startsWith("Print"))!;
  const lines = linesOf(() => item.click());
  expect(lines.map((line) => line.split(":")[0].trim())).toEqual(
    "Memory statistics,render,canvases,caches,textures,asm,textureCache,system bitmap datas,Total".split(
      ",",
    ),
  );
  // The textures line stays out because the printed total leaves it out as well; textureCache does
  // not match the filter and is kept.
  const counted = lines.slice(1, -1).filter((line) => !line.includes("textures:"));
  for (const kind of ["VRAM", "RAM"]) {
    const sum = counted.reduce((total, line) => total + megabytes(line, kind), 0);
    // Each figure is rounded by up to 0.0005 MB, which makes at most 0.0035 for six lines and the
    // total. Two digits tolerate 0.005.
    expect(megabytes(lines.at(-1)!, kind)).toBeCloseTo(sum, 2);
  }

  const [walk] = linesOf(() => MemoryManager._global_stats());
  expect(megabytes(walk, "VRAM")).toBeGreaterThan(0);
  // The 0.001 makes up for the rounding of the printed figure.
  expect(megabytes(walk, "VRAM")).toBeLessThanOrEqual(WTextureBase.__vramUsed / 1048576 + 0.001);
});
