/*
 * Checks how finely `CacheDisplayObject` rasters a shape and when a finished raster may be used
 * again. Both are plain arithmetic, so no context is opened.
 */
import { afterEach, expect, test } from "vitest";
import { Matrix } from "../../display/geometry/Matrix";
import { WContext3D } from "../../gpu/WContext3D";
import type { BitmapData } from "../bitmap/BitmapData";
import { CacheDisplayObject } from "./CacheDisplayObject";

// Texture limit and quality are shared statics that would otherwise leak into later tests.
afterEach(() => {
  WContext3D.sMaxTextureWidth = 0;
  CacheDisplayObject.setup(0, 0, "high");
});

// For 3000 pixels, 2044 / 3000 is 0.68, cut to 0.65. At low quality coarsening starts at 800 / 16
// = 50, so 75 is halfway from 1 to 0.5.
test.each([
  ["high", 200, 1],
  ["high", 3000, 0.65],
  ["high", 100_000, 0.05],
  ["low", 40, 1],
  ["low", 75, 0.75],
  ["low", 200, 0.5],
  ["medium", 150, 0.85],
])("at %s quality a shape of %i pixels is rastered at a scale of %d", (quality, side, scale) => {
  WContext3D.sMaxTextureWidth = 4096;
  CacheDisplayObject.setup(800, 600, quality);
  expect(CacheDisplayObject.calcQualityScale(side / 2, side)).toBe(scale);
});

test("a raster serves at nearby scales, however it is turned, but not once flattened", () => {
  const cache = new CacheDisplayObject(new Matrix(0, 2, -2, 0, 7, 7), 1);
  expect(cache.isCacheValid(new Matrix(2), 1)).toBe(0);
  cache.createFill().setCache({} as BitmapData, new Matrix());
  const serves = (x: number, y: number, quality = 1) =>
    cache.isCacheValid(new Matrix(x, 0, 0, y), quality);
  // The limit is 1.25: 2 / 1.6 just passes, 2.52 / 2 does not.
  expect([serves(2, 2), serves(1.6, 2.5), serves(2, 2.52), serves(4, 4, 0.5)]).toEqual([
    1, 1, 0, 1,
  ]);

  // Its area is 0, so no spread is allowed.
  const flat = new CacheDisplayObject(new Matrix(0, 1, 0, 1), 1);
  flat.createFill().setCache({} as BitmapData, new Matrix());
  expect(flat.isCacheValid(new Matrix(0.2, 1, -0.2, 1), 1)).toBe(0);
});
