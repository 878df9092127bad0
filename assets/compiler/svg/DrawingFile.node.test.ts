/*
 * Reads small drawings made of strings and checks what becomes of them: the parts with their
 * matrices and fills, what is left out, where gradients lie, and what is refused with which words.
 */
import { expect, test } from "vitest";
import { DrawingFile } from "./DrawingFile";

function drawing(...content: string[]): DrawingFile {
  return new DrawingFile("toy.svg", `<svg fill-rule="evenodd">\n${content.join("\n")}\n</svg>`);
}

test("groups are parts around their pivots; what lies loose between them joins", () => {
  const { parts } = drawing(
    '<rect width="4" height="2" fill="red"/><circle r="1" fill="#00f"/>',
    '<g id="arm" transform="translate(5 6)"><g transform="scale(2)" fill="#123456">',
    '<rect x="1" width="3" height="1" opacity=".5"/></g></g>',
    '<g id="blink" transform="matrix(0 0 0 0 9 9)"><rect width="1" height="1"/></g>',
  );
  expect(parts.map(({ id, matrix, hidden, fills }) => [id, matrix, hidden, fills.length])).toEqual([
    ["part1", [1, 0, 0, 1, 0, 0], false, 2],
    ["arm", [1, 0, 0, 1, 5, 6], false, 1],
    ["blink", [0, 0, 0, 0, 9, 9], true, 1],
  ]);
  // The shift of the top group stays in the matrix of the part, while the scale of the inner group
  // goes into the points: the right edge at 1 + 3 = 4 becomes 8.
  const [arm] = parts[1].fills;
  expect(arm.paint).toEqual({ kind: "color", color: 0x80123456 });
  expect(arm.steps[1]).toEqual(["line", 8, 0]);
});

test("what the artist has hidden is not drawn", () => {
  const inner = '<rect width="1" height="1" fill="red"/>';
  const { parts } = drawing(
    `<g style="display:none">${inner}</g><g><g visibility="hidden">${inner}</g></g>`,
  );
  // A hidden group at the top still leaves a part, with no fills, just as one whose content is
  // hidden.
  expect(parts.map(({ fills }) => fills)).toEqual([[], []]);
});

test("a gradient lies across the box of its path, and takes its colours from another", () => {
  const { parts } = drawing(
    '<defs><linearGradient id="colors"><stop offset="0" stop-color="#fff"/>',
    '<stop offset="50%" style="stop-color:#000000;stop-opacity:0.5"/></linearGradient>',
    '<linearGradient id="down" href="#colors" x1="0" x2="0" y2="1"/></defs>',
    '<rect x="10" y="20" width="40" height="60" fill="url(#down)"/>',
  );
  const [{ paint }] = parts[0].fills;
  expect(paint).toMatchObject({
    kind: "linear",
    stops: [
      [0, 0xffffffff],
      [128, 0x80000000],
    ],
  });
  // From (-1, 0) and (1, 0) to the middles of the upper and the lower edge.
  const [a, b, , , x, y] = (paint as { matrix: readonly number[] }).matrix;
  // The matrix takes (-1, 0) to (x - a, y - b) and (1, 0) to (x + a, y + b). As x1 and x2 are 0,
  // both ends have the x of the left side, 10; y goes from 20 to 20 + 60 = 80.
  expect([x - a, y - b, x + a, y + b]).toEqual([10, 20, 10, 80]);
});

test.each([
  ['<text id="title">3</text>', '<text id="title">: This is not drawn. Turn the text into paths'],
  ['<path d="M0 0L9 9" stroke="red"/>', "Strokes have no joins here. Turn the stroke into a path."],
  ['<g opacity=".5"><rect width="1" height="1"/></g>', "A group cannot be translucent"],
  ['<rect width="1" height="1" fill="url(#sky)"/>', 'The fill "url(#sky)" is unknown.'],
  ['<path d="M0 0K" fill="red"/>', "The path cannot be read"],
  ['<rect width="1" height="1" clip-path="url(#a)"/>', "It has a clip-path."],
  ['<rect width="1" height="1" transform="scale(half)"/>', 'The transform "scale(half)"'],
  ['<rect width="4000" height="1"/>', "An edge is 4000 long."],
  [
    '<path fill-rule="nonzero" d="M0 0H20V20H0ZM10 10H30V30H10Z"/>',
    "Parts of the path lie over each other.",
  ],
])("%s is refused with its place and advice", (element, message) => {
  expect(() => drawing("", element)).toThrow("toy.svg, line 3, <");
  expect(() => drawing("", element)).toThrow(message);
});

test("a hole that runs the other way round is the same for both rules", () => {
  // The outer square goes right and then down, the inner one down and then right. Within the hole
  // the windings add up to 1 - 1 = 0, and evenodd counts two borders: both rules leave it empty.
  const ring = '<path fill-rule="nonzero" d="M0 0H20V20H0ZM5 5V15H15V5Z"/>';
  expect(drawing(ring).parts[0].fills).toHaveLength(1);
});
