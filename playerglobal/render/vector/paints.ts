import { Matrix } from "../../display/geometry/Matrix";
import { Point } from "../../display/geometry/Point";
import type { Rectangle } from "../../display/geometry/Rectangle";
import { CSSColor } from "../../kernel/utils/CSSColor";
import type { BitmapData } from "../bitmap/BitmapData";
import type { CommandList } from "./CommandList";

/* Gradients and bitmaps as paint for canvases. */

/** Gradients run from -HALF to HALF. */
const HALF = 819.2;
const LAST_RATIO = 255;
/** Half the side of the square that a radial gradient without a matrix fills. */
const DEFAULT_RADIUS = 100;
/** Takes the place of a missing slope, without which the canvas would paint nothing. */
const SLOPE = -2 * Math.PI;

export const LINEAR = "linear";

/** By their lists of colours, with which they end. */
const gradients = new WeakMap<object, CanvasGradient>();

/** Follows the arguments of a gradient command, which start at that position of the list. */
export function gradientPaint(
  ctx: CanvasRenderingContext2D,
  commands: readonly unknown[],
  at: number,
): CanvasGradient {
  const colors = commands[at + 1] as number[] | null;
  const known = colors === null ? undefined : gradients.get(colors);
  if (known) return known;
  const focus = HALF * finite(commands[at + 7] as number);
  const gradient =
    commands[at] === LINEAR
      ? ctx.createLinearGradient(-HALF, 0, HALF, 0)
      : ctx.createRadialGradient(focus, 0, 0, 0, 0, HALF);
  addStops(gradient, commands, at);
  if (colors !== null) gradients.set(colors, gradient);
  return gradient;
}

/** The canvas refuses to paint with anything else. */
function finite(value: number): number {
  return Number.isFinite(value) ? value : 0;
}

const start = new Point();
const end = new Point();

/** Lines are painted in the space of the shape, so that the matrix must be part of the gradient. */
export function lineGradientPaint(
  ctx: CanvasRenderingContext2D,
  commands: readonly unknown[],
  at: number,
  bounds: Rectangle,
): CanvasGradient {
  if (commands[at] !== LINEAR) return gradientPaint(ctx, commands, at);
  const matrix = gradientMatrix(commands, at, bounds);
  matrix.__transformPointInPlace(start.__setTo(-HALF, 0));
  matrix.__transformPointInPlace(end.__setTo(HALF, 0));
  const gradient = ctx.createLinearGradient(
    finite(start.x),
    finite(start.y),
    finite(end.x),
    finite(end.y),
  );
  addStops(gradient, commands, at);
  return gradient;
}

function addStops(gradient: CanvasGradient, commands: readonly unknown[], at: number): void {
  const colors = (commands[at + 1] ?? []) as number[];
  const alphas = commands[at + 2] as number[];
  const ratios = commands[at + 3] as number[];
  const count = Math.min(colors.length, alphas.length, ratios.length);
  for (let i = 0; i < count; i++) {
    const ratio = ratios[i];
    gradient.addColorStop(ratio / LAST_RATIO, CSSColor.hexToString(colors[i], alphas[i]));
    if (ratio >= LAST_RATIO) return;
  }
}

const box = new Matrix();

/** From the gradient's space to that of the shape. The next call answers the same object. */
export function gradientMatrix(
  commands: readonly unknown[],
  at: number,
  bounds: Rectangle,
): Matrix {
  const matrix = commands[at + 4] as Matrix | null;
  if (matrix !== null) box.__copyFrom(matrix);
  else if (commands[at] === LINEAR) {
    box.createGradientBox(2 * bounds.width, 2 * bounds.height, 0, -bounds.width, -bounds.height);
  } else {
    const side = 2 * DEFAULT_RADIUS;
    box.createGradientBox(side, side, 0, -DEFAULT_RADIUS, -DEFAULT_RADIUS);
  }
  if ((box.a === 0 || box.d === 0) && (box.b === 0 || box.c === 0)) {
    if (box.b === 0) box.b = SLOPE;
    if (box.c === 0) box.c = SLOPE;
  }
  return box;
}

interface Pattern {
  version: number;
  readonly pattern: CanvasPattern | null;
}

/** By bitmap, one for each way of repeating: that of the newest content. */
const patterns = [new WeakMap<BitmapData, Pattern>(), new WeakMap<BitmapData, Pattern>()];

export function bitmapPaint(
  ctx: CanvasRenderingContext2D,
  list: CommandList,
  at: number,
): CanvasPattern | string {
  const bitmap = list.commands[at] as BitmapData;
  const repeat = list.commands[at + 2] as boolean;
  const known = patterns[Number(repeat)];
  let entry = known.get(bitmap);
  if (entry === undefined || entry.version !== bitmap._version) {
    const pattern = bitmap.__createPattern(ctx, repeat);
    // Decoding an image on the way counts as a change of the bitmap.
    entry = { version: bitmap._version, pattern };
    known.set(bitmap, entry);
  }
  list.updateBitmapVersion(bitmap);
  return entry.pattern ?? "transparent";
}
