/*
 * Draws a grid of cells through the shape export and compares it, pixel by pixel, with the same
 * cells filled one at a time. Since each inner border is recorded once for two cells, the export
 * has to hand it to both outlines, in opposite directions. The test needs OffscreenCanvas and
 * Path2D.
 */
import { expect, test } from "vitest";
import { SWFShapeRecordEnd } from "../data/SWFShapeRecordEnd";
import { DefaultShapeExporter } from "../exporters/DefaultShapeExporter";
import { TestShape } from "./testing";

const CELLS = 4;
const SIDE = 40;
const BULGE = 11;
/**
 * With x and y up to 3 no channel overflows, as 3 * 0x3f is 0xbd. Cell 2,1 gives 0xff7e3f40.
 */
const colorOf = (x: number, y: number) => 0xff000000 + x * 0x3f0000 + y * 0x3f00 + 0x40;

function context(): OffscreenCanvasRenderingContext2D {
  return new OffscreenCanvas(200, 200).getContext("2d", { willReadFrequently: true })!;
}

/** Each border is drawn once, with the fills of the cells on its two sides. */
function tiles(): TestShape {
  const shape = new TestShape();
  // Outside the grid 0 means no fill; inside, indexes count from 1, so cell 1,2 is 1 + 1 + 8 = 10.
  const cell = (x: number, y: number) =>
    x < 0 || y < 0 || x >= CELLS || y >= CELLS ? 0 : 1 + x + y * CELLS;
  const colors = Array.from({ length: CELLS ** 2 }, (_, i) =>
    colorOf(i % CELLS, Math.floor(i / CELLS)),
  );
  shape.fills(...colors);
  const side = SIDE * 20;
  const bulge = BULGE * 20;
  for (let at = 0; at <= CELLS; at++) {
    for (let along = 0; along < CELLS; along++) {
      // A border drawn to the right has the cell above on its left; one drawn downwards has the
      // cell with the higher x there.
      shape.move(along * side, at * side, cell(along, at - 1), cell(along, at));
      shape.curve(side / 2, bulge, side / 2, -bulge);
      shape.move(at * side, along * side, cell(at, along), cell(at - 1, along)).line(0, side);
    }
  }
  shape.records.push(new SWFShapeRecordEnd());
  return shape;
}

test("cells that share their borders are filled as if each were drawn alone", () => {
  const drawn = context();
  const exporter = new DefaultShapeExporter();
  exporter.beginFill = (color) => {
    drawn.fillStyle = `#${color.toString(16).padStart(6, "0")}`;
    drawn.beginPath();
  };
  exporter.endFill = () => drawn.fill("evenodd");
  exporter.moveTo = (x, y) => drawn.moveTo(x, y);
  exporter.lineTo = (x, y) => drawn.lineTo(x, y);
  exporter.curveTo = (cx, cy, x, y) => drawn.quadraticCurveTo(cx, cy, x, y);
  tiles().exportShape(exporter);

  const expected = context();
  for (let i = 0; i < CELLS ** 2; i++) {
    const x = (i % CELLS) * SIDE;
    const y = Math.floor(i / CELLS) * SIDE;
    const color = colorOf(i % CELLS, Math.floor(i / CELLS)) & 0xffffff;
    expected.fillStyle = `#${color.toString(16).padStart(6, "0")}`;
    const path = new Path2D();
    path.moveTo(x, y);
    path.quadraticCurveTo(x + SIDE / 2, y + BULGE, x + SIDE, y);
    path.lineTo(x + SIDE, y + SIDE);
    path.quadraticCurveTo(x + SIDE / 2, y + SIDE + BULGE, x, y + SIDE);
    expected.fill(path, "evenodd");
  }
  const pixels = drawn.getImageData(0, 0, 200, 200).data;
  const wanted = expected.getImageData(0, 0, 200, 200).data;
  // Pixel 4020 is column 20 of row 20, inside the first cell. This shows that something was
  // painted, as two blank canvases would match as well.
  expect(Array.from(wanted.slice(4 * 4020, 4 * 4021))).toEqual([0, 0, 0x40, 255]);
  const worst = pixels.reduce((most, value, i) => Math.max(most, Math.abs(value - wanted[i])), 0);
  expect(worst).toBeLessThanOrEqual(2);
});
