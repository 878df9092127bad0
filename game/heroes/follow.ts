import { findWay } from "../guide/route";
import type { Leg } from "../guide/Way";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import { takeLadder } from "./climbing";
import { push } from "./obstacles";
import type { Plan } from "./Plan";

/** In pixels: soles so near are where the leg leads. */
const LEVEL = 16;
/** In pixels. */
const BESIDE = 50;
/** So often he looks for another way when something has come in between. */
const DETOURS = 3;

/** One frame on his way, on his feet. */
export function follow(hero: CharacterHero, plan: Plan, obstacle: PhysicsMovie | null): void {
  const leg = plan.leg!;
  if (!hero.isOnGround && !hero.aBody?.isSleeping) {
    if (!plan.isUnderway) hero.walk();
  } else if (hasCome(hero, leg, plan.isUnderway)) {
    plan.endLeg();
    if (!plan.leg) hero.rest();
  } else if (plan.isUnderway) lookAgain(hero, plan);
  else if (leg.do !== "walk" && hero.isComeTo(leg.from)) begin(hero, plan, leg);
  else if (obstacle && !push(hero, obstacle)) lookAgain(hero, plan);
  else {
    plan.watch(hero.x);
    if (plan.isHopeless) lookAgain(hero, plan);
    else hero.walk();
  }
}

function hasCome(hero: CharacterHero, { do: how, from, to }: Leg, isUnderway: boolean): boolean {
  const soles = hero.y + hero.radius;
  const isLevel = Math.abs(soles - to.soles) < LEVEL;
  if (how !== "walk") return isUnderway && isLevel && hero.isComeTo(to, BESIDE);
  const isDown = Math.abs(soles - to.soles) < Math.abs(soles - from.soles);
  return isLevel && (isDown || hero.isComeTo(to));
}

/** He jumps from exactly there, or takes hold of the ladder. */
function begin(hero: CharacterHero, plan: Plan, leg: Leg): void {
  hero.rest();
  if (leg.do === "climb") {
    takeLadder(hero, leg.ladder);
    plan.isUnderway = hero.isClimbing;
  } else if (leg.do === "jump") {
    hero.setPos({ x: leg.from.x, y: leg.from.soles - hero.radius });
    hero.leap(leg.share, -1);
    plan.isUnderway = true;
  }
}

function lookAgain(hero: CharacterHero, { detours, leader, task }: Plan): void {
  const way = detours < DETOURS ? findWay(hero, task.to) : null;
  if (way) hero.send(way, task, leader, detours + 1);
  else hero.end(false);
}
