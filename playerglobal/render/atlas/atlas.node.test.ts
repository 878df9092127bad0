/*
 * Checks how atlas pages hand out, keep and take back rectangular places, without painting
 * anything. The fixed scheme offers cells of set sizes, while the float scheme cuts places to
 * measure and can also grow and pack. A caller passes a size, an owner and its former entry to
 * selectPos and gets an entry, or null when the page refuses; verify then tells whether the entry
 * still belongs to that owner. Age is counted on the shared frameClock, so the tests let time pass
 * by raising its frame number.
 */
import { beforeEach, expect, test } from "vitest";
import { Rectangle } from "../../display/geometry/Rectangle";
import { frameClock } from "../frameClock";
import type { DynamicAtlasEntry } from "./DynamicAtlasEntry";
import { DynamicAtlasFixedScheme } from "./DynamicAtlasFixedScheme";
import { DynamicAtlasFloatScheme } from "./DynamicAtlasFloatScheme";

/** Places are managed without a picture. */
class FixedPage extends DynamicAtlasFixedScheme {
  override initBitmapData(): void {}
}
class FloatPage extends DynamicAtlasFloatScheme {
  override initBitmapData(): void {}
}

/**
 * In frames. The 24 is the frame rate set before each test, so the two must change together.
 */
const KEPT = DynamicAtlasFloatScheme._keepTime * 24;

/**
 * A refusal stays null, so it shows up as a failed comparison and not as a thrown error.
 */
function placeOf(entry: DynamicAtlasEntry | null): number[] | null {
  return entry && [entry._posX, entry._posY];
}

beforeEach(() => {
  frameClock.frame = 1000;
  frameClock.frameRate = 24;
});

test("a page of fixed sizes gives the smallest that fits, and only that", () => {
  const page = new FixedPage(0, 512, 2, [2, 4, 8, 16]);
  expect(page.selectPos(130, 1, "large", null)).toBeNull();
  expect(placeOf(page.selectPos(20, 12, 0, null))).toEqual([0, 256]);
  const second = page.selectPos(20, 12, 1, null);
  expect(placeOf(second)).toEqual([32, 256]);
  // With the two places above this makes 64 owners, as many as cells of 32 fit into a square of
  // 256 (8 by 8).
  for (let owner = 2; owner < 64; owner++) page.selectPos(32, 32, owner, null);
  frameClock.frame += 59;
  expect(page.selectPos(20, 20, "new", null)).toBeNull();
  // Refreshed at frame 1059, this cell is spared at 1060, when one of those unused since 1000 is
  // given away.
  second?.refresh(1);
  frameClock.frame++;
  expect(page.selectPos(20, 20, "new", null)).not.toBeNull();
  expect(second?.verify(1)).toBe(true);
});

test("an image keeps its place of fixed size until it outgrows it", () => {
  const page = new FixedPage(0, 512, 2, [2, 4, 8, 16]);
  const entry = page.selectPos(10, 10, "a", null);
  expect(page.selectPos(16, 3, "a", entry)).toBe(entry);
  // A width of 17 outgrows the cell of 16, so the image moves, and its former entry goes to the
  // next owner below.
  expect(placeOf(page.selectPos(17, 3, "a", entry))).toEqual([0, 256]);
  expect(page.selectPos(9, 9, "b", null)).toBe(entry);
  // The entry is b's by now, so freeing it in the name of a must have no effect.
  page.freePos("a", entry!);
  expect(entry?.verify("b")).toBe(true);
});

test("a page cut to measure", () => {
  const page = new FloatPage(0, 1024, 1000);
  const entry = page.selectPos(100, 50, "a", null);
  expect(placeOf(entry)).toEqual([0, 0]);
  expect(placeOf(page.selectPos(924, 50, "b", null))).toEqual([100, 0]);
  // The first 50 rows are full (100 + 924 = 1024), and 50 + 974 reaches the bottom edge. Only a
  // strip 24 wide is left, too narrow for the last request.
  expect(placeOf(page.selectPos(1000, 974, "c", null))).toEqual([0, 50]);
  frameClock.frame++;
  expect(page.selectPos(90, 50, "a", entry)).toBe(entry);
  expect(entry?._frame).toBe(frameClock.frame);
  expect(page.selectPos(1001, 1, "d", null)).toBeNull();
});

