/** How a part differs from the way it was drawn. */
export interface Change {
  /** In the space of the part above it. */
  readonly x?: number;
  readonly y?: number;
  /** Degrees around its pivot, clockwise. */
  readonly turn?: number;
  /** Of its own drawing; the parts that hang on it keep their shape, and move along. */
  readonly scaleX?: number;
  readonly scaleY?: number;
  readonly alpha?: number;
  readonly shown?: boolean;
}

/** Changes by the id of the part; parts that are not named stay as they are. */
export type Pose = Readonly<Record<string, Change>>;

/** A pose for each frame; frames count from 1. */
export type Motion = (frame: number) => Pose;

const SUMS = ["x", "y", "turn"] as const;
const PRODUCTS = ["scaleX", "scaleY", "alpha"] as const;

/** The changes of all poses one upon the other; the last word on what is shown counts. */
export function join(poses: readonly Pose[]): Pose {
  const result: Record<string, Change> = {};
  for (const pose of poses) {
    for (const [id, change] of Object.entries(pose)) result[id] = joinChanges(result[id], change);
  }
  return result;
}

function joinChanges(first: Change | undefined, second: Change): Change {
  if (first === undefined) return second;
  const result: { -readonly [K in keyof Change]: Change[K] } = {};
  for (const key of SUMS) result[key] = (first[key] ?? 0) + (second[key] ?? 0);
  for (const key of PRODUCTS) result[key] = (first[key] ?? 1) * (second[key] ?? 1);
  result.shown = second.shown ?? first.shown;
  return result;
}

/** So much of the way from one pose to another; beyond both where the share is. */
export function blend(from: Pose, to: Pose, share: number): Pose {
  const result: Record<string, Change> = {};
  for (const id of new Set([...Object.keys(from), ...Object.keys(to)])) {
    const [a, b] = [from[id] ?? {}, to[id] ?? {}];
    const change: { -readonly [K in keyof Change]: Change[K] } = {};
    for (const key of SUMS) change[key] = mix(a[key] ?? 0, b[key] ?? 0, share);
    for (const key of PRODUCTS) change[key] = mix(a[key] ?? 1, b[key] ?? 1, share);
    // A part comes and goes at a key, not between two.
    change.shown = share >= 1 ? b.shown : a.shown;
    result[id] = change;
  }
  return result;
}

function mix(from: number, to: number, share: number): number {
  return from + (to - from) * share;
}
