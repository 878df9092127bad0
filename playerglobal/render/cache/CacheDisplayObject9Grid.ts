/*
 * A cache whose raster does not depend on where the object is shown. With no world transform in
 * the base class, only the quality scale decides whether it still serves, and each fill part is
 * given that scale when created.
 */
import type { Matrix } from "../../display/geometry/Matrix";
import { register } from "../../kernel/register";
import { CacheDisplayObject } from "./CacheDisplayObject";
import { CacheDisplayObjectPartFill9Grid } from "./CacheDisplayObjectPartFill9Grid";

/** A raster in the shape's own space, for objects with a `scale9Grid`. */
export class CacheDisplayObject9Grid extends CacheDisplayObject {
  static {
    register(this, "zovir.__native.display::CacheDisplayObject9Grid", { plain: true });
  }

  constructor(qualityScale: number) {
    super(null, qualityScale);
  }

  override createFill(): CacheDisplayObjectPartFill9Grid {
    const part = CacheDisplayObjectPartFill9Grid.__pool.get();
    // Set before the part is handed out, as a pooled part may have served another cache.
    part.qualityScale = this._qualityScale;
    this._parts.push(part);
    return part;
  }

  override getType(): number {
    return 1;
  }

  override isCacheValid(_world: Matrix, qualityScale: number): number {
    if (this._parts.length === 0) return 0;
    // Larger by smaller, so both directions count alike: 1 against 0.8 gives 1.25 and still
    // serves.
    const ratio =
      Math.max(qualityScale, this._qualityScale) / Math.min(qualityScale, this._qualityScale);
    return ratio <= CacheDisplayObject.INTERMEDIATE_MATRIX_RATIO ? 1 : 0;
  }
}
