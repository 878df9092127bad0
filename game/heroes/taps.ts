import { KeyboardEvent } from "zovir/events";
import { Point } from "zovir/geom";
import { Keyboard } from "zovir/ui";
import { Frog } from "../creatures/Frog";
import { Exit } from "../elements/Exit";
import type { Ladder } from "../elements/Ladder";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import type { CharacterHero } from "./CharacterHero";
import { comeDownFor, comeDownToUse, moveTower, pressTogether } from "./comeApart";
import { goOnAfterJump, jumpFor, jumpTogether } from "./group";
import { uselessAt } from "./leftovers";
import { showHint } from "./pointerHint";
import { isPointingAtExit, jumpTowards, readPointer, usedBehind } from "./pointing";
import { say } from "./refusal";
import { placeAtExit } from "./room";
import { findWayOnLadder } from "./sending";
import { canGetTo, footholdNear } from "./ways";

/* What players do, and what it means to a hero. */

/** In pixels: so near to a friend one means him, and so far from all of them he was away. */
const BESIDE_FRIEND = 40;
const AWAY = 100;
/** In pixels: there neither he nor a friend beside him hides it. */
const BESIDE_THING = 56;
/** In pixels: until he meets something, or the key is lifted. */
const ON_AND_ON = 1000;

/** He himself was pressed. */
export function pressHero(hero: CharacterHero): void {
  const { physWorld: world } = hero;
  const meant = world.mouseBusy ? null : usedBehind(hero);
  if (meant) meant.mouseDown();
  else if (hero.isSpecialState) {
    world.party.hear(world, "friend");
    const friend = pressTogether(hero);
    if (friend) choose(friend);
  } else if (world.mouseBusy || world.mouseWindow || hero.killed) return;
  else if (!world.party.isSaidAgain(hero)) answerPress(hero);
}

function answerPress(hero: CharacterHero): void {
  hero.physWorld.party.hear(hero.physWorld, "friend");
  if (hero.isClimbing) hero.jumpOffLadderQuick(true);
  else if (hero.isGoing || hero.isPushing) {
    // On the way with others he is to stay, and to go alone.
    hero.end();
    if (!hero.isOneSelected) choose(hero);
  } else if (hero.isFlying) chooseOrCallBack(hero);
  else if (!hero.isActiveState) greet(hero);
}

export function choose(hero: CharacterHero): void {
  hero.isSelected = true;
  hero.isOneSelected = true;
  hero.isActionSelected = true;
}

/** One who has the only ring is not to be alone any more. */
function chooseOrCallBack(hero: CharacterHero): void {
  if (hero.physWorld.party.isOnly(hero)) callAll(hero);
  else choose(hero);
}

const isAtExit = (hero: CharacterHero): boolean =>
  hero.physWorld.getInherited(Exit).some((exit) => exit.canUseIt && exit.holds(hero));

function greet(hero: CharacterHero): void {
  if (!hero.enableMovement) {
    // Somebody else has to come to him.
    hero.moods.sayHello();
    hero.physWorld.onClickLevel(hero);
    return;
  }
  if (hero.isAsleep) {
    // Once awake he goes with the others.
    hero.moods.wakeUp();
    hero.physWorld.party.call([hero]);
    hero.isSelected = true;
    return;
  }
  chooseOrCallBack(hero);
  hero.moods.sayHello();
}

/** He was to go alone, and now all go together. */
export function callBack(hero: CharacterHero): void {
  const { party, wumbas } = hero.physWorld;
  hero.isSelected = true;
  hero.isOneSelected = false;
  hero.isActionSelected = false;
  party.call(wumbas);
  // Whoever greets hears what is said next.
  for (const one of party.members) {
    if (one.isStanding && one.shownAnimation !== "lever") one.showAnimation("hello");
  }
}

/** Those who are at the way out already, too. */
export function callAll(hero: CharacterHero): void {
  for (const one of hero.physWorld.wumbas) one.gainExit = false;
  callBack(hero);
}

/** What somebody had to do alone is done. */
export function endAlone({ currentWumba: hero, party, wumbas }: PhysicsWorld): void {
  const isChosen = party.isChoosing && wumbas.some((one) => one.isOneSelected);
  if (hero && !isChosen) callBack(hero);
}

