import { Error } from "../../kernel/errors/Error";
import { TypeError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ColorTransform } from "./ColorTransform";
import { Dirty, Edited } from "./changes";
import { Matrix } from "./Matrix";
import { Matrix3D } from "./Matrix3D";
import { PerspectiveProjection } from "./PerspectiveProjection";
import type { Rectangle } from "./Rectangle";
import type { TransformTarget } from "./TransformTarget";

/**
 * Holds the local matrix and colour of a display object. Both are changed in place and never
 * replaced, so that others may keep them; the setters tell the object what became stale.
 */
export class Transform {
  readonly _colorTransform = new ColorTransform();
  /** The object's own matrix while it is drawn into a bitmap under another one. */
  _matrixOrig: Matrix | null = null;
  /** The program has assigned null as matrix; the object is drawn as before. */
  _nullMatrix = false;

  /** Drawing is flat: what follows is kept for the program only. */
  _perspective: PerspectiveProjection | null = null;
  _matrix3D: Matrix3D | null = null;
  _hasMatrix3D = false;
  _z: number | null = null;
  _scaleZ: number | null = null;
  _rotationX: number | null = null;
  _rotationY: number | null = null;
  _rotationZ: number | null = null;

  private _concatenatedColorTransform: ColorTransform | null = null;
  private readonly _displayObject: TransformTarget;

  static {
    register(Transform, "zovir.geom::Transform", { plain: true });
  }

  constructor(
    displayObject: TransformTarget,
    readonly _matrix = new Matrix(),
  ) {
    if (!displayObject) Error.throwError(TypeError, 2007, "displayObject");
    this._displayObject = displayObject;
  }

  get matrix(): Matrix | null {
    return this._nullMatrix ? null : this._matrix.clone();
  }
  set matrix(value: Matrix | null) {
    const matrix = strict(value, Matrix);
    this._nullMatrix = matrix === null;
    if (matrix === null) return;
    // Content that was only moved is drawn from what is there.
    const moved = this._matrix.__equals(matrix, false);
    this._matrix.__copyFrom(matrix).__validate();
    const internal = this._displayObject.__internal;
    internal.__applyTransform(0);
    internal.__edited |= Edited.MATRIX;
    internal.__setDirty(Dirty.TRANSFORM | Dirty.MOVED | (moved ? 0 : Dirty.CONTENT));
  }

  get colorTransform(): ColorTransform {
    return new ColorTransform().__copyFrom(this._colorTransform);
  }
  set colorTransform(value: ColorTransform) {
    const color = strict(value, ColorTransform);
    if (color === null) Error.throwError(TypeError, 2007, "colorTransform");
    if (this._colorTransform.__equals(color)) return;
    this._colorTransform.__copyFrom(color);
    const internal = this._displayObject.__internal;
    internal.__edited |= Edited.COLOR;
    internal.__colorChanged();
    internal.__setDirty(Dirty.LOOK);
  }

  get concatenatedMatrix(): Matrix | null {
    return this._nullMatrix ? null : this._displayObject.__internal.__getWorldTransform().clone();
  }

  /** Every read gives the same object, computed anew. */
  get concatenatedColorTransform(): ColorTransform {
    this._concatenatedColorTransform ??= new ColorTransform();
    const result = this._concatenatedColorTransform.__copyFrom(this._colorTransform);
    const { __renderParent, __parent } = this._displayObject.__internal;
    const parent = __renderParent ?? __parent;
    if (parent !== null) {
      result.__concat(parent.__internal.__createTransform().concatenatedColorTransform);
    }
    return result;
  }

  /** In the space of the stage; off the stage, in the object's own. */
  get pixelBounds(): Rectangle {
    const object = this._displayObject;
    return object.getBounds(object.__internal._stage ?? object);
  }

  getRelativeMatrix3D(_relativeTo: TransformTarget): Matrix3D | null {
    return this._hasMatrix3D ? new Matrix3D() : null;
  }

  get matrix3D(): Matrix3D | null {
    return this._hasMatrix3D && this._matrix3D !== null ? this._matrix3D.clone() : null;
  }
  set matrix3D(value: Matrix3D | null) {
    const matrix = strict(value, Matrix3D);
    if (matrix !== null) this.__makeIt3D(matrix);
    else if (this._hasMatrix3D) this.__makeIt2D();
  }

  get perspectiveProjection(): PerspectiveProjection {
    this._perspective ??= new PerspectiveProjection();
    return this._perspective;
  }
  set perspectiveProjection(value: PerspectiveProjection | null) {
    const projection = strict(value, PerspectiveProjection);
    this._perspective ??= new PerspectiveProjection();
    if (projection === null) this._perspective.__identity();
    else this._perspective.__copyFrom(projection);
  }

  __makeIt3D(matrix: Matrix3D): void {
    this._matrix3D ??= new Matrix3D();
    this._matrix3D.copyFrom(matrix);
    this._hasMatrix3D = true;
  }

  __makeIt2D(): void {
    this._hasMatrix3D = false;
    this._z = null;
    this._scaleZ = null;
    this._rotationX = null;
    this._rotationY = null;
    this._rotationZ = null;
  }
}
