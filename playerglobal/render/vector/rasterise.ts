import type { Matrix } from "../../display/geometry/Matrix";
import type { WTexture } from "../../gpu/textures/WTexture";
import type { BitmapData } from "../bitmap/BitmapData";
import { popCanvas, pushCanvas } from "../bitmap/bitmapCanvases";
import { CanvasRenderer } from "./CanvasRenderer";
import type { CommandList } from "./CommandList";

/** Replaces a bitmap's content by a drawing. The matrix must stay as it is. */
export function rasterise(
  bitmap: BitmapData,
  list: CommandList,
  matrix: Matrix,
  maskMode: number,
  pixelGluing: boolean,
): void {
  const paint = (texture: WTexture): void => {
    // The texture takes the canvas whole, so that both must have one size.
    const ctx = popCanvas(texture.__width, texture.__height);
    CanvasRenderer.renderGraphics(ctx, list, matrix, maskMode, pixelGluing);
    texture.uploadFromElement(ctx.canvas);
    pushCanvas(ctx);
  };
  bitmap.__forgetContent();
  const texture = bitmap.__getTexture();
  if (texture !== null) paint(texture);
  bitmap.__contentDrawn();
  bitmap._paint = paint;
  // It will not change again soon, and so may go into the atlas at once.
  bitmap._updatedInFrame = -1;
}
