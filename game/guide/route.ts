import { Character } from "../creatures/Character";
import type { Ladder } from "../elements/Ladder";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { FARTHEST, HIGHEST } from "../physics/rising";
import { fly } from "./flight";
import { type Circumstances, type Floor, PACE, RESTS, type Spot, standOn, Terrain } from "./floors";
import { type Link, leaveLadder, linksFrom, placeAt, placeOn } from "./legs";
import type { Hindrance, Leg, Place, Stop, Way } from "./Way";

/** In pixels: as much as walking so far. */
const EFFORT = { walk: 0, jump: 60, climb: 30 };
/** In pixels: so far beside a floor a finger still means it, and so far above its soles a place is on it. */
const FINGER = 26;
const ON = 14;
/** Against one above or below: a floor beside the finger is as far as one so many times farther down. */
const BESIDE = 3;
/** Of its depth: who points into the ground means its top. */
const INTO = 0.2;
/** Of its length: a way that does not lead there must bring him at least so much nearer. */
const WORTH = 0.25;
/** In pixels: so far ahead of where his way ends is what stopped him. */
const AGAINST = 10;
/** In pixels: so far friends throw the small one, and so near they are with him. */
const THROWN = { up: 140, across: 280 };
const TOGETHER = 120;
/** In pixels: so far he may have to go first to be on safe ground. */
const FLEES = 150;
const COMMON: Circumstances = { firm: new Set(), boards: false, isAlone: false };

interface Point {
  readonly x: number;
  readonly y: number;
}

interface Arrival extends Stop {
  readonly cost: number;
  readonly legs: readonly Leg[];
  /** He could come back. */
  readonly isNear: boolean;
}

type Reached = Map<Floor, Arrival>;

interface Known {
  readonly sign: number;
  readonly terrain: Terrain;
  readonly links: Map<Floor, readonly Link[]>;
}

/** The shortest way to the floor that is meant. */
export function findWay(
  hero: CharacterHero,
  place: Point,
  given: Partial<Circumstances> = {},
): Way {
  const circumstances = { ...COMMON, ...given };
  const { terrain, links } = look(hero, circumstances);
  const goal = pointedAt(hero, terrain, place);
  const open = startsOf(hero, terrain);
  const reached: Reached = new Map();
  while (open.length > 0) {
    open.sort((one, other) => other.cost - one.cost);
    const here = open.pop()!;
    if (reached.has(here.floor)) continue;
    reached.set(here.floor, here);
    if (here.floor === goal?.floor) {
      const end = placeAt(hero, goal.at);
      const ground = goal.at.solid.element;
      return { legs: here.legs, end, isThere: true, hindrance: "", ground };
    }
    const ways = links.get(here.floor) ?? linksFrom(hero, terrain, here.floor);
    links.set(here.floor, ways);
    for (const { floor, at, leg } of ways) {
      // A machine is ground only for those who are sent to it.
      if (
        reached.has(floor) ||
        (at.solid.isMachine && !circumstances.boards && floor !== goal?.floor)
      )
        continue;
      const rest = floor === goal?.floor ? Math.abs(goal.at.x - at.x) : 0;
      const way = Math.abs(leg.from.x - here.at.x) + Math.abs(at.x - leg.from.x) + rest;
      const height = leg.do === "climb" ? Math.abs(leg.to.soles - leg.from.soles) : 0;
      const cost = here.cost + way + height + EFFORT[leg.do];
      const leadsBack = leg.do === "climb" || leg.to.soles - leg.from.soles < HIGHEST;
      const isNear = here.isNear && leadsBack;
      open.push({ floor, at, cost, legs: [...here.legs, leg], isNear });
    }
  }
  return nearest(hero, terrain, reached, goal?.at ?? place);
}

/** Into the arms of somebody dangerous, who was pressed himself; nobody jumps there. */
export function wayInto(hero: CharacterHero, whom: Character): Way {
  const way = findWay(hero, whom, { isAlone: true });
  return way.isThere && way.legs.length === 0 ? way : findWay(hero, whom);
}

/** Who keeps him from getting there: of all creatures the one next to where his way ends. */
export function guardOf(hero: CharacterHero, to: Point): Character | undefined {
  if (!findWay(hero, to, { isAlone: true }).isThere) return undefined;
  const { x } = findWay(hero, to).end;
  const all = hero.physWorld.getInherited(Character);
  const others = all.filter(({ aBody, meetsFriends }) => aBody && meetsFriends);
  return others.sort((one, other) => Math.abs(one.x - x) - Math.abs(other.x - x))[0];
}

/** Somebody dangerous who was pressed himself, and not the ground beside him: friends are meant to go to him. */
export function dangerAt({ physWorld }: CharacterHero, { x, y }: Point): Character | undefined {
  return physWorld.getInherited(Character).find((one) => one.deadly && one.box.contains(x, y));
}

/** As near as he gets, without a way from which he would not come back. */
function nearest(hero: CharacterHero, terrain: Terrain, reached: Reached, to: Point): Way {
  let best: Way = { legs: [], end: placeAt(hero, hero), isThere: false, hindrance: "#far3" };
  let least = Number.POSITIVE_INFINITY;
  for (const { floor, at: from, legs, cost, isNear } of reached.values()) {
    const at = standOn(floor, to.x);
    const length = cost + Math.abs(at.x - from.x);
    const away = Math.hypot(at.x - to.x, at.y - to.y) + length * WORTH;
    if (!isNear || away >= least) continue;
    least = away;
    const hindrance = hindranceFor(hero, terrain, at, to);
    best = { legs, end: placeAt(hero, at), isThere: false, hindrance, ground: at.solid.element };
  }
  return best;
}