test("a full page takes back what is unused, at most once in the keep time", () => {
  const page = new FloatPage(0, 1024, 1024);
  const old = page.selectPos(1024, 512, "old", null)!;
  page.selectPos(1024, 512, "undeletable", null)!._undel = true;
  expect(page.selectPos(600, 500, "new", null)).toBeNull();
  // Exactly the keep time is still too early; one frame more is enough.
  frameClock.frame += KEPT;
  expect(page.selectPos(600, 500, "new", null)).toBeNull();
  frameClock.frame++;
  const entry = page.selectPos(600, 500, "new", null);
  expect(placeOf(entry)).toEqual([0, 0]);
  expect(old.verify("old")).toBe(false);
  // What the clean-up left free is at hand, though the next one is not due yet.
  expect(page.selectPos(400, 500, "other", null)).not.toBeNull();
});

test("a page that grows keeps its places and has room for more", () => {
  const page = new FloatPage(0, 64, 256);
  const first = page.selectPos(64, 64, 0, null)!;
  for (const [columns, rows, place] of [
    [64, 0, [64, 0]],
    [0, 32, [0, 64]],
    [0, 100, [0, 96]],
  ] as const) {
    // A zero stands for the full extent in that direction: growing by 0 and 32 asks for 128 by 32,
    // exactly the strip that was added.
    const size = [columns || 128, rows || 64] as const;
    expect(page.selectPos(...size, "new", null)).toBeNull();
    page.grow(columns, rows);
    expect(placeOf(page.selectPos(...size, columns, null))).toEqual(place);
  }
  expect([page._wh, page._height, first.verify(0)]).toEqual([128, 196, true]);
});

test("a page shrinks to what is in use, and takes that along", () => {
  const page = new FloatPage(0, 128, 128);
  page.selectPos(128, 100, "former scene", null);
  const kept = [10, 20, 30].map((side) => page.selectPos(side, 5, side, null)!);
  // A place 100 high cannot go into 64 rows, so packing is refused until that place has been taken
  // back.
  expect(page.pack(128, 64)).toBeNull();
  frameClock.frame += KEPT;
  for (const [i, entry] of kept.entries()) entry.refresh(10 * (i + 1));
  expect(page.takeBack()).toBeCloseTo(60 * 5);
  const moves = page.pack(128, 64)!;
  // The widest comes first: 30, 20, then 10, each from row 100, where they lay below the former
  // scene.
  expect(moves.map(({ entry, width, fromY }) => [entry, width, fromY])).toEqual(
    [2, 1, 0].map((i) => [kept[i], 10 * (i + 1), 100]),
  );
  expect([page._wh, page._height, kept[0].verify(10)]).toEqual([128, 64, true]);
  expect(page.selectPos(60, 50, "new", null)).not.toBeNull();
  expect(page.selectPos(20, 5, 20, kept[1])).toBe(kept[1]);
});

test("a place given back serves a size that was refused", () => {
  const page = new FloatPage(0, 256, 256);
  const entry = page.selectPos(256, 256, "a", null)!;
  expect(page.selectPos(200, 200, "b", null)).toBeNull();
  // No frame passes here, so the room can come only from this call and not from ageing.
  page.freePos("a", entry);
  expect(page.selectPos(200, 200, "b", null)).not.toBeNull();
});

test("places never overlap, and all space comes back", () => {
  const page = new FloatPage(0, 512, 512);
  let seed = 5;
  const next = (limit: number): number => {
    // The product stays below 2 to the power of 53, so the remainder is exact and each run repeats
    // the same sequence.
    seed = (seed * 16807) % 2147483647;
    return 1 + (seed % limit);
  };
  const places = new Map<number, [DynamicAtlasEntry, Rectangle]>();
  let placed = 0;
  for (let round = 0; round < 4000; round++) {
    frameClock.frame += 1;
    const owner = next(150);
    const former = places.get(owner)?.[0] ?? null;
    const [width, height] = [next(90), next(90)];
    const entry = page.selectPos(width, height, owner, former);
    if (entry === null) continue;
    placed++;
    // The owner's former place goes first, as the new one may rightly overlap it.
    places.delete(owner);
    const place = new Rectangle(entry._posX, entry._posY, width, height);
    for (const [other, [held, area]] of places) {
      // The page may have given this place to another owner since, so it no longer counts for the
      // overlap check.
      if (!held.verify(other)) places.delete(other);
      else expect(area.intersects(place)).toBe(false);
    }
    expect(new Rectangle(0, 0, 512, 512).containsRect(place)).toBe(true);
    places.set(owner, [entry, place]);
  }
  // Guards against a page that passes by refusing nearly everything.
  expect(placed).toBeGreaterThan(2000);
  frameClock.frame += 2 * KEPT;
  // A square of 512 fits only if all the freed pieces have been joined again.
  expect(placeOf(page.selectPos(512, 512, "all", null))).toEqual([0, 0]);
});
