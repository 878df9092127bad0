import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import type { WebGLContext2D } from "../WebGLContext2D";
import { CacheDisplayObjectPartFill } from "./CacheDisplayObjectPartFill";

/** One direction of the grid: where the three slices lie, in the texture and in the drawing. */
class Slices {
  readonly from = [0, 0, 0];
  readonly size = [0, 0, 0];
  readonly to = [0, 0, 0];
  readonly scale = [1, 1, 1];
  /** Below 1 when there is no room for both borders. */
  shrink = 1;

  /** `start` and `length` are those of the middle slice, `stretch` how much the object is scaled. */
  divide(total: number, start: number, length: number, stretch: number): void {
    const end = total - start - length;
    const borders = start + end;
    const room = total * stretch;
    this.shrink = room < borders ? room / borders : 1;
    const middle = Math.max(room - borders, 0);
    const unit = 1 / stretch;
    this.from[1] = start;
    this.from[2] = start + length;
    this.size[0] = start;
    this.size[1] = length;
    this.size[2] = end;
    this.to[1] = start * unit;
    this.to[2] = (start + middle) * unit;
    this.scale[0] = unit;
    this.scale[1] = length > 0 ? (middle / length) * unit : 0;
    this.scale[2] = unit;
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
    for (let row = 0; row < 3; row++) {
      for (let column = 0; column < 3; column++) this._drawSlice(ctx, column, row, smoothing);
    }
  }

  private _drawSlice(ctx: WebGLContext2D, column: number, row: number, smoothing: boolean): void {
    const scaleX = columns.scale[column] * columns.shrink;
    const scaleY = rows.scale[row] * rows.shrink;
    region.__setTo(columns.from[column], rows.from[row], columns.size[column], rows.size[row]);
    if (region.isEmpty() || scaleX === 0 || scaleY === 0) return;
    const x = columns.to[column] * columns.shrink;
    const y = rows.to[row] * rows.shrink;
    ctx.getTransform().__setTo(scaleX, 0, 0, scaleY, x, y).__concat(base);
    // Stretched smoothly, a slice would show a part of its neighbours.
    const smooth = smoothing && column !== 1 && row !== 1;
    ctx.drawImage(this._texture!, false, smooth, false, region);
  }

  protected override _release(): void {
    CacheDisplayObjectPartFill9Grid.__pool.release(this);
  }
}
