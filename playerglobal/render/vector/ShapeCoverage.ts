import type { Matrix } from "../../display/geometry/Matrix";
import { CanvasRenderer } from "./CanvasRenderer";
import type { CommandList } from "./CommandList";

let reader: CanvasRenderingContext2D | null = null;

/** A canvas that keeps its pixels where they can be read at once, which those for drawing do not. */
function readableCanvas(width: number, height: number): CanvasRenderingContext2D {
  reader ??= document.createElement("canvas").getContext("2d", { willReadFrequently: true })!;
  // This also clears it.
  reader.canvas.width = width;
  reader.canvas.height = height;
  return reader;
}

/**
 * Which pixels of a raster are painted, for hit tests. It is found out by painting the drawing once
 * more when somebody asks: most shapes are never tested, and reading a texture would stall the GPU.
 */
export class ShapeCoverage {
  /** One bit a pixel. */
  private _bits: Uint8Array | null = null;

  constructor(
    private readonly _list: CommandList,
    private readonly _matrix: Matrix,
    private readonly _maskMode: number,
    private readonly _width: number,
    private readonly _height: number,
  ) {}

  covers(x: number, y: number): boolean {
    if (!(x >= 0 && y >= 0 && x < this._width && y < this._height)) return false;
    this._bits ??= this._read();
    const at = y * this._width + x;
    return (this._bits[at >> 3] & (1 << (at & 7))) !== 0;
  }

  private _read(): Uint8Array {
    const { _width, _height } = this;
    const ctx = readableCanvas(_width, _height);
    CanvasRenderer.renderGraphics(ctx, this._list, this._matrix, this._maskMode, true);
    const { data } = ctx.getImageData(0, 0, _width, _height);
    const bits = new Uint8Array(Math.ceil((_width * _height) / 8));
    for (let at = 0; at < _width * _height; at++) {
      if (data[4 * at + 3] > 0) bits[at >> 3] |= 1 << (at & 7);
    }
    return bits;
  }
}
