/** a, b, c, d, x, y as in SVG: a point goes to (ax + cy + x, bx + dy + y). */
export type Matrix = readonly [a: number, b: number, c: number, d: number, x: number, y: number];

export const IDENTITY: Matrix = [1, 0, 0, 1, 0, 0];

/** The inner transform first, then the outer one. */
export function multiply(outer: Matrix, inner: Matrix): Matrix {
  const [a, b, c, d, x, y] = outer;
  const [e, f, g, h, innerX, innerY] = inner;
  return [
    a * e + c * f,
    b * e + d * f,
    a * g + c * h,
    b * g + d * h,
    a * innerX + c * innerY + x,
    b * innerX + d * innerY + y,
  ];
}

export function chain(...matrices: readonly Matrix[]): Matrix {
  return matrices.reduce(multiply, IDENTITY);
}

export function apply([a, b, c, d, x, y]: Matrix, px: number, py: number): [number, number] {
  return [a * px + c * py + x, b * px + d * py + y];
}

export function invert([a, b, c, d, x, y]: Matrix): Matrix {
  const size = a * d - b * c;
  const inverse: Matrix = [d / size, -b / size, -c / size, a / size, 0, 0];
  const [backX, backY] = apply(inverse, x, y);
  return [inverse[0], inverse[1], inverse[2], inverse[3], -backX, -backY];
}

export function translation(x: number, y: number): Matrix {
  return [1, 0, 0, 1, x, y];
}

export function scaling(x: number, y = x): Matrix {
  return [x, 0, 0, y, 0, 0];
}

export function rotation(degrees: number): Matrix {
  const angle = (degrees * Math.PI) / 180;
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  return [cos, sin, -sin, cos, 0, 0];
}

/** Of the x axis, in degrees. */
export function angleOf([a, b]: Matrix): number {
  return (Math.atan2(b, a) * 180) / Math.PI;
}

/** What shows nothing. */
export function isFlat([a, b, c, d]: Matrix): boolean {
  return a === 0 && b === 0 && c === 0 && d === 0;
}
