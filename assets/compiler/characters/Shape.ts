/*
 * Writes a drawing as a shape tag, by one of two ways. A single opaque gradient that runs straight
 * up or down a rectangle becomes a small bitmap of its rows, stretched over the area; all else is
 * written as paths with their fills. Both ways go through the writer's sharing, so equal content
 * has one id even when it comes from different objects.
 */
import { deflateSync } from "node:zlib";
import { Matrix as RuntimeMatrix } from "../../../playerglobal/display/geometry/Matrix";
import { ByteArray } from "../../../playerglobal/language/ByteArray";
import { BitmapFormat } from "../../../playerglobal/swf/consts/media";
import type { SWFFillStyle } from "../../../playerglobal/swf/data/SWFFillStyle";
import { createShape, type Drawing } from "../../../playerglobal/swf/tags/create/createShape";
import {
  bitmapFill,
  type GradientStop,
  linearGradient,
  radialGradient,
  solidFill,
} from "../../../playerglobal/swf/tags/create/styles";
import { TagDefineBitsLossless } from "../../../playerglobal/swf/tags/TagDefineBitsLossless";
import type { LibraryWriter } from "../LibraryWriter";
import { type Matrix, multiply, scaling } from "../matrix";
import type { Fill, Paint } from "../svg/Fill";
import type { Character } from "./Character";

/** Gradients are stored for a square of this size around the origin. */
const GRADIENT_HALF = 819.2;

/** A drawing that does not change. The player makes a picture of it once, and then moves that. */
export class Shape implements Character {
  constructor(readonly fills: readonly Fill[]) {}

  define(library: LibraryWriter): number {
    const sheet = gradientSheet(this.fills);
    if (sheet !== null) return defineSheet(library, sheet);
    return library.share(JSON.stringify(this.fills), (id) => [
      createShape(id, this.fills.map(toDrawing)),
    ]);
  }
}

function toDrawing({ steps, paint }: Fill): Drawing {
  return { path: steps, fill: styleOf(paint) };
}

function styleOf(paint: Paint): SWFFillStyle {
  if (paint.kind === "color") return solidFill(paint.color);
  // The paint's matrix is meant for a square from -1 to 1, so the stored square is first shrunk to
  // that size.
  const matrix = runtimeMatrix(multiply(paint.matrix, scaling(1 / GRADIENT_HALF)));
  if (paint.kind === "linear") return linearGradient(paint.stops, matrix);
  return radialGradient(paint.stops, matrix, paint.focus);
}

export function runtimeMatrix([a, b, c, d, x, y]: Matrix): RuntimeMatrix {
  return new RuntimeMatrix(a, b, c, d, x, y);
}

/*
 * A sky: one rectangle whose colour changes from top to bottom. A picture of it for a large screen
 * would take megabytes; a column of pixels, stretched, looks the same.
 */

interface Sheet {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  /** Of the rows, RGB. */
  readonly colors: readonly number[];
}

const ROWS = 256;
/** The player smooths between pixels, also beyond the part that is shown: these lie outside. */
const MARGIN = 1;
/** The scale of a fill has an upper limit, which a few columns more keep away. */
const COLUMNS = 8;
const WIDTH = COLUMNS + 2 * MARGIN;

