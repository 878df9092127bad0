/*
 * Builds a short animated clip in which a name shrinks quickly onto its place and a star bursts
 * behind it. The name and the burst form a clip of their own, which the outer clip puts over a
 * background that fades in, together with a click area and, from frame 12, a play button.
 */
import { Clip } from "../../compiler/characters/Clip";
import { Shape } from "../../compiler/characters/Shape";
import { put } from "../../compiler/clips";
import { ease, keys } from "../../compiler/figure/motions";
import { inFrames } from "../../compiler/layers";
import { INK, rectangle } from "../../compiler/pictures";
import { fadeIn, link, nameOf, PAGE, star, swell } from "../branded";
import { dranekButton } from "./playButton";

/* The name comes down like a stamp. */

const FRAMES = 30;
/**
 * The burst and the keys of the name count from this frame. The last motion ends 9 frames later,
 * at 17, and has to fit into the clip's 20.
 */
const LANDS = 8;

const burst = new Shape([star(14, 235, 165, INK), star(14, 224, 158, 0xffffc62e)]);

export const dranekName = new Clip({
  frames: 20,
  layers: [
    ...inFrames(LANDS, 20, put(burst, { scaleY: 0.62, motion: swell(LANDS, LANDS + 9) })),
    nameOf("Dranek", {
      motion: keys(
        [1, { it: { scaleX: 8, scaleY: 8, turn: -16 } }],
        [LANDS, { it: { scaleX: 2.3, scaleY: 2.1, turn: -7 } }, ease.in],
        [LANDS + 3, { it: { scaleX: 2.6, scaleY: 2.6, turn: -1 } }],
        [LANDS + 8, { it: { scaleX: 2.45, scaleY: 2.45, turn: -4 } }],
      ),
    }),
  ],
});

export const dranek = new Clip({
  frames: FRAMES,
  layers: [
    put(rectangle(PAGE, 0xb03d1340), { motion: fadeIn(1, 6) }),
    put(dranekName, { y: -60 }),
    link("click_overlay", [-180, -115, 360, 110]),
    ...inFrames(12, FRAMES, put(dranekButton, { name: "play_button", y: 104, scale: 0.85 })),
  ],
});
