import { Point } from "zovir/geom";
import { Exit } from "../elements/Exit";
import type { Floor } from "../guide/floors";
import { terrainFor } from "../guide/route";
import type { CharacterHero } from "./CharacterHero";

/* Friends who stop stand beside each other: so each of them can be seen and pressed. */

/** In pixels: so much air is between two of them. */
const AIR = 6;
/** In pixels: so far from their place they stand at most. */
const ROW = 75;
/** In pixels: so far inside an exit's bounds, since nobody stops to the pixel. */
const INSIDE = 6;
/** Of the room that two need: nearer one hides the other. */
const HIDES = 0.7;
/** Where the ground is narrow they stand closer. */
const CLOSER = [1, 0.8, 0.65, 0.5, 0.35];
/** In pixels: across the level. */
const FAR = 650;
/** In pixels: soles so near are on the same ground. */
const LEVEL = 30;
/** In pixels: who is sent farther than that must not stay where he is. */
const ROOM = 24;
/** In pixels over the soles. */
const ANKLE = 4;
/** In frames on his feet: then he has come to rest; and so often he looks whether somebody is behind him. */
const RESTS = 4;
const LOOKS = 8;
/** In pixels: a shorter way is not worth it. */
const STEP = 3;

const gapOf = (one: CharacterHero, other: CharacterHero): number =>
  (one.box.width + other.box.width) / 2 + AIR;

type Places = Map<CharacterHero, number>;

/** Nobody can stand there: it is a springboard's place, say. */
const isThrownUp = ({ physWorld }: CharacterHero, x: number, soles: number): boolean =>
  physWorld.physObjs.some(
    (one) => one.machine && !one.standable && one.box.contains(x, soles - ANKLE),
  );

/**
 * Where friends are to stand who are sent there together: the first one right there, the others beside him,
 * and nobody before a friend who is there already. What throws them up they use one after the other.
 */
export function placesAt(friends: readonly CharacterHero[], point: Pick<Point, "x" | "y">): Places {
  const [first] = friends;
  const { physWorld: world } = first;
  const { end, ground, isThere } = first.wayTo(point);
  // Nobody makes room by stepping off a lift.
  const { left = 0, right = FAR } = ground?.isLift ? ground.box : {};
  if (isThrownUp(first, end.x, end.soles)) return new Map(friends.map((one) => [one, point.x]));
  // Around a sign they stand on both sides.
  const exit = Exit.around(world, { x: end.x, y: end.soles - 1 });
  const middle = exit?.x ?? end.x;
  const x = friends.length > 1 ? middle : end.x;
  const others = world.wumbas.filter((one) => !friends.includes(one) && isAtRest(one));
  const there = others.filter((one) => isLevel(one, end.soles));
  const taken: Places = new Map(there.map((one) => [one, one.x]));
  const placeOf = (one: CharacterHero): number => {
    const floor = terrainFor(one).floorOf({ x, y: end.soles - one.radius }, LEVEL);
    const isNear = (at: number): boolean =>
      exit
        ? exit.isAround(at + Math.sign(at - middle) * INSIDE, end.soles - 1)
        : Math.abs(at - middle) < ROW;
    const isFree = (at: number): boolean =>
      at > left && at < right && isOn(floor, at) && isNear(at) && !isThrownUp(one, at, end.soles);
    const beside = isThere ? placeBeside(one, x, taken, isFree) : point.x;
    // There is no room for him: those who stand there make it.
    const isStuck =
      !friends[1] && Math.abs(beside - one.x) < ROOM / 2 && Math.abs(x - one.x) > ROOM;
    const place = isStuck ? x : beside;
    taken.set(one, place);
    return place;
  };
  return new Map(friends.map((one) => [one, placeOf(one)]));
}

/** The nearest free one to where he wants to be. */
function placeBeside(
  one: CharacterHero,
  x: number,
  taken: Places,
  isFloor: (at: number) => boolean,
): number {
  // On both sides of it; of two as near the one on his side.
  const own = one.x + one.wumbaMiniSideToOut;
  const cost = (at: number): number => Math.abs(at - x) + Math.abs(at - own) / FAR;
  for (const closer of CLOSER) {
    const gaps = [...taken].map(([other, at]) => ({ at, gap: closer * gapOf(one, other) }));
    const isFree = (place: number): boolean =>
      gaps.every(({ at, gap }) => Math.abs(place - at) > (place === x ? HIDES : 1) * gap - 1);
    const beside = gaps.flatMap(({ at, gap }) => [at - gap, at + gap]).filter(isFloor);
    const [best] = [x, ...beside].filter(isFree).sort((a, b) => cost(a) - cost(b));
    if (best !== undefined) return best;
  }
  return x;
}

const isOn = (floor: Floor | null, x: number): boolean =>
  floor !== null && x >= floor.left && x <= floor.right;

const isLevel = ({ radius, y }: CharacterHero, soles: number): boolean =>
  Math.abs(y + radius - soles) < LEVEL;

function isAtRest(hero: CharacterHero): boolean {
  const { isAsleep, isStanding, myGrounds1: ground, plan, Visible } = hero;
  return (isStanding || isAsleep) && !plan && Visible && !ground?.isMoving;
}

/** `part`: of the room that two need who stand beside each other. */
const isNextTo = (one: CharacterHero, hero: CharacterHero, part = 1): boolean =>
  one !== hero &&
  isLevel(one, hero.y + hero.radius) &&
  Math.abs(one.x - hero.x) < part * gapOf(one, hero);

/** Of those who cannot get any farther than there one stands behind the other. */
export const queues = (hero: CharacterHero, end: number): boolean =>
  hero.physWorld.party.members.some((one) => {
    const isAhead = (one.x - hero.x) * (end - hero.x) > 0 && Math.abs(one.x - end) < ROW;
    return one.isStanding && one.Visible && isAhead && isNextTo(one, hero);
  });

/** Who rests on a friend, after a jump or at the end of a way that led both to the same spot, steps aside. */
export function standApart(hero: CharacterHero): void {
  const { enableMovement, framesInState, isAsleep, physWorld, x, y } = hero;
  if (framesInState % LOOKS !== RESTS || !enableMovement || isAsleep || !isAtRest(hero)) return;
  // Whoever was sent there alone stays.
  const yields = (one: CharacterHero): boolean =>
    physWorld.party.isOnly(hero) && one.enableMovement && !one.isAsleep;
  const isHidden = (one: CharacterHero): boolean => isAtRest(one) && isNextTo(one, hero, HIDES);
  if (!physWorld.wumbas.some((one) => isHidden(one) && !yields(one))) return;
  const place = placesAt([hero], hero).get(hero) ?? x;
  if (Math.abs(place - x) > STEP) hero.order({ do: "go", to: new Point(place, y) });
}
