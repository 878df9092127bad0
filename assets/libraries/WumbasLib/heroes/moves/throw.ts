/*
 * Makes both halves of a carry: Mini flies as a whole along an arc, while Slim stays in place and
 * follows him with his body and hands. The frames of the flight are also the labels by which the
 * game moves Mini's place, so the two travel together. Slim's layers are split and put around
 * Mini, who then lies between the body and the near arm.
 */
import { during, ease, hold, keys, together } from "../../../../compiler/figure/motions";
import type { Pose } from "../../../../compiler/figure/Pose";
import { asOne } from "../../../../compiler/layers";
import * as mini from "../mini/acting";
import { act, armF, armN, brows, gape, grip, lean, look, pose, STAND } from "../slim/acting";
import { actor, armInFront, below, flight, MOVE, scene } from "./acting";

/* Mini hops into Slim's arms, and out of them; thrown, he flies by himself. */

const IN_ARMS = { x: 110, y: -48 };
/**
 * Mini's turn while he is held: throw_mini arrives at it and throw_mini_out starts from it, so
 * that he does not jerk in between.
 */
const TILTED = -21;
/** Slim's hands under Mini, so much lower or higher, and where they are when he stands. */
const holding = (x: number, y: number): Pose => ({
  ...grip("handF", 111 + x, -118 + y, -10),
  ...grip("handN", 50 + x, -72 + y, -58),
});
const FREE: Pose = { handF: {}, handN: {} };
const STEADY: Pose = { footF: { x: 24 }, footN: { x: -40 } };
const SWINGING = pose(lean(-20, 12, 12), look(4, -3), brows(2), armF(-50, -10), armN(-50, -10));

export const throw_mini = (() => {
  // Comes on top of the flight after the landing. Its 30, -12 and 0 at frames 9, 11 and 13 are
  // also what `holding` gets there, so that the hands stay under him: change both together.
  const weight = keys(
    [7, {}],
    [9, { it: { y: 30 } }, ease.out],
    [11, { it: { y: -12 } }],
    [MOVE + 1, {}],
  );
  const slims = act({
    frames: MOVE,
    motion: keys(
      [1, STAND],
      [5, pose(lean(-6, 40, 24, 0.95), look(4, 5), gape(1.15), armF(-60, -10), armN(-50, -10))],
      [7, pose(lean(-8, 34, 20, 0.97), look(4, 4), gape(1.15), armF(-60, -10), armN(-50, -10))],
      [9, pose(lean(-12, 48, 22, 0.9), look(4, 3), armF(-50, -10), armN(-50, -10)), ease.out],
      [11, pose(lean(-24, 0, 4, 1.05), look(4, 0), armF(-50, -10), armN(-50, -10))],
      [MOVE + 1, SWINGING],
    ),
    feet: keys([1, {}], [3, { footF: { x: 12, y: -12 }, footN: { x: -20 } }], [5, STEADY]),
    hands: keys(
      [1, FREE],
      [5, holding(14, 34), ease.out],
      [7, holding(4, 8)],
      [9, holding(0, 30), ease.out],
      [11, holding(0, -12)],
      [MOVE + 1, holding(0, 0)],
    ),
  });
  // The near arm comes to the front at 7, one frame before Mini lands.
  const [slimBehind, slimArm] = armInFront(slims, 7, MOVE);
  // He goes from 0 to -48 with an arc of 90: at frame 5 the share is 0.4, and he is at -19.2 -
  // 86.4 = -105.6.
  const up = [3, 8] as const;
  const minis = mini.perform({
    frames: MOVE,
    acts: [
      hold(mini.READY),
      keys(
        [1, {}],
        [3, mini.squash(0.74, { y: 9 }), ease.out],
        [4, mini.squash(1.2), ease.out],
        [7, mini.squash(1)],
        [9, mini.squash(0.86), ease.out],
        [11, mini.squash(1.06)],
        [MOVE + 1, {}],
      ),
      during(mini.JOY, 7, 4),
    ],
    aloft: mini.between([3, MOVE + 2]),
  });
  const tilt = keys([3, {}], [8, { it: { turn: TILTED } }]);
  return scene(
    { sound: 8 },
    below("wumbaSlim", slimBehind),
    actor(
      "wumbaMini",
      asOne(minis, together(flight(up, 0, IN_ARMS.y, 90), weight, tilt)),
      up,
      IN_ARMS.x,
    ),
    below("wumbaSlim", slimArm),
  );
})();

export const throw_mini_out = (() => {
  const slims = act({
    frames: MOVE,
    motion: keys(
      [1, pose(lean(-16, 2, 2, 1.04), look(4, -5), gape(1.2), armF(-90, -10), armN(-90, -10))],
      [
        3,
        pose(lean(14, -22, 14, 1.12), look(4, -6), gape(1.3), armF(-150, 0), armN(-140, 0)),
        ease.out,
      ],
      [6, pose(lean(10, 0, 10, 1), look(4, -5), gape(1.2), armF(-110, -20), armN(-90, -20))],
      [9, pose(lean(-4, 12, -3, 0.97), look(2, -2), armF(14, -10), armN(20, -30))],
      [MOVE + 1, STAND],
    ),
    feet: keys(
      [1, STEADY],
      [3, { footF: { x: 24 }, footN: { x: -36, y: -4, turn: 30 } }],
      [7, { footF: { x: 24 }, footN: { x: -24, y: -10, turn: 10 } }],
      [9, { footF: { x: 12 }, footN: {} }],
      [MOVE, {}],
    ),
  });
  // The arm is in front until the throw at frame 3; from 4 on it is behind Mini again.
  const [slimBehind, slimArm] = armInFront(slims, 1, 3);
  // Frame 1 has share 0, so he starts at -48, the height at which he was held.
  const down = [1, 8] as const;
  const minis = mini.perform({
    frames: MOVE,
    acts: [
      hold(mini.READY),
      keys([1, {}], [2, mini.squash(1.14)], [5, mini.squash(0.95)], [8, mini.squash(1.12)]),
    ],
    aloft: () => 1,
  });
  // He is upright at 6, two frames before he lands.
  const tilt = keys([1, { it: { turn: TILTED } }], [6, {}]);
  return scene(
    {},
    below("wumbaSlim", slimBehind),
    actor(
      "wumbaMini",
      asOne(minis, together(flight(down, IN_ARMS.y, 0, 90), tilt)),
      down,
      IN_ARMS.x,
    ),
    below("wumbaSlim", slimArm),
  );
})();
