import { Point } from "zovir/geom";
import type { Exit } from "../elements/Exit";
import { MyFunc } from "../framework/MyFunc";
import type { Hindrance } from "../guide/Way";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import type { Jump, Task } from "./Plan";
import { say } from "./refusal";
import { placeAtExit } from "./room";
import { WUMBA_BIG } from "./traits";
import { canGetTo, HIGHEST, survivesJump } from "./ways";

/* Whoever has a ring does it, each in his own way. */

/** In pixels, over the floor: so high he has it at hand, and from there on he jumps for it. */
const HANDS = 62;
const UP: Jump = { kx: 0, vx: 0, vy: -1 };
const WHY: Readonly<Record<Hindrance, string>> = {
  "": "",
  far: "#far3",
  high: "#tooHigh3",
  heavy: "#tooHeavy3",
  water: "#far3",
  friend: "#friend3",
};

/** He, and who else has a ring. */
function allWith(hero: CharacterHero): CharacterHero[] {
  const { party } = hero.physWorld;
  return [hero, ...party.members.filter((one) => one !== hero && one.Visible)];
}

export const canMoveTogether = (hero: CharacterHero): boolean =>
  hero.isSelected && !hero.isClimbing && allWith(hero).length > 1;

export function goTogether(hero: CharacterHero, to: Point | null, exit?: Exit): void {
  hero.say("move");
  const taken: number[] = [];
  for (const one of allWith(hero)) {
    if (!to) {
      one.end();
      continue;
    }
    const x = exit ? placeAtExit(one, exit, to.x, taken) : to.x;
    taken.push(x);
    const hindrance = send(one, new Point(x, to.y), hero);
    if (hindrance) say(one, WHY[hindrance]);
  }
}

/** Who cannot get there goes as near as he can. */
function send(
  one: CharacterHero,
  place: Point,
  leader: CharacterHero,
  taskAt = (to: Point): Task => ({ do: "go", to }),
): Hindrance {
  const way = one.wayTo(place);
  const { climbLadder: ladder } = one;
  if (ladder && !way.isThere) one.jumpOffLadderQuick(place.x > ladder.centerX);
  const to = new Point(way.end.x, way.end.soles - one.radius);
  one.send(way, way.isThere ? taskAt(to) : { do: "go", to }, leader);
  return way.hindrance;
}

/** Whoever gets there first presses it. */
export function useTogether(hero: CharacterHero, element: PhysicsMovie): void {
  const { bottom } = element.myMC.getBounds(element.parent);
  const foot = new Point(element.getCenterGraphicsX(), bottom - 1);
  const { end, isThere } = hero.wayTo(foot);
  const high = isThere ? end.soles - bottom : 0;
  const taskAt = (to: Point): Task => {
    const use = { do: "use", to, element } as const;
    return high > HANDS ? { do: "jump", to, jump: UP, onTo: use } : use;
  };
  const all = allWith(hero);
  const reasons = all.map((one) =>
    high > HANDS + HIGHEST ? "high" : send(one, foot, hero, taskAt),
  );
  // One is enough.
  if (reasons.includes("")) return;
  for (const [i, one] of all.entries()) one.moods.refuse(WHY[reasons[i]]);
}

/** The others come to where he jumps, and jump after him. `from`: he has to go there first. */
export function jumpTogether(hero: CharacterHero, jump: Jump, from = hero.x): void {
  hero.say("move");
  for (const one of allWith(hero)) {
    const side = one.x > hero.x ? 1 : -1;
    const runUp = one.classS === WUMBA_BIG ? 15 : 5;
    const beside = jump.vx === 0 ? side * (10 + MyFunc.random(10)) : -runUp * jump.vx;
    const x = one === hero ? from : from + beside;
    const isNear = canGetTo(one, x, hero.y + hero.radius);
    const place = isNear ? x : one.x;
    if (one.isFlying || one.isClimbing) continue;
    // From there he may come down in the water.
    if (survivesJump(one, jump.vx, place)) {
      one.order({ do: "jump", to: new Point(place, one.y), jump }, hero);
    } else one.moods.refuse();
  }
}
