import { Thought } from "../elements/Thought";
import { terrainFor } from "../guide/route";
import type { Contact } from "../physics/Contact";
import type { Bounds } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";

/** Of a contact's normal: upright. */
const WALL = 0.95;
/** In metres per second: 64 pixels, as the clips show it. */
const PUSH = 2;
/** Downwards, in metres per second. */
const OVER_THE_EDGE = 1;
/** In frames. What he pushes may jolt ahead of him. */
const LOST = 9;
const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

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
  if (!hero.canPush(other)) return false;
  hero.pushObj = other;
  hero.framesPushing = 0;
  hero.state = "push";
  return true;
}

/** What goes over an edge is let go until it lies, or he would jam it there. */
function fallsAway(hero: CharacterHero, other: PhysicsMovie): boolean {
  if (other.myDensity === 0 || other.isLift || other.velocityY <= OVER_THE_EDGE) return false;
  const bottoms = other.myShapes.map((shape) => shape.bounds(bounds).bottom * SCALE);
  return Math.max(...bottoms) > hero.y + hero.radius + 2;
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

/** What he pushes does not give way: a shut gate may be behind it. */
export function thinkOfBar(hero: CharacterHero, { box }: PhysicsMovie): void {
  const end = hero.speedVector.x < 0 ? box.left : box.right;
  const bar = terrainFor(hero).obstacleAt(end, hero.y);
  if (bar?.isLift) Thought.say(hero, bar);
}
