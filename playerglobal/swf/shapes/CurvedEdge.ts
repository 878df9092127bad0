/*
 * Adds a control point to the straight edge, so that lists of edges can hold lines and curves
 * alike and copy, turn or release them without asking which is which. Curves come from a pool of
 * their own and must be given back to it once.
 */
import type { int } from "../../kernel/numbers";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import { type IEdge, StraightEdge } from "./StraightEdge";

/** A pooled quadratic curve. */
export class CurvedEdge extends StraightEdge implements IEdge {
  static override readonly __pool = new ObjectPool<CurvedEdge>(() => new CurvedEdge());

  controlX: int = 0;
  controlY: int = 0;

  static {
    register(CurvedEdge, "zovir.__native.format.swf.data.etc::CurvedEdge", { plain: true });
  }

  __setCurve(
    fromX: int,
    fromY: int,
    controlX: int,
    controlY: int,
    toX: int,
    toY: int,
    lineStyleIdx: int = 0,
    fillStyleIdx: int = 0,
  ): this {
    this._setEnds(fromX, fromY, toX, toY, lineStyleIdx, fillStyleIdx);
    this.controlX = controlX | 0;
    this.controlY = controlY | 0;
    return this;
  }

  override __clone(): CurvedEdge {
    const { fromX, fromY, controlX, controlY, toX, toY, lineStyleIdx, fillStyleIdx } = this;
    return CurvedEdge.__pool
      .get()
      .__setCurve(fromX, fromY, controlX, controlY, toX, toY, lineStyleIdx, fillStyleIdx);
  }

  /**
   * Swapping the ends is enough: a quadratic curve keeps its form when drawn backwards with the
   * same control point. This edge stays as it is.
   */
  override reverseWithNewFillStyle(fillStyleIdx: int): CurvedEdge {
    const { fromX, fromY, controlX, controlY, toX, toY, lineStyleIdx } = this;
    return CurvedEdge.__pool
      .get()
      .__setCurve(toX, toY, controlX, controlY, fromX, fromY, lineStyleIdx, fillStyleIdx);
  }

  /**
   * Overridden so that a curve goes back to the pool of curves.
   */
  override __release(): void {
    CurvedEdge.__pool.release(this);
  }

  override toString(): string {
    return this._text(`, control:${this.controlX} ${this.controlY}`);
  }
}
