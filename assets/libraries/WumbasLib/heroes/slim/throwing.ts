import { during, ease, hold, keys, sway, together } from "../../../../compiler/figure/motions";
import type { Motion, Pose } from "../../../../compiler/figure/Pose";
import { endsIn } from "../../../../compiler/scenes";
import {
  AWAKE,
  act,
  armF,
  armN,
  brows,
  endsOf,
  GRIT,
  gape,
  grip,
  lean,
  look,
  pose,
  STAND,
  solo,
  tipped,
} from "./acting";

/* What he throws: things from the ground before him, and stones by a sling. */

/** So long he takes to get hold of it. */
const TAKES = 6;
const FREE: Pose = { handF: {}, handN: {} };

/** He gets into the pose, and stays there, in suspense. */
function holds(bent: Pose, feet: Pose, hands: (strain: number) => Pose) {
  const strains = solo({
    frames: 24,
    again: 1,
    motion: together(hold(bent), sway(24, { body: { y: 5, turn: 2 } })),
    feet: hold(feet),
    hands: (frame) => hands(3 * Math.sin((frame / 12) * Math.PI)),
  });
  const takes = act({
    frames: TAKES,
    motion: keys([1, STAND], [TAKES + 1, bent, ease.out]),
    feet: keys([1, {}], [4, feet]),
    hands: keys([1, FREE], [TAKES, hands(0), ease.out]),
  });
  return endsIn(strains, TAKES + 1, ...takes);
}

/** Both hands are under the thing, and feel its weight. */
export const aim = holds(
  pose(AWAKE, GRIT, lean(20, 56, 32, 0.92), look(7, 4), brows(4, 8)),
  { footF: { x: 30 }, footN: tipped(30, -24) },
  (strain) => ({
    ...grip("handF", 84, -42 + strain, -30),
    ...grip("handN", 66, -30 + strain, -40),
  }),
);

/** One hand is at the fork before him, and the other one has the pouch. */
export const pull = holds(
  pose(AWAKE, GRIT, lean(-12, 20, -14, 0.98), look(8, -3), brows(3, 8), armN(120, -40)),
  { footF: { x: 34 }, footN: { x: -30 } },
  (strain) => ({
    ...grip("handF", 62, -150, -90),
    ...grip("handN", -92 + strain, -168, 90),
  }),
);

const FLINGS = 11;
const swung = pose(AWAKE, lean(18, -8, 12, 1.1), armF(-140, -20), armN(-120, -30));
const arms: Motion = keys(
  [1, endsOf(pose(armF(-60, -10), armN(-50, -10)), "handF", "handN")],
  [3, endsOf(swung, "handF", "handN"), ease.out],
  [6, endsOf(pose(armF(-100, -20), armN(-80, -20)), "handF", "handN")],
  [FLINGS, FREE],
);

/** All of him goes after it, and then he looks where it went. */
export const fling = solo({
  frames: FLINGS,
  motion: together(
    keys(
      [1, pose(AWAKE, lean(24, 30, 24, 0.97), look(8, 0))],
      [3, pose(swung, look(8, -5), gape(1.25)), ease.out],
      [6, pose(AWAKE, lean(10, 4, 6), look(8, -5), gape(1.2))],
      [FLINGS + 1, STAND],
    ),
    during(GRIT, 1, 1),
  ),
  feet: keys(
    [1, { footF: { x: 30 }, footN: tipped(34, -24) }],
    [3, { footF: { x: 30 }, footN: tipped(50, -18) }],
    [7, { footF: { x: 18 }, footN: tipped(16, -10) }],
    [FLINGS, {}],
  ),
  hands: arms,
});
