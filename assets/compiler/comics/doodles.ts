/*
 * Scatters a few small drawings over one field, built once when the module loads, and sets copies
 * of that field around a page. The scatter is worked out from the index alone, without random
 * numbers, so each build gives the same picture.
 */
import type { Layer } from "../characters/Clip";
import { group, put } from "../clips";
import { sketch } from "../pictures";

/* Pencil drawings on the paper around the comic: pale, so that one looks at the panels first. */

const PENCIL = 0xf7e7bd;
const PAPER = 0xfff6da;

const petal = sketch([PENCIL, "M0 24C-13 15 -16 -5 0 -26C16 -5 13 15 0 24Z"]);
const waves = sketch([
  PENCIL,
  "M-30 -6C-22 -16 -13 -16 -5 -7C3 2 11 2 19 -8L23 -4C13 9 2 8 -8 -2C-14 -9 -20 -9 -26 -1Z" +
    "M-18 10C-10 0 -1 0 7 9C15 18 23 18 31 8L35 12C25 25 14 24 4 14C-2 7 -8 7 -14 15Z",
]);
const boat = sketch(
  [PENCIL, "M-30 8L30 8C26 20 18 26 8 26L-12 26C-22 26 -28 19 -30 8Z"],
  [PENCIL, "M-3 4L-3 -30L1 -30L1 4ZM4 -28C18 -20 25 -9 26 3L4 3Z"],
);
const foot = sketch(
  [PENCIL, "M-10 24C-18 14 -16 -2 -8 -8C2 -14 14 -8 15 4C16 16 8 28 -1 28C-5 28 -8 27 -10 24Z"],
  [PENCIL, "M-16 -12C-22 -14 -22 -24 -15 -24C-8 -24 -8 -13 -16 -12Z"],
  [PENCIL, "M2 -16C-4 -18 -4 -28 3 -28C10 -28 10 -17 2 -16Z"],
  [PENCIL, "M18 -9C13 -12 14 -21 21 -20C27 -18 25 -9 18 -9Z"],
);
const sun = sketch(
  [PENCIL, "M-14 0C-14 -19 14 -19 14 0C14 19 -14 19 -14 0Z"],
  [PENCIL, "M-2 -30L2 -30L1 -20L-1 -20ZM-2 30L2 30L1 20L-1 20ZM-30 -2L-30 2L-20 1L-20 -1Z"],
  [PENCIL, "M30 -2L30 2L20 1L20 -1ZM-23 -20L-20 -23L-14 -15L-15 -14ZM23 -20L20 -23L14 -15L15 -14Z"],
  [PENCIL, "M-23 20L-20 23L-14 15L-15 14ZM23 20L20 23L14 15L15 14Z"],
);
const fruit = sketch(
  [PENCIL, "M0 -12C10 -20 26 -14 24 4C22 20 10 26 0 22C-10 26 -22 20 -24 4C-26 -14 -10 -20 0 -12Z"],
  [PENCIL, "M0 -15C0 -24 8 -30 18 -28C17 -20 10 -15 0 -15Z"],
  [PAPER, "M-15 -2C-14 -8 -9 -10 -6 -9C-10 -7 -12 -3 -12 2C-14 2 -15 0 -15 -2Z"],
);
const MOTIFS = [petal, boat, foot, sun, waves, fruit];

/**
 * Has to match the grid below: 7 columns of 80 make 560, and 5 rows of 100 make 500.
 */
const FIELD = { width: 560, height: 500 };
const CELL = { width: 80, height: 100 };

/** Over a field to the left of its origin, never two alike side by side. */
const field = group(
  ...Array.from({ length: 5 * 7 }, (_, i) => {
    const [column, row] = [i % 7, Math.floor(i / 7)];
    // The fractional part jumps about between 0 and 1: 0, 0.618, 0.236 and so on. It moves a motif
    // sideways and also turns it, by up to 25 degrees either way.
    const chance = (i * 0.618) % 1;
    // Along a row the motif goes on by one. The rows start at motifs 0, 2, 5, 1 and 4, so a motif
    // differs from those above and beside it. Another number of motifs needs this worked out anew.
    return put(MOTIFS[(column + 2 * row + (row >> 1)) % MOTIFS.length], {
      x: 8 - (column + 0.75 + 0.3 * (chance - 0.5) + (row % 2) * 0.25) * CELL.width,
      y: (row + 0.5 + 0.35 * (((i * 0.381) % 1) - 0.5)) * CELL.height,
      turn: 50 * (chance - 0.5),
      scale: 0.8,
    });
  }),
);

/** On all sides of a page of that size. */
export function doodles(width: number, height: number): Layer[] {
  // The field reaches to the left of its origin, so an origin at `width - aside` centres it: on a
  // page 760 wide it runs from 100 to 660. On a page narrower than the field `aside` is negative,
  // and the field juts out equally on both sides.
  const aside = (width - FIELD.width) / 2;
  return [
    put(field),
    put(field, { x: width, scaleX: -1 }),
    ...[-FIELD.height, height].map((y) => put(field, { x: width - aside, y })),
  ];
}
