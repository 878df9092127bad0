/*
 * Checks a field's editing against slower or simpler ways to reach the same result. Random edits
 * go through replaceText, and the lines it leaves are compared with a full layout, or the states
 * it passes through with those that undo and redo bring back. Formats are compared as text, each
 * character followed by its size. The pseudo-random numbers begin from a fixed seed, so a failing
 * edit comes back under the same number on the next run.
 */
import { beforeAll, expect, test } from "vitest";
import type { int } from "../../kernel/numbers";
import { TextFormat } from "../TextFormat";
import { loadDeviceFonts } from "../testing";
import { replaceText, undo } from "./edits";
import { TextField } from "./TextField";

beforeAll(loadDeviceFonts);

/**
 * Spreading a line copies its own fields but not the getter for its upper edge. Runs are cut down
 * to places and font size, so glyphs and pens take no part in the comparison.
 */
const layoutOf = ({ _lines, _textHeight, _maxScrollV }: TextField): unknown => [
  _lines.map((line) => ({
    ...line,
    _ranges: line._ranges.map(({ _start, _end, _posX, _width, _format }) => {
      return [_start, _end, _posX, _width, _format._size];
    }),
  })),
  _textHeight,
  _maxScrollV,
];

/**
 * The empty piece turns an edit into a plain removal. The 250 letters exceed the 200 that
 * breakLines measures first of a long word.
 */
const PIECES = [
  "",
  "x",
  " ",
  "\n",
  "two words",
  "a\nb\n",
  "\r\n",
  "longerthanthewidthofthefield ",
  "w".repeat(250),
];

/**
 * The modulus is prime and the seed starts between 0 and it, so the seed never becomes 0 and
 * sticks there. Products stay below 2 ** 53 and are therefore exact.
 */
function dice(): (below: number) => number {
  let seed = 7;
  return (below) => {
    seed = (seed * 48271) % 2147483647;
    return seed % below;
  };
}

function randomEdit(field: TextField, random: (below: number) => number): [int, int, string] {
  const from = random(field.length + 1);
  // Removes up to 3 * 7 = 21 characters, often none, and never reaches behind the end.
  const to = Math.min(from + random(4) * random(8), field.length);
  return [from, to, PIECES[random(PIECES.length)]];
}

/** Each character with the size of its font. */
const sizesOf = (field: TextField): string =>
  Array.from(field.text, (char, i) => char + field.getTextFormat(i, i + 1).size).join(" ");

test("after any edit the lines are those of the whole text laid out anew", () => {
  const field = new TextField();
  Object.assign(field, { type: "input", multiline: true, wordWrap: true, width: 120, height: 90 });
  field.text = "The three wumbas\nclimb over a wall\n\nand push the big box into the river.";
  field.setTextFormat(new TextFormat(null, 20), 4, 22);
  field.setTextFormat(new TextFormat(null, 9), 40);
  const random = dice();
  for (let i = 0; i < 300; i++) {
    const [from, to, piece] = randomEdit(field, random);
    const wanted = field.text.slice(0, from) + piece + field.text.slice(to);
    replaceText(field, from, to, piece);
    // Holds fresh copies, so the second layout below cannot change what it is compared with.
    const edited = layoutOf(field);
    expect(field.text).toBe(wanted);
    field.__needFormat();
    field.__layOut();
    expect(edited, `edit ${i}`).toEqual(layoutOf(field));
  }
});

test("new text has the format of what it follows or replaces", () => {
  const field = new TextField();
  field.defaultTextFormat = new TextFormat(null, 10);
  field.text = "abcdef";
  field.setTextFormat(new TextFormat(null, 20), 2, 4);
  replaceText(field, 2, 2, "1");
  replaceText(field, 5, 5, "2");
  // Here 110 is the character 1 at size 10, and 220 the character 2 at size 20.
  expect(sizesOf(field)).toBe("a10 b10 110 c20 d20 220 e10 f10");
  replaceText(field, 4, 7, "3");
  expect(sizesOf(field)).toBe("a10 b10 110 c20 320 f10");
  replaceText(field, 3, 5, "");
  expect([sizesOf(field), field._customRanges]).toEqual(["a10 b10 110 f10", []]);
  // The end lies far behind the four characters, yet the g appended next keeps the default size.
  field.setTextFormat(new TextFormat(null, 30), 3, 99);
  field.appendText("g");
  expect(sizesOf(field)).toBe("a10 b10 110 f30 g10");
});

test("edits are undone and redone with their formats, until the program sets a text", () => {
  const field = new TextField();
  field.type = "input";
  field.text = "The three wumbas climb over a wall.";
  field.setTextFormat(new TextFormat(null, 20), 4, 9);
  field.setTextFormat(new TextFormat(null, 30), 20);
  const random = dice();
  const states = [sizesOf(field)];
  for (let i = 0; i < 50; i++) {
    replaceText(field, ...randomEdit(field, random));
    states.push(sizesOf(field));
  }
  const last = states.at(-1);
  const undone: string[] = [];
  // Edits may have merged into fewer steps; undoing with none left changes nothing.
  for (let i = 0; i < 50; i++) {
    undo(field);
    undone.push(sizesOf(field));
  }
  expect(undone.at(-1)).toBe(states[0]);
  expect(states).toEqual(expect.arrayContaining(undone));
  for (let i = 0; i < 50; i++) undo(field, true);
  expect(sizesOf(field)).toBe(last);
  field.text = "new";
  undo(field);
  expect(field.text).toBe("new");
});

test.each([true, false])("the caret stays in view while text is typed; lines wrap: %s", (wraps) => {
  const random = dice();
  for (let width = 40; width < 100; width++) {
    const format = new TextFormat();
    format.align = ["left", "center", "right"][width % 3];
    const field = new TextField();
    field.type = "input";
    field.wordWrap = wraps;
    field.width = width;
    field.defaultTextFormat = format;
    field.height = 50;
    for (let i = 0; i < 40; i++) {
      replaceText(field, field.caretIndex, field.caretIndex, "iW a"[random(4)]);
      const { x, y, height } = field._caretRect;
      expect(x >= 0 && x <= width && y >= 0 && y + height <= 50).toBe(true);
      // Wrapped text has room by definition, so the caret must never scroll it sideways.
      if (wraps) expect(field.scrollH).toBe(0);
    }
  }
});
