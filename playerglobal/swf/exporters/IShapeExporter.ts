import type { Matrix } from "../../display/geometry/Matrix";
import type { int, uint } from "../../kernel/numbers";
import { declareInterface } from "../../kernel/register";

/** Where the bitmaps of a shape's fills come from: the file that holds the shape. */
export interface DefinitionSource {
  getDefinitionTag(characterId: uint): object | null;
}

/**
 * What a shape is sent to: for each group of paths first the fills, then the lines. Coordinates are
 * in pixels.
 */
export interface IShapeExporter {
  init(swf: DefinitionSource | null, graphics: object | null): void;
  free(): void;
  beginShape(): void;
  endShape(tag?: object | null): void;
  beginFills(): void;
  endFills(): void;
  beginLines(): void;
  endLines(closed: boolean): void;
  beginFill(color: uint, alpha?: number): void;
  beginGradientFill(...gradient: Gradient): void;
  beginBitmapFill(bitmapId: uint, matrix?: Matrix | null, repeat?: boolean, smooth?: boolean): void;
  endFill(): void;
  lineStyle(
    thickness?: number,
    color?: uint,
    alpha?: number,
    pixelHinting?: boolean,
    scaleMode?: string,
    startCaps?: string | null,
    endCaps?: string | null,
    joints?: string | null,
    miterLimit?: number,
  ): void;
  lineGradientStyle(...gradient: Gradient): void;
  moveTo(x: number, y: number): void;
  lineTo(x: number, y: number): void;
  curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void;
}
export const IShapeExporter = declareInterface<IShapeExporter>(
  "zovir.__native.format.swf.exporters.core::IShapeExporter",
);

/** The lists are the receiver's to keep. */
export type Gradient = [
  type: string,
  colors: uint[],
  alphas: number[],
  ratios: int[],
  matrix?: Matrix | null,
  spreadMethod?: string,
  interpolationMethod?: string,
  focalPointRatio?: number,
];
