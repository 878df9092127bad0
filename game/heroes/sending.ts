import type { Point } from "zovir/geom";
import type { CharacterHero } from "./CharacterHero";

/** He goes there, as near as he gets. */
export function sendTo(hero: CharacterHero, place: Point, leader: CharacterHero | null): void {
  hero.order({ do: "go", to: place.clone() }, leader);
}

/** He is on a ladder, and it leads there: that way, or back. */
export function findWayOnLadder(hero: CharacterHero, place: Point): boolean {
  if (!hero.isClimbing || !hero.wayTo(place).isThere) return false;
  sendTo(hero, place, hero.plan?.leader ?? null);
  return true;
}

/** By ladders, with a jump across a gap, or over an edge. Answers false where there is none, or he can walk. */
export function findWay(
  hero: CharacterHero,
  place: Point,
  leader: CharacterHero | null = null,
): boolean {
  const way = hero.isGoState ? hero.wayTo(place) : null;
  if (!way?.isThere || way.legs.length === 0) return false;
  hero.send(way, { do: "go", to: place.clone() }, leader);
  return true;
}
