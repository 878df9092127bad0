/*
 * Builds the tower and takes it down again, around Big, who stays in place. The others follow his
 * `bends`: `load` turns the shift of his body into one for his hands and for Slim on his head, but
 * only while Slim stands there. The leapers fly as a whole to or from fixed heights above Big's
 * soles. Big's layers are split and put around Slim, so that the near hand can lie over his feet.
 */
import type { Layer } from "../../../../compiler/characters/Clip";
import { during, ease, hold, keys, together } from "../../../../compiler/figure/motions";
import { join, type Motion, type Pose } from "../../../../compiler/figure/Pose";
import { asOne } from "../../../../compiler/layers";
import { angleOf } from "../../../../compiler/matrix";
import { ARMS, big, brows, CLOSED, GRIT, layersOf, sole } from "../big/acting";
import * as mini from "../mini/acting";
import * as slim from "../slim/acting";
import { actor, armInFront, below, flight, MOVE, scene, somersault } from "./acting";

/*
 * The tower: Slim leaps onto Big's head, Mini over both of them. He lands in the first frame of the
 * tower's own clip, which begins with a jolt.
 */

/** From Big's soles. */
const ON_BIG = { x: 6, y: -224 };
/**
 * Measured from Big's soles too, not from Slim's: it is 286 higher than ON_BIG.
 */
const ON_SLIM = { x: 12, y: -510 };

const idle = big.frames(ARMS);
/** His hands as they hang, and as they hold Slim's feet. */
const HANGING: Pose = Object.fromEntries(
  ["handN", "handF"].map((id) => {
    // Gripping hands are given as places, not as shifts, so the hanging ones are read from the
    // idle pose to give keys a start of the same kind. Both hands must be found there.
    const place = idle.get(big.part(id))!;
    return [id, { x: place[4], y: place[5], turn: angleOf(place) }];
  }),
);
const HOLDING: Pose = {
  handN: { x: -52, y: -234, turn: -160 },
  handF: { x: 62, y: -236, turn: 160 },
  forearmN: { turn: 40 },
  forearmF: { turn: -40 },
  crest: { turn: -28, scaleY: 0.8 },
  pupils: { x: -1, y: -5 },
};
/**
 * Each hand is 16 higher and 22 further out than when it holds, so that they close around the feet
 * from outside, and open the same way.
 */
const REACHING: Pose = {
  ...HOLDING,
  handN: { x: -74, y: -250, turn: -150 },
  handF: { x: 84, y: -252, turn: 150 },
};
/** As the tower's clip begins. */
const BALANCING = join([slim.slim.pose("carry"), { armN: { turn: -14 }, armF: { turn: -14 } }]);
/** On the way down they swing past his sides. */
const LOW: Pose = {
  handN: { x: -88, y: -84, turn: 50 },
  handF: { x: 92, y: -86, turn: -48 },
};
const WIDE: Pose = { footN: sole(-10), footF: sole(10) };

/**
 * Both hands are grips, so the motion has to give their places, as both callers do with their hand
 * poses.
 */
const carrying = (motion: Motion): Layer[] =>
  layersOf(MOVE, motion, { grip: ["handN", "handF"], once: true });

