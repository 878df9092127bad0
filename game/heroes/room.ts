import { Point } from "zovir/geom";
import { Character } from "../creatures/Character";
import { Exit } from "../elements/Exit";
import { PhysicsDontTouch } from "../elements/PhysicsDontTouch";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import { bodyOf } from "./sight";
import { canGetTo, isOnSameGround } from "./ways";

/** In pixels. Farther than that nobody steps aside for another. */
const STEP = 64;
/** In pixels: farther away somebody else stands in between. */
const ROW = 33;
const FAR = 1000;
/** In pixels: soles so near are on the same ground. */
const LEVEL = 30;
/** In pixels: so much of a body may be hidden. */
const HIDDEN = 7;
/** In pixels: so near to a place he stops. */
const SLACK = 4;
/** In pixels: so far beside the sign there is room for another one, and so near he would hide him. */
const GUEST = 37;
const HIDES = 26;
/** In pixels a frame; what they stand on moves. */
const STILL = 0.1;

/** They have come to another place, and are to stand beside each other there. */
export function makeRoom(hero: CharacterHero): void {
  hero.isCrowding = true;
}

/**
 * Each can be seen and pressed: who would stand in front of another, or behind him, goes to a place beside
 * him. The one who led stays where he was sent. Nobody loses by it what he has reached.
 */
export function standApart(hero: CharacterHero): void {
  if (!hero.isCrowding) return;
  const { currentWumba: leader, wumbas } = hero.physWorld;
  // Nobody leaves off cheering for it.
  if (wumbas.some(({ shownAnimation }) => shownAnimation === "victory")) return;
  const here = wumbas.filter((one) => one === hero || isWith(one, hero));
  // Nor does who answers.
  const answering = here.filter(({ shownAnimation }) => shownAnimation === "dontknow");
  const [any] = answering;
  const stays = any ? answering : here;
  const first = leader && stays.includes(leader) ? leader : (any ?? hero);
  if (!here.every((one) => isAtRest(one) || (one !== first && isComing(one)))) return;
  for (const one of here) one.isCrowding = false;
  // Who is told to go alone moves nobody else.
  if (first.isOneSelected || !hero.canMouseGoJump) return;
  const away = ({ x }: CharacterHero): number => Math.abs(x - first.x);
  const placed = new Map([[first, first.x]]);
  // Who stands clear of them already need not move.
  for (const one of here.sort((a, b) => away(b) - away(a))) {
    if (one === first) continue;
    const x = placeBeside(one, placed, first);
    placed.set(one, x);
    if (x !== placeOf(one)) {
      one.order({ do: "go", to: new Point(x, heightBeside(one, first)) });
    }
  }
}

/** He may still be on his way there, from higher or lower ground. */
const heightBeside = (one: CharacterHero, first: CharacterHero): number =>
  first.y + first.radius - one.radius;

const placeOf = ({ goPoint, x }: CharacterHero): number => goPoint?.x ?? x;

function isWith(one: CharacterHero, hero: CharacterHero): boolean {
  const isLevel = Math.abs(one.y + one.radius - hero.y - hero.radius) < LEVEL;
  return isLevel && Math.abs(placeOf(one) - hero.x) < STEP && one.canMouseGoJump;
}

const isComing = ({ plan }: CharacterHero): boolean => plan?.task.do === "go" && !!plan.leader;

function isAtRest({ isStanding, myGrounds1: ground, plan }: CharacterHero): boolean {
  const { velocityX, velocityY } = ground ?? { velocityX: 0, velocityY: 0 };
  return isStanding && !plan && Math.hypot(velocityX, velocityY) < STILL;
}

/** Where he hides none of the others, close to the first of them; where there is none, he keeps his. */
function placeBeside(
  one: CharacterHero,
  placed: ReadonlyMap<CharacterHero, number>,
  first: CharacterHero,
): number {
  const room = (other: CharacterHero): number => (bodyOf(one).width + bodyOf(other).width) / 2;
  const others = [...placed];
  const isFree = (x: number): boolean =>
    others.every(([other, place]) => Math.abs(place - x) > room(other) - HIDDEN);
  const goal = placeOf(one);
  if (isFree(goal)) return goal;
  const cost = (x: number): number => (Math.abs(x - first.x) > ROW ? FAR : 0) + Math.abs(x - one.x);
  // Where the ground is narrow they stand closer.
  const places = [0, HIDDEN - 1].flatMap((closer) => {
    const beside = others.flatMap(([other, x]) =>
      [-1, 1].map((side) => x + side * (room(other) - closer)),
    );
    return beside.sort((a, b) => cost(a) - cost(b));
  });
  const isNear = (x: number): boolean => Math.abs(x - goal) < STEP;
  return places.find((x) => isNear(x) && isFree(x) && canStepTo(one, x, first)) ?? goal;
}

/** Not off an edge, a button or an exit, nor to anything that answers a touch. */
function canStepTo(hero: CharacterHero, x: number, first: CharacterHero): boolean {
  const { physWorld: world, radius } = hero;
  const goal = placeOf(hero);
  const side = Math.sign(x - goal);
  const y = heightBeside(hero, first);
  const isLost = (exit: Exit): boolean =>
    exit.canUseIt && exit.isAround(goal, y) && !exit.isAround(x + side * SLACK, y);
  const [before, after] = [goal, x].map((place) => touchedAt(hero, place, y));
  const isSame = before.length === after.length && after.every((one) => before.includes(one));
  return (
    isSame && !world.getInherited(Exit).some(isLost) && isOnSameGround(first, x + side * radius)
  );
}

function touchedAt(hero: CharacterHero, x: number, y: number): PhysicsMovie[] {
  const body = bodyOf(hero);
  body.offset(x - hero.x, y - hero.y);
  return hero.physWorld.physObjs.filter((one) => {
    const answers =
      (one instanceof PhysicsSwitcher && one.autoOn !== 0 && !one.isSpent) ||
      one instanceof PhysicsTrampoline ||
      one.classGeneral === PhysicsDontTouch ||
      (one instanceof Character && !one.isHero && !one.killed);
    // How far somebody shoots is a part of his clip, not of his picture.
    const picture = one instanceof Character ? one.myMC.in_mc : one.myMC;
    return answers && one.visible && picture.getBounds(one.parent).intersects(body);
  });
}

/** Nobody hides a friend who has come to the sign before him, or comes along to these places. */
export function placeAtExit(
  hero: CharacterHero,
  exit: Exit,
  x: number,
  taken: readonly number[] = [],
): number {
  const guests = hero.physWorld.wumbas.filter((one) => one.isHome).map((one) => one.x);
  const others = [...guests, ...taken];
  const isFree = (place: number): boolean =>
    others.every((one) => Math.abs(one - place) > HIDES) &&
    // Who comes along may still have a ladder before him.
    (taken.length > 0
      ? hero.wayTo({ x: place, y: exit.y - 1 }).isThere
      : canGetTo(hero, place, exit.y));
  const side = Math.sign(hero.x - exit.x);
  const places = [x, exit.x + side * GUEST, exit.x, exit.x - side * GUEST];
  return others.length > 0 ? (places.find(isFree) ?? x) : x;
}