/** A place in the level was pressed, and he is the one who answers. */
export function pressPlace(hero: CharacterHero): void {
  // The arrow hears it itself.
  if (hero.throw_mc) return;
  hero.physWorld.party.hear(hero.physWorld);
  if (hero.gathering?.hears()) return;
  if (hero.isSpecialState) {
    if (moveTower(hero)) return;
    const isForThing = comeDownToUse(hero);
    if (!isForThing && !comeDownFor(hero)) return;
    const { hint, isOverhead, isPlace } = readPointer(hero);
    if (isForThing || isPlace || isOverhead || hint === "ladder") obeyTap(hero);
  } else if (hero.physWorld.mouseBusy) return;
  else if (hero.climbLadder) pressFromLadder(hero, hero.climbLadder);
  else obeyTap(hero);
}

/** That a thing is no use to him he finds out when he is there. */
function obeyTap(hero: CharacterHero): void {
  obeyPointer(hero, true);
  const thing = isPointingAtExit(hero) ? null : uselessAt(hero.physWorld);
  if (!thing) return;
  hero.comeToUse(thing);
  if (thing instanceof Frog && thing.wants) say(thing, thing.wants);
}

/** To where it leads he climbs on, or turns back; anywhere else he jumps off. */
function pressFromLadder(hero: CharacterHero, ladder: Ladder): void {
  const { point } = readPointer(hero);
  if (findWayOnLadder(hero, roomFor(hero, point))) return;
  hero.jumpOffLadderQuick(point.x > ladder.centerX);
}

/** Who holds something open stays there. */
function callToExit(hero: CharacterHero): void {
  const { physWorld: world } = hero;
  hero.isOneSelected = false;
  const plates = world.getInherited(PhysicsSwitcher);
  const isFree = (one: CharacterHero): boolean => !plates.some((plate) => plate.isHeldBy(one));
  world.party.call(world.wumbas.filter(isFree));
}

/** Does what the pointer asks for, or only says what that would be. */
export function obeyPointer(hero: CharacterHero, isTap: boolean): void {
  // Who was sent there alone goes alone; who is there already means the others.
  const isForAll = !hero.isOneSelected || isAtExit(hero);
  if (isTap && isForAll && isPointingAtExit(hero)) callToExit(hero);
  const order = readPointer(hero);
  const { hint, point } = order;
  showHint(hero, order, isTap);
  // He rides on something, or is locked up.
  if (isTap && !hero.enableMovement) hero.moods.refuse();
  if (!isTap || !hint) return;
  if (order.isPlace) hero.go(roomFor(hero, point));
  else if (hint !== "ladder") {
    if (order.isOverhead) jumpTogether(hero, { kx: 0, vx: 0, vy: -1 }, point.x);
    else hero.jump(0, jumpTowards(hero, order));
    if (isPointingAtExit(hero)) goOnAfterJump(hero, roomFor(hero, point));
    else jumpFor(hero, point);
  } else if (order.ladder) hero.climb(order.ladder);
  if (hint === "go" && isSentBack(hero, point)) callBack(hero);
  hero.track(hint);
}

/** He was away alone, and is to stand beside a friend: from then on they go together again. */
function isSentBack(hero: CharacterHero, { x }: Point): boolean {
  const others = hero.physWorld.wumbas.filter(
    (one) => one !== hero && one.isStanding && !one.isHome,
  );
  const isBeside = (one: CharacterHero): boolean =>
    Math.abs(one.x - x) < BESIDE_FRIEND && canGetTo(hero, one.x, one.y + one.radius);
  const isAway = others.every((one) => Math.abs(one.x - hero.x) > AWAY);
  return hero.isOneSelected && isAway && others.some(isBeside);
}

/** What is no use to him he looks at, and does not stand before it. A frog stops him itself. */
function besideUseless({ physWorld: world, x }: CharacterHero, place: number): number {
  const away = x - place;
  const thing = uselessAt(world);
  if (!thing || thing instanceof Frog) return place;
  return Math.abs(away) < BESIDE_THING ? x : place + Math.sign(away) * BESIDE_THING;
}

/** Who leads others to an exit stands in its middle: they fit in on both sides. */
function roomFor(hero: CharacterHero, point: Point): Point {
  const exits = hero.physWorld.getInherited(Exit);
  const exit = exits.find((one) => one.canUseIt && one.isAround(point.x, hero.y));
  const x = (hero.canGroupMove && exit?.x) || besideUseless(hero, footholdNear(hero, point));
  return new Point(
    exit ? placeAtExit(hero, exit, x, hero.canGroupMove ? [] : [exit.x]) : x,
    point.y,
  );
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
