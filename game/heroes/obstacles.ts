import { Character } from "../creatures/Character";
import { ItemThrow } from "../elements/ItemThrow";
import { PhysicsMoving } from "../elements/PhysicsMoving";
import { PhysicsSwing } from "../elements/PhysicsSwing";
import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import type { Contact } from "../physics/Contact";
import type { Bounds, Shape } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import { WUMBA_BIG } from "./traits";

/** Of a contact's normal: upright. */
const WALL = 0.95;
/** In metres per second: 64 pixels, as the clips show it. */
const PUSH = 2;
/** Downwards, in metres per second. */
const OVER_THE_EDGE = 1;
/** In frames. What he pushes may jolt ahead of him. */
const LOST = 9;
/** In frames: so long he tries to move what does not move. */
const PATIENCE = 24;
/** In pixels. What he leans on lets him tremble, and that is no progress. */
const TREMBLE = 2;

/** In pixels: so high he jumps. */
const HIGHEST = 73;

/** Something stands in his way: he pushes it, jumps over it, or stops. */
export function feelObstacle(
  hero: CharacterHero,
  other: PhysicsMovie,
  { normalX }: Contact,
  isAdd: boolean,
): void {
  if (hero.isPushing && other === hero.pushObj) hero.framesPushing = isAdd ? 0 : 1;
  const isInWay = Math.abs(normalX) > WALL && normalX * hero.speedVector.x < 0;
  if (isAdd && Math.abs(normalX) > 0.7 && other.myDensity !== 0) hero.isCrowded = true;
  if (!isAdd || !hero.isGoing || !isInWay || fallsAway(hero, other)) return;
  if (canPush(hero, other)) {
    hero.pushObj = other;
    hero.wasAt = hero.x;
    hero.framesPushing = 0;
    hero.state = "push";
    return;
  }
  if (hero.canJumpOver && !isTooHigh(hero, other)) hero.isBlocked = true;
  else {
    hero.gotoLadder = null;
    // The others come up to it, too: three together may be strong enough.
    hero.leads = false;
    hero.stop();
  }
}

/** What goes over an edge is let go until it lies, or he would jam it there. */
function fallsAway(hero: CharacterHero, other: PhysicsMovie): boolean {
  if (other.myDensity === 0 || other.velocityY <= OVER_THE_EDGE) return false;
  const bottoms = other.myShapes.map((shape) => shape.bounds(above).bottom * SCALE);
  return Math.max(...bottoms) > hero.y + hero.radius + 2;
}

function canPush(hero: CharacterHero, other: PhysicsMovie): boolean {
  if (other.myDensity === 0 || other instanceof PhysicsMoving) return false;
  // A see-saw only turns: in the second part he jumps onto it. A gate moves between its posts.
  if (other instanceof Character || other instanceof PhysicsSwing || other.isLift) return false;
  if (other.myMass >= hero.traits.maxPushMass || !hero.isOnGround) return false;
  if (hero.gotoJump || hero.gotoLadder) return false;
  if (other instanceof ItemThrow && !other.throw_disable) return false;
  return hero.isSelected || hero.classS === WUMBA_BIG;
}

/** Of a wall or a gate; what tilts or rolls may be lower at the next moment. */
function isTooHigh(hero: CharacterHero, other: PhysicsMovie): boolean {
  if (!other.isLift && !other.aBody?.isStatic) return false;
  const tops = other.myShapes.map((shape) => shape.bounds(above).top * SCALE);
  return Math.min(...tops) < hero.y + hero.radius - HIGHEST;
}

/** Walking or pushing, he has not got anywhere for a while. */
export function isStuck(hero: CharacterHero): boolean {
  if (Math.abs(hero.x - hero.wasAt) > TREMBLE) {
    hero.wasAt = hero.x;
    hero.framesInState = 0;
  }
  return hero.framesInState > PATIENCE;
}

/** One frame of pushing. He and what he pushes move together: his own weight would not shift it. */
export function pushOn(hero: CharacterHero): void {
  const { pushObj, goPoint } = hero;
  if (hero.framesPushing > 0) hero.framesPushing++;
  const side = hero.speedVector.x;
  const isThere = goPoint !== null && (goPoint.x - hero.x) * side <= 0;
  if (!pushObj?.aBody || isThere || hero.framesPushing > LOST || isStuck(hero)) {
    hero.stop();
    return;
  }
  if (fallsAway(hero, pushObj)) {
    hero.setVelocity(0, hero.velocityY);
    return;
  }
  hero.setVelocity(side * PUSH, hero.velocityY);
  if (hero.framesPushing > 0) return;
  pushObj.aBody.wake();
  pushObj.aBody.setVelocity(side * PUSH, pushObj.velocityY);
}

const [above, below]: [Bounds, Bounds] = [
  { left: 0, top: 0, right: 0, bottom: 0 },
  { left: 0, top: 0, right: 0, bottom: 0 },
];

/** What only heroes meet in their own way; undefined: as everybody. */
export function isLetThrough(
  hero: CharacterHero,
  other: PhysicsMovie,
  shape: Shape,
): boolean | undefined {
  if (other instanceof PhysicsTrampoline) return hero.isFlying;
  if (!(other instanceof PhysicsMoving) || !hero.myShapes[0]) return undefined;
  shape.bounds(above);
  hero.myShapes[0].bounds(below);
  const isBeside = below.right < above.left || below.left > above.right;
  if (isBeside || hero.y < above.bottom * SCALE) return true;
  hero.flatting_mc = other;
  hero.state = "flatten";
  return false;
}