/** What is in his way there; a gate can be opened, and a creature beaten. */
function hindranceFor(hero: CharacterHero, terrain: Terrain, at: Spot, to: Point): Hindrance {
  const obstacle = terrain.obstacleAt(at.x + Math.sign(to.x - at.x) * AGAINST, at.y);
  const { classS, physWorld: world, radius } = hero;
  // Those who are sent along may push, too.
  if (obstacle?.pushable) return world.party.members.length > 1 ? "" : "#tooHeavy3";
  const [across, up] = [Math.abs(to.x - at.x), at.y - to.y];
  const bar = obstacle && (Character.getChar(obstacle) ?? (obstacle.isLift ? obstacle : null));
  if (bar && (up < HIGHEST || bar.box.contains(to.x, to.y + radius + 1))) return bar;
  const near = world.wumbas.filter(({ x, y }) => Math.hypot(x - hero.x, y - hero.y) < TOGETHER);
  const isThrown = classS === "wumbaMini" && world.unlocked.has("throw_mini");
  if (isThrown && near.length === 1 && up < THROWN.up && across < THROWN.across) return "#friend3";
  // He can look under it.
  if (obstacle && obstacle.box.bottom < at.y + radius - AGAINST) return "#tooLow8";
  const isHigh = obstacle ? up > -AGAINST : up > HIGHEST && across < FARTHEST;
  return isHigh ? "#tooHigh3" : "#far3";
}

/** Where he is, or will be when he is down; from a ladder he may go both ways. */
function startsOf(hero: CharacterHero, terrain: Terrain): Arrival[] {
  const begin = (at: Point | null, legs: readonly Leg[] = []): Arrival[] => {
    const floor = at && floorNear(terrain, at, hero.radius);
    return floor ? [{ floor, at: standOn(floor, at.x), cost: 0, legs, isNear: true }] : [];
  };
  const { climbLadder: ladder, speedVector } = hero;
  if (ladder) {
    return [speedVector.y, -speedVector.y].flatMap((way) => {
      const at = leaveLadder(hero, terrain, ladder, hero.x, way);
      if (!at) return [];
      return begin(at, [{ do: "climb", from: placeAt(hero, hero), to: placeAt(hero, at), ladder }]);
    });
  }
  if (!hero.isFlying) return begin({ x: hero.x, y: terrain.groundAt(hero) ?? hero.y });
  return begin(fly(hero, terrain, hero, { x: hero.velocityX, y: hero.velocityY }, true));
}

function floorNear(terrain: Terrain, { x, y }: Point, radius: number): Floor | null {
  for (let aside = 0; aside <= FLEES; aside += PACE) {
    const floor =
      terrain.floorOf({ x: x - aside, y }, radius) ?? terrain.floorOf({ x: x + aside, y }, radius);
    if (floor) return floor;
  }
  return null;
}

/** At the ground itself, however deep below its edge, or at the air above it. */
function pointedAt(hero: CharacterHero, terrain: Terrain, { x, y }: Point): Stop | null {
  let best: Stop | null = null;
  let least = Number.POSITIVE_INFINITY;
  for (const floor of terrain.floors) {
    const at = standOn(floor, x);
    const aside = Math.abs(at.x - x);
    const above = at.y + hero.radius - y;
    const isInside = above < -ON;
    if (aside > hero.radius + FINGER || (isInside && !terrain.isGround(at, y))) continue;
    const cost = BESIDE * aside + Math.abs(above) * (isInside ? INTO : 1);
    if (cost < least) [best, least] = [{ floor, at }, cost];
  }
  return best;
}

const known = new WeakMap<CharacterHero, Known>();

/** What he knows of the level holds until something in it has moved. */
function look(hero: CharacterHero, circumstances: Circumstances): Known {
  const sign = signOf(hero, circumstances);
  let found = known.get(hero);
  if (found?.sign !== sign) {
    found = { sign, terrain: new Terrain(hero, circumstances), links: new Map() };
    known.set(hero, found);
  }
  return found;
}

function signOf(hero: CharacterHero, { firm, boards, isAlone }: Circumstances): number {
  let sign = Number(hero.isSelected) + 2 * Number(boards) + 4 * Number(isAlone);
  const add = (value: number): void => {
    sign = (Math.imul(sign, 31) + Math.round(value)) | 0;
  };
  for (const body of hero.physWorld.m_world.bodies) {
    const { userData, shapes, x, y, angle, velocityX, velocityY } = body;
    const element = userData as PhysicsMovie | null;
    if (!element || element.classGeneral === hero.classGeneral) continue;
    add(x * 32);
    add(y * 32);
    add(angle * 60);
    add(element.closesBehind(hero));
    // A rock that has just fallen is ground now.
    add(Number(element.standable) + 2 * Number(Math.hypot(velocityX, velocityY) > RESTS));
    add(shapes.length + element.perils.length * 4 + element.collideMyBits * 16);
  }
  for (const { uniqueId } of [...hero.grounds, ...firm]) add(uniqueId);
  return sign;
}

export const terrainFor = (hero: CharacterHero): Terrain => look(hero, COMMON).terrain;

/** What somebody means who points there. */
export function meant(hero: CharacterHero, point: Point): Place | null {
  const stop = pointedAt(hero, terrainFor(hero), point);
  return stop && placeAt(hero, stop.at);
}

/** Where he comes down from it; -1 is its upper end. */
export function endOfLadder(hero: CharacterHero, ladder: Ladder, way: number): Place | null {
  const end = leaveLadder(hero, terrainFor(hero), ladder, placeOn(hero, ladder).x, way);
  return end && placeAt(hero, end);
}
