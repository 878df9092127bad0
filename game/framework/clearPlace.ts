import { Point, type Rectangle } from "zovir/geom";
import { Cor } from "./Cor";

/** In pixels: from place to place where one looks, and the farthest one. */
const [STEP, FARTHEST] = [8, 240];
/** Where no place is clear, a sign moves only for one that hides so much less. */
const BETTER = 0.75;

/** The ways to other places, the best first: above and below one sees at once what is meant. */
const AROUND: readonly Point[] = (() => {
  const ways: Point[] = [];
  for (let x = -FARTHEST; x <= FARTHEST; x += STEP) {
    for (let y = -FARTHEST; y <= FARTHEST; y += STEP) ways.push(new Point(x, y));
  }
  const cost = ({ x, y }: Point): number => Math.hypot(1.5 * x, y > 0 ? 1.5 * y : y);
  return ways.sort((a, b) => cost(a) - cost(b));
})();

/** How much of them the sign hides so far from its place, in square pixels; infinite where it is cut off. */
function hiddenBy(
  { x, y, width, height }: Rectangle,
  by: Point,
  boxes: readonly Rectangle[],
  page: Rectangle,
): number {
  const [left, top] = [x + by.x, y + by.y];
  const [right, bottom] = [left + width, top + height];
  const isCut = left < page.left || top < page.top || right > page.right || bottom > page.bottom;
  if (isCut) return Number.POSITIVE_INFINITY;
  let area = 0;
  for (const box of boxes) {
    const across = Math.min(right, box.right) - Math.max(left, box.left);
    const down = Math.min(bottom, box.bottom) - Math.max(top, box.top);
    if (across > 0 && down > 0) area += across * down;
  }
  return area;
}

/** Whether a sign hides none of them so far from its place, and is not cut off. */
export function isClear(sign: Rectangle, by: Point, boxes: readonly Rectangle[]): boolean {
  return hiddenBy(sign, by, boxes, Cor.page) === 0;
}

/** The shortest way to where that is so. In a crowd a sign stays `now` so far away, or hides as little as it can. */
export function wayToClear(
  sign: Rectangle,
  boxes: readonly Rectangle[],
  now: Point = new Point(),
): Point {
  const { page } = Cor;
  const start = wayOnto(page, sign);
  let best = now;
  let least = BETTER * hiddenBy(sign, now, boxes, page);
  for (const way of AROUND) {
    const by = start.add(way);
    const hidden = hiddenBy(sign, by, boxes, page);
    if (hidden === 0) return by;
    if (hidden >= least) continue;
    best = by;
    least = hidden;
  }
  // What is larger than the page is cut off anywhere.
  return least < Number.POSITIVE_INFINITY ? best : start;
}

/** The shortest way for it to be on the page. */
function wayOnto(page: Rectangle, { left, right, top, bottom }: Rectangle): Point {
  const across = Math.max(0, page.left - left) - Math.max(0, right - page.right);
  const down = Math.max(0, page.top - top) - Math.max(0, bottom - page.bottom);
  return new Point(across, down);
}
