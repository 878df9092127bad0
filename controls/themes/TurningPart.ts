import type { DisplayObject } from "zovir/display";
import { Matrix } from "zovir/geom";

/** A part of a skin that turns around its middle, which stays where it was drawn. */
export class TurningPart {
  private readonly _x: number;
  private readonly _y: number;
  private readonly _middle: readonly [number, number];

  constructor(private readonly _part: DisplayObject) {
    const { x, y, width, height } = _part;
    this._x = width / 2;
    this._y = height / 2;
    this._middle = [x + this._x, y + this._y];
  }

  turn(degrees: number): void {
    const matrix = new Matrix(1, 0, 0, 1, -this._x, -this._y);
    matrix.rotate((degrees * Math.PI) / 180);
    matrix.translate(...this._middle);
    this._part.transform.matrix = matrix;
  }
}
