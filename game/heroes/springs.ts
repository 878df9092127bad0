import type { Point } from "zovir/geom";
import type { CharacterHero } from "./CharacterHero";
import type { Task } from "./Plan";

/** In pixels: so far before its middle he jumps. */
export const RUN_UP = 60;

/** Springboards are the player's to think of. */
export const springTo = (_hero: CharacterHero, _place: Point): Task | null => null;
