import type { CharacterHero } from "../heroes/CharacterHero";
import { GRAVITY } from "../physics/engine/World";
import { SCALE, STEPS } from "../physics/GameSettings";
import { passesFromBelow } from "../physics/rising";
import { PACE, type Solid, type Spot, type Terrain } from "./floors";

/** Walking, in metres per second. */
export const WALKS = 2.35;
/** In steps of the engine: far below the picture. */
const LONGEST = 200;
/** Of a slope: he slides down steeper ones. */
const SLIDES = 1;
/** In pixels: with his soles no farther below an edge he comes down on it, not against its side. */
const ONTO = 1.5;
/** Of his radius: so much farther below it may be for somebody who has just walked off another edge. */
const SUNK = 0.5;

/** In metres per second. */
export interface Speed {
  readonly x: number;
  readonly y: number;
}

/**
 * Where somebody comes down who is in the air there; null: nowhere, in the water, or he would touch
 * something on the way. `slides`: he has walked off an edge, and may touch what is below it.
 */
export function fly(
  hero: CharacterHero,
  terrain: Terrain,
  from: { readonly x: number; readonly y: number },
  speed: Speed,
  slides = false,
): Spot | null {
  let { x, y } = from;
  let { x: across, y: down } = speed;
  const passed = new Set<Solid>();
  for (let step = 0; step < LONGEST; step++) {
    down += GRAVITY * STEPS.seconds;
    x += across * STEPS.seconds * SCALE;
    y += down * STEPS.seconds * SCALE;
    const spans = terrain.spansAt(x);
    for (const solid of passed) {
      if (!spans.some((one) => one.solid === solid && y > one.top && y < one.bottom))
        passed.delete(solid);
    }
    for (const { top, bottom, solid } of spans) {
      if (y <= top || y >= bottom || passed.has(solid)) continue;
      if (solid.isBarred) return null;
      if (down < 0 && lets(solid, hero, y, down)) {
        passed.add(solid);
        continue;
      }
      if (solid.isLoose) return slides && down > 0 ? { x, y: top, solid } : null;
      if (down < 0 && !slides) return null;
      const slope = slopeAt(terrain, solid, x, top);
      const moved = (Math.max(0, down) + Math.abs(slope * across)) * STEPS.seconds * SCALE;
      const isOnTop = y - top < moved + ONTO + (slides ? SUNK * hero.radius : 0);
      if (!isOnTop && !slides) return null;
      if (!isOnTop && down < 0) {
        // His head is against it.
        [y, down] = [bottom, 0];
        continue;
      }
      if (!isOnTop) {
        // Down along the wall, or back from it.
        x -= Math.sign(across) * PACE;
        across *= -hero.traits.restitution;
        continue;
      }
      if (Math.abs(slope) <= SLIDES) return { x, y: top, solid };
      if (!slides) return null;
      y = top;
      // Against it he bounces, down it he slides.
      const kept = across * slope < 0 ? hero.traits.restitution : 1;
      across = Math.sign(slope) * Math.max(kept * Math.abs(across), WALKS / 4);
      down = Math.min(down, Math.abs(slope * across));
    }
  }
  return null;
}

/** On his way up he passes through what he will come down on. */
function lets(
  { element, top }: Solid,
  { radius }: CharacterHero,
  y: number,
  down: number,
): boolean {
  if (!element.jumpingThrough) return false;
  if (!element.aBody?.isStatic || element.aBody.angle !== 0) return true;
  return passesFromBelow((y + radius) / SCALE, top / SCALE, down);
}

/** Above 0 it falls to the right. */
function slopeAt(terrain: Terrain, solid: Solid, x: number, top: number): number {
  const topAt = (at: number): number =>
    terrain.spansAt(at).find((one) => one.solid === solid)?.top ?? top;
  return (topAt(x + PACE) - topAt(x - PACE)) / (2 * PACE);
}
