import { Clip, type Layer } from "../../compiler/characters/Clip";
import { put } from "../../compiler/clips";
import { Figure } from "../../compiler/figure/Figure";
import { ease, keys, sway, together } from "../../compiler/figure/motions";
import type { Change, Motion } from "../../compiler/figure/Pose";
import { HOP, miniFlies, miniHops, ROUND, slimHangs, springing } from "./heroes";

const letters = new Figure("title/letters");
const three = letters.part("three");
const LENGTH = 53;
/** Where something will come out of. */
const NOTHING: Change = { scaleX: 0.1, scaleY: 0.1, alpha: 0 };
const SEED: Change = { scaleX: 0.33, scaleY: 0.33 };

/** Out of nothing, a little too large, and to rest. */
function pop(start: number, length = 11): Motion {
  return keys([start, { it: NOTHING }], [start + 1, { it: SEED }], [start + length, {}, ease.over]);
}

function letter(id: string, start: number): Layer {
  const { shape, base } = letters.part(id);
  const fall = keys([start, { it: { turn: -14 } }], [start + 14, {}, ease.over]);
  return put(shape, { x: base[4], y: base[5], motion: together(pop(start), fall) });
}

/** The M gives way under Mini's feet. */
function bouncingLetter(id: string, start: number): Layer {
  const { shape, base } = letters.part(id);
  const clip = new Clip({ frames: ROUND, layers: [put(shape, { motion: springing })] });
  return put(clip, { x: base[4], y: base[5], motion: pop(start) });
}

/** The petals of the 3 are never quite still. */
function petal(id: string, start: number, late: number): Layer {
  const { shape, base } = letters.part(id);
  const clip = new Clip({
    frames: 96,
    layers: [put(shape, { motion: sway(96, { it: { turn: 2.6 } }, late) })],
  });
  return put(clip, { x: base[4], y: base[5], motion: pop(start, 13) });
}

/** He comes swinging, and needs some time to hang still. */
const swingIn = keys(
  [20, { it: { ...NOTHING, turn: 60 } }],
  [21, { it: { ...SEED, turn: 50 } }],
  [27, { it: { turn: -22 } }],
  [34, { it: { turn: 14 } }],
  [41, { it: { turn: -7 } }],
  [48, { it: { turn: 3 } }],
  [LENGTH, {}],
);

/** Mini lands when the M, which has sprung from the start, gives way. */
const LANDING = HOP + 1;
const ABSENT = { it: { shown: false } };
const mini = { x: 363.17, y: 100, scale: 0.55 };

/** He comes flying over the M from behind. */
const fly = keys(
  [1, ABSENT],
  [22, { it: { ...SEED, y: 44, turn: -30 } }],
  [30, { it: { scaleX: 0.8, scaleY: 0.84, y: -16 } }, ease.out],
  [LANDING, ABSENT, ease.in],
);

const land = keys(
  [1, ABSENT],
  [LANDING, { it: { scaleX: 1.08, scaleY: 0.86 } }],
  [LANDING + 6, { it: { scaleX: 0.97, scaleY: 1.03 } }],
  [LENGTH, {}],
);

/** The title with the two who play on it. It builds itself up from "start", and then stays. */
export const logo = new Clip({
  frames: LENGTH,
  labels: { start: 1 },
  layers: [
    put(miniFlies(), { ...mini, motion: fly }),
    letter("W", 8),
    letter("U", 10),
    bouncingLetter("M", 12),
    letter("B", 14),
    letter("A", 16),
    letter("S", 18),
    petal("petal1", 10, 0),
    petal("petal2", 14, 20),
    petal("petal3", 12, 40),
    put(three.shape, { x: three.base[4], y: three.base[5], motion: pop(1, 12) }),
    put(slimHangs(), { x: 520.31, y: 172, scale: 0.58, motion: swingIn }),
    put(miniHops(), { ...mini, motion: land }),
  ],
});
