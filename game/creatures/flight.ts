import { Point, type Rectangle } from "zovir/geom";
import { type Bounds, GRAVITY, type Shape } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { highestOf, THROW } from "../physics/rising";
import { Character } from "./Character";

/* Which way one throws so that the flight passes through a place. In metres and seconds. */

type Place = Pick<Point, "x" | "y">;

/** In so many parts a flight is looked at. */
const PARTS = 12;
/** In seconds: no flight takes longer; and so often one looks where it is by then. */
const LONGEST = 3;
const LOOKS = 90;
/** What it comes so near to it hits. */
const HIT = 0.3;
/** So far under the place there is a floor for a friend to come down on. */
const FLOOR = 1.5;

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

/**
 * The velocities of that strength with which it gets from one place to the other, both in pixels: the best
 * one first, none where it is too far or something is in between.
 */
export function flightsTo(
  thrown: PhysicsMovie,
  start: Place,
  aim: Place,
  strength: number,
): Point[] {
  const from = { x: start.x / SCALE, y: start.y / SCALE };
  const to = { x: aim.x / SCALE, y: aim.y / SCALE };
  const [x, y] = [to.x - from.x, to.y - from.y];
  const reach = (THROW * strength) ** 2 + GRAVITY * y;
  const rest = reach ** 2 - (GRAVITY * Math.hypot(x, y)) ** 2;
  if (rest < 0 || reach < 0) return [];
  const times = [-1, 1].map((sign) => Math.sqrt(2 * (reach + sign * Math.sqrt(rest))) / GRAVITY);
  const flights = times
    .filter((seconds) => seconds > 0)
    .map((seconds) => ({
      seconds,
      velocity: new Point(x / seconds, y / seconds - (GRAVITY * seconds) / 2),
    }))
    .filter(({ seconds, velocity }) => isFree(thrown, from, to, velocity, seconds));
  // A friend comes down on the floor, and does not only fly by.
  if (isFriend(thrown) && thrown.physWorld.m_world.look(to.x, to.y, to.x, to.y + FLOOR, isStatic)) {
    const falls = ({ seconds, velocity }: (typeof flights)[0]): number =>
      velocity.y + GRAVITY * seconds > 0 ? 1 : 0;
    flights.sort((a, b) => falls(b) - falls(a));
  }
  return flights.map(({ velocity }) => velocity);
}

/** Whether it hits what is in that box, in pixels, if it leaves with that strength and in that direction. */
export function fliesInto(
  thrown: PhysicsMovie,
  start: Place,
  { x, y }: Place,
  strength: number,
  box: Rectangle,
): boolean {
  const from = { x: start.x / SCALE, y: start.y / SCALE };
  const velocity = { x: x * THROW * strength, y: y * THROW * strength };
  box.inflate(HIT * SCALE, HIT * SCALE);
  for (let look = 0; look < LOOKS; look++) {
    const seconds = (LONGEST * look) / LOOKS;
    const to = placeAfter(from, velocity, seconds);
    if (box.contains(to.x * SCALE, to.y * SCALE)) {
      return isFree(thrown, from, to, velocity, seconds);
    }
  }
  return false;
}

const placeAfter = (from: Place, { x, y }: Place, seconds: number): Place => ({
  x: from.x + x * seconds,
  y: from.y + y * seconds + (GRAVITY * seconds ** 2) / 2,
});

const isStatic = ({ body }: Shape): boolean => body.isStatic;

const isFriend = (thrown: PhysicsMovie): thrown is Character =>
  thrown instanceof Character && thrown.isHero;

function isFree(
  thrown: PhysicsMovie,
  start: Place,
  aim: Place,
  velocity: Place,
  seconds: number,
): boolean {
  const top = highestOf(start.y, velocity.y);
  // A friend must not graze the ground with his soles.
  const edges = isFriend(thrown) ? [0, thrown.radius / SCALE] : [0];
  let from = start;
  for (let part = 1; part <= PARTS; part++) {
    const to = placeAfter(start, velocity, (seconds * part) / PARTS);
    const rises = to.y < from.y;
    for (const edge of edges) {
      const hit = thrown.physWorld.m_world.look(from.x, from.y + edge, to.x, to.y + edge, (shape) =>
        stops(thrown, shape, rises ? top : Number.NaN),
      );
      if (hit) return isAt(hit.shape, { x: aim.x, y: aim.y + edge });
    }
    from = to;
  }
  return true;
}

/** That is what one aims at. */
function isAt(shape: Shape, { x, y }: Place): boolean {
  const { left, right, top, bottom } = shape.bounds(bounds);
  return x > left - HIT && x < right + HIT && y > top - HIT && y < bottom + HIT;
}

/** Friends pass a ledge from below if they get over it: `highest` says how high they rise. */
function stops(thrown: PhysicsMovie, shape: Shape, highest: number): boolean {
  const other = shape.body.userData as PhysicsMovie | null;
  const { collideMyBits: mine, collideMaskBits: mask } = thrown;
  if (!other || other === thrown || Character.getChar(other)?.isHero) return false;
  if ((other.collideMyBits & mask) === 0 || (other.collideMaskBits & mine) === 0) return false;
  const passes = isFriend(thrown) && other.jumpingThrough && highest < shape.bounds(bounds).top;
  return !passes;
}
