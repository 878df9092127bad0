/*
 * Translates between a Graphics drawing and the objects that describe one. Going in, writeData
 * takes the objects in order and calls the matching drawing methods, so a fill or stroke has to
 * stand before the paths it is meant for. Going out, readData walks the command list and gathers
 * segments into one open path, which it pushes when a fill begins or ends.
 */
import { KernelPicture } from "../../filters/kernels/KernelPicture";
import { is } from "../../kernel/typeTests";
import { Vector$zovir_DOT_display_DOT_IGraphicsData as DataVector } from "../../language/vector/typedVectors";
import type { Vector$any } from "../../language/vector/Vector";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { CommandList } from "../../render/vector/CommandList";
import { ARGUMENTS_LENGTH, Command } from "../../render/vector/commands";
import type { Matrix } from "../geometry/Matrix";
import type { Graphics } from "./Graphics";
import {
  GraphicsBitmapFill,
  GraphicsEndFill,
  GraphicsGradientFill,
  GraphicsPath,
  GraphicsShaderFill,
  GraphicsSolidFill,
  GraphicsStroke,
  GraphicsTrianglePath,
  type IGraphicsData,
  IGraphicsStroke,
} from "./graphicsData";

/** Records what the objects describe; others than the known ones are passed over. */
export function writeData(graphics: Graphics, data: Vector$any<IGraphicsData | null>): void {
  for (let i = 0; i < data.length; i++) {
    const item = data[i];
    if (item instanceof GraphicsPath) {
      if (item.commands && item.data) graphics.drawPath(item.commands, item.data);
    } else if (item instanceof GraphicsTrianglePath) {
      graphics.drawTriangles(item.vertices, item.indices);
    } else if (is(item, IGraphicsStroke)) {
      writeStroke(graphics, item);
    } else writeFill(graphics, item);
  }
}

/**
 * A null entry, a bitmap fill without a bitmap and an object of an unknown class match no branch,
 * so nothing is recorded for them.
 */
function writeFill(graphics: Graphics, fill: IGraphicsData | null): void {
  if (fill instanceof GraphicsEndFill) graphics.__endFill();
  else if (fill instanceof GraphicsSolidFill) graphics.__beginFill(fill.color, fill.alpha);
  else if (fill instanceof GraphicsGradientFill) {
    graphics.__beginGradientFill(...gradientOf(fill));
  } else if (fill instanceof GraphicsBitmapFill && fill.bitmapData !== null) {
    const { bitmapData, matrix, repeat, smooth } = fill;
    // The matrix goes in as a copy, so that changing the object's matrix later does not alter the
    // recorded fill.
    graphics.__beginBitmapFill(bitmapData, matrix?.clone() ?? null, repeat, smooth);
  } else if (fill instanceof GraphicsShaderFill) {
    graphics.__beginShaderFill(fill.shader, fill.matrix?.clone() ?? null);
  }
}

/** A stroke without a fill ends the drawing of lines. */
function writeStroke(graphics: Graphics, stroke: IGraphicsStroke): void {
  const fill = stroke instanceof GraphicsStroke ? stroke.fill : null;
  if (fill === null) {
    graphics.__lineStyle(Number.NaN);
    return;
  }
  // Unlike a missing fill, an end fill leaves the line style in force as it is.
  if (fill instanceof GraphicsEndFill) return;
  const { thickness, pixelHinting, scaleMode, caps, joints, miterLimit } = stroke as GraphicsStroke;
  // Only a solid fill has a color of its own. With the others the line starts as opaque black, and
  // the calls below lay the gradient, bitmap or shader over it; a bitmap fill without a bitmap
  // stays a black line.
  const { color, alpha } = fill instanceof GraphicsSolidFill ? fill : { color: 0, alpha: 1 };
  graphics.__lineStyle(
    thickness,
    color,
    alpha,
    pixelHinting,
    scaleMode ?? "normal",
    caps,
    joints,
    miterLimit,
  );
  if (fill instanceof GraphicsGradientFill) {
    graphics.__lineGradientStyle(...gradientOf(fill));
  } else if (fill instanceof GraphicsBitmapFill && fill.bitmapData !== null) {
    const { bitmapData, matrix, repeat, smooth } = fill;
    graphics.__lineBitmapStyle(bitmapData, matrix?.clone() ?? null, repeat, smooth);
  } else if (fill instanceof GraphicsShaderFill) {
    graphics.__lineShaderStyle(fill.shader, fill.matrix?.clone() ?? null);
  }
}

/**
 * Fills and lines take the same arguments. Missing lists become empty ones, and the copies keep
 * the recorded gradient independent of the object.
 */
