import { Point } from "zovir/geom";
import { CharacterOther } from "../creatures/CharacterOther";
import { Fountain } from "../elements/Fountain";
import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import { SCALE } from "../physics/GameSettings";
import type { CharacterHero } from "./CharacterHero";
import type { Task } from "./Plan";
import { canGetTo, FARTHEST, floorAt, floorOf, HIGHEST, isDeadlyPlace, nearnessTo } from "./ways";

/** In pixels: so far before its middle he jumps. */
export const RUN_UP = 60;
/** In pixels, from his soles. */
const LEVEL = 40;
/** In pixels: so far somebody catches friends. */
const ARMS = 40;
/** In pixels: so far and so high they throw him. */
const THROWS = { aside: 130, up: 265, jet: 215 };

/** That he can use, and how it would take him to that side. */
interface Spring {
  readonly at: PhysicsTrampoline | Fountain;
  readonly side: number;
  readonly from: number;
  readonly up: number;
}

function springsTo({ physWorld: world }: CharacterHero, { x }: Point): Spring[] {
  const boards = world.getInherited(PhysicsTrampoline).filter(({ isOn }) => isOn !== 0);
  // A geyser lifts whoever comes to it, always to the same side.
  const jets = world.getInherited(Fountain).filter((at) => (x - at.x) * at.scaleX > 0);
  return [
    ...boards.map((at) => {
      const side = Math.sign(x - at.x);
      return { at, side, from: at.x - side * RUN_UP, up: THROWS.up };
    }),
    ...jets.map((at) => ({ at, side: Math.sign(at.scaleX), from: at.x, up: THROWS.jet })),
  ];
}

/** Nobody lets himself be thrown into the arms of somebody who waits up there. */
function isGuarded({ physWorld: world }: CharacterHero, from: number, to: number, soles: number) {
  const [left, right] = [Math.min(from, to) - ARMS, Math.max(from, to) + ARMS];
  return world.getInherited(CharacterOther).some((one) => {
    const isThere = one.x > left && one.x < right && Math.abs(one.y - soles) < 2 * LEVEL;
    return isThere && !one.killed && one.heKills !== 0;
  });
}

/** Onto a springboard, in the direction of the place: to where no jump leads it throws him. */
export function springTo(hero: CharacterHero, place: Point): Task | null {
  // What hangs there is reached from the floor below it, if need be by a tower.
  const floorUnder = (jumps: number): ReturnType<typeof floorOf> =>
    floorOf(hero, { x: place.x, y: place.y + jumps * HIGHEST });
  const floor = floorUnder(0) ?? floorUnder(1) ?? floorUnder(2);
  const soles = hero.y + hero.radius;
  if (!floor || soles - floor.soles < HIGHEST || isDeadlyPlace(hero, place)) return null;
  for (const { at, side, from, up } of springsTo(hero, place)) {
    const aside = Math.min(Math.abs(place.x - at.x), THROWS.aside);
    // From where he comes down he may walk on.
    const x = at.x + side * aside;
    const landing = floorAt(hero, x, floor.soles, LEVEL);
    const leads =
      at.y - floor.soles < up &&
      landing !== null &&
      nearnessTo(hero, floor, { x, soles: landing.y * SCALE }) > 0;
    const isAtHand = Math.abs(at.y - soles) < LEVEL;
    if (!isAtHand || !leads || !canGetTo(hero, from, at.y)) continue;
    if (isGuarded(hero, x, place.x, floor.soles)) continue;
    const jump = { kx: 0, vx: (at.x - from) / FARTHEST, vy: -1 };
    const onTo = { do: "go", to: place.clone(), isDetour: true } as const;
    return { do: "jump", to: new Point(from, hero.y), jump, onTo };
  }
  return null;
}
