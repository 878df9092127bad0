import type { Point } from "zovir/geom";
import type { Ladder } from "../elements/Ladder";
import { placeOn } from "../guide/legs";
import type { CharacterHero } from "./CharacterHero";
import { climbAlone } from "./climbing";
import { WUMBA_MINI } from "./traits";
import { FARTHEST, floorOf, HIGHEST } from "./ways";

/* The one on top of a tower gets to what the ground does not lead to. */

/** In pixels: so high he stands, and so far he reaches. */
const TOWER = 130;
const REACH = { aside: 40, up: 60 };
/** Of his jump: he is up there already. */
const HOP = 0.6;

interface Top {
  readonly mini: CharacterHero;
  readonly soles: number;
}

function topOf(leader: CharacterHero): Top | null {
  const mini = leader.physWorld.wumbasObj[WUMBA_MINI];
  const isTower = leader.state === "pyramid" && mini !== undefined;
  return isTower ? { mini, soles: leader.y + leader.radius - TOWER } : null;
}

/** From now on he goes alone; the others come down. */
function letGo(leader: CharacterHero, { mini }: Top, x: number, y: number): void {
  leader.state = "stand";
  mini.setPos({ x, y });
  mini.state = "fly";
  mini.isSelected = true;
  leader.physWorld.party.choose(mini);
}

/** Its lower end hangs before him. Answers whether he climbs. */
export function stepOntoLadder(leader: CharacterHero, ladder: Ladder, onTo?: Point): boolean {
  const top = topOf(leader);
  if (!top || Math.abs(ladder.centerX - leader.x) > REACH.aside) return false;
  const { mini, soles } = top;
  if (ladder.currentDownY < soles - REACH.up || ladder.upY > soles) return false;
  letGo(leader, top, placeOn(mini, ladder).x, Math.min(soles - mini.radius, ladder.currentDownY));
  return climbAlone(mini, ladder, { auto: true, force: true, mayWalk: false, onTo });
}

/** The place is on a floor about as high as he stands. Answers whether he jumps there. */
export function stepOntoFloor(leader: CharacterHero, place: Point): boolean {
  const top = topOf(leader);
  const floor = top && floorOf(top.mini, place);
  if (!floor || floor.soles > top.soles + HIGHEST / 2 || top.soles - floor.soles > REACH.up)
    return false;
  const way = (place.x - leader.x) / FARTHEST;
  if (Math.abs(way) > 1) return false;
  const { mini, soles } = top;
  letGo(leader, top, leader.x, soles - mini.radius);
  mini.leap(way, -HOP);
  mini.order({ do: "go", to: place.clone() });
  return true;
}
