import type { Bounds } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";

/** From an edge, in pixels. */
const INSIDE = 3;
/** In pixels a frame. */
const SHIFT = 4;
/** Of his radius. Whose middle hangs lower beside an edge does not get up on it. */
const HANGS = 0.5;
/** In frames without ground: so long after an edge he can still turn back. */
const LATE = 4;

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

/**
 * His feet are a wheel, and a wheel can rest on an edge. But nobody stands on air: who has stopped with
 * his middle beyond the ground steps back onto it, or slips off when he hangs too low for that.
 */
export function keepFooting(hero: CharacterHero): void {
  if (!hero.isStanding || !hero.enableMovement || hero.gathering) return;
  for (const ground of hero.grounds) if (carries(ground, hero)) return;
  const edge = edgeBeside(hero);
  if (!edge) return;
  const soles = hero.y + hero.radius;
  if (soles - edge.top > HANGS * hero.radius) {
    hero.setPos({ x: hero.x - edge.side * SHIFT, y: hero.y });
    return;
  }
  const x = hero.x + edge.side * Math.min(SHIFT, edge.distance + INSIDE);
  // Over the corner, as a wheel rolls.
  const beyond = Math.max(0, edge.distance - SHIFT);
  hero.setPos({ x, y: edge.top - Math.sqrt(hero.radius ** 2 - beyond ** 2) });
}

function carries({ myShapes }: PhysicsMovie, { x }: CharacterHero): boolean {
  return myShapes.some((shape) => {
    const { left, right } = shape.bounds(bounds);
    return x > left * SCALE && x < right * SCALE;
  });
}

interface Edge {
  readonly top: number;
  /** On which side of him it is, and how far. */
  readonly side: number;
  readonly distance: number;
}

/** Of what he touches, or has just left. */
function edgeBeside(hero: CharacterHero): Edge | null {
  const { aBody, lastDelGround, radius } = hero;
  const touched = [...(aBody?.contacts ?? [])].map(({ userData }) => userData);
  if (hero.framesFalling > 0 && hero.framesFalling < LATE) touched.push(lastDelGround);
  for (const one of touched) {
    if (!(one instanceof PhysicsMovie)) continue;
    if (carries(one, hero)) return null;
    for (const shape of one.myShapes) {
      const { left, right, top } = shape.bounds(bounds);
      const side = hero.x < left * SCALE ? 1 : -1;
      const distance = side > 0 ? left * SCALE - hero.x : hero.x - right * SCALE;
      const isHere = distance < radius && hero.y < top * SCALE + radius;
      if (isHere && shape.body.angle === 0) return { top: top * SCALE, side, distance };
    }
  }
  return null;
}
