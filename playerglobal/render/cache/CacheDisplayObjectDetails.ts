import { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";

/** How far beyond the visible area a cropped texture reaches, in sizes of that area. */
const SCOPE_SAFE_AREA = 0.5;
/** Cropping must save this share of the visible area at least. */
const DIFF_MIN_SIZE = 0.75;
/** A texture is too big when it exceeds the visible area this many times. */
const DIFF_MAX_SIZE = 2;
/** So many findings in a row that the texture is too big make it small again. */
const BIG_TEXTURE_MIN_ENTRIES = 3;

/** Answers of `__compare`. */
const SERVES = 1;
const TOO_BIG = 2;

const bounds = new Rectangle();
const cropped = new Rectangle();

/**
 * How the bitmap cache of a display object was made, and under which conditions it was last found
 * to serve. Sizes are in pixels of the drawing surface.
 */
export class CacheDisplayObjectDetails {
  static readonly __pool = new ObjectPool<CacheDisplayObjectDetails>(
    () => new CacheDisplayObjectDetails(),
  );

  /** Size of the texture. */
  w = 0;
  h = 0;
  /** The render parent's world translation less its render translation. */
  px = 0;
  py = 0;
  /** The texture's upper left corner on the drawing surface, without the fraction. */
  tx = 0;
  ty = 0;
  /** Moved from the draw matrix into the cache transform, so that the texture lies on whole pixels. */
  fractionDX = 0;
  fractionDY = 0;
  /** Number of filters. */
  flen = 0;
  /** From the object to the texture. */
  readonly drawMatrix = new Matrix();
  /** From the object's origin to the texture's upper left corner. */
  readonly cacheTransform = new Matrix();
  /** World transform at which the texture was made. */
  readonly cacheWorldTransform = new Matrix();
  /** Visible bounds in the object's own space. */
  readonly localRect = new Rectangle();
  /** These under the draw matrix, grown by the filters. */
  readonly globalRect = new Rectangle();
  /** Visible bounds where they are drawn, relative to the texture. */
  readonly visibleRect = new Rectangle();
  /** The part of them that can be seen. */
  readonly necessaryRect = new Rectangle();
  /** What the filters add to the bounds. */
  readonly diffRect = new Rectangle();
  /** The part of the texture that is drawn into. */
  readonly clipRect = new Rectangle();
  readonly contextScope = new Rectangle();
  /** There is anything to draw at this size. */
  withDraw = false;
  withMask = false;
  withCrop = false;
  withFilters = false;
  /** The texture holds only what is near the visible area. */
  withScopeCrop = false;
  withAnim = false;
  /** Recent findings that the texture is too big. */
  equals__bigTextureEntries = 0;
  /** The conditions under which the texture was last found to serve. */
  readonly condition__contextScope = new Rectangle();
  readonly condition__worldTransform = new Matrix();

  static {
    const name = "zovir.__native.display::CacheDisplayObjectDetails";
    register(CacheDisplayObjectDetails, name, { plain: true });
  }

  __copyFrom(other: CacheDisplayObjectDetails | null): this {
    if (other === null) return this;
    this.w = other.w;
    this.h = other.h;
    this.px = other.px;
    this.py = other.py;
    this.tx = other.tx;
    this.ty = other.ty;
    this.fractionDX = other.fractionDX;
    this.fractionDY = other.fractionDY;
    this.flen = other.flen;
    this.drawMatrix.__copyFrom(other.drawMatrix);
    this.cacheTransform.__copyFrom(other.cacheTransform);
    this.cacheWorldTransform.__copyFrom(other.cacheWorldTransform);
    this.localRect.__copyFrom(other.localRect);
    this.globalRect.__copyFrom(other.globalRect);
    this.visibleRect.__copyFrom(other.visibleRect);
    this.necessaryRect.__copyFrom(other.necessaryRect);
    this.diffRect.__copyFrom(other.diffRect);
    this.clipRect.__copyFrom(other.clipRect);
    this.contextScope.__copyFrom(other.contextScope);
    this.withDraw = other.withDraw;
    this.withMask = other.withMask;
    this.withCrop = other.withCrop;
    this.withFilters = other.withFilters;
    this.withScopeCrop = other.withScopeCrop;
    this.withAnim = other.withAnim;
    this.equals__bigTextureEntries = other.equals__bigTextureEntries;
    return this._adoptConditions(other);
  }

  private _adoptConditions(other: CacheDisplayObjectDetails): this {
    this.condition__contextScope.__copyFrom(other.condition__contextScope);
    this.condition__worldTransform.__copyFrom(other.condition__worldTransform);
    return this;
  }

  __isConditionsChanged(scope: Rectangle, worldTransform: Matrix): boolean {
    return (
      !this.condition__contextScope.__equals(scope) ||
      !this.condition__worldTransform.__equals(worldTransform, true)
    );
  }

  /** Whether the texture that this record describes serves for what the other one asks for. */
  __equals(needed: CacheDisplayObjectDetails): boolean {
    const result = this.__compare(needed);
    // While the texture is too big the old conditions stay, so that the next drawing asks again.
    if (!(result & TOO_BIG)) this._adoptConditions(needed);
    return (result & SERVES) !== 0;
  }

  __compare(needed: CacheDisplayObjectDetails): number {
    const tooBig = this._isTooBig(needed.contextScope);
    if (!tooBig && this.equals__bigTextureEntries > 0) this.equals__bigTextureEntries--;
    if (!this.withScopeCrop && !needed.withScopeCrop) return SERVES;
    if (tooBig && ++this.equals__bigTextureEntries >= BIG_TEXTURE_MIN_ENTRIES) return 0;
    return (tooBig ? TOO_BIG : 0) | (this._covers(needed) ? SERVES : 0);
  }

  private _isTooBig(scope: Rectangle): boolean {
    return (
      this.w - this.diffRect.width - 1 > scope.width * DIFF_MAX_SIZE ||
      this.h - this.diffRect.height - 1 > scope.height * DIFF_MAX_SIZE
    );
  }

  private _covers(needed: CacheDisplayObjectDetails): boolean {
    if (!this.withScopeCrop) return true;
    if (!needed.withScopeCrop) return false;
    const { necessaryRect } = needed;
    return necessaryRect.isEmpty() || this.visibleRect.__containsRect(necessaryRect);
  }

  /** The visible area with a margin, so that a moving object needs no new texture at every step. */
  __getScopeRect(result: Rectangle): Rectangle {
    const { width, height } = this.contextScope;
    result.__copyFrom(this.contextScope);
    return result.__inflate(width * SCOPE_SAFE_AREA, height * SCOPE_SAFE_AREA);
  }

  /** Whether cropping an object to the rectangle of `__getScopeRect` is worth it. */
  __isNeedScopeCrop(scope: Rectangle, objectBounds: Rectangle): boolean {
    const full = bounds.__copyFrom(objectBounds).__appendRect(this.diffRect);
    if (full.width < scope.width * 0.5 && full.height < scope.height * 0.5) return false;
    cropped.__copyFrom(scope).__intersectInPlace(objectBounds).__appendRect(this.diffRect);
    return (
      Math.abs(full.width - cropped.width) >= scope.width * DIFF_MIN_SIZE ||
      Math.abs(full.height - cropped.height) >= scope.height * DIFF_MIN_SIZE
    );
  }
}
