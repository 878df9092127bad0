import { Clip, type Layer } from "../../compiler/characters/Clip";
import { group, put } from "../../compiler/clips";
import { Figure } from "../../compiler/figure/Figure";
import { breathe, ease, keys, sway, together } from "../../compiler/figure/motions";
import type { Motion } from "../../compiler/figure/Pose";
import { asOne, inFrames } from "../../compiler/layers";
import { rectangle } from "../../compiler/pictures";
import { fadeIn, hop, link, PAGE, spelled, swell } from "../branded";
import { sheet } from "../WumbasInterface/pieces";
import { pelboButton } from "./playButton";
import { arm, eye, mascot, SHOULDER, socket } from "./robot";

/*
 * An eye opens in the dark and blinks. A present comes down; out of it burst games and the robot. He
 * waits at the play button, from the label "loop" on. Programs expect each part at its frame.
 */

const FRAMES = 256;
const BOX = 50;
const BURST = 97;
const WALL = 102;
const NAME = 114;
const BUTTON = 150;
const OTHER_ARM = 152;
const LOOP = 170;

/** There are so many rounds of it until the film goes back. */
const ROUND = (FRAMES - LOOP) / 2;
const looped =
  (motion: Motion): Motion =>
  (frame) =>
    frame < LOOP ? {} : motion(frame - LOOP + 1);

/* The eye. */

const opens = keys(
  [8, { it: { scaleX: 0.9, scaleY: 0.04 } }],
  [18, {}, ease.over],
  [41, {}],
  [48, { it: { scaleX: 0.05, scaleY: 0.05 } }, ease.in],
);
const looksAside = keys([20, {}], [24, { it: { x: -9 } }], [29, { it: { x: -9 } }], [33, {}]);

/* The present. */

const GROUND = 176;

const lands = keys(
  [BOX, { it: { y: -460 } }],
  [BOX + 8, { it: { scaleX: 0.94, scaleY: 1.06 } }, ease.in],
  [BOX + 11, { it: { scaleX: 1.14, scaleY: 0.84 } }],
  [BOX + 17, {}, ease.over],
);
/** Somebody wants to get out, more and more. */
const shakes: Motion = (frame) => {
  const time = frame - BOX - 18;
  return time < 0 || frame >= BURST
    ? {}
    : sway(7, { it: { turn: 3 + time / 8, scaleY: 1 + time / 400 } })(frame);
};
const sinks = keys([BURST + 12, {}], [BURST + 20, { it: { y: 300 } }, ease.in]);
const loses = keys(
  [BURST - BOX, {}],
  [BURST - BOX + 9, { lid: { y: -420, x: 150, turn: 200 } }, ease.out],
);

const box = new Clip({ frames: 70, layers: new Figure("publishers/gift").layers(loses) });

/* The games. */

const games = new Figure("publishers/games").parts;

/** One in each frame. */
export const icon = new Clip({
  frames: games.length,
  layers: games.flatMap(({ shape }, i) => inFrames(i + 1, i + 1, put(shape))),
});

const tile = group(put(icon, { name: "icon" }));

/** Out of the present, each its own way. */
const flying = Array.from({ length: 11 }, (_, i): Layer => {
  const angle = Math.PI * (1 + (i + 0.5) / 11);
  const away = { x: 620 * Math.cos(angle), y: 560 * Math.sin(angle), turn: 40 * (i - 5) };
  const motion = keys(
    [BURST, { it: { scaleX: 0.4, scaleY: 0.4 } }],
    [BURST + 22, { it: away }, ease.out],
  );
  return put(tile, { name: `game${i}`, y: GROUND - 60, scale: 1.2, motion });
});

const COLUMNS = 8;
const ROWS = 4;
const PITCH = 124;
/** There before it is seen: by then it has to be the right game. */
const SPECK = { it: { scaleX: 0.01, scaleY: 0.01 } };

