/*
 * Turns the text of an SVG path into calls on an outline. A reader walks through the text with
 * sticky patterns, takes a command and its numbers, makes them absolute and draws them. Between
 * commands it keeps the current point, the start of the subpath and the last control point,
 * because relative, closing and smooth commands depend on them. Arcs become cubic curves.
 */
import type { Outline } from "./Outline";

/** How many numbers each command takes. */
const ARGUMENTS: Readonly<Record<string, number>> = {
  M: 2,
  L: 2,
  H: 1,
  V: 1,
  C: 6,
  S: 4,
  Q: 4,
  T: 2,
  A: 7,
  Z: 0,
};
/**
 * A second point starts a new number, so ".5.5" gives .5 twice; a sign does so too, as in
 * "1e2-.5".
 */
const NUMBER = /[\s,]*([-+]?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?)/iy;
/** May stand without a blank after it. */
const FLAG = /[\s,]*([01])/y;
/**
 * It takes any letter; unknown ones are refused when their count is looked up.
 */
const COMMAND = /[\s,]*([a-z])/iy;

/** Draws the `d` of a path; throws with the place where it cannot be read. */
export function drawPath(data: string, outline: Outline): void {
  new PathReader(data, outline).read();
}

/**
 * Its fields carry the state of one path from command to command, so each path needs a new reader.
 */
class PathReader {
  private _at = 0;
  private _x = 0;
  private _y = 0;
  private _startX = 0;
  private _startY = 0;
  /** The last control point, for curves that go on smoothly. */
  private _controlX = 0;
  private _controlY = 0;
  /**
   * In upper case, and set after drawing; empty before the first command.
   */
  private _last = "";

  constructor(
    private readonly _data: string,
    private readonly _outline: Outline,
  ) {}

  read(): void {
    let command = "";
    while (this._data.slice(this._at).trim() !== "") {
      // Without a new letter the last command is repeated, but further pairs after a move are
      // lines: "m10,10 60 0" moves and then draws a line by (60, 0).
      const next = this._match(COMMAND);
      if (next !== null) command = next;
      else if (command === "M") command = "L";
      else if (command === "m") command = "l";
      const count = ARGUMENTS[command.toUpperCase()];
      // Numbers after Z have to fail here: Z takes none of them, so the position would stay and
      // the loop would not end.
      if (count === undefined || (next === null && count === 0)) throw this._unreadable();
      this._draw(command, this._numbers(command, count));
    }
  }

  private _numbers(command: string, count: number): number[] {
    const isArc = command === "A" || command === "a";
    return Array.from({ length: count }, (_, i) => {
      // The two flags of an arc are single digits that may touch what follows: "1150 26" is 1, 1,
      // 50 and 26.
      const text = this._match(isArc && (i === 3 || i === 4) ? FLAG : NUMBER);
      if (text === null) throw this._unreadable();
      return Number(text);
    });
  }

  private _match(pattern: RegExp): string | null {
    // The patterns are shared by all readers, so the place is set before each use. It moves on
    // only after a match; a failed try for a command leaves the text for the numbers.
    pattern.lastIndex = this._at;
    const found = pattern.exec(this._data);
    if (found !== null) this._at = pattern.lastIndex;
    return found?.[1] ?? null;
  }

  private _unreadable(): Error {
    return new Error(
      `The path cannot be read from "${this._data.slice(this._at, this._at + 20)}".`,
    );
  }

  private _draw(command: string, values: number[]): void {
    const kind = command.toUpperCase();
    if (command !== kind) this._makeAbsolute(kind, values);
    // This needs the point and the command from before, so it comes ahead of the drawing, which
    // changes the point, and of the change to the last command.
    const [smoothX, smoothY] = this._smoothControl(kind);
    const [a, b, c, d, e, f] = values;
    if (kind === "M") this._moveTo(a, b);
    else if (kind === "L") this._lineTo(a, b);
    else if (kind === "H") this._lineTo(a, this._y);
    else if (kind === "V") this._lineTo(this._x, a);
    else if (kind === "C") this._cubicTo(a, b, c, d, e, f);
    else if (kind === "S") this._cubicTo(smoothX, smoothY, a, b, c, d);
    else if (kind === "Q") this._quadraticTo(a, b, c, d);
    else if (kind === "T") this._quadraticTo(smoothX, smoothY, a, b);
    else if (kind === "A") this._arcTo(values);
    else this._close();
    this._last = kind;
  }

  private _makeAbsolute(kind: string, values: number[]): void {
    if (kind === "H") values[0] += this._x;
    else if (kind === "V") values[0] += this._y;
    else {
      // Changes the values in place. An arc's radii, angle and flags are no coordinates, so its
      // pairs start at index 5. Control points also count from the point where the command began.
      for (let i = kind === "A" ? 5 : 0; i < values.length; i += 2) {
        values[i] += this._x;
        values[i + 1] += this._y;
      }
    }
  }

