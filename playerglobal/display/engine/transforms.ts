import { currentStage } from "../currentStage";
import { Dirty, Edited } from "../geometry/changes";
import { Matrix } from "../geometry/Matrix";
import type { Point } from "../geometry/Point";
import { cleaned, wholeTwips } from "../geometry/precision";
import { Rectangle } from "../geometry/Rectangle";
import type { Stage } from "../Stage";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { setDirty } from "./dirty";

const MOVED = Dirty.TRANSFORM | Dirty.MOVED;
const RESHAPED = MOVED | Dirty.CONTENT;
const DEGREES = 180 / Math.PI;

/** Asks `__applyTransform` to remember a mirrored placement, which later scales then keep. */
export const KEEP_MIRRORED = 1;

/** Writes the transform that maps by the first matrix, then by the second. */
export function joinTransforms(
  local: Matrix,
  parent: Matrix | null | undefined,
  out: Matrix,
): Matrix {
  return parent ? out.__join(local, parent) : out.__copyFrom(local);
}

/** A mask without a parent lies on the stage of what it masks, and is scaled along with it. */
function stageOfLooseMask({ __above, __maskedObject }: DisplayObjectInternal): Stage | null {
  return __above === null && __maskedObject !== null ? __maskedObject.__internal._stage : null;
}

/** Computes the four joined transforms anew, with those of the parents where they are stale too. */
export function updateTransforms(internal: DisplayObjectInternal): void {
  const local = internal.__matrix;
  const replaced = internal.__transform?._matrixOrig ?? null;
  const stage = stageOfLooseMask(internal)?.__internal ?? null;
  const above = internal.__above ?? stage;
  const stageParent = (internal.__stageParent ?? internal.__parent)?.__internal ?? stage;
  if (above !== null && above._worldTransformInvalid === 1) updateTransforms(above);
  if (stageParent !== null && stageParent._worldTransformInvalid === 1) {
    updateTransforms(stageParent);
  }
  joinTransforms(local, above?._worldTransform, internal._worldTransform);
  // Without scrolling, and off the ways of caches, all four are the same.
  const isOne =
    above === stageParent &&
    (above === null || above.__oneTransform) &&
    internal._scrollRect === null &&
    replaced === null;
  if (isOne !== internal.__oneTransform) shareMatrix(internal, isOne);
  if (!isOne) {
    joinTransforms(local, above?._renderTransform, internal._renderTransform);
    joinTransforms(local, above?._scopeTransform, internal._scopeTransform);
    joinTransforms(replaced ?? local, stageParent?._stageTransform, internal._stageTransform);
    if (internal._scrollRect !== null) scrollTransforms(internal, internal._scrollRect);
  }
  internal._worldTransformInvalid = 0;
}

/** How far what lies above the object is scrolled: the world transform knows nothing of that. */
export function scrolledX({ __above }: DisplayObjectInternal): number {
  return __above === null ? 0 : __above._worldTransform.tx - __above._renderTransform.tx;
}
export function scrolledY({ __above }: DisplayObjectInternal): number {
  return __above === null ? 0 : __above._worldTransform.ty - __above._renderTransform.ty;
}

function shareMatrix(internal: DisplayObjectInternal, isOne: boolean): void {
  const { _worldTransform: world } = internal;
  internal.__oneTransform = isOne;
  // Whatever is drawn into a cache changes twice for that: a list made each time would cost more.
  if (!isOne) internal.__otherTransforms ??= [new Matrix(), new Matrix(), new Matrix()];
  const others = internal.__otherTransforms;
  internal._renderTransform = isOne ? world : others![0];
  internal._scopeTransform = isOne ? world : others![1];
  internal._stageTransform = isOne ? world : others![2];
}

/** An object that draws its own cache has the scrolling in its local matrix already. */
function scrollTransforms(internal: DisplayObjectInternal, { x, y }: Rectangle): void {
  internal._stageTransform.__translateTransformed(-x, -y);
  if (internal._cacheCreating === 1 || internal._contentCacheCreating === 1) return;
  internal._renderTransform.__translateTransformed(-x, -y);
  internal._scopeTransform.__translateTransformed(-x, -y);
}

export function setX(internal: DisplayObjectInternal, value: number): void {
  const matrix = internal.__matrix;
  const x = wholeTwips(cleaned(value));
  if (matrix.tx === x) return;
  matrix.tx = x;
  markEdited(internal, MOVED);
}

export function setY(internal: DisplayObjectInternal, value: number): void {
  const matrix = internal.__matrix;
  const y = wholeTwips(cleaned(value));
  if (matrix.ty === y) return;
  matrix.ty = y;
  markEdited(internal, MOVED);
}

export function getScaleX(internal: DisplayObjectInternal): number {
  return internal.__invertScaleX === 1 ? -internal.__scaleX : internal.__scaleX;
}

export function setScaleX(internal: DisplayObjectInternal, value: number): void {
  const scale = internal.__invertScaleX === 1 ? -cleaned(value) : cleaned(value);
  if (scale === internal.__scaleX) return;
  internal.__scaleX = scale;
  const matrix = internal.__matrix;
  const a = internal.__rotationCosine * scale;
  const b = internal.__rotationSine * scale;
  if (matrix.a === a && matrix.b === b) return;
  matrix.a = a;
  matrix.b = b;
  markEdited(internal, RESHAPED);
}

