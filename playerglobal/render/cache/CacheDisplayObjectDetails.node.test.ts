/*
 * Checks when a cached texture may go on serving and when it has to be made anew. The records are
 * filled by hand around a visible area of 640 by 480, and `__equals` is called on the cached one
 * with the needed one. The order of the calls matters, since a comparison may change both the
 * count of too-big findings and the remembered conditions.
 */
import { expect, test } from "vitest";
import { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { CacheDisplayObjectDetails } from "./CacheDisplayObjectDetails";

function details(width: number, withScopeCrop: boolean): CacheDisplayObjectDetails {
  const result = new CacheDisplayObjectDetails();
  result.w = width;
  result.withScopeCrop = withScopeCrop;
  result.contextScope.setTo(0, 0, 640, 480);
  result.condition__contextScope.setTo(0, 0, 640, 480);
  return result;
}

test("a texture that is too big is made small at the third finding in a row", () => {
  const cached = details(2000, false);
  const needed = details(700, true);
  needed.condition__contextScope.x = 5;
  const conditions = [needed.condition__contextScope, new Matrix()] as const;
  // 2000 - 1 exceeds twice 640, so the count goes 1, 2, 3, and the third finding answers no.
  expect([1, 2, 3].map(() => cached.__equals(needed))).toEqual([true, true, false]);

  const shrinking = details(2000, false);
  shrinking.__equals(needed);
  shrinking.__equals(needed);
  expect(shrinking.__isConditionsChanged(...conditions)).toBe(true);
  // At 700 the count falls from 2 to 1 and the conditions are taken over; the next big finding
  // makes it 2 and still serves.
  shrinking.w = 700;
  shrinking.__equals(needed);
  expect(shrinking.__isConditionsChanged(...conditions)).toBe(false);
  shrinking.w = 2000;
  expect(shrinking.__equals(needed)).toBe(true);
});

test("a cropped texture serves while it holds what can be seen", () => {
  const cached = details(700, true);
  cached.visibleRect.setTo(0, 0, 700, 500);
  const needed = details(700, true);
  needed.necessaryRect.setTo(10, 10, 640, 480);
  expect(cached.__equals(needed)).toBe(true);
  // The right edge moves from 650 to 740, past the texture's 700.
  needed.necessaryRect.x = 100;
  expect(cached.__equals(needed)).toBe(false);
  expect(cached.__equals(details(700, false))).toBe(false);
  expect(details(9000, false).__equals(details(1, false))).toBe(true);
});

test.each([
  [new Rectangle(-5000, 0, 10000, 300), true],
  [new Rectangle(-100, -100, 1500, 900), false],
  [new Rectangle(5000, 0, 600, 400), false],
])("cropping %s is worth it: %s", (bounds, expected) => {
  const record = details(0, false);
  const scope = record.__getScopeRect(new Rectangle());
  expect(scope).toEqual(new Rectangle(-320, -240, 1280, 960));
  // The first saves 10000 - 1280 = 8720 pixels of width, above the 960 needed; the second only
  // 440; the third is smaller than half the scope both ways.
  expect(record.__isNeedScopeCrop(scope, bounds)).toBe(expected);
});