  /** The mirror image of the last control point when the last command was of the same family. */
  private _smoothControl(kind: string): [number, number] {
    const family = kind === "S" ? "CS" : "QT";
    // The empty text needs its own test, since every string includes it. With no fitting curve
    // before, the control point is the current point. After a cubic with control (90, -20) and end
    // (90, 50), the mirror image is (90, 120).
    if (this._last === "" || !family.includes(this._last)) return [this._x, this._y];
    return [2 * this._x - this._controlX, 2 * this._y - this._controlY];
  }

  private _moveTo(x: number, y: number): void {
    this._outline.moveTo(x, y);
    this._goTo(x, y);
    this._startX = x;
    this._startY = y;
  }

  private _lineTo(x: number, y: number): void {
    this._outline.lineTo(x, y);
    this._goTo(x, y);
  }

  private _cubicTo(x1: number, y1: number, x2: number, y2: number, x: number, y: number): void {
    this._outline.cubicTo(x1, y1, x2, y2, x, y);
    this._goTo(x, y);
    this._controlX = x2;
    this._controlY = y2;
  }

  private _quadraticTo(controlX: number, controlY: number, x: number, y: number): void {
    this._outline.quadraticTo(controlX, controlY, x, y);
    this._goTo(x, y);
    // T stores its computed control point here as well, so that a following T can mirror it.
    this._controlX = controlX;
    this._controlY = controlY;
  }

  private _close(): void {
    this._outline.close();
    // A relative command after Z counts from the start of the subpath: closed at (10, 10),
    // "m10,10" leads to (20, 20).
    this._goTo(this._startX, this._startY);
  }

  private _goTo(x: number, y: number): void {
    this._x = x;
    this._y = y;
  }

  /** Finds the middle of the ellipse on which both ends lie, and goes round it in quarters. */
  private _arcTo([radiusX, radiusY, degrees, large, sweep, x, y]: number[]): void {
    let [rx, ry] = [Math.abs(radiusX), Math.abs(radiusY)];
    // An ellipse without width or height is drawn as a straight line.
    if (rx === 0 || ry === 0) {
      this._lineTo(x, y);
      return;
    }
    const cos = Math.cos((degrees * Math.PI) / 180);
    const sin = Math.sin((degrees * Math.PI) / 180);
    const halfX = (this._x - x) / 2;
    const halfY = (this._y - y) / 2;
    // Half of the way between the ends, in the ellipse's own axes and radii.
    let u = (cos * halfX + sin * halfY) / rx;
    let v = (cos * halfY - sin * halfX) / ry;
    const size = Math.hypot(u, v);
    // Both ends are the same point, so there is no arc to draw, and the division below would be by
    // zero.
    if (size === 0) return;
    // The radii are too small to reach both ends and grow until they just do. With radii of 8 and
    // ends 32 apart, size is 2 and the radii become 16; the middle then lies halfway between the
    // ends.
    if (size > 1) {
      rx *= size;
      ry *= size;
      u /= size;
      v /= size;
    }
    // In units of the radii the ends are (u, v) and (-u, -v) on a circle of radius 1, whose middle
    // lies square to the line between them. The two flags choose the side. The maximum keeps a
    // rounding error from giving the root of a negative number.
    const away = Math.sqrt(Math.max(0, 1 / (u * u + v * v) - 1)) * (large === sweep ? -1 : 1);
    const middleU = away * v;
    const middleV = -away * u;
    const from = Math.atan2(v - middleV, u - middleU);
    let turn = Math.atan2(-v - middleV, -u - middleU) - from;
    // The difference of two angles may go the wrong way round; a full turn brings it to the
    // direction that the flag asks for.
    if (sweep === 1 && turn < 0) turn += 2 * Math.PI;
    if (sweep === 0 && turn > 0) turn -= 2 * Math.PI;
    const middleX = (this._x + x) / 2 + cos * rx * middleU - sin * ry * middleV;
    const middleY = (this._y + y) / 2 + sin * rx * middleU + cos * ry * middleV;
    const place = (pu: number, pv: number): [number, number] => [
      middleX + cos * rx * pu - sin * ry * pv,
      middleY + sin * rx * pu + cos * ry * pv,
    ];
    // The small deduction keeps a rounding error from adding a piece: half a circle gives 2, not
    // 3.
    const quarters = Math.max(1, Math.ceil(Math.abs(turn) / (Math.PI / 2) - 1e-9));
    const step = turn / quarters;
    // The length of the control handles for a unit circle, about 0.552 for a quarter. It has the
    // sign of the step, so it suits both directions.
    const handle = (4 / 3) * Math.tan(step / 4);
    for (let i = 0; i < quarters; i++) {
      const start = from + i * step;
      const end = start + step;
      const [c1, s1, c2, s2] = [Math.cos(start), Math.sin(start), Math.cos(end), Math.sin(end)];
      // The last piece ends at the given numbers, so that rounding leaves no gap to the next
      // command.
      const isLast = i === quarters - 1;
      this._outline.cubicTo(
        ...place(c1 - handle * s1, s1 + handle * c1),
        ...place(c2 + handle * s2, s2 - handle * c2),
        ...(isLast ? ([x, y] as const) : place(c2, s2)),
      );
    }
    this._goTo(x, y);
  }
}
