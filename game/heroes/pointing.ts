import { Point, Rectangle } from "zovir/geom";
import { Character } from "../creatures/Character";
import { Exit } from "../elements/Exit";
import { ItemThrow } from "../elements/ItemThrow";
import { Ladder } from "../elements/Ladder";
import { PhysicsMoving } from "../elements/PhysicsMoving";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import { PhysicsWheel } from "../elements/PhysicsWheel";
import { Cor } from "../framework/Cor";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import type { CharacterHero } from "./CharacterHero";
import { canReach } from "./climbing";
import { laddersOnTheWay } from "./detour";
import { canMoveTogether } from "./group";
import { hangsOverhead } from "./overhead";
import { bodyOf } from "./sight";
import { springTo } from "./springs";
import {
  canGetTo,
  FARTHEST,
  HIGHEST,
  isAtBorder,
  isOnOtherFloor,
  isUpSlope,
  survivesJump,
  takeOffTo,
} from "./ways";

/** What a tap would do; also the labels of the hint at the pointer. */
export type Hint = "" | "go" | "up" | "left" | "right" | "ladder" | "onTrampoline" | "onWumba";

/** In pixels above the soles: up to here one points beside the hero, not above him. */
export const HEAD = 62;
/** To each side: above him, not beside. */
const STRAIGHT_UP = 30;
/** Farther than he jumps, one points at a place to walk to, however high. */
const FAR = 160;
/** So far from each other friends stand together. */
const BESIDE = 37;
const LADDER_REACH = { x: 600, y: 300 };
/** Over a ladder's upper end, in pixels: who is below and points there wants to go up. */
const OVER_LADDER = { aside: 20, above: 35 };

/** In pixels: a sign is higher than the friends, and means the place at its foot. */
const FOOT = 30;
/** In pixels. */
const PERCH = 100;
/** Of his farthest, the first that leads to land. */
const JUMPS = [1, 0.7, 0.4];
/** In pixels, from the middle of a springboard to each side, and from his soles up and down. */
const OVER_SPRING = { aside: 45, level: 40 };

export interface Order {
  readonly hint: Hint;
  /** He goes to the place itself, whatever is on the way; else he only does what the hint says. */
  readonly isPlace: boolean;
  /** He jumps for it, from below. */
  readonly isOverhead?: boolean;
  /** The first one to climb. */
  readonly ladder?: Ladder;
  /** Where the pointer is, and how far from the hero. */
  readonly point: Point;
  readonly dx: number;
}

/** Where the pointer is; on a sign at its foot. */
export function pointedPlace({ stage, physWorld }: CharacterHero): Point {
  const point = new Point(Cor.corX_(stage?.mouseX ?? 0), Cor.corY_(stage?.mouseY ?? 0));
  const exit = exitAt(physWorld);
  if (exit) point.y = Math.max(point.y, exit.y - FOOT);
  return point;
}

/** Both the hint and the tap come from here, so that the one does what the other says. */
export function readPointer(hero: CharacterHero): Order {
  const { physWorld } = hero;
  const exit = exitAt(physWorld);
  const point = pointedPlace(hero);
  const dx = point.x - hero.x;
  const dy = point.y - hero.y;
  const order = (hint: Hint, isPlace = hint === "go"): Order => ({ hint, isPlace, point, dx });
  if (!hero.enableMovement || physWorld.mouseWindow) return order("");
  const isHigh =
    hero.radius - dy > HEAD && !isPointingAtItem(hero, point) && !isUpSlope(hero, point, HEAD);
  const isAbove = isHigh && Math.abs(dx) < FAR && !(exit && isWayOut(hero, exit));
  // In the air he hears where to go on to.
  if (hero.isFlying && !isAbove && Math.abs(dx) > STRAIGHT_UP) return order("go");
  if (!hero.isGoState) return order("");
  const { objectUnderMouse } = physWorld;
  const isInReach = Math.abs(dx) < LADDER_REACH.x && Math.abs(dy) < LADDER_REACH.y;
  if (objectUnderMouse instanceof Ladder && isInReach && canReach(hero, objectUnderMouse)) {
    // Pressed itself, it calls him.
    return order("ladder");
  }
  const ladder = isHigh ? ladderUpTo(hero, point) : undefined;
  if (ladder) return { ...order("ladder"), ladder };
  const [first] = laddersOnTheWay(hero, point, isAbove);
  if (first) return { ...order("ladder", true), ladder: first };
  // He is on his way up already.
  if (isAbove && hero.ladder) return order("");
  const aside = dx > 0 ? "right" : "left";
  if (isHigh && springTo(hero, point)) return order(aside, true);
  const thing = isHigh && hangsOverhead(hero, point) ? wayUnder(hero, point) : null;
  if (thing === "there") return { ...order("up"), isOverhead: true };
  // First across the gap.
  if (thing) return { ...order(aside, true), point: thing };
  if (isAbove) {
    if (Math.abs(dx) < STRAIGHT_UP || isOverPerch(hero, point)) return order("up");
    return order(isAtBorder(hero, dx) ? "go" : aside);
  }
  if (takeOffTo(hero, point)) return order(aside, true);
  const isHere = hero.isComeTo(point) && !isOnOtherFloor(hero, point);
  return order(isHere && !isFollowed(hero) ? "" : "go");
}

