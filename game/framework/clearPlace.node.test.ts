/*
 * Checks the offset that wayToClear returns for a sign, with free room, with every place covered,
 * and with a start outside the page.
 */
import { expect, test } from "vitest";
import { Point, Rectangle } from "zovir/geom";
import { wayToClear } from "./clearPlace";

/** On the game's area alone, 650 x 500, over a lever in its middle. */
const sign = new Rectangle(300, 240, 50, 20);

// Offsets go in steps of 8: up 24 the sign's bottom is at 236, still below the box's top at 230,
// so 32 it is.
test.each([
  { what: "stays where nothing is", boxes: [], way: [0, 0] },
  { what: "goes up where there is room", boxes: [[290, 230, 70, 40]], way: [0, -32] },
  {
    what: "hides a foot rather than a face where all is full",
    boxes: [
      [0, 0, 650, 300],
      [0, 300, 650, 200],
      [0, 0, 650, 340],
      [0, 380, 650, 120],
    ],
    way: [0, 104],
  },
])("a sign $what", ({ boxes, way }) => {
  const taken = boxes.map(([x, y, width, height]) => new Rectangle(x, y, width, height));
  const { x, y } = wayToClear(sign, taken);
  expect([x, y]).toEqual(way);
});

test("in a crowd it does not jump from one place to another that is hardly better", () => {
  // At `now` it hides 1000 + 5 * 12 = 1060; elsewhere at least 1000, not under 0.75 * 1060 = 795,
  // so it stays.
  const crowd = [new Rectangle(0, 0, 650, 500), new Rectangle(300, 240, 5, 20)];
  expect(wayToClear(sign, crowd, new Point(0, 8))).toMatchObject({ x: 0, y: 8 });
});

test.each([
  { what: "from far away", place: [-900, 2000, 50, 20], left: 0, bottom: 500 },
  { what: "though it is larger", place: [-100, 20, 900, 20], left: 0, bottom: 40 },
])("it comes onto the page, $what", ({ place, left, bottom }) => {
  const [x, y, width, height] = place;
  const way = wayToClear(new Rectangle(x, y, width, height), []);
  // The wide one moves by 100 - 150 = -50, to -150, hence no exact match.
  expect(x + way.x).toBeLessThanOrEqual(left);
  expect(y + way.y + height).toBe(bottom);
});
