/*
 * Puts filters to work on a `BitmapData` and reads the pixels back. A context is opened before
 * each test, since `applyFilter` returns without drawing when the bitmap has none. Echo widens its
 * bounds by 6 pixels to the right, which the first test finds both in the drawn result and in the
 * rectangle that `generateFilterRect` answers. The second test goes through `colorTransform`, with
 * a region that reaches beyond the bitmap.
 */
import { beforeEach, expect, test } from "vitest";
import { ColorTransform } from "../../display/geometry/ColorTransform";
import { Matrix } from "../../display/geometry/Matrix";
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { BitmapFilter } from "../../filters/BitmapFilter";
import "../../filters/fillSlots";
import { openContext } from "../testing";
import type { WebGLContext2D } from "../WebGLContext2D";
import { BitmapData } from "./BitmapData";
import { SystemBitmapData } from "./SystemBitmapData";

const DISTANCE = 6;
beforeEach(() => {
  openContext(2, 64, 64);
});

/** Shows everything a second time, in black and further to the right. */
class Echo extends BitmapFilter {
  override __bounds(rect: Rectangle): Rectangle {
    return rect.__append(0, 0, DISTANCE, 0);
  }
  override __boundsDraw(rect: Rectangle): Rectangle {
    return this.__bounds(rect);
  }
  override __apply(_ctx: WebGLContext2D, source: BitmapData): BitmapData {
    const output = SystemBitmapData.__popBuffer(source._systemWidth, source._systemHeight, true);
    const black = new ColorTransform(0, 0, 0);
    output.draw(source, new Matrix(1, 0, 0, 1, DISTANCE, 0), black);
    // Drawn last, so the source covers its own echo where the two overlap.
    output.draw(source);
    return output;
  }
}

test("a filter's result covers its margins, on whichever side they lie", () => {
  const source = new BitmapData(30, 4, true, 0);
  source.fillRect(new Rectangle(10, 0, 2, 4), 0xffff0000);
  const target = new BitmapData(30, 4, true, 0xffffffff);
  // The area of 4 columns grows to 10 and lands on columns 3 to 12: red on 3 and 4, black on 9 and
  // 10, white again from 13.
  target.applyFilter(source, new Rectangle(10, 0, 4, 4), new Point(3, 0), new Echo());
  const row = Array.from({ length: 15 }, (_, x) => target.getPixel32(x, 2).toString(16));
  const white = (count: number) => Array(count).fill("ffffffff");
  const clear = (count: number) => Array(count).fill("0");
  const shown = ["ffff0000", "ffff0000", ...clear(4), "ff000000", "ff000000", ...clear(2)];
  expect(row).toEqual([...white(3), ...shown, ...white(2)]);
  // Widened it spans 1.5 to 10.5, which is rounded outwards to 1 to 11.
  const area = new Rectangle(1.5, 0, 3, 3);
  expect(String(target.generateFilterRect(area, new Echo()))).toBe("(x=1, y=0, w=10, h=3)");
  expect(area.width).toBe(3);
});

test("an alpha offset makes empty pixels visible", () => {
  const bitmap = new BitmapData(4, 4, true, 0);
  const toRed = new ColorTransform(1, 1, 1, 1, 255, 0, 0, 255);
  // Cut to columns 1 to 3 of row 1.
  bitmap.colorTransform(new Rectangle(1, 1, 9, 1), toRed);
  const column = [0, 1, 2].map((y) => bitmap.getPixel32(3, y));
  expect(column).toEqual([0, 0xffff0000, 0]);
  expect(bitmap.getPixel32(0, 1)).toBe(0);
});
