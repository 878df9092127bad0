import type { DisplayObject } from "../../display/DisplayObject";
import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import type { ColorTransform } from "../../display/geometry/ColorTransform";
import { Matrix } from "../../display/geometry/Matrix";
import type { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { Error } from "../../kernel/errors/Error";
import { TypeError } from "../../kernel/errors/topLevel";
import { logError } from "../../kernel/log";
import { BlendMode } from "../../swf/consts/BlendMode";
import type { WebGLContext2D } from "../WebGLContext2D";
import type { BitmapData } from "./BitmapData";
import { bitmapFactory } from "./bitmapFactory";
import { Operation, requireTransferArguments, Transfer } from "./bitmapRegions";
import type { IBitmapDrawable } from "./IBitmapDrawable";
import { drawObject } from "./objectDrawing";
import { OPAQUE, wordOfColor, wordsOf } from "./pixelFormat";

/* Operations that draw on the GPU. Without a drawing context, as in Node, only fills have an effect. */

/** What went wrong while drawing is reported, and the program goes on. */
export function logFailure(error: unknown): void {
  logError(error instanceof globalThis.Error ? (error.stack ?? error.message) : error);
}

export function fillRect(bitmap: BitmapData, rect: Rectangle | null, color: number): void {
  if (!rect) Error.throwError(TypeError, 2007, "rect");
  bitmap.__requireValid();
  const area = bitmap.__getSourceRect(Operation.FILL_RECT, bitmap, rect);
  if (area.isEmpty()) return;
  const argb = (bitmap._transparent ? color : color | OPAQUE) >>> 0;
  const whole = area.__equals(bitmap._rect);
  if (whole) bitmap.__forgetContent();
  else bitmap.__consumeSources();
  if (bitmap._ctx) {
    bitmap._ctx.saveAndReset().setRenderToBitmapData(bitmap).fillRect(area, argb);
    bitmap._ctx.restore();
    bitmap.__contentDrawn();
  } else {
    fillArea(bitmap, area, argb);
    bitmap.__pixelsChanged();
  }
  if (whole) bitmap.__filledWith(argb);
}

function fillArea(bitmap: BitmapData, { x, y, width, height }: Rectangle, argb: number): void {
  const words = wordsOf(bitmap.__getPixels());
  const word = wordOfColor(argb);
  for (let row = y; row < y + height; row++) {
    const from = row * bitmap._width + x;
    words.fill(word, from, from + width);
  }
}

/** Empties an area of the current target; a bitmap without alpha turns black there. */
function clearArea(
  ctx: WebGLContext2D,
  bitmap: BitmapData,
  x: number,
  y: number,
  width: number,
  height: number,
): void {
  if (bitmap._transparent) ctx.clearRectSeparate(x, y, width, height);
  else ctx.fillRect(scratchArea.__setTo(x, y, width, height), OPAQUE >>> 0);
}
const scratchArea = new Rectangle();

export function clearBitmap(bitmap: BitmapData): void {
  bitmap.__forgetContent();
  const ctx = bitmap._ctx;
  if (!ctx) return;
  ctx.saveAndReset().setRenderToBitmapData(bitmap);
  // The rest of the texture, too: smoothing and filters read beyond the edges.
  clearArea(ctx, bitmap, 0, 0, bitmap._textureWidth, bitmap._textureHeight);
  ctx.restore();
  bitmap.__contentDrawn();
  bitmap.__filledWith(bitmap._transparent ? 0 : OPAQUE >>> 0);
}

/** Whose texture a bitmap shows. */
const owner = (bitmap: BitmapData): BitmapData => bitmap._source ?? bitmap;

function isBitmap(source: IBitmapDrawable): source is BitmapData {
  return "_uid" in source;
}

export function drawSource(
  bitmap: BitmapData,
  source: IBitmapDrawable,
  matrix: Matrix | null,
  color: ColorTransform | null,
  blend: number,
  clip: Rectangle | null,
  smoothing: boolean,
  publicCall: boolean,
): void {
  drawInto(bitmap, color, blend, clip, (ctx) => {
    if (isBitmap(source)) drawBitmap(ctx, bitmap, source, matrix, smoothing);
    else drawObject(ctx, source, matrix, publicCall);
  });
}

/** Whatever goes wrong is reported, and what was drawn until then stays. */
function drawInto(
  bitmap: BitmapData,
  color: ColorTransform | null,
  blend: number,
  clip: Rectangle | null,
  draw: (ctx: WebGLContext2D) => void,
): void {
  bitmap.__consumeSources();
  const ctx = bitmap._ctx;
  if (!ctx) return;
  const depth = ctx.__statesPos;
  beginDrawing(ctx, bitmap, color, blend, clip);
  try {
    draw(ctx);
  } catch (error) {
    logFailure(error);
  }
  if (bitmap.__drawingToTextureStop()) bitmap.__contentDrawn();
  restoreTo(ctx, depth);
}

/** A drawing that failed may have left states behind. */
export function restoreTo(ctx: WebGLContext2D, depth: number): void {
  while (ctx.__statesPos > depth) ctx.restore();
}

function beginDrawing(
  ctx: WebGLContext2D,
  bitmap: BitmapData,
  color: ColorTransform | null,
  blend: number,
  clip: Rectangle | null,
): void {
  bitmap.__drawingToTextureStart();
  ctx.saveAndReset().setRenderToBitmapData(bitmap);
  const area = Rectangle.__pool.get().__setTo(0, 0, bitmap.__usedWidth, bitmap.__usedHeight);
  if (clip) area.__intersectInPlace(clip);
  // An empty clip would stand for none at all.
  if (area.isEmpty()) area.__setTo(-1, -1, 1, 1);
  ctx.clipRect(area);
  Rectangle.__pool.release(area);
  if (color) ctx.colorTransform(color);
  if (blend > BlendMode.LAYER) ctx.blendMode(blend);
}

function drawBitmap(
  ctx: WebGLContext2D,
  target: BitmapData,
  source: BitmapData,
  matrix: Matrix | null,
  smoothing: boolean,
): void {
  if (matrix) ctx.setTransformFromMatrix(matrix);
  if (owner(source) !== target) {
    ctx.drawImage(source, false, smoothing, false, null);
    return;
  }
  const copy = target.__slice(target._rect, null, true);
  ctx.drawImage(copy, false, smoothing, false, null);
  copy.dispose();
}

/** Copies a region into a bitmap of its own, with a margin round it when `inflate` is given. */
export function slice(
  bitmap: BitmapData,
  rect: Rectangle,
  inflate: Point | null,
  pooled: boolean,
  clear: boolean,
  copy: boolean,
): BitmapData {
  const marginX = inflate?.x ?? 0;
  const marginY = inflate?.y ?? 0;
  const area = Rectangle.__pool.get().__copyFrom(rect);
  if (inflate) area.__inflateCeil(marginX, marginY);
  const { width, height } = area;
  Rectangle.__pool.release(area);
  // The margin is empty, not black.
  const transparent = bitmap._transparent || inflate !== null;
  const result = pooled
    ? bitmapFactory.popBuffer(width, height, transparent, clear)
    : bitmapFactory.create(width, height, transparent, clear);
  if (copy) drawAt(result, bitmap, marginX - rect.x, marginY - rect.y, BlendMode.NORMAL_1, null);
  return result;
}

/** Draws one bitmap into another without scaling or turning it. */
function drawAt(
  target: BitmapData,
  source: BitmapData,
  x: number,
  y: number,
  blend: number,
  clip: Rectangle | null,
): void {
  const matrix = Matrix.__pool.get().__setTo(1, 0, 0, 1, x, y);
  target.__drawWithQuality(source, matrix, null, blend, clip, false, null, false);
  Matrix.__pool.release(matrix);
}

/** Puts a filter's result into its area of the bitmap, in place of what was there. */
export function drawFiltered(
  bitmap: BitmapData,
  image: BitmapData,
  area: Rectangle,
  x: number,
  y: number,
): void {
  clearClipped(bitmap, area);
  drawAt(bitmap, image, x, y, BlendMode.NORMAL_1, area);
}

/** What draws a vector drawing. */
export interface DrawableCache {
  draw(owner: DisplayObjectInternal, ctx: WebGLContext2D, matrix: Matrix, smoothing: boolean): void;
}

export function drawCache(
  bitmap: BitmapData,
  owner: DisplayObject,
  cache: DrawableCache,
  matrix: Matrix,
  color: ColorTransform | null,
  blend: number,
  clip: Rectangle | null,
  smoothing: boolean,
): void {
  drawInto(bitmap, color, blend, clip, (ctx) => {
    cache.draw(owner.__internal, ctx, matrix, smoothing);
  });
}

/** Draws so far in this frame: more of them later mean that something was drawn. */
export function drawCount({ __render2D: render }: WebGLContext2D): number {
  return render.__drawImageCount + render.__drawSingleCount;
}

export function blendNumber(name: string | null): number {
  return BlendMode.AMF.get(name ?? undefined) ?? BlendMode.NORMAL_1;
}

/** A bitmap that was disposed of is an error of the program, no matter who draws it. */
export function drawableSource(source: IBitmapDrawable | null): IBitmapDrawable {
  if (!source) Error.throwError(TypeError, 2007, "source");
  if (isBitmap(source)) source.__requireValid();
  return source;
}

const copied = new Transfer();

export function copyPixels(
  bitmap: BitmapData,
  source: BitmapData,
  sourceRect: Rectangle,
  destPoint: Point,
  alphaBitmap: BitmapData | null,
  alphaPoint: Point | null,
  mergeAlpha: boolean,
): void {
  requireTransferArguments(source, sourceRect, destPoint);
  bitmap.__requireValid();
  const rect = bitmap.__getSourceRect(Operation.COPY_PIXELS, source, sourceRect);
  const point = bitmap.__getDestPoint(Operation.COPY_PIXELS, destPoint);
  if (rect.isEmpty() || !copied.set(bitmap, source, rect, point)) return;
  const mask = alphaBitmap?._transparent ? alphaBitmap : null;
  const clip = Rectangle.__pool.get().__setTo(point.x, point.y, rect.width, rect.height);
  let image = source;
  if (mask) {
    if (!clipToMask(clip, mask, alphaPoint, point)) {
      Rectangle.__pool.release(clip);
      return;
    }
    image = maskedCopy(source, rect, mask, alphaPoint);
  } else if (owner(source) === bitmap) image = bitmap.__slice(rect, null, true);
  const merges =
    mergeAlpha || (source._transparent && !bitmap._transparent) || (mask && !source._transparent);
  // Beyond the source's edge is nothing to merge, but a copy of an opaque source is black there.
  if (merges) clip.__intersectInPlace(copied.landing(scratchArea));
  else clearClipped(bitmap, clip);
  // A copy begins with the copied region, the source itself with its own corner.
  const x = image === source ? copied.dx : point.x;
  const y = image === source ? copied.dy : point.y;
  drawAt(bitmap, image, x, y, BlendMode.NORMAL_1, clip);
  if (image !== source) image.dispose();
  Rectangle.__pool.release(clip);
}

/** Narrows an area of the target to where the alpha bitmap has pixels. */
function clipToMask(
  clip: Rectangle,
  mask: BitmapData,
  maskPoint: Point | null,
  point: Point,
): boolean {
  const x = point.x - ((maskPoint?.x ?? 0) | 0);
  const y = point.y - ((maskPoint?.y ?? 0) | 0);
  const area = Rectangle.__pool.get().__setTo(x, y, mask._width, mask._height);
  clip.__intersectInPlace(area);
  Rectangle.__pool.release(area);
  return !clip.isEmpty();
}

/** The region in a scratch buffer, its alpha multiplied with that of the mask. */
function maskedCopy(
  source: BitmapData,
  rect: Rectangle,
  mask: BitmapData,
  maskPoint: Point | null,
): BitmapData {
  const copy = bitmapFactory.popBuffer(rect.width, rect.height, true, true);
  drawAt(copy, source, -rect.x, -rect.y, BlendMode.NORMAL_1, null);
  const x = -((maskPoint?.x ?? 0) | 0);
  const y = -((maskPoint?.y ?? 0) | 0);
  drawAt(copy, mask, x, y, BlendMode.ALPHA, null);
  return copy;
}

function clearClipped(bitmap: BitmapData, area: Rectangle): void {
  bitmap.__consumeSources();
  const ctx = bitmap._ctx;
  if (!ctx) return;
  const visible = Rectangle.__pool.get().__copyFrom(area).__intersectInPlace(bitmap._rect);
  if (!visible.isEmpty()) {
    ctx.saveAndReset().setRenderToBitmapData(bitmap);
    clearArea(ctx, bitmap, visible.x, visible.y, visible.width, visible.height);
    ctx.restore();
    bitmap.__contentDrawn();
  }
  Rectangle.__pool.release(visible);
}

/** What moves in from outside is left as it was. */
export function scroll(bitmap: BitmapData, x: number, y: number): void {
  bitmap.__requireValid();
  const width = bitmap._width - Math.abs(x);
  const height = bitmap._height - Math.abs(y);
  if ((x === 0 && y === 0) || width <= 0 || height <= 0) return;
  const area = Rectangle.__pool.get().__setTo(Math.max(x, 0), Math.max(y, 0), width, height);
  const copy = bitmap.__slice(bitmap._rect, null, true);
  clearClipped(bitmap, area);
  drawAt(bitmap, copy, x, y, BlendMode.NORMAL_1, area);
  copy.dispose();
  Rectangle.__pool.release(area);
}
