/*
 * Compares bitmaps drawn on the GPU with a plain array model that undergoes the same operations.
 * Each step rolls its arguments, applies one operation to a bitmap and its model, and now and then
 * reads the bitmap back to compare the two. Three bitmaps act as source and target for each other,
 * so the effects of earlier steps carry over into later ones. The dice are seeded, which makes a
 * failing step repeatable.
 */
import { describe, expect, test } from "vitest";
import { ColorTransform } from "../../display/geometry/ColorTransform";
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import "../../filters/fillSlots";
import { VERSIONS } from "../../gpu/testing";
import { frameClock } from "../frameClock";
import { openContext } from "../testing";
import type { WebGLContext2D } from "../WebGLContext2D";
import { BitmapData } from "./BitmapData";

let ctx: WebGLContext2D;

const WIDTH = 20;
const HEIGHT = 13;
const ALL = new Rectangle(0, 0, WIDTH, HEIGHT);

/** The same operations on plain numbers. Colours are opaque or nothing, so that none is rounded. */
class Model {
  pixels = new Array<number>(WIDTH * HEIGHT).fill(0);

  /**
   * Clips to the bitmap, so callers may pass areas that lie partly or wholly outside.
   */
  private _each(rect: Rectangle, paint: (x: number, y: number) => void): void {
    for (let y = Math.max(rect.y, 0); y < Math.min(rect.bottom, HEIGHT); y++) {
      for (let x = Math.max(rect.x, 0); x < Math.min(rect.right, WIDTH); x++) paint(x, y);
    }
  }
  get(x: number, y: number): number {
    return x < 0 || y < 0 || x >= WIDTH || y >= HEIGHT ? 0 : this.pixels[y * WIDTH + x];
  }
  fill(rect: Rectangle, color: number): void {
    this._each(rect, (x, y) => {
      this.pixels[y * WIDTH + x] = color;
    });
  }
  mask(rect: Rectangle, bits: number): void {
    this._each(rect, (x, y) => {
      // The bitwise AND yields a signed number; the shift turns it back into an unsigned colour.
      this.pixels[y * WIDTH + x] = (this.get(x, y) & bits) >>> 0;
    });
  }
  copy(source: Model, rect: Rectangle, point: Point, merge: boolean): void {
    // A snapshot, because source and target may be the same model and painting would overwrite
    // pixels still to be read. The spread copies own fields only, so the get method is added by
    // hand.
    const before = { ...source, pixels: source.pixels.slice(), get: source.get };
    const target = new Rectangle(point.x, point.y, rect.width, rect.height);
    const existing = rect.intersection(ALL);
    existing.offset(point.x - rect.x, point.y - rect.y);
    // If no existing source pixel lands on the target, nothing changes. Otherwise the whole area
    // is painted: a source area starting at column -4 and copied to column 0 without merging
    // clears columns 0 to 3.
    if (!existing.intersects(ALL)) return;
    this._each(target, (x, y) => {
      const color = before.get(x - point.x + rect.x, y - point.y + rect.y);
      if (!merge || color !== 0) this.pixels[y * WIDTH + x] = color;
    });
  }
  flood(x: number, y: number, color: number): void {
    const old = this.get(x, y);
    // Without this, painted pixels would still match the old colour and the recursion would not
    // end.
    if (old === color) return;
    const spread = (at: number, row: number): void => {
      if (at < 0 || row < 0 || at >= WIDTH || row >= HEIGHT || this.get(at, row) !== old) return;
      this.pixels[row * WIDTH + at] = color;
      for (const step of [-1, 1]) {
        spread(at + step, row);
        spread(at, row + step);
      }
    };
    spread(x, y);
  }
}

function rowsOf(colors: readonly number[]): string {
  const names = colors.map((color) => color.toString(16).padStart(8, "."));
  return names.map((name, i) => name + (i % WIDTH === WIDTH - 1 ? "\n" : " ")).join("");
}

/** Repeatable, so that a failure can be looked at. */
function makeDice(seed: number): (sides: number) => number {
  let state = seed;
  return (sides) => {
    state = (Math.imul(state, 1103515245) + 12345) >>> 0;
    // The low bits of such a generator repeat after short periods, so they are dropped.
    return (state >>> 8) % sides;
  };
}

