import { MouseEvent } from "zovir/events";
import type { Point } from "zovir/geom";
import { ItemThrow } from "../elements/ItemThrow";
import { Spider } from "../elements/Spider";
import { usesFinger } from "../framework/finger";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import { refuse } from "./refusal";
import { bodyOf, leverAt } from "./sight";
import { ThrowArrow } from "./ThrowArrow";
import { canGetTo, floorOf } from "./ways";

/** In metres. */
const FAR_OFF = 1.2;

export function addArrow(
  hero: CharacterHero,
  element: PhysicsMovie,
  strength: number,
  { x, y }: Pick<Point, "x" | "y"> = element,
): void {
  const arrow = new ThrowArrow(hero.physWorld);
  arrow.throwObject_mc = element;
  arrow.m = strength;
  hero.throw_mc = arrow;
  hero.addChildExt(hero.physWorld, arrow, x, y);
}

export function dropArrow(hero: CharacterHero): void {
  hero.throw_mc?.removeMe();
  hero.throw_mc = null;
}

/** He takes up a thing; the next tap throws it. */
export function aimAt(hero: CharacterHero, element: PhysicsMovie): void {
  if (hero.throw_mc || !hero.isGoState) return;
  hero.end();
  hero.state = "throwing";
  // Friends who came along stand behind him.
  hero.moveForwardLayer();
  addArrow(hero, element, element.canBeThrown, element.thrownFrom);
  element.aBody?.setAngularVelocity(0.1);
  if (!(element instanceof ItemThrow)) return;
  element.throw_mc = hero.throw_mc;
  hero.showAnimation(element.isDrawn ? "pull" : "aim");
}

export function stopAiming(hero: CharacterHero, element: PhysicsMovie): void {
  if (hero.state === "throwing" && hero.throw_mc?.throwObject_mc === element) hero.state = "stand";
}

/**
 * Somebody was pressed. The thrower puts down what he holds, and so he does if another one is meant: answers
 * whether that is so. To where nobody can walk a friend is thrown.
 */
export function pressAiming(hero: CharacterHero): boolean {
  const { physWorld: world } = hero;
  const thrower = world.currentWumba;
  const element = thrower?.throw_mc?.throwObject_mc;
  if (!thrower || !element) return false;
  const isOther = hero !== thrower;
  const isFriend = world.wumbas.some((one) => one === element);
  const isMeant = isOther
    ? !isFriend || canGetTo(thrower, hero.x, hero.y + hero.radius)
    : isPressed(hero) && !isPressedAgain(element);
  if (!isMeant) world.onClickLevel(hero);
  else if (element instanceof ItemThrow) element.targetState = ItemThrow.STATE_READY;
  else thrower.state = "stand";
  return isMeant && isOther;
}

/** He leans back from what he holds. */
function isPressed(hero: CharacterHero): boolean {
  const { myMC, physWorld: world, scaleX } = hero;
  const body = bodyOf(hero);
  body.offset(myMC.in_mc.x * scaleX, 0);
  return body.contains(world.mouseX, world.mouseY);
}

/** With a finger one aims while it is down; it throws when it is lifted. */
export function throwAimed(hero: CharacterHero): void {
  const { stage } = hero;
  if (!usesFinger() || !stage) {
    throwNow(hero);
    return;
  }
  const onLift = (): void => {
    stage.removeEventListener(MouseEvent.MOUSE_UP, onLift);
    throwNow(hero);
    // As long as he holds it nobody has aimed.
    hero.throw_mc?.aimFirst();
  };
  stage.addEventListener(MouseEvent.MOUSE_UP, onLift);
}

export function throwNow(hero: CharacterHero): void {
  const arrow = hero.throw_mc;
  const element = arrow?.throwObject_mc;
  if (!arrow || !element || isPressedAgain(element)) return;
  const friend = hero.physWorld.wumbas.find((one) => one === element);
  if (friend && isTooFar(friend, arrow)) refuse(hero, "#far3");
  else if (friend) {
    friend.throwMyWumba(hero, arrow);
    hero.state = "stand";
  } else if (element instanceof ItemThrow) {
    arrow.throwIt(false, element.realItem);
    element.targetState = ItemThrow.STATE_ACTION;
    hero.showAnimation("fling");
    // That was what he was sent for alone.
    hero.isOneSelected = false;
  } else {
    arrow.throwIt(false);
    stopAiming(hero, element);
  }
}

/** One points at a lever, a spider or a floor, and no throw gets there. Into the air he flies as far as he can. */
function isTooFar(friend: CharacterHero, arrow: ThrowArrow): boolean {
  const { physWorld: world } = friend;
  const place = { x: world.mouseX, y: world.mouseY };
  const { mouseX = 0, mouseY = 0 } = world.stage ?? {};
  const isSpider = ({ myMC }: Spider): boolean => myMC.hitTestPoint(mouseX, mouseY, true);
  const isForSomething =
    leverAt(world) !== null ||
    floorOf(friend, place) !== null ||
    world.getInherited(Spider).some(isSpider);
  return isForSomething && arrow.flightFor(friend).missed > FAR_OFF;
}

/** Who presses the thing itself once more has not aimed yet. */
function isPressedAgain(element: PhysicsMovie): boolean {
  const { stage, myMC } = element;
  const isThing = element instanceof ItemThrow;
  return isThing && stage !== null && myMC.hitTestPoint(stage.mouseX, stage.mouseY, true);
}
