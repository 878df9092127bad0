import type { WVertexBuffer3D } from "../gpu/buffers/WVertexBuffer3D";
import type { int } from "../kernel/numbers";

/** Floats that each corner of a quad has in every array: x, y, u, v; four factors; four offsets. */
export const CORNER = 4;
export const QUAD = 4 * CORNER;

/**
 * What the quads of a batch have for colour factors, or for offsets. Neighbours mostly share a colour,
 * so it is noted when it changes. A batch of one colour, such as text, finds it in the buffer already.
 */
export class QuadColors {
  private readonly _values: Float32Array;
  /** Quads whose numbers are written; those behind them have the current colour. */
  private _written = 0;
  private readonly _color = new Float32Array(CORNER);
  /** So many quads have this one colour in the buffer. */
  private _sent = 0;
  private readonly _sentColor = new Float32Array(CORNER);

  constructor(
    readonly buffer: WVertexBuffer3D,
    capacity: int,
    /** Leaves a colour as it is. */
    private readonly _neutral: number,
  ) {
    this._values = new Float32Array(QUAD * capacity);
    buffer.uploadFromTypedArray(this._values);
    this.clear();
  }

  /** For this quad and those that follow. */
  set(quad: int, red: number, green: number, blue: number, alpha: number): void {
    const color = this._color;
    if (
      color[0] === Math.fround(red) &&
      color[1] === Math.fround(green) &&
      color[2] === Math.fround(blue) &&
      color[3] === Math.fround(alpha)
    ) {
      return;
    }
    this._write(quad - 1);
    color[0] = red;
    color[1] = green;
    color[2] = blue;
    color[3] = alpha;
  }

  /** Gives the current colour to all quads up to that one. */
  private _write(last: int): void {
    const [red, green, blue, alpha] = this._color;
    const values = this._values;
    const end = QUAD * (last + 1);
    for (let at = QUAD * (this._written + 1); at < end; at += CORNER) {
      values[at] = red;
      values[at + 1] = green;
      values[at + 2] = blue;
      values[at + 3] = alpha;
    }
    this._written = last;
  }

  /** Fills the buffer for so many quads. */
  send(count: int): void {
    const hasOneColor = this._written === 0;
    if (hasOneColor && count <= this._sent && areEqual(this._color, this._sentColor)) return;
    this._write(count);
    this.buffer.uploadFromTypedArray(this._values, QUAD * (count + 1));
    this._sent = hasOneColor ? count : 0;
    this._sentColor.set(this._color);
  }

  /** For a new batch. */
  clear(): void {
    this._written = 0;
    this._color.fill(this._neutral);
  }
}

function areEqual(one: Float32Array, other: Float32Array): boolean {
  return one.every((value, i) => value === other[i]);
}
