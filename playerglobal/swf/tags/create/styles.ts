import type { Matrix } from "../../../display/geometry/Matrix";
import type { int, uint } from "../../../kernel/numbers";
import {
  CLIPPED_BITMAP,
  FOCAL_GRADIENT,
  LINEAR_GRADIENT,
  RADIAL_GRADIENT,
  SOLID,
} from "../../data/fillTypes";
import type { StrokeOptions } from "../../data/StrokeOptions";
import { SWFFillStyle } from "../../data/SWFFillStyle";
import { SWFFocalGradient } from "../../data/SWFFocalGradient";
import { SWFGradient } from "../../data/SWFGradient";
import { SWFGradientRecord } from "../../data/SWFGradientRecord";
import { SWFLineStyle2 } from "../../data/SWFLineStyle2";
import { SWFMatrix } from "../../data/SWFMatrix";

const TWIPS = 20;

/** Place from 0 to 255, and colour as ARGB. */
export type GradientStop = readonly [ratio: uint, color: uint];

/** Colours are ARGB. */
export function solidFill(color: uint): SWFFillStyle {
  const fill = new SWFFillStyle();
  fill.type = SOLID;
  fill.rgb = color;
  return fill;
}

/** The matrix leads from the square of 1638.4 pixels, centred on the origin, into the shape. */
export function linearGradient(stops: readonly GradientStop[], matrix: Matrix): SWFFillStyle {
  return gradient(LINEAR_GRADIENT, new SWFGradient(), stops, matrix);
}

/** The focal point goes from -1 to 1, along the gradient's own x axis. */
export function radialGradient(
  stops: readonly GradientStop[],
  matrix: Matrix,
  focalPoint = 0,
): SWFFillStyle {
  if (focalPoint === 0) return gradient(RADIAL_GRADIENT, new SWFGradient(), stops, matrix);
  const colors = new SWFFocalGradient();
  colors.focalPoint = focalPoint;
  return gradient(FOCAL_GRADIENT, colors, stops, matrix);
}

/** The matrix leads from pixels of the bitmap to pixels of the shape. */
export function bitmapFill(bitmapId: uint, matrix: Matrix): SWFFillStyle {
  const fill = new SWFFillStyle();
  fill.type = CLIPPED_BITMAP;
  fill.bitmapId = bitmapId;
  fill.bitmapMatrix = new SWFMatrix().__copyFrom(matrix);
  return fill;
}

/** The width is in pixels. */
export function stroke(
  width: number,
  color: uint,
  options: Partial<StrokeOptions> = {},
): SWFLineStyle2 {
  const line = Object.assign(new SWFLineStyle2(), options);
  line.width = toTwips(width);
  line.color = color;
  return line;
}

export function toTwips(pixels: number): int {
  return Math.round(pixels * TWIPS);
}

function gradient(
  type: uint,
  colors: SWFGradient,
  stops: readonly GradientStop[],
  matrix: Matrix,
): SWFFillStyle {
  colors.records = stops.map(([ratio, color]) =>
    Object.assign(new SWFGradientRecord(), { ratio, color }),
  );
  const fill = new SWFFillStyle();
  fill.type = type;
  fill.gradient = colors;
  fill.gradientMatrix = new SWFMatrix().__copyFrom(matrix);
  return fill;
}
