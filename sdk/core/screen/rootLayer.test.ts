/*
 * Checks the order of layers in the root after one change to a fresh stack of a, b and c, as it
 * shows in the z-indexes.
 */
import { beforeEach, expect, test } from "vitest";
import { rootLayer } from "./rootLayer";

beforeEach(() => {
  rootLayer.ensureHost();
  // The root layer is one object for all tests, so what the former test left has to go first.
  while (rootLayer.numChildren > 0) rootLayer.removeChildAt(0);
  for (const id of ["a", "b", "c"]) {
    rootLayer.addChild(Object.assign(document.createElement("div"), { id }));
  }
});

/**
 * Sorted by z-index, because an added layer is appended last in the document whatever its place: c
 * put at 0 reads "c0 a1 b2".
 */
const order = () =>
  [...document.querySelectorAll<HTMLElement>("#sdk_root_div > div")]
    .sort((x, y) => Number(x.style.zIndex) - Number(y.style.zIndex))
    .map(({ id, style }) => `${id}${style.zIndex}`)
    .join(" ");

test.each([
  ["a layer that is added again comes to the top", () => rootLayer.addChild("a"), "b0 c1 a2"],
  ["a removed one leaves no gap", () => rootLayer.removeChild("b"), "a0 c1"],
  ["a place beyond the top is the top", () => rootLayer.setChildIndex("a", 10), "b0 c1 a2"],
  ["a place below moves the others up", () => rootLayer.addChildAt("c", 0), "c0 a1 b2"],
  ["two change places", () => rootLayer.swapChildren("a", "c"), "c0 b1 a2"],
  ["unknown ones change nothing", () => rootLayer.removeChild("no such"), "a0 b1 c2"],
])("%s", (_, change, expected) => {
  change();
  expect(order()).toBe(expected);
});