export const pyramid = (() => {
  const bends = keys(
    [1, {}],
    [3, { body: { y: 20, scaleY: 0.9, scaleX: 1.05 } }, ease.out],
    [6, { body: { y: -8, scaleY: 1.07, scaleX: 0.96 } }, ease.out],
    [8, { body: { y: 0 } }],
    [9, { body: { y: 20, scaleY: 0.87, scaleX: 1.07 } }, ease.out],
    [11, { body: { y: -4, scaleY: 1.02 } }],
    [MOVE + 1, {}],
  );
  // Nothing until Slim lands at 8, then 1.6 times the body's shift, as the body is squashed at the
  // same time. At frame 9 this is 20 * 1.6 = 32 down, at 11 it is 6.4 up. Hands and Slim both take
  // it; otherwise his feet would slip out of them.
  const load = (frame: number): number => (frame < 8 ? 0 : (bends(frame).body?.y ?? 0) * 1.6);
  const bigs = carrying(
    together(
      bends,
      keys(
        [1, HANGING],
        [3, { ...HANGING, pupils: { x: 2, y: -4 } }],
        [6, REACHING, ease.out],
        [8, HOLDING],
      ),
      (frame) => ({ handN: { y: load(frame) }, handF: { y: load(frame) } }),
      keys([2, {}], [5, WIDE]),
      during(GRIT, 3, 9),
      during(CLOSED, 2, 9),
      hold(brows(0, -2)),
    ),
  );
  // The near arm is in front from the frame in which Slim lands.
  const [bigBehind, bigArm] = armInFront(bigs, 8, MOVE);
  const up = [3, 8] as const;
  const slims = slim.act({
    frames: MOVE,
    motion: keys(
      [1, slim.STAND],
      [3, slim.pose(slim.lean(-8, 50, 12, 0.88), slim.armF(50, -20), slim.armN(70, -20))],
      [4, slim.pose(slim.lean(4, -18, 6, 1.16), slim.armF(-120, -20), slim.armN(130, 20))],
      [7, slim.pose(slim.lean(0, 0, -3), slim.armF(-125, -10), slim.armN(125, 10))],
      [9, slim.pose(slim.lean(0, 44, 0, 0.86), slim.armF(-95, 30), slim.armN(95, -30))],
      [11, join([BALANCING, slim.lean(0, -10, 2, 1.05)])],
      [MOVE + 1, BALANCING],
    ),
    feet: keys(
      [3, {}],
      [4, { footF: { y: 12, turn: 40 }, footN: { y: 12, turn: 46 } }],
      [6, { footF: { x: 14, y: -44, turn: 10 }, footN: { x: -10, y: -30, turn: 30 } }],
      [8, { footF: { x: 5 }, footN: { x: -9 } }],
    ),
  });
  // Frame 13 is past the clip, so actor sets no label "lands". In frame 12 he is still 35 above
  // his place: -437 - 108 = -545.
  const over = [6, MOVE + 1] as const;
  const minis = mini.perform({
    frames: MOVE,
    acts: [
      hold(mini.READY),
      keys(
        [1, {}],
        [5, mini.squash(0.74, { y: 9 }), ease.out],
        [6, mini.squash(0.8, { y: 7 })],
        [7, mini.squash(1.22, { y: -4 }), ease.out],
        [10, mini.squash(0.94)],
        [MOVE + 1, mini.squash(1.08, { turn: 4 })],
      ),
      during(mini.JOY, 6, 7),
    ],
    aloft: mini.between([6, MOVE + 2]),
  });
  // After 8 Slim's flight stays at -224, and `load` alone moves him. Mini gets no load, since he
  // is in the air until the end; his somersault is over at 12, before he lands.
  return scene(
    { sound: 8 },
    below("wumbaBig", bigBehind),
    actor(
      "wumbaSlim",
      asOne(
        slims,
        together(flight(up, 0, ON_BIG.y, 110), (frame) => ({ it: { y: load(frame) } })),
      ),
      up,
      ON_BIG.x,
    ),
    below("wumbaBig", bigArm),
    actor(
      "wumbaMini",
      asOne(somersault(minis, [7, 12], 30), flight(over, 0, ON_SLIM.y, 220)),
      over,
      ON_SLIM.x,
    ),
  );
})();