export function getScaleY(internal: DisplayObjectInternal): number {
  return internal.__invertScaleY === 1 ? -internal.__scaleY : internal.__scaleY;
}

export function setScaleY(internal: DisplayObjectInternal, value: number): void {
  const scale = internal.__invertScaleY === 1 ? -cleaned(value) : cleaned(value);
  if (scale === internal.__scaleY) return;
  internal.__scaleY = scale;
  const matrix = internal.__matrix;
  const c = -internal.__rotationSine * scale;
  const d = internal.__rotationCosine * scale;
  if (matrix.c === c && matrix.d === d) return;
  matrix.c = c;
  matrix.d = d;
  markEdited(internal, RESHAPED);
}

/** One turn too many is taken off, no more. */
export function setRotation(internal: DisplayObjectInternal, value: number): void {
  let angle = cleaned(value);
  if (angle > 180) angle -= 360;
  else if (angle < -180) angle += 360;
  if (angle === internal.__rotation) return;
  storeRotation(internal, angle);
  const { __rotationSine: sin, __rotationCosine: cos, __scaleX, __scaleY } = internal;
  const matrix = internal.__matrix;
  matrix.a = cos * __scaleX;
  matrix.b = sin * __scaleX;
  matrix.c = -sin * __scaleY;
  matrix.d = cos * __scaleY;
  markEdited(internal, RESHAPED);
}

function storeRotation(internal: DisplayObjectInternal, degrees: number): void {
  internal.__rotation = degrees;
  internal.__rotationSine = Math.sin(degrees / DEGREES);
  internal.__rotationCosine = Math.cos(degrees / DEGREES);
}

function markEdited(internal: DisplayObjectInternal, bits: number): void {
  internal.__edited |= Edited.MATRIX;
  setDirty(internal, bits);
}

export function setWidth(internal: DisplayObjectInternal, value: number): void {
  resize(internal, value, true);
}

export function setHeight(internal: DisplayObjectInternal, value: number): void {
  resize(internal, value, false);
}

/**
 * Scales an object to a size in its parent's space. The share of the content's width and height in
 * the outline of a turned object decides how both scales change.
 */
function resize(internal: DisplayObjectInternal, size: number, isWidth: boolean): void {
  if (!isSize(size)) return;
  const bounds = internal.__measure(null, Rectangle.__pool.get());
  const sin = Math.abs(internal.__rotationSine);
  const cos = Math.abs(internal.__rotationCosine);
  const across = cos * bounds.width + sin * bounds.height;
  const along = sin * bounds.width + cos * bounds.height;
  if ((isWidth ? across : along) !== 0) {
    internal.__matrix.__transformRectangleInPlace(bounds);
    const { width, height } = bounds;
    setScaleY(internal, isWidth ? scaleFor(height, along, getScaleY(internal)) : size / along);
    setScaleX(internal, isWidth ? size / across : scaleFor(width, across, getScaleX(internal)));
  }
  Rectangle.__pool.release(bounds);
}

/** Keeps the side on which the object is mirrored, and the scale of content without an extent. */
function scaleFor(size: number, extent: number, before: number): number {
  if (extent === 0) return before;
  return before < 0 ? -size / extent : size / extent;
}

function isSize(value: number): boolean {
  return value >= 0 && value < Number.POSITIVE_INFINITY;
}

/** Takes scale and rotation from a matrix that was assigned whole. */
export function readTransform(internal: DisplayObjectInternal, flags: number): void {
  const { a, b, c, d } = internal.__matrix;
  const rotation = Math.atan2(b, a);
  const skew = Math.atan2(d, c) - Math.PI / 2 - rotation;
  const scaleY = Math.sqrt(c * c + d * d);
  internal.__scaleX = Math.sqrt(a * a + b * b);
  internal.__scaleY = Math.cos(skew) > 0 ? scaleY : -scaleY;
  internal.__invertScaleX = 0;
  internal.__invertScaleY = (flags & KEEP_MIRRORED) !== 0 && internal.__scaleY < 0 ? 1 : 0;
  const degrees = rotation * DEGREES;
  if (degrees !== internal.__rotation) storeRotation(internal, degrees);
}

/** From stage coordinates to the pixels in which an object is drawn, in place. */
export function toSurface(internal: DisplayObjectInternal, point: Point): Point {
  const matrix = stageMatrixOf(internal);
  return matrix === null ? point : matrix.__transformPointInPlace(point);
}

/** The transforms of an object that is on no stage do not hold the stage's scale. */
function stageMatrixOf(internal: DisplayObjectInternal): Matrix | null {
  const isScaled = internal._stage !== null || stageOfLooseMask(internal) !== null;
  const stage = isScaled ? currentStage.current : null;
  return stage === null ? null : stage.__internal.__matrix;
}

/** The point's place under a transform of the object, `out` being the point or another one. */
export function toLocal(
  internal: DisplayObjectInternal,
  transform: Matrix,
  point: Point,
  out: Point,
): Point {
  toSurface(internal, out.__copyFrom(point));
  return transform.__transformInversePointInPlace(out).__validate();
}

export function toStage(internal: DisplayObjectInternal, point: Point, out: Point): Point {
  internal.__getRenderTransform().__transformPointInPlace(out.__copyFrom(point));
  return stageMatrixOf(internal)?.__transformInversePointInPlace(out) ?? out;
}
