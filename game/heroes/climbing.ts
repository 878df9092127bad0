import { Point } from "zovir/geom";
import type { Ladder } from "../elements/Ladder";
import { HOP, LET_GO, placeOn } from "../guide/legs";
import { endOfLadder, findWay } from "../guide/route";
import type { CharacterHero } from "./CharacterHero";
import type { Plan } from "./Plan";
import { survivesJump } from "./ways";

/** Pixels in a frame. */
const SPEED = 3.36;
/** From the ladder, in pixels: nobody should see him jump to it. */
const WITHIN_REACH = 6;

/** -1: he has to climb up, 1: down. */
export function wayOnLadder(hero: CharacterHero, ladder: Ladder): number {
  return hero.y < (ladder.upY + ladder.currentDownY) / 2 ? 1 : -1;
}

/** Those who are on it already must not come towards him, and must be clear of his head and feet. */
export function hasRoom(ladder: Ladder, hero: CharacterHero): boolean {
  const way = wayOnLadder(hero, ladder);
  return ladder.physWorld.wumbas.every((one) => {
    if (one === hero || one.climbLadder !== ladder) return true;
    const last = way < 0 ? hero : one;
    const ahead = (one.y + one.radius - hero.y - hero.radius) * way;
    return one.speedVector.y === way && ahead > last.traits.height + last.radius;
  });
}

/** Whoever has a ring comes to its other end. Answers whether he is on it now. */
export function climb(hero: CharacterHero, ladder: Ladder, mayWalk: boolean): boolean {
  const way = wayOnLadder(hero, ladder);
  for (const one of hero.canGroupMove ? hero.physWorld.party.members : [hero]) {
    const at = placeOn(one, ladder);
    // Somebody may lie there.
    const last = { x: at.x, soles: way < 0 ? ladder.upY : ladder.currentDownY };
    const { x, soles } = endOfLadder(one, ladder, way) ?? last;
    const to = new Point(x, soles - 1);
    if (mayWalk || one.isComeTo(at, WITHIN_REACH)) one.order({ do: "go", to }, hero);
  }
  return hero.isClimbing;
}

/** It gets hold of who touches it; `force`: whatever he is doing. */
export function beCaught(hero: CharacterHero, ladder: Ladder, force: boolean): boolean {
  const isFree = !hero.killed && hero.Visible && !hero.isAsleep && !hero.isClimbing;
  const isAble = isFree && (hero.isGoState || hero.isFlying || force);
  const isBelow = hero.y - hero.radius > ladder.currentDownY;
  const isAt = hero.myMC.hitTestObject(ladder.myMC);
  if (!isAble || isBelow || !isAt || !hasRoom(ladder, hero)) return false;
  hero.order({ do: "climb", to: new Point(hero.x, hero.y), ladder });
  begin(hero, ladder);
  return hero.isClimbing;
}

/** He has come to it. */
export function takeLadder(hero: CharacterHero, ladder: Ladder): void {
  if (hasRoom(ladder, hero)) {
    begin(hero, ladder);
    return;
  }
  hero.plan!.delay = "ladder";
  hero.scaleX = ladder.centerX > hero.x ? 1 : -1;
  if (wayOnLadder(hero, ladder) < 0) hero.showAnimation("wait");
}

function begin(hero: CharacterHero, ladder: Ladder): void {
  const way = wayOnLadder(hero, ladder);
  if (hero.isFlying && way > 0) return;
  const { x, scaleX } = placeOn(hero, ladder);
  hero.climbLadder = ladder;
  if (hero.plan?.leg) hero.plan.isUnderway = true;
  hero.speedVector.y = way;
  hero.state = "climb";
  if (ladder.animationHisBack) hero.showAnimation("climbHisBack");
  hero.scaleX = scaleX;
  hero.setPos({ x, y: hero.y });
  hold(hero, true);
}

/** The ladder carries him: no weight, and nothing pushes him off. */
function hold(hero: CharacterHero, on: boolean): void {
  hero.aBody?.hold(on);
  hero.rectBody?.hold(on);
}

/** One frame on the ladder. */
export function climbOn(hero: CharacterHero): void {
  const { climbLadder: ladder, plan } = hero;
  if (!plan || !ladder || !leadsOn(hero, plan, ladder)) {
    // Told something else, he lets go.
    hero.state = "stand";
    return;
  }
  const way = hero.speedVector.y;
  const feet = hero.y + hero.radius;
  const left = way > 0 ? ladder.currentDownY - feet - LET_GO : feet - ladder.upY - ladder.upDY;
  if (left >= 0) {
    // Whatever he did before may have let go of him since.
    hold(hero, true);
    hero.setPos({ x: hero.x, y: hero.y + way * SPEED });
    if (way > 0) playBackwards(hero);
    return;
  }
  if (!plan.leg) hero.order(null);
  hero.state = "stand";
  // Up there he steps off with a hop, or jumps to the side that the ladder names.
  if (way < 0 && ladder.jumpOff === 0) hero.leap(0, -HOP, false);
  else if (way < 0) hero.leap(Math.sign(ladder.jumpOff), -1);
}

/** He is on the way that he was told; a new order may turn him round. */
function leadsOn(hero: CharacterHero, plan: Plan, ladder: Ladder): boolean {
  if (plan.isUnderway || (!plan.leg && plan.ladder === ladder)) return true;
  plan.way ??= findWay(hero, plan.task.to);
  const { leg } = plan;
  if (leg?.do !== "climb" || leg.ladder !== ladder) return false;
  const [up, down] = [ladder.upY, ladder.currentDownY].map((y) => Math.abs(leg.to.soles - y));
  hero.speedVector.y = up < down ? -1 : 1;
  plan.isUnderway = true;
  return true;
}

function playBackwards(hero: CharacterHero): void {
  const clip = hero.ani_mc.get_inner_mc();
  clip?.gotoAndStop(clip.currentFrame > 1 ? clip.currentFrame - 1 : clip.totalFrames);
}

/** In whatever way he leaves the ladder. */
export function leaveLadder(hero: CharacterHero): void {
  hold(hero, false);
  hero.climbLadder = null;
  hero.speedVector.y = 0;
}

export function jumpOffQuick(hero: CharacterHero, toTheRight: boolean): void {
  const way = toTheRight ? 0.5 : -0.5;
  hero.order(null);
  hero.state = "stand";
  hero.leap([way, -way].find((one) => survivesJump(hero, one)) ?? 0, -0.5);
}
