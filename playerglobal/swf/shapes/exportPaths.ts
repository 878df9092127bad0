/*
 * Turns lists of edges into drawing calls on an exporter, with one pass for fills and another for
 * lines. Each pass walks its list once and begins a style whenever the index differs from that of
 * the edge before, so edges of one style should lie side by side or the style is begun again.
 * Style indexes count from 1, hence the lookups at `style - 1`. Coordinates and line widths are
 * divided by `units` on their way out.
 */
import {
  GradientInterpolationMode,
  GradientSpreadMode,
  LineCapsStyle,
  LineJointStyle,
} from "../consts/styles";
import {
  CLIPPED_BITMAP,
  fillKindOf,
  LINEAR_GRADIENT,
  REPEATING_BITMAP,
  ROUGH_REPEATING_BITMAP,
  SOLID,
} from "../data/fillTypes";
import type { SWFFillStyle } from "../data/SWFFillStyle";
import type { SWFLineStyle } from "../data/SWFLineStyle";
import type { Gradient, IShapeExporter } from "../exporters/IShapeExporter";
import { CurvedEdge } from "./CurvedEdge";
import type { EdgeList } from "./ShapePath";
import type { StraightEdge } from "./StraightEdge";

/** No edge has this style, and no point this coordinate. */
const NONE = 0x7fffffff;

export function exportFills(
  edges: EdgeList,
  styles: readonly SWFFillStyle[],
  units: number,
  exporter: IShapeExporter,
): void {
  // An empty list makes no calls, not even the outer begin and end. The code after the loop relies
  // on there being an edge.
  if (edges.length === 0) return;
  exporter.beginFills();
  let style = NONE;
  let previous: StraightEdge | null = null;
  for (const edge of edges) {
    if (edge.fillStyleIdx !== style) {
      // While the style is still NONE no fill is open, so nothing is ended before the first one.
      // The last fill is ended after the loop.
      if (style !== NONE) exporter.endFill();
      style = edge.fillStyleIdx;
      // Forgetting the edge before forces a moveTo after each new fill, even where the outline
      // goes on from the same point.
      previous = null;
      beginFill(styles[style - 1], exporter);
    }
    drawEdge(edge, previous, units, exporter);
    previous = edge;
  }
  exporter.endFill();
  exporter.endFills();
}

export function exportLines(
  edges: EdgeList,
  styles: readonly SWFLineStyle[],
  units: number,
  exporter: IShapeExporter,
): void {
  if (edges.length === 0) return;
  exporter.beginLines();
  let closed = true;
  let style = NONE;
  let previous: StraightEdge | null = null;
  for (const edge of edges) {
    if (edge.lineStyleIdx !== style) {
      style = edge.lineStyleIdx;
      previous = null;
      const line: SWFLineStyle | undefined = styles[style - 1];
      // A missing style leaves the flag alone, so the last style that was found decides about
      // closing.
      if (line !== undefined) closed = !line.noClose;
      beginLine(line, units, exporter);
    }
    drawEdge(edge, previous, units, exporter);
    previous = edge;
  }
  // Compares the start of the whole list with its very end; gaps in between play no part.
  const [{ fromX, fromY }] = edges;
  exporter.endLines(closed && fromX === previous!.toX && fromY === previous!.toY);
}

/** The pen moves only where the edge does not go on from the one before. */
function drawEdge(
  edge: StraightEdge,
  previous: StraightEdge | null,
  units: number,
  exporter: IShapeExporter,
): void {
  const { fromX, fromY, toX, toY } = edge;
  if (previous === null || previous.toX !== fromX || previous.toY !== fromY) {
    exporter.moveTo(fromX / units, fromY / units);
  }
  if (edge instanceof CurvedEdge) {
    exporter.curveTo(edge.controlX / units, edge.controlY / units, toX / units, toY / units);
  } else {
    exporter.lineTo(toX / units, toY / units);
  }
}

function beginFill(style: SWFFillStyle | undefined, exporter: IShapeExporter): void {
  if (style === undefined) {
    exporter.beginFill(0, 1);
    return;
  }
  const { type, rgb } = style;
  const kind = fillKindOf(type);
  if (kind === "solid") {
    // The unsigned shift keeps a high alpha positive: 0x80ff0000 gives color 0xff0000 and alpha
    // 128/255, where `>>` would give -128.
    exporter.beginFill(rgb & 0xffffff, (rgb >>> 24) / 255);
  } else if (kind === "gradient") {
    exporter.beginGradientFill(...gradientOf(style));
  } else {
    const repeat = type === REPEATING_BITMAP || type === ROUGH_REPEATING_BITMAP;
    const smooth = type === REPEATING_BITMAP || type === CLIPPED_BITMAP;
    exporter.beginBitmapFill(style.bitmapId, style.bitmapMatrix, repeat, smooth);
  }
}

function beginLine(line: SWFLineStyle | undefined, units: number, exporter: IShapeExporter): void {
  if (line === undefined) {
    exporter.lineStyle(Number.NaN);
    return;
  }
  const fill = line.hasFillFlag ? line.fillType : null;
  // Only a solid fill replaces the line's own color. A gradient is laid over the plain style by
  // the second call below, which must therefore come after `lineStyle`.
  const color = fill?.type === SOLID ? fill.rgb : line.color;
  exporter.lineStyle(
    line.width / units,
    color & 0xffffff,
    (color >>> 24) / 255,
    line.pixelHintingFlag,
    scaleModeOf(line),
    LineCapsStyle.toString(line.startCapsStyle),
    LineCapsStyle.toString(line.endCapsStyle),
    LineJointStyle.toString(line.jointStyle),
    line.miterLimitFactor,
  );
  if (fill != null && fillKindOf(fill.type) === "gradient") {
    exporter.lineGradientStyle(...gradientOf(fill));
  }
}

function scaleModeOf({ noHScaleFlag, noVScaleFlag }: SWFLineStyle): string {
  // The name tells in which direction the width does not scale: noHScaleFlag alone gives
  // "horizontal".
  if (noHScaleFlag) return noVScaleFlag ? "none" : "horizontal";
  return noVScaleFlag ? "vertical" : "normal";
}

function gradientOf({ type, gradient, gradientMatrix }: SWFFillStyle): Gradient {
  const { records, spreadMode, interpolationMode, focalPoint } = gradient!;
  // The colors keep their alpha byte, and the alphas are also given apart, from 0 to 1. Every
  // gradient that is not linear counts as radial, with the focal point passed along.
  return [
    type === LINEAR_GRADIENT ? "linear" : "radial",
    records.map(({ color }) => color),
    records.map(({ color }) => (color >>> 24) / 255),
    records.map(({ ratio }) => ratio),
    gradientMatrix,
    GradientSpreadMode.toString(spreadMode),
    GradientInterpolationMode.toString(interpolationMode),
    focalPoint,
  ];
}