function gradientSheet(fills: readonly Fill[]): Sheet | null {
  const [{ steps, paint }] = fills;
  // With a first value of 0, the gradient's axis has no horizontal part, so each row has a single
  // colour.
  if (fills.length !== 1 || paint.kind !== "linear" || paint.matrix[0] !== 0) return null;
  // The rows keep only RGB, so a stop that is not fully opaque would lose its transparency.
  if (paint.stops.some(([, color]) => color >>> 24 !== 0xff)) return null;
  // The first step and the third are opposite corners; position and size come from these two.
  const [from, , to] = steps;
  const isRectangle = steps.map(([kind]) => kind).join() === "move,line,line,line,close";
  if (!isRectangle || from[0] !== "move" || to[0] !== "line") return null;
  const [left, top, width, height] = [from[1], from[2], to[1] - from[1], to[2] - from[2]];
  const [, middle] = paint.matrix.slice(4);
  // Half the length of the gradient along y: its stops run from `middle - half` at ratio 0 to
  // `middle + half` at 255.
  const half = paint.matrix[1];
  const colors = Array.from({ length: ROWS + 2 * MARGIN }, (_, row) => {
    // Takes the colour at the centre of each row. With top 0 and height 256, row 1 lies at 0.5 and
    // row 256 at 255.5; rows 0 and 257 are the margins, at -0.5 and 256.5.
    const y = top + ((row - MARGIN + 0.5) / ROWS) * height;
    return colorAt(paint.stops, ((y - middle) / half + 1) * 127.5);
  });
  return { left, top, width, height, colors };
}

/**
 * The stops have to be in rising order. Before the first one its colour holds, and beyond the last
 * one findIndex gives -1, with which `at` picks the last.
 */
function colorAt(stops: readonly GradientStop[], place: number): number {
  const next = stops.findIndex(([ratio]) => ratio >= place);
  if (next <= 0) return stops.at(next)![1];
  const [[fromRatio, from], [toRatio, to]] = stops.slice(next - 1, next + 1);
  const share = (place - fromRatio) / (toRatio - fromRatio || 1);
  // Mixes each channel by itself: from 0 at ratio 0 to 255 at ratio 255, place 51 has a share of
  // 0.2 and gives 51. The result has no alpha.
  return [16, 8, 0].reduce((color, shift) => {
    const [a, b] = [(from >> shift) & 255, (to >> shift) & 255];
    return color | (Math.round(a + (b - a) * share) << shift);
  }, 0);
}

function defineSheet(library: LibraryWriter, sheet: Sheet): number {
  const { left, top, width, height, colors } = sheet;
  // Only the colours make the key, so rectangles of different sizes can share one bitmap.
  const bitmap = library.share(`rows ${colors}`, (id) => [createRows(id, colors)]);
  const matrix = new RuntimeMatrix(width / COLUMNS, 0, 0, height / ROWS, left, top);
  // Moves the margin out of the rectangle. At a width of 800 and a height of 512 a pixel covers
  // 100 by 2, so the bitmap begins at -100 and -2 from the corner and reaches as far beyond the
  // other side.
  matrix.tx -= matrix.a * MARGIN;
  matrix.ty -= matrix.d * MARGIN;
  const fill = bitmapFill(bitmap, matrix);
  const [right, bottom] = [left + width, top + height];
  const path = [
    ["move", left, top],
    ["line", right, top],
    ["line", right, bottom],
    ["line", left, bottom],
    ["close"],
  ] as const;
  // The bitmap's id and the path settle the fill's matrix as well, so it need not be part of the
  // key.
  return library.share(JSON.stringify([bitmap, path]), (id) => [createShape(id, [{ path, fill }])]);
}

function createRows(id: number, colors: readonly number[]): TagDefineBitsLossless {
  const pixels = Buffer.alloc(colors.length * WIDTH * 4);
  colors.forEach((color, row) => {
    for (let column = 0; column < WIDTH; column++) {
      // The bitwise "or" gives a negative number; `>>> 0` makes it unsigned again, as
      // writeUInt32BE throws on negative values.
      pixels.writeUInt32BE((color | 0xff000000) >>> 0, (row * WIDTH + column) * 4);
    }
  });
  const tag = new TagDefineBitsLossless();
  tag.characterId = id;
  tag.bitmapFormat = BitmapFormat.BIT_24;
  tag.bitmapWidth = WIDTH;
  tag.bitmapHeight = colors.length;
  const data = new ByteArray();
  data.__writeRaw(deflateSync(pixels));
  tag.zlibBitmapData = data;
  return tag;
}
