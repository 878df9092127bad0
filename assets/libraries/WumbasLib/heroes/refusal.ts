import { Clip, type Layer } from "../../../compiler/characters/Clip";
import { during, fading, hold, sway, together } from "../../../compiler/figure/motions";
import { HIDDEN, type Motion, type Pose, SHOWN } from "../../../compiler/figure/Pose";

/* Friends who stand or hang on each other cannot do what they are asked: they shake their heads. */

const FRAMES = 32;

/** What they do all the time, or a quiet part of that in which they refuse: from its first frame on. */
export interface Round {
  readonly frames: number;
  readonly refusesAt: number | null;
}

const SULK: Pose = { mouth: HIDDEN, mouthGrit: HIDDEN, mouthSad: SHOWN };

/** Added to what each of them does. */
export function shaking(round: Round, late = 0): Motion {
  const { refusesAt: first } = round;
  if (first === null) return hold({});
  return together(
    swaying(round, { body: { x: 24, turn: 15 }, pupils: { x: 9 } }, late),
    during(SULK, FRAMES - 4, first + 2),
  );
}

/** Who stands on somebody who shakes his head, or hangs on him, is shaken himself: one sees it from afar. */
export const tottering = (round: Round, late: number, by: number): Motion =>
  swaying(round, { it: { turn: by } }, late);

function swaying({ refusesAt: first }: Round, most: Pose, late: number): Motion {
  if (first === null) return hold({});
  return fading(
    sway(11, most, first + late),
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
