/*
 * Builds the way into the hanging chain and the way out of it, where everything depends on Slim's
 * feet. His layers are made first; links reads from them where Big holds on and, from that, where
 * Mini does. Who hangs is carried by these points, and who flies moves as a whole. The flights
 * take their start or end height from the same points, so that flying and hanging meet where one
 * gives way to the other.
 */
import type { Layer } from "../../../../compiler/characters/Clip";
import { Figure } from "../../../../compiler/figure/Figure";
import { during, ease, hold, keys, together } from "../../../../compiler/figure/motions";
import type { Motion, Pose } from "../../../../compiler/figure/Pose";
import { asOne, carried, inFrames } from "../../../../compiler/layers";
import { chain, type Matrix, rotation, translation } from "../../../../compiler/matrix";
import * as big from "../big/acting";
import * as mini from "../mini/acting";
import * as slim from "../slim/acting";
import { actor, flight, MOVE, scene, somersault } from "./acting";

/*
 * The chain: Slim swings down from the edge, Big catches his feet, Mini Big's. Back up he pulls, and
 * all fly over the edge, the last link first.
 */

const HOLDS: Pose = { handF: {}, handN: {} };
const SLIM_HANGS = hold(slim.slim.pose("hang"));
/** Past those who hang there already, away from the ground. */
const outside = (from: number, to: number, x: number): Motion =>
  keys([from, {}], [(from + to) / 2, { it: { x } }, ease.out], [to, {}, ease.in]);
const BIG_HANGS = hold(big.big.pose("hang"));

/** He holds on to the edge while his body moves. */
function slimHanging(pull: Motion): Layer[] {
  const motion = together(SLIM_HANGS, pull, hold(slim.GRIT));
  // With the hang pose as `from` and empty entries for both hands as `ends`, the hands keep their
  // places, whatever the pull does to the body.
  return slim.slim.layers(motion, { from: SLIM_HANGS, ends: hold(HOLDS) });
}

/** What Big holds, and what Mini holds: they hang a little aslant, as when the chain's clip begins. */
function links(slims: readonly Layer[]): readonly ((frame: number) => Matrix)[] {
  // Found by their shapes, so the layers must still show the figure's own feet. Pass them before
  // inFrames cuts them, since the points are asked for in various frames.
  const soles = slims.filter(({ show }) =>
    ["footF", "footN"].some((id) => show === slim.slim.part(id).shape),
  );
  const second = (frame: number): Matrix => {
    // Which of the two comes first does not matter, as only their midpoint counts.
    const [far, near] = soles.map((layer) => layer.at(frame)!.matrix);
    // Elements 4 and 5 of a matrix are its shift: with the soles at heights 300 and 310, Big's
    // hold is at 305 - 4 = 301.
    return chain(translation((far[4] + near[4]) / 2, (far[5] + near[5]) / 2 - 4), rotation(-3));
  };
  // Mini's hold is set from Big's, so he swings along with him; the turns add up to -9.
  return [second, (frame) => chain(second(frame), translation(6, 326), rotation(-6))];
}

const bigHanging = (at: (frame: number) => Matrix, motion: Motion = hold({})): Layer[] =>
  carried(big.big.layers(together(BIG_HANGS, motion), { from: BIG_HANGS, ends: hold(HOLDS) }), at);

