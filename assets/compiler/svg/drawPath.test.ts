/*
 * Draws sample paths twice on a canvas and compares the opacity of every pixel. One picture comes
 * from drawPath, whose steps in the outline are replayed on a Path2D; the other comes from the
 * browser's own reading of the same text. A second group checks that broken texts are refused with
 * the expected message.
 */
import { expect, test } from "vitest";
import { drawPath } from "./drawPath";
import { Outline } from "./Outline";

/** Large, since browsers draw small curves coarsely. */
const SCALE = 4;
const SIZE = 100 * SCALE;
/** Of 255: edges lie within an eighth of a unit. */
const ALIKE = 128;

function inked(path: Path2D): Uint8ClampedArray {
  const context = new OffscreenCanvas(SIZE, SIZE).getContext("2d")!;
  context.scale(SCALE, SCALE);
  context.fill(path, "evenodd");
  // A pixel has four bytes, and the last of them is its alpha.
  return context.getImageData(0, 0, SIZE, SIZE).data.filter((_, i) => i % 4 === 3);
}

test.each([
  ["lines", "M10 10H90V90h-80z m10,10 60 0 0 60-60 0Z"],
  ["cubic curves", "M10,50C10-20,90-20,90,50S50,120 50,80s-30,30-40-30"],
  ["quadratic curves", "M5 50Q25 0 50 50T95 50L95 95t-30-10q-40 20-60 0"],
  ["arcs", "M20 50a30 20 30 1 0 60 0 30 20 30 01-60 0M50 10A8 8 0 1150 26A8 8 0 0 1 50 10Z"],
  ["arcs that are too small for their ends", "M10 90A5 10 20 0 1 90 40L50 95"],
  ["numbers without blanks", "M.5.5l1e2-.5-50.5 9.9e1z"],
])("%s are drawn as the browser draws them", (_name, data) => {
  const outline = new Outline([1, 0, 0, 1, 0, 0]);
  drawPath(data, outline);
  const path = new Path2D();
  for (const step of outline.steps) {
    if (step[0] === "move") path.moveTo(step[1], step[2]);
    else if (step[0] === "line") path.lineTo(step[1], step[2]);
    else if (step[0] === "curve") path.quadraticCurveTo(step[1], step[2], step[3], step[4]);
    else path.closePath();
  }
  const drawn = inked(path);
  const wanted = inked(new Path2D(data));
  // If both pictures stayed blank they would be alike, so the browser's must have some full ink.
  expect(wanted.some((alpha) => alpha === 255)).toBe(true);
  const worst = wanted.reduce((most, alpha, i) => Math.max(most, Math.abs(alpha - drawn[i])), 0);
  expect(worst).toBeLessThan(ALIKE);
});

// In turn: numbers are missing, no command comes first, the letter is unknown, and a number
// follows Z.
test.each(["M10 10 L", "10 10", "M0 0 X", "M0 0Z 5"])("%j cannot be read", (data) => {
  expect(() => drawPath(data, new Outline([1, 0, 0, 1, 0, 0]))).toThrow("cannot be read from");
});
