import type { Point } from "zovir/geom";
import { Character } from "../creatures/Character";
import { Exit } from "../elements/Exit";
import { Ladder } from "../elements/Ladder";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";

/** In pixels: what is larger is a ledge, onto which they may find a way. */
const LARGEST = 130;
/** In pixels, from his soles to its lower edge: he has to jump for it, and may just get there. */
const HIGH = { least: 62, most: 170 };

/** A lever, a stone or a board hangs there over their heads: who points at it wants them to jump for it. */
export function hangsOverhead(hero: CharacterHero, { x, y }: Pick<Point, "x" | "y">): boolean {
  const soles = hero.y + hero.radius;
  const isThing = (one: PhysicsMovie): boolean => {
    const isOther = one instanceof Exit || one instanceof Ladder || Character.getChar(one);
    const isSwitch = one instanceof PhysicsSwitcher && !one.autoOn && !one.isSpent;
    if (isOther || !one.visible || !(isSwitch || one.aBody)) return false;
    const { left, right, top, bottom, width, height } = one.myMC.getBounds(one.parent);
    const isAt = x > left && x < right && y > top && y < bottom;
    const high = soles - bottom;
    // A ring has its rope.
    const isSmall = isSwitch || Math.max(width, height) < LARGEST;
    return isAt && isSmall && high > HIGH.least && high < HIGH.most;
  };
  return hero.physWorld.physObjs.some(isThing);
}
