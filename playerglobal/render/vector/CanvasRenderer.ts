import type { Matrix } from "../../display/geometry/Matrix";
import type { Rectangle } from "../../display/geometry/Rectangle";
import { register } from "../../kernel/register";
import type { CommandList } from "./CommandList";
import { ShapePainter } from "./ShapePainter";

const painter = new ShapePainter();

/** What the runtime draws on 2D canvases. */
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

  static renderRect(ctx: CanvasRenderingContext2D, color: string, rect: Rectangle): void {
    ctx.save();
    ctx.fillStyle = color;
    ctx.fillRect(rect.x, rect.y, rect.width, rect.height);
    ctx.restore();
  }

  static renderImage(
    ctx: CanvasRenderingContext2D,
    image: CanvasImageSource,
    smoothing = false,
  ): void {
    ctx.save();
    ctx.imageSmoothingEnabled = smoothing;
    ctx.drawImage(image, 0, 0);
    ctx.restore();
  }

  static renderText(
    ctx: CanvasRenderingContext2D,
    text: string,
    font: string,
    fillStyle: string,
    textAlign: CanvasTextAlign,
    textBaseline: CanvasTextBaseline,
    x: number,
    y: number,
  ): void {
    ctx.save();
    ctx.font = font;
    ctx.fillStyle = fillStyle;
    ctx.textAlign = textAlign;
    ctx.textBaseline = textBaseline;
    ctx.fillText(text, x, y);
    ctx.restore();
  }
}
