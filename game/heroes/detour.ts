import type { Point } from "zovir/geom";
import { Ladder } from "../elements/Ladder";
import { SCALE } from "../physics/GameSettings";
import type { CharacterHero } from "./CharacterHero";
import { canReach, placeOn, wayOnLadder } from "./climbing";
import { canGetTo, floorAt, floorOf, HIGHEST, nearnessTo } from "./ways";

/** In pixels: so far beside a ladder's end, and above or below it, is the floor that it leads to. */
const ASIDE = 24;
const REACH = 40;

/**
 * Who points at a place to which nobody can walk means the ladder that leads there. `isOverhead`: a jump
 * may be meant as well.
 */
export function ladderOnTheWay(
  hero: CharacterHero,
  point: Point,
  isOverhead: boolean,
): Ladder | undefined {
  const ladders = hero.physWorld.getInherited(Ladder).filter((one) => canReach(hero, one));
  const floor = ladders.length > 0 ? floorOf(hero, point) : null;
  if (!floor) return undefined;
  const soles = hero.y + hero.radius;
  if (isOverhead && soles - floor.soles < HIGHEST) return undefined;
  const onFoot = nearnessTo(hero, floor);
  return ladders.find((ladder) => {
    const end = endOf(hero, ladder, wayOnLadder(hero, ladder));
    const isNearer = end !== null && nearnessTo(hero, floor, end) > onFoot;
    return isNearer && canGetTo(hero, placeOn(hero, ladder).x, soles);
  });
}

/** He is on it, and on the right way. */
export function isOnWayTo(hero: CharacterHero, ladder: Ladder, point: Point): boolean {
  const floor = floorOf(hero, point);
  const from = (way: number): number => {
    const end = endOf(hero, ladder, way);
    return floor && end ? nearnessTo(hero, floor, end) : 0;
  };
  return from(hero.speedVector.y) > from(-hero.speedVector.y);
}

/** Where he steps off it, above or below. */
function endOf(
  hero: CharacterHero,
  ladder: Ladder,
  way: number,
): { x: number; soles: number } | null {
  const y = way > 0 ? ladder.currentDownY : ladder.upY + ladder.upDY;
  for (const side of [Math.sign(ladder.jumpOff), 1, -1]) {
    const x = ladder.centerX + side * ASIDE;
    const floor = floorAt(hero, x, y, REACH);
    if (floor) return { x, soles: floor.y * SCALE };
  }
  return null;
}
