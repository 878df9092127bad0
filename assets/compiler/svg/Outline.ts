import type { PathStep } from "../../../playerglobal/swf/tags/create/createShape";
import { apply, type Matrix } from "../matrix";

/** How far a curve may lie beside the drawn one: half the grid on which shapes are stored. */
const TOLERANCE = 0.025;
const MOST_PIECES = 32;

/** Where the handles of a quarter of a circle end, in radii. */
export const QUARTER = 0.5522847498;

/** Collects a path in the space of its shape, whose curves have one control point. */
export class Outline {
  readonly steps: PathStep[] = [];
  private _x = 0;
  private _y = 0;

  constructor(private readonly _matrix: Matrix) {}

  moveTo(x: number, y: number): void {
    this._goTo(x, y);
    this.steps.push(["move", this._x, this._y]);
  }

  lineTo(x: number, y: number): void {
    this._goTo(x, y);
    this.steps.push(["line", this._x, this._y]);
  }

  quadraticTo(controlX: number, controlY: number, x: number, y: number): void {
    const [cx, cy] = apply(this._matrix, controlX, controlY);
    this._goTo(x, y);
    this.steps.push(["curve", cx, cy, this._x, this._y]);
  }

  /** Becomes as many simpler curves as it takes. */
  cubicTo(x1: number, y1: number, x2: number, y2: number, x: number, y: number): void {
    const xs = [this._x, 0, 0, 0];
    const ys = [this._y, 0, 0, 0];
    [xs[1], ys[1]] = apply(this._matrix, x1, y1);
    [xs[2], ys[2]] = apply(this._matrix, x2, y2);
    [xs[3], ys[3]] = apply(this._matrix, x, y);
    const pieces = piecesFor(xs, ys);
    for (let i = 0; i < pieces; i++) {
      const px = part(xs, i / pieces, (i + 1) / pieces);
      const py = part(ys, i / pieces, (i + 1) / pieces);
      this.steps.push(["curve", px[0], py[0], px[1], py[1]]);
    }
    [this._x, this._y] = [xs[3], ys[3]];
  }

  close(): void {
    this.steps.push(["close"]);
  }

  ellipse(x: number, y: number, rx: number, ry: number): void {
    const [hx, hy] = [rx * QUARTER, ry * QUARTER];
    this.moveTo(x + rx, y);
    this.cubicTo(x + rx, y + hy, x + hx, y + ry, x, y + ry);
    this.cubicTo(x - hx, y + ry, x - rx, y + hy, x - rx, y);
    this.cubicTo(x - rx, y - hy, x - hx, y - ry, x, y - ry);
    this.cubicTo(x + hx, y - ry, x + rx, y - hy, x + rx, y);
    this.close();
  }

  rectangle(x: number, y: number, width: number, height: number): void {
    this.moveTo(x, y);
    this.lineTo(x + width, y);
    this.lineTo(x + width, y + height);
    this.lineTo(x, y + height);
    this.close();
  }

  private _goTo(x: number, y: number): void {
    [this._x, this._y] = apply(this._matrix, x, y);
  }
}

/** The error of one simple curve shrinks with the third power of the number of pieces. */
function piecesFor(xs: readonly number[], ys: readonly number[]): number {
  const bend = ([p0, p1, p2, p3]: readonly number[]) => p3 - 3 * p2 + 3 * p1 - p0;
  const error = (Math.hypot(bend(xs), bend(ys)) * Math.sqrt(3)) / 36;
  return Math.min(MOST_PIECES, Math.max(1, Math.ceil(Math.cbrt(error / TOLERANCE))));
}

/** Control and end point, in one coordinate, of the simple curve for a part of the cubic one. */
function part(p: readonly number[], from: number, to: number): [control: number, end: number] {
  const start = at(p, from);
  const end = at(p, to);
  const step = (to - from) / 3;
  const first = start + slope(p, from) * step;
  const second = end - slope(p, to) * step;
  return [(3 * first - start + 3 * second - end) / 4, end];
}

function at([p0, p1, p2, p3]: readonly number[], t: number): number {
  const u = 1 - t;
  return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
}

function slope([p0, p1, p2, p3]: readonly number[], t: number): number {
  const u = 1 - t;
  return 3 * (u * u * (p1 - p0) + 2 * u * t * (p2 - p1) + t * t * (p3 - p2));
}
