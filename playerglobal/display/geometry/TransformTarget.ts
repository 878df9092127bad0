import type { Matrix } from "./Matrix";
import type { Rectangle } from "./Rectangle";
import type { Transform } from "./Transform";

/** What a `Transform` needs of the display object that it belongs to. */
export interface TransformTarget {
  readonly __internal: TransformInternal;
  getBounds(space: TransformTarget | null): Rectangle;
}

/** What it needs of that object's internal. */
export interface TransformInternal {
  /** Bits of `Edited`. */
  __edited: number;
  readonly _stage: TransformTarget | null;
  readonly __parent: TransformTarget | null;
  readonly __renderParent: TransformTarget | null;
  __createTransform(): Transform;
  __getWorldTransform(): Matrix;
  /** Takes scale and rotation from the matrix. */
  __applyTransform(flags: number): void;
  /** Marks the object with bits of `Dirty`. */
  __setDirty(bits: number): void;
  /** To be called when the colour transform was written. */
  __colorChanged(): void;
}
