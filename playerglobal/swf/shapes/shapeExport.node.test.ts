/*
 * Checks the export of shapes by the calls that reach an exporter, without a canvas. A recorder
 * notes each call as a line of text, and the outlines are built from records in twips, 20 to a
 * pixel, so a side of 100 shows up as 5. The expected lists fix the order of the calls as well as
 * their arguments.
 */
import { expect, test } from "vitest";
import { SWFFillStyle } from "../data/SWFFillStyle";
import { SWFLineStyle2 } from "../data/SWFLineStyle2";
import { SWFShape } from "../data/SWFShape";
import { SWFShapeRecordEnd } from "../data/SWFShapeRecordEnd";
import {
  FILL_STYLE_0,
  NEW_STYLES,
  SWFShapeRecordStyleChange,
} from "../data/SWFShapeRecordStyleChange";
import { AS3GraphicsDataShapeExporter } from "../exporters/AS3GraphicsDataShapeExporter";
import type { DefaultShapeExporter } from "../exporters/DefaultShapeExporter";
import { SWFData } from "../SWFData";
import { TestShape } from "./testing";

/** An object that writes down what is called on it. */
function recorder(calls: string[]): object {
  return new Proxy(
    {},
    {
      // Whatever property is read comes back as a function, so the recorder needs no list of the
      // exporter's methods. `trim` takes away the space that a call without arguments leaves.
      get:
        (_, name) =>
        (...args: unknown[]) =>
          void calls.push(`${String(name)} ${args}`.trim()),
    },
  );
}

function callsOf(shape: SWFShape): string[] {
  const calls: string[] = [];
  shape.exportShape(recorder(calls) as DefaultShapeExporter);
  shape.clearPaths();
  return calls;
}

function square(): TestShape {
  const shape = new TestShape().fills(0x80ff0000).lines(20, 0xff00ff00);
  // The four lines come back to 0,0. Only the second fill is set, so the fill is expected the
  // other way round from the stroke.
  shape.move(0, 0, 0, 1, 1).line(100, 0).line(0, 100).line(-100, 0).line(0, -100);
  shape.records.push(new SWFShapeRecordEnd());
  return shape;
}

test("a square is filled backwards and stroked as drawn, time and again", () => {
  const shape = square();
  const calls = [
    "beginShape",
    "beginFills",
    `beginFill 16711680,${128 / 255}`,
    "moveTo 0,0",
    "lineTo 0,5",
    "lineTo 5,5",
    "lineTo 5,0",
    "lineTo 0,0",
    "endFill",
    "endFills",
    "beginLines",
    "lineStyle 1,65280,1,false,normal,round,round,round,3",
    "moveTo 0,0",
    "lineTo 5,0",
    "lineTo 5,5",
    "lineTo 0,5",
    "lineTo 0,0",
    "endLines true",
    "endShape",
  ];
  expect(callsOf(shape)).toEqual(calls);
  // Exporting must leave the shape as it was, so the second round gives the same calls.
  expect(callsOf(shape)).toEqual(calls);
  const data = new SWFData();
  data.writeSHAPE(shape);
  data.position = 0;
  // A SHAPE record holds no style lists, so the copy borrows those of the first shape before the
  // calls are compared.
  const copy = Object.assign(data.readSHAPE(), { fillStyles: shape.fillStyles });
  copy.lineStyles = shape.lineStyles;
  expect(callsOf(copy)).toEqual(calls);
  expect(callsOf(new SWFShape())).toEqual(["beginShape", "endShape"]);
});

test("runs that meet are joined, a closed one waits until none does", () => {
  const shape = new TestShape().fills(0);
  shape.move(0, 0, 1, 0).line(20, 0);
  // Starts and ends at 200,200, so it is never offered as a continuation. It is drawn last
  // although it comes second.
  shape.move(200, 200, 1, 0).line(20, 0).line(-20, 0);
  // This run and the next come in the wrong order on purpose. From 20,0 the later one must be
  // found first, and its end at 0,20 then leads to this one, which closes the outline at 0,0.
  shape.move(0, 20, 1, 0).line(0, -20);
  shape.move(20, 0, 1, 0).line(0, 20).line(-20, 0);
  shape.records.push(new SWFShapeRecordEnd());
  expect(callsOf(shape).filter((call) => /To/.test(call))).toEqual([
    "moveTo 0,0",
    "lineTo 1,0",
    "lineTo 1,1",
    "lineTo 0,1",
    "lineTo 0,0",
    "moveTo 10,10",
    "lineTo 11,10",
    "lineTo 10,10",
  ]);
});

test("styles that a record brings are used from it on, and the shape keeps its own", () => {
  const shape = new TestShape().fills(1, 2, 3).move(0, 0, 1, 0).line(20, 0);
  const change = new SWFShapeRecordStyleChange(null, NEW_STYLES | FILL_STYLE_0);
  change.fillStyles = [Object.assign(new SWFFillStyle(), { rgb: 4 })];
  // Index 1 now means the first style of the new list, hence the color 4 after the color 1. Both
  // have an alpha byte of 0.
  change.fillStyle0 = 1;
  shape.records.push(change);
  shape.line(20, 0).records.push(new SWFShapeRecordEnd());
  // The second round would start from the wrong color if the first had left the new list in the
  // shape.
  for (let build = 0; build < 2; build++) {
    expect(callsOf(shape).filter((call) => /beginFill /.test(call))).toEqual([
      "beginFill 1,0",
      "beginFill 4,0",
    ]);
    expect(shape.fillStyles).toHaveLength(3);
  }
});

test("a line shows its fill; a missing style shows as black, or as no line", () => {
  const shape = square();
  const line = new SWFLineStyle2();
  // 40 twips make a width of 2. With `noClose` the lines end with false even though the square
  // comes back to its start.
  Object.assign(line, { width: 40, hasFillFlag: true, noHScaleFlag: true, noClose: true });
  line.fillType = Object.assign(new SWFFillStyle(), { rgb: 0xff123456 });
  shape.lineStyles = [line];
  shape.fillStyles = [];
  expect(callsOf(shape)).toEqual(
    expect.arrayContaining([
      "beginFill 0,1",
      `lineStyle 2,${0x123456},1,false,horizontal,round,round,round,3`,
      "endLines false",
    ]),
  );
  shape.lineStyles = [];
  expect(callsOf(shape)).toContain("lineStyle NaN");
});

test("into a drawing: cleared first, lines ended, missing bitmaps unseen", () => {
  const shape = square();
  const calls: string[] = [];
  // The lookup below finds no character for any id, so the bitmap is expected as a fill with alpha
  // 0.
  shape.fillStyles = [Object.assign(new SWFFillStyle(), { type: 0x41, bitmapId: 65535 })];
  const exporter = new AS3GraphicsDataShapeExporter();
  exporter.init({ getDefinitionTag: () => null }, recorder(calls) as never);
  shape.exportShape(exporter);
  exporter.free();
  // Exporting through a freed exporter must not throw.
  shape.exportShape(exporter);
  expect(calls.slice(0, 3)).toEqual(["__clear", "__beginFill 0,0", "__moveTo 0,0"]);
  expect(calls).toContain("__lineStyle 1,65280,1,false,normal,round,round,3");
  expect(calls.slice(-2)).toEqual(["__lineStyle NaN", "__modified 0"]);
});