/** They come in a wave from the upper left corner. */
export const wall = new Clip({
  frames: 17,
  layers: Array.from({ length: COLUMNS * ROWS }, (_, i) => {
    const [column, row] = [i % COLUMNS, Math.floor(i / COLUMNS)];
    return put(tile, {
      name: `game${i}`,
      x: PITCH * (column - (COLUMNS - 1) / 2),
      y: PITCH * (row - (ROWS - 1) / 2),
      scale: 1.3,
      motion: keys([1 + column + row, SPECK], [7 + column + row, {}, ease.over]),
    });
  }),
});

/* The robot. */

const PLACE = { x: -112, y: GROUND, scale: 1.18 };

/** Up and down again; then he makes room for the button. */
const leaps = keys(
  [BURST, { it: { x: -PLACE.x, y: 20, scaleX: 0.6, scaleY: 0.6 } }],
  [BURST + 7, { it: { x: -PLACE.x, y: -150 } }, ease.out],
  [BURST + 14, { it: { x: -PLACE.x } }, ease.in],
  [140, { it: { x: -PLACE.x } }],
  [144, { it: { x: -PLACE.x + 6, turn: 5 } }],
  [151, { it: { x: 20, turn: -8 } }],
  [158, {}, ease.over],
);
const rocking = (...layers: readonly Layer[]): Layer[] =>
  asOne(layers, looped(sway(ROUND, { it: { turn: 2.5 } })), [PLACE.x, PLACE.y]);

/** When he has come to rest, it takes over from his own, and goes on waving. */
const otherArm = put(arm, {
  x: PLACE.x + PLACE.scale * SHOULDER.x,
  y: PLACE.y + PLACE.scale * SHOULDER.y,
  scale: PLACE.scale,
  turn: 14,
  motion: looped(sway(ROUND / 2, { it: { turn: 16 } })),
});

const name = asOne(
  spelled("Pelbo", (letter) => together(hop(NAME + 12 + 3 * letter), hop(LOOP + 30 + 3 * letter))),
  swell(NAME, NAME + 12, { y: -168, scale: 2.3 }),
);

export const timeline = new Clip({
  frames: FRAMES,
  labels: { loop: LOOP },
  layers: [
    put(sheet(PAGE, 0xff30478c, 0xff7038c8), { motion: fadeIn(1, 7) }),
    put(rectangle(PAGE, 0xffa5e4f2), { motion: fadeIn(BURST, 6) }),
    ...inFrames(WALL, FRAMES, put(wall, { name: "bg_icons", turn: -8 })),
    // The games become pale behind all the rest.
    put(rectangle(PAGE, 0x98dff6f7), { motion: fadeIn(BURST + 20, 14) }),
    ...inFrames(
      8,
      BOX - 2,
      put(socket, { scale: 3, motion: opens }),
      put(eye, { name: "eye", scale: 3, motion: together(opens, looksAside) }),
    ),
    ...inFrames(BURST, BURST + 22, ...flying),
    ...inFrames(
      BOX,
      BURST + 21,
      put(box, { name: "box", y: GROUND, scale: 1.3, motion: together(lands, shakes, sinks) }),
    ),
    ...inFrames(
      BURST + 1,
      FRAMES,
      ...rocking(put(mascot, { name: "pelbo", ...PLACE, motion: leaps })),
    ),
    ...inFrames(NAME, FRAMES, ...name),
    link("click_overlay", [-150, -225, 300, 110], [-190, -110, 160, 290]),
    ...inFrames(
      BUTTON,
      FRAMES,
      put(pelboButton, {
        name: "btn_play",
        x: 118,
        y: 62,
        scale: 0.9,
        motion: looped(breathe(ROUND / 2, { it: { scaleX: 1.07, scaleY: 1.07 } })),
      }),
    ),
    ...inFrames(OTHER_ARM, FRAMES, ...rocking(otherArm)),
  ],
});
