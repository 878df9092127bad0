import { KeyboardEvent } from "zovir/events";
import { Point } from "zovir/geom";
import { Keyboard } from "zovir/ui";
import { Exit } from "../elements/Exit";
import type { Ladder } from "../elements/Ladder";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { pressAiming, throwAimed } from "./aiming";
import type { CharacterHero } from "./CharacterHero";
import { goOnTo } from "./climbing";
import { comeDownFor, pressTogether } from "./comeApart";
import { laddersOnTheWay, waysOnFrom } from "./detour";
import { showHint } from "./pointerHint";
import { jumpTowards, readPointer, usedBehind } from "./pointing";
import { sendTo } from "./sending";
import { canGetTo, footholdNear } from "./ways";

/* What players do, and what it means to a hero. */

/** In pixels: so near to a friend in the exit one is on the way there. */
const BESIDE_EXIT = { x: 300, y: 120 };
/** In pixels: so near to a friend one means him, and so far from all of them he was away. */
const BESIDE_FRIEND = 40;
const AWAY = 100;
/** In pixels: until he meets something, or the key is lifted. */
const ON_AND_ON = 1000;

/** He himself was pressed. */
export function pressHero(hero: CharacterHero): void {
  const { physWorld: world } = hero;
  const meant = world.mouseBusy ? null : usedBehind(hero);
  if (meant) meant.mouseDown();
  else if (world.currentWumba?.throw_mc) pressAiming(hero);
  else if (hero.isSpecialState) pressTogether(hero);
  else if (world.mouseBusy || world.mouseWindow || hero.killed) return;
  else if (hero.isClimbing) hero.jumpOffLadderQuick(true);
  else if (hero.isGoing || hero.isPushing) hero.end();
  else if (hero.isFlying) hero.isOneSelected = hero.isSelected = true;
  else if (!hero.isActiveState && !callToExit(hero)) greet(hero);
}

const isAtExit = (hero: CharacterHero): boolean =>
  hero.physWorld.getInherited(Exit).some((exit) => exit.canUseIt && exit.holds(hero));

/** He covers the exit, and the press is for the friends who are still to come. */
function callToExit(hero: CharacterHero): boolean {
  if (!isAtExit(hero)) return false;
  const { x, y, radius, physWorld } = hero;
  const { currentWumba: leader, wumbas } = physWorld;
  const place = new Point(x, y);
  const missing = wumbas.filter((one) => isMissingAt(one, place, y + radius));
  const isNear = (one: CharacterHero): boolean =>
    Math.abs(one.x - x) < BESIDE_EXIT.x && Math.abs(one.y - y) < BESIDE_EXIT.y;
  // Where the leader is through already, those at the door are meant, or else all of them.
  const isThrough = leader !== null && isAtExit(leader);
  const near = missing.filter(isNear);
  const meant = near.length > 0 ? near : missing;
  const called = isThrough ? meant : missing.filter((one) => one === leader);
  for (const one of called) sendTo(one, place, null);
  return called.some((one) => one.plan);
}

/** He is not at the exit yet, and can come. */
function isMissingAt(hero: CharacterHero, place: Point, soles: number): boolean {
  if (!hero.isStanding || isAtExit(hero)) return false;
  return canGetTo(hero, place.x, soles) || laddersOnTheWay(hero, place, false).length > 0;
}

/** The sign is for all three: who stands elsewhere comes, too, unless he holds something open. */
function callOthersToExit(hero: CharacterHero, point: Point): void {
  const { physWorld: world, myDynamicGroup: group, isOneSelected } = hero;
  const exit = world.getInherited(Exit).find((one) => one.canUseIt && one.hits(point));
  if (!exit || isOneSelected) return;
  const { bottom } = exit.getBounds(exit.parent);
  const plates = world.getInherited(PhysicsSwitcher);
  const place = new Point(exit.x, point.y);
  for (const one of world.wumbas) {
    const isElsewhere = one.myDynamicGroup !== group && one.enableMovement && one.Visible;
    if (!isElsewhere || one.isAsleep || plates.some((plate) => plate.isHeldBy(one))) continue;
    if (isMissingAt(one, place, bottom)) sendTo(one, place, null);
    else if (one.isStanding && !isAtExit(one)) one.showAnimation("dontknow");
  }
}

function greet(hero: CharacterHero): void {
  if (!hero.enableMovement) {
    // Somebody else has to come to him.
    hero.moods.sayHello();
    hero.physWorld.onClickLevel(hero);
    return;
  }
  hero.isSelected = true;
  if (hero.isAsleep) {
    // Once awake he goes with the others.
    hero.moods.wakeUp();
    return;
  }
  if (hero.isOneSelected) callBack(hero);
  else {
    hero.isOneSelected = true;
    hero.isActionSelected = true;
  }
  hero.moods.sayHello();
}

