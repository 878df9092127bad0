/*
 * Brings in those who dance beside the friends, and the petals that burst above them. Each dancer
 * is a looping clip of four beats, made of limbs that move and a body that moves as a whole. Such
 * a clip is then placed on the timeline of the scene, up to its last frame, and those who join
 * late get a path of small hops as well. What is exported are layers, in groups for whoever
 * composes the scene.
 */
import { Clip, type Layer } from "../../compiler/characters/Clip";
import { put, type Spot } from "../../compiler/clips";
import { Actor } from "../../compiler/figure/Actor";
import { Figure } from "../../compiler/figure/Figure";
import { ease, hold, type Key, keys, repeat, sway, together } from "../../compiler/figure/motions";
import { HIDDEN, type Motion, type Pose } from "../../compiler/figure/Pose";
import { inFrames } from "../../compiler/layers";
import { apply } from "../../compiler/matrix";
import { BLINK, ROAR } from "../WumbasLib/creatures/acting";
import { bearSymbols } from "../WumbasLib/creatures/bear";
import { inWater } from "../WumbasLib/creatures/water";
import { BEAT, but, dance, END, GROUND, hops } from "./dancing";

/* Those whom the friends have met, each in his own way. */

/** He says everything with two sticks. */
const drummer = new Actor("creatures/tribesman3");
const [left, right] = [drummer.pose("drum1"), drummer.pose("drum2")];
const ARMS = ["armF", "forearmF", "handF", "stickF", "armN", "forearmN", "handN", "stickN"];
/**
 * The arms rest for half a beat and strike in the other half, so that a stroke ends on the beat:
 * at 10.5 and at 20. The last key is one round of 19 frames after the first and has the same pose,
 * so the loop does not jump.
 */
const drums = keys(
  [1, left],
  [1 + BEAT / 2, left],
  [1 + BEAT, right, ease.in],
  [1 + 1.5 * BEAT, right],
  [1 + 2 * BEAT, left, ease.in],
);
const drummerPlays = dance(
  drummer,
  but(left, ARMS, repeat(2 * BEAT, drums)),
  together(hops(5), sway(4 * BEAT, { it: { turn: 5 } })),
);

/** From the boot to the wooden leg and back. His hands are free: the blade is at home. */
const captain = new Actor("creatures/pirat1");
const LEGS = ["legF", "footF", "legN", "footN"];
const [boot, peg] = [captain.pose("go1"), captain.pose("go2")];
const kicks = keys([1, boot], [1 + BEAT, peg], [1 + 2 * BEAT, boot]);
const laughs: Pose = {
  ...captain.pose("angry"),
  ...BLINK,
  ...ROAR,
  browN: { y: -8, turn: -14 },
  browF: { y: -8, turn: 14 },
  sword: HIDDEN,
};
/**
 * Legs come from the kicks and all else from the laughing pose. Every period here is one or two
 * beats, and has to go evenly into the four beats of a dance, or the clip would jump when it
 * starts again.
 */
const captainDances = dance(
  captain,
  together(
    but(laughs, LEGS, repeat(2 * BEAT, kicks)),
    sway(2 * BEAT, { armF: { turn: 20 }, armN: { turn: 20 } }),
  ),
  together(hops(14), sway(2 * BEAT, { it: { turn: 7 } })),
);

/** He has his hat from a captain, and waves it. */
const octopus = new Actor("creatures/octopus");
const calm = octopus.pose("stand");
/**
 * Each part is spread from the calm pose first, so that it keeps its place there and only what is
 * named after it changes.
 */
const greets: Pose = {
  ...calm,
  browN: { ...calm.browN, y: (calm.browN.y ?? 0) - 10, turn: -20 },
  browF: { ...calm.browF, y: (calm.browF.y ?? 0) - 10, turn: 20 },
  d1: { ...calm.d1, turn: -176 },
  d2: { ...calm.d2, turn: -14 },
  d3: { ...calm.d3, turn: -30 },
};
const waves = together(
  hold(greets),
  sway(2 * BEAT, { d1: { turn: 8 }, d2: { turn: 12 }, d3: { turn: 16 } }),
);
/**
 * The hat is no part of the octopus, so its place is worked out anew for each frame: the point 16,
 * 44 of the arm d3, moved as the arm is. This must use the same motion as the dance below, or the
 * hat would leave the arm.
 */
