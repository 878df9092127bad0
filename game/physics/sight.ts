import type { Shape } from "./engine/World";
import { SCALE } from "./GameSettings";
import type { PhysicsMovie } from "./PhysicsMovie";

/** One can stand on it. */
export const isFirm = ({ body }: Shape): boolean =>
  !!(body.userData as PhysicsMovie | null)?.standable;

/** Nobody walks or jumps through it. */
export function isWall({ body }: Shape): boolean {
  const element = body.userData as PhysicsMovie | null;
  return !!element?.standable && (body.isStatic || element.isLift);
}

/** Whether one of those is so far from there, or nearer; in pixels. */
export function isBlocked(
  { physWorld: { m_world: world } }: PhysicsMovie,
  from: { readonly x: number; readonly y: number },
  way: { readonly x?: number; readonly y?: number },
  counts = isWall,
): boolean {
  const [x, y] = [from.x + (way.x ?? 0), from.y + (way.y ?? 0)];
  return world.look(from.x / SCALE, from.y / SCALE, x / SCALE, y / SCALE, counts) !== null;
}

/** How high the ground is there, at most so much higher or lower than the soles; in pixels. */
export function floorAt(
  { physWorld: { m_world: world } }: PhysicsMovie,
  x: number,
  soles: number,
  reach: number,
): number | null {
  const [top, bottom] = [(soles - reach) / SCALE, (soles + reach) / SCALE];
  const floor = world.look(x / SCALE, top, x / SCALE, bottom, isFirm);
  return floor && floor.y * SCALE;
}
