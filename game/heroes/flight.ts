import { Point } from "zovir/geom";
import { Character } from "../creatures/Character";
import { type Bounds, GRAVITY, type Shape } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import { floorOf } from "./ways";

/* How a thing is thrown so that it comes to the tapped place. In metres and seconds. */

type Place = Pick<Point, "x" | "y">;

/** What whoever throws it can do. */
export interface Strength {
  readonly fastest: number;
  allows(velocity: Place): boolean;
}

/** In pixels above where a friend is to land: from there he comes down on it. */
const DROP = 32;
/** How finely a flight is looked at, and for how long. */
const MOMENT = 1 / 12;
const LONGEST = 4;
/** Of the flights that lead to a place, and of those at full strength. */
const CHOICE = 20;
const FAN = 72;
/** Flights that come about as near are as good; what passes farther away does not get there. */
const HIT = 0.25;
/** Over a ledge: the engine's steps take a little off each flight. */
const CLEAR = 0.1;
const NEAR = 1.5;

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

export interface Flight {
  readonly velocity: Point;
  /** How far from its aim it flies by. */
  readonly missed: number;
}

const NOWHERE: Flight = { velocity: new Point(), missed: Number.POSITIVE_INFINITY };

/** That which gets there, or as near as it can; both places in pixels. */
export function flightTo(
  thrown: PhysicsMovie,
  from: Place,
  tapped: Place,
  strength: Strength,
): Flight {
  const start = { x: from.x / SCALE, y: from.y / SCALE };
  const { fastest, allows } = strength;
  const best = (velocities: Point[], way: Place): Flight => {
    const flights = velocities
      .filter(allows)
      .map((velocity) => ({ velocity, missed: missOf(thrown, start, velocity, way) }));
    const least = Math.min(...flights.map(({ missed }) => missed));
    return flights.find(({ missed }) => missed < least + HIT) ?? NOWHERE;
  };
  const wayTo = ({ x, y }: Place): Place => ({ x: x / SCALE - start.x, y: y / SCALE - start.y });
  const landing = landingOf(thrown, tapped);
  if (landing) {
    const way = wayTo(landing);
    const lob = best(flightsOver(way, fastest, DROP / SCALE), way);
    if (lob.missed < HIT) return lob;
  }
  const way = wayTo(tapped);
  const direct = best(flightsOver(way, fastest), way);
  return direct.missed < NEAR ? direct : best(fan(fastest), way);
}

/** Friends come down on the floor that one points at. */
function landingOf(thrown: PhysicsMovie, { x, y }: Place): Place | null {
  const friend = thrown.physWorld.wumbas.find((one) => one === thrown);
  const floor = friend && floorOf(friend, { x, y });
  return floor ? { x, y: floor.soles - friend.radius } : null;
}

/** The flatter the sooner, but not without coming down from so high. The steepest ones are the last. */
function flightsOver({ x, y }: Place, fastest: number, drop = 0): Point[] {
  const reach = fastest ** 2 + GRAVITY * y;
  const rest = reach ** 2 - (GRAVITY * Math.hypot(x, y)) ** 2;
  if (rest < 0 || reach < 0) return [];
  const [least, most] = [-1, 1].map(
    (sign) => Math.sqrt(2 * (reach + sign * Math.sqrt(rest))) / GRAVITY,
  );
  const height = Math.max(0, -y) + drop;
  const lob = (Math.sqrt(2 * height) + Math.sqrt(2 * (height + y))) / Math.sqrt(GRAVITY);
  const first = drop > 0 ? Math.min(Math.max(lob, least), most) : least;
  return Array.from({ length: CHOICE }, (_, i) => {
    const seconds = first + ((most - first) * i) / (CHOICE - 1);
    return new Point(x / seconds, y / seconds - (GRAVITY * seconds) / 2);
  });
}

/** At full strength in all directions. */
const fan = (fastest: number): Point[] =>
  Array.from({ length: FAN }, (_, i) => Point.polar(fastest, (2 * Math.PI * i) / FAN));

/** How far from its aim it flies by, or is stopped. */
function missOf(thrown: PhysicsMovie, start: Place, velocity: Place, way: Place): number {
  const top = start.y - velocity.y ** 2 / (2 * GRAVITY);
  const aim = { x: start.x + way.x, y: start.y + way.y };
  const radius = radiusOf(thrown);
  let nearest = Number.POSITIVE_INFINITY;
  let from = start;
  for (let time = MOMENT; time < LONGEST; time += MOMENT) {
    const y = start.y + velocity.y * time + (GRAVITY * time ** 2) / 2;
    const to = { x: start.x + velocity.x * time, y };
    const isStopped = (shape: Shape): boolean =>
      stops(thrown, shape, y < from.y ? top + radius : Number.NaN);
    const share = freePart(thrown.physWorld, from, to, radius, isStopped);
    const end = { x: from.x + share * (to.x - from.x), y: from.y + share * (to.y - from.y) };
    nearest = Math.min(nearest, distance(aim, from, end));
    if (share < 1) break;
    from = to;
  }
  return nearest;
}

/** Half as wide as it is. */
function radiusOf({ myShapes: [shape] }: PhysicsMovie): number {
  if (!shape) return 0;
  const { left, right } = shape.bounds(bounds);
  return (right - left) / 2;
}

/** Of a short way: both its sides have to get through. */
function freePart(
  { m_world: world }: PhysicsWorld,
  from: Place,
  to: Place,
  radius: number,
  isStopped: (shape: Shape) => boolean,
): number {
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const length = Math.hypot(dx, dy);
  const shares = [-radius, radius].map((aside) => {
    const [x, y] = [from.x - (aside * dy) / length, from.y + (aside * dx) / length];
    const hit = world.look(x, y, x + dx, y + dy, isStopped);
    // His middle stays behind.
    return hit ? Math.max(0, Math.hypot(hit.x - x, hit.y - y) - radius) / length : 1;
  });
  return Math.min(...shares);
}

/** Of a point from the line between two others. */
function distance({ x, y }: Place, from: Place, to: Place): number {
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const share = ((x - from.x) * dx + (y - from.y) * dy) / (dx ** 2 + dy ** 2 || 1);
  const at = Math.min(Math.max(share, 0), 1);
  return Math.hypot(x - from.x - at * dx, y - from.y - at * dy);
}

/** Friends pass a ledge from below if they get over it: `top` says how high they rise. */
function stops(thrown: PhysicsMovie, shape: Shape, top: number): boolean {
  const other = shape.body.userData as PhysicsMovie | null;
  const { physWorld: world, collideMyBits: mine, collideMaskBits: mask } = thrown;
  if (!other || other === thrown || Character.getChar(other)?.isHero) return false;
  if ((other.collideMyBits & mask) === 0 || (other.collideMaskBits & mine) === 0) return false;
  const isFriend = world.wumbas.some((one) => one === thrown);
  return !(isFriend && other.jumpingThrough && top + CLEAR < shape.bounds(bounds).top);
}
