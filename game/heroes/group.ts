import { Point } from "zovir/geom";
import { MyFunc } from "../framework/MyFunc";
import type { CharacterHero } from "./CharacterHero";
import { followsOnLadder } from "./climbing";
import type { Jump } from "./Plan";
import { WUMBA_BIG } from "./traits";
import { canGetTo, isAtBorder, isOnSameGround } from "./ways";

/** In pixels. Three heroes still fit into an exit. */
const ROOM = 28;
/** Farther than that nobody steps aside for another. */
const ASIDE = 1.25 * ROOM;
/** In pixels: soles so near are on the same ground. */
const STEP = 30;

export function canMoveTogether(hero: CharacterHero): boolean {
  const others = hero.myDynamicGroup?.arr.length ?? 0;
  return hero.isSelected && !hero.isOneSelected && !hero.isClimbing && others > 1;
}

const othersOf = (hero: CharacterHero): CharacterHero[] =>
  hero.myDynamicGroup?.arr.filter((one) => one !== hero && one.Visible && !one.isAsleep) ?? [];

/** He can get to his friend, or to where that one goes. Who is in the air will see when he is down. */
function canJoin(one: CharacterHero, hero: CharacterHero, x: number): boolean {
  const soles = hero.isFlying ? Number.NaN : hero.y + hero.radius;
  return one.isFlying || canGetTo(one, hero.x, soles) || canGetTo(one, x);
}

export function goTogether(hero: CharacterHero, point: Point | null): void {
  for (const other of othersOf(hero)) {
    if (!point) {
      other.end();
      continue;
    }
    const { plan } = other;
    // Who is beyond the point already need not come back to it.
    const isBeyond = (point.x - other.x) * (point.x - hero.x) < 0;
    if (isBeyond) continue;
    const isOnLadder = other.isClimbing || followsOnLadder(other, hero);
    if (isOnLadder && plan?.task.do === "climb") {
      other.order({ ...plan.task, onTo: { do: "go", to: point.clone() } }, hero);
    } else if (canJoin(other, hero, point.x)) {
      other.order({ do: "go", to: point.clone() }, hero);
    } else if (other.isStanding) other.showAnimation("dontknow");
  }
  if (point) hero.order({ do: "go", to: point }, hero);
  else hero.end();
}

/** The others come to where he jumps, and jump after him. */
export function jumpTogether(hero: CharacterHero, jump: Jump, from: number): void {
  for (const other of othersOf(hero)) {
    if (other.isClimbing || followsOnLadder(other, hero)) continue;
    const side = other.x > hero.x ? 1 : -1;
    const runUp = other.classS === WUMBA_BIG ? 15 : 5;
    const x = from + (jump.vx === 0 ? side * (10 + MyFunc.random(10)) : -runUp * jump.vx);
    if (canJoin(other, hero, x)) other.order({ do: "jump", to: new Point(x, hero.y), jump }, hero);
  }
  hero.order({ do: "jump", to: new Point(from, hero.y), jump }, hero);
}

/**
 * Who came along stands beside the one who led, one on each side: each can be seen and pressed. At the
 * level's border both stand on his other side.
 */
export function makeRoom(hero: CharacterHero): void {
  if (hero.isOneSelected) return;
  const others = othersOf(hero).filter((one) => isWith(one, hero));
  const [left, right] = others.sort((a, b) => placeOf(a) - placeOf(b));
  const border = [-1, 1].find((side) => isAtBorder(hero, side)) ?? 0;
  if (right && border !== 0) {
    const [near, far] = border < 0 ? [left, right] : [right, left];
    stepAside(near, hero, -border);
    stepAside(far, hero, -border, 2);
  } else if (right) {
    stepAside(left, hero, -1);
    stepAside(right, hero, 1);
  } else if (left) stepAside(left, hero, -border || (left.x < hero.x ? -1 : 1));
}

const placeOf = ({ goPoint, x }: CharacterHero): number => goPoint?.x ?? x;

const comesWith = ({ plan }: CharacterHero, hero: CharacterHero): boolean =>
  plan?.task.do === "go" && plan.leader === hero;

/** Still on the way with him, or in the same place. */
function isWith(one: CharacterHero, hero: CharacterHero): boolean {
  const isLevel = Math.abs(one.y + one.radius - hero.y - hero.radius) < STEP;
  const isHere = comesWith(one, hero) || Math.abs(placeOf(one) - hero.x) < 2 * ROOM;
  return isLevel && isHere && one.isGoState && !one.gainExit;
}

/** `place`: 2 is beyond another friend. */
function stepAside(other: CharacterHero, hero: CharacterHero, side: number, place = 1): void {
  const isComing = comesWith(other, hero);
  // Who has orders of his own is left alone.
  const isFine = other.plan ? !isComing : (other.x - hero.x) * side > (place - 0.5) * ROOM;
  const x = hero.x + side * (place * ROOM + MyFunc.random(ASIDE - ROOM));
  // Nobody steps off an edge for that.
  if (!isFine && isOnSameGround(other, x + side * other.radius))
    other.order({ do: "go", to: new Point(x, (isComing && other.goPoint?.y) || hero.y) });
}
