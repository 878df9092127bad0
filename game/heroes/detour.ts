import type { Point } from "zovir/geom";
import { Ladder } from "../elements/Ladder";
import { PhysicsSwing } from "../elements/PhysicsSwing";
import { placeOn } from "../guide/legs";
import { SCALE } from "../physics/GameSettings";
import type { CharacterHero } from "./CharacterHero";
import { canReach, wayOnLadder } from "./climbing";
import { canGetTo, floorAt, floorOf, HIGHEST, nearnessTo, staysThere } from "./ways";

/** In pixels: so far beside a ladder's end, and above or below it, is the floor that it leads to. */
const ASIDE = 24;
const REACH = 40;

type Floor = NonNullable<ReturnType<typeof floorOf>>;

/**
 * Who points at a place to which nobody can walk means the ladder that leads there, or those that do one
 * after the other. `isOverhead`: a jump may be meant as well.
 */
export function laddersOnTheWay(
  hero: CharacterHero,
  point: Point,
  isOverhead: boolean,
): readonly Ladder[] {
  const ladders = hero.physWorld.getInherited(Ladder).filter((one) => canReach(hero, one));
  if (ladders.length === 0 || isOnPlank(hero, point)) return [];
  const top = floorOf(hero, point);
  const found = top ? laddersTo(hero, top, ladders, isOverhead) : [];
  if (found.length > 0 || (top && nearnessTo(hero, top) === 2)) return found;
  // Who points at a stone up there may mean its top, or wants to get to it.
  const floor = floorOf(hero, point, staysThere);
  return floor ? laddersTo(hero, floor, ladders, isOverhead) : [];
}

/** Onto a see-saw that stands on his ground he jumps. */
function isOnPlank({ physWorld, radius, y }: CharacterHero, point: Point): boolean {
  return physWorld.getInherited(PhysicsSwing).some((plank) => {
    const height = y + radius - plank.y;
    const isAt = plank.getBounds(plank.parent).containsPoint(point);
    return isAt && height > 0 && height < HIGHEST;
  });
}

function laddersTo(
  hero: CharacterHero,
  floor: Floor,
  ladders: readonly Ladder[],
  isOverhead: boolean,
): readonly Ladder[] {
  const soles = hero.y + hero.radius;
  if (isOverhead && soles - floor.soles < HIGHEST) return [];
  const onFoot = nearnessTo(hero, floor);
  const isAtHand = (ladder: Ladder): boolean =>
    canGetTo(hero, placeOn(hero, ladder).x, soles) ||
    canGetTo(hero, placeOn(hero, ladder).x, ladder.currentDownY);
  const ends = ladders.map(
    (ladder) => [ladder, endOf(hero, ladder, wayOnLadder(hero, ladder))] as const,
  );
  const direct = ends.find(
    ([ladder, end]) => end && nearnessTo(hero, floor, end) > onFoot && isAtHand(ladder),
  );
  if (direct) return [direct[0]];
  if (onFoot > 0) return [];
  for (const [ladder, end] of ends) {
    const next = end && nextLadder(hero, floor, end, ladder);
    if (next && isAtHand(ladder)) return [ladder, next];
  }
  return [];
}

/** From the end of one ladder another one leads on to that floor. */
function nextLadder(
  hero: CharacterHero,
  floor: Floor,
  start: Floor,
  ladder: Ladder,
): Ladder | undefined {
  return hero.physWorld.getInherited(Ladder).find((one) =>
    [-1, 1].some((way) => {
      const [near, far] = [endOf(hero, one, -way), endOf(hero, one, way)];
      const isNear = one !== ladder && near !== null && nearnessTo(hero, near, start) === 2;
      return isNear && far !== null && nearnessTo(hero, floor, far) > 0;
    }),
  );
}

/** He is on it, and it leads there if he climbs that way; answers the ladders that follow, or null. */
export function waysOnFrom(
  hero: CharacterHero,
  ladder: Ladder,
  point: Point,
  way: number,
): readonly Ladder[] | null {
  const floor = floorOf(hero, point);
  if (!floor) return null;
  const [end, start] = [endOf(hero, ladder, way), endOf(hero, ladder, -way)];
  const [there, back] = [end, start].map((one) => (one ? nearnessTo(hero, floor, one) : 0));
  // From above he would only walk off the edge.
  if (there > back || (there > 0 && there === back && way > 0)) return [];
  const next = end && back === 0 ? nextLadder(hero, floor, end, ladder) : undefined;
  return next ? [next] : null;
}

/** Where he steps off it, above or below. */
function endOf(hero: CharacterHero, ladder: Ladder, way: number): Floor | null {
  const y = way > 0 ? ladder.currentDownY : ladder.upY + ladder.upDY;
  for (const side of [Math.sign(ladder.jumpOff), 1, -1]) {
    const x = ladder.centerX + side * ASIDE;
    const floor = floorAt(hero, x, y, REACH);
    if (floor) return { x, soles: floor.y * SCALE };
  }
  return null;
}
