/** On one axis, where a quadratic curve turns; its end when it does not turn. */
export function quadraticExtreme(start: number, control: number, end: number): number {
  const t = (start - control) / (start - 2 * control + end);
  if (!(t > 0 && t < 1)) return end;
  return (1 - t) * (1 - t) * start + 2 * t * (1 - t) * control + t * t * end;
}

/** Filled by `cubicExtremes`. */
export const turningValues = [0, 0];

/** Finds where a cubic curve turns on one axis; answers how many `turningValues` there are. */
export function cubicExtremes(p0: number, p1: number, p2: number, p3: number): number {
  const first = p1 - p0;
  const middle = 2 * (p2 - p1);
  let last = p3 - p2;
  // Keeps the square term of the derivative, by which is divided below.
  if (first + last === middle) last *= 1.0001;
  const square = first - middle + last;
  const linear = 2 * first - middle;
  const root = Math.sqrt(linear * linear - 4 * first * square);
  let count = 0;
  for (let sign = 1; sign >= -1; sign -= 2) {
    const t = (linear + sign * root) / (2 * square);
    if (t >= 0 && t <= 1) turningValues[count++] = cubicAt(p0, p1, p2, p3, t);
  }
  return count;
}

function cubicAt(p0: number, p1: number, p2: number, p3: number, t: number): number {
  const u = 1 - t;
  return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
}
