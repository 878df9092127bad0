import type { DisplayObject } from "zovir/display";
import { Cor } from "../framework/Cor";
import { usesFinger } from "../framework/finger";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsWorld } from "../physics/PhysicsWorld";

/** What a fingertip covers: points in pixels of the page, and how much each of them says. */
const FINGERTIP: readonly [x: number, y: number, weight: number][] = [
  [0, 0, 6],
  ...around(3, 8).map(([x, y]): [number, number, number] => [x, y, 0.5]),
  ...around(7, 8).map(([x, y]): [number, number, number] => [x, y, 0.25]),
];
/** Of the first one: a friend of whom one sees so much there may be meant as well. */
const AS_WELL = 0.7;
/** In pixels of the page, from ring to ring. */
const STEP = 2;

function around(away: number, points: number): [number, number][] {
  return Array.from({ length: points }, (_, i) => {
    const angle = (2 * Math.PI * i) / points;
    return [away * Math.cos(angle), away * Math.sin(angle)];
  });
}

const depthOf = (one: DisplayObject): number => one.parent?.getChildIndex(one) ?? -1;

/** Who is in the picture at a place of the page: there raised arms hide nobody, but a body does. */
export function friendAt(
  friends: readonly CharacterHero[],
  x: number,
  y: number,
): CharacterHero | undefined {
  const [levelX, levelY] = [Cor.corX_(x), Cor.corY_(y)];
  const isBody = ({ box }: CharacterHero): number => Number(box.contains(levelX, levelY));
  return friends
    .filter((one) => one.visible && one.isMEnbl && !one.killed && one.myMC.hitTestPoint(x, y, true))
    .sort((a, b) => isBody(b) - isBody(a) || depthOf(b) - depthOf(a))[0];
}

/**
 * Friends on narrow ground stand in a heap: the one of whom a fingertip covers most is meant. If another
 * one may be meant as well, the next press is for him.
 */
export function pointedFriend({ party, stage, wumbas }: PhysicsWorld): CharacterHero | null {
  if (!stage) return null;
  const counts = new Map<CharacterHero, number>();
  for (const [x, y, weight] of FINGERTIP) {
    const friend = friendAt(wumbas, stage.mouseX + x, stage.mouseY + y);
    if (friend) counts.set(friend, (counts.get(friend) ?? 0) + weight);
  }
  const [first] = [...counts].sort(([, a], [, b]) => b - a);
  if (!first) return null;
  // Small ones stand in front: from them it goes on to those behind, and then to all together.
  const meant = [...counts.keys()]
    .filter((one) => (counts.get(one) ?? 0) >= AS_WELL * first[1])
    .sort((a, b) => a.traits.height - b.traits.height);
  const chosen = meant.find((one) => party.isOnly(one));
  return chosen ? (meant[meant.indexOf(chosen) + 1] ?? chosen) : first[0];
}

/** Whom a mouse is over: a finger is gone again. */
export function hoveredFriend(world: PhysicsWorld): CharacterHero | null {
  const isOverOne = world.wumbas.some((one) => one === world.objectUnderMouse);
  return isOverOne && !usesFinger() ? pointedFriend(world) : null;
}

/** In pixels of the page, from there to the nearest bit of the picture; at most so many, else infinite. */
export function distanceTo(picture: DisplayObject, x: number, y: number, most: number): number {
  for (let away = 0; away <= most; away += STEP) {
    const isHit = ([dx, dy]: number[]): boolean => picture.hitTestPoint(x + dx, y + dy, true);
    if (around(away, away === 0 ? 1 : 16).some(isHit)) return away;
  }
  return Number.POSITIVE_INFINITY;
}
