/*
 * Projects points through a 3D matrix by dividing by the w that the matrix yields. One method does
 * so for a single vector, another for a flat list of x, y, z triples, whose results go into two
 * lists that the caller passes in. The class keeps no state between calls.
 */
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { Vector$Number } from "../../language/vector/typedVectors";
import { Matrix3D } from "./Matrix3D";
import { Vector3D } from "./Point";

export class Utils3D {
  static {
    register(Utils3D, "zovir.geom::Utils3D", { plain: true });
  }

  static projectVector(m: Matrix3D, v: Vector3D): Vector3D {
    const projected = strict(m, Matrix3D)!.transformVector(v);
    projected.project();
    // Cleared only now, since the division in project needs it.
    projected.w = 0;
    return projected;
  }

  /** Appends two coordinates a vertex, and writes the third texture value of each. */
  static projectVectors(
    m: Matrix3D,
    verts: Vector$Number,
    projectedVerts: Vector$Number,
    uvts: Vector$Number,
  ): void {
    const matrix = strict(m, Matrix3D)!;
    const source = strict(verts, Vector$Number)!;
    const target = strict(projectedVerts, Vector$Number)!;
    const texture = strict(uvts, Vector$Number)!;
    // An incomplete last triple stops the whole call before either list is written.
    if (source.length % 3 !== 0) return;
    for (let i = 0; i < source.length; i += 3) {
      const vertex = new Vector3D(source[i], source[i + 1], source[i + 2]);
      const { x, y, w } = matrix.transformVector(vertex);
      target.push(x / w, y / w);
      // Texture values also come in threes, so i + 2 is the third of this vertex; a w of 2 writes
      // 0.5.
      texture.__set(i + 2, 1 / w);
    }
  }

  /** Only checks its arguments, as players do that draw flat. */
  static pointTowards(
    _percent: number,
    mat: Matrix3D,
    pos: Vector3D,
    at: Vector3D | null = null,
    up: Vector3D | null = null,
  ): Matrix3D | null {
    strict(mat, Matrix3D);
    for (const vector of [pos, at, up]) strict(vector, Vector3D);
    return null;
  }
}
