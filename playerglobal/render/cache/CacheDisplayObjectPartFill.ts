import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import type { BitmapData } from "../bitmap/BitmapData";
import type { ShapeCoverage } from "../vector/ShapeCoverage";
import type { WebGLContext2D } from "../WebGLContext2D";
import { CacheDisplayObjectPart } from "./CacheDisplayObjectPart";

const place = new Matrix();
const imageMatrix = new Matrix();
const quadMatrix = new Matrix();

/** A textured quad: a raster, a bitmap, or the white pixel that plain rectangles are drawn with. */
export class CacheDisplayObjectPartFill extends CacheDisplayObjectPart {
  static readonly __pool = new ObjectPool(() => new CacheDisplayObjectPartFill());

  protected _texture: BitmapData | null = null;
  /** Otherwise another object releases the texture. */
  private _ownsTexture = true;
  /** From the shape to the texture's pixels when that was made. */
  protected readonly _cacheMatrix = new Matrix();
  protected readonly _cacheTransform = new Matrix();
  private readonly _cacheBounds = new Rectangle();
  private readonly _region = new Rectangle();
  /** What the raster covers, for hit tests; null for a rectangle that covers its bounds. */
  coverage: ShapeCoverage | null = null;
  /** The texture is repeated over the bounds. */
  repeated = false;
  /** Null: smooth when the texture does not lie pixel on pixel. */
  smoothing: boolean | null = null;

  static {
    register(this, "zovir.__native.display::CacheDisplayObjectPartFill", { plain: true });
  }

  /** Starts the part anew. The matrix led from the shape to the texture when that was made. */
  setCache(texture: BitmapData, matrix: Matrix): void {
    this._texture = texture;
    this._ownsTexture = true;
    this._cacheMatrix.__copyFrom(matrix);
    this._cacheTransform.__identity();
    this._cacheBounds.__identity();
    this._region.__identity();
    this.coverage = null;
    this.repeated = false;
    this.smoothing = null;
    this.hasAlpha = 1;
    this.colorTransform = null;
  }

  override getCache(): BitmapData | null {
    return this._ownsTexture ? this._texture : null;
  }

  /** From the texture's pixels to the space of the cache; live. */
  getCacheTransform(): Matrix {
    return this._cacheTransform;
  }

  /** In the shape's space: what a repeated texture or a plain rectangle covers; live. */
  getCacheBounds(): Rectangle {
    return this._cacheBounds;
  }

  /** The part of the texture that is drawn, in its pixels; empty for all of it. Live. */
  getRegion(): Rectangle {
    return this._region;
  }

  setSystemTexture(owned: boolean): void {
    this._ownsTexture = owned;
  }

  override draw(
    _owner: DisplayObjectInternal,
    ctx: WebGLContext2D,
    world: Matrix,
    change: Matrix | null,
    smoothing: boolean,
  ): void {
    const texture = this._texture!;
    const smooth = this.smoothing ?? (smoothing || change !== null);
    if (this.repeated) {
      ctx.getTransform().__copyFrom(world);
      this._drawRepeated(ctx, texture, smooth);
      return;
    }
    this._placeTexture(ctx.getTransform(), world, change);
    const region = this._region.width === 0 ? null : this._region;
    ctx.drawImage(texture, false, smooth, false, region);
  }

  private _drawRepeated(ctx: WebGLContext2D, texture: BitmapData, smooth: boolean): void {
    const { a, b, c, d, tx, ty } = this._cacheTransform;
    const width = texture.__usedWidth;
    const height = texture.__usedHeight;
    const area = this._cacheBounds;
    imageMatrix.__setTo(a * width, b * width, c * height, d * height, tx, ty);
    quadMatrix.__setTo(area.width, 0, 0, area.height, area.x, area.y);
    ctx.drawRepeat(texture, false, smooth, imageMatrix, quadMatrix);
  }

  /** From the texture's pixels to the target. */
  protected _placeTexture(result: Matrix, world: Matrix, change: Matrix | null): void {
    result.__copyFrom(this._cacheTransform);
    if (change !== null) result.__concat(change);
    result.__translate(world.tx, world.ty);
  }

  override hitTest(x: number, y: number, world: Matrix, change: Matrix | null): boolean {
    if (this.coverage === null) return this._hitsBounds(x, y, world);
    if (this.hasAlpha === 0) return false;
    this._placeTexture(place, world, change);
    const column = Math.floor(place.__transformInverseX(x, y));
    const row = Math.floor(place.__transformInverseY(x, y));
    return this.coverage.covers(column, row);
  }

  /** The edges count as well. */
  private _hitsBounds(x: number, y: number, world: Matrix): boolean {
    const bounds = this._cacheBounds;
    const left = world.__transformInverseX(x, y) - bounds.x;
    const top = world.__transformInverseY(x, y) - bounds.y;
    return left >= 0 && top >= 0 && left <= bounds.width && top <= bounds.height;
  }

  override dispose(collect: boolean): BitmapData | null {
    const texture = this._ownsTexture ? this._texture : null;
    this._texture = null;
    this.coverage = null;
    this.colorTransform = null;
    this._release();
    if (collect) return texture;
    texture?.dispose();
    return null;
  }

  protected _release(): void {
    CacheDisplayObjectPartFill.__pool.release(this);
  }

  override __use(): void {
    this._texture?.__use();
  }
}
