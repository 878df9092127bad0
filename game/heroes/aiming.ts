import type { Point } from "zovir/geom";
import type { ItemThrow } from "../elements/ItemThrow";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import { ThrowArrow } from "./ThrowArrow";

/** In pixels: a press so near to the arrow's beginning means the friend who is held there. */
const HELD = 16;

export function addArrow(
  hero: CharacterHero,
  element: PhysicsMovie,
  strength: number,
  { x, y }: Pick<Point, "x" | "y">,
  item: ItemThrow | null = null,
): void {
  const arrow = new ThrowArrow(hero.physWorld, hero, item);
  arrow.throwObject_mc = element;
  arrow.m = strength;
  arrow.letGo = () => letGo(hero, arrow);
  hero.throw_mc = arrow;
  hero.addChildExt(hero.physWorld, arrow, x, y);
}

export function dropArrow(hero: CharacterHero): void {
  hero.throw_mc?.removeMe();
  hero.throw_mc = null;
}

/** He takes up a thing. */
export function aimAt(hero: CharacterHero, item: ItemThrow): void {
  if (hero.throw_mc) return;
  // They get down from each other first.
  if (hero.isSpecialState) hero.state = "stand";
  if (!hero.isGoState) return;
  hero.end();
  hero.state = "throwing";
  // Friends who came along stand behind him.
  hero.moveForwardLayer();
  addArrow(hero, item, item.canBeThrown, item.thrownFrom, item);
  item.throw_mc = hero.throw_mc;
  item.aBody?.setAngularVelocity(0.1);
  hero.showAnimation(item.isDrawn ? "pull" : "aim");
}

export function stopAiming(hero: CharacterHero, item: ItemThrow): void {
  if (hero.state === "throwing" && hero.throw_mc?.item === item) hero.state = "stand";
}

/** Throws where the player has aimed. A press on the thrower gives it up, one on the thing does not aim yet. */
function letGo(hero: CharacterHero, arrow: ThrowArrow): void {
  if (isPressedAgain(hero, arrow)) arrow.aimFirst();
  else if (!isPressed(hero)) throwNow(hero);
  else if (arrow.item) arrow.item.targetState = "ready";
  else hero.state = "stand";
}

/** The thrower himself, who leans back from what he holds. */
function isPressed({ box, myMC, physWorld: world, scaleX }: CharacterHero): boolean {
  box.offset(myMC.in_mc.x * scaleX, 0);
  return box.contains(world.mouseX, world.mouseY);
}

/** The thing itself; or the friend in his arms, whom the picture over his own head has brought there. */
function isPressedAgain(hero: CharacterHero, { item, mouseX, mouseY }: ThrowArrow): boolean {
  const { party, stage } = hero.physWorld;
  if (item) return stage !== null && item.myMC.hitTestPoint(stage.mouseX, stage.mouseY, true);
  return Math.hypot(mouseX, mouseY) < HELD || party.isSaidAgain(hero);
}

export function throwNow(hero: CharacterHero): void {
  const { throw_mc: arrow } = hero;
  if (!arrow) return;
  // The player may have aimed before the arrow was there.
  arrow.onMoveMouse();
  const { item } = arrow;
  if (item) {
    arrow.throwIt(false, item.realItem);
    item.targetState = "action";
    hero.showAnimation("fling");
  } else {
    hero.physWorld.wumbasObj.wumbaMini.throwMyWumba(hero, arrow);
    hero.state = "stand";
  }
}