export const hang = (() => {
  const over = [2, 5] as const;
  // Drawn in frames 1 to 5 only. Its arc of 70 runs from 3 to 7, so at frame 5 he is at the top,
  // at -70, and the hanging layers take over for the way down.
  const hop = slim.act({
    frames: MOVE,
    motion: keys(
      [1, slim.STAND],
      [3, slim.pose(slim.lean(-6, 46, 14, 0.88), slim.armF(40, -20), slim.armN(60, -20))],
      [4, slim.pose(slim.lean(6, -16, 10, 1.14), slim.armF(-60, -20), slim.armN(-40, -20))],
      [6, slim.pose(slim.lean(8, 0, 20, 1), slim.armF(-30, 0), slim.armN(-10, 0))],
    ),
    feet: keys(
      [3, {}],
      [4, { footF: { y: 12, turn: 40 }, footN: { y: 12, turn: 46 } }],
      [6, { footF: { x: -20, y: -40, turn: 40 }, footN: { x: -34, y: -34, turn: 50 } }],
    ),
  });
  // He drops from 250 above the hang, passes it by 26 at frame 8 and bounces. The last key is at
  // 13, one past the clip, so frame 12 is still on its way there.
  const slims = slimHanging(
    keys(
      [6, { body: { y: -250, turn: 10 }, legF: { turn: 30 }, legN: { turn: 40 } }],
      [7, { body: { y: -110, turn: 4 }, legF: { turn: 10 }, legN: { turn: 14 } }],
      [8, { body: { y: 26, scaleY: 1.05 } }],
      [10, { body: { y: -16, scaleY: 0.98 } }, ease.out],
      [11, { body: { y: 14, scaleY: 1.04 } }],
      [MOVE + 1, { body: { y: -34, scaleY: 0.95 } }],
    ),
  );
  const [second, third] = links(slims);
  // Ends at 11, where bigHanging takes over from the free leap. His labels are 6 and 8, so the
  // game has moved his place before he catches hold.
  const leap = [6, 11] as const;
  const bigLeaps = big.layersOf(
    MOVE,
    together(
      keys(
        [1, {}],
        [5, { body: { y: 20, scaleY: 0.86, scaleX: 1.07 } }, ease.out],
        [7, { body: { y: -8, scaleY: 1.12, scaleX: 0.94 } }, ease.out],
        [10, { body: { y: 0, scaleY: 1.06 } }],
      ),
      keys(
        [1, big.ARMS],
        [5, { ...big.near(20, -20), ...big.far(24, -20) }],
        [8, { ...big.near(165, 8), ...big.far(165, 8) }],
      ),
      keys([6, {}], [8, { footN: big.sole(-10, 30, 24), footF: big.sole(10, 10, 20) }]),
      hold(big.brows(-6)),
    ),
    { once: true },
  );
  // Mini arrives one frame after the end: in frame 12 he has done 5/6 of the way.
  const last = [7, MOVE + 1] as const;
  const minis = mini.perform({
    frames: MOVE,
    acts: [
      hold(mini.READY),
      keys(
        [1, {}],
        [6, mini.squash(0.74, { y: 9 }), ease.out],
        [7, mini.squash(0.8, { y: 7 })],
        [8, mini.squash(1.2), ease.out],
        [MOVE + 1, mini.squash(1.1)],
      ),
      during(mini.JOY, 5, 8),
    ],
    aloft: mini.between([7, MOVE + 2]),
  });
  // Big's leap ends 340 below the point where he holds on, because he is placed by his soles. On
  // the way, outside leads him 120 out at frame 9 and back to 0 at 11, past Slim.
  return scene(
    { sound: 8 },
    actor(
      "wumbaBig",
      [
        ...inFrames(
          1,
          10,
          ...asOne(
            bigLeaps,
            together(flight(leap, 0, second(11)[5] + 340, 260), outside(7, 11, 120)),
          ),
        ),
        ...inFrames(11, MOVE, ...bigHanging(second)),
      ],
      [6, 8],
    ),
    actor(
      "wumbaSlim",
      [...inFrames(1, 5, ...asOne(hop, flight([3, 7], 0, 0, 70))), ...inFrames(6, MOVE, ...slims)],
      over,
    ),
    actor(
      "wumbaMini",
      asOne(minis, together(flight(last, 0, third(MOVE)[5] + 170, 330), outside(8, MOVE + 1, 150))),
      [7, 9],
    ),
  );
})();

/**
 * Goes from the bottom up: Mini is drawn hanging until frame 3, Big until 5 and Slim until 10, and
 * each flies from the next frame on.
 */
