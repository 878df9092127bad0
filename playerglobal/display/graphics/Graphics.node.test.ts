/*
 * Checks what a drawing records, with no rendering context: its bounds, its command codes, and how
 * it survives being read out as objects or copied. The table cases draw on a fresh `Graphics` and
 * then look at the result, either through `__getBounds` or by walking the flat command array. The
 * last two tests pass one drawing's content to another and check that neither depends on the other
 * afterwards.
 */
import { expect, test } from "vitest";
import { Vector$int, Vector$Number } from "../../language/vector/typedVectors";
import { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";
import { Graphics } from "./Graphics";
import {
  GraphicsEndFill,
  GraphicsGradientFill,
  GraphicsPath,
  GraphicsPathCommand,
  GraphicsSolidFill,
  GraphicsStroke,
} from "./graphicsData";

const { MOVE_TO, LINE_TO, CURVE_TO, CUBIC_CURVE_TO } = Graphics;

/**
 * `__getBounds` unites into the rectangle it is given, so an empty one has to be passed to get
 * this drawing's bounds alone.
 */
function boundsOf(graphics: Graphics): string {
  const bounds = new Rectangle();
  graphics.__getBounds(bounds);
  return bounds.toString();
}

// A curve counts by its turning point, not its control point: from y 0 over -40 back to 0 it
// reaches half of that, -20. The ellipse of size 5 is 4 wide because 5 >> 1 is 2 on either side.
test.each<[string, string, (graphics: Graphics) => unknown]>([
  ["a move alone", "(x=0, y=0, w=0, h=0)", (g) => g.moveTo(10, 10)],
  ["a line", "(x=10, y=10, w=10, h=20)", (g) => [g.moveTo(10, 10), g.lineTo(20, 30)]],
  [
    "a broad line behind a thin one: its start is as broad",
    "(x=0, y=-5, w=15, h=30)",
    (g) => [g.lineTo(10, 0), g.lineStyle(10), g.lineTo(10, 20)],
  ],
  [
    "a line without a style again",
    "(x=0, y=0, w=9, h=0)",
    (g) => [g.lineStyle(4), g.lineStyle(), g.lineTo(9, 0)],
  ],
  ["a curve that turns", "(x=0, y=-20, w=100, h=20)", (g) => g.curveTo(50, -40, 100, 0)],
  [
    "a curve that does not",
    "(x=0, y=0, w=100, h=10)",
    (g) => [g.moveTo(100, 10), g.curveTo(20, 9, 0, 0)],
  ],
  ["a cubic curve", "(x=0, y=-37, w=100, h=37)", (g) => g.cubicCurveTo(0, -50, 100, -50, 100, 0)],
  ["a circle", "(x=0.5, y=0.5, w=9, h=9)", (g) => g.drawCircle(5, 5, 4.5)],
  ["an ellipse of odd size", "(x=0, y=0, w=4, h=4)", (g) => g.drawEllipse(0, 0, 5, 5)],
])("bounds of %s", (_name, expected, draw) => {
  const graphics = new Graphics();
  draw(graphics);
  expect(boundsOf(graphics)).toBe(expected);
});

test.each<[string, number[], (graphics: Graphics) => unknown]>([
  [
    "rounded rectangle",
    [MOVE_TO, CURVE_TO, LINE_TO, CURVE_TO, LINE_TO, CURVE_TO, LINE_TO, CURVE_TO, LINE_TO],
    (g) => g.drawRoundRect(0, 0, 100, 50, 20),
  ],
  [
    "rounded to a circle",
    [MOVE_TO, CUBIC_CURVE_TO, CUBIC_CURVE_TO, CUBIC_CURVE_TO, CUBIC_CURVE_TO],
    (g) => g.drawRoundRect(0, 0, 20, 20, 40),
  ],
  [
    "radii below 1",
    [MOVE_TO, LINE_TO, LINE_TO, LINE_TO, LINE_TO],
    (g) => g.drawRoundRectComplex(0, 0, 10, 10, 0.5, 0.5, 0.5, 0.5),
  ],
  [
    "triangle",
    [MOVE_TO, LINE_TO, LINE_TO, LINE_TO],
    (g) => g.drawTriangles(Vector$Number.create(0, 0, 9, 0, 9, 9)),
  ],
  [
    "path with wide commands",
    [MOVE_TO, LINE_TO],
    (g) => {
      const { WIDE_MOVE_TO, WIDE_LINE_TO } = GraphicsPathCommand;
      const data = Vector$Number.create(7, 7, 1, 2, 7, 7, 3, 4);
      g.drawPath(Vector$int.create(WIDE_MOVE_TO, WIDE_LINE_TO), data);
      // Wide commands skip the first pair of their four values, so 7, 7 are dropped. The list
      // becomes code, 1, 2, code, 3, 4.
      expect(g._commands.slice(4, 6)).toEqual([3, 4]);
    },
  ],
])("commands of a %s", (_name, expected, draw) => {
  const graphics = new Graphics();
  draw(graphics);
  const codes: unknown[] = [];
  // Codes and arguments share one array, so `next` has to step over the arguments; entries from
  // `_commandsLength` on are stale.
  for (let at = 0; at < graphics._commandsLength; at = graphics.__list.next(at)) {
    codes.push(graphics._commands[at]);
  }
  expect(codes).toEqual(expected);
});

test("a drawing described by objects is drawn alike by another", () => {
  const first = new Graphics();
  // Out of range on purpose: the caller's own array is clamped too, to [1, 0].
  const alphas = [2, -1];
  first.lineStyle(2, 0, 1, true, "none", "square", "miter", 5);
  first.lineGradientStyle("radial", [1, 2], [1, 1], [0, 255], new Matrix(2), "reflect");
  first.beginGradientFill("linear", [1, 2], alphas, [300, 10]);
  first.drawRoundRect(0, 0, 100, 50, 20);
  first.endFill();
  first.beginFill(5, 0.5);
  first.cubicCurveTo(1, 2, 3, 4, 5, 6);
  expect(alphas).toEqual([1, 0]);

  const data = first.readGraphicsData();
  expect([...data].map((item) => item!.constructor)).toEqual([
    GraphicsStroke,
    GraphicsGradientFill,
    GraphicsPath,
    GraphicsEndFill,
    GraphicsSolidFill,
    GraphicsPath,
    GraphicsEndFill,
  ]);
  const second = new Graphics();
  second.drawGraphicsData(data);
  // Reading closed the last fill with a `GraphicsEndFill`, so the first drawing needs the same
  // ending before the lists can be equal.
  first.endFill();
  expect(second._commands).toEqual(first._commands);
  expect(boundsOf(second)).toBe(boundsOf(first));
});

test("a copy is independent; what cannot be drawn is refused and leaves no trace", () => {
  const source = new Graphics();
  source.drawRect(1, 2, 3, 4);
  const copy = new Graphics();
  copy.copyFrom(source);
  copy.copyFrom(copy);
  source.clear();
  expect([boundsOf(copy), boundsOf(source)]).toEqual([
    "(x=1, y=2, w=3, h=4)",
    "(x=0, y=0, w=0, h=0)",
  ]);
  copy.copyFrom(null);
  expect(copy.__hasCommands()).toBe(false);
  expect(() => copy.drawTriangles(Vector$Number.create(0, 0, 1, 1, 2, 2, 3, 3))).toThrow(
    "Not enough vertices to close a triangle.",
  );
  // The bitmap is checked before the list is touched, so the throw leaves the emptied copy without
  // commands.
  expect(() => copy.beginBitmapFill(null as never)).toThrow("Parameter bitmap must be non-null.");
  expect(copy.__hasCommands()).toBe(false);
});