/** To below what hangs there: on foot, or with a jump to that place. */
function wayUnder(hero: CharacterHero, { x }: Point): "there" | Point | null {
  if (canGetTo(hero, x, hero.y + hero.radius)) return "there";
  const below = new Point(x, hero.y);
  return takeOffTo(hero, below) ? below : null;
}

/** He stands on something narrow, and would jump off it. */
function isOverPerch({ myGrounds1: ground }: CharacterHero, { x }: Point): boolean {
  const { left, right } = ground?.getBounds(ground.parent) ?? new Rectangle();
  return right - left < PERCH && x > left && x < right;
}

/**
 * Of a jump to the side, below 0 to the left. Who points over a springboard wants to land on it, and nobody
 * jumps into the water.
 */
export function jumpTowards(hero: CharacterHero, { hint, point, dx }: Order): number {
  // What carries him would swim away from under him.
  if (hint === "up" || hero.myGrounds1 instanceof PhysicsMoving) return 0;
  const spring = hero.physWorld.getInherited(PhysicsTrampoline).find((one) => {
    const isLevel = Math.abs(one.y - hero.y - hero.radius) < OVER_SPRING.level;
    return one.isOn !== 0 && isLevel && Math.abs(one.x - point.x) < OVER_SPRING.aside;
  });
  const share = spring ? (spring.x - hero.x) / FARTHEST : Number.NaN;
  if (Math.abs(share) <= 1) return share;
  return JUMPS.map((part) => part * Math.sign(dx)).find((one) => survivesJump(hero, one)) ?? 0;
}

/** It lies no higher than he could walk, though its middle is over his head: on a slope, say. */
function isPointingAtItem(hero: CharacterHero, { x, y }: Point): boolean {
  return hero.physWorld.getInherited(ItemThrow).some((item) => {
    const { left, right, top, bottom } = item.myMC.getBounds(item.parent);
    const isAt = x > left && x < right && y > top && y < bottom;
    return isAt && item.canBeThrown !== 0 && hero.y + hero.radius - bottom < HEAD;
  });
}

/** An exit to which he can walk, or that is too high for a jump: then he goes as near as he gets. */
const isWayOut = (hero: CharacterHero, { x, y }: Exit): boolean =>
  hero.y + hero.radius - y > HIGHEST || canGetTo(hero, x, y);

/** The one that leads to where the pointer is, seen from below. */
function ladderUpTo(hero: CharacterHero, { x, y }: Point): Ladder | undefined {
  return hero.physWorld.getInherited(Ladder).find((ladder) => {
    const { aside, above } = OVER_LADDER;
    const isAt = Math.abs(x - ladder.centerX) < aside && ladder.upY - y < above;
    return isAt && hero.y > ladder.centerY && canReach(hero, ladder);
  });
}

/** Where he stands already he calls those who were left behind. */
function isFollowed(hero: CharacterHero): boolean {
  const others = canMoveTogether(hero) ? hero.physWorld.party.members : [];
  return others.some((one) => Math.abs(one.x - hero.x) > BESIDE);
}

/**
 * What the hero covers and a press there is meant for: a lever that he has reached, a thing to throw, or
 * the sign over his head. In a joint action he covers a lot, and the press need only be near.
 */
export function usedBehind(hero: CharacterHero): PhysicsMovie | null {
  const { stage, physWorld, isSpecialState } = hero;
  if (!stage) return null;
  const isLeft = isLeftBehind(hero);
  const isMeant = (one: PhysicsMovie): boolean =>
    one.buttonMode &&
    one.visible &&
    !(one instanceof Character) &&
    !(one instanceof Ladder) &&
    !(one instanceof PhysicsWheel && isLeft) &&
    !(one instanceof PhysicsSwitcher && (one.autoOn || one.isSpent)) &&
    one.myMC.hitTestPoint(stage.mouseX, stage.mouseY, !isSpecialState);
  return physWorld.physObjs.find(isMeant) ?? signOver(hero);
}

/** Up there are only his crest and his hands. */
function signOver(hero: CharacterHero): Exit | null {
  const { physWorld: world, isSpecialState } = hero;
  return (!isSpecialState && world.mouseY < bodyOf(hero).top && exitAt(world)) || null;
}

/** At a wheel he could never be chosen if it got all presses. */
const isLeftBehind = (hero: CharacterHero): boolean => !hero.physWorld.party.has(hero);

function exitAt(world: PhysicsWorld): Exit | undefined {
  const point = new Point(world.mouseX, world.mouseY);
  return world.getInherited(Exit).find((exit) => exit.canUseIt && exit.hits(point));
}

/** The sign is for all three, and they may have to wait for a way to it. */
export const isPointingAtExit = ({ physWorld }: CharacterHero): boolean =>
  exitAt(physWorld) !== undefined;
