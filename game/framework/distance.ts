import type { DisplayObject } from "zovir/display";

/** In pixels of the page, from ring to ring; so many points of each ring are looked at. */
const STEP = 2;
const POINTS = 16;

/** In pixels of the page, from there to the nearest bit of the picture; at most so many, else infinite. */
export function distanceTo(picture: DisplayObject, x: number, y: number, most: number): number {
  for (let away = 0; away <= most; away += STEP) {
    const points = away === 0 ? 1 : POINTS;
    for (let i = 0; i < points; i++) {
      const angle = (2 * Math.PI * i) / points;
      const [dx, dy] = [away * Math.cos(angle), away * Math.sin(angle)];
      if (picture.hitTestPoint(x + dx, y + dy, true)) return away;
    }
  }
  return Number.POSITIVE_INFINITY;
}
