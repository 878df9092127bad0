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
export function updateTransforms(twin: DisplayObjectInternal): void {
  const local = twin.__matrix;
  const replaced = twin.__transform?._matrixOrig ?? null;
  const stage = stageOfLooseMask(twin)?.__internal ?? null;
  const above = twin.__above ?? stage;
  const stageParent = (twin.__stageParent ?? twin.__parent)?.__internal ?? stage;
  if (above !== null && above._worldTransformInvalid === 1) updateTransforms(above);
  if (stageParent !== null && stageParent._worldTransformInvalid === 1) {
    updateTransforms(stageParent);
  }
  joinTransforms(local, above?._worldTransform, twin._worldTransform);
  // Without scrolling, and off the ways of caches, all four are the same.
  const isOne =
    above === stageParent &&
    (above === null || above.__oneTransform) &&
    twin._scrollRect === null &&
    replaced === null;
  if (isOne !== twin.__oneTransform) shareMatrix(twin, isOne);
  if (!isOne) {
    joinTransforms(local, above?._renderTransform, twin._renderTransform);
    joinTransforms(local, above?._scopeTransform, twin._scopeTransform);
    joinTransforms(replaced ?? local, stageParent?._stageTransform, twin._stageTransform);
    if (twin._scrollRect !== null) scrollTransforms(twin, twin._scrollRect);
  }
  twin._worldTransformInvalid = 0;
}

/** How far what lies above the object is scrolled: the world transform knows nothing of that. */
export function scrolledX({ __above }: DisplayObjectInternal): number {
  return __above === null ? 0 : __above._worldTransform.tx - __above._renderTransform.tx;
}
export function scrolledY({ __above }: DisplayObjectInternal): number {
  return __above === null ? 0 : __above._worldTransform.ty - __above._renderTransform.ty;
}

function shareMatrix(twin: DisplayObjectInternal, isOne: boolean): void {
  const { _worldTransform: world } = twin;
  twin.__oneTransform = isOne;
  if (!isOne) twin.__otherTransforms ??= [new Matrix(), new Matrix(), new Matrix()];
  const [render, scope, stage] = isOne ? [world, world, world] : twin.__otherTransforms!;
  twin._renderTransform = render;
  twin._scopeTransform = scope;
  twin._stageTransform = stage;
}

/** An object that draws its own cache has the scrolling in its local matrix already. */
function scrollTransforms(twin: DisplayObjectInternal, { x, y }: Rectangle): void {
  twin._stageTransform.__translateTransformed(-x, -y);
  if (twin._cacheCreating === 1 || twin._contentCacheCreating === 1) return;
  twin._renderTransform.__translateTransformed(-x, -y);
  twin._scopeTransform.__translateTransformed(-x, -y);
}

export function setX(twin: DisplayObjectInternal, value: number): void {
  const matrix = twin.__matrix;
  const x = wholeTwips(cleaned(value));
  if (matrix.tx === x) return;
  matrix.tx = x;
  markEdited(twin, MOVED);
}

export function setY(twin: DisplayObjectInternal, value: number): void {
  const matrix = twin.__matrix;
  const y = wholeTwips(cleaned(value));
  if (matrix.ty === y) return;
  matrix.ty = y;
  markEdited(twin, MOVED);
}

export function getScaleX(twin: DisplayObjectInternal): number {
  return twin.__invertScaleX === 1 ? -twin.__scaleX : twin.__scaleX;
}

export function setScaleX(twin: DisplayObjectInternal, value: number): void {
  const scale = twin.__invertScaleX === 1 ? -cleaned(value) : cleaned(value);
  if (scale === twin.__scaleX) return;
  twin.__scaleX = scale;
  const matrix = twin.__matrix;
  const a = twin.__rotationCosine * scale;
  const b = twin.__rotationSine * scale;
  if (matrix.a === a && matrix.b === b) return;
  matrix.a = a;
  matrix.b = b;
  markEdited(twin, RESHAPED);
}

export function getScaleY(twin: DisplayObjectInternal): number {
  return twin.__invertScaleY === 1 ? -twin.__scaleY : twin.__scaleY;
}

export function setScaleY(twin: DisplayObjectInternal, value: number): void {
  const scale = twin.__invertScaleY === 1 ? -cleaned(value) : cleaned(value);
  if (scale === twin.__scaleY) return;
  twin.__scaleY = scale;
  const matrix = twin.__matrix;
  const c = -twin.__rotationSine * scale;
  const d = twin.__rotationCosine * scale;
  if (matrix.c === c && matrix.d === d) return;
  matrix.c = c;
  matrix.d = d;
  markEdited(twin, RESHAPED);
}

