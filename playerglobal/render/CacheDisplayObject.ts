import type { Matrix } from "../display/geometry/Matrix";
import { missing } from "../kernel/missing";

/** What a vector drawing is drawn from: textured quads and lines. */
export class CacheDisplayObject {
  constructor(
    readonly _world: Matrix | null,
    readonly _qualityScale: number,
  ) {}

  isCacheValid(_world: Matrix, _qualityScale: number): number {
    return missing("CacheDisplayObject.isCacheValid");
  }
  __use(): this {
    return missing("CacheDisplayObject.__use");
  }
}
