import type { Clip } from "../../../../compiler/characters/Clip";
import { breathe, during, ease, hold, keys, together } from "../../../../compiler/figure/motions";
import type { Pose } from "../../../../compiler/figure/Pose";
import { endsIn } from "../../../../compiler/scenes";
import { act, brows, far, GRIT, LAUGHING, layersOf, near, sole, UNDER } from "./acting";

/* What he throws: things from the ground before him, and stones by a sling. */

/** So long he takes to get hold of it. */
const TAKES = 7;
/** As they hang. */
const HANDS: Pose = { handN: { x: -84, y: -62 }, handF: { x: 86, y: -62 } };
const grip = ["handN", "handF"];

/** He gets into the pose, and stays there, in suspense. */
function holds(strained: Pose): Clip {
  const { handN, handF, footN, footF, ...rest } = strained;
  const strains = act(
    24,
    together(hold({ ...rest, handN, handF, footN, footF }), breathe(24, { body: { y: 6 } })),
    { grip },
  );
  const takes = layersOf(
    TAKES,
    together(
      keys([1, {}], [TAKES + 1, rest, ease.out]),
      keys([1, HANDS], [TAKES, { handN, handF }, ease.out]),
      keys([1, {}], [4, { footN, footF }]),
    ),
    { grip, once: true },
  );
  return endsIn(strains, TAKES + 1, ...takes);
}

/** Both hands are under the thing. */
export const aim = holds({
  ...UNDER,
  ...GRIT,
  ...brows(4, -10),
  body: { x: 20, y: 26, turn: 24, scaleY: 0.92, scaleX: 1.04 },
  pupils: { x: 5, y: 4 },
  handN: { x: 84, y: -36, turn: -50 },
  handF: { x: 108, y: -48, turn: -70 },
  footN: sole(-24, 30),
  footF: sole(10),
});

/** One hand is at the fork before him, and the other one has the pouch. */
export const pull = holds({
  ...GRIT,
  ...brows(3, -10),
  body: { x: -16, y: 10, turn: -12, scaleY: 0.97 },
  pupils: { x: 6, y: -2 },
  handN: { x: -116, y: -172, turn: 100 },
  handF: { x: 104, y: -148, turn: -100 },
  footN: sole(-14),
  footF: sole(18, -12),
});

const FLINGS = 13;

/** Everything about him goes after it, and comes back late. */
export const fling = act(
  FLINGS,
  together(
    keys(
      [1, { body: { x: 24, y: 20, turn: 20, scaleY: 0.94 } }],
      [4, { body: { x: 14, y: -14, turn: 6, scaleY: 1.12, scaleX: 0.94 } }, ease.out],
      [8, { body: { x: 6, y: 10, turn: 2, scaleY: 0.93, scaleX: 1.04 } }],
      [FLINGS + 1, {}],
    ),
    keys(
      [1, { ...near(10, -30), ...far(60, 10) }],
      [4, { ...near(120, 30), ...far(140, 20) }, ease.out],
      [8, { ...near(80, 20), ...far(90, 0) }],
      [FLINGS + 1, {}],
    ),
    keys(
      [1, { footN: sole(-24, 34), footF: sole(10) }],
      [4, { footN: sole(-20, 46), footF: sole(10, 20) }],
      [8, { footN: sole(-10), footF: sole(8) }],
      [FLINGS, {}],
    ),
    during(GRIT, 1, 2),
    during(LAUGHING, 6, 6),
  ),
  { once: true },
);
