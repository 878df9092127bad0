import { Clip, type Layer } from "../../compiler/characters/Clip";
import { animate, group, put } from "../../compiler/clips";
import { Figure } from "../../compiler/figure/Figure";
import { breathe, sway, together } from "../../compiler/figure/motions";
import type { Motion } from "../../compiler/figure/Pose";
import { beach as outdoors } from "./outdoors";

/*
 * The beach behind the title. What is always in view is 650 x 500; on wide and on tall screens the
 * sky, the sea and the ground go on to every edge.
 */

const scene = new Figure("title/scene");
const MIDDLE = 325;
const WIDER = 2.2;

/**
 * Between the rays there is as much room as they take. Those that would point at the sea are left
 * out but for the first one: the player makes the picture of all rays from it, and a picture of an
 * upright ray has the least empty space around.
 */
const STEP = 360 / 14;
const RAYS = [3, 0, 1, 5, 6, 7, 8, 9, 10, 11, 12, 13];

function rays(): Layer {
  const { shape, base } = scene.part("ray");
  const all = RAYS.map((i) => put(shape, { turn: 11.46 + i * STEP }));
  const turning = put(group(...all), { motion: sway(960, { it: { turn: 7 } }) });
  return put(new Clip({ frames: 960, layers: [turning] }), { x: base[4], y: base[5] });
}

function still(...only: readonly string[]): Layer[] {
  return scene.layers(undefined, { only });
}

/** What looks the same from side to side is stretched. */
function wide(...only: readonly string[]): Layer[] {
  return only.map((id) => put(scene.part(id).shape, { x: MIDDLE * (1 - WIDER), scaleX: WIDER }));
}

function moving(frames: number, motion: Motion, ...only: readonly string[]): Layer {
  return put(animate(scene, frames, motion, { only }));
}

const GLINTS = [1, 2, 3, 4, 5, 6].map((i) => `glint${i}`);

function glints(): Clip {
  const motion = together(
    ...GLINTS.map((id, i) =>
      together(
        sway(96, { [id]: { x: 7 } }, i * 16),
        breathe(48, { [id]: { scaleX: 0.82, alpha: 0.5 } }, i * 11),
      ),
    ),
  );
  return animate(scene, 96, motion, { only: GLINTS });
}

const LEAVES = [1, 2, 3, 4, 5, 6, 7, 8, 9].map((i) => `leaf${i}`);

/** Each leaf lags a little behind the one before. */
function palm(name: string): Clip {
  const motion = together(
    ...LEAVES.map((id, i) =>
      together(
        sway(144, { [id]: { turn: 2.1 } }, i * 9),
        sway(72, { [id]: { turn: 0.8 } }, i * 17),
      ),
    ),
  );
  return animate(new Figure(name), 144, motion);
}

const palmL = palm("title/palmL");
const palmR = palm("title/palmR");
const PALM = 0.36;

function palmAt(clip: Clip, x: number, y = 440, size = 1): Layer {
  return put(clip, { x, y, scale: PALM * Math.abs(size), scaleX: Math.sign(size) });
}

function bush(id: string, late: number): Layer {
  return moving(96, sway(96, { [id]: { turn: 0.9 } }, late), id);
}

const { cloudL, cloudR, sand } = outdoors;
const sea = glints();
const hillL = scene.part("hillL").shape;
const hillR = scene.part("hillR").shape;
const bushL = scene.part("bushL").shape;
const bushR = scene.part("bushR").shape;
const stones = scene.part("stones").shape;

/** From the sky to the sand on which the title's figures stand. */
export const beach: readonly Layer[] = [
  ...wide("skyHigh", "sky"),
  rays(),
  moving(96, breathe(96, { halo: { scaleX: 1.025, scaleY: 1.025 } }), "halo"),
  ...still("sun"),
  put(cloudL, { x: 92, y: 262 }),
  put(cloudR, { x: 566, y: 250 }),
  put(cloudR, { x: 120, y: -96, scale: 1.1 }),
  put(cloudL, { x: 500, y: -226, scale: 1.1 }),
  put(cloudL, { x: 210, y: -350 }),
  put(cloudR, { x: -190, y: 200, scale: 1.1 }),
  put(cloudL, { x: 850, y: 170, scale: 1.1 }),
  ...wide("sea"),
  ...still("hillL", "hillR"),
  put(hillR, { x: -610 }),
  put(hillL, { x: 680 }),
  put(sea),
  put(sea, { x: -420, y: 4 }),
  put(sea, { x: 430, y: 2 }),
  palmAt(palmR, -300, 440, 0.9),
  palmAt(palmL, 960, 440, -0.92),
  palmAt(palmL, 22),
  palmAt(palmR, 640),
  bush("bushL", 0),
  bush("bushR", 30),
  put(bushR, { x: -150, y: 432 }),
  put(bushL, { x: -440, y: 432, scaleX: -1 }),
  put(bushL, { x: 800, y: 432 }),
  put(bushR, { x: 1090, y: 432, scaleX: -1 }),
  ...wide("earth"),
  ...still("stones"),
  put(stones, { x: -640 }),
  put(stones, { x: 640 }),
  ...sand,
];

/** In the lower corners, in front of the ground. */
export const nearLeaves: readonly Layer[] = [
  moving(144, sway(144, { nearL: { turn: 1 } }), "nearL"),
  moving(144, sway(144, { nearR: { turn: 1 } }, 40), "nearR"),
  ...new Figure("title/below").layers(undefined, { only: ["roots", "leaves"] }),
];

export const shadows = { play: still("shadowPlay"), big: still("shadowBig") };
