/*
 * Tests the functions that build tags from plain values, looking not at the built tags but at what
 * is read back from their bytes. `stored` makes that round trip and hands on the parsed copy, so a
 * value that was not written cannot satisfy a test. Shapes are then judged by the calls they make
 * on a `Recorder`, texts and buttons by their fields.
 */
import { expect, test } from "vitest";
import { Matrix } from "../../../display/geometry/Matrix";
import { DefaultShapeExporter } from "../../exporters/DefaultShapeExporter";
import type { ITag } from "../../ITag";
import { SWFData } from "../../SWFData";
import { SWFTagFactory } from "../SWFTagFactory";
import { createButton } from "./createButton";
import { createShape } from "./createShape";
import { createEditText, createFont, createText } from "./createText";
import { linearGradient, solidFill, stroke } from "./styles";

/** What a player gets of the tag, which must be all there is to it. */
function stored<T extends ITag>(tag: T): T {
  const data = new SWFData();
  tag.publish(data, 9);
  // Kept before the copy is written behind the first record, as the data grows then.
  const length = data.length;
  data.position = 0;
  const header = data.readTagHeader();
  const copy = new SWFTagFactory().create(header.type, header.contentLength);
  copy.parse(data, header.contentLength, 9);
  // Has parts read that were left for later, so that the second writing does not just pass on
  // their bytes.
  copy.toString();
  copy.publish(data, 9);
  // Parsing stopped at the end of the first record, so the copy was written right behind it and
  // the two halves can be compared.
  expect(data.__bytes().subarray(length)).toEqual(data.__bytes().subarray(0, length));
  return copy as T;
}

/** Writes down what is drawn. */
class Recorder extends DefaultShapeExporter {
  calls: string[] = [];
  constructor() {
    super();
    // Set on the instance, these functions hide the inherited methods of the same names.
    for (const name of [
      "beginFill",
      "beginGradientFill",
      "lineStyle",
      "moveTo",
      "lineTo",
      "curveTo",
      "endFill",
    ] as const) {
      this[name] = (...values: unknown[]) => {
        // Keeps four values at most, and arrays among them are joined by commas. Trimming removes
        // the space behind a call without values, such as "endFill".
        this.calls.push(`${name} ${values.slice(0, 4).join(" ")}`.trim());
      };
    }
  }
}

test("drawings cover each other in their order, and fills close by themselves", () => {
  const gradient = linearGradient(
    [
      [0, 0xff000000],
      [255, 0xffffffff],
    ],
    new Matrix(),
  );
  const tag = stored(
    createShape(3, [
      {
        fill: solidFill(0x80ff0000),
        line: stroke(2, 0xff00ff00),
        path: [
          ["move", 0, 0],
          ["line", 10, 0],
          ["curve", 20, 10, 10, 20],
        ],
      },
      { fill: gradient, path: [["move", 1, 1], ["line", 2, 1], ["line", 2, 2], ["close"]] },
    ]),
  );
  // The curve from 10,0 to 10,20 bends towards 20,10 but only gets halfway there: in its middle x
  // is 10 / 4 + 20 / 2 + 10 / 4 = 15.
  expect(String(tag.edgeBounds)).toBe("(x=0, y=0, w=15, h=20)");
  // The line is 2 wide, so it adds 1 on each side: 15 + 2 = 17 and 20 + 2 = 22.
  expect(String(tag.shapeBounds)).toBe("(x=-1, y=-1, w=17, h=22)");
  const recorder = new Recorder();
  tag.exportShape(recorder);
  // The fill runs against the order of the path and gets the edge from 0,0 to 10,20 that the path
  // leaves out. The line has just the two edges that were given.
  expect(recorder.calls).toEqual([
    `beginFill ${0xff0000} ${0x80 / 255}`,
    "moveTo 10 20",
    "curveTo 20 10 10 0",
    "lineTo 0 0",
    "lineTo 10 20",
    "endFill",
    `lineStyle 2 ${0x00ff00} 1 false`,
    "moveTo 0 0",
    "lineTo 10 0",
    "curveTo 20 10 10 20",
    "beginGradientFill linear 4278190080,4294967295 1,1 0,255",
    "moveTo 1 1",
    "lineTo 2 2",
    "lineTo 2 1",
    "lineTo 1 1",
    "endFill",
  ]);
});

test("texts name the characters of their font", () => {
  const advances = new Map([
    ["b", 0.5],
    ["a", 0.25],
  ]);
  const font = stored(
    createFont({ characterId: 1, name: "Arial Bold", ascent: 0.9, descent: 0.2, advances }),
  );
  expect(font.fontName).toBe("Arial Bold");
  const text = stored(
    createText({
      characterId: 2,
      font,
      text: `ab\n${"a".repeat(300)}`,
      size: 20,
      color: 0x80ff0000,
      lineHeight: 25,
    }),
  );
  // At size 20 an "a" advances by 0.25 * 20 = 5. The second line is split after 255 glyphs, so its
  // rest of 45 starts at 255 * 5 = 1275.
  expect(
    text.records.map(({ styles, xOffset, yOffset }) => [styles & 3, xOffset, yOffset]),
  ).toEqual([
    [3, 0, 0],
    [3, 0, 25],
    [3, 1275, 25],
  ]);
  const [{ glyphEntries }] = text.records;
  expect(glyphEntries.map(({ index }) => String.fromCharCode(font.codeTable[index]))).toEqual([
    "a",
    "b",
  ]);
  expect(glyphEntries.map(({ advance }) => advance)).toEqual([5, 10]);
  // The font has no advance for "c", and the error must name that character.
  expect(() => createText({ characterId: 2, font, text: "c", size: 20, color: 0 })).toThrow('"c"');
});

test("labels and buttons", () => {
  const label = stored(
    createEditText({
      characterId: 4,
      width: 100,
      height: 20,
      fontId: 1,
      size: 12,
      color: 0xff000000,
      text: "é",
      align: "center",
    }),
  );
  // The size of 12 is stored in twentieths, as 240.
  expect(label).toMatchObject({ initialText: "é", fontHeight: 240, align: 2, flags1: 0x8d });
  const button = stored(
    createButton(5, [
      { characterId: 6, states: ["up", "over"] },
      { characterId: 7, states: ["over", "hit"], matrix: new Matrix(1, 0, 0, 1, 3, 4) },
    ]),
  );
  const shown = ["up", "over", "down", "hit"].map((state) =>
    button.getRecordsByState(state)!.map(({ characterId }) => characterId),
  );
  // In "over" the earlier part comes first, being the lower one. "down" shows nothing and gives an
  // empty list, not null.
  expect(shown).toEqual([[6], [6, 7], [], [7]]);
});
