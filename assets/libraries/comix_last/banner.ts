import { Clip, type Layer } from "../../compiler/characters/Clip";
import { Font } from "../../compiler/characters/Font";
import { TextField } from "../../compiler/characters/TextField";
import { group, put } from "../../compiler/clips";
import { Actor } from "../../compiler/figure/Actor";
import { Figure } from "../../compiler/figure/Figure";
import { ease, keys, sway, together } from "../../compiler/figure/motions";
import type { Pose } from "../../compiler/figure/Pose";
import { inFrames } from "../../compiler/layers";
import { INK, sketch } from "../../compiler/pictures";
import { sheet } from "../WumbasInterface/pieces";
import { END } from "./dancing";

/* The credits stand on a long piece of cloth, and a small bat has to carry it. */

const font = new Font("comix_last", "Fredoka");
const drawing = new Figure("comics/party");
const WIDTH = 196;
const CLOTH = 0xfffffbec;
const HEM = 0xfff4b3a8;

/** What is written there: the size of the letters, and the room above them. */
const LINES: readonly (readonly [text: string, size: number, above: number])[] = [
  ["3 Wumbas", 35, 16],
  ["by Korrimund", 20, 2],
  ["Story and levels", 20, 26],
  ["Drawings", 20, 6],
  ["Sounds and music", 20, 6],
  ["On the shoulders of", 16, 30],
  ["planck", 20, 4],
  ["zlib", 20, 2],
  ["libpng", 20, 2],
  ["libjpeg-turbo", 20, 2],
  ["giflib", 20, 2],
  ["jxrlib", 20, 2],
  ["FreeType", 20, 2],
  ["FFmpeg", 20, 2],
  ["liblzma", 20, 2],
  ["Thank you", 26, 88],
  ["for playing!", 26, 0],
  ["The End", 42, 68],
];

const LINE_HEIGHT = 1.25;
let bottom = 0;
const words = LINES.map(([text, size, above]): Layer => {
  const y = bottom + above;
  const height = size * LINE_HEIGHT;
  bottom = y + height;
  const field = new TextField({
    font,
    text,
    width: WIDTH,
    height,
    size,
    color: INK,
    align: "center",
  });
  return put(field, { x: -WIDTH / 2, y });
});
const LENGTH = bottom + 18;

const petals = [1, 2, 3].map((i) =>
  put(drawing.part(`petal${i}`).shape, { x: (i - 2) * 42, y: LENGTH - 106, scale: 0.46 }),
);

const half = WIDTH / 2;
const tail = sketch(
  [0x3d1340, `M${-half - 3} -2L${half + 3} -2L${half + 3} 36L0 16L${-half - 3} 36Z`],
  [0xfffbec, `M${-half} -3L${half} -3L${half} 31L0 12.5L${-half} 31Z`],
);
const ropes = sketch(
  [0x3d1340, `M-2 -52L${-half + 6} 0L${-half + 10} 0L0 -48L${half - 10} 0L${half - 6} 0L2 -52Z`],
  [0x3d1340, `M${-half - 10} -6L${half + 10} -6L${half + 10} 8L${-half - 10} 8Z`],
  [0xc98a5b, `M${-half - 7} -3L${half + 7} -3L${half + 7} 5L${-half - 7} 5Z`],
);

const cloth = group(
  put(sheet([-half - 3, 0, WIDTH + 6, LENGTH], INK)),
  put(sheet([-half, 0, WIDTH, LENGTH], CLOTH)),
  put(tail, { y: LENGTH }),
  ...[-1, 1].map((side) => put(sheet([side * (half - 6) - 1.5, 0, 3, LENGTH + 28], HEM))),
  put(ropes),
  ...words,
  ...petals,
);

const FLAP = 8;
const bat = new Actor("creatures/bat");
const flaps = new Clip({
  frames: FLAP,
  layers: bat.layers(
    keys([1, bat.pose("go1")], [4, bat.pose("go2"), ease.out], [FLAP + 1, bat.pose("go1")]),
  ),
});

const START = 40;
const REST = 334;
const [LOW, HIGH] = [122, 292 - LENGTH];
/** On so many units it gets going, and comes to rest. */
const SOFT = 13;
const at = (y: number): Pose => ({ it: { y } });
const rises = keys(
  [74, at(LOW)],
  [90, at(LOW - SOFT), ease.in],
  [REST - 16, at(HIGH + SOFT), ease.steady],
  [REST, at(HIGH), ease.out],
);

export const banner: readonly Layer[] = inFrames(
  START,
  END,
  put(cloth, { x: 521, motion: rises }),
  put(flaps, { x: 521, y: -70, scale: 0.4, motion: together(rises, sway(FLAP, { it: { y: 3 } })) }),
);
