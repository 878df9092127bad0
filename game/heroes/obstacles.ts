import { Character } from "../creatures/Character";
import { ItemThrow } from "../elements/ItemThrow";
import { PhysicsMoving } from "../elements/PhysicsMoving";
import { PhysicsSwing } from "../elements/PhysicsSwing";
import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import { RollingWheel } from "../elements/RollingWheel";
import type { Contact } from "../physics/Contact";
import type { Bounds, Shape } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import type { Plan } from "./Plan";
import { WUMBA_BIG } from "./traits";
import { bouncesAfter, FARTHEST, HIGHEST, survivesJump } from "./ways";

/** Of a contact's normal: upright. */
const WALL = 0.95;
/** In metres per second: 64 pixels, as the clips show it. */
const PUSH = 2;
/** Downwards, in metres per second. */
const OVER_THE_EDGE = 1;
/** Of his farthest jump: less would not get him off what he stands against. */
const SHORTEST = 0.3;
/** In frames. What he pushes may jolt ahead of him. */
const LOST = 9;

/** He has run against something. What to do about it he decides when the engine's step is over. */
export function feelObstacle(
  hero: CharacterHero,
  other: PhysicsMovie,
  { normalX }: Contact,
  isAdd: boolean,
): void {
  if (hero.isPushing && other === hero.pushObj) hero.framesPushing = isAdd ? 0 : 1;
  if (!isAdd) return;
  if (Math.abs(normalX) > 0.7 && other.myDensity !== 0) hero.isCrowded = true;
  const isInWay = Math.abs(normalX) > WALL && normalX * hero.speedVector.x < 0;
  if (isInWay && hero.isGoing && !fallsAway(hero, other)) hero.obstacle = other;
}

/** Answers whether he can. */
export function push(hero: CharacterHero, other: PhysicsMovie): boolean {
  if (!canPush(hero, other)) return false;
  hero.pushObj = other;
  hero.framesPushing = 0;
  hero.state = "push";
  return true;
}

/** He jumps by himself over what is in his way. Answers whether he does. */
export function hop(hero: CharacterHero, plan: Plan, over: PhysicsMovie | null = null): boolean {
  // A lift that moves is no firm ground to jump from.
  if (!hero.canHop || hero.isRiding || (over && isTooHigh(hero, over)) || plan.isBeaten(hero.x))
    return false;
  // Not farther than he wants to go, or he would come down behind it.
  const way = (plan.task.to.x - hero.x) / FARTHEST;
  const far = Math.sign(way) * Math.min(Math.max(Math.abs(way), SHORTEST), 1);
  // A springboard behind it would throw him somewhere else.
  const share = bouncesAfter(hero, far) ? Math.sign(way) * SHORTEST : far;
  if (!survivesJump(hero, share)) return false;
  plan.jumpFrom(hero.x);
  hero.leap(share, -1);
  return true;
}

/** He would walk through the raised end of a see-saw: he jumps onto it. Answers whether he does. */
export function mountPlank(hero: CharacterHero, plan: Plan): boolean {
  const { physWorld, radius, traits, x, y } = hero;
  const ahead = x + Math.sign(plan.task.to.x - x) * radius;
  const [at, chest, head] = [ahead, y, y - traits.height].map((one) => one / SCALE);
  const isPlank = ({ body }: Shape): boolean => body.userData instanceof PhysicsSwing;
  const plank = physWorld.m_world.look(at, chest, at, head, isPlank)?.shape.body.userData;
  return plank instanceof PhysicsSwing && !hero.grounds.has(plank) && hop(hero, plan);
}

/** What goes over an edge is let go until it lies, or he would jam it there. */
function fallsAway(hero: CharacterHero, other: PhysicsMovie): boolean {
  if (other.myDensity === 0 || other.isLift || other.velocityY <= OVER_THE_EDGE) return false;
  const bottoms = other.myShapes.map((shape) => shape.bounds(above).bottom * SCALE);
  return Math.max(...bottoms) > hero.y + hero.radius + 2;
}

function canPush(hero: CharacterHero, other: PhysicsMovie): boolean {
  if (other.myDensity === 0 || other instanceof PhysicsMoving) return false;
  // A see-saw and a mill only turn: he jumps onto them. A gate moves between its posts.
  if (other instanceof PhysicsSwing || other instanceof RollingWheel) return false;
  if (other instanceof Character || other.isLift) return false;
  if (other.myMass >= hero.traits.maxPushMass) return false;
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

/** One frame of pushing. He and what he pushes move together: his own weight would not shift it. */
export function pushOn(hero: CharacterHero): void {
  const { pushObj } = hero;
  if (hero.framesPushing > 0) hero.framesPushing++;
  if (!pushObj?.aBody || hero.framesPushing > LOST) {
    hero.walk();
    return;
  }
  if (fallsAway(hero, pushObj)) {
    hero.setVelocity(0, hero.velocityY);
    return;
  }
  const side = hero.speedVector.x;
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
  if (other instanceof PhysicsTrampoline) {
    // Who jumps up in it would be pressed into the ground.
    const isOver = hero.y < shape.bounds(above).top * SCALE;
    return hero.isFlying && isOver;
  }
  if (other instanceof RollingWheel && other.isJammed) return false;
  if (!(other instanceof PhysicsMoving) || !hero.myShapes[0]) return undefined;
  shape.bounds(above);
  hero.myShapes[0].bounds(below);
  const isBeside = below.right < above.left || below.left > above.right;
  if (isBeside || hero.y < above.bottom * SCALE) return true;
  hero.flatting_mc = other;
  hero.state = "flatten";
  return false;
}
