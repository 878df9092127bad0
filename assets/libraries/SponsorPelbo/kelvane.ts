/*
 * Builds an animated clip in which a comet with a tail flies over a starry background to the place
 * of the name. When it arrives, the halo and the name appear there; the play button follows at
 * frame 92. The frames of start and meeting are shared by the flight, the tail, the glow and the
 * letters, so a change to them moves all of these together.
 */
import { Clip, type Layer } from "../../compiler/characters/Clip";
import { Shape } from "../../compiler/characters/Shape";
import { group, put } from "../../compiler/clips";
import { breathe, ease, keys, together } from "../../compiler/figure/motions";
import type { Motion } from "../../compiler/figure/Pose";
import { asOne, inFrames } from "../../compiler/layers";
import { area, INK, movedFill, rectangle } from "../../compiler/pictures";
import { fadeIn, hop, link, PAGE, spelled, star, swell } from "../branded";
import { kelvaneButton } from "./playButton";

/* A star comes over the night sky. Where it meets its goal the name lights up. */

const FRAMES = 115;
const STARTS = 8;
const MEETS = 42;
/**
 * The comet's flight ends at this height, and the halo is put there too.
 */
const NAME = { y: -60, scale: 2.8 };

/** Strewn evenly, without a pattern that one could see. */
const stars = new Shape(
  Array.from({ length: 24 }, (_, i) => {
    // The fractions of steady steps spread the stars over 1100 by 470 around the middle. Star 1
    // lies at about (130, 120). Nothing is random, so each build gives the same sky.
    const [x, y] = [1100 * (((i * 0.618) % 1) - 0.5), 470 * (((i * 0.755) % 1) - 0.5)];
    return movedFill(star(4, 4 + (i % 3) * 3, 1 + (i % 3), 0xffb58bf2), [1, 0, 0, 1, x, y]);
  }),
);

const comet = new Shape([star(4, 30, 9, INK), star(4, 22, 6, 0xffffdd6b)]);

/** In a curve that becomes ever narrower. */
const comes: Motion = (frame) => {
  // Stays at 0 before the start and at 1 after the meeting. The later copies in the tail rely on
  // this, as they ask for earlier frames.
  const share = ease.both(Math.min(1, Math.max(0, (frame - STARTS) / (MEETS - STARTS))));
  const [angle, size] = [Math.PI * (1 - share), 0.6 + 0.9 * share];
  const x = 330 * Math.cos(angle) * (1 - share);
  // At share 0 the comet is at (-330, 0), at 0.5 at the top of its curve at (0, -180), and at 1 at
  // (0, -60), where the name stands.
  const y = NAME.y * share - 150 * Math.sin(angle);
  return { it: { x, y, turn: 500 * share, scaleX: size, scaleY: size } };
};

/** Smaller ones follow it. */
const tail = [9, 6, 3, 0].flatMap((late): Layer[] =>
  inFrames(
    STARTS + late,
    MEETS + late,
    put(comet, { scale: 4 / (5 + late), motion: (frame) => comes(frame - late) }),
  ),
);

/** Light that ends nowhere. */
const halo = new Shape([
  area(
    {
      kind: "radial",
      stops: [
        [0, 0xf0fff3d2],
        [90, 0xa0b58bf2],
        [255, 0x007038c8],
      ],
      matrix: [240, 0, 0, 150, 0, 0],
      focus: 0,
    },
    (outline) => outline.ellipse(0, 0, 240, 150),
  ),
]);

/**
 * The halo springs up from a tenth of its size to one and a half at frame 51, and is back at its
 * own size by frame 62.
 */
const glows = together(
  keys(
    [MEETS, { it: { scaleX: 0.1, scaleY: 0.1 } }],
    [MEETS + 9, { it: { scaleX: 1.5, scaleY: 1.5 } }, ease.out],
    [MEETS + 20, {}],
  ),
  breathe(24, { it: { scaleX: 1.1, scaleY: 1.1 } }, 14),
);

/**
 * The copies of the comet leave one by one, 0, 3, 6 and 9 frames after the meeting, while the name
 * is already swelling up; the letters begin to hop about ten frames after it.
 */
export const kelvane = new Clip({
  frames: FRAMES,
  layers: [
    put(group(put(rectangle(PAGE, 0xff2b2158)), put(stars)), { name: "bg", motion: fadeIn(1, 8) }),
    ...inFrames(
      MEETS,
      FRAMES,
      put(group(put(halo)), { name: "kelvaneBlurLayer", y: NAME.y, motion: glows }),
      ...asOne(
        spelled("Kelvane", (letter) => hop(MEETS + 10 + 4 * letter)),
        swell(MEETS, MEETS + 12, NAME),
      ),
    ),
    ...tail,
    link("click_overlay", [-220, -125, 440, 130]),
    ...inFrames(92, FRAMES, put(kelvaneButton, { name: "play_button", y: 104, scale: 0.95 })),
  ],
});
