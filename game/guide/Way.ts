import type { Ladder } from "../elements/Ladder";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { Floor, Spot } from "./floors";

/** Where somebody stands, in pixels: his middle, and what is under his soles. */
export interface Place {
  readonly x: number;
  readonly soles: number;
}

/** Somewhere on a floor. */
export interface Stop {
  readonly floor: Floor;
  readonly at: Spot;
}

/** From one floor to another, by something that every friend can do. */
export type Leg =
  /** On foot, also down over an edge. */
  | { readonly do: "walk"; readonly from: Place; readonly to: Place }
  /** `share`: of his farthest jump, below 0 to the left. */
  | { readonly do: "jump"; readonly from: Place; readonly to: Place; readonly share: number }
  | { readonly do: "climb"; readonly from: Place; readonly to: Place; readonly ladder: Ladder };

/** Why a way ends before the place: what the friend then says, or of whom he thinks. */
export type Hindrance =
  "" | "#far3" | "#tooHigh3" | "#tooLow8" | "#tooHeavy3" | "#friend3" | PhysicsMovie;

/** How a friend gets to a place by himself, or as near as he can: no machine and no animal is part of it. */
export interface Way {
  /** One after the other; from the last one he walks to `end`. */
  readonly legs: readonly Leg[];
  readonly end: Place;
  readonly isThere: boolean;
  readonly hindrance: Hindrance;
  /** On which he stands then. */
  readonly ground?: PhysicsMovie;
}
