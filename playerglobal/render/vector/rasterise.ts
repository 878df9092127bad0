import type { Matrix } from "../../display/geometry/Matrix";
import type { BitmapData } from "../bitmap/BitmapData";
import { popCanvas, pushCanvas } from "../bitmap/bitmapCanvases";
import { CanvasRenderer } from "./CanvasRenderer";
import type { CommandList } from "./CommandList";

/** Replaces a bitmap's content by a drawing. */
export function rasterise(
  bitmap: BitmapData,
  list: CommandList,
  matrix: Matrix,
  maskMode: number,
  pixelGluing: boolean,
): void {
  // The texture takes the canvas whole, so that both must have one size.
  const ctx = popCanvas(bitmap._textureWidth, bitmap._textureHeight);
  CanvasRenderer.renderGraphics(ctx, list, matrix, maskMode, pixelGluing);
  bitmap.__forgetContent();
  bitmap.__getTexture()?.uploadFromElement(ctx.canvas);
  bitmap.__contentDrawn();
  // It will not change again soon, and so may go into the atlas at once.
  bitmap._updatedInFrame = -1;
  pushCanvas(ctx);
}
