/*
 * Checks the flat geometry classes Matrix, Point, Rectangle and ColorTransform, mostly by worked
 * values. Matrices are also compared with the browser's DOMMatrix, so these tests need an
 * environment that provides it. The inputs of that comparison come from a seeded sequence, and a
 * round that fails will fail again with the same numbers. Several of the tested methods change
 * their object in place and return it, which is why calls are chained and some values cloned
 * first.
 */
import { expect, test } from "vitest";
import { ColorTransform } from "./ColorTransform";
import { Matrix } from "./Matrix";
import { Point } from "./Point";
import { Rectangle } from "./Rectangle";

const { NaN: no, POSITIVE_INFINITY: inf } = Number;

/** Numbers from 0 to 1, the same in each run. */
function* numbers(seed = 7): Generator<number, never> {
  // The product stays far below 2 to the power of 53 and is therefore exact. The modulus is prime,
  // so a seed between 1 and 2147483646 never runs into 0, where the sequence would stick.
  for (let at = seed; ; ) {
    at = (at * 16807) % 2147483647;
    yield at / 2147483647;
  }
}

test("chained operations agree with the browser's own matrix", () => {
  const source = numbers();
  const next = (): number => source.next().value * 4 - 2;
  for (let round = 0; round < 200; round++) {
    const peer = new DOMMatrix([next(), next(), next(), next(), next(), next()]);
    const { a, b, c, d, e, f } = peer;
    const m = new Matrix(a, b, c, d, e, f);
    const [angle, sx, sy, dx, dy] = [next(), next(), next(), next(), next()];
    // The first call moves points before the matrix maps them, the other three act after it.
    // DOMMatrix applies its last call first, so the expected chain below lists the same steps in
    // reverse, with the angle in degrees.
    m.__translateTransformed(dx, dy).__scale(sx, sy).__rotate(angle).__translate(dy, dx);
    const expected = new DOMMatrix()
      .translate(dy, dx)
      .rotate((angle * 180) / Math.PI)
      .scale(sx, sy)
      .multiply(peer)
      .translate(dx, dy);
    // The browser maps points in single precision.
    const image = expected.transformPoint({ x: 3, y: -5 });
    const point = m.transformPoint(new Point(3, -5));
    expect(point.x).toBeCloseTo(image.x, 4);
    expect(point.y).toBeCloseTo(image.y, 4);

    // Works on a clone, because the mapped point is needed again for the inverted matrix.
    const back = m.__transformInversePointInPlace(point.clone());
    expect(back.x).toBeCloseTo(3, 4);
    m.invert();
    expect(m.transformPoint(point).y).toBeCloseTo(-5, 4);

    // Under rotation or skew any corner may become the outermost, so the expected edges are taken
    // over all four.
    const quad = DOMQuad.fromRect({ x: dx, y: dy, width: 10, height: 20 });
    const corners = [quad.p1, quad.p2, quad.p3, quad.p4].map((p) => peer.transformPoint(p));
    const left = Math.min(...corners.map(({ x }) => x));
    const bottom = Math.max(...corners.map(({ y }) => y));
    const box = new Rectangle(dx, dy, 10, 20);
    new Matrix(a, b, c, d, e, f).__transformRectangleInPlace(box);
    expect(box.left).toBeCloseTo(left, 4);
    expect(box.bottom).toBeCloseTo(bottom, 4);
  }
});

// In the first row tx is -10 / 2 = -5 and ty -20 / 4 = -5. The second has determinant 0 and
// becomes the identity. The third has determinant 1 × 4 - 2 × 3 = -2, so that a is 4 / -2 = -2.
test.each([
  [new Matrix(2, 0, 0, 4, 10, 20), new Matrix(0.5, 0, 0, 0.25, -5, -5)],
  [new Matrix(0, 0, 0, 5, 1, 1), new Matrix()],
  [new Matrix(1, 2, 3, 4, 0, 0), new Matrix(-2, 1, 1.5, -0.5, 0, 0)],
])("the inverse of %s", (matrix, inverse) => {
  matrix.invert();
  expect(matrix.toString().replaceAll("-0,", "0,").replace("-0)", "0)")).toBe(String(inverse));
});

