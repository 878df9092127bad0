import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import type { WebGLContext2D } from "../WebGLContext2D";
import { CacheDisplayObjectPartFill } from "./CacheDisplayObjectPartFill";

/** A middle slice that is so little longer or shorter than its part of the texture, in pixels, is as long. */
const SAME_LENGTH = 1e-6;

/** One direction of the grid: where the three slices lie, in the texture and in the drawing. */
class Slices {
  readonly from = [0, 0, 0];
  readonly size = [0, 0, 0];
  /** Where they begin, and where the last one ends. */
  readonly to = [0, 0, 0, 0];
  /** The middle one does not have the scale of the others. */
  isStretched = false;

  /** `from` and `size` are those of the middle slice, `stretch` how much the object is scaled. */
  divide(total: number, from: number, size: number, stretch: number): void {
    // A part of the object may lie beside the grid, or begin within it.
    const start = Math.min(Math.max(from, 0), total);
    const length = Math.min(Math.max(from + size, start), total) - start;
    const end = total - start - length;
    const borders = start + end;
    const room = total * stretch;
    const middle = Math.max(room - borders, 0);
    this.isStretched = Math.abs(middle - length) > SAME_LENGTH;
    // Where there is no room for both borders, they shrink.
    const unit = Math.min(room / borders, 1) / stretch;
    this.from[1] = start;
    this.from[2] = start + length;
    this.size[0] = start;
    this.size[1] = length;
    this.size[2] = end;
    this.to[0] = 0;
    this.to[1] = start * unit;
    this.to[2] = (start + middle) * unit;
    this.to[3] = (borders + middle) * unit;
  }

  /** Moves the lines between them to whole pixels of the target. */
  snap(scale: number, shift: number): void {
    const { to } = this;
    for (let i = 0; i < to.length; i++) to[i] = (Math.round(to[i] * scale + shift) - shift) / scale;
  }
}

const columns = new Slices();
const rows = new Slices();
const base = new Matrix();
const region = new Rectangle();

/** A raster drawn in nine slices: only the middle ones are stretched with the object. */
export class CacheDisplayObjectPartFill9Grid extends CacheDisplayObjectPartFill {
  static override readonly __pool = new ObjectPool(() => new CacheDisplayObjectPartFill9Grid());

  /** Pixels of the raster for each unit of the shape. */
  qualityScale = 1;

  static {
    register(this, "zovir.__native.display::CacheDisplayObjectPartFill9Grid", { plain: true });
  }

  override draw(
    owner: DisplayObjectInternal,
    ctx: WebGLContext2D,
    world: Matrix,
    change: Matrix | null,
    smoothing: boolean,
  ): void {
    const gridOwner = owner._scale9Grid === null ? owner.__above : owner;
    const grid = gridOwner?._scale9Grid;
    if (!grid) {
      super.draw(owner, ctx, world, change, smoothing);
      return;
    }
    const { _matrix, _matrixOrig } = gridOwner!.__createTransform();
    const own = _matrixOrig ?? _matrix;
    if (own.a === 0 || own.d === 0) return;
    const texture = this._texture!;
    const { tx, ty } = this._cacheMatrix;
    const q = this.qualityScale;
    columns.divide(texture._width, grid.x * q + tx, grid.width * q, Math.abs(own.a));
    rows.divide(texture._height, grid.y * q + ty, grid.height * q, Math.abs(own.d));
    this._placeTexture(base, world, change);
    // Slices that lie pixel on pixel are drawn at whole pixels, and their neighbours have to go along.
    if (!smoothing && base.b === 0 && base.c === 0) {
      columns.snap(base.a, base.tx);
      rows.snap(base.d, base.ty);
    }
    for (let row = 0; row < 3; row++) {
      for (let column = 0; column < 3; column++) this._drawSlice(ctx, column, row, smoothing);
    }
  }

  private _drawSlice(ctx: WebGLContext2D, column: number, row: number, smoothing: boolean): void {
    const width = columns.size[column];
    const height = rows.size[row];
    const x = columns.to[column];
    const y = rows.to[row];
    region.__setTo(columns.from[column], rows.from[row], width, height);
    const scaleX = (columns.to[column + 1] - x) / width;
    const scaleY = (rows.to[row + 1] - y) / height;
    if (region.isEmpty() || scaleX === 0 || scaleY === 0) return;
    ctx.getTransform().__setTo(scaleX, 0, 0, scaleY, x, y).__concat(base);
    // Stretched smoothly, a slice would show a part of its neighbours.
    const isStretched = (column === 1 && columns.isStretched) || (row === 1 && rows.isStretched);
    ctx.drawImage(this._texture!, false, smoothing && !isStretched, false, region);
  }

  protected override _release(): void {
    CacheDisplayObjectPartFill9Grid.__pool.release(this);
  }
}