/** One turn too many is taken off, no more. */
export function setRotation(twin: DisplayObjectInternal, value: number): void {
  let angle = cleaned(value);
  if (angle > 180) angle -= 360;
  else if (angle < -180) angle += 360;
  if (angle === twin.__rotation) return;
  storeRotation(twin, angle);
  const { __rotationSine: sin, __rotationCosine: cos, __scaleX, __scaleY } = twin;
  const matrix = twin.__matrix;
  matrix.a = cos * __scaleX;
  matrix.b = sin * __scaleX;
  matrix.c = -sin * __scaleY;
  matrix.d = cos * __scaleY;
  markEdited(twin, RESHAPED);
}

function storeRotation(twin: DisplayObjectInternal, degrees: number): void {
  twin.__rotation = degrees;
  twin.__rotationSine = Math.sin(degrees / DEGREES);
  twin.__rotationCosine = Math.cos(degrees / DEGREES);
}

function markEdited(twin: DisplayObjectInternal, bits: number): void {
  twin.__edited |= Edited.MATRIX;
  setDirty(twin, bits);
}

export function setWidth(twin: DisplayObjectInternal, value: number): void {
  resize(twin, value, true);
}

export function setHeight(twin: DisplayObjectInternal, value: number): void {
  resize(twin, value, false);
}

/**
 * Scales an object to a size in its parent's space. The share of the content's width and height in
 * the outline of a turned object decides how both scales change.
 */
function resize(twin: DisplayObjectInternal, size: number, isWidth: boolean): void {
  if (!isSize(size)) return;
  const bounds = twin.__measure(null, Rectangle.__pool.get());
  const sin = Math.abs(twin.__rotationSine);
  const cos = Math.abs(twin.__rotationCosine);
  const across = cos * bounds.width + sin * bounds.height;
  const along = sin * bounds.width + cos * bounds.height;
  if ((isWidth ? across : along) !== 0) {
    twin.__matrix.__transformRectangleInPlace(bounds);
    const { width, height } = bounds;
    setScaleY(twin, isWidth ? scaleFor(height, along, getScaleY(twin)) : size / along);
    setScaleX(twin, isWidth ? size / across : scaleFor(width, across, getScaleX(twin)));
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
export function readTransform(twin: DisplayObjectInternal, flags: number): void {
  const { a, b, c, d } = twin.__matrix;
  const rotation = Math.atan2(b, a);
  const skew = Math.atan2(d, c) - Math.PI / 2 - rotation;
  const scaleY = Math.sqrt(c * c + d * d);
  twin.__scaleX = Math.sqrt(a * a + b * b);
  twin.__scaleY = Math.cos(skew) > 0 ? scaleY : -scaleY;
  twin.__invertScaleX = 0;
  twin.__invertScaleY = (flags & KEEP_MIRRORED) !== 0 && twin.__scaleY < 0 ? 1 : 0;
  const degrees = rotation * DEGREES;
  if (degrees !== twin.__rotation) storeRotation(twin, degrees);
}

/** From stage coordinates to the pixels in which an object is drawn, in place. */
export function toSurface(twin: DisplayObjectInternal, point: Point): Point {
  const matrix = stageMatrixOf(twin);
  return matrix === null ? point : matrix.__transformPointInPlace(point);
}

/** The transforms of an object that is on no stage do not hold the stage's scale. */
function stageMatrixOf(twin: DisplayObjectInternal): Matrix | null {
  const isScaled = twin._stage !== null || stageOfLooseMask(twin) !== null;
  const stage = isScaled ? currentStage.current : null;
  return stage === null ? null : stage.__internal.__matrix;
}

/** The point's place under a transform of the object, `out` being the point or another one. */
export function toLocal(
  twin: DisplayObjectInternal,
  transform: Matrix,
  point: Point,
  out: Point,
): Point {
  toSurface(twin, out.__copyFrom(point));
  return transform.__transformInversePointInPlace(out).__validate();
}

export function toStage(twin: DisplayObjectInternal, point: Point, out: Point): Point {
  twin.__getRenderTransform().__transformPointInPlace(out.__copyFrom(point));
  return stageMatrixOf(twin)?.__transformInversePointInPlace(out) ?? out;
}
