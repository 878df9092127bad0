import { Point } from "zovir/geom";
import { MyFunc } from "../framework/MyFunc";
import type { Bounds } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { CharacterHero } from "./CharacterHero";
import { followsOnLadder } from "./climbing";
import { WUMBA_BIG } from "./traits";

export interface Jump {
  readonly kx: number;
  readonly vx: number;
  readonly vy: number;
}
/** The same jump as another's, from where he jumped. */
export interface DeferredJump extends Jump {
  readonly x: number;
}

/** In pixels: who stands so near to where he wanted to jump, jumps. */
const NEAR = 8;
/** In pixels. Three heroes still fit into an exit. */
const ROOM = 28;
/** Farther than that nobody steps aside for another. */
const ASIDE = 1.25 * ROOM;
const STEP = 30;
/** In frames without ground. */
const HANGS = 3;
/** From an edge, in pixels. */
const INSIDE = 3;

export function canMoveTogether(hero: CharacterHero): boolean {
  const others = hero.myDynamicGroup?.arr.length ?? 0;
  return hero.isSelected && !hero.isOneSelected && !isAtLadder(hero) && others > 1;
}

const isAtLadder = (hero: CharacterHero): boolean =>
  hero.isOnWayToLadder || hero.climbLadder !== null;

const hasPlans = (hero: CharacterHero): boolean => hero.gotoJump !== null || isAtLadder(hero);

const othersOf = (hero: CharacterHero): CharacterHero[] =>
  hero.myDynamicGroup?.arr.filter((one) => one !== hero && one.Visible) ?? [];

export function goTogether(hero: CharacterHero, point: Point | null): void {
  for (const other of othersOf(hero)) {
    // Who is beyond the point already need not come back to it.
    const isBeyond = point && (point.x - other.x) * (point.x - hero.x) < 0;
    if (isBeyond) continue;
    if (point && followsOnLadder(other, hero)) other.ashore = point.clone();
    else {
      other.goAlone(point?.clone() ?? null);
      other.follows = hero;
    }
  }
  hero.goAlone(point);
  hero.leads = true;
}

/** The others come to where he jumps, and jump after him. */
export function jumpTogether(hero: CharacterHero, jump: Jump): void {
  for (const other of othersOf(hero)) {
    if (!other.isGoState || followsOnLadder(other, hero)) continue;
    const side = other.x > hero.x ? 1 : -1;
    const runUp = other.classS === WUMBA_BIG ? 15 : 5;
    const x = hero.x + (jump.vx === 0 ? side * (10 + MyFunc.random(10)) : -runUp * jump.vx);
    other.goAlone(new Point(x, hero.y));
    other.gotoJump = { ...jump, x };
  }
}

/** Come to a stand, he jumps the jump that he came for. */
export function jumpAfter(hero: CharacterHero): void {
  const jump = hero.gotoJump;
  hero.gotoJump = null;
  if (jump && hero.isComeTo(jump, NEAR)) hero.jumpAlone(jump.kx, jump.vx, jump.vy);
}

/** Who came along stands beside the one who led, one on each side: each can be seen and pressed. */
export function makeRoom(hero: CharacterHero): void {
  if (hero.isOneSelected || hasPlans(hero)) return;
  const others = othersOf(hero).filter(
    (one) => one.isGoState && !one.gainExit && !hasPlans(one) && isBeside(one, hero),
  );
  const [left, right] = others.sort((a, b) => a.x - b.x);
  if (right) {
    stepAside(left, hero, -1);
    stepAside(right, hero, 1);
  } else if (left) stepAside(left, hero, left.x < hero.x ? -1 : 1);
}

/** Who was thrown somewhere has nobody beside him there, and nobody comes after him. */
function isBeside(one: CharacterHero, other: CharacterHero): boolean {
  const isLevel = Math.abs(one.y + one.radius - other.y - other.radius) < STEP;
  return isLevel && (one.isGoing || Math.abs(one.x - other.x) < ROOM);
}

/** What stopped them on the way with him may be gone: those left behind try once more. */
export function fetchOthers(hero: CharacterHero): void {
  for (const one of othersOf(hero)) {
    const isBehind = (hero.x - one.x) * hero.scaleX > ASIDE;
    const wasStopped = one.follows === hero && one.isStanding && !hasPlans(one);
    if (isBehind && wasStopped) one.goAlone(new Point(hero.x - hero.scaleX * ROOM, one.y));
  }
}

function stepAside(other: CharacterHero, hero: CharacterHero, side: number): void {
  const isAside = (other.x - hero.x) * side > ROOM / 2;
  const x = hero.x + side * (ROOM + MyFunc.random(ASIDE - ROOM));
  if ((other.isGoing || !isAside) && isOver(other, x)) other.goAlone(new Point(x, hero.y));
}

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

/** Nobody steps off an edge to make room. */
function isOver(hero: CharacterHero, x: number): boolean {
  const shape = hero.myGrounds1?.myShapes[0];
  if (!shape) return false;
  const { left, right } = shape.bounds(bounds);
  return x > left * SCALE && x < right * SCALE;
}

/** Who has stopped beyond an edge, and only hangs on it, is back where he has ground. */
export function stepBack(hero: CharacterHero): void {
  const shape = hero.lastDelGround?.myShapes[0];
  const hangs = hero.isStanding && hero.framesFalling === HANGS && !hero.gathering;
  if (!hangs || !shape?.body.isStatic) return;
  const { left, right, top } = shape.bounds(bounds);
  const x = Math.min(Math.max(hero.x, left * SCALE + INSIDE), right * SCALE - INSIDE);
  const isNear = Math.abs(x - hero.x) < hero.radius + INSIDE;
  if (x !== hero.x && isNear) hero.setPos({ x, y: top * SCALE - hero.radius });
}
