import type { Layer } from "../../compiler/characters/Clip";
import { put, type Spot } from "../../compiler/clips";
import { Figure } from "../../compiler/figure/Figure";
import { hold, together } from "../../compiler/figure/motions";
import { picture, sketch } from "../../compiler/pictures";

/*
 * What friends can do together, as small as a thumb: who does it, and who is where. They are the
 * friends' own drawings with short bodies, or one would not know their faces at that size.
 */

const FACE = ["crest", "body", "mouth", "eyes", "pupils", "browN", "browF"];
const ARMS = ["handF", "armF", "forearmF", "handN", "armN", "forearmN"];
const FEET = ["footF", "footN", "legF", "legN"];
const LEGS = ["footF", "shinF", "legF", "footN", "shinN", "legN"];

/** `height`: what is left of his body's. */
function friend(
  name: "big" | "slim" | "mini",
  pose: string,
  height: number,
  limbs: readonly string[],
  spot: Spot,
  arms = {},
): Layer {
  const figure = new Figure(`heroes/${name}`);
  const short = {
    body: { scaleY: height },
    armF: arms,
    armN: arms,
    forearmF: arms,
    forearmN: arms,
  };
  const motion = together(hold(figure.pose(pose)), hold(short));
  return put(picture(...figure.layers(motion, { only: [...FACE, ...limbs] })), spot);
}

/** Each stands behind the one who carries him, and is seen over his head. */
const tower = picture(
  friend("mini", "top", 1, [...ARMS, ...FEET], { x: 4, y: -54, scale: 0.6 }),
  friend("slim", "carry", 0.64, [], { x: 2, y: 74, scale: 0.62 }),
  friend("big", "stand", 0.66, FEET, { x: 2, y: 116, scale: 0.58 }),
);

const LEDGE = sketch([0x3d1340, "M-108 -116H56V-82H-108Z"], [0xf8b76a, "M-100 -108H48V-90H-100Z"]);

/** Each holds the feet of the one above him. */
const chain = picture(
  put(LEDGE),
  friend("slim", "hang", 0.6, ARMS, { x: 0, y: -138, scale: 0.6 }, { scaleY: 0.62 }),
  friend("big", "hang", 0.66, [], { x: 2, y: -98, scale: 0.55 }),
  friend("mini", "hang", 1, FEET, { x: 0, y: 24, scale: 0.6 }),
);

const thrown = picture(
  friend("slim", "greedy", 0.74, [...ARMS, ...LEGS], { x: -30, y: 106, scale: 0.72 }),
  friend("mini", "jump", 1, [...ARMS, ...FEET], { x: 58, y: -16, scale: 0.66, turn: 24 }),
);

export const ACTION_PICTURES = { throw_mini: thrown, pyramid: tower, hang: chain };