test("what reaches the display list is in whole twips", () => {
  // 3.33 × 20 = 66.6 is cut to 66, giving 3.3; the negative value is cut towards 0 as well.
  const matrix = new Matrix(no, inf, 1, 1, 3.33, -3.33).__validate();
  expect(String(matrix)).toBe("(a=0, b=0, c=1, d=1, tx=3.3, ty=-3.3)");
  const infinite = new Matrix(-inf, 0, 0, 1, -inf).__validate();
  expect([infinite.a, infinite.tx]).toEqual([-inf, 0]);
  expect(String(new Point(0.06, -0.06).__validate())).toBe("(x=0.05, y=-0.05)");
});

test("a gradient box fills the box with the gradient square", () => {
  const matrix = new Matrix();
  matrix.createGradientBox(100, 50, 0, 10, 20);
  const square = new Rectangle(-819.2, -819.2, 1638.4, 1638.4);
  expect(matrix.__transformRectangleInPlace(square)).toMatchObject({ x: 10, y: 20, width: 100 });
});

test("points", () => {
  expect(Point.distance(new Point(), new Point(0, -3))).toBe(3);
  // The fraction is the weight of the first point, so 0 yields the second.
  expect(Point.interpolate(new Point(1, 1), new Point(5, 9), 0)).toEqual(new Point(5, 9));
  const still = new Point();
  still.normalize(4);
  expect(still).toEqual(new Point());
  expect(() => still.add(new Matrix() as never)).toThrow("zovir.geom.Point");
});

test("bounds gather pieces, lines included, and pass over empty ones", () => {
  const bounds = new Rectangle();
  bounds.__expand(5, 5, 2, 2);
  bounds.__expand(10, 0, 1, 1);
  // Without width and height this piece is ignored; the line further down has a width, and moves
  // the bottom edge to 9.
  bounds.__expand(-100, -100, 0, 0);
  expect(bounds).toEqual(new Rectangle(5, 0, 6, 7));
  bounds.__expand(5, 9, 20, 0);
  expect(bounds).toEqual(new Rectangle(5, 0, 20, 9));
});

test("overlap, union and containment of rectangles", () => {
  const box = new Rectangle(0, 0, 10, 10);
  expect(box.intersection(new Rectangle(5, 6, 10, 10))).toEqual(new Rectangle(5, 6, 5, 4));
  const beside = new Rectangle(10, 0, 5, 5);
  expect([box.intersects(beside), box.intersection(beside).isEmpty()]).toEqual([false, true]);
  expect(box.union(new Rectangle(50, 50, 0, 3))).toEqual(box);
  // The left and top edges belong to the box, the right and bottom ones do not; containsRect does
  // accept shared edges.
  expect([box.contains(0, 0), box.contains(10, 5)]).toEqual([true, false]);
  expect(box.containsRect(new Rectangle(2, 2, 8, 8))).toBe(true);
});

test("edges, margins and rounding of rectangles", () => {
  const box = new Rectangle(1.2, 1.2, 2, 2);
  // The edges go from 1.2 and 3.2 to 0.2 and 4.2, then outwards to 0 and 5.
  expect(box.clone().__inflateCeil(1, 1)).toEqual(new Rectangle(0, 0, 5, 5));
  const wide = new Rectangle(-3, 0, 20, 30);
  const margins = box.clone().__difference(wide);
  expect(box.__equalsWithRange(wide, 0.05)).toBe(false);
  expect(box.__appendRect(margins).__equalsWithRange(wide, 0.05)).toBe(true);
  // Setting left keeps the right edge at 17, so the width shrinks from 20 to 10.
  wide.left = 7;
  wide.bottom = 4;
  expect(wide).toEqual(new Rectangle(7, 0, 10, 4));
  // The order is top, right, bottom, left: the width becomes 2 + 4 and the height 1 + 3.
  expect(new Rectangle().__pad(1, 2, 3, 4)).toEqual(new Rectangle(-4, -1, 6, 4));
});

test("colour transforms", () => {
  const tint = new ColorTransform(1, 1, 1, 0.5);
  expect(tint.__getIsAlphaOnlyMultiplier()).toBe(true);
  // Sets the three colour multipliers to 0 and puts the channels into the offsets; the alpha
  // multiplier stays.
  tint.color = 0xff8000;
  expect(tint).toEqual(new ColorTransform(0, 0, 0, 0.5, 255, 128, 0, 0));
  expect(tint.color).toBe(0xff8000);
  const outer = new ColorTransform(2, 1, 1, 1, 10);
  // The added offset is scaled by the outer multiplier: 10 + 2 × 5 = 20.
  outer.concat(new ColorTransform(1, 1, 1, 1, 5));
  expect(outer).toEqual(new ColorTransform(2, 1, 1, 1, 20));
});
