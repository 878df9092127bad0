import { expect, test } from "vitest";
import type { SWFShapeRecord } from "../../data/SWFShapeRecord";
import { TestShape } from "../../shapes/testing";
import { morphRecords } from "./morphRecords";

const shape = () => new TestShape();
const texts = (records: readonly SWFShapeRecord[]) =>
  records.map((record) => String(record).replace(/\[SWFShapeRecord(\w+)\]/, "$1"));

test.each<[string, TestShape, TestShape, number, string[]]>([
  [
    "edges are cut toward zero",
    shape().line(10, 0),
    shape().line(20, -3),
    0.5,
    ["StraightEdge General: 15,-1"],
  ],
  [
    "a straight edge becomes a curve beside one",
    shape().line(5, -5),
    shape().curve(2, -2, 3, 3),
    0,
    ["CurvedEdge ControlDelta: 2,-2, AnchorDelta: 3,-3"],
  ],
  [
    "the pen goes between the places, and stays where it is already",
    shape().move(100, 0, 0, 1).line(10, 0).move(0, 0, 0, 1).line(10, 0),
    shape().move(200, 0, 0, 2).line(30, 0).line(10, 0),
    0.5,
    [
      "StyleChange MoveTo: 150,0, FillStyle0: 0, FillStyle1: 1, LineStyle: 0",
      "StraightEdge General: 20,0",
      "StyleChange MoveTo: 115,0, FillStyle0: 0, FillStyle1: 1, LineStyle: 0",
      "StraightEdge General: 10,0",
    ],
  ],
  [
    "a move of the end alone moves the pen back to where it was once",
    shape().line(10, 0).line(10, 0),
    shape().line(10, 0).move(-10, 0, 0, 0).line(10, 0),
    0.5,
    ["StraightEdge General: 10,0", "StyleChange MoveTo: 0,0", "StraightEdge General: 10,0"],
  ],
])("%s", (_, start, end, ratio, expected) => {
  expect(texts(morphRecords(start.records, end.records, ratio))).toEqual(expected);
});
