/*
 * Builds the logo clip from the spelled letters, with an eye clip put in place of the last one.
 * The eye's glance and its jump are joined into one motion, and the whole is held at the scale
 * LOGO.
 */
import { Clip } from "../../compiler/characters/Clip";
import { put } from "../../compiler/clips";
import { hold, keys, together } from "../../compiler/figure/motions";
import { asOne, inFrames } from "../../compiler/layers";
import { sketch } from "../../compiler/pictures";
import { hop, LOGO, link, spelled } from "../branded";

/* A logo whose last letter is an eye. It looks aside, blinks, and all of them jump; then anew. */

const EYE = { x: 40, y: 0.4, letter: 5 };
const JUMPS = 120;

const open = sketch(
  [0x30478c, "M-10 0A10 10 0 1 1 10 0A10 10 0 1 1 -10 0Z"],
  [0xfffaf0, "M-7.4 0A7.4 7.4 0 1 1 7.4 0A7.4 7.4 0 1 1 -7.4 0Z"],
  [0x3d1340, "M-4 0A4 4 0 1 1 4 0A4 4 0 1 1 -4 0Z"],
  [0xfffaf0, "M0.2 -1.6A1.4 1.4 0 1 1 3 -1.6A1.4 1.4 0 1 1 0.2 -1.6Z"],
);
/**
 * The outer disc is as large as that of the open eye, which stays beneath and must not show around
 * it.
 */
const shut = sketch(
  [0x30478c, "M-10 0A10 10 0 1 1 10 0A10 10 0 1 1 -10 0Z"],
  [0xfff3d2, "M-7 0.5C-3 4 3 4 7 0.5L7 2.5C3 6 -3 6 -7 2.5Z"],
);

export const pratvoEye = new Clip({
  frames: 11,
  labels: { ablabel_logo_blink: 2 },
  layers: [...inFrames(1, 11, put(open)), ...inFrames(3, 8, put(shut))],
});

const aside = { it: { x: -2.5, turn: -8 } };
const glances = keys([20, {}], [25, aside], [50, aside], [55, {}]);

/**
 * Each letter's hop comes 4 frames after the one before: 120 for letter 0, 140 for the eye as
 * letter 5.
 */
const jumps = (letter: number) => hop(JUMPS + 4 * letter);
const [plate, ...letters] = spelled("Pratvo", jumps);

export const pratvo = new Clip({
  frames: 216,
  layers: asOne(
    [
      plate,
      ...letters.slice(0, EYE.letter),
      put(pratvoEye, {
        name: "adobj_logo_eye",
        x: EYE.x,
        y: EYE.y,
        motion: together(glances, jumps(EYE.letter)),
      }),
      link("adobj_logo_click_overlay", [-70, -23, 140, 46]),
    ],
    hold({ it: { scaleX: LOGO, scaleY: LOGO } }),
  ),
});
