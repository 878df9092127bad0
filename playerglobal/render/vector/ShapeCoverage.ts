import { Matrix } from "../../display/geometry/Matrix";
import { CanvasRenderer } from "./CanvasRenderer";
import type { CommandList } from "./CommandList";

/** Side of a part, in pixels: of a background that fills the page, taps ask about a few places. */
const PART = 64;

let reader: CanvasRenderingContext2D | null = null;
const toPart = new Matrix();

/** A canvas that keeps its pixels where they can be read at once, which those for drawing do not. */
function readableCanvas(): CanvasRenderingContext2D {
  reader ??= document.createElement("canvas").getContext("2d", { willReadFrequently: true })!;
  // This also clears it.
  reader.canvas.width = PART;
  reader.canvas.height = PART;
  return reader;
}

/**
 * Which pixels of a raster are painted, for hit tests. It is found out by painting that part of the
 * drawing once more when somebody asks: most shapes are never tested, and reading a texture would
 * stall the GPU.
 */
export class ShapeCoverage {
  /** One bit a pixel. */
  private _parts: Map<number, Uint8Array> | null = null;

  constructor(
    private readonly _list: CommandList,
    private readonly _matrix: Matrix,
    private readonly _maskMode: number,
    private readonly _width: number,
    private readonly _height: number,
  ) {}

  covers(x: number, y: number): boolean {
    if (!(x >= 0 && y >= 0 && x < this._width && y < this._height)) return false;
    const [left, top] = [x - (x % PART), y - (y % PART)];
    const key = top * this._width + left;
    this._parts ??= new Map();
    const bits = this._parts.get(key) ?? this._read(left, top);
    this._parts.set(key, bits);
    const at = (y - top) * PART + x - left;
    return (bits[at >> 3] & (1 << (at & 7))) !== 0;
  }

  private _read(left: number, top: number): Uint8Array {
    const ctx = readableCanvas();
    toPart.__copyFrom(this._matrix).__translate(-left, -top);
    CanvasRenderer.renderGraphics(ctx, this._list, toPart, this._maskMode, true);
    const { data } = ctx.getImageData(0, 0, PART, PART);
    const bits = new Uint8Array(PART ** 2 / 8);
    for (let at = 0; at < PART ** 2; at++) {
      if (data[4 * at + 3] > 0) bits[at >> 3] |= 1 << (at & 7);
    }
    return bits;
  }
}
