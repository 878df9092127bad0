import { Point } from "zovir/geom";
import { Character } from "../creatures/Character";
import { Thought } from "../elements/Thought";
import { MyFunc } from "../framework/MyFunc";
import { FARTHEST, HIGHEST } from "../guide/legs";
import { dangerAt, findWay } from "../guide/route";
import type { Hindrance } from "../guide/Way";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import type { Jump, Task, Use } from "./Plan";
import { placesAt } from "./room";
import { WUMBA_BIG } from "./traits";
import { canGetTo, survivesJump } from "./ways";

/* Whoever has a ring does it, each in his own way. */

/** In pixels, over the floor: so high he has it at hand, and from there on he jumps for it. */
const HANDS = 62;
/** In pixels, to each side. */
const REACH = 24;
/** Of its height. */
const TOP = 0.35;
/** In pixels: so far before its middle he jumps onto a springboard. */
const RUN_UP = 60;
const UP: Jump = { vx: 0, vy: -1 };
/** Of his farthest, the first that leads to land. */
const JUMPS = [1, 0.7, 0.4, 0];
const WHY: Readonly<Record<Hindrance & string, string>> = {
  "": "",
  far: "#far3",
  high: "#tooHigh3",
  heavy: "#tooHeavy3",
  friend: "#friend3",
};

/** The hero, and who else has a ring if the hero leads them. */
function allWith(hero: CharacterHero): CharacterHero[] {
  const { isSelected, physWorld } = hero;
  const others = physWorld.party.members.filter((one) => one !== hero && one.Visible);
  return isSelected ? [hero, ...others] : [hero];
}

export function goTogether(hero: CharacterHero, to: Point | null): void {
  hero.say("move");
  const all = allWith(hero);
  const whom = to ? dangerAt(hero, to) : undefined;
  const foot = to && footOfLoad(all, to);
  if (!to) for (const one of all) one.end();
  else if (whom) {
    for (const one of all) send(one, to, hero, { do: "go", to }, findWay(one, to, { whom }));
  } else {
    for (const [one, x] of placesAt(all, foot ?? to)) send(one, new Point(x, (foot ?? to).y), hero);
    if (foot) Thought.say(hero, WHY.heavy);
  }
}

/** Beside what only a stronger friend pushes. Who presses its top wants to stand there, else it is to be moved. */
function footOfLoad(all: readonly CharacterHero[], { x, y }: Point): Point | null {
  const [{ physWorld, radius, x: from }] = all;
  const load = physWorld.physObjs.find((one) => {
    const isLoad = one.pushable && one.standable && !(one instanceof Character);
    if (!isLoad || !one.box.contains(x, y) || y < one.box.top + TOP * one.box.height) return false;
    const isTooHeavy = all.every((friend) => !friend.canPush(one) && !friend.grounds.has(one));
    return isTooHeavy && physWorld.wumbas.some(({ traits }) => one.myMass < traits.maxPushMass);
  });
  if (!load) return null;
  const { left, right, bottom } = load.box;
  const foot = new Point(from < x ? left - radius : right + radius, bottom - 1);
  return all[0].wayTo(foot).isThere ? foot : null;
}

/** Who cannot get there says why, before he goes as near as he can. */
function send(
  one: CharacterHero,
  to: Point,
  leader: CharacterHero,
  task: Task = { do: "go", to },
  way = one.wayTo(to),
): void {
  const { hindrance: why, isThere } = way;
  const isSomebody = typeof why === "object";
  if (!isThere && why) Thought.say(one, isSomebody ? "" : WHY[why], isSomebody ? why.classS : "");
  one.order(task, leader, way);
}

/** He goes to it and presses it. */
export function useOf(element: PhysicsMovie): Use {
  const { left, right, bottom } = element.handle.getBounds(element.parent);
  return { do: "use", to: new Point((left + right) / 2, bottom - 1), element };
}

/** Whoever gets there first presses it; the others need not say why they don't. */
export function useTogether(hero: CharacterHero, element: PhysicsMovie): void {
  const use = useOf(element);
  const { to } = use;
  const all = allWith(hero).map((one) => {
    const way = one.wayTo(to);
    const isUnder = way.isThere && Math.abs(way.end.x - to.x) < REACH;
    return { one, way, high: isUnder ? way.end.soles - to.y : Number.POSITIVE_INFINITY };
  });
  const able = all.filter(({ high }) => high < HANDS + HIGHEST);
  for (const { one, way, high } of able) {
    send(one, to, hero, high < HANDS ? use : { do: "jump", to, jump: UP, onTo: use }, way);
  }
  if (able.length > 0) return;
  for (const { one, way, high } of all) {
    if (way.isThere) Thought.say(one, high < Number.POSITIVE_INFINITY ? WHY.high : WHY.far);
  }
  // Under it a tower may get there.
  for (const [one, x] of placesAt(allWith(hero), to)) send(one, new Point(x, to.y), hero);
}

/** All of them go right to it, and lean on it if it is in their way. */
export function visitTogether(hero: CharacterHero, { x, y }: PhysicsMovie): void {
  const to = new Point(x, y - 1);
  for (const one of allWith(hero)) {
    const way = one.wayTo(to, true);
    const { end, legs } = way;
    const leg = { do: "walk", from: end, to: { x, soles: end.soles } } as const;
    const task = { do: "go", to, boards: true } as const;
    send(one, to, hero, task, way.isThere ? { ...way, legs: [...legs, leg] } : way);
  }
}

/** They jump onto it, from where they stand or from nearer by. */
export function mountTogether(hero: CharacterHero, { x, y }: PhysicsMovie): void {
  for (const one of allWith(hero)) {
    const way = x - one.x;
    const isNear = Math.abs(way) < FARTHEST && canGetTo(one, x, y);
    const to = isNear ? new Point(one.x, one.y) : new Point(x - Math.sign(way) * RUN_UP, y - 1);
    send(one, to, hero, { do: "jump", to, jump: { ...UP, vx: (x - to.x) / FARTHEST } });
  }
}

/** The others come to where he jumps, and jump after him. */
export function jumpTogether(hero: CharacterHero, jump: Jump): void {
  hero.say("move");
  for (const one of allWith(hero)) {
    if (one.isFlying || one.isClimbing) continue;
    const side = one.x > hero.x ? 1 : -1;
    const runUp = one.classS === WUMBA_BIG ? 15 : 5;
    const beside = jump.vx === 0 ? side * (10 + MyFunc.random(10)) : -runUp * jump.vx;
    const isNear = one !== hero && canGetTo(one, hero.x + beside, hero.y + hero.radius);
    const to = new Point(isNear ? hero.x + beside : one.x, one.y);
    // From there he may come down in the water, or against somebody whom he had better not touch.
    const share = JUMPS.find((part) => survivesJump(one, part * jump.vx, to.x));
    if (share === undefined) one.moods.refuse();
    else one.order({ do: "jump", to, jump: { ...jump, vx: share * jump.vx } }, hero);
  }
}
