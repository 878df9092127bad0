import { Clip } from "../../compiler/characters/Clip";
import { animate, group, put } from "../../compiler/clips";
import { Figure } from "../../compiler/figure/Figure";
import { ease, keys, together } from "../../compiler/figure/motions";
import { inFrames } from "../../compiler/layers";

/* The publisher's mascot, a robot on one wheel. Programs move his eye and his mouth. */

const robot = new Figure("publishers/pelbo");
const shape = (part: string) => put(robot.part(part).shape);

/** It blinks from the label on. */
export const eye = new Clip({
  frames: 9,
  labels: { blink: 2 },
  layers: [...inFrames(1, 9, shape("eye")), ...inFrames(3, 7, shape("lid"))],
});

export const mouth = new Clip({
  frames: 10,
  labels: { big_smile: 10 },
  layers: [...inFrames(1, 9, shape("smile")), ...inFrames(10, 10, shape("laugh"))],
});

export const socket = robot.part("eyesocket").shape;
/** Drawn around his shoulder, which is there when he stands at 0, 0. */
export const arm = robot.part("arm_left").shape;
export const SHOULDER = { x: 36, y: -112 };

const RESTS = 41;

/** Lands on his wheel, and greets. */
const arrival = together(
  keys(
    [1, { wheel: { turn: -200 }, body: { y: -6 } }],
    [12, { wheel: { turn: -40 }, body: { y: -6 } }],
    [15, { body: { y: 12 }, head: { y: 5 } }],
    [21, { body: { y: -5 }, head: { y: -4 } }],
    [28, {}],
  ),
  keys([12, { arm_left: { turn: 70 } }], [22, { arm_left: { turn: -14 } }, ease.over]),
  keys([12, { arm_right: { turn: 60 } }], [24, { arm_right: { turn: 0 } }, ease.over]),
  keys(
    [22, {}],
    [27, { arm_left: { turn: 26 } }],
    [32, { arm_left: { turn: 0 } }],
    [37, { arm_left: { turn: 26 } }],
    [RESTS, { arm_left: { turn: 14 } }],
  ),
);

const MOVED = ["wheel", "body", "arm_right", "body_logo", "head", "eyesocket", "arm_left"];
const named = (part: string) => ({ show: group(shape(part)), name: part });

/** His wheel stands at 0, 0. */
export const mascot = animate(robot, RESTS, arrival, {
  only: [...MOVED, "eye", "smile"],
  instead: {
    ...Object.fromEntries(MOVED.map((part) => [part, named(part)])),
    eye: { show: eye, name: "eye" },
    smile: { show: mouth, name: "mouth" },
  },
});
