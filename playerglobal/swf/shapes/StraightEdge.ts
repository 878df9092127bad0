/*
 * A straight segment of an outline, held as absolute end points with the indexes of its line and
 * fill styles. Cloning and reversing take an instance from the shared pool and overwrite all six
 * fields, so nothing of an earlier use shows through. Every method here that writes the fields
 * goes through one protected setter, which also turns the values into 32-bit integers.
 */
import type { int } from "../../kernel/numbers";
import { ObjectPool } from "../../kernel/ObjectPool";
import { declareInterface, register } from "../../kernel/register";

export interface IEdge {
  reverseWithNewFillStyle(fillStyleIdx: int): IEdge;
}
export const IEdge = declareInterface<IEdge>("zovir.__native.format.swf.data.etc::IEdge");

/** A pooled line in twips, with the styles that it was drawn with; 0 stands for no style. */
export class StraightEdge implements IEdge {
  static readonly __pool = new ObjectPool<StraightEdge>(() => new StraightEdge());

  fromX: int = 0;
  fromY: int = 0;
  toX: int = 0;
  toY: int = 0;
  lineStyleIdx: int = 0;
  fillStyleIdx: int = 0;

  static {
    register(StraightEdge, "zovir.__native.format.swf.data.etc::StraightEdge", {
      implements: [IEdge],
      plain: true,
    });
  }

  constructor(fromX = 0, fromY = 0, toX = 0, toY = 0, lineStyleIdx = 0, fillStyleIdx = 0) {
    this._setEnds(fromX, fromY, toX, toY, lineStyleIdx, fillStyleIdx);
  }

  __setTo(
    fromX: int,
    fromY: int,
    toX: int,
    toY: int,
    lineStyleIdx: int = 0,
    fillStyleIdx: int = 0,
  ): this {
    this._setEnds(fromX, fromY, toX, toY, lineStyleIdx, fillStyleIdx);
    return this;
  }

  __clone(): StraightEdge {
    const { fromX, fromY, toX, toY, lineStyleIdx, fillStyleIdx } = this;
    return StraightEdge.__pool.get().__setTo(fromX, fromY, toX, toY, lineStyleIdx, fillStyleIdx);
  }

  reverseWithNewFillStyle(fillStyleIdx: int): StraightEdge {
    const { fromX, fromY, toX, toY, lineStyleIdx } = this;
    // The receiver stays as it was. An edge from 0,0 to 20,0 with fill 1, reversed with fill 2,
    // gives one from 20,0 to 0,0 with fill 2 and the same line style.
    return StraightEdge.__pool.get().__setTo(toX, toY, fromX, fromY, lineStyleIdx, fillStyleIdx);
  }

  /** Back to the pool of its own class. */
  __release(): void {
    StraightEdge.__pool.release(this);
  }

  toString(): string {
    return this._text("");
  }

  protected _setEnds(
    fromX: int,
    fromY: int,
    toX: int,
    toY: int,
    lineStyleIdx: int,
    fillStyleIdx: int,
  ): void {
    // `| 0` drops fractions and wraps to 32 bits: 10.7 becomes 10 and NaN becomes 0. Ends can thus
    // be compared with === when edges are joined.
    this.fromX = fromX | 0;
    this.fromY = fromY | 0;
    this.toX = toX | 0;
    this.toY = toY | 0;
    this.lineStyleIdx = lineStyleIdx | 0;
    this.fillStyleIdx = fillStyleIdx | 0;
  }

  protected _text(control: string): string {
    return (
      `stroke:${this.lineStyleIdx}, fill:${this.fillStyleIdx}` +
      `, start:${this.fromX} ${this.fromY}${control}, end:${this.toX} ${this.toY}`
    );
  }
}
