import { Point } from "zovir/geom";
import { Thought } from "../elements/Thought";
import { MyFunc } from "../framework/MyFunc";
import { dangerAt, guardOf } from "../guide/route";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { FARTHEST, HIGHEST } from "../physics/rising";
import type { CharacterHero } from "./CharacterHero";
import type { Jump, Use } from "./Plan";
import { placesAt } from "./room";
import { WUMBA_BIG } from "./traits";
import { canGetTo, survivesJump } from "./ways";

/* What those are told who have a ring: each of them does it in his own way. */

/** In pixels, over the floor: so high he has it at hand, and from there on he jumps for it. */
const HANDS = 62;
/** In pixels, to each side: so near he is under it. */
const REACH = 24;
/** Of the height of what lies there: who presses higher up wants to get on it. */
const TOP = 0.35;
/** In pixels: so far before its middle he jumps onto a springboard. */
const RUN_UP = 60;
const UP: Jump = { vx: 0, vy: -1 };
/** Of his farthest jump: he takes the first that leads to land. */
const JUMPS = [1, 0.7, 0.4, 0];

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
  if (!to) for (const one of all) one.end();
  else if (whom) for (const one of all) one.order({ do: "go", to, whom }, hero);
  else {
    const { foot = to, first = hero, why } = loadAt(all, to) ?? below(all, to) ?? {};
    lineUp(hero, first, foot);
    if (why) Thought.say(hero, why);
    else if (foot !== to) first.order({ do: "go", to }, hero);
  }
}

/** Where they go for what is pressed there, who stands next to it, and why he does not get it. */
interface Aim {
  readonly foot: Point;
  readonly first: CharacterHero;
  readonly why?: string;
}

/** What lies there one pushes, and the others stand behind him. Who presses its top wants to get on it. */
function loadAt(all: readonly CharacterHero[], { x, y }: Point): Aim | null {
  const load = all[0].physWorld.physObjs.find((one) => {
    const isLoad = one.pushable && one.standable && one.myMass > 0;
    return isLoad && one.box.contains(x, y) && y > one.box.top + TOP * one.box.height;
  });
  if (!load || all.some(({ grounds }) => grounds.has(load))) return null;
  const pusher = all.find((one) => one.canPush(load));
  const first = pusher ?? all[0];
  const { left, right, bottom } = load.box;
  const foot = new Point(first.x < x ? left - first.radius : right + first.radius, bottom - 1);
  const { end, isThere } = first.wayTo(foot);
  if (!isThere || Math.abs(end.soles - bottom) > REACH) return null;
  return { foot, first, why: pusher ? "" : "#tooHeavy3" };
}

/** Under what hangs too high for all of them. */
function below(all: readonly CharacterHero[], to: Point): Aim | null {
  const first = tallestOf(all);
  const { end, hindrance: why } = first.wayTo(to);
  if (why !== "#tooHigh3" || Math.abs(end.x - to.x) > REACH || guardOf(first, to)) return null;
  return { foot: new Point(end.x, end.soles - 1), first, why };
}

/** Slim, if he comes along: he can throw Mini up from there. */
const tallestOf = (all: readonly CharacterHero[]): CharacterHero =>
  all.reduce((best, one) => (one.traits.height > best.traits.height ? one : best));

/** The first one goes right there, the others beside him. */
function lineUp(hero: CharacterHero, first: CharacterHero, to: Point): void {
  const others = allWith(hero).filter((one) => one !== first);
  const { end, isThere } = first.wayTo(to);
  // On the same floor as he.
  const y = isThere ? end.soles - 1 : to.y;
  for (const [one, x] of placesAt([first, ...others], to)) {
    one.order({ do: "go", to: new Point(x, y) }, hero);
  }
}

/** He goes to it and presses it: from beside what is solid, not from its top. */
export function useOf(element: PhysicsMovie, { radius, x }: CharacterHero): Use {
  const { left, right, bottom } = element.handle.getBounds(element.parent);
  const isSolid = element.canBeThrown !== 0 && element.standable && !element.machine;
  const beside = x < left ? left - radius : right + radius;
  return { do: "use", to: new Point(isSolid ? beside : (left + right) / 2, bottom - 1), element };
}

/** Whoever gets there first presses it; the others need not say why they don't. */
export function useTogether(hero: CharacterHero, element: PhysicsMovie): void {
  const all = allWith(hero).map((one) => {
    const use = useOf(element, one);
    const { to } = use;
    const way = one.wayTo(to);
    const isUnder = way.isThere && Math.abs(way.end.x - to.x) < REACH;
    return { one, use, way, high: isUnder ? way.end.soles - to.y : Number.POSITIVE_INFINITY };
  });
  const able = all.filter(({ high }) => high < HANDS + HIGHEST);
  for (const { one, use, way, high } of able) {
    const jump = { do: "jump", to: use.to, jump: UP, onTo: use } as const;
    one.order(high < HANDS ? use : jump, hero, way);
  }
  if (able.length > 0) return;
  const why = all.some(({ high }) => high < Number.POSITIVE_INFINITY) ? "#tooHigh3" : "#far3";
  if (all.some(({ way }) => way.isThere)) Thought.say(hero, why);
  // Under it a tower may get there.
  lineUp(hero, tallestOf(allWith(hero)), useOf(element, hero).to);
}

/** All of them go right to it, and lean on it if it is in their way. */
export function visitTogether(hero: CharacterHero, { x, y }: PhysicsMovie): void {
  const to = new Point(x, y - 1);
  for (const one of allWith(hero)) {
    const way = one.wayTo(to, true);
    const { end, legs } = way;
    const leg = { do: "walk", from: end, to: { x, soles: end.soles } } as const;
    const task = { do: "go", to, boards: true } as const;
    one.order(task, hero, way.isThere ? { ...way, legs: [...legs, leg] } : way);
  }
}

/** They jump onto it, from where they stand or from nearer by. */
export function mountTogether(hero: CharacterHero, { x, y }: PhysicsMovie): void {
  for (const one of allWith(hero)) {
    const way = x - one.x;
    const isNear = Math.abs(way) < FARTHEST && canGetTo(one, x, y);
    const to = isNear ? new Point(one.x, one.y) : new Point(x - Math.sign(way) * RUN_UP, y - 1);
    one.order({ do: "jump", to, jump: { ...UP, vx: (x - to.x) / FARTHEST } }, hero);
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
