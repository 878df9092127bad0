import type { Point } from "zovir/geom";
import { Character } from "../creatures/Character";
import { KillingWater } from "../elements/KillingWater";
import { PhysicsMoving } from "../elements/PhysicsMoving";
import type { Bounds } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";

/** In pixels before the edge: there he stops. */
const BRINK = 6;
/** Of his radius: over a narrower gap he rolls. */
const GAP = 0.75;
/** In pixels: so much higher or lower may the land be. */
const STEP = 24;

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

/**
 * Nobody walks into deep water from what carries him over it: he waits at its edge, and goes on when
 * they are across.
 */
export function rideAcross(hero: CharacterHero): void {
  const { goPoint, ashore } = hero;
  if (hero.isGoing && goPoint) {
    const edge = edgeBefore(hero, goPoint);
    const side = Math.sign(goPoint.x - hero.x);
    if ((edge - hero.x) * side > BRINK || !isWaterAt(hero, edge + side * GAP * hero.radius)) return;
    hero.stop();
    hero.ashore = goPoint;
  } else if (ashore && hero.isStanding && hero.isOnGround && !hero.isOnWayToLadder) {
    const side = Math.sign(ashore.x - hero.x);
    if (!isWaterAt(hero, edgeBefore(hero, ashore) + side * GAP * hero.radius)) hero.go(ashore);
  }
}

/** Of what carries him, on the side of the point; of firm ground it does not matter. */
function edgeBefore(hero: CharacterHero, point: Point): number {
  const ferry = hero.myGrounds1;
  if (!(ferry instanceof PhysicsMoving) || hero.grounds.size > 1) return Number.NaN;
  const isRight = point.x > hero.x;
  const ends = ferry.myShapes.map((shape) => {
    const { left, right } = shape.bounds(bounds);
    return (isRight ? right : left) * SCALE;
  });
  return isRight ? Math.max(...ends) : Math.min(...ends);
}

function isWaterAt(hero: CharacterHero, x: number): boolean {
  const soles = hero.y + hero.radius;
  const isBelow = ({ myShapes }: PhysicsMovie, isLevel: boolean): boolean =>
    myShapes.some((shape) => {
      const { left, right, top } = shape.bounds(bounds);
      const isHere = x > left * SCALE && x < right * SCALE;
      return isHere && (!isLevel || Math.abs(top * SCALE - soles) < STEP);
    });
  const { physObjs } = hero.physWorld;
  const isLand = (one: PhysicsMovie): boolean =>
    !(one instanceof KillingWater) && !(one instanceof Character) && isBelow(one, true);
  return (
    physObjs.some((one) => one instanceof KillingWater && isBelow(one, false)) &&
    !physObjs.some(isLand)
  );
}
