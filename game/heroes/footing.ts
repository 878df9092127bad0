import type { Bounds } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { floorAt } from "../physics/sight";
import type { CharacterHero } from "./CharacterHero";

/** Of the radius: on the steepest slope the ground is so far below his soles. */
const BELOW = 0.45;
/** From an edge, in pixels. */
const INSIDE = 3;
/** In pixels a frame. */
const STEP = 4;
const SLIP = 2;
/** As a share of the radius: a hero who hangs lower beside an edge does not get up on it. */
const HANGS = 0.7;
/** In frames without ground: so long after an edge a hero can still turn back. */
const LATE = 4;
/** In metres per second. In free fall a hero gets faster by twice as much in a frame. */
const FASTER = 0.2;
const ROLLS = 0.1;

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

/**
 * A hero's feet are a wheel that grips, and such a wheel can rest on an edge or hang on a wall. But nobody
 * stands on air: he steps back onto the ground that his middle has left, or slips off.
 */
export function keepFooting(hero: CharacterHero): void {
  const { grounds, lastDelGround, radius, velocityY, x, y } = hero;
  const isFalling = Math.abs(velocityY - hero.lastVelocityY) > FASTER;
  hero.lastVelocityY = velocityY;
  if (!hero.enableMovement || hero.gathering || !(hero.isStanding || hero.isFlying)) return;
  if (grounds.size === 0 && hero.framesFalling >= LATE) {
    if (!isFalling) slip(hero);
  } else if (hero.isStanding && floorAt(hero, x, y + radius, BELOW * radius) === null) {
    if (![...grounds, lastDelGround].some((one) => one && stepBack(hero, one))) slip(hero);
  }
}

/** Answers whether the hero can step back. */
function stepBack(hero: CharacterHero, { myShapes, pushable, velocityX }: PhysicsMovie): boolean {
  const { radius, x, y } = hero;
  // What rolls away under him would drag him along.
  if (pushable && Math.abs(velocityX) > ROLLS) return false;
  for (const shape of myShapes) {
    const { left, right } = shape.bounds(bounds);
    const inside = x < left * SCALE ? left * SCALE + INSIDE : right * SCALE - INSIDE;
    const way = Math.abs(inside - x);
    const top = way < radius + INSIDE ? floorAt(hero, inside, y + radius, radius) : null;
    if (top === null || y + radius - top > HANGS * radius) continue;
    const part = Math.min(1, STEP / way);
    hero.setPos({ x: x + part * (inside - x), y: y + part * (top - radius - y) });
    return true;
  }
  return false;
}

/** Moves the hero away from what he hangs on. Between two things he is held, and stands. */
function slip(hero: CharacterHero): void {
  let side = 0;
  for (const { userData } of hero.aBody?.contacts ?? []) {
    if (!(userData instanceof PhysicsMovie)) continue;
    const away = Math.sign(hero.x - userData.x);
    if (side === -away) {
      hero.framesFalling = 0;
      if (hero.isFlying) hero.land();
      return;
    }
    side = away;
  }
  if (side !== 0) hero.setPos({ x: hero.x + side * SLIP, y: hero.y });
}
