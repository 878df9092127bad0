import { leap } from "../guide/legs";
import { terrainFor } from "../guide/route";
import type { CharacterHero } from "./CharacterHero";

/* What one asks about the ground around a hero: the guide knows it. */

/** In pixels: soles so near are on the same level. */
const LEVEL = 24;

/** Whether he gets there by himself, and without a ladder; on that level, if one is given. */
export function canGetTo(hero: CharacterHero, x: number, soles = hero.y + hero.radius): boolean {
  const { isThere, end, legs } = hero.wayTo({ x, y: soles - 1 });
  const isOnFoot = legs.every((leg) => leg.do !== "climb");
  return isThere && isOnFoot && Math.abs(end.soles - soles) < LEVEL;
}

/** `share`: of his farthest jump, below 0 to the left. */
export const survivesJump = (hero: CharacterHero, share: number, x = hero.x): boolean =>
  leap(hero, terrainFor(hero), { x, y: hero.y }, share, true) !== null;
