import { Point } from "zovir/geom";
import type { CharacterHero } from "./CharacterHero";
import { climbAlone, climbOnTo } from "./climbing";
import { laddersOnTheWay, waysOnFrom } from "./detour";
import { springTo } from "./springs";
import { edgeTo, takeOffTo } from "./ways";

/** He goes there, as near as he gets. */
export function sendTo(hero: CharacterHero, place: Point, leader: CharacterHero | null): void {
  if (!findWay(hero, place, leader)) hero.order({ do: "go", to: place.clone() }, leader);
}

/** He is on a ladder, and it leads there: that way, or back. */
export function findWayOnLadder(hero: CharacterHero, place: Point): boolean {
  const { climbLadder: ladder, speedVector } = hero;
  const ahead = speedVector.y;
  for (const way of ladder ? [ahead, -ahead] : []) {
    const next = waysOnFrom(hero, ladder!, place, way);
    if (!next) continue;
    climbOnTo(hero, way, place, next);
    return true;
  }
  return false;
}

/** By ladders, with a jump across a gap, over an edge, or by a springboard. Answers false where there is none, or he can walk. */
export function findWay(
  hero: CharacterHero,
  place: Point,
  leader: CharacterHero | null = null,
): boolean {
  if (!hero.isGoState) return false;
  const [ladder, ...next] = laddersOnTheWay(hero, place, false);
  const options = { auto: false, force: false, mayWalk: true, onTo: place, next };
  if (ladder) return climbAlone(hero, ladder, options, leader);
  const onTo = { do: "go", to: place.clone(), isDetour: true } as const;
  const takeOff = takeOffTo(hero, place);
  const edge = takeOff ? null : edgeTo(hero, place);
  const spring = takeOff || edge ? null : springTo(hero, place);
  if (takeOff) {
    const jump = { kx: 0, vx: takeOff.share, vy: -1 };
    hero.order({ do: "jump", to: new Point(takeOff.x, hero.y), jump, onTo }, leader);
  } else if (edge) hero.order({ do: "drop", to: edge, onTo }, leader);
  else if (spring) hero.order(spring, leader);
  else return false;
  return true;
}
