/*
 * Builds the credits: a long cloth with its text in two languages, and a bat that draws it
 * upwards. The table of lines decides the rest: its summed heights give the length of the cloth,
 * and the length gives the height at which the ride ends. Cloth and bat are separate layers that
 * share one motion, so they stay together from START to END.
 */
import { Clip, type Layer } from "../../compiler/characters/Clip";
import { Font } from "../../compiler/characters/Font";
import { TextField } from "../../compiler/characters/TextField";
import { group, put } from "../../compiler/clips";
import { fitted } from "../../compiler/elements";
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

/** What is written there, in English and French: the size of the letters, and the room above them. */
type Line = readonly [en: string, fr: string, size: number, above: number];
const LINES: readonly Line[] = [
  ["3 Wumbas", "3 Wumbas", 35, 16],
  ["Story, levels,", "Histoire, niveaux,", 18, 16],
  ["drawings and sounds", "dessins et sons", 18, 2],
  ["by Korrimund", "par Korrimund", 22, 6],
  ["On the shoulders of", "Avec", 16, 30],
  ["planck", "planck", 20, 4],
  ["zlib", "zlib", 20, 2],
  ["libpng", "libpng", 20, 2],
  ["libjpeg-turbo", "libjpeg-turbo", 20, 2],
  ["giflib", "giflib", 20, 2],
  ["jxrlib", "jxrlib", 20, 2],
  ["FreeType", "FreeType", 20, 2],
  ["FFmpeg", "FFmpeg", 20, 2],
  ["liblzma", "liblzma", 20, 2],
  ["Thank you", "Merci", 26, 88],
  ["for playing!", "et bravo !", 26, 0],
  ["The End", "Fin", 42, 68],
];

const LINE_HEIGHT = 1.25;
const heightOf = ([, , size, above]: Line): number => above + size * LINE_HEIGHT;
/**
 * The height of the first so many lines together: 0 for none, and 59.75 + 38.5 = 98.25 for two.
 */
const down = (count: number): number =>
  LINES.slice(0, count).reduce((sum, line) => sum + heightOf(line), 0);
const LENGTH = down(LINES.length) + 18;

function words(language: 0 | 1): Layer[] {
  return LINES.map((line, i) => {
    const size = line[2];
    const height = size * LINE_HEIGHT;
    const look = { font, size, color: INK, align: "center" } as const;
    const field = new TextField({ ...look, text: line[language], width: WIDTH, height });
    // The sum up to and with this line is its lower edge, so the room stays above the letters: the
    // second field begins at 98.25 - 22.5 = 75.75.
    return put(field, { x: -WIDTH / 2, y: down(i + 1) - height });
  });
}

/**
 * At 636.75 they are in the gap before the last line, which goes from 604.25 to 672.25. Whoever
 * changes the last lines has to look at the 106 too.
 */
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

/**
 * The order matters, as later pieces cover earlier ones: of the ink below only a border of 3 is
 * left. The hems go 28 into the tail, whose slanting edge is at about 29.6 there.
 */
const cloth = group(
  put(sheet([-half - 3, 0, WIDTH + 6, LENGTH], INK)),
  put(sheet([-half, 0, WIDTH, LENGTH], CLOTH)),
  put(tail, { y: LENGTH }),
  ...[-1, 1].map((side) => put(sheet([side * (half - 6) - 1.5, 0, 3, LENGTH + 28], HEM))),
  put(ropes),
  put(fitted({ en: put(group(...words(0))), fr: put(group(...words(1))) })),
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
/**
 * With a LENGTH of 742.75, HIGH is -450.75, and the cloth without its tail ends at 292 when it
 * rests.
 */
const [LOW, HIGH] = [122, 292 - LENGTH];
/** On so many units it gets going, and comes to rest. */
const SOFT = 13;
const at = (y: number): Pose => ({ it: { y } });
/**
 * The steady part makes 546.75 units in 228 frames, about 2.4 in each. The frames are fixed, so
 * more lines make the cloth faster, not the ride longer.
 */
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
