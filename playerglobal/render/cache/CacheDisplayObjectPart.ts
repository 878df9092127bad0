import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import type { ColorTransform } from "../../display/geometry/ColorTransform";
import type { Matrix } from "../../display/geometry/Matrix";
import type { BitmapData } from "../bitmap/BitmapData";
import type { WebGLContext2D } from "../WebGLContext2D";

/** A piece of a cache. Pieces are pooled: whoever takes one sets it completely. */
export abstract class CacheDisplayObjectPart {
  /** A piece with alpha 0 is not drawn. */
  hasAlpha = 1;
  colorTransform: ColorTransform | null = null;

  /**
   * `change` leads from the place where the cache was made to the present one, both without their
   * positions; null when they are the same. The context's transform is the part's to overwrite.
   */
  abstract draw(
    owner: DisplayObjectInternal,
    ctx: WebGLContext2D,
    world: Matrix,
    change: Matrix | null,
    smoothing: boolean,
  ): void;

  abstract hitTest(x: number, y: number, world: Matrix, change: Matrix | null): boolean;

  /** The bitmap that belongs to the part, if it has one. */
  getCache(): BitmapData | null {
    return null;
  }

  /** Ends the part; answers its texture when that is to be used again. */
  abstract dispose(collect: boolean): BitmapData | null;

  __use(): void {}
}
