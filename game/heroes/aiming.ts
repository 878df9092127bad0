import type { Point } from "zovir/geom";
import { ItemThrow } from "../elements/ItemThrow";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import { bodyOf } from "./sight";
import { ThrowArrow } from "./ThrowArrow";

/** In pixels: so near to his middle one means the friend who is held. */
const HELD = 16;

export function addArrow(
  hero: CharacterHero,
  element: PhysicsMovie,
  strength: number,
  { x, y }: Pick<Point, "x" | "y"> = element,
): void {
  const arrow = new ThrowArrow(hero.physWorld);
  arrow.throwObject_mc = element;
  arrow.m = strength;
  arrow.letGo = () => letGo(hero);
  hero.throw_mc = arrow;
  hero.addChildExt(hero.physWorld, arrow, x, y);
}

export function dropArrow(hero: CharacterHero): void {
  hero.throw_mc?.removeMe();
  hero.throw_mc = null;
}

/** He takes up a thing. */
export function aimAt(hero: CharacterHero, element: PhysicsMovie): void {
  if (hero.throw_mc) return;
  // They get down from each other first.
  if (hero.isSpecialState) hero.state = "stand";
  if (!hero.isGoState) return;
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

/** One has aimed. Who presses the thrower himself gives it up; who presses the thing has not aimed yet. */
function letGo(hero: CharacterHero): void {
  const { throw_mc: arrow } = hero;
  const element = arrow?.throwObject_mc;
  if (!element) return;
  if (isPressedAgain(hero, element, arrow)) arrow.aimFirst();
  else if (!isPressed(hero)) throwNow(hero);
  else if (element instanceof ItemThrow) element.targetState = ItemThrow.STATE_READY;
  else hero.state = "stand";
}

/** He leans back from what he holds. */
function isPressed(hero: CharacterHero): boolean {
  const { myMC, physWorld: world, scaleX } = hero;
  const body = bodyOf(hero);
  body.offset(myMC.in_mc.x * scaleX, 0);
  return body.contains(world.mouseX, world.mouseY);
}

/** A friend is taken up by the picture over his head, and then he is in somebody's arms. */
function isPressedAgain(hero: CharacterHero, element: PhysicsMovie, arrow: ThrowArrow): boolean {
  const { stage, myMC } = element;
  if (element instanceof ItemThrow) {
    return stage !== null && myMC.hitTestPoint(stage.mouseX, stage.mouseY, true);
  }
  const isInArms = Math.hypot(arrow.mouseX, arrow.mouseY) < HELD;
  return isInArms || hero.physWorld.party.isSaidAgain(hero);
}

export function throwNow(hero: CharacterHero): void {
  const arrow = hero.throw_mc;
  const element = arrow?.throwObject_mc;
  if (!arrow || !element) return;
  // One may have aimed before it was there.
  arrow.onMoveMouse();
  const friend = hero.physWorld.wumbas.find((one) => one === element);
  if (friend) {
    friend.throwMyWumba(hero, arrow);
    hero.state = "stand";
  } else if (element instanceof ItemThrow) {
    arrow.throwIt(false, element.realItem);
    element.targetState = ItemThrow.STATE_ACTION;
    hero.showAnimation("fling");
  } else {
    arrow.throwIt(false);
    stopAiming(hero, element);
  }
}
