/*
 * Blends two matrices entry by entry into a new SWFMatrix and writes to neither input.
 */
import type { Matrix } from "../../display/geometry/Matrix";
import { register } from "../../kernel/register";
import { SWFMatrix } from "../data/SWFMatrix";

export class MatrixUtils {
  static {
    register(this, "zovir.__native.format.swf.utils::MatrixUtils");
  }

  static interpolate(from: Matrix, to: Matrix, fraction: number): SWFMatrix {
    const matrix = new SWFMatrix();
    // The fraction is not clamped. Entries move in straight lines, so halfway from 1 to -1 gives
    // 0, not a turn.
    matrix.a = from.a + (to.a - from.a) * fraction;
    matrix.b = from.b + (to.b - from.b) * fraction;
    matrix.c = from.c + (to.c - from.c) * fraction;
    matrix.d = from.d + (to.d - from.d) * fraction;
    matrix.tx = from.tx + (to.tx - from.tx) * fraction;
    matrix.ty = from.ty + (to.ty - from.ty) * fraction;
    return matrix;
  }
}
