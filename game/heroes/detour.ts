import type { Point } from "zovir/geom";
import type { Ladder } from "../elements/Ladder";
import type { CharacterHero } from "./CharacterHero";

/** Who points at a place to which nobody can walk means the ladders that lead there. */
export function laddersOnTheWay(
  hero: CharacterHero,
  point: Point,
  _isOverhead: boolean,
): readonly Ladder[] {
  const { isThere, legs } = hero.wayTo(point);
  return isThere ? legs.flatMap((leg) => (leg.do === "climb" ? [leg.ladder] : [])) : [];
}
