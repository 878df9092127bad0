import type { Matrix } from "../../display/geometry/Matrix";
import { CSSColor } from "../../kernel/utils/CSSColor";
import type { BitmapData } from "./BitmapData";

/* Bitmaps on the 2D canvases of the browser, which rasterise vectors and hand over decoded images. */

/** Pixels of all canvases that are kept: phones have little room for them. */
const MOST_KEPT = 2 ** 22;
let kept = 0;
const pool = new Map<number, CanvasRenderingContext2D[]>();
const keyOf = (width: number, height: number): number => width * 0x10000 + height;

/** A clear canvas of exactly that size, without any drawing state. */
export function popCanvas(width: number, height: number): CanvasRenderingContext2D {
  const found = pool.get(keyOf(width, height))?.pop();
  if (!found) return newCanvas(width, height);
  kept -= width * height;
  return found;
}

/** The canvas must have the size again with which it was taken. */
export function pushCanvas(ctx: CanvasRenderingContext2D): void {
  const { width, height } = ctx.canvas;
  if (kept + width * height > MOST_KEPT) emptyPool();
  if (width * height > MOST_KEPT / 2) {
    release(ctx);
    return;
  }
  kept += width * height;
  ctx.setTransform(1, 0, 0, 1, 0, 0);
  ctx.clearRect(0, 0, width, height);
  const key = keyOf(width, height);
  const free = pool.get(key);
  if (free) free.push(ctx);
  else pool.set(key, [ctx]);
}

/** Those of one size lie together. */
export const pooledCanvases = (): CanvasRenderingContext2D[][] => [...pool.values()];

function emptyPool(): void {
  for (const free of pool.values()) free.forEach(release);
  pool.clear();
  kept = 0;
}

/** Some browsers hold the memory until much later otherwise. */
function release(ctx: CanvasRenderingContext2D): void {
  ctx.canvas.width = 0;
}

function newCanvas(width: number, height: number): CanvasRenderingContext2D {
  const canvas = document.createElement("canvas");
  canvas.width = width;
  canvas.height = height;
  return canvas.getContext("2d")!;
}

export function drawElement(
  ctx: CanvasRenderingContext2D,
  element: CanvasImageSource,
  matrix: Matrix | null,
): void {
  ctx.save();
  if (matrix) ctx.setTransform(matrix.a, matrix.b, matrix.c, matrix.d, matrix.tx, matrix.ty);
  ctx.imageSmoothingEnabled = true;
  ctx.drawImage(element, 0, 0);
  ctx.restore();
}

/** Draws the bitmap's content at the canvas's origin. */
function drawOnCanvas(bitmap: BitmapData, ctx: CanvasRenderingContext2D): HTMLCanvasElement {
  const color = bitmap.__getFillColor();
  if (color !== null) {
    ctx.save();
    ctx.fillStyle = CSSColor.hexToStringSimple(color);
    ctx.fillRect(0, 0, bitmap._width, bitmap._height);
    ctx.restore();
  } else if (bitmap._element) drawElement(ctx, bitmap._element, null);
  else ctx.putImageData(straightImage(bitmap), 0, 0);
  return ctx.canvas;
}

function straightImage(bitmap: BitmapData): ImageData {
  const pixels = bitmap.__getPixels();
  const image = new ImageData(bitmap._width, bitmap._height);
  const { data } = image;
  data.set(pixels);
  for (let at = 0; at < data.length; at += 4) divideByAlpha(data, at, data[at + 3]);
  return image;
}

/** The array rounds, and keeps the values within a byte. */
function divideByAlpha(data: Uint8ClampedArray, at: number, alpha: number): void {
  if (alpha === 255 || alpha === 0) return;
  const factor = 255 / alpha;
  data[at] *= factor;
  data[at + 1] *= factor;
  data[at + 2] *= factor;
}

let empty: HTMLCanvasElement | null = null;

/** The bitmap as paint for vector fills, of its own size although the texture may be larger. */
export function createPattern(
  bitmap: BitmapData,
  ctx: CanvasRenderingContext2D,
  repeat: boolean,
): CanvasPattern | null {
  const mode = repeat ? "repeat" : "no-repeat";
  if (bitmap._invalid) {
    empty ??= newCanvas(1, 1).canvas;
    return ctx.createPattern(empty, mode);
  }
  const { _textureWidth, _textureHeight } = bitmap;
  const own = popCanvas(_textureWidth, _textureHeight);
  if (repeat) resize(own.canvas, bitmap._width, bitmap._height);
  const pattern = ctx.createPattern(drawOnCanvas(bitmap, own), mode);
  resize(own.canvas, _textureWidth, _textureHeight);
  pushCanvas(own);
  return pattern;
}

/** Setting a size empties a canvas, also when it stays the same. */
function resize(canvas: HTMLCanvasElement, width: number, height: number): void {
  if (canvas.width !== width) canvas.width = width;
  if (canvas.height !== height) canvas.height = height;
}
