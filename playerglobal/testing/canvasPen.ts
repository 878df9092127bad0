/** Draws with the browser's own means, for tests that compare with them. */
export function canvasPen(
  width: number,
  height: number,
  background?: string,
): CanvasRenderingContext2D {
  const canvas = document.createElement("canvas");
  canvas.width = width;
  canvas.height = height;
  const pen = canvas.getContext("2d", { willReadFrequently: true })!;
  if (background === undefined) return pen;
  pen.fillStyle = background;
  pen.fillRect(0, 0, width, height);
  return pen;
}
