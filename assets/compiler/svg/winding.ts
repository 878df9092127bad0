/*
 * Finds out whether the even-odd rule would leave holes where the winding of a path fills it. The
 * path is flattened into closed rings of straight segments, and the winding number is counted just
 * beside the middle of each one. An even number other than 0 there means that parts overlap in the
 * same direction.
 */
import type { PathStep } from "../../../playerglobal/swf/tags/create/createShape";

type Segment = readonly [x1: number, y1: number, x2: number, y2: number];

const CURVE_PIECES = 8;
/** Beside a segment, in pixels. */
const ASIDE = 0.2;

/**
 * Whether parts of a path lie over each other in the same direction. They are filled where the
 * winding decides, and holes where every second line ends the fill.
 */
export function overlapsItself(steps: readonly PathStep[]): boolean {
  const segments = flatten(steps);
  return segments.some(([x1, y1, x2, y2]) => {
    const length = Math.hypot(x2 - x1, y2 - y1);
    // Tiny segments are passed over, which also avoids a division by a length of 0.
    if (length < ASIDE) return false;
    const [middleX, middleY] = [(x1 + x2) / 2, (y1 + y2) / 2];
    const [asideX, asideY] = [(-(y2 - y1) / length) * ASIDE, ((x2 - x1) / length) * ASIDE];
    return [1, -1].some((side) => {
      // Both sides are tried, since the overlap may lie on either. Two squares drawn the same way
      // round give 2 where they overlap; drawn in opposite ways they give 0.
      const turns = winding(segments, middleX + side * asideX, middleY + side * asideY);
      return turns !== 0 && turns % 2 === 0;
    });
  });
}

function winding(segments: readonly Segment[], x: number, y: number): number {
  let turns = 0;
  for (const [x1, y1, x2, y2] of segments) {
    // Counts crossings of a ray to the right. An end at the height of y belongs to one side only,
    // so a corner is not counted twice; level segments drop out before the division by y2 - y1.
    if (y1 <= y === y2 <= y) continue;
    if (x1 + ((y - y1) / (y2 - y1)) * (x2 - x1) > x) turns += y2 > y1 ? 1 : -1;
  }
  return turns;
}

function flatten(steps: readonly PathStep[]): Segment[] {
  const segments: Segment[] = [];
  let [x, y, startX, startY] = [0, 0, 0, 0];
  const lineTo = (toX: number, toY: number): void => {
    segments.push([x, y, toX, toY]);
    [x, y] = [toX, toY];
  };
  for (const step of steps) {
    if (step[0] === "move") {
      // A fill closes open subpaths, so the old one is closed before the new one starts. Before
      // the first move this adds a segment without length, which counts for nothing.
      lineTo(startX, startY);
      [, x, y] = step;
      [startX, startY] = [x, y];
    } else if (step[0] === "line") lineTo(step[1], step[2]);
    else if (step[0] === "close") lineTo(startX, startY);
    else {
      const [, controlX, controlY, endX, endY] = step;
      const [fromX, fromY] = [x, y];
      for (let i = 1; i <= CURVE_PIECES; i++) {
        const t = i / CURVE_PIECES;
        const u = 1 - t;
        lineTo(
          u * u * fromX + 2 * u * t * controlX + t * t * endX,
          u * u * fromY + 2 * u * t * controlY + t * t * endY,
        );
      }
    }
  }
  // The last subpath has no move after it and is closed here.
  lineTo(startX, startY);
  return segments;
}
