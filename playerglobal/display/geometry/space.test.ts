/*
 * Checks Matrix3D, PerspectiveProjection, Vector3D and Utils3D. Raw matrix data runs column after
 * column, as in DOMMatrix.toFloat64Array, so composed operations can be compared with the browser
 * number by number. Other tests take matrices apart and put them together again, or trace single
 * points through a projection. The projection depends on stageSize.current, which is shared by all
 * tests here: it is set before the projection is built and cleared after each test.
 */
import { afterEach, expect, test } from "vitest";
import {
  Vector$Number,
  Vector$zovir_DOT_geom_DOT_Vector3D,
} from "../../language/vector/typedVectors";
import { Matrix3D } from "./Matrix3D";
import { PerspectiveProjection } from "./PerspectiveProjection";
import { stageSize } from "./stageSize";
import { Utils3D } from "./Utils3D";
import { Vector3D } from "./Vector3D";

const { X_AXIS, Y_AXIS, Z_AXIS } = Vector3D;

/**
 * Spreads both sides first, so that typed vectors, typed arrays and plain lists compare alike. The
 * length is checked as well, since the loop alone would pass when values are missing.
 */
function expectClose(found: Iterable<number>, expected: Iterable<number>, digits = 9): void {
  const wanted = [...expected];
  const values = [...found];
  expect(values).toHaveLength(wanted.length);
  for (const [i, value] of values.entries()) expect(value).toBeCloseTo(wanted[i], digits);
}

function partsOf({ x, y, z, w }: Vector3D): number[] {
  return [x, y, z, w];
}

afterEach(() => {
  stageSize.current = null;
});

test("operations agree with the browser's own matrix", () => {
  const pivot = new Vector3D(3, 4, 5);
  const matrix = new Matrix3D();
  matrix.appendRotation(30, new Vector3D(1, 2, 3), pivot);
  matrix.appendScale(2, 3, 4);
  matrix.appendTranslation(5, 6, 7);
  matrix.prependTranslation(1, 1, 2);
  matrix.prependRotation(-70, X_AXIS);
  // Appended steps act after the matrix and prepended ones before it, whereas DOMMatrix applies
  // its last call first. The list therefore starts with the last appended step and ends with the
  // last prepended one; the pivot becomes a move there and back around the rotation.
  const peer = new DOMMatrix()
    .translate(5, 6, 7)
    .scale(2, 3, 4)
    .translate(3, 4, 5)
    .rotateAxisAngle(1, 2, 3, 30)
    .translate(-3, -4, -5)
    .translate(1, 1, 2)
    .rotateAxisAngle(1, 0, 0, -70);
  expectClose(matrix.rawData, peer.toFloat64Array());
  // Rotations and moves leave the determinant alone, so only the scales count: 2 × 3 × 4.
  expect(matrix.determinant).toBeCloseTo(24, 9);
  expect(matrix.invert()).toBe(true);
  expectClose(matrix.rawData, peer.inverse().toFloat64Array());
});

test("turning about z brings x to y; a matrix that flattens has no inverse", () => {
  const matrix = new Matrix3D();
  matrix.appendRotation(90, Z_AXIS);
  expectClose(partsOf(matrix.transformVector(X_AXIS)), [0, 1, 0, 1]);
  const flat = new Matrix3D();
  // The determinant is about 1e-12, which invert treats as 0: it returns false and leaves the
  // numbers untouched.
  flat.appendScale(0.0001, 0.0001, 0.0001);
  const before = [...flat.rawData];
  expect(flat.invert()).toBe(false);
  expect([...flat.rawData]).toEqual(before);
});

test.each([
  ["eulerAngles", [0, 0, Math.PI / 2, 0]],
  ["quaternion", [0, 0, Math.SQRT1_2, Math.SQRT1_2]],
  ["axisAngle", [0, 0, 1, Math.PI / 2]],
])("taking apart and putting together with %s", (style, orientation) => {
  // The first three columns have lengths 2, 3 and 4, which are the scales. Divided by them, x
  // points to y and y to -x, a quarter turn about z; the last column is the position.
  const raw = [0, 2, 0, 0, -3, 0, 0, 0, 0, 0, 4, 0, 10, 20, 30, 1];
  const matrix = new Matrix3D(Vector$Number.create(...raw));
  const parts = matrix.decompose(style);
  expectClose(partsOf(parts[0]!), [10, 20, 30, 0]);
  expectClose(partsOf(parts[1]!), orientation);
  expectClose(partsOf(parts[2]!), [2, 3, 4, 0]);
  // Cleared so that the result can only come from the parts.
  matrix.identity();
  expect(matrix.recompose(parts, style)).toBe(true);
  expectClose(matrix.rawData, raw);
});

