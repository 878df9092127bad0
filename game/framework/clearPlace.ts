import { Point, Rectangle } from "zovir/geom";
import { Cor } from "./Cor";

/** In pixels: from place to place where one looks, and the farthest one. */
const [STEP, FARTHEST] = [8, 240];

/** The ways to other places, the best first: above and below one sees at once what is meant. */
const AROUND: readonly Point[] = (() => {
  const ways: Point[] = [];
  for (let x = -FARTHEST; x <= FARTHEST; x += STEP) {
    for (let y = -FARTHEST; y <= FARTHEST; y += STEP) ways.push(new Point(x, y));
  }
  const cost = ({ x, y }: Point): number => Math.hypot(1.5 * x, y > 0 ? 1.5 * y : y);
  return ways.sort((a, b) => cost(a) - cost(b));
})();

const moved = ({ x, y, width, height }: Rectangle, by: Point): Rectangle =>
  new Rectangle(x + by.x, y + by.y, width, height);

/** Whether a sign hides none of them so far from its place, and is not cut off. */
export function isClear(sign: Rectangle, by: Point, boxes: readonly Rectangle[]): boolean {
  const place = moved(sign, by);
  return Cor.page.containsRect(place) && !boxes.some((box) => box.intersects(place));
}

/** The shortest way to where that is so, or at least to where it is not cut off. */
export function wayToClear(sign: Rectangle, boxes: readonly Rectangle[]): Point {
  const find = (hidden: readonly Rectangle[]): Point | undefined =>
    AROUND.find((way) => isClear(sign, way, hidden));
  return find(boxes) ?? find([]) ?? new Point();
}
