import type { Shape } from "./Shape";

/** One point in which two shapes touch. The record is used again: read it, keep nothing of it. */
export interface ContactPoint {
  shape1: Shape;
  shape2: Shape;
  x: number;
  y: number;
  /** Of the second shape, seen from the first, in this point and before the impact. */
  velocityX: number;
  velocityY: number;
  /** From the first shape to the second. */
  normalX: number;
  normalY: number;
  /** Below 0 when the shapes overlap. */
  separation: number;
  friction: number;
  restitution: number;
}

/** Hears of every point at its beginning, in each step while a body is awake, and at its end. */
export interface ContactListener {
  add(point: ContactPoint): void;
  persist(point: ContactPoint): void;
  remove(point: ContactPoint): void;
}
