import { Point } from "../../display/geometry/Point";
import type { Event } from "../Event";

/** What a target on the display list offers to events that carry a position. */
interface Placed {
  __localToGlobal?(position: Point, result: Point): Point;
}

const shared = new Point();

/**
 * The stage coordinate of a position that is given in the event target's own space: not a number
 * while the position is none, 0 for targets that are not on the display list.
 */
export function stageCoordinate(event: Event, axis: "x" | "y", x: number, y: number): number {
  if (Number.isNaN(x) || Number.isNaN(y)) return Number.NaN;
  const target = event._target as Placed | null;
  return target?.__localToGlobal?.(shared.__setTo(x, y), shared)[axis] ?? 0;
}
