import { Point } from "zovir/geom";
import { MyFunc } from "../framework/MyFunc";
import type { CharacterHero } from "./CharacterHero";
import { othersOf } from "./group";
import { isAtBorder, isOnSameGround } from "./ways";

/** In pixels. Three heroes still fit into an exit. */
const ROOM = 28;
/** Farther than that nobody steps aside for another. */
const ASIDE = 1.25 * ROOM;
/** In pixels: soles so near are on the same ground. */
const STEP = 30;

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
