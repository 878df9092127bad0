import type { CharacterHero } from "../heroes/CharacterHero";
import { fly } from "./flight";
import { type Floor, PACE, type Spot, spotOn, Terrain } from "./floors";
import { type Link, leaveLadder, linksFrom, placeAt } from "./legs";
import type { Hindrance, Leg, Place, Way } from "./Way";

/** In pixels: as much as walking so far. */
const EFFORT = { walk: 0, jump: 60, climb: 30 };
/** In pixels: so far beside a floor a finger still means it. */
const FINGER = 26;
/** In pixels: so much higher than a friend jumps, and so far down nobody goes for nothing. */
const HIGH = 70;
/** In pixels: nearer he cannot be asked to come. */
const THERE = 8;
const BESIDE = 3;

interface Stop {
  readonly floor: Floor;
  readonly at: Spot;
}

interface Arrival extends Stop {
  readonly cost: number;
  readonly legs: readonly Leg[];
  /** He could come back. */
  readonly isNear: boolean;
}

interface Known {
  readonly sign: number;
  readonly terrain: Terrain;
  readonly links: Map<Floor, readonly Link[]>;
}

const known = new WeakMap<CharacterHero, Known>();

/** The shortest one. */
export function findWay(hero: CharacterHero, point: Place | { x: number; y: number }): Way {
  const { terrain, links } = look(hero);
  const goal = meantBy(hero, terrain, {
    x: point.x,
    y: "soles" in point ? point.soles - 1 : point.y,
  });
  const open = startsOf(hero, terrain);
  const reached = new Map<Floor, Arrival>();
  while (open.length > 0) {
    open.sort((one, other) => other.cost - one.cost);
    const here = open.pop()!;
    if (reached.has(here.floor)) continue;
    reached.set(here.floor, here);
    if (here.floor === goal?.floor) break;
    let ways = links.get(here.floor);
    if (!ways) {
      ways = linksFrom(hero, terrain, here.floor);
      links.set(here.floor, ways);
    }
    for (const { floor, at, leg } of ways) {
      if (reached.has(floor)) continue;
      // A machine is ground only for those who are sent to it.
      if (at.solid.element.machine && floor !== goal?.floor) continue;
      const rest = floor === goal?.floor ? Math.abs(goal.at.x - at.x) : 0;
      const way = Math.abs(leg.from.x - here.at.x) + Math.abs(at.x - leg.from.x);
      const isNear = here.isNear && leg.to.soles - leg.from.soles < HIGH;
      open.push({
        floor,
        at,
        cost: here.cost + way + rest + EFFORT[leg.do],
        legs: [...here.legs, leg],
        isNear,
      });
    }
  }
  const there = goal && reached.get(goal.floor);
  if (there) {
    return { legs: there.legs, end: placeAt(hero, goal.at), isThere: true, hindrance: "" };
  }
  return nearest(
    hero,
    reached,
    goal?.at ?? { x: point.x, y: "soles" in point ? point.soles : point.y },
    goal,
  );
}

/** As near as he gets, without a way from which he would not come back. */
function nearest(
  hero: CharacterHero,
  reached: ReadonlyMap<Floor, Arrival>,
  to: { readonly x: number; readonly y: number },
  goal: Stop | null,
): Way {
  let best: Way | null = null;
  let least = Number.POSITIVE_INFINITY;
  for (const { floor, legs, cost, isNear } of reached.values()) {
    if (!isNear) continue;
    const at = clamp(floor, to.x);
    const away = Math.abs(at.x - to.x) + Math.abs(at.y - to.y) + cost / 8;
    if (away >= least) continue;
    least = away;
    const hindrance = hindranceFor(at, to, goal);
    best = { legs, end: placeAt(hero, at), isThere: false, hindrance };
  }
  return best ?? { legs: [], end: placeAt(hero, hero), isThere: false, hindrance: "far" };
}

function hindranceFor(
  at: Spot,
  to: { readonly x: number; readonly y: number },
  goal: Stop | null,
): Hindrance {
  if (!goal) return "water";
  return at.y - to.y > HIGH ? "high" : "far";
}

/** Where he is, or will be when he is down. */
function startsOf(hero: CharacterHero, terrain: Terrain): Arrival[] {
  const begin = (at: Spot | null, legs: readonly Leg[] = []): Arrival[] => {
    const floor = at && floorNear(terrain, at, hero.radius);
    return floor ? [{ floor, at: clamp(floor, at.x), cost: 0, legs, isNear: true }] : [];
  };
  const ladder = hero.climbLadder;
  if (ladder) {
    return [hero.speedVector.y, -hero.speedVector.y].flatMap((way) => {
      const at = leaveLadder(hero, terrain, ladder, hero.x, way);
      return at
        ? begin(at, [{ do: "climb", from: placeAt(hero, hero), to: placeAt(hero, at), ladder }])
        : [];
    });
  }
  const speed = { x: hero.velocityX, y: hero.velocityY };
  return begin(
    hero.isFlying
      ? fly(hero, terrain, hero, speed, true)
      : { ...hero, solid: null!, x: hero.x, y: hero.y },
  );
}

function floorNear(
  terrain: Terrain,
  { x, y }: Pick<Spot, "x" | "y">,
  radius: number,
): Floor | null {
  for (let aside = 0; aside <= radius + FINGER; aside += PACE) {
    const floor =
      terrain.floorOf({ x: x - aside, y }, radius) ?? terrain.floorOf({ x: x + aside, y }, radius);
    if (floor) return floor;
  }
  return null;
}

const clamp = (floor: Floor, x: number): Spot =>
  spotOn(floor, Math.min(Math.max(x, floor[0].x), floor[floor.length - 1].x))!;

/** The floor at which somebody points, at the ground below it, or at the air above. */
export function meantBy(
  hero: CharacterHero,
  terrain: Terrain,
  { x, y }: { readonly x: number; readonly y: number },
): Stop | null {
  let best: Stop | null = null;
  let least = Number.POSITIVE_INFINITY;
  for (const floor of terrain.floors) {
    const at = clamp(floor, x);
    const aside = Math.abs(at.x - x);
    if (aside > hero.radius + FINGER) continue;
    const above = at.y + hero.radius - y;
    const isInside = above < 0 && terrain.isFilled(at, y - hero.radius);
    if (above < -THERE && !isInside) continue;
    const cost = BESIDE * aside + Math.abs(above) * (isInside ? 0.2 : 1);
    if (cost >= least) continue;
    least = cost;
    best = { floor, at };
  }
  return best;
}

/** What he knows of the level holds until something in it has moved. */
function look(hero: CharacterHero): Known {
  const sign = signOf(hero);
  let found = known.get(hero);
  if (found?.sign !== sign) {
    found = { sign, terrain: new Terrain(hero), links: new Map() };
    known.set(hero, found);
  }
  return found;
}

function signOf(hero: CharacterHero): number {
  let sign = 0;
  const add = (value: number): void => {
    sign = (Math.imul(sign, 31) + Math.round(value)) | 0;
  };
  for (const { userData, shapes, x, y, angle } of hero.physWorld.m_world.bodies) {
    const element = userData as { isHero?: boolean; collideMyBits: number; char?: object } | null;
    if (!element || element.isHero || element.char) continue;
    add(x * 32);
    add(y * 32);
    add(angle * 60);
    add(shapes.length + element.collideMyBits * 8);
  }
  for (const { uniqueId } of hero.grounds) add(uniqueId);
  return sign;
}

export const terrainFor = (hero: CharacterHero): Terrain => look(hero).terrain;
