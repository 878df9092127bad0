/*
 * Runs the texture cache against a fake device and plain objects in place of textures, so no GL is
 * needed. Frame numbers come from a clock that the tests advance by hand, and disposed textures
 * are collected in a list in their order of disposal.
 */
import { expect, test } from "vitest";
import type { WContext3D } from "../WContext3D";
import type { WTexture } from "./WTexture";
import { WTextureCache } from "./WTextureCache";

const SIDE = 2048;
const BYTES = 4 * SIDE * SIDE;

function setUp() {
  const clock = { frame: 10 };
  const device = { getFrameNumber: () => clock.frame, getFrameRate: () => 24 };
  const disposed: WTexture[] = [];
  const texture = (width = SIDE, height = SIDE, more: Partial<WTexture> = {}) => {
    const made: Partial<WTexture> = {
      __width: width,
      __height: height,
      __lastFrame: clock.frame,
      __fromDOMElement: false,
      __optimizeForRenderToTexture: false,
      __streamingLevels: 0,
      dispose: () => disposed.push(made as WTexture),
      ...more,
    };
    return made as WTexture;
  };
  return { clock, disposed, texture, cache: new WTextureCache(device as WContext3D) };
}

test("a texture comes back in a later frame, to the size and kind that it was made for", () => {
  const { clock, texture, cache } = setUp();
  cache.__vramUsedMax = 8 * BYTES;
  const released = texture();
  expect(cache.pushTexture(texture(SIDE, SIDE, { __fromDOMElement: true }))).toBe(false);
  // The second push of the same object is accepted but not stored again, so the bytes below count
  // once.
  expect([cache.pushTexture(released), cache.pushTexture(released)]).toEqual([true, true]);
  expect(cache.vramUsed()).toBe(BYTES);
  expect(cache.popTexture(SIDE, SIDE, 0, false)).toBeNull();
  clock.frame++;
  expect(cache.popTexture(SIDE, SIDE, 0, true)).toBeNull();
  expect(cache.popTexture(SIDE, SIDE, 0, false, 1)).toBeNull();
  // 1024 by 4096 holds the same number of bytes, yet only the exact size matches.
  expect(cache.popTexture(SIDE / 2, 2 * SIDE, 0, false)).toBeNull();
  expect(cache.popTexture(SIDE, SIDE, 0, false)).toBe(released);
  expect(cache.popTexture(SIDE, SIDE, 0, false)).toBeNull();
  expect(cache.vramUsed()).toBe(0);
});

test("above the limit old textures go, small ones first, until it is half free", () => {
  const { clock, disposed, texture, cache } = setUp();
  cache.__vramUsedMax = 8 * BYTES;
  const small = texture(SIDE, SIDE / 2);
  const large = Array.from({ length: 8 }, () => texture());
  for (const released of [...large, small]) cache.pushTexture(released);
  // The last push went over the limit, but all textures were used in frame 10 and the age bound is
  // 10 - 120 = -110.
  expect(disposed).toEqual([]);
  expect(cache.vramUsed()).toBe(8.5 * BYTES);
  // Frame 131 puts the age bound at 131 - 120 = 11, just past the last use in frame 10.
  clock.frame += 5 * 24 + 1;
  const young = texture();
  cache.pushTexture(young);
  expect(disposed[0]).toBe(small);
  // From 9.5 units the small one leaves 9, then six large ones leave 3, the first value below half
  // the limit of 8.
  expect(disposed).toHaveLength(7);
  expect(disposed).not.toContain(young);
  expect(cache.vramUsed()).toBe(3 * BYTES);
});
