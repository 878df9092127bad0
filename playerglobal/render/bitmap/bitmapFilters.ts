/*
 * Applies filters to a region of a bitmap, and expresses colour transforms and both kinds of noise
 * as filters, too. `applyFilter` does the drawing: it cuts the region, gives the filter an input
 * with margins, and copies what comes out into the target. The other operations get their filter
 * from `filterHook` and pass through `filterInPlace`, where source and target are the same bitmap.
 * Without a hook they log a failure and leave the pixels alone.
 */
import type { ColorTransform } from "../../display/geometry/ColorTransform";
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import type { BitmapFilter } from "../../filters/BitmapFilter";
import { Error } from "../../kernel/errors/Error";
import { TypeError } from "../../kernel/errors/topLevel";
import { filterHook, type NoiseSettings, type PerlinNoiseSettings } from "../filterHook";
import type { BitmapData } from "./BitmapData";
import { drawFiltered, logFailure, restoreTo } from "./bitmapDrawing";
import { Operation, requireTransferArguments } from "./bitmapRegions";

/** Of the source, without the margins around it. */
const inputArea = new Rectangle();

export function applyFilter(
  bitmap: BitmapData,
  source: BitmapData,
  sourceRect: Rectangle,
  destPoint: Point,
  filter: BitmapFilter | null,
): void {
  requireTransferArguments(source, sourceRect, destPoint);
  bitmap.__requireValid();
  const rect = bitmap.__getSourceRect(Operation.APPLY_FILTER, source, sourceRect);
  const point = bitmap.__getDestPoint(Operation.APPLY_FILTER, destPoint);
  // An empty region, no filter or no context means that nothing is drawn; wrong arguments have
  // thrown before this.
  if (rect.isEmpty() || !filter || !bitmap._ctx) return;
  // The rectangle may have lost its left and upper parts.
  point.__offset(rect.x - (sourceRect.x | 0), rect.y - (sourceRect.y | 0));
  // Comes first, as the answers below are asked of a filter that knows its context.
  filter.__init(bitmap._ctx);
  if (filter.__notImplemented) return;
  const drawn = filter.__boundsDraw(Rectangle.__pool.get().__setTo(0, 0, rect.width, rect.height));
  drawn.__inflateCeil(0, 0);
  // One margin serves both sides, although a shadow falls to one only.
  const margin = Point.__pool.get();
  // The larger overhang of the two sides: a width of 4 drawn from 0 to 10 gives max(0, 0, 6) = 6.
  margin.x = Math.max(0, -drawn.x, drawn.x + drawn.width - rect.width);
  margin.y = Math.max(0, -drawn.y, drawn.y + drawn.height - rect.height);
  // What the filter reads beyond its result stays as it is in the target.
  filter.__bounds(drawn.__setTo(0, 0, rect.width, rect.height)).__inflateCeil(0, 0);
  const replaces = filter.__replaceContent;
  const input = source.__slice(rect, margin, true, !replaces, !replaces);
  let output: BitmapData | null = null;
  // Taken before `saveAndReset`, so that `restoreTo` also undoes this save and whatever a failing
  // filter left on the stack.
  const depth = bitmap._ctx.__statesPos;
  bitmap._ctx.saveAndReset();
  try {
    inputArea.__setTo(margin.x, margin.y, rect.width, rect.height);
    output = filter.__apply(bitmap._ctx, input, true, null, inputArea);
    // From here on `drawn` is in target coordinates. The output begins one margin before the
    // point: with point 3 and margin 6 it is placed at -3, and its column 6 lands on 3.
    drawn.__offset(point.x, point.y);
    drawFiltered(bitmap, output, drawn, point.x - margin.x, point.y - margin.y);
  } catch (error) {
    logFailure(error);
  } finally {
    restoreTo(bitmap._ctx, depth);
    // A filter may answer its own input, which must not be disposed of twice.
    if (output !== input) output?.dispose();
    input.dispose();
    Point.__pool.release(margin);
    Rectangle.__pool.release(drawn);
  }
}

export function generateFilterRect(
  bitmap: BitmapData,
  sourceRect: Rectangle | null,
  filter: BitmapFilter | null,
): Rectangle {
  if (!sourceRect) Error.throwError(TypeError, 2007, "sourceRect");
  if (!filter) Error.throwError(TypeError, 2007, "filter");
  bitmap.__requireValid();
  if (bitmap._ctx) filter.__init(bitmap._ctx);
  // The clone keeps the caller's rectangle unchanged while the filter widens it.
  return filter.__bounds(sourceRect.clone()).__inflateCeil(0, 0);
}

/** Filters the bitmap itself. Without the filter there is nothing to do it with. */
function filterInPlace(bitmap: BitmapData, rect: Rectangle, filter: BitmapFilter | null): void {
  if (!filter) {
    logFailure("There is no filter for this operation.");
    return;
  }
  // Starting at the region's own corner puts each pixel back where it came from. A region at x =
  // -2 is cut to 0, and `applyFilter` moves the point by the same 2.
  const corner = Point.__pool.get().__setTo(rect.x, rect.y);
  applyFilter(bitmap, bitmap, rect, corner, filter);
  Point.__pool.release(corner);
}

/** Offsets count for empty pixels, too: an alpha offset can make them visible. */
export function colorTransform(
  bitmap: BitmapData,
  rect: Rectangle | null,
  color: ColorTransform | null,
): void {
  if (!rect) Error.throwError(TypeError, 2007, "rect");
  if (!color) Error.throwError(TypeError, 2007, "colorTransform");
  // Four rows of five, for the new red, green, blue and alpha; the last column is what gets added.
  const matrix = [
    [color.redMultiplier, 0, 0, 0, color.redOffset],
    [0, color.greenMultiplier, 0, 0, color.greenOffset],
    [0, 0, color.blueMultiplier, 0, color.blueOffset],
    [0, 0, 0, color.alphaMultiplier, color.alphaOffset],
  ].flat();
  filterInPlace(bitmap, rect, filterHook.current?.colorMatrix(matrix) ?? null);
}

export function noise(bitmap: BitmapData, settings: NoiseSettings): void {
  filterInPlace(bitmap, bitmap._rect, filterHook.current?.noise(settings) ?? null);
}

/** The filter stays with the bitmap, since it compiles a program for its settings. */
export function perlinNoise(bitmap: BitmapData, settings: PerlinNoiseSettings): void {
  bitmap.__requireValid();
  // The hook is handed the filter of the last call along with the new settings, and its answer
  // replaces the held one.
  const held = bitmap._perlinNoiseFilter;
  bitmap._perlinNoiseFilter = filterHook.current?.perlinNoise(held, settings) ?? null;
  filterInPlace(bitmap, bitmap._rect, bitmap._perlinNoiseFilter);
}