describe.each(VERSIONS)("WebGL %i", (version) => {
  test("any mix of drawing and pixel operations gives what it gives on an array", () => {
    // Comes before the bitmaps, since their constructor looks up the context once and without one
    // they live in memory alone.
    ctx = openContext(version, 64, 64);
    const roll = makeDice(7);
    const bitmaps = [0, 1, 2].map(() => new BitmapData(WIDTH, HEIGHT, true, 0));
    const models = bitmaps.map(() => new Model());
    // Starts from -4 to 19 across and -3 to 12 down, so areas also overhang the edges or miss the
    // bitmap.
    const rect = () => new Rectangle(roll(24) - 4, roll(16) - 3, 1 + roll(18), 1 + roll(12));
    const color = () => [0, 0xffff0000, 0xff00ff00, 0xff123456, 0xffffffff][roll(5)];
    for (let step = 0; step < 200; step++) {
      frameClock.frame = step;
      ctx.frameNumber(step);
      // Both may be the same, which covers copying a bitmap onto itself.
      const [a, b] = [roll(3), roll(3)];
      const area = rect();
      const point = new Point(roll(20) - 5, roll(14) - 4);
      const paint = color();
      const merge = roll(2) === 1;
      const operations = [
        () => {
          bitmaps[a].fillRect(area, paint);
          models[a].fill(area, paint);
        },
        () => {
          bitmaps[a].copyPixels(bitmaps[b], area, point, null, null, merge);
          models[a].copy(models[b], area, point, merge);
        },
        () => {
          bitmaps[a].setPixel32(point.x, point.y, paint);
          models[a].fill(new Rectangle(point.x, point.y, 1, 1), paint);
        },
        () => {
          bitmaps[a].floodFill(point.x, point.y, paint);
          if (point.x >= 0 && point.y >= 0) models[a].flood(point.x, point.y, paint);
        },
        () => {
          // Drawing leaves a pixel alone where the source is transparent and replaces it where
          // opaque, which is a merging copy in the model.
          bitmaps[a].draw(bitmaps[b]);
          models[a].copy(models[b], ALL, new Point(), true);
        },
        () => {
          // The model stays as it is: the copy must keep the content after its original is
          // disposed.
          const copy = bitmaps[a].clone();
          bitmaps[a].dispose();
          bitmaps[a] = copy;
        },
        () => {
          // A blue multiplier of 0 turns 0xff123456 into 0xff123400.
          bitmaps[a].colorTransform(area, new ColorTransform(1, 1, 0));
          models[a].mask(area, 0xffffff00);
        },
        () => {
          bitmaps[a].setVector(bitmaps[b].rect, bitmaps[b].getVector(bitmaps[b].rect));
          // Sliced, or later changes to one model would show in the other.
          models[a].pixels = models[b].pixels.slice();
        },
      ];
      const operation = roll(operations.length);
      operations[operation]();
      // About two steps in three go unread, so that changes pile up between comparisons.
      if (roll(3) > 0) continue;
      const shown = [...bitmaps[a].getVector(bitmaps[a].rect)];
      expect(rowsOf(shown), `step ${step}, operation ${operation}`).toBe(rowsOf(models[a].pixels));
    }
  });
});

test("an opaque bitmap merged onto itself changes nothing beyond its own edge", () => {
  ctx = openContext(2, 64, 64);
  const bitmap = new BitmapData(4, 1, false, 0xffffff);
  bitmap.setPixel(3, 0, 0xff0000);
  // Of source columns 3 to 5 only column 3 exists. Column 0 turns red, while columns 1 and 2 must
  // stay white instead of taking on the emptiness beyond the edge.
  bitmap.copyPixels(bitmap, new Rectangle(3, 0, 3, 1), new Point(0, 0), null, null, true);
  const red = 0xffff0000;
  expect([...bitmap.getVector(bitmap.rect)]).toEqual([red, 0xffffffff, 0xffffffff, red]);
});