test.each(["eulerAngles", "quaternion", "axisAngle"])("any rotation survives %s", (style) => {
  // The trace of a rotation is 1 + 2 cos of its angle, about 0.65 at 100 degrees and -0.97 at 170,
  // so both sides of the trace test in quaternionOf are covered.
  for (const degrees of [100, 170, -179]) {
    for (const axis of [X_AXIS, Y_AXIS, Z_AXIS, new Vector3D(-1, 2, 0.5)]) {
      const matrix = new Matrix3D();
      matrix.appendRotation(degrees, axis);
      const copy = new Matrix3D();
      copy.recompose(matrix.decompose(style), style);
      expectClose(copy.rawData, matrix.rawData, 6);
    }
  }
});

test("a scale of 0 is refused", () => {
  // The parts are position, rotation and scale in that order; the scale has a y of 0.
  const parts = [new Vector3D(), new Vector3D(), new Vector3D(1, 0, 1)];
  const matrix = new Matrix3D();
  expect(matrix.recompose(Vector$zovir_DOT_geom_DOT_Vector3D.from(parts))).toBe(false);
});

test("pointing at something", () => {
  const matrix = new Matrix3D();
  // The target is the matrix's own position, so no direction can be derived from it.
  matrix.pointAt(new Vector3D());
  expectClose(matrix.rawData, [1, 0, 0, 0, 0, -1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 1]);
  matrix.pointAt(new Vector3D(5, 0, 0));
  expect([matrix.rawData[3], matrix.rawData[12]]).toEqual([5, 0]);
});

test("raw numbers go in and out, also transposed", () => {
  // Fifteen numbers are too few, and the matrix stays the identity with determinant 1.
  const matrix = new Matrix3D(Vector$Number.from(Array.from({ length: 15 }, (_, i) => i)));
  expect(matrix.determinant).toBe(1);
  const numbers = Vector$Number.from(Array.from({ length: 20 }, (_, i) => i));
  matrix.copyRawDataFrom(numbers, 0, true);
  expect([...matrix.rawData].slice(0, 5)).toEqual([0, 4, 8, 12, 1]);
  // Starts with one element and grows to 17 as sixteen numbers are written from index 1, hence the
  // range in the message below. Transposing a second time restores the original order.
  const out = new Vector$Number(1);
  matrix.copyRawDataTo(out, 1, true);
  expect([...out]).toEqual([0, ...[...numbers].slice(0, 16)]);
  expect(() => matrix.copyRawDataTo(out, 40)).toThrow("The index 40 is out of range 17.");
});

test("projection on a stage of 650 × 500", () => {
  stageSize.current = { stageWidth: 650, stageHeight: 500 };
  const projection = new PerspectiveProjection();
  expect(String(projection.projectionCenter)).toBe("(x=325, y=250)");
  expect(projection.focalLength).toBeCloseTo(624.319, 3);
  projection.focalLength = 10;
  const matrix = projection.toMatrix3D();
  expectClose(partsOf(matrix.deltaTransformVector(X_AXIS)), [10, 0, 1, 0]);
  // The focal length scales x and y by 10 and the depth of 2 divides them: 2 × 10 / 2 = 10 and 4 ×
  // 10 / 2 = 20.
  expectClose(partsOf(Utils3D.projectVector(matrix, new Vector3D(2, 4, 2))), [10, 20, 1, 0]);
  // The 9 is there beforehand to show that results are appended, not written over it.
  const [flat, texture] = [Vector$Number.create(9), new Vector$Number(3)];
  Utils3D.projectVectors(matrix, Vector$Number.create(2, 4, 2), flat, texture);
  expectClose([...flat, ...texture], [9, 10, 20, 0, 0, 0.5]);
});

test("vectors", () => {
  // A vector without length has no direction; the angle is then a right one instead of NaN.
  expect(Vector3D.angleBetween(new Vector3D(), X_AXIS)).toBe(Math.PI / 2);
  expect(partsOf(X_AXIS.crossProduct(Y_AXIS))).toEqual([0, 0, 1, 1]);
  // w counts only when the second argument asks for it.
  expect(new Vector3D(1, 0, 0, 5).equals(X_AXIS)).toBe(true);
  expect(new Vector3D(1, 0, 0, 5).equals(X_AXIS, true)).toBe(false);
});
