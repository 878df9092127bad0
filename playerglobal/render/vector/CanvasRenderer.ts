import type { Matrix } from "../../display/geometry/Matrix";
import { register } from "../../kernel/register";
import type { CommandList } from "./CommandList";
import { ShapePainter } from "./ShapePainter";

const painter = new ShapePainter();

/** Paints recorded drawings on 2D canvases. */
export class CanvasRenderer {
  static {
    register(this, "zovir.__native.renderer.canvas::CanvasRenderer", { plain: true });
  }

  /**
   * The matrix leads from the shape to the canvas. As a mask, all that is filled is opaque black.
   * Gluing closes the seams between fills that touch.
   */
  static renderGraphics(
    ctx: CanvasRenderingContext2D,
    list: CommandList,
    matrix: Matrix | null,
    maskMode: number,
    pixelGluing: boolean,
  ): void {
    ctx.save();
    painter.paint(ctx, list, matrix, maskMode !== 0, pixelGluing);
    ctx.restore();
  }
}