export const hang_out = (() => {
  const slims = slimHanging(
    keys(
      [1, {}],
      [3, { body: { y: 34, scaleY: 1.06 } }, ease.out],
      [5, { body: { y: -60, scaleY: 0.95 } }, ease.in],
      [7, { body: { y: -24 } }],
      [8, { body: { y: -60, scaleY: 0.95 } }],
      [9, { body: { y: -150, turn: 4 }, legF: { turn: 10 }, legN: { turn: 14 } }],
      [10, { body: { y: -262, turn: 10 }, legF: { turn: 30 }, legN: { turn: 40 } }],
    ),
  );
  // Drawn in frames 11 and 12 only, when the arc from 9 to 12 is already falling: he is about 62
  // up at 11, and at 0 at 12.
  const vault = slim.act({
    frames: MOVE,
    motion: keys(
      [11, slim.pose(slim.lean(0, 0, 12, 1.06), slim.armF(-60, 0), slim.armN(-30, 0))],
      [MOVE, slim.pose(slim.lean(0, -6, 0, 1.06), slim.armF(-130, -10), slim.armN(130, 10))],
    ),
    feet: keys(
      [11, { footF: { x: 20, y: -50, turn: 10 }, footN: { x: -14, y: -40, turn: 40 } }],
      [MOVE, { footF: { x: 4, y: 6, turn: -6 }, footN: { x: -4, y: 6, turn: 6 } }],
    ),
  });
  const [second, third] = links(slims);
  const bigFlies = big.layersOf(
    MOVE,
    together(
      keys(
        [5, { body: { y: -8, scaleY: 1.14, scaleX: 0.93 } }],
        [9, { body: { scaleY: 0.97 } }],
        [MOVE, { body: { y: -6, scaleY: 1.1, scaleX: 0.95 } }],
      ),
      keys(
        [5, { ...big.near(165, 8), ...big.far(165, 8) }],
        [9, { ...big.near(110, 30), ...big.far(110, 30) }],
        [MOVE, { ...big.near(140, 12), ...big.far(140, 12) }],
      ),
      keys(
        [5, { footN: big.sole(-6, 40, 10), footF: big.sole(6, 30, 10) }],
        [9, { footN: big.sole(-24, 10, 30), footF: big.sole(24, -20, 30) }],
        [MOVE, { footN: big.sole(-8), footF: big.sole(8) }],
      ),
      hold({ ...big.brows(-8), mouth: { scaleY: 1.3 } }),
    ),
    { once: true },
  );
  // The figure itself is needed for the hang pose, as layers that can be carried; his flight comes
  // from mini.perform.
  const small = new Figure("heroes/mini");
  const miniHangs = hold(small.pose("hang"));
  const minis = mini.perform({
    frames: MOVE,
    acts: [
      hold(mini.READY),
      keys([4, mini.squash(1.2)], [8, mini.squash(0.94)], [11, mini.squash(1.14)]),
      hold(mini.JOY),
    ],
    aloft: () => 1,
  });
  // Each flight starts in the first frame after the hanging ones, with share 0, so its height is
  // still that of the last hanging frame: third(3)[5] + 170 for Mini.
  const [first, next] = [[4, 11] as const, [6, MOVE] as const];
  return scene(
    { sound: 11 },
    actor(
      "wumbaBig",
      [
        ...inFrames(1, 5, ...bigHanging(second)),
        ...inFrames(
          6,
          MOVE,
          ...asOne(
            bigFlies,
            together(flight(next, second(5)[5] + 340, 0, 320), outside(6, 10, 130)),
          ),
        ),
      ],
      [9, MOVE],
    ),
    actor(
      "wumbaSlim",
      [
        ...inFrames(1, 10, ...slims),
        ...inFrames(11, MOVE, ...asOne(vault, flight([9, MOVE], 0, 0, 70))),
      ],
      [10, MOVE],
    ),
    actor(
      "wumbaMini",
      [
        ...inFrames(1, 3, ...carried(small.layers(miniHangs), third)),
        ...inFrames(
          4,
          MOVE,
          ...asOne(
            somersault(minis, [5, 10], 30, -1),
            together(flight(first, third(3)[5] + 170, 0, 620), outside(4, 9, 170)),
          ),
        ),
      ],
      [8, 11],
    ),
  );
})();