/** Mini is off first; Slim's leap pushes Big down, and then he is rid of them. */
export const pyramid_out = (() => {
  // The deepest bend is at 5, when Slim leaps off; the stretch at 8 comes once his weight is gone.
  const bends = keys(
    [1, {}],
    [3, { body: { y: 6, scaleY: 0.96 } }, ease.out],
    [5, { body: { y: 18, scaleY: 0.88, scaleX: 1.06 } }, ease.out],
    [8, { body: { y: -14, scaleY: 1.12, scaleX: 0.93 } }, ease.out],
    [10, { body: { y: 6, scaleY: 0.96, scaleX: 1.03 } }],
    [MOVE + 1, {}],
  );
  // The other way round than in pyramid: Big's bend counts up to frame 5, with 18 * 1.6 = 28.8
  // there, and from 6 on Slim is in the air.
  const load = (frame: number): number => (frame > 5 ? 0 : (bends(frame).body?.y ?? 0) * 1.6);
  const bigs = carrying(
    together(
      bends,
      keys([5, HOLDING], [7, REACHING, ease.out], [10, LOW], [MOVE + 1, HANGING]),
      (frame) => ({ handN: { y: load(frame) }, handF: { y: load(frame) } }),
      keys([6, WIDE], [MOVE, {}]),
      during(GRIT, 4, 3),
      during(CLOSED, 2, 5),
      hold(brows(0, -2)),
    ),
  );
  // The near arm is in front just as long as the hands hold the feet.
  const [bigBehind, bigArm] = armInFront(bigs, 1, 5);
  // Slim gives way under Mini's jump. This is kept apart from his other poses because Mini has to
  // sink with it too, in onHead.
  const dip = keys([1, {}], [3, slim.lean(0, 16, 0, 0.96)]);
  const down = [5, 10] as const;
  const slims = slim.act({
    frames: MOVE,
    motion: keys(
      [1, BALANCING],
      [3, join([BALANCING, dip(3)])],
      [5, slim.pose(slim.lean(0, 48, 8, 0.87), slim.armF(40, -30), slim.armN(60, -10))],
      [6, slim.pose(slim.lean(2, -16, 4, 1.14), slim.armF(-110, -20), slim.armN(110, 20))],
      [10, slim.pose(slim.lean(0, -6, -4, 1.06), slim.armF(-150, -10), slim.armN(150, 10))],
    ),
    feet: keys(
      [5, { footF: { x: 5 }, footN: { x: -9 } }],
      [6, { footF: { y: 10, turn: 36 }, footN: { y: 10, turn: 40 } }],
      [8, { footF: { x: 26, y: -34, turn: -10 }, footN: { x: -24, y: -30, turn: 30 } }],
      [10, { footF: { x: 4, y: 6, turn: -6 }, footN: { x: -4, y: 6, turn: 6 } }],
    ),
  });
  // Ends within the clip, unlike Mini's flight in pyramid, so he gets both labels and has landed
  // at 12.
  const off = [3, 12] as const;
  const minis = mini.perform({
    frames: MOVE,
    acts: [
      hold(mini.READY),
      keys(
        [1, {}],
        [2, mini.squash(0.76, { y: 8 }), ease.out],
        [3, mini.squash(0.82, { y: 6 })],
        [4, mini.squash(1.2), ease.out],
        [7, mini.squash(0.94)],
        [12, mini.squash(1.14)],
      ),
      during(mini.JOY, 8, 4),
    ],
    aloft: mini.between([3, MOVE + 2]),
  });
  const carried = (frame: number): Pose => ({ it: { y: load(frame) } });
  // Mini sinks with both who are under him: at frame 3 by 9.6 for Big's bend and by 1.5 times
  // Slim's dip. After that he is off, and his flight alone counts.
  const onHead = (frame: number): Pose => ({
    it: { y: frame > 3 ? 0 : load(frame) + 1.5 * (dip(frame).body?.y ?? 0) },
  });
  // Both flights start from ON_BIG and ON_SLIM, the heights at which those of pyramid end, so that
  // the tower does not jump when the clips change. The sound comes with Slim's landing at 10.
  return scene(
    { sound: 10 },
    below("wumbaBig", bigBehind),
    actor(
      "wumbaSlim",
      asOne(slims, together(flight(down, ON_BIG.y, 0, 70), carried)),
      down,
      ON_BIG.x,
    ),
    below("wumbaBig", bigArm),
    actor(
      "wumbaMini",
      asOne(somersault(minis, [4, 11], 30), together(flight(off, ON_SLIM.y, 0, 170), onHead)),
      off,
      ON_SLIM.x,
    ),
  );
})();
