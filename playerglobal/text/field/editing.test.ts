import { beforeAll, expect, test } from "vitest";
import { TextFormat } from "../TextFormat";
import { loadDeviceFonts } from "../testing";
import { replaceText } from "./editing";
import { TextField } from "./TextField";

beforeAll(loadDeviceFonts);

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

test("after any edit the lines are those of the whole text laid out anew", () => {
  const field = new TextField();
  Object.assign(field, { type: "input", multiline: true, wordWrap: true, width: 120, height: 90 });
  field.text = "The three wumbas\nclimb over a wall\n\nand push the big box into the river.";
  field.setTextFormat(new TextFormat(null, 20), 4, 22);
  field.setTextFormat(new TextFormat(null, 9), 40);
  const pieces = [
    "",
    "x",
    " ",
    "\n",
    "two words",
    "a\nb\n",
    "\r\n",
    "longerthanthewidthofthefield ",
  ];
  let seed = 7;
  const random = (below: number): number => {
    seed = (seed * 48271) % 2147483647;
    return seed % below;
  };
  for (let i = 0; i < 300; i++) {
    const from = random(field.length + 1);
    const to = Math.min(from + random(4) * random(8), field.length);
    const piece = pieces[random(pieces.length)];
    const wanted = field.text.slice(0, from) + piece + field.text.slice(to);
    replaceText(field, from, to, piece);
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
  const sizes = (): string =>
    Array.from(field.text, (char, i) => char + field.getTextFormat(i, i + 1).size).join(" ");
  replaceText(field, 2, 2, "1");
  replaceText(field, 5, 5, "2");
  expect(sizes()).toBe("a10 b10 110 c20 d20 220 e10 f10");
  replaceText(field, 4, 7, "3");
  expect(sizes()).toBe("a10 b10 110 c20 320 f10");
  replaceText(field, 3, 5, "");
  expect([sizes(), field._customRanges]).toEqual(["a10 b10 110 f10", []]);
});
