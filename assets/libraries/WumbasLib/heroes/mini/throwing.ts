import type { Clip } from "../../../../compiler/characters/Clip";
import { during, ease, hold, keys, sway } from "../../../../compiler/figure/motions";
import type { Motion, Pose } from "../../../../compiler/figure/Pose";
import { endsIn } from "../../../../compiler/scenes";
import { arms, GRIT, JOY, leap, perform, play, READY, squash } from "./acting";

/* What he throws: things from the ground before him, and stones by a sling. */

/** So long he takes to get hold of it. */
const TAKES = 6;

interface Hold {
  readonly strained: Pose;
  readonly hands: Motion;
  readonly feet: Pose;
  /** He hangs on it. */
  readonly isAloft?: boolean;
}

/** He gets into the pose, and stays there, in suspense. */
function holds({ strained, hands, feet, isAloft = false }: Hold): Clip {
  const strains = play({
    frames: 16,
    loops: true,
    acts: [hold(strained), hold(GRIT), sway(16, { body: { turn: 5, y: 3 } })],
    feet: hold(feet),
    aloft: () => (isAloft ? 1 : 0),
    hands,
    tucked: true,
  });
  const takes = perform({
    frames: TAKES,
    acts: [
      hold(READY),
      keys([1, squash(1)], [3, squash(0.8, { y: 7 })], [TAKES, strained, ease.out]),
    ],
    feet: keys([2, {}], [5, feet]),
    aloft: (frame) => (isAloft && frame > 3 ? 1 : 0),
    hands: (frame) => (frame > 3 ? hands(frame) : {}),
    tucked: true,
  });
  return endsIn(strains, TAKES + 1, ...takes);
}

/** It is nearly as large as he is: he has his arms around it. */
export const aim = holds({
  strained: { ...arms([60, 30], [-50, 20]), ...squash(0.95, { x: 10, y: 2, turn: 14 }) },
  hands: hold({ handF: { x: 62, y: -62, turn: -110 }, handN: { x: 58, y: -30, turn: -80 } }),
  feet: { footF: { x: 6 }, footN: { x: -10, turn: 30 } },
});

/** The pouch is above him: he hangs on it with all that he has. */
export const pull = holds({
  strained: { ...arms([150, 10]), ...squash(1.12, { x: -34, y: -42, turn: -14 }) },
  hands: hold({ handF: { x: -62, y: -160, turn: 170 }, handN: { x: -84, y: -158, turn: 170 } }),
  feet: { footF: { x: 10, turn: -20 }, footN: { x: -2, turn: 10 } },
  isAloft: true,
});

const FLINGS = 12;

/** It takes him off his feet. */
export const fling = play({
  frames: FLINGS,
  returns: true,
  acts: [
    hold(READY),
    keys(
      [1, squash(0.86, { x: 8, turn: 12 })],
      [3, squash(1.22, { x: 10, turn: 14 }), ease.out],
      [7, squash(1.02, { x: 4 })],
      [9, squash(0.84, { y: 5 })],
      [FLINGS, {}],
    ),
    leap(2, 6, 12),
    keys(
      [1, arms([60, 20], [50, 10])],
      [3, arms([150, 10], [95, 0])],
      [7, arms([110, 30], [85, 10])],
      [FLINGS, READY],
    ),
    during(JOY, 4, 7),
  ],
  aloft: (frame) => (frame > 2 && frame < 8 ? 1 : 0),
});
