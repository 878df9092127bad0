/*
 * Turns rectangles, ellipses, rounded rectangles, path data and triangles into the move, line and
 * curve commands of a CommandList. Rounded rectangles become plain ones when there is nothing to
 * round, and addRoundRect draws an ellipse when its corners meet. The outlines and triangles end
 * at the point where they began, and numbers missing from the given data count as 0.
 */
import { ArgumentError } from "../../kernel/errors/topLevel";
import type { CommandList } from "../../render/vector/CommandList";
import { GraphicsPathCommand } from "./graphicsData";

/** How far the control points of a quarter of a circle lie along its tangents, in radii. */
const QUARTER = (4 / 3) * (Math.SQRT2 - 1);

type Values = ArrayLike<number>;

export function addRect(
  list: CommandList,
  x: number,
  y: number,
  width: number,
  height: number,
): void {
  const right = x + width;
  const bottom = y + height;
  list.moveTo(x, y);
  list.lineTo(right, y);
  list.lineTo(right, bottom);
  list.lineTo(x, bottom);
  list.lineTo(x, y);
}

export function addEllipse(
  list: CommandList,
  x: number,
  y: number,
  radiusX: number,
  radiusY: number,
): void {
  // Four cubic curves run from the right side by way of the bottom. QUARTER is about 0.5523, so
  // with a radius of 100 the control points lie 55.23 from the center lines.
  const kx = radiusX * QUARTER;
  const ky = radiusY * QUARTER;
  const left = x - radiusX;
  const right = x + radiusX;
  const top = y - radiusY;
  const bottom = y + radiusY;
  list.moveTo(right, y);
  list.arcTo(right, y + ky, x + kx, bottom, x, bottom);
  list.arcTo(x - kx, bottom, left, y + ky, left, y);
  list.arcTo(left, y - ky, x - kx, top, x, top);
  list.arcTo(x + kx, top, right, y - ky, right, y);
}

/** Radii are halves of the ellipse's sides, as whole numbers, and at most half the rectangle. */
export function addRoundRect(
  list: CommandList,
  x: number,
  y: number,
  width: number,
  height: number,
  ellipseWidth: number,
  ellipseHeight: number,
): void {
  // This also catches NaN.
  if (!ellipseWidth || !ellipseHeight) {
    addRect(list, x, y, width, height);
    return;
  }
  const halfWidth = width >> 1;
  const halfHeight = height >> 1;
  // For 100 by 40 with an ellipse of 20 by 60, rx is min(10, 50) = 10 and ry is min(30, 20) = 20.
  // Only the height is used up, so corners are drawn and not an ellipse.
  const rx = Math.min(ellipseWidth >> 1, halfWidth);
  const ry = Math.min(ellipseHeight >> 1, halfHeight);
  if (rx === halfWidth && ry === halfHeight) {
    addEllipse(list, x + rx, y + ry, rx, ry);
    return;
  }
  const corner = { x: rx, y: ry };
  addOutline(list, x, y, width, height, corner, corner, corner, corner);
}

export function addRoundRectComplex(
  list: CommandList,
  x: number,
  y: number,
  width: number,
  height: number,
  topLeft: number,
  topRight: number,
  bottomLeft: number,
  bottomRight: number,
): void {
  // The radii are cut to whole numbers for this test only: four of 0.5 give a plain rectangle, but
  // once one reaches 1, all go on with their fractions.
  if ((topLeft | 0 || topRight | 0 || bottomLeft | 0 || bottomRight | 0) === 0) {
    addRect(list, x, y, width, height);
    return;
  }
  const [a, b, c, d] = [topLeft, topRight, bottomLeft, bottomRight].map((r) => ({ x: r, y: r }));
  addOutline(list, x, y, width, height, a, b, c, d);
}

interface Radii {
  readonly x: number;
  readonly y: number;
}

/** From the right side on, clockwise: the lower right corner comes first. */
function addOutline(
  list: CommandList,
  x: number,
  y: number,
  width: number,
  height: number,
  topLeft: Radii,
  topRight: Radii,
  bottomLeft: Radii,
  bottomRight: Radii,
): void {
  const right = x + width;
  const bottom = y + height;
  list.moveTo(right, bottom - bottomRight.y);
  // The control point is the corner itself. With a radius of 8 the middle of the curve lies 2 from
  // both sides; on a circle it would be about 2.34.
  list.curveTo(right, bottom, right - bottomRight.x, bottom);
  list.lineTo(x + bottomLeft.x, bottom);
  list.curveTo(x, bottom, x, bottom - bottomLeft.y);
  list.lineTo(x, y + topLeft.y);
  list.curveTo(x, y, x + topLeft.x, y);
  list.lineTo(right - topRight.x, y);
  list.curveTo(right, y, right, y + topRight.y);
  list.lineTo(right, bottom - bottomRight.y);
}

/** Values beyond the end of the data are 0. */
export function addPath(list: CommandList, commands: Values, data: Values): void {
  let at = 0;
  // Arguments are evaluated from left to right, so x is read before y. A move and a line with the
  // data 10, 20, 30 give (10, 20) and (30, 0).
  const next = () => data[at++] ?? 0;
  // A value without a case is passed over and uses up no data.
  for (let i = 0; i < commands.length; i++) {
    switch (commands[i]) {
      case GraphicsPathCommand.MOVE_TO:
        list.moveTo(next(), next());
        break;
      case GraphicsPathCommand.LINE_TO:
        list.lineTo(next(), next());
        break;
      case GraphicsPathCommand.WIDE_MOVE_TO:
        // The wide forms skip two numbers before their point: of 0, 0, 5, 6 the point is (5, 6).
        at += 2;
        list.moveTo(next(), next());
        break;
      case GraphicsPathCommand.WIDE_LINE_TO:
        at += 2;
        list.lineTo(next(), next());
        break;
      case GraphicsPathCommand.CURVE_TO:
        list.curveTo(next(), next(), next(), next());
        break;
      case GraphicsPathCommand.CUBIC_CURVE_TO:
        list.cubicCurveTo(next(), next(), next(), next(), next(), next());
        break;
    }
  }
}

/** Without indices, every three vertices make a triangle. */
export function addTriangles(list: CommandList, vertices: Values, indices: Values | null): void {
  const vertexCount = Math.trunc(vertices.length / 2);
  // Checked before anything is recorded: 6 vertices make two triangles, 4 throw.
  if (indices === null && vertexCount % 3 !== 0) {
    throw new ArgumentError("Not enough vertices to close a triangle.");
  }
  const count = indices === null ? vertexCount : indices.length;
  // An index missing at the end stands for vertex 0: the indices 0, 1, 2, 2 give a second triangle
  // of the vertices 2, 0 and 0.
  const vertexAt = (i: number) => (indices === null ? i : (indices[i] ?? 0));
  const xAt = (i: number) => vertices[2 * vertexAt(i)] ?? 0;
  const yAt = (i: number) => vertices[2 * vertexAt(i) + 1] ?? 0;
  for (let i = 0; i < count; i += 3) {
    list.moveTo(xAt(i), yAt(i));
    list.lineTo(xAt(i + 1), yAt(i + 1));
    list.lineTo(xAt(i + 2), yAt(i + 2));
    list.lineTo(xAt(i), yAt(i));
  }
}
