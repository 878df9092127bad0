import type { Clip } from "../../compiler/characters/Clip";
import { animate } from "../../compiler/clips";
import { Figure } from "../../compiler/figure/Figure";
import {
  breathe,
  during,
  ease,
  hold,
  keys,
  repeat,
  sway,
  together,
} from "../../compiler/figure/motions";
import type { Motion, Pose } from "../../compiler/figure/Pose";

/** All three take the same time for a round, so that they wave by turns. */
export const ROUND = 288;
/** Big waves first, then Slim; Mini never stops. */
const BIG_WAVES = 96;
const SLIM_WAVES = 196;

const big = new Figure("heroes/big");
const slim = new Figure("heroes/slim");
const mini = new Figure("heroes/mini");

const HIDDEN = { shown: false };
const SHOWN = { shown: true };

/** Big leans against the wheel once in so many frames. */
export const PUSH = 72;

/** How far it rolls then, in units of the screen. */
export const rolling: Motion = breathe(PUSH, { it: { x: 3, turn: 3.5 } });

/** Big pushes the wheel, puffs, and has a hand free for a greeting. */
export function bigPushes(scale: number): Clip {
  const pose = hold({ ...big.pose("push"), mouth: SHOWN, mouthGrit: HIDDEN });
  const blink: Pose = { eyes: HIDDEN, pupils: HIDDEN, blink: SHOWN };
  // The hand goes up in a bow around the shoulder, and waves beside the crest, which has its colour.
  const aside = { handN: { x: -112, y: 8, turn: 20 } };
  const out = { handN: { x: -172, y: -62, turn: -50 } };
  const up = { handN: { x: -160, y: -126, turn: -90 } };
  const greeting = keys(
    [BIG_WAVES, {}],
    [BIG_WAVES + 5, aside, ease.in],
    [BIG_WAVES + 8, out, ease.steady],
    [BIG_WAVES + 13, up, ease.over],
    ...waves(BIG_WAVES + 13, 4, 7, (side) => ({
      handN: { x: -158 + 22 * side, y: -126 - 16 * side, turn: -90 + 32 * side },
    })),
    [BIG_WAVES + 76, up],
    [BIG_WAVES + 80, out, ease.in],
    [BIG_WAVES + 83, aside, ease.steady],
    [BIG_WAVES + 90, {}],
  );
  const friendly: Pose = {
    pupils: { x: -7, y: -3 },
    browN: { y: -10, turn: -17 },
    browF: { y: -10, turn: 18 },
  };
  // The arm is long while it pushes.
  const shorter = { armN: { scaleY: 0.62 }, forearmN: { scaleY: 0.62 } };
  const arm = keys(
    [BIG_WAVES, {}],
    [BIG_WAVES + 6, shorter],
    [BIG_WAVES + 83, shorter],
    [BIG_WAVES + 90, {}],
  );
  const onWheel: Motion = (frame) => {
    const hand = { x: (rolling(frame).it.x ?? 0) / scale };
    return { handF: hand, handN: hand, footF: {}, footN: {} };
  };
  return animate(
    big,
    ROUND,
    together(
      pose,
      breathe(PUSH, { body: { x: 4, turn: 2 } }),
      breathe(36, { body: { scaleY: 1.018, scaleX: 0.992 }, mouth: { scaleY: 1.08 } }, 6),
      sway(PUSH, { crest: { turn: 4 } }, 10),
      breathe(36, { crest: { scaleY: 1.05 } }, 12),
      breathe(PUSH, { browN: { y: 2, turn: 3 }, browF: { y: 2, turn: -3 } }, 4),
      arm,
      keys(
        [BIG_WAVES - 4, {}],
        [BIG_WAVES + 10, friendly],
        [BIG_WAVES + 72, friendly],
        [BIG_WAVES + 84, {}],
      ),
      during(blink, 3, 40, 90, 176, 184, 262),
    ),
    { from: pose, ends: together(onWheel, greeting) },
  );
}

