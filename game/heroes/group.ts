import { Point } from "zovir/geom";
import { Exit } from "../elements/Exit";
import { MyFunc } from "../framework/MyFunc";
import type { CharacterHero } from "./CharacterHero";
import { followsOnLadder } from "./climbing";
import type { Jump } from "./Plan";
import { placeAtExit } from "./room";
import { findWay, findWayOnLadder, sendTo } from "./sending";
import { WUMBA_BIG } from "./traits";
import { canBoard, canGetTo, floorOf, isOnOtherFloor, survivesJump } from "./ways";

/** In pixels: so far apart three friends stand. */
const BESIDE = 60;

export function canMoveTogether(hero: CharacterHero): boolean {
  return hero.isSelected && !hero.isClimbing && othersOf(hero).length > 0;
}

export const othersOf = (hero: CharacterHero): CharacterHero[] =>
  hero.physWorld.party.members.filter((one) => one !== hero && one.Visible && !one.isAsleep);

/** He can get to his friend, or to where that one goes. Who is in the air will see when he is down. */
function canJoin(one: CharacterHero, hero: CharacterHero, x: number): boolean {
  const soles = hero.isFlying ? Number.NaN : hero.y + hero.radius;
  return one.isFlying || canGetTo(one, hero.x, soles) || canGetTo(one, x) || canBoard(one, x);
}

/** He need not come back to where they will stand beside him. */
function isBehind(one: CharacterHero, hero: CharacterHero, point: Point): boolean {
  const isBeyond = (point.x - one.x) * (point.x - hero.x) < 0;
  return isBeyond && one.isComeTo(point, BESIDE) && !isOnOtherFloor(one, point);
}

/** Also where the ground before it was tapped. */
function exitAround(hero: CharacterHero, point: Point): Exit | undefined {
  const soles = floorOf(hero, point)?.soles ?? point.y;
  const isAt = ({ y }: Exit): boolean => Math.abs(soles - y) < BESIDE;
  const exits = hero.physWorld.getInherited(Exit);
  return exits.find((one) => one.canUseIt && isAt(one) && one.isAround(point.x, one.y - 1));
}

/** Who goes with him comes, too, and each of them finds his own way there. */
export function goTogether(hero: CharacterHero, point: Point | null): void {
  const others = canMoveTogether(hero) ? othersOf(hero) : [];
  const exit = point && exitAround(hero, point);
  const taken = point ? [point.x] : [];
  for (const other of others) {
    if (!point || isBehind(other, hero, point)) {
      other.end();
      continue;
    }
    const x = exit ? placeAtExit(other, exit, point.x, taken) : point.x;
    const place = new Point(x, point.y);
    taken.push(x);
    if (findWayOnLadder(other, place)) continue;
    const { plan } = other;
    if (other.isClimbing && plan?.task.do === "climb") {
      other.order({ ...plan.task, onTo: { do: "go", to: place } }, hero);
    } else if (canJoin(other, hero, point.x)) sendTo(other, place, hero);
    else if (!findWay(other, place, hero)) other.moods.refuse();
  }
  if (point) sendTo(hero, point, others.length > 0 ? hero : null);
  else hero.end();
}

/** The others come to where he jumps, and jump after him. `from`: he has to go there first. */
export function jumpTogether(hero: CharacterHero, jump: Jump, from = hero.x): void {
  for (const other of othersOf(hero)) {
    // Nobody comes back from the air, or down from another floor, to jump here.
    if (other.isClimbing || other.isFlying || followsOnLadder(other, hero)) continue;
    const side = other.x > hero.x ? 1 : -1;
    const runUp = other.classS === WUMBA_BIG ? 15 : 5;
    const beside = jump.vx === 0 ? side * (10 + MyFunc.random(10)) : -runUp * jump.vx;
    const x = from + (canGetTo(other, from + beside) ? beside : 0);
    // From there he may come down in the water.
    if (!survivesJump(other, jump.vx, x)) other.moods.refuse();
    else if (canGetTo(other, x, hero.y + hero.radius)) {
      other.order({ do: "jump", to: new Point(x, hero.y), jump }, hero);
    } else other.moods.refuse();
  }
  hero.order({ do: "jump", to: new Point(from, hero.y), jump }, hero);
}

/** One try shows them whether they get up there. */
export function jumpFor(hero: CharacterHero, place: Point): void {
  for (const { plan } of [hero, ...othersOf(hero)]) {
    if (plan?.task.do === "jump") plan.goal = place;
  }
}

/** From where they come down. */
export function goOnAfterJump(hero: CharacterHero, place: Point): void {
  const onTo = { do: "go", to: place } as const;
  for (const one of [hero, ...othersOf(hero)]) {
    const { task } = one.plan ?? {};
    if (one.isFlying) one.order(onTo, hero);
    else if (task?.do === "jump") one.order({ ...task, onTo }, hero);
  }
}
