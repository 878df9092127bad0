import { Point } from "zovir/geom";
import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import { SCALE } from "../physics/GameSettings";
import type { CharacterHero } from "./CharacterHero";
import type { Task } from "./Plan";
import { canGetTo, FARTHEST, floorAt, floorOf, HIGHEST, isDeadlyPlace, nearnessTo } from "./ways";

/** In pixels: so far before its middle he jumps. */
export const RUN_UP = 60;
/** In pixels, from his soles. */
const LEVEL = 40;
/** In pixels: so far and so high it throws him. */
const THROWS = { aside: 130, up: 265 };

/** Onto a springboard, in the direction of the place: to where no jump leads it throws him. */
export function springTo(hero: CharacterHero, place: Point): Task | null {
  // What hangs there is reached from the floor below it.
  const floor = floorOf(hero, place) ?? floorOf(hero, { x: place.x, y: place.y + HIGHEST });
  const soles = hero.y + hero.radius;
  if (!floor || soles - floor.soles < HIGHEST || isDeadlyPlace(hero, place)) return null;
  for (const spring of hero.physWorld.getInherited(PhysicsTrampoline)) {
    const side = Math.sign(place.x - spring.x);
    const from = spring.x - side * RUN_UP;
    const aside = Math.min(Math.abs(place.x - spring.x), THROWS.aside);
    // From where he comes down he may walk on.
    const x = spring.x + side * aside;
    const landing = floorAt(hero, x, floor.soles, LEVEL);
    const leads =
      spring.y - floor.soles < THROWS.up &&
      landing !== null &&
      nearnessTo(hero, floor, { x, soles: landing.y * SCALE }) > 0;
    const isAtHand = spring.isOn !== 0 && Math.abs(spring.y - soles) < LEVEL;
    if (!isAtHand || !leads || !canGetTo(hero, from, spring.y)) continue;
    const jump = { kx: 0, vx: (spring.x - from) / FARTHEST, vy: -1 };
    const onTo = { do: "go", to: place.clone(), isDetour: true } as const;
    return { do: "jump", to: new Point(from, hero.y), jump, onTo };
  }
  return null;
}