/** Slim hangs on by one hand and takes it easy. */
export function slimHangs(): Clip {
  const pose = hold(slim.pose("swing"));
  const blink: Pose = {
    eyes: HIDDEN,
    pupils: HIDDEN,
    lids: HIDDEN,
    blink: { shown: true, scaleY: -1 },
  };
  const greeting = keys(
    [SLIM_WAVES, {}],
    [SLIM_WAVES + 10, { handN: { x: -24, y: -22, turn: -20 } }, ease.over],
    ...waves(SLIM_WAVES + 10, 4, 8, (side) => ({
      handN: { x: -20 + 20 * side, y: -17, turn: 8 + 40 * side },
    })),
    [SLIM_WAVES + 84, {}],
  );
  const hands: Motion = () => ({ handF: {}, handN: {} });
  return animate(
    slim,
    ROUND,
    together(
      pose,
      sway(96, { body: { turn: 3.5, x: -9 } }),
      breathe(48, { body: { scaleY: 1.012, scaleX: 0.99 } }),
      sway(96, { legF: { turn: 7 }, legN: { turn: 9 }, crest: { turn: 5 } }, 10),
      sway(96, { shinF: { turn: 9 }, shinN: { turn: 11 } }, 18),
      sway(96, { footF: { turn: 8 }, footN: { turn: 8 } }, 26),
      sway(48, { crest: { scaleY: 1.04 } }, 6),
      keys(
        [SLIM_WAVES - 6, {}],
        [SLIM_WAVES + 8, { pupils: { x: -3, y: -1 }, browF: { y: -5 }, browN: { y: -4 } }],
        [SLIM_WAVES + 72, { pupils: { x: -3, y: -1 }, browF: { y: -5 }, browN: { y: -4 } }],
        [SLIM_WAVES + 86, {}],
      ),
      during(blink, 5, 60, 150, 284),
    ),
    { from: together(pose, sway(96, { handN: { y: 10 } }, 8)), ends: together(hands, greeting) },
  );
}

/** One hop of Mini: down, up, and down again. There is little room above him. */
export const HOP = 36;
const hopping: Motion = repeat(
  HOP,
  keys(
    [1, { body: { y: 0 } }],
    [13, { body: { y: -11 } }, ease.out],
    [23, { body: { y: 0 } }, ease.in],
    [HOP + 1, { body: { y: 0 } }],
  ),
);

/** How far what Mini hops on gives way. */
export const springing: Motion = repeat(
  HOP,
  keys(
    [1, { it: { scaleY: 0.965, scaleX: 1.012 } }],
    [4, { it: {} }, ease.out],
    [22, { it: {} }],
    [25, { it: { scaleY: 0.955, scaleX: 1.015 } }, ease.out],
    [29, { it: { scaleY: 1.01 } }],
    [33, { it: {} }],
    [HOP + 1, { it: { scaleY: 0.965, scaleX: 1.012 } }],
  ),
);

/** He cannot keep his arms still. */
const flapping = together(
  sway(12, { armF: { turn: 13 }, armN: { turn: -13 } }),
  sway(12, { forearmF: { turn: 16 }, forearmN: { turn: -16 } }, 2),
  sway(12, { handF: { turn: 14 }, handN: { turn: -14 } }, 4),
);

/** Mini in the air, before he has something to hop on. */
export function miniFlies(): Clip {
  return animate(mini, 12, together(hold(mini.pose("victory")), flapping));
}

/** Mini hops for joy. */
export function miniHops(): Clip {
  const pose = hold(mini.pose("victory"));
  const look: Pose = { eyes: SHOWN, pupils: SHOWN, blink: HIDDEN };
  const squash = repeat(
    HOP,
    keys(
      [1, { body: { y: 9, scaleY: 0.93, scaleX: 1.05 }, crest: { scaleY: 0.86 } }],
      [6, { body: { scaleY: 1.05, scaleX: 0.96 }, crest: { scaleY: 0.84 } }, ease.out],
      [13, { crest: { scaleY: 0.9 } }],
      [22, { body: { scaleY: 1.04, scaleX: 0.97 }, crest: { scaleY: 1.06 } }],
      [26, { body: { y: 12, scaleY: 0.9, scaleX: 1.07 }, crest: { scaleY: 0.85 } }, ease.out],
      [31, { body: { y: -2, scaleY: 1.02 }, crest: { scaleY: 1.06 } }],
      [HOP + 1, { body: { y: 9, scaleY: 0.93, scaleX: 1.05 }, crest: { scaleY: 0.86 } }],
    ),
  );
  const base = together(pose, hopping);
  return animate(
    mini,
    ROUND,
    together(
      base,
      squash,
      flapping,
      sway(HOP, { body: { turn: 3 }, crest: { turn: -4 } }, 3),
      during(look, 56, 60, 204),
      during({ eyes: HIDDEN, pupils: HIDDEN, blink: SHOWN }, 3, 84, 232),
    ),
    { from: base, ends: () => ({ footF: {}, footN: {} }) },
  );
}

/** Keys from one side to the other and back, so many times. */
function waves(
  start: number,
  times: number,
  length: number,
  pose: (side: number) => Pose,
): [frame: number, pose: Pose][] {
  return Array.from({ length: 2 * times }, (_, i) => [
    start + (i + 1) * length,
    pose(i % 2 === 0 ? 1 : -1),
  ]);
}