const inHand: Motion = (frame) => {
  const hand = octopus.frames(waves(frame)).get(octopus.part("d3"))!;
  const [x, y] = apply(hand, 16, 44);
  return { it: { x, y, turn: 10 * Math.sin((frame / BEAT) * Math.PI) } };
};
const octopusWaves = dance(
  octopus,
  waves,
  sway(4 * BEAT, { it: { turn: 4, y: 6 } }),
  put(new Figure("creatures/pirat3").part("crown").shape, { motion: inHand }),
);

const under: Pose = { it: { y: 240, scaleY: 0.8 } };
/**
 * He is under the water at both ends of the clip, so its restart is not seen.
 */
const surfaces = new Clip({
  frames: 240,
  layers: [
    put(octopusWaves, {
      motion: keys([1, under], [16, {}, ease.over], [222, {}], [236, under, ease.in]),
    }),
  ],
});

/** Somebody stands behind the credits, and waves when they are over. */
const bearWaves = (bearSymbols.el_bear.child("in_mc") as Clip).child("in_mc")!;

/** He comes dancing: with each hop he gets as far, until he is there. */
function joins(show: Clip, start: number, way: number, spot: Spot): Layer[] {
  const count = 6;
  // Each hop moves him from 0.2 to 0.8 of its beat, and he stays where he is while he lands. The
  // drummer, with a way of 18 from frame 59, begins 108 to the left and arrives at about 114. A
  // negative way comes from the right.
  const comes = Array.from({ length: count }, (_, i): Key[] => {
    const [from, to] = [count - i, count - i - 1].map((left) => ({ it: { x: -way * left } }));
    return [
      [start + (i + 0.2) * BEAT, from],
      [start + (i + 0.8) * BEAT, to, ease.steady],
    ];
  });
  return inFrames(start, END, put(show, { ...spot, motion: keys(...comes.flat()) }));
}

export const crowd = {
  swimming: inFrames(212, END, put(inWater(surfaces, 98), { x: 274, y: 396, scale: 0.25 })),
  standing: [
    ...joins(drummerPlays, 59, 18, { x: 66, y: GROUND, scale: 0.36 }),
    // Out of the other panel, from behind the credits.
    ...joins(captainDances, 126, -20, { x: 340, y: GROUND, scaleX: -0.35, scaleY: 0.35 }),
    put(bearWaves, { x: 524, y: GROUND, scaleX: -0.4, scaleY: 0.4 }),
  ],
};

const BURST = 60;

/** Petals fly apart from a point. */
function burst(id: string): Clip {
  const { shape } = new Figure("comics/party").part(id);
  const petals = Array.from({ length: 9 }, (_, i): Layer => {
    // The first petal flies straight up, as y grows downwards, and the others follow clockwise, 40
    // degrees apart.
    const angle = (i / 9) * 2 * Math.PI;
    const [x, y] = [Math.sin(angle), -Math.cos(angle)];
    return put(shape, {
      turn: i * 40,
      scale: 0.3,
      motion: keys(
        [1, { it: { scaleX: 0.2, scaleY: 0.2 } }],
        [16, { it: { x: x * 46, y: y * 46 } }, ease.out],
        [34, { it: { x: x * 54, y: y * 54 + 14, alpha: 0 } }, ease.in],
        [35, { it: HIDDEN }],
      ),
    });
  });
  // From frame 35 on all petals are hidden, so there is a pause before the next burst.
  return new Clip({ frames: BURST, layers: petals });
}

export const fireworks = [
  put(burst("petal1"), { x: 112, y: 96 }),
  put(burst("petal2"), { x: 222, y: 68 }),
  put(burst("petal3"), { x: 330, y: 92 }),
].flatMap((layer, i) => inFrames(306 + 12 * i, END, layer));
