import { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { type Bounds, UNSET } from "../../kernel/utils/Bounds";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { pictureChanges } from "../../render/pictureChanges";
import type { Shader } from "./Shader";
import { ShaderFilter } from "./ShaderFilter";

const area = new Rectangle();
const inverse = new Matrix();

/** What a kernel draws, as large as the drawing which is painted with it. */
export class KernelPicture extends BitmapData {
  /** From this bitmap to the drawing. */
  readonly placement = new Matrix();
  private readonly _filter: ShaderFilter;
  /** In the kernel's coordinates. */
  private readonly _area = new Rectangle();
  private _drawn = "";

  constructor(
    readonly shader: Shader,
    /** From the kernel's coordinates to the drawing. */
    readonly matrix: Matrix | null,
    private readonly _asLine: boolean,
  ) {
    super(1, 1, true, 0);
    this._filter = new ShaderFilter(shader);
  }

  override __cover(drawing: Bounds): void {
    // Programs change parameters in place.
    pictureChanges.mustAsk = true;
    if (this._ctx === null || drawing.xMin === UNSET) return;
    const isLarger = this._grow(drawing);
    const state = this._filter.__getHash();
    if (!isLarger && state === this._drawn) return;
    this._drawn = state;
    this._filter.__init(this._ctx);
    this._filter.__wfilter!.fill(this._ctx, this, this._area.x, this._area.y);
  }

  private _grow({ xMin, yMin, width, height }: Bounds): boolean {
    const { matrix, placement, _area } = this;
    area.__setTo(xMin, yMin, width, height);
    if (matrix) {
      inverse.__copyFrom(matrix).invert();
      area.__transform(area, inverse);
    }
    area.__inflateCeil(1, 1);
    if (!_area.isEmpty()) area.__unionInPlace(_area);
    if (!(area.width * area.height > 0) || area.__equals(_area)) return false;
    _area.__copyFrom(area);
    this.__disposeTexture();
    this.__resize(area.width, area.height);
    if (matrix) placement.__copyFrom(matrix);
    else placement.__identity();
    placement.__translateTransformed(area.x, area.y);
    return true;
  }

  /** Lines are painted where the drawing is, so that their paint must know its own place. */
  override __createPattern(ctx: CanvasRenderingContext2D, repeat: boolean): CanvasPattern | null {
    const pattern = super.__createPattern(ctx, repeat);
    const { a, b, c, d, tx, ty } = this.placement;
    if (this._asLine) pattern?.setTransform({ a, b, c, d, e: tx, f: ty });
    return pattern;
  }
}
