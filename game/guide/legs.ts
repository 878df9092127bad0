import { Ladder } from "../elements/Ladder";
import type { CharacterHero } from "../heroes/CharacterHero";
import { ACROSS, FARTHEST, HIGHEST, THROW } from "../physics/rising";
import { fly, type Speed, WALKS } from "./flight";
import { type Floor, PACE, type Spot, standOn, type Terrain } from "./floors";
import type { Leg, Place, Stop } from "./Way";

/** Of his farthest jump. */
const SHARES = [0.15, 0.3, 0.45, 0.6, 0.75, 0.9, 1];
/** In spots of a floor: from there he tries. */
const EVERY = 3;
/** In pixels: so much he may miss the place from which he jumps, and so far inside the floor he comes down. */
const SLACK = 3;
const INSIDE = 5;
const SAFE = 14;
/** In pixels: from what carries him he steps down no deeper. */
const ASHORE = 16;
/** In pixels: from places so far apart the same floor is worth another jump. */
const APART = 60;
/** In pixels: down to a deep place he gets farther. */
const FAR = 1.65 * FARTHEST;
/** Upwards, of a jump: so he leaves a ladder that names no side. */
export const HOP = 0.35;
/** In pixels: from a ladder's lower end up he lets go, and so near its ends he gets hold of it. */
export const LET_GO = 10;

type Wheel = Pick<CharacterHero, "x" | "radius">;

/** A leg, and where it ends. */
export interface Link extends Stop {
  readonly leg: Leg;
}

export const placeAt = (hero: CharacterHero, { x, y }: Pick<Spot, "x" | "y">): Place => ({
  x,
  soles: y + hero.radius,
});

export function linksFrom(hero: CharacterHero, terrain: Terrain, floor: Floor): Link[] {
  const edges = edgesOf(hero, terrain, floor);
  // From what carries him he only steps ashore.
  if (floor.spots[0].solid.isMoving) {
    return edges.filter(({ leg }) => leg.to.soles - leg.from.soles < ASHORE);
  }
  return [...edges, ...jumpsFrom(hero, terrain, floor), ...laddersFrom(hero, terrain, floor)];
}

/** He walks off it, however fast he is, and comes down somewhere. */
function edgesOf(hero: CharacterHero, terrain: Terrain, floor: Floor): Link[] {
  return [-1, 1].flatMap((side) => {
    const from = floor.spots[side < 0 ? 0 : floor.spots.length - 1];
    const falls = [0.92, 1, 1.08].map((part) =>
      fly(hero, terrain, from, { x: side * WALKS * part, y: 0 }, true),
    );
    const end = landing(terrain, falls, floor);
    if (!end) return [];
    const leg = { do: "walk", from: placeAt(hero, from), to: placeAt(hero, end.at) } as const;
    return [{ leg, ...end }];
  });
}

function jumpsFrom(hero: CharacterHero, terrain: Terrain, floor: Floor): Link[] {
  const best = new Map<string, { link: Link; merit: number }>();
  const others = terrain.floors.filter((one) => one !== floor);
  for (let x = floor.left; x <= floor.right; x += EVERY * PACE) {
    const from = standOn(floor, x);
    for (const side of [-1, 1]) {
      if (!others.some((one) => isInReach(from, side, one))) continue;
      for (const share of SHARES) {
        const jump = (by: number): Spot | null =>
          leap(hero, terrain, { x: from.x + by, y: from.y - Math.abs(by) }, side * share);
        const middle = jump(0);
        if (!middle || !terrain.floorOf(middle) || terrain.floorOf(middle) === floor) continue;
        const end = landing(terrain, [jump(-SLACK), jump(SLACK), middle], floor);
        if (!end) continue;
        const { left, right } = end.floor;
        const room = Math.min(end.at.x - left, right - end.at.x);
        if (room < Math.min(INSIDE, (right - left) / 3)) continue;
        const merit = Math.min(room, SAFE) * 4 - Math.abs(end.at.x - from.x) / 4;
        const key = `${terrain.floors.indexOf(end.floor)} ${side} ${Math.floor(from.x / APART)}`;
        if (merit <= (best.get(key)?.merit ?? Number.NEGATIVE_INFINITY)) continue;
        const [start, to] = [placeAt(hero, from), placeAt(hero, end.at)];
        best.set(key, {
          merit,
          link: { leg: { do: "jump", from: start, to, share: side * share }, ...end },
        });
      }
    }
  }
  return [...best.values()].map(({ link }) => link);
}