/**
 * He was to go alone, and now all go together. Where he is by himself, the next tap is for the friends
 * who can come to him.
 */
export function callBack(hero: CharacterHero): void {
  hero.isOneSelected = false;
  hero.isActionSelected = false;
  const group = hero.myDynamicGroup?.arr ?? [];
  // Whoever greets hears what is said next.
  for (const one of group) if (one.isStanding) one.showAnimation("hello");
  if (group.length > 1) return;
  const isMissing = (one: CharacterHero): boolean =>
    one !== hero && one.isStanding && canGetTo(one, hero.x, hero.y + hero.radius);
  const missing = hero.physWorld.wumbas.find(isMissing);
  if (missing) missing.isSelected = true;
}

/** A place in the level was pressed, and he is the one who answers. */
export function pressPlace(hero: CharacterHero): void {
  if (hero.gathering?.hears()) return;
  if (hero.throw_mc) throwAimed(hero);
  else if (hero.isSpecialState) {
    if (!comeDownFor(hero)) return;
    const { hint, isPlace } = readPointer(hero);
    if (isPlace || hint === "ladder") obeyPointer(hero, true);
  } else if (hero.physWorld.mouseBusy) return;
  else if (hero.climbLadder) pressFromLadder(hero, hero.climbLadder);
  else obeyPointer(hero, true);
}

/** To where it leads he climbs on, anywhere else he jumps off. */
function pressFromLadder(hero: CharacterHero, ladder: Ladder): void {
  const { point } = readPointer(hero);
  const next = waysOnFrom(hero, ladder, point);
  if (next) goOnTo(hero, roomFor(hero, point), next);
  else hero.jumpOffLadderQuick(point.x > ladder.centerX);
}

/** Does what the pointer asks for, or only says what that would be. */
export function obeyPointer(hero: CharacterHero, isTap: boolean): void {
  const order = readPointer(hero);
  const { hint, point } = order;
  showHint(hero, order, isTap);
  if (!isTap || !hint) return;
  if (order.isPlace) hero.go(roomFor(hero, point));
  else if (hint !== "ladder") hero.jump(0, jumpTowards(hero, order));
  else if (order.ladder) hero.climb(order.ladder);
  callOthersToExit(hero, point);
  if (hint === "go" && isSentBack(hero, point)) callBack(hero);
  hero.track(hint);
}

/** He was away alone, and is to stand beside a friend: from then on they go together again. */
function isSentBack(hero: CharacterHero, { x }: Point): boolean {
  const others = hero.physWorld.wumbas.filter((one) => one !== hero && one.isStanding);
  const isBeside = (one: CharacterHero): boolean =>
    Math.abs(one.x - x) < BESIDE_FRIEND && canGetTo(hero, one.x, one.y + one.radius);
  const isAway = others.every((one) => Math.abs(one.x - hero.x) > AWAY);
  return hero.isOneSelected && isAway && others.some(isBeside);
}

/** Who leads others to an exit stands in its middle: they fit in on both sides. */
function roomFor(hero: CharacterHero, point: Point): Point {
  const exits = hero.canGroupMove ? hero.physWorld.getInherited(Exit) : [];
  const exit = exits.find((one) => one.canUseIt && one.isAround(point.x, hero.y));
  return new Point(exit?.x ?? footholdNear(hero, point), point.y);
}

const SIDES: Readonly<Record<number, number>> = { [Keyboard.LEFT]: -1, [Keyboard.RIGHT]: 1 };

/** The arrows of a keyboard or of a game pad. */
export function pressKey(hero: CharacterHero, { type, keyCode }: KeyboardEvent): void {
  const isDown = type === KeyboardEvent.KEY_DOWN;
  const side = SIDES[keyCode] ?? 0;
  if (side !== 0 && isDown && hero.keyboardGo !== side) {
    hero.keyboardGo = side;
    hero.go(new Point(hero.x + side * ON_AND_ON, hero.y));
  } else if (side !== 0 && !isDown && hero.keyboardGo === side) {
    hero.keyboardGo = 0;
    if (hero.isGoing || hero.isPushing) hero.go(null);
    else hero.order(null);
  } else if (keyCode === Keyboard.UP && isDown) {
    if (hero.keyboardGo) hero.jumpSide(hero.keyboardGo);
    else hero.jumpUp();
  }
}
