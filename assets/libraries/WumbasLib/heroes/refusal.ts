import { Clip, type Layer } from "../../../compiler/characters/Clip";
import { fading, hold, sway } from "../../../compiler/figure/motions";
import type { Motion } from "../../../compiler/figure/Pose";

/* Friends who stand or hang on each other cannot do what they are asked: they shake their heads. */

const FRAMES = 32;

/** What they do all the time, or a quiet part of that in which they refuse: from its first frame on. */
export interface Round {
  readonly frames: number;
  readonly refusesAt: number | null;
}

/** Added to what each of them does. */
export function shaking({ refusesAt: first }: Round, late = 0): Motion {
  if (first === null) return hold({});
  return fading(
    sway(11, { body: { x: 18, turn: 12 }, pupils: { x: 9 } }, first + late),
    [first, 0],
    [first + 4, 1],
    [first + 24, 1],
    [first + FRAMES - 1, 0],
  );
}

export function clipOf({ frames, refusesAt: first }: Round, layers: readonly Layer[]): Clip {
  if (first === null) return new Clip({ frames, layers });
  const later = layers.map(({ at, ...layer }) => ({
    ...layer,
    at: (frame: number) => at(frame + first - 1),
  }));
  return new Clip({ frames: FRAMES, layers: later });
}
