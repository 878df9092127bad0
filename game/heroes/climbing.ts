import { Point } from "zovir/geom";
import type { Ladder } from "../elements/Ladder";
import { placeOn } from "../guide/legs";
import { findWay } from "../guide/route";
import type { CharacterHero } from "./CharacterHero";
import type { Plan } from "./Plan";
import { canGetTo } from "./ways";

interface ClimbOptions {
  /** The ladder catches him, wherever he is. */
  readonly auto: boolean;
  /** Whatever he is doing. */
  readonly force: boolean;
  readonly mayWalk: boolean;
  /** Where he goes from its other end. */
  readonly onTo?: Point;
}

/** Pixels in a frame. */
const SPEED = 3.36;
/** From the ladder, in pixels: nobody should see him jump to it. */
const WITHIN_REACH = 6;
/** Above the ladder's lower end, in pixels: there he lets go. */
const LET_GO = 10;
const HOP = 0.35;

/** -1: he has to climb up, 1: down. */
export function wayOnLadder(hero: CharacterHero, ladder: Ladder): number {
  return hero.y < (ladder.upY + ladder.currentDownY) / 2 ? 1 : -1;
}

/** That he is on, or on his way to. */
const ladderOf = ({ plan }: CharacterHero): Ladder | null => plan?.ladder ?? null;

/** He came with the other, who is through with the ladder already. */
export function followsOnLadder(hero: CharacterHero, other: CharacterHero): boolean {
  const ladder = ladderOf(hero);
  const isThrough = (other.isGoState || other.isFlying) && !ladderOf(other);
  if (!ladder || !isThrough || other.myDynamicGroup !== hero.myDynamicGroup) return false;
  const way = hero.isClimbing ? hero.speedVector.y : wayOnLadder(hero, ladder);
  return wayOnLadder(other, ladder) === -way;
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

/** From where he is he can get hold of it, on foot: from below, where a slope leads up to it. */
export function canReach(hero: CharacterHero, ladder: Ladder): boolean {
  const { currentDownY, upY } = ladder;
  if (hero.y + hero.radius <= upY - 2 * LET_GO) return false;
  const isBelow = hero.y - hero.radius >= currentDownY;
  return !isBelow || canGetTo(hero, placeOn(hero, ladder).x, currentDownY);
}

/** Where some are above and some below, all come to the end that is nearer to the pointer. */
function mustClimb(hero: CharacterHero, ladder: Ladder, others: readonly CharacterHero[]): boolean {
  const way = wayOnLadder(hero, ladder);
  const isSplit = others.some((one) => wayOnLadder(one, ladder) !== way);
  return !isSplit || way === Math.sign(hero.physWorld.mouseY - ladder.centerY);
}

/** Answers whether he is on the ladder now. Who came with him follows. */
export function climb(hero: CharacterHero, ladder: Ladder, options: ClimbOptions): boolean {
  const { party, wumbas } = hero.physWorld;
  if (!options.auto) party.hear();
  // The others are still coming: he need not go back for them.
  const isFollowed = wumbas.some((one) => ladderOf(one) === ladder && followsOnLadder(one, hero));
  if (isFollowed && !options.auto) return false;
  const others = hero.canGroupMove ? party.members : [];
  const isMeant = (one: CharacterHero): boolean => options.auto || mustClimb(one, ladder, others);
  if (isMeant(hero) && !climbAlone(hero, ladder, options)) return false;
  const isBelow = hero.physWorld.mouseY > ladder.centerY;
  const end = isBelow ? ladder.currentDownY : ladder.upY;
  for (const one of others) {
    const { x } = placeOn(one, ladder);
    if (one === hero && isMeant(one)) continue;
    if (!canGetTo(one, x)) one.moods.refuse();
    else if (isMeant(one) && (options.auto || !one.isFlying)) climbAlone(one, ladder, options);
    // He is at that end, or will see when he is down.
    else one.order({ do: "go", to: new Point(x, end - one.radius) }, hero);
  }
  return hero.isClimbing;
}

/** Answers whether he does. */
export function climbAlone(
  hero: CharacterHero,
  ladder: Ladder,
  { auto, force, mayWalk, onTo }: ClimbOptions,
  leader: CharacterHero | null = null,
): boolean {
  if (hero.killed || !hero.Visible || hero.isAsleep) return false;
  if (hero.isActiveState && !hero.isGoState && !force && !(auto && hero.isFlying)) return false;
  if (hero.y - hero.radius > ladder.currentDownY && (auto || !canReach(hero, ladder))) return false;
  const { x } = placeOn(hero, ladder);
  const isThere = Math.abs(x - hero.x) <= WITHIN_REACH;
  if (!isThere && !(auto ? !hero.isSelected : mayWalk)) return false;
  if (auto && !hasRoom(ladder, hero)) return false;
  const errand = onTo && ({ do: "go", to: onTo.clone() } as const);
  hero.order({ do: "climb", to: new Point(x, hero.y), ladder, onTo: errand }, leader);
  if (auto && !hero.isClimbing) begin(hero, ladder);
  return true;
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
  hero.say("move");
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
  if (!plan.leg && plan.task.do === "climb") hero.order(plan.task.onTo ?? null, plan.leader);
  hero.state = "stand";
  if (way < 0) jumpOff(hero, ladder.jumpOff);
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

/** Up there he steps off with a hop, or jumps to the side that the ladder names. */
function jumpOff(hero: CharacterHero, side: number): void {
  if (side === 0) hero.leap(0, -HOP, false);
  else hero.leap(Math.sign(side), -1);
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
  hero.order(null);
  hero.state = "stand";
  hero.leap(toTheRight ? 0.5 : -0.5, -0.5);
}
