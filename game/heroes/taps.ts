import type { MovieClip } from "zovir/display";
import { Event, KeyboardEvent } from "zovir/events";
import { Point } from "zovir/geom";
import { Keyboard } from "zovir/ui";
import { Thought } from "../elements/Thought";
import { AREA } from "../framework/Cor";
import { hintFor, type Meaning, meaningOf, placeMeant, sideOf } from "../guide/meaning";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { FARTHEST, HIGHEST } from "../physics/rising";
import type { CharacterHero } from "./CharacterHero";
import { goTogether, jumpTogether, mountTogether, useTogether, visitTogether } from "./group";
import { mouseTips } from "./traits";
import { survivesJump } from "./ways";

/* What a tap means is decided in the guide; here it is done. */

/** The friend himself was pressed: now he alone has a ring, or all have one if he alone had it already. */
export function pressHero(hero: CharacterHero): void {
  const { mouseBusy, mouseWindow, party } = hero.physWorld;
  if (mouseBusy || mouseWindow || hero.killed) return;
  if (party.isSaidAgain(hero)) return;
  party.hear("friend");
  // Nobody told him to step aside.
  const isFree = hero.isStanding || hero.isFlying || (hero.isGoing && !hero.plan?.leader);
  if (hero.isSpecialState) {
    const one = pressedIn(hero.ani_mc.get_inner_mc(), hero);
    hero.state = "stand";
    one.isOneSelected = true;
  } else if (hero.isAsleep) hero.showWakeUp();
  else if (!hero.enableMovement) {
    // Somebody else has to come to him.
    hero.moods.sayHello();
    hero.physWorld.onClickLevel(hero);
  } else if (party.isOnly(hero) && isFree) {
    party.callAll();
    for (const one of party.members) if (one.isStanding) one.showAnimation("hello");
  } else {
    hero.isOneSelected = true;
    // What the others are gathering for is called off, or it would hear the next tap.
    for (const one of hero.physWorld.wumbas) if (one.gathering) one.end();
    if (hero.isClimbing) hero.jumpOffLadderQuick(true);
    else if (hero.isStanding) hero.moods.sayHello();
    else if (hero.isGoState) hero.end();
  }
}

/** One of them shows them all: on whom the finger is. */
function pressedIn(picture: MovieClip | null, hero: CharacterHero): CharacterHero {
  const { mouseX = 0, mouseY = 0 } = hero.stage ?? {};
  for (const one of hero.physWorld.wumbas) {
    const his = picture?.getChildByName(one.classS) as MovieClip | null;
    if (his?.hitTestPoint(mouseX, mouseY)) return pressedIn(his, one);
  }
  return hero;
}

/** A place in the level was pressed, and he leads those who have a ring. */
export function pressPlace(hero: CharacterHero): void {
  // The arrow hears it itself.
  if (hero.throw_mc || hero.physWorld.mouseBusy || hero.gathering?.hears()) return;
  hero.physWorld.party.hear();
  const { box, physWorld: world } = hero;
  const isTower = hero.state === "pyramid";
  // They get down from each other, and do it.
  if (hero.isSpecialState) hero.state = "stand";
  obeyPointer(hero, true);
  // The one on top could have got there.
  box.inflate(FARTHEST, 0);
  const isBeside = isTower && box.contains(world.mouseX, world.mouseY);
  const isPlace = isBeside && meaningOf(world).deed === "go";
  if (isPlace && Thought.unsay(world, "#tooHigh3")) Thought.say(hero, "#wobbly9");
}

/** Does what the pointer asks for, or only says what that would be. */
export function obeyPointer(hero: CharacterHero, isTap: boolean): void {
  const { physWorld: world } = hero;
  const under = meaningOf(world);
  // What is there has heard the press itself and had no use for it: the place is meant.
  const meant = isTap && under.deed === "press" ? placeMeant(world) : under;
  const isAble = hero.enableMovement && !world.mouseWindow;
  hero.mouse = isAble ? hintFor(meant, hero) : "";
  if (!isTap || world.mouseWindow) return;
  if (isAble) obey(hero, meant);
  else if (hero.keeper && meant === under && meant.deed !== "jump") {
    hero.keeper(() => obey(hero, meant));
  }
  // He is locked up, or would have to jump off what carries him.
  else hero.moods.refuse();
}

function obey(hero: CharacterHero, meant: Meaning): void {
  // The others say it themselves, also when a key is pressed.
  if (meant.deed !== "go" && meant.deed !== "jump") hero.say("move");
  if (meant.deed === "go") {
    goTogether(hero, meant.to);
    hero.track(`${mouseTips.go} ${meant.to.x > hero.x ? "right" : "left"}`);
  } else if (meant.deed === "jump") {
    const side = sideOf(hero, meant.to);
    jumpTogether(hero, { vx: side === "up" ? 0 : side === "left" ? -1 : 1, vy: -1 });
    hero.track(side === "up" ? "jumpUp" : mouseTips[side]);
    const bottom = hero.physWorld.objectUnderMouse?.box.bottom ?? hero.y;
    if (hero.y - bottom > hero.traits.height + HIGHEST) Thought.say(hero, "#tooHigh3");
  } else if (meant.deed === "climb") {
    if (!hero.climb(meant.what)) hero.track("goToLadderNow");
  } else if (meant.deed === "work") {
    meant.what.dispatchEvent(new Event(PhysicsMovie.EVENT_WANTED));
    useTogether(hero, meant.what);
  } else if (meant.deed === "mount") mountTogether(hero, meant.what);
  else if (meant.deed === "visit") visitTogether(hero, meant.what);
}

const SIDES: Readonly<Record<number, number>> = { [Keyboard.LEFT]: -1, [Keyboard.RIGHT]: 1 };

/** The arrows of a keyboard or of a game pad. */
export function pressKey(hero: CharacterHero, { type, keyCode }: KeyboardEvent): void {
  const isDown = type === KeyboardEvent.KEY_DOWN;
  const side = SIDES[keyCode] ?? 0;
  if (side !== 0 && isDown && hero.keyboardGo !== side) {
    hero.keyboardGo = side;
    // Until he meets something, or the key is lifted.
    hero.go(new Point(side < 0 ? 0 : AREA.width, hero.y));
  } else if (side !== 0 && !isDown && hero.keyboardGo === side) {
    hero.keyboardGo = 0;
    if (hero.isGoing || hero.isPushing) hero.go(null);
    else hero.order(null);
  } else if (keyCode === Keyboard.UP && isDown) {
    const { keyboardGo, physWorld } = hero;
    const able = physWorld.party.members.filter((one) => survivesJump(one, keyboardGo));
    if (keyboardGo === 0) hero.jumpUp();
    // They walk on after it.
    else for (const one of able) one.jumpSide(keyboardGo, true);
  }
}