/** `share`: of his farthest jump, below 0 to the left. He steps back a little before it. */
export const leap = (
  hero: CharacterHero,
  terrain: Terrain,
  { x, y }: Pick<Spot, "x" | "y">,
  share: number,
  touches = false,
): Spot | null =>
  fly(hero, terrain, { x: x - 2 * Math.sign(share), y }, { x: share * ACROSS, y: -THROW }, touches);

function isInReach(from: Spot, side: number, { spots, left, right }: Floor): boolean {
  const near = side > 0 ? Math.max(left, from.x) : Math.min(right, from.x);
  const isAhead = side > 0 ? right > from.x : left < from.x;
  const lower = Math.max(spots[0].y, spots[spots.length - 1].y);
  return isAhead && Math.abs(near - from.x) < FAR && from.y - lower < HIGHEST;
}

function laddersFrom(hero: CharacterHero, terrain: Terrain, floor: Floor): Link[] {
  const { radius } = hero;
  return hero.physWorld.getInherited(Ladder).flatMap((ladder) => {
    if (!ladder.visible) return [];
    const { currentDownY: bottom, upY: top, centerX } = ladder;
    const sides = [-1, 1].map((side) => placeOn({ x: centerX + side, radius }, ladder).x);
    return [...new Set(sides)].flatMap((x) => {
      const from = floor.spots.find((one) => Math.abs(one.x - x) <= 1);
      if (!from || from.y - radius >= bottom || from.y + radius <= top - 2 * LET_GO) return [];
      const way = from.y < (top + bottom) / 2 ? 1 : -1;
      const end = landing(terrain, [leaveLadder(hero, terrain, ladder, x, way)], floor);
      if (!end) return [];
      const [start, to] = [placeAt(hero, from), placeAt(hero, end.at)];
      return [{ leg: { do: "climb", from: start, to, ladder }, ...end }];
    });
  });
}

/** Where he hangs, and how he is turned. */
export function placeOn(hero: Wheel, ladder: Ladder): { x: number; scaleX: number } {
  if (ladder.animationHisBack) return { x: ladder.centerX, scaleX: 1 };
  const side = Math.sign(ladder.climbSide) || (hero.x < ladder.centerX ? -1 : 1);
  return { x: ladder.centerX + side * hero.radius, scaleX: -side };
}

/** Where he comes down who leaves it at that end: -1 is the upper one. */
export function leaveLadder(
  hero: CharacterHero,
  terrain: Terrain,
  ladder: Ladder,
  x: number,
  way: number,
): Spot | null {
  const side = Math.sign(ladder.jumpOff);
  const feet = way > 0 ? ladder.currentDownY - LET_GO : ladder.upY + ladder.upDY - 2;
  const hop: Speed = side === 0 ? { x: 0, y: -HOP * THROW } : { x: side * ACROSS, y: -THROW };
  const from = { x: x - 2 * (way < 0 ? side : 0), y: feet - hero.radius };
  return fly(hero, terrain, from, way > 0 ? { x: 0, y: 0 } : hop, true);
}

/** All come down on the same other floor. */
function landing(terrain: Terrain, spots: readonly (Spot | null)[], before: Floor): Stop | null {
  let end: Stop | null = null;
  for (const at of spots) {
    const floor = at && terrain.floorOf(at);
    if (!floor || floor === before || (end && end.floor !== floor)) return null;
    end = { floor, at };
  }
  return end;
}