function gradientOf(fill: GraphicsGradientFill): Parameters<Graphics["__beginGradientFill"]> {
  return [
    fill.type ?? "linear",
    [...(fill.colors ?? [])],
    [...(fill.alphas ?? [])],
    [...(fill.ratios ?? [])],
    fill.matrix?.clone() ?? null,
    fill.spreadMethod ?? "pad",
    fill.interpolationMethod ?? "rgb",
    fill.focalPointRatio,
  ];
}

/** Describes a recorded list by objects, which hold the list's own arrays and matrices. */
export function readData(list: CommandList): Vector$any<IGraphicsData | null> {
  const result = new DataVector() as Vector$any<IGraphicsData | null>;
  let path: GraphicsPath | null = null;
  let stroke: GraphicsStroke | null = null;
  const closePath = () => {
    if (path !== null) result.push(path);
    path = null;
  };
  for (let at = 0; at < list.length; at = list.next(at)) {
    const command = list.commands[at] as number;
    // A command is followed directly by its arguments: for a solid fill at position 0, the color
    // is at 1 and the alpha at 2.
    const values = list.commands.slice(at + 1, at + 1 + ARGUMENTS_LENGTH[command]);
    const numbers = values as number[];
    switch (command) {
      case Command.BEGIN_FILL:
        closePath();
        result.push(new GraphicsSolidFill(numbers[0], numbers[1]));
        break;
      case Command.BEGIN_GRADIENT_FILL:
        closePath();
        result.push(gradientFrom(values));
        break;
      case Command.BEGIN_BITMAP_FILL:
        closePath();
        result.push(bitmapFrom(values));
        break;
      case Command.END_FILL:
        // An end without any segment since the last fill adds nothing: beginning and ending a fill
        // gives just the solid fill.
        if (path === null) break;
        closePath();
        result.push(new GraphicsEndFill());
        break;
      case Command.LINE_STYLE:
        // Kept, so that a gradient or bitmap style that follows can replace its solid fill.
        stroke = strokeFrom(values);
        result.push(stroke);
        break;
      case Command.LINE_GRADIENT_STYLE:
        if (stroke !== null) stroke.fill = gradientFrom(values);
        break;
      case Command.LINE_BITMAP_STYLE:
        if (stroke !== null) stroke.fill = bitmapFrom(values);
        break;
      default:
        // Whatever has no case above counts as a segment; the first one creates the path, so no
        // empty path arises.
        path ??= new GraphicsPath();
        addSegment(path, command, numbers);
    }
  }
  // A path still open at the end is given an end fill: fill, move, line becomes solid fill, path,
  // end fill.
  if (path !== null) result.push(path, new GraphicsEndFill());
  return result;
}

/**
 * The cubic curve takes whatever the other tests leave. Shorter segments have fewer values, and
 * the surplus names stay undefined and unread.
 */
function addSegment(path: GraphicsPath, command: number, values: number[]): void {
  const [a, b, c, d, e, f] = values;
  if (command === Command.MOVE_TO) path.moveTo(a, b);
  else if (command === Command.LINE_TO) path.lineTo(a, b);
  else if (command === Command.CURVE_TO) path.curveTo(a, b, c, d);
  else path.cubicCurveTo(a, b, c, d, e, f);
}

/**
 * The values are spread just as they were recorded, so their order has to be that of the
 * constructor.
 */
function gradientFrom(values: readonly unknown[]): GraphicsGradientFill {
  return new GraphicsGradientFill(
    ...(values as ConstructorParameters<typeof GraphicsGradientFill>),
  );
}

function bitmapFrom(values: readonly unknown[]): GraphicsBitmapFill | GraphicsShaderFill {
  const [bitmap, matrix, repeat, smooth] = values as [BitmapData, Matrix | null, boolean, boolean];
  // A KernelPicture in the bitmap's place marks a shader fill. It brings its own shader and
  // matrix, so the other recorded values are not used.
  if (bitmap instanceof KernelPicture) return new GraphicsShaderFill(bitmap.shader, bitmap.matrix);
  return new GraphicsBitmapFill(bitmap, matrix, repeat, smooth);
}

function strokeFrom(values: readonly unknown[]): GraphicsStroke {
  const [thickness, color, alpha, hinting, scaleMode, caps, joints, miterLimit] = values as [
    number,
    number,
    number,
    boolean,
    string,
    string | null,
    string | null,
    number,
  ];
  const fill = new GraphicsSolidFill(color, alpha);
  return new GraphicsStroke(thickness, hinting, scaleMode, caps, joints, miterLimit, fill);
}
